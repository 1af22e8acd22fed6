/*
 * Passes requests on to the game service's library by the names of its functions, and turns what
 * the library calls back into events. Requests go through Ask, which sets up the receiving objects
 * before the call; a record is first made into bytes by AskWith. An answer finds its handler by
 * name in the method tables, is decoded and raises the event of its kind, so whoever wants it has
 * to be listening by then. A login of the account library is translated by GetVornLoginRet before
 * it is handed over for signing in.
 */
#include "publisher/services/TollaClient.h"

#include <array>

#include "publisher/sdk/VornLog.h"

namespace Talvo {

// A number that the table does not know still says something in a log: 44 becomes "LoadNoData",
// but 45 becomes "45".
std::string ToString(TollaErrorCode code) {
  const std::string& name = NameOf(code);
  return name.empty() ? std::to_string(static_cast<int32_t>(code)) : name;
}
// The cause comes first and the reason last: Timeout with 7, 0 and "late" reads "Timeout, 7, 0,
// late".
std::string ToString(const TollaResult& result) {
  return ToString(result.ErrorCode) + ", " + std::to_string(result.ExtCode) + ", " + std::to_string(result.ExtCode2) + ", " + result.Reason;
}

// Checks the login before it reads the channel's JSON, and turns an exception from the reading
// into a refusal, so the caller has one kind of failure to deal with: an empty result.
std::optional<TollaLoginRet> TollaCommon::GetVornLoginRet(const VornLoginRet& login) {
  const auto refuse = [](const std::string& why) -> std::optional<TollaLoginRet> {
    Log::Error("set v5 token error:" + why);
    Log::Error("Parse Vorn V5 LoginRet error, please check param.");
    return {};
  };
  if (login.RetCode != 0) return refuse("the login failed");
  // The presence of these texts is tested, not their length: an OpenId of "" passes. The test is
  // also what allows them to be dereferenced below.
  if (!login.Pf || !login.PfKey || !login.OpenId || !login.Token || !login.ChannelInfo || login.TokenExpire == 0)
    return refuse("the login is not complete");
  try {
    const auto channel = ReadRecord<channel_info>(login.ChannelInfo);
    TollaLoginRet ret;
    ret.Platform = login.ChannelId;
    ret.OpenId = ret.UserId = *login.OpenId;
    ret.Pf = *login.Pf;
    ret.PfKey = *login.PfKey;
    // All tokens share the expiry of the login. A pay or refresh token that the channel did not
    // give still gets its entry, with an empty Desc, so the list always has three. The reference
    // holds until the next emplace_back, which may move the entries.
    const auto add = [&](TollaLoginTokenRet::Kind kind, const Text& token) {
      TollaLoginTokenRet& added = ret.Token.emplace_back();
      added.Type = kind;
      added.Desc = token.value_or("");
      added.Expiration = login.TokenExpire;
    };
    add(TollaLoginTokenRet::kTokenAccess, login.Token);
    add(TollaLoginTokenRet::kTokenPay, channel.pay_token);
    add(TollaLoginTokenRet::kTokenRefresh, channel.refresh_token);
    Log::Info("set v5 token success.");
    return ret;
  } catch (const std::exception& e) {
    return refuse(e.what());
  }
}

// --- what the service calls ----------------------------------------------------------------------------------------

namespace {

// The state comes beside the bytes, not in them, hence a handler of its own. It is cast unchecked,
// so listeners may get a number that SigningState has no name for. Missing or unreadable bytes
// raise nothing.
void OnStateChangeProc(int32_t state, VerelBytes data) {
  TollaResult result;
  if (data.data() && Decode(result, data)) TollaClient::StateChangeEvent.Raise(static_cast<SigningState>(state), result);
}

void OnKevaInstructionProc(int32_t, VerelBytes data) {
  Log::Info("OnKevaInstructionProc");
  // Asked first, so that without a listener nothing is decoded and no error is logged.
  if (ExtendService::KevaInstructionEvent.Empty()) return;
  if (!data.data()) return Log::Error("OnKevaInstructionProc data is null");
  KevaResponse response;
  if (!Decode(response, data)) return Log::Error("OnKevaInstructionProc Decode Error");
  ExtendService::KevaInstructionEvent.Raise(response);
}

// The names are plain text that the compiler cannot check against the library. A handler must
// decode the record that belongs to its name, for the bytes carry no type.
constexpr VerelMethod ClientMethods[] = {{"OnSignInProc", RaiseDecoded<TollaClient::SignInEvent>},
                                         {"OnSignOutProc", RaiseDecoded<TollaClient::SignOutEvent>},
                                         {"OnStateChangeProc", OnStateChangeProc},
                                         {"OnWakeupProc", RaiseDecoded<TollaClient::WakeupEvent>}};
constexpr VerelMethod ProfileMethods[] = {{"OnFlushRemoteDataProc", RaiseDecoded<ProfileService::FlushRemoteDataEvent>},
                                          {"OnLoadRemoteDataProc", RaiseDecoded<ProfileService::LoadRemoteDataEvent>},
                                          {"OnGetProfilesProc", RaiseDecoded<ProfileService::GetProfilesEvent>},
                                          {"OnRemoveProfileProc", RaiseDecoded<ProfileService::RemoveProfileEvent>},
                                          {"OnUploadProfileProc", RaiseDecoded<ProfileService::UploadProfileEvent>},
                                          {"OnDownloadProfileProc", RaiseDecoded<ProfileService::DownloadProfileEvent>},
                                          {"OnSyncProfileProgress", RaiseDecoded<ProfileService::SyncProfileProgressEvent>}};
constexpr VerelMethod ExtendMethods[] = {{"OnKevaInstructionProc", OnKevaInstructionProc},
                                         {"OnReportExcuteProc", RaiseDecoded<ExtendService::ReportExcuteEvent>},
                                         {"OnVoteProc", RaiseDecoded<ExtendService::VoteEvent>},
                                         {"OnGetVoteResultProc", RaiseDecoded<ExtendService::GetVoteResultEvent>}};

// Made in Ask, so a run that asked nothing of the service has nothing to quit. The quit goes
// straight to the library, not through Ask, which would set up receivers again. An exception ends
// here as a log line and does not disturb the quitting.
class TollaClientImpl : public VerelObject {
 public:
  TollaClientImpl() : VerelObject("Tolla.TollaClientImpl", ClientMethods) {}
  void OnAppQuit() override {
    try {
      TollaLibrary.Call("drevik_tolla_quit");
    } catch (const std::exception& e) {
      Log::Error(e.what());
    }
  }
};

// The service knows its callers before it is asked anything.
template <class R = void, class... Args>
R Ask(const char* function, const Args&... args) {
  static TollaClientImpl& client = *new TollaClientImpl;
  static VerelObject &profile = *new VerelObject("Tolla.ProfileService", ProfileMethods),
                     &extend = *new VerelObject("Tolla.ExtendService", ExtendMethods);
  (void)client, (void)profile, (void)extend;
  VerelObjectManager::Init();
  // R cannot be deduced from the arguments: a request whose answer is needed names it, as in
  // Ask<bool>, and the others get void. Exceptions are not caught, so they reach whoever made the
  // request.
  return TollaLibrary.Call<R>(function, args...);
}
template <class R, VerelRecord T, class... Args>
R AskWith(const char* function, const T& record, const Args&... args) {
  // The encoded bytes are a temporary that lives until the call returns. They must not be used
  // after that.
  return Ask<R>(function, VerelBytes(Encode(record)), args...);
}

}  // namespace

// --- requests ------------------------------------------------------------------------------------------------------

bool TollaClient::Initialize(InitializeInfo info) {
  // Set here for both overloads, on a copy, so the caller's record stays as it was.
  info.HasInfo = true;
  return AskWith<bool>("drevik_tolla_initialize", info);
}
// Takes over AutoReSignIn alone; the ids, the key and the address keep what a new InitializeInfo
// holds.
bool TollaClient::Initialize(const TollaInitInfo& info) {
  InitializeInfo whole;
  whole.AutoReSignIn = info.AutoReSignIn;
  return Initialize(whole);
}
bool TollaClient::SetLoginRet(const TollaLoginRet& login, const std::string& appId) {
  return AskWith<bool>("drevik_tolla_set_loginret", login, appId);
}
void TollaClient::SignIn(ChannelType channel) { Ask("drevik_tolla_signin", channel); }
// False means that the login was refused by GetVornLoginRet: nothing was sent, and no answer will
// follow. True means that the request went out, not that the player is signed in; that comes with
// the events.
bool TollaClient::SignIn(ChannelType channel, const std::string& appId, const VornLoginRet& login) {
  const auto converted = TollaCommon::GetVornLoginRet(login);
  if (!converted) return false;
  SetLoginRet(*converted, appId);
  SignIn(channel);
  return true;
}
void TollaClient::SignOut() { Ask("drevik_tolla_signout"); }
void TollaClient::TollaUpdate() { Ask("drevik_tolla_update"); }

// The bytes go out as the caller made them, without the encoding that records get.
int64_t ProfileService::FlushRemoteData(VerelBytes data) { return Ask<int64_t>("drevik_tolla_profile_save", data); }
int64_t ProfileService::LoadRemoteData() { return Ask<int64_t>("drevik_tolla_profile_load"); }
int64_t ProfileService::GetProfiles() { return Ask<int64_t>("drevik_tolla_get_profiles"); }
int64_t ProfileService::RemoveProfile(int64_t index) { return Ask<int64_t>("drevik_tolla_remove_profile", index); }
int64_t ProfileService::UploadProfile(int64_t index, const std::string& localPath) {
  return Ask<int64_t>("drevik_tolla_upload_profile", index, localPath);
}
int64_t ProfileService::DownloadProfile(int64_t index, const std::string& localPath) {
  return Ask<int64_t>("drevik_tolla_download_profile", index, localPath);
}
bool ProfileService::CancelTask(int64_t asyncId) { return Ask<bool>("drevik_tolla_cancel_task", asyncId); }
bool ProfileService::PauseTask(int64_t asyncId) { return Ask<bool>("drevik_tolla_pause_task", asyncId); }
bool ProfileService::ResumeTask(int64_t asyncId) { return Ask<bool>("drevik_tolla_resume_task", asyncId); }

int64_t ExtendService::ReportExcute(const Text& traceId, const Text& ruleName) {
  const bool isNull = !traceId || !ruleName;
  // The order matters: isNull keeps the arrows from reaching into an empty optional. A refused
  // report returns -1 and sends nothing, so a caller that counts the answers still to come must
  // not count it.
  if (isNull || traceId->empty() || ruleName->empty()) {
    Log::Error(isNull ? "Tolla ExtendService.ReportExcute null Argument" : "Tolla ExtendService.ReportExcute invalid Argument");
    return -1;
  }
  ReportExcuteInfo info;
  info.traceId = *traceId;
  info.ruleName = *ruleName;
  return AskWith<int64_t>("drevik_tolla_extend_ReportExcute", info);
}
int64_t ExtendService::Vote(int32_t voteId, const std::string& data, int32_t setId) {
  VoteRecord record;
  record.vote_id = voteId;
  record.data = data;
  record.set_id = setId;
  return AskWith<int64_t>("drevik_tolla_extend_Vote", record);
}
int64_t ExtendService::GetVoteResult(int32_t setId) { return Ask<int64_t>("drevik_tolla_extend_GetVoteResult", setId); }

// Unlike the other questions to the service, this one is answered at once, into a buffer. Besides
// the error code, the result keeps what a new TollaResult holds.
TollaResult ExtendService::GetRecord(TollaAccountInfo& account) {
  std::array<std::uint8_t, 4096> buffer;
  auto size = static_cast<int32_t>(buffer.size());
  TollaResult result;
  // The size goes in as the room there is, 4096, and comes back as the length of the record.
  result.ErrorCode = static_cast<TollaErrorCode>(Ask<int32_t>("drevik_tolla_extend_GetRecord", buffer.data(), &size));
  const bool fits = size <= static_cast<int32_t>(buffer.size());
  // With a size of 5000 the record does not fit: the code becomes InnerError and the account is
  // not touched. The fit is tested before first, which must not go beyond the buffer. A size of 0
  // keeps the service's own code. When decoding fails half-way, the fields read so far have
  // already changed.
  if (size > 0 && (!fits || !Decode(account, VerelBytes(buffer).first(static_cast<std::size_t>(size)))))
    result.ErrorCode = TollaErrorCode::InnerError;
  return result;
}

}  // namespace Talvo
