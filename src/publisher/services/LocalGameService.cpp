/*
 * Answers the game service's calls inside the program: StandIn registers functions under the
 * library's export names, and they reply through the buffer callbacks that the client hands over.
 * The callbacks and object ids must arrive before the first reply. A login is then stored by
 * SetLogin, confirmed by SignIn, and decides which file Save and Load use. Requests return an id
 * at once, and the encoded answer carries the same id. Saves run on other threads in a chain,
 * while the rest is answered on the caller's thread.
 */
#include "publisher/services/LocalGameService.h"

#include <future>
#include <map>

#include "platform/data/Files.h"
#include "platform/system/Clock.h"
#include "publisher/services/TollaClient.h"

namespace Talvo::LocalGameService {
namespace {

using Bytes = const std::uint8_t*;

// Both are null until their setters, registered in StandIn, have run.
void (*s_SendBuffer)(std::uint64_t, const char*, Bytes, int32_t);
void (*s_SendResultBuffer)(std::uint64_t, const char*, int32_t, Bytes, int32_t);
std::map<std::string, std::uint64_t> s_Objects;   // by the name of their type
std::string s_OpenId;                             // of the login that was handed over
bool s_IsSignedIn = false;
// Save, Load and Report share this counter, so an id is not reused between kinds. The first is 1.
int64_t s_LastRequest = 0;
std::future<void> s_Writing;                      // the last copy, and all before it

// The game hears it in a later frame.
template <VerelRecord T>
void Send(const char* object, const char* method, const T& record) {
  // The bytes die when this function returns, so the receiver has to take what it needs during the
  // call.
  const auto bytes = Encode(record);
  s_SendBuffer(s_Objects[object], method, bytes.data(), static_cast<int32_t>(bytes.size()));
}
void SendState(SigningState state) {
  const auto bytes = Encode(TollaResult());
  s_SendResultBuffer(s_Objects["Tolla.TollaClientImpl"], "OnStateChangeProc", static_cast<int32_t>(state), bytes.data(),
                     static_cast<int32_t>(bytes.size()));
}

std::string Folder() { return Files::PersistentFolder() + "/Cloud copies"; }
// Depends on who is logged in at this moment, so work that runs later must take the path
// beforehand.
std::string CopyPath() { return Folder() + "/" + Files::SafeName(s_OpenId); }

int32_t SetLogin(Bytes data, int32_t size, const char*) {
  TollaLoginRet login;
  // A record that cannot be read, or has no id, gives 0 and leaves the earlier login in place.
  if (!Decode(login, {data, static_cast<std::size_t>(size)}) || login.OpenId.empty()) return 0;
  s_OpenId = login.OpenId;
  return 1;
}
// The order is what the client sees: SigningIn, then the result, then SignedIn. Without a login it
// ends at the result, NeedSignIn, and no further state follows.
void SignIn(int32_t) {
  SendState(SigningState::SigningIn);
  s_IsSignedIn = !s_OpenId.empty();
  TollaResult result;
  if (!s_IsSignedIn) result.ErrorCode = TollaErrorCode::NeedSignIn;
  Send("Tolla.TollaClientImpl", "OnSignInProc", result);
  if (s_IsSignedIn) SendState(SigningState::SignedIn);
}
void SignOut() {
  s_IsSignedIn = false;
  // The next SignIn therefore fails until SetLogin has been called again.
  s_OpenId.clear();
  SendState(SigningState::SignedOut);
}

void FinishWriting() {
  // Before the first save the future is empty, and waiting on that is not allowed. Waiting does
  // not use it up, so the next Save can still chain to it.
  if (s_Writing.valid()) s_Writing.wait();
}
int64_t Save(Bytes data, int32_t size) {   // the disk must not hold up a frame
  FlushDataResponseInfo answer;
  answer.AsyncId = ++s_LastRequest;
  if (!s_IsSignedIn) answer.Result.ErrorCode = TollaErrorCode::NeedSignIn;
  // Whatever the thread needs is taken now: the caller's data may be gone later, and a SignOut
  // would change the path.
  auto write = [answer, path = CopyPath(), copy = std::vector(data, data + size), before = std::move(s_Writing)]() mutable {
    // Keeps saves in order. With saves 1 and 2 in quick succession, 2 starts after 1 has written
    // and answered, so an older copy cannot overwrite a newer one.
    if (before.valid()) before.wait();
    // Without a sign-in nothing is written, yet the answer still goes out. A folder that cannot be
    // made skips the write and gives InnerError too.
    if (answer.Result.IsSuccess() && (!Files::CreateFolders(Folder()) || !Files::Write(path, copy)))
      answer.Result.ErrorCode = TollaErrorCode::InnerError;
    Send("Tolla.ProfileService", "OnFlushRemoteDataProc", answer);
  };
  // A future from std::async blocks when it is destroyed. The former one was moved into the task,
  // so this assignment does not wait for it.
  s_Writing = std::async(std::launch::async, std::move(write));
  // When the clock is not real time, the answer must not depend on how fast the disk is.
  if (!Clock::g_IsRealTime) s_Writing.wait();
  return answer.AsyncId;
}
int64_t Load() {
  // A load right after a save must find the new copy, not the old one or half a file.
  FinishWriting();
  LoadDataResponseInfo answer;
  answer.AsyncId = ++s_LastRequest;
  // Empty means that nothing could be read. A file that exists then gives InnerError, and a
  // missing one LoadNoData; an empty file is a success of size 0.
  const auto copy = s_IsSignedIn ? Files::ReadText(CopyPath()) : std::nullopt;
  if (!s_IsSignedIn) answer.Result.ErrorCode = TollaErrorCode::NeedSignIn;
  else if (!copy) answer.Result.ErrorCode = Files::Exists(CopyPath()) ? TollaErrorCode::InnerError : TollaErrorCode::LoadNoData;
  answer.Data = copy.value_or("");
  answer.Size = static_cast<uint32_t>(answer.Data.size());
  Send("Tolla.ProfileService", "OnLoadRemoteDataProc", answer);
  return answer.AsyncId;
}
int64_t Report(Bytes data, int32_t size) {
  ReportExcuteInfo info;
  ReportResponse answer;
  answer.AsyncId = ++s_LastRequest;
  // A bad record is still answered, under its id, so the game does not wait for nothing.
  if (!Decode(info, {data, static_cast<std::size_t>(size)})) answer.Result.ErrorCode = TollaErrorCode::InvalidArgument;
  answer.TraceId = info.traceId;
  answer.RuleName = info.ruleName;
  Send("Tolla.ExtendService", "OnReportExcuteProc", answer);
  return answer.AsyncId;
}

}  // namespace

void StandIn() {
  const auto& library = TollaLibrary;
  // The plus sign turns the lambda into a plain function pointer, which works because it captures
  // nothing. Adding a type again replaces its id.
  library.Provide("Pemra_addPlatformObject", +[](std::uint64_t id, const char* type) { s_Objects[type] = id; });
  library.Provide("Pemra_removePlatformObject", +[](std::uint64_t) {});
  // The callbacks with an empty body are accepted and dropped, because replies go through the two
  // buffer forms alone.
  library.Provide("Pemra_setVerelSendMessageCallback", +[](void (*)(std::uint64_t, const char*, const char*)) {});
  library.Provide("Pemra_setVerelSendStructCallback", +[](void (*)(std::uint64_t, const char*, const void*)) {});
  library.Provide("Pemra_setVerelSendResultCallback", +[](void (*)(std::uint64_t, const char*, int32_t)) {});
  library.Provide("Pemra_setVerelSendResultStructCallback", +[](void (*)(std::uint64_t, const char*, const void*, int32_t)) {});
  library.Provide("Pemra_setVerelSendBufferCallback", +[](decltype(s_SendBuffer) send) { s_SendBuffer = send; });
  library.Provide("Pemra_setVerelSendResultBufferCallback", +[](decltype(s_SendResultBuffer) send) { s_SendResultBuffer = send; });
  library.Provide("Pemra_setVerelSendResultStructBufferCallback",
                  +[](void (*)(std::uint64_t, const char*, const void*, int32_t, const void*, int32_t)) {});
  library.Provide("Pemra_setVerelSendVoidMethodCallback", +[](void (*)(std::uint64_t, int32_t)) {});
  library.Provide("drevik_tolla_initialize", +[](Bytes, int32_t) { return int32_t{1}; });
  library.Provide("drevik_tolla_set_loginret", SetLogin);
  library.Provide("drevik_tolla_signin", SignIn);
  library.Provide("drevik_tolla_signout", SignOut);
  // Holds up the exit until the last copy is written.
  library.Provide("drevik_tolla_quit", FinishWriting);
  library.Provide("drevik_tolla_profile_save", Save);
  library.Provide("drevik_tolla_profile_load", Load);
  library.Provide("drevik_tolla_extend_ReportExcute", Report);
}

}  // namespace Talvo::LocalGameService
