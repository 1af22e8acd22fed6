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
#include "publisher/sdk/VornServices.h"
#include "publisher/sdk/VornTools.h"

namespace Talvo {

FIELDS(VornMessageCenter);
OPERATIONS(VornMessageCenter, OnVornMessage, OnWakeLogin);

namespace {

constexpr std::string_view Separator = "@&@";   // between the id and the JSON of a message

// --- which answer goes where -------------------------------------------------------------------------------------

struct Route {
  std::initializer_list<int> ids;
  const char* line;          // tells of the answer, before its text
  const char* missing;       // whose listener is missing, when nobody hears it
  void (*hand)(const Route& route, const Text& json);
  const char* failed = "";
};

template <auto& event>
void Hand(const Route& route, const Text& json) {
  VornLog::Log(route.line + json.value_or(""));
  if (event.Empty()) return VornLog::LogError(std::string("No callback for ") + route.missing);
  [&]<class Record>(const Event<void(const Record&)>& heard) {
    const Record record = ReadRecord<Record>(json);
    try {
      heard.Raise(record);
    } catch (const std::exception& e) {
      VornLog::LogError(route.failed + StackText(e));
    }
  }(event);
}

const Route Routes[] = {
    {{101}, "OnInitRet json= ", "InitRetEvent !", Hand<Vorn::InitRetEvent>, "OnInitRet failed："},
    {{111, 112, 113, 114, 115, 116, 118, 123, 127, 132, 133, 134, 136},
     "OnLoginRet json= ", "LoginRetEvent !", Hand<VornLogin::LoginRetEvent>},
    {{117, 119, 120, 121, 128, 131, 137},
     "OnLoginBaseRet json= ", "LoginBaseRetEvent !", Hand<VornLogin::LoginBaseRetEvent>},
    {{124, 126}, "OnConnectRet json= ", "ConnectRetEvent !", Hand<VornLogin::ConnectRetEvent>},
    {{211, 212, 214}, "OnFriendMessage json= ", "FriendRetEvent !", Hand<VornFriend::FriendRetEvent>},
    {{213}, "OnFriendQueryFriend json= ", "QuereyFriendEvent !", Hand<VornFriend::QuereyFriendEvent>},
    {{311, 312, 313, 314, 315, 316, 317, 318, 319}, "OnGroupRet json= ", "GroupRet !", Hand<VornGroup::GroupRetEvent>},
    {{411, 412, 413, 414, 415, 416}, "OnWebViewRet  json= ", "WebViewRetEvent !", Hand<VornWebView::WebViewRetEvent>},
    {{511, 512, 513, 514, 520, 521}, "OnPushBaseRet json= ", "PushBaseRetEvent !", Hand<VornPush::PushBaseRetEvent>},
    {{515, 516, 517, 518, 519}, "OnPushRet json= ", "PushNotificationEvent !", Hand<VornPush::PushNotificationEvent>},
    {{611}, "OnNoticeRet  json= ", "NoticeRetEvent !", Hand<VornNotice::NoticeRetEvent>},
    {{711, 712, 713, 714, 715}, "OnGameRet  json= ", "GameBaseRetEvent !", Hand<VornGame::GameBaseRetEvent>},
    {{911, 912, 914}, "OnToolsRet  json= ", "OnToolsRet !", Hand<VornTools::ToolsRetEvent>},
    {{913}, "OnToolsFreeFlowRet  json= ", "OnToolsFreeFlowRet !", Hand<VornTools::ToolsFreeFlowRetEvent>},
    {{1111}, "OnExtendRet json= ", "ExtendRetEvent !", Hand<VornExtend::ExtendRetEvent>},
    {{1211}, "OnLBSLocationRet  json= ", "OnLBSLocationRet !", Hand<VornLBS::LBSLocationRetEvent>},
    {{1212}, "OnLBSBaseRet  json= ", "OnLBSBaseRet !", Hand<VornLBS::LBSRetEvent>},
    {{1213}, "OnLBSRelationRet  json= ", "OnLBSRelationRet !", Hand<VornLBS::LBSRelationRetEvent>},
    {{1214}, "OnLBSIPInfoRet  json= ", "OnLBSIPInfoRet !", Hand<VornLBS::LBSIPInfoRetEvent>},
    {{1311, 1312, 1313, 1315, 1316, 1317, 1318}, "OnAccountRet json= ", "AccountEvent!", Hand<VornAccount::AccountEvent>},
    {{1411, 1412, 1413, 1414, 1415, 1416, 1417}, "OnPxViewRet  json= ", "PxViewRetEvent !", Hand<VornPxView::PxViewRetEvent>},
};

// --- the answers that wait -----------------------------------------------------------------------------------------

struct RetArgsWrapper {
  int32_t MethodId;
  Text RetJson;
};

struct Waiting {
  std::mutex lock;
  std::deque<RetArgsWrapper> results;
  Text wakeUpLoginRet;
};
Waiting& GetWaiting() {
  static Waiting& waiting = *new Waiting;   // the library may answer until the very end
  return waiting;
}

void LogAnswer(const char* before, const char* between, const RetArgsWrapper& answer) {
  VornLog::Log(before + std::to_string(answer.MethodId) + between + answer.RetJson.value_or(""));
}

constexpr const char *Dispatch = "the methodId is ( ", *WithJson = " ) and json=\n ";

std::string SynchronousDelegate(const RetArgsWrapper& answer) {
  LogAnswer(Dispatch, WithJson, answer);
  return answer.MethodId == 1011 ? VornCrash::OnCrashCallbackData(answer.RetJson) : VornCrash::OnCrashCallbackMessage(answer.RetJson);
}

void ParaseDelegate(const RetArgsWrapper& answer) {
  LogAnswer(Dispatch, WithJson, answer);
  for (const Route& route : Routes)
    if (std::find(route.ids.begin(), route.ids.end(), answer.MethodId) != route.ids.end()) return route.hand(route, answer.RetJson);
}

std::string Take(RetArgsWrapper answer) {
  LogAnswer("OnVornRet, the methodId is ( ", " )  ret=\n ", answer);
  switch (answer.MethodId) {
    case 114:
      VornLog::LogError("VORN_LOGIN_GETLOGINRESULT");
      return "";
    case 413:   // the library waits for these
    case 912:
      ParaseDelegate(answer);
      return "";
    case 1011:
    case 1012:
      return SynchronousDelegate(answer);
  }
  Waiting& waiting = GetWaiting();
  std::lock_guard lock(waiting.lock);
  if (answer.MethodId == 119) waiting.wakeUpLoginRet = answer.RetJson;
  waiting.results.push_back(std::move(answer));
  return "";
}

// The library's own way in. Nothing that goes wrong may reach it; the text it gets is its own.
char* OnNativeRet(int32_t methodId, const char* json) {
  return strdup(VornMessageCenter::OnVornRet(methodId, json ? Text(json) : std::nullopt).c_str());
}

int32_t ToMethodId(std::string_view text) {
  int32_t id = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  if (error != std::errc() || end != text.data() + text.size()) throw std::invalid_argument("a message has no method id");
  return id;
}

}  // namespace

// --- the center ----------------------------------------------------------------------------------------------------

VornMessageCenter& VornMessageCenter::Instance() {
  static Ref<VornMessageCenter> s_Instance;
  if (!s_Instance) {
    SceneObject& object = World::Create("VornMessageCenter");
    World::KeepAcrossLoads(object);
    std::lock_guard lock(GetWaiting().lock);
    GetWaiting().results.clear();   // of a world that has ended
    s_Instance = &object.AddComponent<VornMessageCenter>();
    VornLog::Log("VornMessageCenter  instance=" + object.name);
  }
  return *s_Instance;
}

void VornMessageCenter::Init() {
  VornLibrary.Call("setOskelCallback", &OnNativeRet);
  VornLog::Log("Vorn Init, set oskel callback");
}

std::string VornMessageCenter::OnVornRet(int32_t methodId, const Text& json) {
  try {
    return Take({methodId, json});
  } catch (const std::exception& e) {
    VornLog::LogError(std::string(e.what()) + "   \n" + StackText(e));
  } catch (...) {
    VornLog::LogError("an answer failed");
  }
  return "";
}

void VornMessageCenter::OnVornMessage(const std::string& result) {
  const auto bytes = Base64::Decode(result);
  if (!bytes) throw std::invalid_argument("a message is not Base64");
  const std::string text(bytes->begin(), bytes->end());
  VornLog::Log("OnVornMessage, result= " + text);
  const std::size_t end = text.find(Separator);
  if (end == std::string::npos) return VornLog::LogError("Error Result, resultJson=" + text);
  OnVornRet(ToMethodId(text.substr(0, end)), text.substr(end + Separator.size()));
}

void VornMessageCenter::OnWakeLogin(const std::string& result) {
  VornLog::Log("OnWakeLogin, result= " + result);
  const std::size_t end = result.find(Separator);
  if (end == std::string::npos) throw std::invalid_argument("a wake-up has no answer");
  const std::string rest = result.substr(end + Separator.size());
  OnVornRet(ToMethodId(result.substr(0, end)), rest.substr(0, rest.find(Separator)));
}

std::optional<VornLoginRet> VornMessageCenter::GetWakeUpLoginRet() {
  Waiting& waiting = GetWaiting();
  std::unique_lock lock(waiting.lock);
  const std::string json = waiting.wakeUpLoginRet.value_or("");
  lock.unlock();
  VornLog::Log("GetWakeUpLoginRet, wakeUpLoginRet= " + json);
  if (json.empty()) return {};
  return ReadRecord<VornLoginRet>(json);
}

void VornMessageCenter::ClearWakeUpLoginRet() {
  Waiting& waiting = GetWaiting();
  std::lock_guard lock(waiting.lock);
  waiting.wakeUpLoginRet = "";
}

void VornMessageCenter::OnUpdate() {
  Waiting& waiting = GetWaiting();
  std::unique_lock lock(waiting.lock);
  if (waiting.results.empty()) return;
  const RetArgsWrapper answer = std::move(waiting.results.front());
  waiting.results.pop_front();
  lock.unlock();   // whoever listens may call the library, and it may answer from another thread and wait for that
  try {
    ParaseDelegate(answer);
  } catch (const std::exception& e) {
    VornLog::LogError(std::string(e.what()) + "   \n" + StackText(e));
  }
}

std::optional<VornLoginRet> VornLogin::GetWakeUpLoginRet() { return VornMessageCenter::GetWakeUpLoginRet(); }
void VornLogin::ClearWakeUpLoginRet() { VornMessageCenter::ClearWakeUpLoginRet(); }

}  // namespace Talvo
