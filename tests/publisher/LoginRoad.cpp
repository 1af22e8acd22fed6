// From the start of the program to the main menu, as players go.

#include <thread>

#include "core/GameTest.h"
#include "platform/animation/Graph.h"
#include "platform/system/Clock.h"
#include "platform/ui/Button.h"
#include "presentation/PostFX.h"
#include "publisher/LoginAnswer.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/sdk/Vorn.h"
#include "publisher/sdk/VornError.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornMessageCenter.h"
#include "publisher/services/LocalGameService.h"
#include "publisher/services/LoginScreen.h"
#include "publisher/services/MorvOstrelManager.h"
#include "ui/GUICamera.h"
#include "ui/ScreenShotMenu.h"
#include "ui/menus/PauseMenu.h"

namespace Talvo {
namespace {

// Starts the program the way a player does and goes through its screens by taps and keys, while
// the account and game services are answered by functions that a test may replace. The tests wait
// for states through Until where they can, and run a fixed number of frames where nothing is to
// happen.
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
    // Runs frames until done says yes, at most seconds * fps of them. The condition is asked
    // before each frame and once more at the end, so it must bear being asked repeatedly. A failed
    // ASSERT leaves only this method; a caller that must stop as well wraps the call in
    // ASSERT_NO_FATAL_FAILURE.
    for (int i = 0; i < seconds * static_cast<float>(fps) && !done(); ++i) {
      Frames(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));   // the game service writes in a thread of its own
    }
    ASSERT_TRUE(done()) << what;
  }
  void SignIn() {
    Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
    // The box is a switch, so this counts on consent not being given yet. A tap on a ticked box
    // would take it back.
    Tap("Box");
    Tap("Zuvi");
  }
  void Press(Key key) {
    Input::SetKey(key, true);
    Frames(2);
    // Held for 2 frames and released for 3: a press takes 5 frames, and two presses in a row
    // remain two.
    Input::SetKey(key, false);
    Frames(3);
  }
  static std::string State() { return World::FindByName("BootFSM")->GetComponent<Graph>()->ActiveStateName(); }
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
  Tap("Box");
  EXPECT_TRUE(MorvOstrelManager::Flags.policyAccepted) << "the hint does not take the tap that it asks for";
  // Takes the consent back, so the next tap on Zuvi brings the hint again and SignIn starts from
  // an empty box.
  Tap("Box");
  Tap("Zuvi");
  SignIn();
  Until("the menu", IsMenuOpen);

  // The publisher may take some seconds to know the player again.
  static char* (*s_Late)(int32_t, const char*);
  // Keeps the callback that the library would answer through, so that the test can answer when it
  // likes. The automatic login itself stays silent.
  VornLibrary.Provide("setOskelCallback", +[](char* (*callback)(int32_t, const char*)) { s_Late = callback; });
  VornLibrary.Provide("autoLoginAdapter", +[] {});
  BeginAsPlayersDo();
  Frames(5 * fps);
  auto login = VornLogin::GetLoginRet().value();
  // The answer goes out as number 111, five seconds after the start. The callback returns a C
  // string that the caller has to free.
  login.MethodNameId = 111;
  std::free(s_Late(111, ToString(login).c_str()));
  LocalAccount::StandIn();
  bool wasAsked = false;
  Until("the menu", [&] {
    // Remembered over all frames: a login screen that came up and went again before the menu would
    // otherwise be missed.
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
  BeginAsPlayersDo();
  Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
  Frames(5);
  Press(Key::UpArrow);
  // Without consent the first Return brings up the hint, the second closes it, and the third ticks
  // the box, which is selected by then.
  Press(Key::Return);
  EXPECT_FALSE(MorvOstrelManager::canInteractWithLogin) << "the hint";
  Press(Key::Return);
  EXPECT_TRUE(MorvOstrelManager::canInteractWithLogin);
  Press(Key::Return);
  EXPECT_TRUE(MorvOstrelManager::Flags.policyAccepted);
  Tap("Age");
  Press(Key::DownArrow);                 // chooses nothing beneath it
  Press(Key::Return);
  EXPECT_FALSE(World::FindByName("AgeInfo"));
  EXPECT_TRUE(MorvOstrelManager::canInteractWithLogin);
  Frames(2);
  Press(Key::UpArrow);
  Press(Key::Return);
  Until("the menu", IsMenuOpen);

  // The menu lies beneath the next login, and chooses nothing meanwhile.
  MorvOstrelManager::Logout(false);
  MorvOstrelManager::BackToMainMenu();
  Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
  Frames(5);
  // The logout has taken the consent away. This Return must tick the box on the screen above and
  // not choose in the menu below.
  Press(Key::Return);
  EXPECT_TRUE(MorvOstrelManager::Flags.policyAccepted);
  Press(Key::UpArrow);
  Press(Key::Return);
  Until("the menu", IsMenuOpen);
}

// Scanning a code takes its time. Who thinks better of it may choose again, and nobody is thrown out of a game for it.
TEST_F(LoginRoad, WaitsForASlowLoginUntilThePlayerCancelsIt) {
  static std::string s_Channel;
  VornLibrary.Provide("loginAdapter", +[](const char* channel, const char*, const char*, const char*) { s_Channel = channel; });
  const auto answer = [] { VornMessageCenter::OnVornRet(112, ToString(LoginOf("0", 112))); };
  VornLibrary.Provide("getLoginRetAdapter", +[] { return strdup(ToString(LoginOf("0", 114)).c_str()); });
  BeginAsPlayersDo();
  SignIn();
  EXPECT_FALSE(World::FindByName("Cancel")) << "most logins are quick";
  // Cancel is offered only after a while: not right after the tap, but within two seconds.
  Frames(2 * fps);
  Tap("Cancel");
  answer();
  Frames(fps);
  EXPECT_FALSE(MorvOstrelManager::Flags.loginSuccedded) << "a login that was cancelled";
  ASSERT_TRUE(MorvOstrelManager::canInteractWithLogin);
  Tap("Zuvi");
  World::SetFocus(false);   // to the other app, and back without a login
  World::SetFocus(true);
  Frames(50 * fps);
  ASSERT_TRUE(MorvOstrelManager::canInteractWithLogin) << "nobody is sent on without one";
  Tap("Mewlo");
  EXPECT_EQ(s_Channel, "Mewlo");
  // 40 seconds of silence are still within the time that a login is given.
  Frames(40 * fps);
  answer();
  Until("the menu", IsMenuOpen, 10);
  EXPECT_TRUE(MorvOstrelManager::Flags.loginSuccedded);

  // One that is not answered at all leads on, too. The answer waits for the menu.
  MorvOstrelManager::Logout(true);
  Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
  EXPECT_FALSE(MorvOstrelManager::Flags.policyAccepted);
  SignIn();
  Until("the menu", IsMenuOpen, 60);
  Tap("NewGame");
  Frames(10);
  // Comes ten frames after a new game was chosen. The film must go on as if nothing had come; the
  // login takes effect only back in the menu.
  answer();
  Until("the film", [] { return MainManager::GUICamera()->IsPlayingVideo(); });
  Frames(20 * fps);
  EXPECT_FALSE(World::FindByName("MainMenu FSM"));
  EXPECT_FALSE(MorvOstrelManager::Flags.loginSuccedded);
  MorvOstrelManager::BackToMainMenu();
  Until("the menu", IsMenuOpen);
  Until("the login", [] { return MorvOstrelManager::Flags.loginSuccedded; });
}

TEST_F(LoginRoad, LeadsOnThoughEachLoginEndsInAnotherAppWithoutAWord) {
  VornLibrary.Provide("loginAdapter", +[](const char*, const char*, const char*, const char*) {});
  BeginAsPlayersDo();
  Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; });
  Tap("Box");
  // The consent is given once for both rounds. After 50 seconds the first unanswered login has not
  // led to the menu, so the player can choose again; the second one has.
  for (const bool isFirstTime : {true, false}) {
    Tap("Mewlo");
    World::SetFocus(false);
    World::SetFocus(true);
    Frames(50 * fps);
    EXPECT_EQ(IsMenuOpen(), !isFirstTime);
  }
}

TEST_F(LoginRoad, LeadsOnAfterAForcedLogoutByALoginAlone) {
  BeginAsPlayersDo();
  SignIn();
  Until("the menu", IsMenuOpen);
  VornLibrary.Provide("logoutAdapter", +[](const char*, const char*, int32_t) {});   // takes its time
  MorvOstrelManager::Instance()->KEVA_ShowPopupAndForceLogout("title", "time is up");
  Frames(2);
  Tap("Notice");
  for (const int code : {VornError::NETWORK_ERROR, VornError::SERVICE_REFUSE}) {
    // Static, so that the lambda can read it without a capture and still turn into a plain
    // function pointer.
    static int s_Code;
    s_Code = code;
    VornLibrary.Provide("loginAdapter", +[](const char*, const char*, const char*, const char*) {
      VornMessageCenter::OnVornRet(112, ToString(LoginOf("", 112, s_Code)));
    });
    Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; }, 3);
    // The second round may find the box still ticked, and another tap would clear it.
    if (!MorvOstrelManager::Flags.policyAccepted) Tap("Box");
    Tap("Zuvi");
    Frames(4 * fps);   // the popup says that it has failed, and goes
    EXPECT_FALSE(IsMenuOpen());
  }
  EXPECT_TRUE(World::FindByName("Tick")) << "the consent is still given, and seen";
  LocalAccount::StandIn();
  Tap("Zuvi");
  Until("the menu", IsMenuOpen);
}

TEST_F(LoginRoad, BeginsNoGameBetweenAForcedLogoutAndTheNextLogin) {
  BeginAsPlayersDo();
  // Twelve cases: three choices, each sent 0 and 5 frames, one second and two seconds after the
  // logout. The event goes straight to the graph, so it does not depend on a button being within
  // reach.
  for (const char* choice : {"CONTINUE", "NEW GAME", "CHAPTER SELECTED"})
    for (int frames : {0, 5, fps, 2 * fps}) {
      SCOPED_TRACE(choice + (" after " + std::to_string(frames)));
      ASSERT_NO_FATAL_FAILURE(SignIn());
      ASSERT_NO_FATAL_FAILURE(Until("the menu", IsMenuOpen));
      MorvOstrelManager::Logout(false);
      MorvOstrelManager::BackToMainMenu();
      Frames(frames);
      World::FindByName("BootFSM")->GetComponent<Graph>()->SendEvent(choice);
      Frames(fps);
      ASSERT_NO_FATAL_FAILURE(Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; }, 5));
    }

  // Nor does another start of the program help.
  MorvOstrelManager::Logout(false);
  VornLibrary.Provide("loginAdapter", +[](const char*, const char*, const char*, const char*) {
    VornMessageCenter::OnVornRet(112, ToString(LoginOf("", 112, VornError::NETWORK_ERROR)));
  });
  BeginAsPlayersDo();
  SignIn();
  Frames(4 * fps);
  EXPECT_TRUE(MorvOstrelManager::canInteractWithLogin);
  LocalAccount::StandIn();
  Tap("Zuvi");
  Until("the menu", IsMenuOpen);
}

TEST_F(LoginRoad, LeadsOnWithoutThePublisher) {
  VornLibrary.Withdraw();
  TollaLibrary.Withdraw();
  // The one function left, and it gives no answer, so the road to the menu leads over waiting
  // times alone; hence up to 120 seconds.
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
  std::string message;
  for (int i = 0; i < 400; ++i) message += "字";
  session.KEVA_ShowPopup("title", message);
  const auto* text = World::FindByName("Message")->GetComponent<platform::Text>();
  EXPECT_LT(text->TextSize().y, text->GetComponent<RectTransform>()->LocalRect().height) << "it lies on its paper";
  // Noted while the notice is up, before a frame has passed. The same object must be selected once
  // the notice is gone.
  const SceneObject* chosen = EventSystem::Selected();
  Frames(2);
  Tap("Notice");
  EXPECT_EQ(EventSystem::Selected(), chosen) << "for players with keys";
  session.KEVA_ShowPopup("title", message);
  // Two notices at once: the first tap closes the plain one and leaves the player signed in, the
  // second tap closes the next one and logs out.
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

// Wherever the player is, a forced logout leads to the login screen, and nothing stays above it.
TEST_F(LoginRoad, LeadsBackFromEverywhere) {
  const auto play = [&] {
    // A place visited earlier may have left a saved game behind, so either button may be there.
    Tap(World::FindByName("Continue") ? "Continue" : "NewGame");
    Until("the game", [&] {
      if (State() == "The land" && World::FindByName("Skip")) Tap("Anywhere");
      const PostFX& picture = *MainManager::PostFX();
      // Being in the game is not enough: the cinematic mode and its transition must be over too,
      // so that the places start from a game in its normal state.
      return IsPlaying() && State() == "Uncover" && !picture.IsCinematicModeEnabled() && !picture.IsCinematicModeInTransition();
    }, 90);
  };
  const auto pause = [&] {
    play();
    Press(Key::Escape);
    Frames(fps);
    EXPECT_TRUE(PauseMenu::IsActive());
  };
  const struct {
    const char* where;
    std::function<void()> go;
  } places[] = {
      {"the menu's options", [&] { Tap("Options"); Frames(fps); }},
      {"the first film", [&] {
         Tap("NewGame");
         Until("the film", [] { return MainManager::GUICamera()->IsPlayingVideo(); });
         Frames(fps);
       }},
      {"the way into the game", [&] { Tap("NewGame"); Frames(20); }},
      {"the game", play},
      {"the pause menu", pause},
      {"a page of the pause menu", [&] { pause(); Tap("Options"); Frames(fps); }},
      {"a picture to share", [&] { play(); MainManager::InputManager()->SetScreenShotPress(true); Frames(fps); }},
  };
  BeginAsPlayersDo();
  // The program is started once; each place begins where the one before ended, at the login
  // screen. What one place leaves open can thus also show in the next.
  for (const auto& place : places) {
    SCOPED_TRACE(place.where);
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(Until("the menu", IsMenuOpen));
    ASSERT_NO_FATAL_FAILURE(place.go());
    MorvOstrelManager::Instance()->KEVA_ShowPopupAndForceLogout("title", "message");
    Frames(2);
    Tap("Notice");
    // A press takes five frames, so the step of 5 makes this two seconds of Escape.
    for (int i = 0; i < 2 * fps; i += 5) Press(Key::Escape);   // no pause on the way
    ASSERT_NO_FATAL_FAILURE(Until("the login screen", [] { return MorvOstrelManager::canInteractWithLogin; }, 5));
    Frames(fps);
    EXPECT_FALSE(PauseMenu::IsActive());
    EXPECT_FALSE(World::Find<ScreenShotMenu>());
    EXPECT_FALSE(MainManager::GUICamera()->IsPlayingVideo());
    EXPECT_EQ(World::FindByName("Curtain")->GetComponent<CanvasGroup>()->alpha, 0);
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(Scenes::Count(), 2) << "Boot and the menu";
  }
  SignIn();
  Until("the menu", IsMenuOpen);
  // Its check that the pause menu is open fails if a logout request from the loop is still at
  // work.
  pause();   // no old request closes it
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

  // Without a connection it is done at the next login, and the player is told.
  TollaLibrary.Provide("drevik_tolla_profile_load", +[]() -> int64_t { throw std::runtime_error("no connection"); });
  Tap("Account");
  Tap("Delete");
  Tap("Yes");
  Until("the notice", [] { return World::FindByName("Notice"); });
  Frames(fps);
  Tap("Notice");
  LocalGameService::StandIn();
  SignIn();
  Until("the menu", IsMenuOpen);
  Frames(10);
  // The player's part in front of the # is now the mark for deleted data, and nothing stands
  // behind it.
  EXPECT_EQ(Files::ReadText(Files::PersistentFolder() + "/Cloud copies/0"), "TalvoDataIsNULL#");
  // Both messages are expected here and are taken out of the list; others stay in it.
  std::erase(errors, "no connection");
  std::erase(errors, "The player's data may still be in the cloud");
}

}  // namespace
}  // namespace Talvo
