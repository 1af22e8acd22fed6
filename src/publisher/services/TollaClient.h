#pragma once
// The publisher's game service: signing in with a login of the account library, the player's data in the cloud, healthy-play
// notices, votes. A request returns at once, most of them the number that comes back in the answer as AsyncId; answers come
// as events on the main thread. Requests throw when the service's library is missing.

#include "publisher/sdk/VornRecords.h"
#include "publisher/services/TollaRecords.h"
#include "publisher/services/VerelObjectManager.h"

namespace Talvo {

namespace TollaCommon {

struct channel_info : JsonSerializable {   // what the login channel itself gave
  KEYED_FIELDS(JsonSerializable, (Text, extend, "extend"), (Text, access_token, "access_token"), (Text, pay_token, "pay_token"),
               (Text, expired, "expired"), (Text, refresh_token, "refresh_token"), (Text, scope, "scope"), (Text, funcs, "funcs"),
               (Text, other_funcs, "other_funcs"), (Text, expire_ts, "expire_ts"));
};
std::optional<TollaLoginRet> GetVornLoginRet(const VornLoginRet& login);   // none for a login that failed or lacks something

}  // namespace TollaCommon

namespace TollaClient {

inline Event<void(const TollaResult&)> SignInEvent, SignOutEvent;
inline Event<void(SigningState, const TollaResult&)> StateChangeEvent;
inline Event<void(const WakeupRet&)> WakeupEvent;

bool Initialize(InitializeInfo info);
bool Initialize(const TollaInitInfo& info);
bool SetLoginRet(const TollaLoginRet& login, const std::string& appId);
void SignIn(ChannelType channel);
bool SignIn(ChannelType channel, const std::string& appId, const VornLoginRet& login);   // hands the login over first
void SignOut();
void TollaUpdate();   // for a service that waits to be stepped

}  // namespace TollaClient

namespace ProfileService {

inline Event<void(const FlushDataResponseInfo&)> FlushRemoteDataEvent;
inline Event<void(const LoadDataResponseInfo&)> LoadRemoteDataEvent;
inline Event<void(const GetProfilesResponse&)> GetProfilesEvent;
inline Event<void(const RemoveProfileResponse&)> RemoveProfileEvent;
inline Event<void(const UploadProfileResponse&)> UploadProfileEvent;
inline Event<void(const DownloadProfileResponse&)> DownloadProfileEvent;
inline Event<void(const SyncProfileProgress&)> SyncProfileProgressEvent;

int64_t FlushRemoteData(VerelBytes data);   // replaces all data of the player that is signed in
int64_t LoadRemoteData();
int64_t GetProfiles();
int64_t RemoveProfile(int64_t index);
int64_t UploadProfile(int64_t index, const std::string& localPath);
int64_t DownloadProfile(int64_t index, const std::string& localPath);
bool CancelTask(int64_t asyncId);
bool PauseTask(int64_t asyncId);
bool ResumeTask(int64_t asyncId);

}  // namespace ProfileService

namespace ExtendService {

inline Event<void(const KevaResponse&)> KevaInstructionEvent;
inline Event<void(const ReportResponse&)> ReportExcuteEvent;
inline Event<void(const VoteResponse&)> VoteEvent;
inline Event<void(const GetVoteResultResponse&)> GetVoteResultEvent;

int64_t ReportExcute(const Text& traceId, const Text& ruleName);   // an instruction was carried out; -1 when one is missing
int64_t Vote(int32_t voteId, const std::string& data, int32_t setId = 0);
int64_t GetVoteResult(int32_t setId = 0);
TollaResult GetRecord(TollaAccountInfo& account);

}  // namespace ExtendService
}  // namespace Talvo
