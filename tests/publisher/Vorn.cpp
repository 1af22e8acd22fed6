/*
 * Checks the bridge to the account library from both sides. Records are read from JSON and written
 * back, and operations are called on functions that a test provides, with their arguments, log
 * lines and results compared. Answers go the other way: they come through the callback or as
 * messages to VornMessageCenter, wait in a queue, and reach the listeners when a frame runs. So a
 * test gives its answers first, then calls Frames, and only then looks at what was heard. The
 * crash reporter's answers are the exception, since they are returned within the call.
 */
#include <dlfcn.h>
#include <gmock/gmock.h>

#include <thread>

#include "VornFixture.h"
#include "platform/data/Base64.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/sdk/VornCrash.h"
#include "publisher/sdk/VornFriend.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornServices.h"
#include "publisher/sdk/VornTools.h"

namespace Talvo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Turns a throw into its text, so that a table can hold the expected message. Only what derives
// from std::exception is caught.
std::string ErrorOf(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& e) {
    return e.what();
  }
  return "no error";
}

// --- records -------------------------------------------------------------------------------------------------------

TEST(VornRecords, AreFilledFromWhatFits) {
  // Values are bent to the type of their field: "2" becomes 2, true becomes "True", 1 becomes true
  // and 1.5 becomes 2. The expiry time is 2^53 + 1, which a double cannot hold, so it must be read
  // as a whole number. Unknown keys are passed over, and of two equal keys the later one counts.
  auto login = ReadRecord<VornLoginRet>(
      R"({"retCode":-1, "openid":null, "channelid":"2", "token_expire_time":9007199254740993, "user_name":true,
          "need_name_auth":1, "gender":1.5, "pf":12, "unknown":{}, "retMsg":"a", "retMsg":"\ud83d\ude00\ud83d"})");
  EXPECT_EQ(login.RetCode, -1);
  EXPECT_EQ(login.OpenId, std::nullopt);
  EXPECT_EQ(login.ChannelId, 2);
  EXPECT_EQ(login.TokenExpire, 9007199254740993);
  EXPECT_EQ(login.UserName, "True");
  EXPECT_TRUE(login.RealNameAuth);
  EXPECT_EQ(login.Gender, 2);
  EXPECT_EQ(login.Pf, "12");
  EXPECT_EQ(login.RetMsg, "😀\uFFFD") << "half a sign does not lose the login";

  auto notices = ReadRecord<VornNoticeRet>(
      R"({"notice_list":[{"notice_text_obj":{"notice_title":"t"},"notice_pic_list":[{"pic_dir":1},{"pic_dir":2}]},{}]})");
  ASSERT_EQ(notices.NoticeInfoList->size(), 2u);
  EXPECT_EQ((*notices.NoticeInfoList)[0].TextInfo->NoticeTitle, "t");
  EXPECT_EQ((*(*notices.NoticeInfoList)[0].PicUrlList)[1].ScreenDir, 2);
  // An empty object still makes an entry in the list, only with its parts absent.
  EXPECT_FALSE((*notices.NoticeInfoList)[1].TextInfo);
}

TEST(VornRecords, RefuseWhatDoesNotFit) {
  // Text that is not exactly one JSON value gets the first message, and a value that is no object
  // gets the second. The 100000 brackets have to be refused before their depth uses up the stack.
  // Null is refused for a number, though a text field takes it as absent. 4294967296 is 2^32, one
  // more than 32 bits hold.
  const std::pair<Text, const char*> cases[] = {
      {std::nullopt, "json cannot be null"},
      {"", "json cannot be null"},
      {"{\"a\":1", "json cannot be null"},
      {"{} {}", "json cannot be null"},
      {std::string(100000, '['), "json cannot be null"},
      {"[]", "we take Dictionary<string,object> only"},
      {"12", "we take Dictionary<string,object> only"},
      {R"({"gender":null})", "expected a number"},
      {R"({"gender":"secret"})", "a text is not a number"},
      {R"({"gender":4294967296})", "a number is too large"},
      {R"({"gender":1e300})", "a number is too large"},
      {R"({"openid":{}})", "expected a text"},
  };
  for (const auto& [json, error] : cases)
    EXPECT_EQ(ErrorOf([&] { ReadRecord<VornLoginRet>(json); }), error) << json.value_or("null").substr(0, 40);
}

TEST(VornRecords, AreWrittenAsTheLibraryReadsThem) {
  VornWebViewRet page;
  // Absent texts are left out, while numbers are written even when they are 0.
  EXPECT_EQ(ToString(page), R"({"methodNameID":0,"retCode":0,"ret":0,"msgType":0,"embedProgress":0})");
  page.EmbedProgress = 0.1f;
  page.RetMsg = "é\"\\/\n\x01😀";
  // Signs beyond ASCII are escaped, the emoji as a pair of halves, but the slash is not. The float
  // prints as 0.1 and not with the digits it would gain as a double.
  EXPECT_EQ(ToString(page), R"({"methodNameID":0,"retCode":0,"retMsg":"\u00e9\"\\/\n\u0001\ud83d\ude00","ret":0,"msgType":0,"embedProgress":0.1})");
  VornLBSRelationRet near;
  near.PersonInfoList = {{VornLBSPersonInfo{.Distance = 1.5}}};
  EXPECT_THAT(ToString(near), HasSubstr(R"("personList":["{\"gender\":0,\"distance\":1.5,)")) << "a record in a list is a text";
  // ToJsonString writes the names of the members, "RetCode", where ToString writes the library's
  // keys, "retCode".
  EXPECT_EQ(ToJsonString(VornPushRet{.Type = 3}), R"({"MethodNameId":0,"RetCode":0,"ThirdCode":0,"Type":3})");
}

// --- the log -------------------------------------------------------------------------------------------------------

TEST(VornLog, KeepsSecretsOut) {
  // The search runs over plain text, not parsed JSON, because a log line may have words before the
  // JSON, broken quotes or no end. A text value is emptied between its quotes, at whatever depth
  // these are escaped; an object or a number is dropped whole, so the result need not be valid
  // JSON. Only a whole key counts: token_expire_time stays, and so does "token" as a value.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"token":"S","pf":"p"})", R"({"token":"","pf":"p"})"},
      {R"(ret= {"pfKey" : "S\"S\\" , "pf":"p"})", R"(ret= {"pfKey" : "" , "pf":"p"})"},
      {R"({"channel_info":"{\"pay_token\":\"S\"}","pf":"p"})", R"({"channel_info":"","pf":"p"})"},
      {R"({"extra":"{\"access_token\":\"S\\\"S\",\"a\":1}","pf":"p"})", R"({"extra":"{\"access_token\":\"\",\"a\":1}","pf":"p"})"},
      {R"({"extra":"{\n \"token\":\n \"S\"}"})", R"({"extra":"{\n \"token\":\n \"\"}"})"},
      {R"({"token":{"a":["S","}"]},"confirm_code":123})", R"({"token":,"confirm_code":})"},
      {R"({"a":"b"c","token":"S)", R"({"a":"b"c","token":")"},
      {R"({"token_expire_time":5,"a":"token"})", R"({"token_expire_time":5,"a":"token"})"},
      {R"("token":)", R"("token":)"},
  };
  for (const auto& [text, safe] : cases) EXPECT_EQ(VornLog::WithoutSecrets(text), safe);
}

using VornBridge = VornFixture;

TEST_F(VornBridge, StartsOnceAndLogsByLevel) {
  EXPECT_THAT(TakeLog(), HasSubstr("Vorn : Vorn initialed !"));
  Vorn::Init();
  EXPECT_EQ(TakeLog(), "");

  VornLog::SetLevel(VornLog::Level::Error);
  VornLog::Log("a");
  VornLog::LogWarning("b");
  VornLog::LogError("c");
  EXPECT_EQ(TakeLog(), "! Vorn : c\n");
  VornLog::FullLog(std::string(1100, 'x'));
  // FullLog cuts the long text into three lines, each with its own prefix and line end: 1100 + 3 *
  // 8 = 1124. It is heard even at level Error.
  EXPECT_EQ(TakeLog().size(), 1100 + 3 * std::strlen("Vorn : \n"));
  // Set back so that the level does not silence the tests that follow.
  VornLog::SetLevel(VornLog::Level::Log);
}

// --- operations ----------------------------------------------------------------------------------------------------

TEST_F(VornBridge, CallsTheLibrary) {
  static std::string s_Called;
  VornLibrary.Provide("loginAdapter", +[](const char* channel, const char* permissions, const char*, const char* extra) {
    s_Called = std::string(channel) + "," + (permissions ? permissions : "null") + "," + extra;
  });
  // True is passed as 1 and comes back as 2, so anything but 0 has to count as true.
  VornLibrary.Provide("switchUserAdapter", +[](int32_t useLaunchUser) { return useLaunchUser + 1; });
  TakeLog();
  VornLogin::Login("Zuvi", std::nullopt, "", "é");
  // An absent text reaches the library as null, but the log shows it as empty.
  EXPECT_EQ(s_Called, "Zuvi,null,é");
  EXPECT_EQ(TakeLog(), "Vorn : login channel= Zuvi permissions= subChannel= extraJson=é\n");
  EXPECT_TRUE(VornLogin::SwitchUser(true));
  EXPECT_EQ(TakeLog(), "Vorn : SwitchUser useLaunchUser=True\n");

  VornLibrary.Provide("loginWithConfirmcodeAdapter", +[](int32_t, const char*, const char*) {});
  VornLogin::LoginWithConfirmCode(5, "SECRET", "x");
  // The code itself must not appear in the log; only its place is left.
  EXPECT_EQ(TakeLog(), "Vorn : LoginWithConfirmCode confirmcode=  actionType5 extraJsonx\n");
}

TEST_F(VornBridge, SurvivesAMissingLibrary) {
  // The fixture provides no logoutAdapter, so the call fails to find it. The failure is logged and
  // does not reach the caller.
  VornLogin::Logout("", "", false);
  EXPECT_THAT(TakeLog(), HasSubstr("Vorn : Logout channel= subChannel= channelOnly=False\n"
                                   "! Vorn : Logout with unknown error = \nUnable to find method for p/invoke: 'logoutAdapter'\n"));
  VornLibrary.Withdraw();
  // With the whole library gone the message is another one, and the result falls back to false.
  EXPECT_FALSE(VornLogin::SwitchUser(true));
  EXPECT_THAT(TakeLog(), HasSubstr("Unable to load the library 'VornOskelAdapter'"));
}

TEST_F(VornBridge, KnowsTheCurrentLogin) {
  static const char* s_Login;
  VornLibrary.Provide("getLoginRetAdapter", +[] { return s_Login ? strdup(s_Login) : nullptr; });
  // No text, an empty text and JSON that is no object all mean that nobody is logged in.
  for (const char* nothing : {static_cast<const char*>(nullptr), "", "[]"}) {
    s_Login = nothing;
    EXPECT_FALSE(VornLogin::GetLoginRet());
  }
  TakeLog();
  s_Login = R"({"openid":"me","token":"SECRET"})";
  EXPECT_EQ(VornLogin::GetLoginRet()->OpenId, "me");
  EXPECT_EQ(TakeLog(), "Vorn : GetLoginRet retJson= {\"openid\":\"me\",\"token\":\"\"}\n");
}

// --- answers -------------------------------------------------------------------------------------------------------

struct Heard {
  // Notes what the login events bring, in the order of arrival. The two events are separate: one
  // brings whole login records, the other only the base part.
  std::vector<std::string> all;
  void Login(const VornLoginRet& ret) { all.push_back("login " + std::to_string(ret.MethodNameId) + " " + ret.OpenId.value_or("-")); }
  void Base(const VornBaseRet& ret) { all.push_back("base " + std::to_string(ret.MethodNameId)); }
  void Fail(const VornLoginRet&) { throw std::runtime_error("a fault"); }

  // The events outlast this object, so the destructor takes out what was added here. What a test
  // adds besides, it has to remove itself.
  Heard() {
    VornLogin::LoginRetEvent.Add<&Heard::Login>(*this);
    VornLogin::LoginBaseRetEvent.Add<&Heard::Base>(*this);
  }
  ~Heard() {
    VornLogin::LoginRetEvent.Remove<&Heard::Login>(*this);
    VornLogin::LoginBaseRetEvent.Remove<&Heard::Base>(*this);
  }
};

TEST_F(VornBridge, HandsOutOneAnswerAFrame) {
  Heard heard;
  // A login answer has nothing to return, so the library gets an empty text at once and the
  // listeners hear of it in a later frame.
  EXPECT_EQ(Answer(112, R"({"methodNameID":112,"openid":"a"})"), "");
  Answer(117, R"({"methodNameID":117})");
  Answer(114, "{}");
  Answer(417, "{}");
  Answer(-5, nullptr);
  Answer(112, "");
  Answer(111, R"({"methodNameID":111})");
  EXPECT_TRUE(heard.all.empty());
  Frames(1);
  EXPECT_THAT(heard.all, ElementsAre("login 112 a"));
  Frames(1);
  EXPECT_THAT(heard.all, ElementsAre("login 112 a", "base 117"));
  Frames(3);
  EXPECT_EQ(heard.all.size(), 2u) << "unknown ids and texts that are no answer take their turn";
  Frames(1);
  EXPECT_EQ(heard.all.back(), "login 111 -");
  const std::string log = TakeLog();
  EXPECT_THAT(log, HasSubstr("! Vorn : VORN_LOGIN_GETLOGINRESULT"));
  EXPECT_THAT(log, HasSubstr("! Vorn : json cannot be null   \n"));
}

TEST_F(VornBridge, OutlivesItsListeners) {
  Answer(711, "{}");
  Frames(1);
  EXPECT_THAT(TakeLog(), HasSubstr("! Vorn : No callback for GameBaseRetEvent !"));

  Heard heard;
  VornLogin::LoginRetEvent.Add<&Heard::Fail>(heard);
  VornLogin::LoginRetEvent.Add<&Heard::Login>(heard);
  Answer(112, "{}");
  Frames(1);
  // The listeners stand in the order Login, Fail, Login. The first hears the answer, Fail throws,
  // and the last is not reached.
  EXPECT_EQ(heard.all.size(), 1u) << "a fault ends the news for those after it";
  EXPECT_THAT(TakeLog(), HasSubstr("! Vorn : std::runtime_error: a fault"));
  VornLogin::LoginRetEvent.Remove<&Heard::Fail>(heard);
  // Removing a listener that is no longer there does nothing.
  VornLogin::LoginRetEvent.Remove<&Heard::Fail>(heard);
  Answer(112, "{}");
  Frames(1);
  EXPECT_EQ(heard.all.size(), 3u) << "who listens twice hears it twice";
  // Remove takes out one entry at a time: this one takes the second Login, and the destructor of
  // Heard takes the first.
  VornLogin::LoginRetEvent.Remove<&Heard::Login>(heard);
}

TEST_F(VornBridge, TakesMessages) {
  Heard heard;
  SceneObject* center = World::FindByName("VornMessageCenter");
  ASSERT_TRUE(center);
  auto send = [&](const char* message, const std::string& text) { center->Call(message, text); };
  auto encoded = [](std::string_view text) { return Base64::Encode({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}); };
  // A message is the id, the mark @&@ and the JSON, and OnVornMessage wants it in Base64. A mark
  // inside the JSON belongs to the text, so the openid arrives whole.
  send("OnVornMessage", encoded(R"(112@&@{"methodNameID":112,"openid":"@&@"})"));
  // OnWakeLogin takes the text as it is and drops what follows a second mark. The record can be
  // read at once, before a frame hands out the answer.
  send("OnWakeLogin", R"(119@&@{"methodNameID":119,"openid":"w"}@&@more)");
  EXPECT_EQ(VornLogin::GetWakeUpLoginRet()->OpenId, "w");
  VornLogin::ClearWakeUpLoginRet();
  EXPECT_FALSE(VornLogin::GetWakeUpLoginRet());
  // Nothing at all, no mark, an id that is no number, an id too large for 32 bits, and a mark
  // alone: none of them may reach a listener.
  for (const char* broken : {"", "119", "x@&@{}", "99999999999@&@{}", "@&@"}) {
    send("OnWakeLogin", broken);
    send("OnVornMessage", broken);
    send("OnVornMessage", encoded(broken));
  }
  EXPECT_THAT(TakeLog(), HasSubstr("! Vorn : Error Result, resultJson=119\n"));
  Frames(4);
  EXPECT_THAT(heard.all, ElementsAre("login 112 @&@", "base 119"));
}

TEST_F(VornBridge, IsReachedByNativeCode) {
  Heard heard;
  // The lookup works only while the program exports PlatformCall under its plain C name; otherwise
  // it gives null and the test stops at the next line.
  const auto call = reinterpret_cast<decltype(&PlatformCall)>(dlsym(RTLD_DEFAULT, "PlatformCall"));   // as a library finds it
  ASSERT_TRUE(call);
  std::thread([&] { call("VornMessageCenter", "OnWakeLogin", R"(119@&@{"methodNameID":119})"); }).join();
  // An unknown receiver is logged and the call goes no further, even with a null text.
  call("Nobody", "OnWakeLogin", nullptr);
  Frames(2);
  EXPECT_THAT(heard.all, ElementsAre("base 119"));
  EXPECT_THAT(TakeLog(), HasSubstr("! A library calls \"OnWakeLogin\" of \"Nobody\""));
}

// Answers inside the call, from many threads at once, and texts of every kind.
TEST_F(VornBridge, WithstandsAHostileLibrary) {
  static std::string s_Huge;
  s_Huge = R"({"methodNameID":112,"openid":")" + std::string(10'000'000, 'x') + "\"}";
  // The answer comes while AutoLogin is still running, so a lock held during the library call must
  // not be one that the callback needs.
  VornLibrary.Provide("autoLoginAdapter", +[] { Answer(112, s_Huge.c_str()); });
  Heard heard;
  VornLogin::AutoLogin();
  Frames(1);
  ASSERT_EQ(heard.all.size(), 1u);
  EXPECT_GT(heard.all[0].size(), 10'000'000u);
  heard.all.clear();

  constexpr int Threads = 4, Each = 100;
  const char* noise[] = {"{", "[[[[", "\"\\ud83d", R"({"methodNameID":null})", "\xff\xfe", R"({"token":"x)", ""};
  std::vector<std::thread> threads;
  for (int t = 0; t < Threads; ++t)
    threads.emplace_back([&, t] {
      for (int i = 0; i < Each; ++i) {
        // The id tells both thread and round: thread 2 in round 5 sends 205, and 205 / 100 gives
        // the thread again.
        Answer(117, (R"({"methodNameID":)" + std::to_string(t * Each + i) + "}").c_str());
        Answer(i % 2 ? 112 : i * 7919, noise[i % std::size(noise)]);
        Answer(i % 2 ? 413 : 1012, noise[i % std::size(noise)]);
      }
    });
  // Frames run while the threads still send, so queueing and handing out overlap. After the join
  // two more frames for each round, 800 in all, hand out what is left.
  Frames(50);
  for (std::thread& thread : threads) thread.join();
  Frames(2 * Threads * Each);

  // Order is checked only within a thread, since the threads mix freely. Starting at -1 lets id 0
  // pass as the first.
  std::vector<int> last(Threads, -1), count(Threads);
  for (const std::string& text : heard.all) {
    int id = 0;
    if (std::sscanf(text.c_str(), "base %d", &id) != 1) continue;
    EXPECT_LT(last[id / Each], id) << "in the order in which they came";
    last[id / Each] = id;
    ++count[id / Each];
  }
  // The first Each is the matcher, the second the constant 100: no answer may be lost or come
  // twice.
  EXPECT_THAT(count, testing::Each(Each));
}

TEST_F(VornBridge, AnswersTheCrashReporter) {
  struct Reporter {
    std::string Tell(const VornBaseRet& ret) { return "about " + std::to_string(ret.MethodNameId); }
  } reporter;
  EXPECT_EQ(Answer(1012, "{}"), "");
  VornCrash::CrashBaseRetEvent.Add<&Reporter::Tell>(reporter);
  // No frame runs here: the listener is called inside Answer, and its text goes straight back.
  // Without a listener, or with JSON that is no object, the text is empty.
  EXPECT_EQ(Answer(1011, R"({"methodNameID":1011})"), "about 1011");
  EXPECT_EQ(Answer(1012, "[]"), "");
  VornCrash::CrashBaseRetEvent.Remove<&Reporter::Tell>(reporter);
}

TEST_F(VornBridge, SendsRecordsAndMapsAsJson) {
  static std::string s_Sent;
  VornLibrary.Provide("shareAdapter", +[](const char* info, const char* channel) { s_Sent = std::string(info) + channel; });
  // The comma stores the text and then returns 1, which UpdateConfig reports as true.
  VornLibrary.Provide("updateConfigAdapter", +[](const char* json) { return s_Sent = json, int32_t{1}; });
  VornFriend::Share(VornFriendReqInfo{.Type = 10002, .Title = "t", .ImagePath = "i", .Link = "l"}, "");
  EXPECT_EQ(s_Sent, R"({"type":10002,"title":"t","imagePath":"i","link":"l"})");
  EXPECT_TRUE(VornTools::UpdateConfig({}));
  EXPECT_EQ(s_Sent, "{}");
  TakeLog();
  VornFriend::Share(std::nullopt, "");
  EXPECT_THAT(TakeLog(), HasSubstr("! Vorn : Share with unknown error = \n"));
  EXPECT_EQ(s_Sent, "{}") << "nothing was sent";
  EXPECT_EQ(VornPxView::CreatePxView(), -1);
  EXPECT_EQ(VornTools::GetConfigChannel(), "");
  EXPECT_EQ(VornWebView::GetEncodeUrl("x"), std::nullopt);
}

TEST_F(VornBridge, ReadsSettings) {
  static const char* s_Value;
  VornLibrary.Provide("getConfigAdapter", +[](const char*) { return strdup(s_Value); });
  // As a flag only "1" is true; "true" gives false although the default is true. An empty value
  // means the default for both kinds.
  const std::tuple<const char*, bool, const char*> cases[] = {{"1", true, "1"}, {"true", false, "true"}, {"", true, "default"}};
  for (const auto& [value, flag, text] : cases) {
    s_Value = value;
    EXPECT_EQ(VornTools::GetConfig("KEY", true), flag);
    EXPECT_EQ(VornTools::GetConfig("KEY", std::string("default")), text);
  }
}

TEST_F(VornBridge, HasAnAccountOfThisDevice) {
  LocalAccount::StandIn();
  VornMessageCenter::Instance().Init();
  Heard heard;
  EXPECT_FALSE(VornLogin::GetLoginRet());
  VornLogin::AutoLogin();
  VornLogin::Login("Mewlo", "", "", "");
  VornLogin::AutoLogin();
  VornLogin::Logout("", "", false);
  VornLogin::Login("Mewlo", "", "", "");
  Frames(5);
  // The first AutoLogin finds no account, so its openid is absent; after a login it brings openid
  // 0. Logging out does not change the identity, since the next login has 0 again.
  EXPECT_THAT(heard.all, ElementsAre("login 111 -", "login 112 0", "login 111 0", "base 117", "login 112 0"));
  EXPECT_EQ(VornLogin::GetLoginRet()->Channel, "Guest");
}

}  // namespace
}  // namespace Talvo
