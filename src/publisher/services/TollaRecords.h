/*
 * Defines the numbers and records that cross between the game and its service as bytes. The field
 * lists are the layout itself: a derived record puts the fields of its base first, then its own,
 * and nested records and lists follow in place. Since nothing in the bytes names a field,
 * inserting, moving or retyping one shifts whatever comes after it, and both sides have to change
 * together. Most answers begin with AsyncResponse, whose number ties them to their request; those
 * about the player's data have an order of their own.
 */
#pragma once
// What the game service is asked and what it answers.

#include <map>

#include "platform/data/Enum.h"
#include "publisher/services/Verel.h"

namespace Talvo {

using std::int32_t;
using std::int64_t;
using std::uint32_t;
using TextMap = std::map<std::string, std::string>;

ENUM_TABLE(SigningState, SignedOut = 0, SigningIn = 1, SignedIn = 2, NetworkException = 3, Error = 4);
// Empty and None differ: Empty crosses as FF FF FF FF and is read back as -1, None as four zero
// bytes.
ENUM_TABLE(ChannelType, Empty = -1, None = 0, Mewlo = 1, Zuvi = 2, WESK = 3, Guest = 4, VornV3Guest = 5, Faceboo = 6,
  AppleSign = 7, GameCenter = 8, Google = 9, Twitter = 10);
ENUM_TABLE(WakeupState, Success = 0, NeedLogin = 1, NeedSelectAccount = 2);
// The numbers have gaps, and the reader casts without a check, so one that is not listed here
// keeps its value and can still be logged.
ENUM_TABLE(TollaErrorCode, Success = 0, InnerError = 1, NetworkException = 2, Timeout = 3, InvalidArgument = 4,
  UnderProcessing = 5, Unknown = 6, Empty = 7, UserCancel = 8, Uninitialized = 9, NotSupported = 10, NotInstalled = 11,
  RpcError = 12, NoPermission = 13, InvalidGameId = 14, NeedRealNameAuth = 15, TollaServerError = 16, NeedSignIn = 20,
  SignInFailed = 21, AuthFailed = 22, AuthExpired = 23, PeerCloseConnection = 24, PeerStopSession = 25, StayInQueue = 26,
  SvrIsFull = 27, OverlappingAccess = 40, FailedToAllocate = 41, FlushInvalidData = 42, FlushOverflowKeyLimit = 43,
  LoadNoData = 44, MailInvalidChannelId = 60, MailInvalidRoleId = 61, MailBoxNotExist = 62, MailNotExist = 63,
  MailNoAccessories = 64, MailAccessoriesAlreadyTaken = 65, MailAccessoriesInvalidAccess = 66, HasSensitiveWords = 80,
  OtherError = 10000);

std::string ToString(TollaErrorCode code);   // its name; the number of one that has none, for the service knows more

// Timeout with the reason "no" takes 18 bytes: 4 for the code, 4 for the length of the text, 2 for
// the text, and 4 for each ExtCode.
struct TollaResult : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (TollaErrorCode, ErrorCode), (std::string, Reason), (int32_t, ExtCode), (int32_t, ExtCode2));
  bool IsSuccess() const { return ErrorCode == TollaErrorCode::Success; }
};
std::string ToString(const TollaResult& result);

// --- the client ---------------------------------------------------------------------------------------------------

struct TollaInitInfo : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (bool, AutoReSignIn));
  // The field list has no place for a starting value, so it is set here. InitializeInfo inherits
  // it.
  TollaInitInfo() { AutoReSignIn = true; }
};
// AutoReSignIn crosses before ZuviAppID, as it belongs to the base. HasInfo need not be set by
// callers, for TollaClient::Initialize does it.
struct InitializeInfo : TollaInitInfo {
  NAMED_FIELDS(TollaInitInfo, (std::string, ZuviAppID), (std::string, MewloAppID), (std::string, VornGameID), (int64_t, GameID),
               (std::string, GameKey), (std::string, TollaUrl), (bool, HasInfo));
};

// Kind is unscoped so that it can be assigned to the number Type. GetVornLoginRet makes no entries
// of kTokenPf and kTokenPfKey; it puts those two into the fields of TollaLoginRet.
struct TollaLoginTokenRet : VerelBufferBase {
  enum Kind : int32_t { kTokenNone, kTokenAccess, kTokenRefresh, kTokenPay, kTokenPf, kTokenPfKey };
  NAMED_FIELDS(VerelBufferBase, (int32_t, Type), (std::string, Desc), (int64_t, Expiration));   // Desc is the token itself
};
struct TollaLoginRet : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (int32_t, Flag), (std::string, Desc), (int32_t, Platform), (std::string, OpenId),
               (std::vector<TollaLoginTokenRet>, Token), (std::string, UserId), (std::string, Pf), (std::string, PfKey));
};

struct WakeupRet : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (bool, IsOuterWakeup), (bool, IsMultiAccount), (WakeupState, State), (ChannelType, Channel),
               (ChannelType, PreChannel), (std::string, MediaTagName), (std::string, OpenId), (std::string, PreOpenId),
               (std::string, Lang), (std::string, Country), (std::string, MessageExt),
               (TextMap, ExtensionInfo));
  // Decoding leaves what a shorter answer lacks as it is, so a Channel that did not come stays -1
  // and is not taken for None.
  WakeupRet() { Channel = ChannelType::Empty; }
};

// A record with the number of its action before its fields.
struct ActionBufferBase : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (int32_t, action));
};
struct Action : ActionBufferBase {};

// --- the player's data --------------------------------------------------------------------------------------------

struct FlushDataResponseInfo : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (TollaResult, Result), (int64_t, GameId), (int64_t, AsyncId));
};
// Data already carries its own length before it; Size is a further number behind it, and the
// reader does not compare them.
struct LoadDataResponseInfo : FlushDataResponseInfo {
  NAMED_FIELDS(FlushDataResponseInfo, (std::string, Data), (uint32_t, Size));
};

// The number takes bytes 0 to 7, so the error code of Result is always found in bytes 8 to 11.
struct AsyncResponse : VerelBufferBase {   // AsyncId is the number that the request returned
  NAMED_FIELDS(VerelBufferBase, (int64_t, AsyncId), (TollaResult, Result));
};
// These three have the same bytes, but as separate types their events cannot be given each other's
// listeners' records by mistake.
struct RemoveProfileResponse : AsyncResponse {};
struct UploadProfileResponse : AsyncResponse {};
struct DownloadProfileResponse : AsyncResponse {};

struct ProfileInfo : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (int64_t, Index), (std::string, RemotePath), (int64_t, LastModifiedTime), (int64_t, FileSize));
};
struct GetProfilesResponse : AsyncResponse {
  NAMED_FIELDS(AsyncResponse, (std::vector<ProfileInfo>, Profiles));
};
// Has no Result, for it tells of a task still under way, and therefore does not derive from
// AsyncResponse.
struct SyncProfileProgress : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (int64_t, AsyncId), (int64_t, Complete), (int64_t, Target));
};

// --- healthy play, votes ------------------------------------------------------------------------------------------

struct KevaInstruction : VerelBufferBase {
  // modal is a number of four bytes; as a bool it would take one, and url's neighbours behind it
  // would be misread.
  NAMED_FIELDS(VerelBufferBase, (int32_t, type), (std::string, title), (std::string, msg), (std::string, url), (int32_t, modal),
               (std::string, data), (std::string, ratio), (std::string, ruleName));
};
struct KevaAnswer : AsyncResponse {
  NAMED_FIELDS(AsyncResponse, (int32_t, KevaRet), (std::string, KevaMsg), (std::string, TraceId));
};
// One answer may bring several instructions or none. TraceId belongs to the answer and ruleName to
// the single instruction; ReportExcute needs both.
struct KevaResponse : KevaAnswer {
  NAMED_FIELDS(KevaAnswer, (std::vector<KevaInstruction>, KevaInstructions));
};
struct ReportExcuteInfo : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (std::string, traceId), (std::string, ruleName));
};
struct ReportResponse : KevaAnswer {
  NAMED_FIELDS(KevaAnswer, (std::string, RuleName));
};

struct VoteRecord : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (int32_t, vote_id), (std::string, data), (int32_t, set_id));
};
// Repeats the fields of VoteRecord instead of deriving from it, because AsyncId and Result have to
// come before them.
struct VoteResponse : AsyncResponse {
  NAMED_FIELDS(AsyncResponse, (int32_t, vote_id), (std::string, data), (int32_t, set_id));
};
struct VoteItem : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (int32_t, vote_id), (int32_t, count));
};
// The place of set_id depends on the list: with two items it comes 20 bytes after Result, 4 for
// the count and 8 for each item.
struct GetVoteResultResponse : AsyncResponse {
  NAMED_FIELDS(AsyncResponse, (std::vector<VoteItem>, vote_items), (int32_t, set_id));
};

// GetRecord reads this from a buffer of 4096 bytes. Channel and the three lengths take 16 of them,
// which leaves 4080 for the texts together.
struct TollaAccountInfo : VerelBufferBase {
  NAMED_FIELDS(VerelBufferBase, (ChannelType, Channel), (std::string, OpenId), (std::string, AccessToken), (std::string, RefreshToken));
};

}  // namespace Talvo
