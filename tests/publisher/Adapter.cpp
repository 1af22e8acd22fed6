/*
 * Checks the layer that carries calls and answers between the game and the Vorn library. Calls go
 * down through the services of UnionAdapterAPI to functions that a test may provide in
 * VornLibrary. Answers come up as JSON under a number, become Wemb records with numbers of their
 * own, and reach the listeners that a test has added. The services outlast a test, so listeners
 * must be removed before their host goes. The last test converts and prints records without a
 * library.
 */
#include <gmock/gmock.h>

#include "VornFixture.h"
#include "publisher/sdk/adapter/UnionAdapterAPI.h"

namespace Talvo::Wemb {
namespace {

using testing::HasSubstr;
using testing::Not;

class Adapter : public VornFixture {};

TEST_F(Adapter, StartsOnceAndKnowsItsServices) {
  UnionAdapterAPI::Init();
  // The first start may log. Taking the log here empties it, so that the next check sees the
  // second start alone.
  TakeLog();
  UnionAdapterAPI::Init();
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(&UnionAdapterAPI::GetAccountService(), &UnionAdapterAPI::GetAccountService());
  UnionAdapterAPI::UpdateSDK();
  EXPECT_EQ(TakeLog(), "Vorn : Waring : function not support\n");
}

TEST_F(Adapter, RelaysAnswers) {
  auto& accounts = UnionAdapterAPI::GetAccountService();
  struct Host {
    void Login(const WembLoginResult& result) { login = result; }
    void Account(const WembAccountResult& result) { account = result; }
    WembLoginResult login;
    WembAccountResult account;
  } host;
  // Nobody listens yet: the answer is still logged, with 112 turned into 10102 and the token left
  // blank, and the lack of a listener is reported.
  Answer(112, R"({"methodNameID":112,"token":"SECRET"})");
  Frames(1);
  std::string log = TakeLog();
  EXPECT_THAT(log, HasSubstr("Vorn : OnWembLoginRet json= {\n base:{\n methodId:10102,\n"));
  EXPECT_THAT(log, HasSubstr(" token:,\n"));
  EXPECT_THAT(log, HasSubstr("! Vorn : No callback for WembLoginRetEvent !"));

  accounts.LoginResultEvents.Add<&Host::Login>(host);
  accounts.AccountEvents.Add<&Host::Account>(host);
  // Fields are converted on the way: the text "60" becomes the number 60, and a deletion status
  // that is not in the answer reads -1.
  Answer(112, R"({"methodNameID":112,"token":"SECRET","openid":"o","channelid":3,"need_name_auth":true,"channel_info":"SECRET"})");
  Answer(1313, R"({"methodNameID":1313,"expire":"60","uid":"u"})");
  Frames(2);
  EXPECT_EQ(host.login.openID, "o");
  EXPECT_EQ(host.login.token, "SECRET");
  EXPECT_EQ(host.login.channelID, 3);
  EXPECT_TRUE(host.login.realNameAuth);
  EXPECT_EQ(host.login.deleteAccountStatus, -1);
  EXPECT_EQ(host.account.methodId, 10119);
  EXPECT_EQ(host.account.expiretime, 60);
  EXPECT_THAT(TakeLog(), Not(HasSubstr("SECRET")));

  // An unsupported call answers its listeners before it returns, so no frame runs between it and
  // the checks.
  accounts.LoginWithPassword("", "", "", "", "", 0, 0, "", "");
  EXPECT_EQ(host.login.methodId, 10102);
  EXPECT_EQ(host.login.retCode, 7);
  EXPECT_EQ(host.login.retMsg, "IAccountService.LoginWithPassword is not support");
  accounts.LoginResultEvents.Remove<&Host::Login>(host);
  accounts.AccountEvents.Remove<&Host::Account>(host);
}

TEST_F(Adapter, AsksForBothPartsOfACrashReport) {
  struct Host {
    std::string Tell(const WembBaseResult&) { return std::to_string(++asked); }
    int asked = 0;
  } host;
  auto& crashes = UnionAdapterAPI::GetCrashService();
  EXPECT_EQ(Answer(1011, "{}"), "");
  crashes.CrashBaseRetEvents.Add<&Host::Tell>(host);
  // One answer calls the listener twice, and the second text is what the caller gets back.
  EXPECT_EQ(Answer(1011, "{}"), "2");
  crashes.CrashBaseRetEvents.Remove<&Host::Tell>(host);
}

TEST_F(Adapter, HandsArgumentsOnInTheLibrarysOrder) {
  static std::string s_Called;
  // The library takes plain function pointers. The plus sign makes one of a lambda, which may then
  // capture nothing; hence the static string.
  VornLibrary.Provide("getRegisterStatusAdapter", +[](const char* channel, const char* account, int32_t type, const char*, const char* area, const char*) {
    s_Called = std::string(channel) + "," + account + "," + std::to_string(type) + "," + area;
  });
  VornLibrary.Provide("openUrlAdapter", +[](const char*, int32_t screen, int32_t, int32_t, const char* extra, int32_t browser) {
    s_Called = std::to_string(screen) + extra + std::to_string(browser);
  });
  VornLibrary.Provide("addLocalNotificationAdapter", +[](const char*, const char* json) { s_Called = json; });
  auto& accounts = UnionAdapterAPI::GetAccountService();
  accounts.QueryRegisterStatus("a@b", "86", "", "ch", "");
  // The type is derived from the account: a@b gives 1, and 123 gives 2. The channel moves to the
  // front.
  EXPECT_EQ(s_Called, "ch,a@b,1,86");
  accounts.QueryRegisterStatus("123", "86", "", "ch", "");
  EXPECT_EQ(s_Called, "ch,123,2,86");
  UnionAdapterAPI::GetWebViewService().OpenUrl("u", 2, false, true, true, "x");
  EXPECT_EQ(s_Called, "3x1");
  WembLocalNotification notification;
  notification.actionType = 3;
  notification.actionParameter = "go";
  UnionAdapterAPI::GetPushService().AddLocalNotification("", notification);
  EXPECT_THAT(s_Called, HasSubstr(R"("activity":"","packageName":"","intent":"go","url":"")"));

  s_Called.clear();
  EXPECT_THROW(accounts.ModifyAccountWithVerifyCode("a", "no", "", "b", "1", "", "", "", ""), std::exception);
  EXPECT_THROW(UnionAdapterAPI::GetNoticeService().LoadNoticeData("", "", "x", "", ""), std::exception);
  EXPECT_EQ(s_Called, "");
}

TEST(AdapterRecords, AreConvertedAndPrinted) {
  using namespace DataConverter;
  // No fixed amount leads from one number to the other: 121 to 128 is 7 apart, 10111 to 10153 is
  // 42. Those without a counterpart, such as 122 or 417, give 0.
  const std::pair<int, int> ids[] = {{0, 0}, {101, 0}, {111, 10101}, {121, 10111}, {122, 0}, {128, 10153}, {129, 10146}, {130, 0},
                                     {416, 10308}, {417, 0}, {912, 10602}, {914, 10605}, {1011, 10703}, {1012, 10701}, {1317, 10123}, {1318, 0}};
  for (const auto& [id, to] : ids) EXPECT_EQ(static_cast<int>(ConvertToWemb(static_cast<VornMethodNameID>(id))), to) << id;

  auto notice = ConvertToWemb(ReadRecord<VornNoticeRet>(R"({"notice_list":[{"notice_id":5,"notice_text_obj":{"notice_title":"t"},"notice_pic_list":[{}]}]})"));
  const WembNoticeInfo& info = notice.noticeInfoList->at(0);
  EXPECT_EQ(info.noticeID, 5);
  EXPECT_EQ(info.textInfo->noticeTitle, "t");
  // Gaps in an answer do not become null: the empty picture still makes an entry with empty text,
  // and the absent contents an empty list.
  EXPECT_EQ(info.picUrlList->at(0).extraData, "");
  EXPECT_TRUE(info.contentList->empty());
  EXPECT_EQ(ConvertToWemb(ReadRecord<VornFriendRet>(R"({"lists":[{},{"openid":"o"}]})")).friendInfoList->at(1).extraJson, "{}");

  const std::string base = "{\n methodId:0,\n retCode:0,\n retMsg:,\n thirdCode:0,\n thirdMsg:,\n extraJson:,\n}";
  EXPECT_EQ(ToString(WembBaseResult()), base);
  EXPECT_EQ(ToString(WembFriendResult()), "{\n base:" + base + ",\n friendInfoList:\n}");
  WembCutoutInfo cutout;
  cutout.cutoutRects = {{WembCutoutRect(0, 0, 0, 0)}};
  EXPECT_EQ(ToString(cutout), "{\n base:" + base + ",\n hasCutout:False,\n isCutoutHidden:False,\n screenHeight:0,\n screenWidth:0,\n"
            " statusBarHeight:0,\n cutoutRects:,\n[\n{\n top:0,\n bottom:0,\n left:0,\n right:0,\n}\n],\n safeArea:,\n}");
}

}  // namespace
}  // namespace Talvo::Wemb
