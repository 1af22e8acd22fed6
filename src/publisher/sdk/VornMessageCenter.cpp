/*
 * Brings the library's answers, from whatever thread they come on, to the game's events.
 * OnNativeRet, OnVornMessage and OnWakeLogin all end in OnVornRet, where Take decides: crash
 * questions and the two ids that the library waits for are dealt with at once on the calling
 * thread, VORN_LOGIN_GETLOGINRESULT is only logged, and the rest go into a queue. OnUpdate takes
 * one answer at a time from it and finds its row in Routes, whose event settles which record the
 * JSON is read as. One lock guards the queue and the last wake-up login, and is not held while
 * listeners run.
 */
#include "publisher/sdk/VornMessageCenter.h"

#include <charconv>
#include <cstring>
#include <deque>
#include <mutex>

#include "platform/data/Base64.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornCrash.h"
#include "publisher/sdk/VornFriend.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornMethodNameID.h"
#include "publisher/sdk/VornServices.h"
#include "publisher/sdk/VornTools.h"

namespace Talvo {

FIELDS(VornMessageCenter);
OPERATIONS(VornMessageCenter, OnVornMessage, OnWakeLogin);

namespace {

constexpr std::string_view Separator = "@&@";   // between the id and the JSON of a message

// --- which answer goes where -------------------------------------------------------------------------------------

struct Route {
  std::initializer_list<VornMethodNameID> ids;
  const char* line;          // tells of the answer, before its text
  const char* missing;       // whose listener is missing, when nobody hears it
  void (*hand)(const Route& route, const Text& json);
  const char* failed = "";
};

// The event is a template argument, so each instance is a plain function of one type and fits in
// Route, whatever its record. The lambda takes the record's type from the event. Without a
// listener the JSON is not read at all.
template <auto& event>
void Hand(const Route& route, const Text& json) {
  VornLog::Log(route.line + json.value_or(""));
  if (event.Empty()) return VornLog::LogError(std::string("No callback for ") + route.missing);
  [&]<class Record>(const Event<void(const Record&)>& heard) {
    // Outside the try: a record that cannot be read fails to the caller, OnUpdate or OnVornRet,
    // which logs it. Only failures of listeners are logged here, with the route's own words.
    const Record record = ReadRecord<Record>(json);
    try {
      heard.Raise(record);
    } catch (const std::exception& e) {
      VornLog::LogError(route.failed + StackText(e));
    }
  }(event);
}

using enum VornMethodNameID;
// Searched from the top, and the first row with the id wins, so an id belongs in one row only. The
// row's event also decides the record's type: an id in the wrong row would have its JSON read as
// the wrong record. An id in no row is logged by ParaseDelegate and goes no further.
const Route Routes[] = {
    {{VORN_INIT}, "OnInitRet json= ", "InitRetEvent !", Hand<Vorn::InitRetEvent>, "OnInitRet failed："},
    {{VORN_LOGIN_AUTOLOGIN, VORN_LOGIN_LOGIN, VORN_LOGIN_BIND, VORN_LOGIN_GETLOGINRESULT, VORN_LOGIN_SWITCHUSER,
      VORN_LOGIN_QUERYUSERINFO, VORN_LOGIN_LOGINWITHCONFIRMCODE, VORN_LOGIN_LOGINUI, VORN_LOGIN_BINDUI,
      VORN_LOGIN_CHECK_AND_LOGIN, VORN_LOGIN_CHECK, VORN_LOGIN_BIND_WITH_CONFIRMCODE, VORN_PERMISSION_AUTH},
     "OnLoginRet json= ", "LoginRetEvent !", Hand<VornLogin::LoginRetEvent>},
    {{VORN_LOGIN_LOGOUT, VORN_LOGIN_WAKEUP, VORN_LOGIN_SCHEME, VORN_LOGIN_RESETGUEST, VORN_LOGIN_CANBIND,
      VORN_LOGIN_CHECK_UL, VORN_CHANNEL_PERMISSION_AUTH},
     "OnLoginBaseRet json= ", "LoginBaseRetEvent !", Hand<VornLogin::LoginBaseRetEvent>},
    {{VORN_LOGIN_CONNECT, VORN_LOGIN_GETCONNECTRESULT},
     "OnConnectRet json= ", "ConnectRetEvent !", Hand<VornLogin::ConnectRetEvent>},
    {{VORN_FRIEND_SHARE, VORN_FRIEND_SEND_MESSAGE, VORN_FRIEND_ADD_FRIEND},
     "OnFriendMessage json= ", "FriendRetEvent !", Hand<VornFriend::FriendRetEvent>},
    {{VORN_FRIEND_QUERY_FRIEND}, "OnFriendQueryFriend json= ", "QuereyFriendEvent !", Hand<VornFriend::QuereyFriendEvent>},
    {{VORN_GROUP_CREATE, VORN_GROUP_BIND, VORN_GROUP_GET_GROUP_LIST, VORN_GROUP_GET_GROUP_STATE, VORN_GROUP_JOIN,
      VORN_GROUP_UNBIND, VORN_GROUP_REMIND_TO_BIND, VORN_GROUP_SEND_GROUP_MESSAGE, VORN_GROUP_GET_GROUP_RELATION},
     "OnGroupRet json= ", "GroupRet !", Hand<VornGroup::GroupRetEvent>},
    {{VORN_WEBVIEW_CLOSE, VORN_WEBVIEW_GET_ENCODE_URL, VORN_WEBVIEW_JS_CALL, VORN_WEBVIEW_JS_SHARE,
      VORN_WEBVIEW_JS_SEND_MESSAGE, VORN_EMBEDDED_WEBVIEW_PROGRESS},
     "OnWebViewRet  json= ", "WebViewRetEvent !", Hand<VornWebView::WebViewRetEvent>},
    {{VORN_PUSH_REGISTER_PUSH, VORN_PUSH_UNREGISTER_PUSH, VORN_PUSH_SET_TAG, VORN_PUSH_DELETE_TAG, VORN_PUSH_SET_ACCOUNT,
      VORN_PUSH_DELETE_ACCOUNT},
     "OnPushBaseRet json= ", "PushBaseRetEvent !", Hand<VornPush::PushBaseRetEvent>},
    {{VORN_PUSH_ADD_LOCAL_NOTIFICATION, VORN_PUSH_CLEAR_LOCAL_NOTIFICATION, VORN_PUSH_NOTIFICAITON_CALLBACK,
      VORN_PUSH_NOTIFICATION_SHOW, VORN_PUSH_NOTIFICATION_CLICK},
     "OnPushRet json= ", "PushNotificationEvent !", Hand<VornPush::PushNotificationEvent>},
    {{VORN_NOTICE_LOAD_DATA}, "OnNoticeRet  json= ", "NoticeRetEvent !", Hand<VornNotice::NoticeRetEvent>},
    {{VORN_GAME_SETUP, VORN_GAME_SHOW_LEADER_BOARD, VORN_GAME_SET_SCORE, VORN_GAME_SHOW_ACHIEVEMENT, VORN_GAME_UNLOCK_ACHIEVE},
     "OnGameRet  json= ", "GameBaseRetEvent !", Hand<VornGame::GameBaseRetEvent>},
    {{VORN_TOOLS_OPEN_DEEPLINK, VORN_TOOLS_CONVERT_SHORT_URL, VORN_TOOLS_RECOVER_GUEST},
     "OnToolsRet  json= ", "OnToolsRet !", Hand<VornTools::ToolsRetEvent>},
    {{VORN_TOOLS_FREE_FLOW}, "OnToolsFreeFlowRet  json= ", "OnToolsFreeFlowRet !", Hand<VornTools::ToolsFreeFlowRetEvent>},
    {{VORN_EXTEND}, "OnExtendRet json= ", "ExtendRetEvent !", Hand<VornExtend::ExtendRetEvent>},
    {{VORN_LBS_GETLOCATION}, "OnLBSLocationRet  json= ", "OnLBSLocationRet !", Hand<VornLBS::LBSLocationRetEvent>},
    {{VORN_LBS_CLEARLOCATION}, "OnLBSBaseRet  json= ", "OnLBSBaseRet !", Hand<VornLBS::LBSRetEvent>},
    {{VORN_LBS_GETNEARBY}, "OnLBSRelationRet  json= ", "OnLBSRelationRet !", Hand<VornLBS::LBSRelationRetEvent>},
    {{VORN_LBS_GETIPINFO}, "OnLBSIPInfoRet  json= ", "OnLBSIPInfoRet !", Hand<VornLBS::LBSIPInfoRetEvent>},
    {{VORN_ACCOUNT_VERIFY_CODE, VORN_ACCOUNT_RESET_PASSWORD, VORN_ACCOUNT_MODIFY, VORN_ACCOUNT_REGISTER_STATUS,
      VORN_ACCOUNT_VERIFY_CODE_STATUS, VORN_ACCOUNT_GET_RECEIVE_EMAIL, VORN_ACCOUNT_VERIFY_PASSWORD},
     "OnAccountRet json= ", "AccountEvent!", Hand<VornAccount::AccountEvent>},
    {{VORN_PXVIEW_ADDED, VORN_PXVIEW_REMOVED, VORN_PXVIEW_LOADURL, VORN_PXVIEW_MESSAGE, VORN_PXVIEW_SETPOSITION,
      VORN_PXVIEW_SETSIZE, VORN_PXVIEW_SETVISIBILITY},
     "OnPxViewRet  json= ", "PxViewRetEvent !", Hand<VornPxView::PxViewRetEvent>},
};

// --- the answers that wait -----------------------------------------------------------------------------------------

struct RetArgsWrapper {
  VornMethodNameID MethodId;
  Text RetJson;
};

// The lock guards both members. wakeUpLoginRet is empty before any wake-up and "" after a clear,
// and GetWakeUpLoginRet takes both for none.
struct Waiting {
  std::mutex lock;
  std::deque<RetArgsWrapper> results;
  Text wakeUpLoginRet;
};
Waiting& GetWaiting() {
  // Made on first use, on whichever thread comes first, and never deleted: a static object would
  // be destroyed at exit while a thread of the library could still lock it.
  static Waiting& waiting = *new Waiting;   // the library may answer until the very end
  return waiting;
}

void LogAnswer(const char* before, const char* between, const RetArgsWrapper& answer) {
  VornLog::Log(before + std::to_string(static_cast<int32_t>(answer.MethodId)) + between + answer.RetJson.value_or(""));
}

constexpr const char *Dispatch = "the methodId is ( ", *WithJson = " ) and json=\n ";

// Take sends just the two crash ids here, so whatever is not the extra data is the extra message.
// The listener runs on the thread that asks, and its string travels back through OnVornRet.
std::string SynchronousDelegate(const RetArgsWrapper& answer) {
  LogAnswer(Dispatch, WithJson, answer);
  const bool asksForData = answer.MethodId == VORN_CRASH_CALLBACK_EXTRA_DATA;
  return asksForData ? VornCrash::OnCrashCallbackData(answer.RetJson) : VornCrash::OnCrashCallbackMessage(answer.RetJson);
}

// Runs on the thread of its caller: that of OnUpdate for queued answers, the library's own for
// those that Take hands on at once.
void ParaseDelegate(const RetArgsWrapper& answer) {
  LogAnswer(Dispatch, WithJson, answer);
  for (const Route& route : Routes)
    if (std::find(route.ids.begin(), route.ids.end(), answer.MethodId) != route.ids.end()) return route.hand(route, answer.RetJson);
}

// Sorts an answer by its id. The string is what the library gets back; only the crash questions
// can fill it, and the others give "".
std::string Take(RetArgsWrapper answer) {
  LogAnswer("OnVornRet, the methodId is ( ", " )  ret=\n ", answer);
  switch (answer.MethodId) {
    case VORN_LOGIN_GETLOGINRESULT:
      VornLog::LogError("VORN_LOGIN_GETLOGINRESULT");
      return "";
    // These pass by the queue, so they can overtake answers that came earlier, and their listeners
    // must be fit to run on the library's thread.
    case VORN_WEBVIEW_JS_CALL:   // the library waits for these
    case VORN_TOOLS_CONVERT_SHORT_URL:
      ParaseDelegate(answer);
      return "";
    case VORN_CRASH_CALLBACK_EXTRA_DATA:
    case VORN_CRASH_CALLBACK_EXTRA_MESSAGE:
      return SynchronousDelegate(answer);
    default:
      break;
  }
  Waiting& waiting = GetWaiting();
  std::lock_guard lock(waiting.lock);
  // Copied before the move below, which leaves nothing to rely on in answer. A wake-up is both
  // kept and queued: it can be asked for at once and still reaches LoginBaseRetEvent.
  if (answer.MethodId == VORN_LOGIN_WAKEUP) waiting.wakeUpLoginRet = answer.RetJson;
  waiting.results.push_back(std::move(answer));
  return "";
}

// The library's own way in. Nothing that goes wrong may reach it; the text it gets is its own.
char* OnNativeRet(int32_t methodId, const char* json) {
  // A null json becomes an empty Text, since a string must not be made from a null pointer. strdup
  // makes a copy with malloc that outlives the temporary string, even when the answer is "".
  return strdup(VornMessageCenter::OnVornRet(methodId, json ? Text(json) : std::nullopt).c_str());
}

int32_t ToMethodId(std::string_view text) {
  int32_t id = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  // Both checks are needed: from_chars stops at the first character that is no digit and calls it
  // success, so "12x" gives 12 with end at the x. An empty text or one with a leading space fails
  // by error.
  if (error != std::errc() || end != text.data() + text.size()) throw std::invalid_argument("a message has no method id");
  return id;
}

}  // namespace

// --- the center ----------------------------------------------------------------------------------------------------

VornMessageCenter& VornMessageCenter::Instance() {
  // Makes the component on first use, and again whenever the Ref is found empty. Its object is
  // kept across scene loads, so that answers go on being handed out.
  static Ref<VornMessageCenter> s_Instance;
  if (!s_Instance) {
    SceneObject& object = World::Create("VornMessageCenter");
    World::KeepAcrossLoads(object);
    // Held to the end of the block, through AddComponent and the log line. The mutex is not
    // recursive, so nothing called there may ask for it. Only the queue is emptied; a wake-up
    // login that came earlier stays.
    std::lock_guard lock(GetWaiting().lock);
    GetWaiting().results.clear();   // of a world that has ended
    s_Instance = &object.AddComponent<VornMessageCenter>();
    VornLog::Log("VornMessageCenter  instance=" + object.name);
  }
  return *s_Instance;
}

void VornMessageCenter::Init() {
  // From here on the library can answer. Vorn::Start gets here through Instance, which has by then
  // made the component and emptied the queue, so the first answers are not lost to that clearing.
  VornLibrary.Call("setOskelCallback", &OnNativeRet);
  VornLog::Log("Vorn Init, set oskel callback");
}

std::string VornMessageCenter::OnVornRet(int32_t methodId, const Text& json) {
  // The last stop for failures: the caller may be the library's C callback, which no exception may
  // cross. The second catch takes what is not a std::exception; either way the answer is "".
  try {
    return Take({static_cast<VornMethodNameID>(methodId), json});
  } catch (const std::exception& e) {
    VornLog::LogError(std::string(e.what()) + "   \n" + StackText(e));
  } catch (...) {
    VornLog::LogError("an answer failed");
  }
  return "";
}

// Takes a message as Base64 of id, separator and JSON. From "12@&@{}" end is 2, the id is 12, and
// the JSON starts at 2 + 3 = 5. Bad Base64 or a bad id throws to the caller, while a missing
// separator is only logged.
void VornMessageCenter::OnVornMessage(const std::string& result) {
  const auto bytes = Base64::Decode(result);
  if (!bytes) throw std::invalid_argument("a message is not Base64");
  const std::string text(bytes->begin(), bytes->end());
  VornLog::Log("OnVornMessage, result= " + text);
  const std::size_t end = text.find(Separator);
  if (end == std::string::npos) return VornLog::LogError("Error Result, resultJson=" + text);
  // Joins the same path as a native answer, so it waits in the queue by the same rules. The string
  // that comes back has nowhere to go and is dropped.
  OnVornRet(ToMethodId(text.substr(0, end)), text.substr(end + Separator.size()));
}

void VornMessageCenter::OnWakeLogin(const std::string& result) {
  VornLog::Log("OnWakeLogin, result= " + result);
  const std::size_t end = result.find(Separator);
  if (end == std::string::npos) throw std::invalid_argument("a wake-up has no answer");
  // The text is plain here, not Base64, and may have a third part: of "12@&@{}@&@x" only {} is
  // passed on. With no second separator find gives npos, and substr then keeps all of the rest.
  const std::string rest = result.substr(end + Separator.size());
  OnVornRet(ToMethodId(result.substr(0, end)), rest.substr(0, rest.find(Separator)));
}

std::optional<VornLoginRet> VornMessageCenter::GetWakeUpLoginRet() {
  Waiting& waiting = GetWaiting();
  std::unique_lock lock(waiting.lock);
  // Copied under the lock, which is let go before the log line and the reading, so the library's
  // threads need not wait for either.
  const std::string json = waiting.wakeUpLoginRet.value_or("");
  lock.unlock();
  VornLog::Log("GetWakeUpLoginRet, wakeUpLoginRet= " + json);
  if (json.empty()) return {};
  return ReadRecord<VornLoginRet>(json);
}

void VornMessageCenter::ClearWakeUpLoginRet() {
  Waiting& waiting = GetWaiting();
  std::lock_guard lock(waiting.lock);
  // An answer already in the queue is not touched, only the kept copy.
  waiting.wakeUpLoginRet = "";
}

// Hands out one answer an update, in the order they came: three that arrive together take three
// updates.
void VornMessageCenter::OnUpdate() {
  Waiting& waiting = GetWaiting();
  std::unique_lock lock(waiting.lock);
  if (waiting.results.empty()) return;
  // Taken out before it is handed on, so an answer that fails is logged once and not tried again.
  const RetArgsWrapper answer = std::move(waiting.results.front());
  waiting.results.pop_front();
  lock.unlock();   // whoever listens may call the library, and it may answer from another thread and wait for that
  // Hand has already caught what listeners throw as std::exception, so what arrives here comes
  // from the steps before them, such as reading the record.
  try {
    ParaseDelegate(answer);
  } catch (const std::exception& e) {
    VornLog::LogError(std::string(e.what()) + "   \n" + StackText(e));
  }
}

std::optional<VornLoginRet> VornLogin::GetWakeUpLoginRet() { return VornMessageCenter::GetWakeUpLoginRet(); }
void VornLogin::ClearWakeUpLoginRet() { VornMessageCenter::ClearWakeUpLoginRet(); }

}  // namespace Talvo
