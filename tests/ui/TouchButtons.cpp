// Buttons that fingers press, and the touch controls on the screen.

#include "core/Needed.h"
#include "input/InputTest.h"
#include "publisher/services/MorvOstrelManager.h"
#include "ui/GUICamera.h"
#include "ui/touch/GUIMobileButtonHandler.h"

namespace {

// A button in the middle of the screen, 100 by 100 pixels, that counts its calls by switching on the next "Call".
std::string ButtonData(const std::string& name, const std::string& type, const std::string& fields = "", int x = 0) {
  // x counts from the middle, so 0 puts the button at (640, 360) and 300 at (940, 360). fields is
  // pasted in after the type and has to begin with a comma.
  return R"({"name": ")" + name + R"(", "components": [{"type": "RectTransform", "anchoredPosition": [)" +
         std::to_string(x) + R"(, 0]}, {"type": ")" + type + "\"" + fields + R"(}]})";
}
const std::string Calls = R"(, "callback": {"calls": [{"target": "#called", "operation": "SetActive", "argument": true}]})";

struct TouchButtons : InputTest {
  void LoadButtons(const std::string& buttons) {
    Load(R"([{"name": "Called", "id": "called", "active": false},
             {"components": [{"type": "Canvas", "referenceHeight": 0}], "children": [)" + buttons + "]}]");
    Wait(0.4f);                      // they have been seen
  }
  void TearDown() override {
    // The flag is static and would stay true for the tests that follow.
    MorvOstrelManager::canInteractWithLogin = false;
    InputTest::TearDown();
  }
  // Whether a tap made the call.
  bool Taps(Vector2 position = {640, 360}) {
    // Switched off first, so that the answer tells of this tap alone. FindByName passes over
    // inactive objects, so finding Called means that the call was made.
    SetActive(World::FindByName("Called"), false);
    Tap(position);
    return World::FindByName("Called") != nullptr;
  }
};

}  // namespace

TEST_F(TouchButtons, TakeTapsOnTheirRectangleAndItsMargins) {
  LoadButtons(ButtonData("Button", "PollingEventButton", R"(, "OFFSET_LEFT": 20)" + Calls));
  // The button reaches from 590 to 690 and from 310 to 410, and OFFSET_LEFT moves only its left
  // border out to 570. The borders themselves count; one pixel beyond does not.
  struct { Vector2 position; bool taps; } cases[] = {
      {{640, 360}, true}, {{570, 310}, true}, {{690, 410}, true}, {{569, 360}, false}, {{691, 360}, false}, {{640, 411}, false}};
  for (auto& c : cases) EXPECT_EQ(Taps(c.position), c.taps) << c.position.x << ", " << c.position.y;
  EXPECT_EQ(EventSystem::Selected(), World::FindByName("Button"));

  // The pause needs no lifting: it still holds after 56 frames and has run out by the tap that
  // follows four frames later.
  PollingButton::PauseTouchButtons();
  Frame(56);
  EXPECT_FALSE(Taps());
  Frame(4);
  EXPECT_TRUE(Taps());
}

TEST_F(TouchButtons, TakeNoTapThatWasMeantForWhatWasThereBefore) {
  LoadButtons(R"({"name": "Page", "components": [{"type": "CanvasGroup"}, {"type": "RectTransform"}], "children": [)" +
              ButtonData("Button", "PollingEventButton", Calls) + "]}");
  SceneObject& page = *World::FindByName("Page");
  const auto open = [&] { page.SetActive(false), Frame(), page.SetActive(true); };
  const auto fadeIn = [&] {
    // Half transparent counts as not there, so the return to 1 is a new appearance although the
    // object was active all along.
    page.GetComponent<CanvasGroup>()->alpha = 0.5f;
    Wait(1);
    page.GetComponent<CanvasGroup>()->alpha = 1;
  };
  for (const std::function<void()>& appear : {std::function<void()>(open), std::function<void()>(fadeIn)}) {
    EXPECT_TRUE(Taps());
    appear();
    EXPECT_FALSE(Taps());
    Input::TouchDown(1, {640, 360});
    Wait(0.17f);
    Input::TouchUp(1, {640, 360});   // it ends late, but began too early
    Frame();
    EXPECT_FALSE(World::FindByName("Called"));
  }
}

TEST_F(TouchButtons, AreAlsoPressedSlowlyUnlessTheGameIsPlayed) {
  LoadButtons(ButtonData("Button", "PollingEventButton", Calls));
  const Vector2 on{640, 360}, onItsEdge{600, 320}, beside{640, 480};
  // A slow press needs both ends on the button and a map other than InGame. The finger may wander:
  // (600, 320) is still inside, since the button spans 590 to 690 and 310 to 410, while a y of 480
  // lies above it.
  const struct { InputMaps map; Vector2 down, up; bool presses; } cases[] = {
      {InputMaps::Menu, on, on, true},      {InputMaps::None, on, onItsEdge, true}, {InputMaps::InGame, on, on, false},
      {InputMaps::Menu, beside, on, false}, {InputMaps::Menu, on, beside, false}};
  for (const auto& c : cases) {
    input->SetActiveInputMap(c.map);
    SetActive(World::FindByName("Called"), false);
    Input::TouchDown(1, c.down);
    Wait(0.8f);
    Input::TouchMove(1, c.up);
    Frame();
    EXPECT_FALSE(World::FindByName("Called"));
    Input::TouchUp(1, c.up);
    Frame();
    EXPECT_EQ(World::FindByName("Called") != nullptr, c.presses) << c.down.y << " to " << c.up.y;
  }
}

// The answer lies where one of the two buttons was that ask.
TEST_F(TouchButtons, ACostlyAnswerIsGivenOnlyByWhoMeansIt) {
  const std::string ask = R"(, "callback": {"calls": [{"target": "#page", "operation": "SetActive", "argument": false},
                                                      {"target": "#question", "operation": "SetActive", "argument": true}]})";
  const auto page = [](const std::string& name, const std::string& buttons) {
    return R"({"name": ")" + name + R"(", "id": ")" + name + R"(", "components": [{"type": "RectTransform"}], "children": [)" + buttons + "]}";
  };
  // Yes lies exactly where Here was, so a second tap at the same place would hit it; Far is 300
  // pixels to the right of both.
  LoadButtons(page("page", ButtonData("Here", "PollingEventButton", ask) + "," + ButtonData("Far", "PollingEventButton", ask, 300)) + "," +
              page("question", ButtonData("Yes", "PollingEventButton", R"(, "isCostly": true)" + Calls)));
  SceneObject &asking = *World::FindByName("page"), &question = *World::FindByName("question");
  const Vector2 here{640, 360}, far{940, 360};
  // Taps at the place of the asking keep being refused while they follow each other at 0.4
  // seconds, though eight of them last over three seconds; after a rest of 1.2 seconds one is
  // taken. Who asked from afar is refused only at first: a single tap after 0.1 seconds fails, but
  // one of eight in a row gets through.
  const struct { const char* who; Vector2 asks; float pause; int taps; bool answers; } cases[] = {
      {"goes on tapping", here, 0.4f, 8, false},
      {"waits", here, 1.2f, 1, true},
      {"taps before it can be seen", far, 0.1f, 1, false},
      {"cannot wait", far, 0.1f, 8, true}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.who);
    question.SetActive(false);
    asking.SetActive(true);
    Wait(2);
    Taps(c.asks);
    ASSERT_TRUE(question.ActiveSelf());
    bool answers = false;
    for (int i = 0; i < c.taps; ++i) Wait(c.pause), answers |= Taps(here);
    EXPECT_EQ(answers, c.answers);
  }
}

TEST_F(TouchButtons, OnlyTheFirstOfTwoTakesATap) {
  LoadButtons(ButtonData("First", "PollingCancelButton") + "," + ButtonData("Second", "PollingCancelButton"));
  Tap({640, 360});
  Frame();
  EXPECT_TRUE(input->CancelPress());
  World::FindByName("First")->SetActive(false);
  LoadButtons(ButtonData("First", "PollingCancelButton") + "," + ButtonData("Second", "PollingEventButton", Calls));
  // Either button may win. The sum of the call (1 or 0) and the cancel press (1 or 0) has to be 1:
  // 2 would mean that both took the tap, 0 that neither did.
  int taken = Taps();
  Frame();
  EXPECT_EQ(taken + input->CancelPress(), 1);
}

TEST_F(TouchButtons, AVisibleExclusiveOneSilencesTheOthers) {
  // Close is exclusive and visible, so it alone takes taps. Hidden is exclusive as well, but its
  // group has alpha 0 and it must not silence Other, which lies at the same place.
  LoadButtons(R"({"name": "Popup", "id": "popup", "components": [{"type": "CanvasGroup"}, {"type": "RectTransform"}],
                  "children": [)" +
              ButtonData("Close", "PollingEventIfVisible", R"(, "isExclusive": true, "cg": "#popup")" + Calls, 300) + "]}," +
              R"({"id": "hidden", "components": [{"type": "CanvasGroup", "alpha": 0}, {"type": "RectTransform"}]},)" +
              ButtonData("Hidden", "PollingEventIfVisible", R"(, "isExclusive": true, "cg": "#hidden")") + "," +
              ButtonData("Other", "PollingEventButton", Calls));
  EXPECT_FALSE(Taps());
  EXPECT_TRUE(Taps({940, 360}));
  // A half faded popup counts as invisible: its button gives up the exclusive right and takes no
  // taps itself.
  World::FindByName("Popup")->GetComponent<CanvasGroup>()->alpha = 0.5f;
  Frame();
  EXPECT_TRUE(Taps());
  EXPECT_FALSE(Taps({940, 360}));
  World::FindByName("Popup")->GetComponent<CanvasGroup>()->alpha = 1;
  Frame();
  World::FindByName("Popup")->SetActive(false);   // closed while it was visible
  EXPECT_TRUE(Taps());
}

TEST_F(TouchButtons, LoginButtonsWaitForTheLoginScreen) {
  LoadButtons(ButtonData("Login", "PollingEventButton", R"(, "isLoginButton": true)" + Calls));
  EXPECT_FALSE(Taps());
  MorvOstrelManager::canInteractWithLogin = true;
  EXPECT_TRUE(Taps());
}

TEST_F(TouchButtons, APlanetButtonClosedBeforeItsCallLeavesTheOthersAlive) {
  LoadButtons(ButtonData("Planet", "PollingPlanetButton") + "," + ButtonData("Other", "PollingEventButton", Calls, 300));
  Tap({640, 360});
  // The planet button goes right after its tap. Whatever that tap had begun must not keep Other,
  // 300 pixels away, from taking the next one.
  World::FindByName("Planet")->SetActive(false);
  EXPECT_TRUE(Taps({940, 360}));
}

// --- the touch controls, with the game's own layout -------------------------------------------------------------------

struct TouchHUD : InputTest, testing::WithParamInterface<int> {
  void SetUp() override {
    // Set before anything is built. This SetUp replaces that of InputTest and does not call it, so
    // the world is made here by hand: the GUI first, the HUD under it, and then the manager, all
    // before Begin.
    framesPerSecond = GetParam();
    World::Reset();
    SceneObject& gui = World::Create("GUI");
    gui.AddComponent<GUICamera>();
    hud = &World::Instantiate(World::LoadTemplate("templates/TouchHUD.json"), &gui);
    World::Create("Main").AddComponent<MainManager>();
    Begin();
    Wait(0.3f);
  }
  float Alpha(const char* part) { return hud->FindInHierarchy(part)->GetComponent<Image>()->color.a; }
  float Size(const char* part) { return hud->FindInHierarchy(part)->LocalScale().x; }
  bool Shows(const char* part) { return hud->FindInHierarchy(part)->ActiveInHierarchy(); }
  SceneObject* hud = nullptr;
};
// Runs each of the TouchHUD tests at both rates; their waits are mostly in seconds, so an effect
// that counted frames would miss its time at one of them.
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, TouchHUD, testing::Values(30, 120));

TEST_P(TouchHUD, TheStickFollowsTheThumb) {
  Input::TouchDown(1, {300, 300});
  Frame(2);
  EXPECT_GT(Alpha("LeftTap"), 0);
  EXPECT_EQ(Alpha("Ring"), 0);
  Input::TouchMove(1, {300, 420});   // 180 units of the canvas
  Wait(0.5f);
  EXPECT_EQ(Alpha("LeftTap"), 0);
  EXPECT_GT(Alpha("Ring"), 0.3f);
  EXPECT_EQ(Alpha("Marker"), 1);
  EXPECT_NEAR(Size("Joystick"), 0.8f, 1e-4f);
  EXPECT_NEAR(hud->FindInHierarchy("MarkerFrame")->LocalRotation().AngleZ(), 90, 0.1f);
  // The stick stays where the thumb came down: 300 pixels at 1.5 units each are 450. Following the
  // thumb would have put its y at 630.
  EXPECT_LT(Distance(Vector2(hud->FindInHierarchy("Joystick")->GetComponent<RectTransform>()->anchoredPosition), {450, 450}), 0.1f);
  Input::TouchUp(1, {300, 420});
  Wait(0.5f);
  EXPECT_EQ(Size("Joystick"), 0);
  EXPECT_NEAR(Alpha("Ring"), 0, 1e-3f);
}

TEST_P(TouchHUD, ASwipeLeavesATrailAndTheNextBeginsAnew) {
  auto swipe = [&](float way) {
    Input::TouchDown(1, {900, 300});
    Frame();
    Input::TouchMove(1, {900, 300 + way});
    Frame(2);
    Input::TouchUp(1, {900, 300 + way});
  };
  swipe(100);
  EXPECT_EQ(Alpha("Dot7"), 0);
  Wait(0.3f);
  EXPECT_GT(Alpha("Dot0"), 0);
  EXPECT_GT(Alpha("Dot7"), 0);
  swipe(-100);
  // Dark again at once, though it was lit a moment ago: the new swipe wipes the old trail.
  EXPECT_EQ(Alpha("Dot7"), 0);
  EXPECT_NEAR(hud->FindInHierarchy("SwipeDots")->LocalRotation().AngleZ(), 180, 0.1f);
  Wait(2);
  EXPECT_EQ(Alpha("Dot0"), 0);
}

TEST_P(TouchHUD, ATouchedCornerOffersThePause) {
  EXPECT_FALSE(Shows("PauseButton"));
  Tap({1180, 640});
  Wait(0.4f);
  EXPECT_TRUE(Shows("PauseButton"));
  EXPECT_EQ(Alpha("PauseButton"), 1);
  Tap({1220, 660});
  Frame();
  EXPECT_TRUE(input->WantsToEnterPauseMenu());
  Input::TouchDown(1, {1220, 660});
  Wait(0.5f);
  Input::TouchUp(1, {1220, 660});   // slowly
  Frame(2);
  EXPECT_TRUE(input->WantsToEnterPauseMenu());
  EXPECT_TRUE(Shows("PauseButton"));
  Tap({900, 300});   // elsewhere
  Wait(0.4f);
  EXPECT_FALSE(Shows("PauseButton"));

  Tap({1180, 640});
  Wait(0.4f);
  input->IsGameplayInputEnabled = false;
  Frame();
  EXPECT_FALSE(Shows("PauseButton"));
  input->IsGameplayInputEnabled = true;
  Tap({1180, 640});
  Wait(2.4f);
  EXPECT_TRUE(Shows("PauseButton"));
  Wait(0.5f);
  EXPECT_FALSE(Shows("PauseButton"));
}

TEST_P(TouchHUD, TheOtherHandPausesWhileTheThumbSteers) {
  Input::TouchDown(2, {300, 300});
  Wait(1);
  Tap({1180, 640});
  Wait(0.4f);
  Tap({1220, 660});
  Frame();
  EXPECT_TRUE(input->WantsToEnterPauseMenu());
  // Finger 2 has been down all the time, so the taps of the other finger must not have ended its
  // steering.
  Input::TouchMove(2, {200, 300});
  Frame();
  EXPECT_LT(input->GetHorizontalInput(), 0);
}

TEST_P(TouchHUD, TheScreenshotButtonComesBackAfterAMenu) {
  auto& button = *hud->GetInChildren<PollingScreenShotButton>(true);
  button.ShowBySixtySecond();
  Wait(59);
  EXPECT_TRUE(Shows("ScreenShotButton"));
  button.HideOnMenuOpen();
  Frame(2);
  EXPECT_FALSE(Shows("ScreenShotButton"));
  // Closing the menu starts the minute anew: 59 seconds later, some 118 after the first showing,
  // the button is there, and two more end it. Show() sets no such limit, as the wait of 70 seconds
  // below proves.
  button.checkStateByClose();
  Wait(59);
  EXPECT_TRUE(Shows("ScreenShotButton"));
  Wait(2);
  EXPECT_FALSE(Shows("ScreenShotButton"));
  button.Show();
  Wait(70);
  Vector2 middle{hud->FindInHierarchy("ScreenShotButton")->Position()};
  Tap(middle);
  EXPECT_TRUE(input->WantsToScreenShotMenu());
}

TEST_P(TouchHUD, AfterALongRestItBreathes) {
  // The rest that is needed lies between 29.5 and 30.5 seconds.
  Wait(29.5f);
  EXPECT_FALSE(Shows("Breathe"));
  Wait(1);
  EXPECT_TRUE(Shows("Breathe"));
  Input::TouchDown(1, {300, 300});
  Frame();
  EXPECT_FALSE(Shows("Breathe"));
}
