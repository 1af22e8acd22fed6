// From the start of the program to the main menu, as players go.

#include <thread>

#include "core/GameTest.h"
#include "platform/animation/Graph.h"
#include "platform/ui/Button.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/services/LocalGameService.h"
#include "publisher/services/LoginScreen.h"
#include "publisher/services/MorvOstrelManager.h"

namespace Talvo {
namespace {

struct LoginRoad : GameTest {
  void SetUp() override {
    LocalAccount::StandIn();
    LocalGameService::StandIn();
  }
  void TearDown() override {
    // Whatever used the adapter before goes on listening.
    std::erase_if(errors, [](const std::string& error) { return error.starts_with("Vorn : No callback for Wemb"); });
    GameTest::TearDown();
    VornLibrary.Withdraw();
    TollaLibrary.Withdraw();
  }
  void BeginAsPlayersDo() {
    World::Reset();
    Input::Reset();
    Vorn::initialized = false;
    Scenes::Load("Boot");
    World::FindByName("BootFSM")->GetComponent<Graph>()->SetStartState("Logos");
    World::Instantiate(World::LoadTemplate("templates/account/Session.json"));
  }
  template <class F>
  void Until(const char* what, F&& done, float seconds = 20) {
    for (int i = 0; i < seconds * static_cast<float>(fps) && !done(); ++i) {
      Frames(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));   // the game service writes in a thread of its own
    }
    ASSERT_TRUE(done()) << what;
  }
  void Tap(const char* button) {
    const auto corners = World::FindByName(button)->GetComponent<RectTransform>()->WorldCorners();
    Input::TouchDown(1, Vector2(corners[0] + corners[2]) / 2);
    Frames(2);
    Input::TouchUp(1, Vector2(corners[0] + corners[2]) / 2);
    Frames(3);
  }
  void SignIn() {
    Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
    Tap("Box");
    Tap("Zuvi");
  }
  static bool IsMenuOpen() {
    SceneObject* menu = World::FindByName("MainMenu FSM");
    return menu && menu->GetComponent<Graph>()->ActiveStateName() == "Choose";
  }
};

TEST_F(LoginRoad, IsGoneOnce) {
  BeginAsPlayersDo();
  Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
  Tap("Zuvi");
  EXPECT_FALSE(MorvOstrelManager::canInteractWithLogin) << "without consent there is only a hint";
  Tap("Zuvi");
  SignIn();
  Until("the menu", IsMenuOpen);

  // The publisher may take some seconds to know the player again.
  static char* (*s_Late)(int32_t, const char*);
  VornLibrary.Provide("setOskelCallback", +[](char* (*callback)(int32_t, const char*)) { s_Late = callback; });
  VornLibrary.Provide("autoLoginAdapter", +[] {});
  BeginAsPlayersDo();
  Frames(5 * fps);
  auto login = VornLogin::GetLoginRet().value();
  login.MethodNameId = 111;
  std::free(s_Late(111, ToString(login).c_str()));
  LocalAccount::StandIn();
  bool wasAsked = false;
  Until("the menu", [&] {
    wasAsked = wasAsked || World::Find<MorvLoginUIPriorityManager>();
    return IsMenuOpen();
  });
  EXPECT_FALSE(wasAsked);
  EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);

  MorvOstrelManager::Logout(true);
  Frames(10);
  SignIn();
  Until("the menu", IsMenuOpen);
}

TEST_F(LoginRoad, CanBeGoneByKeys) {
  const auto press = [&](Key key) {
    Input::SetKey(key, true);
    Frames(2);
    Input::SetKey(key, false);
    Frames(3);
  };
  BeginAsPlayersDo();
  Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
  Frames(5);
  press(Key::UpArrow);
  press(Key::Return);
  EXPECT_FALSE(MorvOstrelManager::canInteractWithLogin) << "the hint";
  press(Key::Return);
  EXPECT_TRUE(MorvOstrelManager::canInteractWithLogin);
  press(Key::Return);
  EXPECT_TRUE(MorvOstrelManager::Flags.policyAccepted);
  press(Key::UpArrow);
  press(Key::Return);
  Until("the menu", IsMenuOpen);
}

TEST_F(LoginRoad, LeadsOnWithoutThePublisher) {
  VornLibrary.Withdraw();
  TollaLibrary.Withdraw();
  VornLibrary.Provide("loginAdapter", +[](const char*, const char*, const char*, const char*) {});   // never answers
  BeginAsPlayersDo();
  SignIn();
  Until("the menu", IsMenuOpen, 120);
  errors.clear();   // they say that the libraries are missing
}

TEST_F(LoginRoad, NoticesTakeTheInputAndGiveItBack) {
  BeginAsPlayersDo();
  SignIn();
  Until("the menu", IsMenuOpen);
  auto& session = *MorvOstrelManager::Instance();
  session.KEVA_ShowPopup("title", "message");
  session.KEVA_ShowPopupAndForceLogout("title", "the next one");
  Frames(2);
  Tap("Notice");
  EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);
  ASSERT_TRUE(World::FindByName("Notice")) << "a notice that logs out is not dropped";
  Tap("Notice");
  EXPECT_FALSE(World::FindByName("Notice"));
  EXPECT_FALSE(MorvOstrelManager::Flags.loginSuccedded);
  SignIn();
  Until("the menu", IsMenuOpen);
}

TEST_F(LoginRoad, BeginsAgainWhenThePlayersDataIsDeleted) {
  BeginAsPlayersDo();
  SignIn();
  Until("the menu", IsMenuOpen);
  Tap("Account");
  Tap("Delete");
  Tap("Yes");
  SignIn();
  Until("the menu", IsMenuOpen);
  EXPECT_EQ(World::FindByName("Menu")->GetComponent<CanvasGroup>()->alpha, 1);
  EXPECT_TRUE(World::FindByName("NewGame"));
}

}  // namespace
}  // namespace Talvo
