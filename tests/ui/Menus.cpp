// The menus as players have them: by keys, by touch, and what they change.

#include "audio/SoundIds.h"
#include "core/GameTest.h"
#include "core/boot/ConfigurationManager.h"
#include "platform/animation/Graph.h"
#include "platform/drawing/Screen.h"
#include "platform/sound/SoundEngine.h"
#include "platform/system/Clock.h"
#include "platform/ui/Button.h"
#include "presentation/PostFX.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/sdk/VornOperation.h"
#include "publisher/services/LocalGameService.h"
#include "publisher/services/VerelObjectManager.h"
#include "save/SaveGameManager.h"
#include "ui/menus/KeyboardMenu.h"
#include "ui/menus/MainMenu.h"
#include "ui/menus/MenuSelectionPlanet.h"
#include "ui/menus/PauseMenu.h"
#include "ui/touch/PollingButton.h"

using namespace Talvo;

namespace {

// Goes through the real menus, from the boot scene into the game and back, with feigned keys and
// taps, and checks which entry is chosen, whether the game runs and what is kept. A test gets to
// the main menu by BeginWithMenu or into a chapter by Begin, then acts with Press and Tap and lets
// Until step frames until the menu has followed. Saved files, input, clock and screen outlive a
// single step, so the order of these calls decides what the next one finds.
struct Menus : GameTest {
  void BeginWithMenu(bool anew) {
    World::Reset();
    // Without anew the saved files stay, which makes this the same as closing the game and
    // starting it again. The world is emptied first, so the files are not taken away under a
    // running game.
    if (anew) std::filesystem::remove_all(Files::PersistentFolder());
    Input::Reset();
    InputPlayer::Get() = {};
    Scenes::Load("Boot");
    World::FindByName("BootFSM")->GetComponent<Graph>()->SetStartState("Logos");
    // An entry may be chosen before the menu's keyboard map is on, and a key pressed in between
    // would be lost.
    Until([&] { return Selected() != "" && InputPlayer::Get().FindKeyboardMap(CustomInputManager::MenuCategory)->enabled; });
  }
  // The limit is counted in frames, not in real seconds. A failed ASSERT leaves only this helper,
  // so the test itself goes on after it.
  template <class F>
  void Until(F&& done, float seconds = 20) {
    for (int i = 0; i < seconds * static_cast<float>(fps) && !done(); ++i) Frames(1);
    ASSERT_TRUE(done()) << "chosen: " << Selected();
  }
  void Press(Key key, int frames = 1) {
    Input::SetKey(key, true);
    Frames(frames);
    Input::SetKey(key, false);
    // Frames with the key up let the menu react and keep two presses in a row from looking like
    // one long one.
    Frames(3);
  }
  void OpenPause() {
    Press(Key::Escape);
    // Resume is chosen while the page still fades in, so the full alpha is waited for as well.
    Until([] { return Selected() == "Resume" && World::Find<PauseMenu>()->GetComponent<CanvasGroup>()->alpha == 1; }, 1);
  }
  static std::string Selected() { return EventSystem::Selected() ? EventSystem::Selected()->name : ""; }
  static std::string State() { return World::FindByName("BootFSM")->GetComponent<Graph>()->ActiveStateName(); }
  void WaitForGame(const char* state = "Uncover") {
    const PostFX& picture = *MainManager::PostFX();
    // The graph may be in the right state while the opening bars are still on the picture, so
    // their way out is waited for too.
    Until([&] { return IsPlaying() && State() == state && !picture.IsCinematicModeEnabled() && !picture.IsCinematicModeInTransition(); }, 60);
  }
};

}  // namespace

TEST_F(Menus, LeadIntoTheGameAndBackByKeysAlone) {
  BeginWithMenu(true);
  EXPECT_EQ(Selected(), "NewGame");
  Press(Key::Return);
  WaitForGame();
  EXPECT_NEAR(MainManager::MainCharacter()->Position().x, 0, 0.5f);

  OpenPause();
  EXPECT_TRUE(Utils::IsPauseMenuActive);
  EXPECT_EQ(Clock::TimeScale(), 0);
  const float time = Clock::Time();
  Frames(20);                        // until the menu listens again
  EXPECT_EQ(Clock::Time(), time);
  Press(Key::Escape);
  // Escape lets go of the pause and the clock at once, but the player gets the control back a
  // little later, within 0.6 seconds.
  EXPECT_FALSE(Utils::IsPauseMenuActive);
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_FALSE(IsPlaying());
  Until([] { return IsPlaying(); }, 0.6f);

  OpenPause();
  Press(Key::RightArrow);
  EXPECT_EQ(Selected(), "Chapters");
  Press(Key::Return);
  Press(Key::RightArrow);
  EXPECT_EQ(Selected(), "Desert");
  Press(Key::Return);
  EXPECT_EQ(Clock::TimeScale(), 0) << "the old game does not go on behind the curtain";
  WaitForGame();
  // A new game begins near 0 and the desert lies beyond 170, so the place tells which chapter was
  // loaded.
  EXPECT_GT(MainManager::MainCharacter()->Position().x, 170);

  OpenPause();
  Press(Key::UpArrow);
  Press(Key::Return);
  // A question opens with No chosen, so agreeing takes an arrow first.
  EXPECT_EQ(Selected(), "No");
  Press(Key::LeftArrow);
  Press(Key::Return);
  Until([] { return Selected() == "Continue" && State() == "Clear"; });
  Frames(100);
  // Some time after leaving, no scenes of the old game are left over beside these two.
  EXPECT_EQ(Scenes::Count(), 2);

  // What outlasts the game may be damaged; the game itself goes on.
  ASSERT_TRUE(Files::Remove(Files::PersistentFolder() + "/0/Save01/Persistent.tvlo"));
  // The menu goes by what it has read of the files, so both the file infos and the entries have to
  // be renewed before the loss can show.
  MainManager::SaveGameManager()->RefreshFileInfos();
  MainMenu::refresh_entries = true;
  Frames(2);
  EXPECT_EQ(Selected(), "Continue");
  EXPECT_TRUE(World::FindByName("Continue"));
  Press(Key::Return);
  WaitForGame();
  EXPECT_GT(MainManager::MainCharacter()->Position().x, 170);
}

TEST_F(Menus, SettingsAreUsedAtOnceAndKept) {
  BeginWithMenu(true);
  auto& settings = *MainManager::ConfigurationManager();
  Tap("Options");
  Until([] { return Selected() == "Graphics"; });
  Tap("Volume");
  EXPECT_EQ(Selected(), "Value");
  for (int i = 0; i < 3; ++i) Press(Key::LeftArrow);
  Tap("Less");
  // Three steps by key and one by tap add up to four, so both ways work on the same value.
  EXPECT_NEAR(settings.Volume(), 0.6f, 1e-4f);
  Tap("Back");
  EXPECT_EQ(Selected(), "Volume");   // where the player was
  Tap("Pad");
  Tap("Off");
  EXPECT_FALSE(settings.PadVibration);
  Press(Key::Escape);
  Tap("Keyboard");
  Tap("Up");
  Tap("Jump");                       // the one tapped last gets the key
  const auto keyOf = [](const char* entry) { return World::FindByName(entry)->Child("Key")->GetComponent<platform::Text>()->text; };
  // A dash marks the entry that waits for a key. Tapping Jump ended the waiting of Up, which shows
  // its W again.
  EXPECT_EQ(keyOf("Jump"), "-");
  EXPECT_EQ(keyOf("Up"), "W");
  Press(Key::Keypad4, 3);            // is no key for this
  EXPECT_EQ(keyOf("Jump"), "-");
  Input::g_PlaysWithPad = true;
  Press(Key::Return, 3);             // nor has a pad any
  EXPECT_EQ(keyOf("Jump"), "-");
  Input::g_PlaysWithPad = false;
  Press(Key{'k'}, 3);                // the key of another power: they change places
  Frames(2);
  EXPECT_EQ(settings.JumpKey, Key{'k'});
  // K belonged to the heavy power, which now gets the space key that Jump gave up, so no power is
  // left without one.
  EXPECT_EQ(settings.HeavyKey, Key::Space);
  EventSystem::Select(World::FindByName("Up"));
  Frames(1);
  // The press that starts the waiting is still down when the waiting begins, and it must not be
  // taken as the answer.
  Press(Key::Return);                // which does not become the new one
  EXPECT_EQ(keyOf("Up"), "-");
  Press(Key::Escape, 3);             // no: as it was
  Frames(2);
  EXPECT_EQ(settings.UpKey, Key{'w'});
  Tap("Up");
  // W stays down while the page closes, so its release never reaches the page; the menu must
  // listen to keys again all the same.
  Input::SetKey(Key{'w'}, true);
  Frames(3);
  Tap("Back");                       // before letting go of it
  EXPECT_EQ(Selected(), "Keyboard");
  Press(Key::Escape);
  EXPECT_EQ(Selected(), "Options") << "the menu hears keys again";
  Input::SetKey(Key{'w'}, false);
  // Saving takes some frames, and a restart before it is done would read the old settings.
  Until([] { return !MainManager::SaveGameManager()->IsProcessingRequest(); });
  BeginWithMenu(false);
  const auto& kept = *MainManager::ConfigurationManager();
  EXPECT_NEAR(kept.Volume(), 0.6f, 1e-4f);
  EXPECT_FALSE(kept.PadVibration);
  EXPECT_EQ(kept.JumpKey, Key{'k'});
  // Being read back into the settings is not enough: the input manager has to have received the
  // key as well.
  EXPECT_EQ(MainManager::InputManager()->GetCurrentAssignedKey(17, AxisSign::Positive), Key{'k'});
}

TEST_F(Menus, APageOpensWithItsFirstEntryUnlessThePlayerComesBackToIt) {
  // Leaves a saved game behind, so that the second start shows the menu with Continue and its
  // other entries.
  Begin("Kodama");
  BeginWithMenu(false);
  // Back chooses the entry the page was opened by, while opening a page anew begins at the top:
  // after Volume, Back, Back, the options start at Graphics again and not at Volume.
  const struct { const char* tapped; const char* chosen; } steps[] = {
      {"Options", "Graphics"}, {"Volume", "Value"}, {"Back", "Volume"}, {"Volume", "Value"}, {"Back", "Volume"},
      {"Back", "Options"},     {"Options", "Graphics"}, {"Pad", "On"},  {"Back", "Pad"},     {"Back", "Options"},
      {"Extras", "Gallery"},   {"Gallery", "Value"}, {"Back", "Gallery"}, {"Back", "Extras"}, {"Account", "Contract"},
      {"Back", "Account"}};
  for (const auto& step : steps) {
    SCOPED_TRACE(step.tapped);
    Tap(step.tapped);
    Until([&] { return Selected() == step.chosen; }, 1);
  }
  const auto isLit = [](const char* entry) { return World::FindByName(entry)->GetComponent<Graphic>()->color.a > 0.9f; };
  // The last step ends on Account, so none of these may still look chosen.
  for (const char* entry : {"Continue", "NewGame", "Chapters", "Options"}) EXPECT_FALSE(isLit(entry)) << entry;
}

TEST_F(Menus, ArrowKeysReachEveryEntryOfTheMainMenu) {
  // The menu has other entries once there is a saved game, so both forms are searched.
  for (const bool isFirstTime : {true, false}) {
    if (!isFirstTime) Begin("Kodama");
    BeginWithMenu(isFirstTime);
    std::vector<SceneObject*> reached{EventSystem::Selected()};
    // The list grows while it is walked, until no arrow leads to anything new. It is walked by
    // index because push_back may move the elements.
    for (std::size_t i = 0; i < reached.size(); ++i)
      for (Key arrow : {Key::UpArrow, Key::DownArrow, Key::LeftArrow, Key::RightArrow}) {
        // The arrow before may have led elsewhere, so each arrow starts again from the same entry.
        EventSystem::Select(reached[i]);
        Press(arrow);
        if (std::ranges::find(reached, EventSystem::Selected()) == reached.end()) reached.push_back(EventSystem::Selected());
      }
    for (const Button* entry : World::FindAll<Button>())
      EXPECT_TRUE(std::ranges::find(reached, &entry->Object()) != reached.end()) << entry->Object().name << ", " << isFirstTime;
  }
}

TEST_F(Menus, TheMainMenuShowsTheKeysOfTheSavedGamesPowers) {
  const struct { const char* chapter; bool isHeavy; } games[] = {{"Lighthouse", false}, {"Sky", true}};
  for (const auto& game : games) {
    SCOPED_TRACE(game.chapter);
    Begin(game.chapter);
    WaitForGame("Play");
    // Started again without removing the files, so the page can know the powers only from the
    // saved game.
    BeginWithMenu(false);
    Tap("Options");
    Until([] { return Selected() == "Graphics"; });
    Tap("Keyboard");
    EXPECT_TRUE(World::FindByName("Jump"));
    // A power she does not have gets no row at all, not an empty one.
    EXPECT_EQ(World::FindByName("Heavy") != nullptr, game.isHeavy);
  }
}

TEST_F(Menus, EachWayBackSoundsLikeNo) {
  std::vector<SoundEngine::Call> calls;
  // Holds no object: its deleter runs at the end of the test, even after an early return, and
  // stops the recording. Being declared after calls, it goes first, so nothing is recorded into a
  // vector that is gone.
  const std::shared_ptr<void> record(nullptr, [](void*) { SoundEngine::Record(nullptr); });
  const auto answers = [&] {
    std::string heard;
    // Takes the calls out and leaves the list empty, so the next answer holds only what was heard
    // since.
    for (const SoundEngine::Call& call : std::exchange(calls, {}))
      if (call.what == "Post")
        heard += call.ids[0] == SoundIds::EVENTS::PLAY_HUD_POSITIVE ? "yes " : call.ids[0] == SoundIds::EVENTS::PLAY_HUD_NEGATIVE ? "no " : "";
    return heard;
  };
  struct Page { const char *entry, *first, *back; };
  const auto visit = [&](std::initializer_list<Page> pages) {
    calls.clear();
    SoundEngine::Record(&calls);
    for (const Page& page : pages) {
      // The keyboard, a tap and choosing the entry by hand; each must lead back to the entry and
      // sound once like no.
      const std::function<void()> ways[] = {
          [&] { Press(Key::Escape); }, [&] { Tap(page.back); },
          [&] { EventSystem::Select(World::FindByName(page.back)), Frames(2), Press(Key::Return); }};
      for (const auto& back : ways) {
        SCOPED_TRACE(std::string(page.entry) + " " + std::to_string(&back - ways));
        Tap(page.entry);
        Until([&] { return Selected() == page.first; }, 2);
        Frames(2);
        EXPECT_EQ(answers(), "yes ");
        back();
        Until([&] { return Selected() == page.entry; }, 1);
        EXPECT_EQ(answers(), "no ");
      }
    }
  };
  Begin("Kodama");
  BeginWithMenu(false);
  // For a question the first entry and the way back are both No.
  visit({{"Options", "Graphics", "Back"}, {"Extras", "Gallery", "Back"}, {"NewGame", "No", "No"}, {"Chapters", "Lighthouse", "Back"}});
  EventSystem::Select(World::FindByName("Continue"));
  Frames(40);
  Press(Key::Return);
  WaitForGame();
  OpenPause();
  visit({{"Options", "Graphics", "Back"}, {"Exit", "No", "No"}});
}

TEST_F(Menus, TheResolutionChangesOnlyWhenThePlayerChangesIt) {
  BeginWithMenu(true);
  Screen::g_DisplayWidth = 1920;
  Screen::g_DisplayHeight = 1080;
  // Two of these are larger than the display and one differs only in its rate, so two sizes remain
  // to be offered.
  Screen::g_Modes = {{4096, 2160, 60}, {1920, 1080, 60}, {1920, 1080, 50}, {2560, 1440, 60}, {1280, 720, 60}};
  Screen::SetResolution(1873, 1012, false);   // pulled by hand
  Tap("Options");
  Until([] { return Selected() == "Graphics"; });
  Tap("Graphics");
  Tap("Resolution");
  // Right leads to smaller sizes and left to larger ones, and both stop at the end. The size
  // pulled by hand keeps its place between the two others.
  struct { Key key; const char* text; } steps[] = {
      {Key::None, "1873 x 1012"},     {Key::RightArrow, "1280 x 720"}, {Key::RightArrow, "1280 x 720"},
      {Key::LeftArrow, "1873 x 1012"}, {Key::LeftArrow, "1920 x 1080"}, {Key::LeftArrow, "1920 x 1080"}};   // no more fits
  for (const auto& step : steps) {
    if (step.key != Key::None) Press(step.key);
    EXPECT_EQ(ResolutionsMenu::GetResolutionText(), step.text);
  }
  EXPECT_EQ(Screen::Size(), Vector2(1920, 1080));
  Screen::g_Width = 1000;
  // The window no longer has the chosen size, so the real one is added in brackets.
  EXPECT_EQ(ResolutionsMenu::GetResolutionText(), "1920 x 1080 (1000 x 1080)");
  Screen::SetResolution(1280, 720, false);
}

TEST_F(Menus, AChapterAsksBeforeItEndsAGameThatHasGoneOn) {
  const auto choose = [&](const char* card) {
    OpenPause();
    Tap("Chapters");
    Until([] { return World::FindByName("Cards"); }, 1);
    Tap(card);
  };
  Begin("Forest");
  WaitForGame("Play");
  choose("Desert");                  // has won less
  // She stands further on than the desert card, so the choice would cost her something and is
  // asked about.
  EXPECT_EQ(Selected(), "No");
  Press(Key::Return);
  EXPECT_EQ(Selected(), "Desert");
  Tap("Sky");                        // has won more, and a card leads back to where she stands
  WaitForGame();
  EXPECT_GT(MainManager::MainCharacter()->Position().x, 900);

  // A drag leads her on beyond the place the Sky card goes back to.
  Play("0 0 down 200 200\n1 0 move 260 200\n100 0 up 260 200\n", 2.5f);
  choose("Sky");                     // her way since then, though nothing has saved it
  EXPECT_EQ(Selected(), "No");
  Press(Key::Escape);
  Press(Key::Escape);
  MainManager::SaveGameManager()->SaveGameProgression();
  Until([] { return !MainManager::SaveGameManager()->IsProcessingRequest(); });
  // The same question from the main menu, where the way she has gone is known from the saved file
  // alone.
  BeginWithMenu(false);
  Press(Key::RightArrow);
  Press(Key::Return);
  Press(Key::Return);
  EXPECT_EQ(Selected(), "No");
  Tap("Yes");
  WaitForGame();
  // Yes leads to the beginning of the chapter and not to where she had walked.
  EXPECT_NEAR(MainManager::MainCharacter()->Position().x, 957, 10);

  choose("Desert");
  Tap("Yes", 1);
  WaitForGame();
  choose("Lighthouse");
  EXPECT_EQ(Selected(), "No");
  Press(Key::Escape);
  // No goes back to the card that asked, not to the one chosen before.
  EXPECT_EQ(Selected(), "Lighthouse");   // though the last answer was another
}

TEST_F(Menus, AQuestionIsAnsweredByNoArrowThatWasHeldBefore) {
  Begin("Sky");
  WaitForGame("Play");
  MainManager::SaveGameManager()->SaveGameProgression();
  OpenPause();
  Tap("Chapters");
  Until([] { return Selected() == "Sky"; }, 1);
  // Held from before the question opens and for a second after it: neither the press nor its
  // repeats may move the choice to Yes.
  Input::SetKey(Key::LeftArrow, true);
  Frames(3);
  Press(Key::Return);
  Frames(fps);
  EXPECT_EQ(Selected(), "No");
  Input::SetKey(Key::LeftArrow, false);
  Frames(1);
  // Once let go, the same arrow works as usual.
  Press(Key::LeftArrow);
  EXPECT_EQ(Selected(), "Yes");
}

// At spots all over each page, whatever the taps open there.
TEST_F(Menus, WhoTapsOneSpotAgainAndAgainEndsNoGame) {
  fps = 30;
  LocalAccount::StandIn();
  LocalGameService::StandIn();
  Begin("Kodama");
  WaitForGame("Play");
  // Brings back the same page whatever the last taps did: an open pause is closed first, and a
  // game that was entered from the main menu is left again.
  const auto open = [&](bool isPause, const char* page) {
    if (isPause) {
      if (Utils::IsPauseMenuActive) MainManager::ForceHidePauseMenu();
      Until([] { return IsPlaying(); });
      OpenPause();
    } else {
      if (!World::Find<MainMenu>()) BeginWithMenu(false);
      World::Find<MainMenu>()->ShowFirstPage();
    }
    Frames(10);
    if (*page) Tap(page);
    Frames(20);
  };
  const struct { bool isPause; const char* name; } pages[] = {
      {true, ""},          {true, "Chapters"}, {true, "Options"},  {false, ""},
      {false, "Chapters"}, {false, "Options"}, {false, "Account"}, {false, "Extras"}};
  for (const auto& page : pages) {
    open(page.isPause, page.name);
    // Places are kept rather than buttons, because the taps that follow may destroy the buttons.
    std::vector<Vector2> spots;
    for (const PollingButton* button : World::FindAll<PollingButton>()) {
      const auto corners = button->GetComponent<RectTransform>()->WorldCorners();
      // Points near two corners, near one edge and inside, as parts of the width and height, so
      // buttons of a following page that lie only partly under them are hit too.
      for (const Vector2 part : {Vector2(0.03f, 0.05f), {0.3f, 0.5f}, {0.5f, 0.95f}, {0.7f, 0.5f}, {0.97f, 0.95f}})
        spots.push_back({Lerp(corners[0].x, corners[2].x, part.x), Lerp(corners[0].y, corners[2].y, part.y)});
    }
    for (const Vector2 spot : spots)
      for (int pause : {7, 25}) {
        // Opened anew for each spot and pause, so one round cannot spoil the next. At 30 frames a
        // second the pauses are about 0.23 and 0.83 seconds, a hasty and a slow finger.
        open(page.isPause, page.name);
        for (int i = 0; i < 3; ++i) TapAt(spot), Frames(pause);
        const SaveGameManager& saves = *MainManager::SaveGameManager();
        // Three taps on one spot must not load a chapter, clear or lose the saved game, or leave a
        // running one.
        ASSERT_FALSE(MainManager::ChapterManager()->IsLoadingChapter() || saves.IsClearing() || !saves.HasValidProgress() ||
                     (page.isPause && MainManager::IsLeavingGame()))
            << page.name << " " << spot.x << ", " << spot.y;
      }
  }
  World::Reset();
  VornLibrary.Withdraw();
  TollaLibrary.Withdraw();
}

TEST_F(Menus, ThePlanetTurnsTheShortWay) {
  BeginWithMenu(true);
  auto& planet = *World::Find<MenuSelectionPlanet>();
  auto angle = [&] { return planet.Object().LocalRotation().AngleZ(); };
  // Stops after 100 frames, so a planet that never comes to rest fails the test and does not hang
  // it.
  auto seconds = [&] {
    int frames = 0;
    while (planet.IsPlanetMoving() && frames < 100) Frames(1), ++frames;
    return static_cast<float>(frames) / static_cast<float>(fps);
  };
  // The way point is the middle of the shorter way: from 0 to 270 it is 315, since the planet
  // turns back by 90 and not on by 270.
  struct { float from, to, wayPoint; } cases[] = {{350, 10, 0}, {10, 350, 0}, {90, 180, 135}, {0, 270, 315}};
  for (auto& c : cases) {
    planet.SetSelectionPlanetRotationImmediate(c.from);
    planet.SetSelectionPlanetTargetRotation(c.to);
    Frames(12);
    // Twelve frames are 0.24 of the 0.5 seconds, so about half the way is done. The remainder
    // brings the difference between -180 and 180, so 359 and 0 are one degree apart.
    EXPECT_LT(std::abs(std::remainder(angle() - c.wayPoint, 360)), 20) << c.from << " to " << c.to;
    // The twelve frames above belong to the turn. It takes half a second for 20 degrees as well as
    // for 90.
    EXPECT_NEAR(seconds() + 12.0f / 50, 0.5f, 0.05f);
    EXPECT_LT(std::abs(std::remainder(angle() - c.to, 360)), 0.1f);
  }
  planet.SetSelectionPlanetRotationImmediate(0);
  planet.SetSelectionPlanetTargetRotation(90);
  planet.SetSelectionPlanetTargetRotation(45);   // on its way already: no longer than the way is
  // 45 degrees are half of the 90 it had set out for, and so take half the time.
  EXPECT_NEAR(seconds(), 0.25f, 0.05f);
}
