#include "publisher/sdk/LocalAccount.h"

#include <atomic>
#include <cstring>

#include "platform/data/Files.h"
#include "platform/system/Log.h"
#include "publisher/sdk/VornError.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornMethodNameID.h"

namespace Talvo::LocalAccount {
namespace {

using NativeText = const char*;
using Id = VornMethodNameID;

std::atomic<char* (*)(int32_t, const char*)> s_Callback = nullptr;

// Whoever signed in once stays so.
std::string Mark() { return Files::PersistentFolder() + "/Signed in"; }
bool IsSignedIn() { return Files::Exists(Mark()); }

void Answer(const VornBaseRet& base, const std::string& json) {
  if (auto callback = s_Callback.load()) std::free(callback(base.MethodNameId, json.c_str()));
}
void Refuse(Id id, const char* what) {
  Log::Info(std::string("local account: ") + what + " needs the publisher's library");
  VornBaseRet ret;
  ret.MethodNameId = static_cast<int32_t>(id);
  ret.RetCode = VornError::NOT_SUPPORT;
  ret.RetMsg = "local account";
  Answer(ret, ToString(ret));
}

// Whoever never signed in has the open id 0, and so keeps the saves made before.
VornLoginRet Login(Id id) {
  VornLoginRet ret;
  ret.MethodNameId = static_cast<int32_t>(id);
  ret.RetMsg = ret.Pf = ret.PfKey = ret.Token = "local";
  ret.OpenId = "0";
  ret.TokenExpire = std::numeric_limits<int32_t>::max();
  ret.Channel = VornChannel::Guest;
  ret.ChannelInfo = R"({"pay_token":"","refresh_token":""})";
  return ret;
}
void SignIn(Id id) {
  Log::Info("local account: signed in on this device alone");
  if (!IsSignedIn() && (!Files::CreateFolders(Files::PersistentFolder()) || !Files::Write(Mark(), "")))
    Log::Error("local account: the player will have to sign in again");
  const VornLoginRet ret = Login(id);
  Answer(ret, ToString(ret));
}
void SignInAgain() {
  if (IsSignedIn()) return SignIn(Id::VORN_LOGIN_AUTOLOGIN);
  VornLoginRet ret;
  ret.MethodNameId = static_cast<int32_t>(Id::VORN_LOGIN_AUTOLOGIN);
  ret.RetCode = VornError::LOGIN_NO_CACHED_DATA;
  Answer(ret, ToString(ret));
}
void SignOut() {
  Log::Info("local account: signed out");
  Files::Remove(Mark());
  VornBaseRet ret;
  ret.MethodNameId = static_cast<int32_t>(Id::VORN_LOGIN_LOGOUT);
  Answer(ret, ToString(ret));
}

}  // namespace

void StandIn() {
  const auto& library = VornLibrary;
  library.Provide("setOskelCallback", +[](char* (*callback)(int32_t, const char*)) { s_Callback = callback; });
  library.Provide("autoLoginAdapter", SignInAgain);
  library.Provide("loginAdapter", +[](NativeText, NativeText, NativeText, NativeText) { SignIn(Id::VORN_LOGIN_LOGIN); });
  library.Provide("logoutAdapter", +[](NativeText, NativeText, int32_t) { SignOut(); });
  library.Provide("getLoginRetAdapter", +[] { return IsSignedIn() ? strdup(ToString(Login(Id::VORN_LOGIN_GETLOGINRESULT)).c_str()) : nullptr; });
  library.Provide("getConfigAdapter", +[](NativeText) -> char* { return nullptr; });
  library.Provide("getConfigChannelAdapter", +[]() -> char* { return strdup("local"); });
  library.Provide("isAppInstalledAdapter", +[](NativeText, NativeText) { return int32_t{0}; });
  library.Provide("shareAdapter", +[](NativeText, NativeText) { Refuse(Id::VORN_FRIEND_SHARE, "sharing"); });
  library.Provide("sendMessageAdapter", +[](NativeText, NativeText) { Refuse(Id::VORN_FRIEND_SEND_MESSAGE, "sending"); });
  library.Provide("openUrlAdapter", +[](NativeText, int32_t, int32_t, int32_t, NativeText, int32_t) {
    Refuse(Id::VORN_WEBVIEW_CLOSE, "showing a page");
  });
}

}  // namespace Talvo::LocalAccount
