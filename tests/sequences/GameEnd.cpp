// Whichever way a game is left, nothing of it reaches the menu or the next one.

#include "audio/MusicManager.h"
#include "character/contexts/CharacterContextSettings.h"
#include "core/GameTest.h"
#include "input/Pad.h"
#include "platform/animation/Graph.h"
#include "platform/system/Clock.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/GUICamera.h"
#include "ui/menus/PauseMenu.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"
#include "world/weather/EnvironmentManager.h"

using namespace Talvo;

namespace {

// Goes back and forth between menu and game by way of two graphs, "BootFSM" and "MainMenu FSM",
// whose state names tell how far things have come. Look puts what could leak from one game to the
// next into a text, and TouchEverything disturbs it, so that equal texts before and after show
// that it was put right again.
struct GameEnd : GameTest {
  static Graph& Boot() { return *World::FindByName("BootFSM")->GetComponent<Graph>(); }
  static SaveGameManager& Saves() { return *MainManager::SaveGameManager(); }
  // Runs frame by frame until the condition holds, which is also asked before the first frame, or
  // until the time is up. A failed ASSERT only returns from this function, which is why the tests
  // wrap calls that lead here in ASSERT_NO_FATAL_FAILURE.
  template <class F>
  void Until(const char* what, F&& isSo, int seconds = 30) {
    for (int i = 0; i < seconds * fps && !isSo(); ++i) Frames(1);
    ASSERT_TRUE(isSo()) << what;
  }
  void WaitForMenu() {
    // Both graphs have to be at rest: the menu ready for a choice and the boot graph in "Clear".
    // The menu object may not exist yet, hence the test for null.
    Until("the menu", [] {
      SceneObject* menu = World::FindByName("MainMenu FSM");
      return menu && menu->GetComponent<Graph>()->ActiveStateName() == "Choose" && Boot().ActiveStateName() == "Clear";
    });
    Frames(fps);
  }
  void Choose(const char* event) {   // in the menu
    World::FindByName("MainMenu FSM")->GetComponent<Graph>()->SendEvent(event);
    // Once this holds, a later WaitForMenu cannot be content with the menu that was just left.
    Until("it begins", [] { return Boot().ActiveStateName() != "Clear"; }, 1);
  }
  void GoOn() {
    Choose("CONTINUE");
    Until("the game", [] { return IsPlaying() && Boot().ActiveStateName() == "Uncover"; });
  }

  // What outlives the levels.
  static std::string Look() {
    // All goes into one text, so a single comparison covers it and a failure shows which entry
    // differs.
    Json seen = Json::Object();
    const auto& glass = *MainManager::GUICamera();
    const auto& picture = *MainManager::PostFX();
    seen.Set("time", Clock::TimeScale());
    seen.Set("rain", MainManager::EnvironmentManager()->IsRaining());
    seen.Set("roof", MainManager::EnvironmentManager()->IsIndoor());
    seen.Set("film", glass.IsPlayingVideo());
    seen.Set("lesson", MainManager::GUIButtonPopupHandler()->IsShowingTutorial());
    seen.Set("bars", picture.IsCinematicModeEnabled());
    seen.Set("covered", picture.PassMaterial().GetVector(PropertyId("_SolidColor")).w);
    seen.Set("shakes", MainManager::MainCamera()->IsCameraShakeStarted());
    seen.Set("vibrates", MainManager::InputManager()->IsPlayingRumble());
    seen.Set("listens", MainManager::InputManager()->IsGameplayInputEnabled);
    seen.Set("chapter", MainManager::ChapterManager()->GetLoadingChapterName());
    seen.Set("music", MainManager::MusicManager()->GetComponent<Graph>()->ActiveStateName());
    const CharacterContextSettings* her = MainManager::MainCharacter()->ContextSettings();
    // Her settings are written out as a whole by their type, so a changed value such as the wind's
    // MoveForwardDuration shows up without being named here.
    her->Type().Write(her, seen.Set("her", {}));
    return seen.Dump();
  }
  // As a story does, in the midst of which she is taken away.
  void TouchEverything() {
    // These calls change entries that Look reports. Time scale, input and chapter are left alone.
    auto& weather = *MainManager::EnvironmentManager();
    weather.StartRaining(true);
    weather.SetIndoor(true);
    MainManager::GUICamera()->PlayVideo(VideoClipResolver::ClipID::Intro, true);
    MainManager::GUIButtonPopupHandler()->ShowTutorial(PopupType::Black, PopupId::Glide);
    MainManager::PostFX()->FadeToColor(Color::Black, 0);
    MainManager::PostFX()->SetCinematicMode(true, 0, false);
    MainManager::MainCamera()->StartCameraShake(1000, 1);
    MainManager::InputManager()->StartRumble(5, 0, RumblePriority::High);
    MainManager::MusicManager()->SetMusicState(MusicManager::MusicState::Cave_Loop01);
    girl->ContextSettings()->Agility.GroundWind.MoveForwardDuration = 0.1f;
    // Without a parent the object becomes a root of its own and no longer goes with its level. The
    // count of roots after each way would give it away.
    Level("Forest")->Child("Start")->SetParent(nullptr);
    Frames(5);
  }
};

}  // namespace

TEST_F(GameEnd, LeavesNothingBehind) {
  InputPlayer::Get().Connect(std::make_shared<Pad>());
  Begin("Hollow");
  // The same two seconds pass after each GoOn below, so both texts are taken at a like moment.
  Frames(2 * fps);
  const std::string game = Look();
  Boot().SendEvent("FADE TO MAIN MENU");
  ASSERT_NO_FATAL_FAILURE(WaitForMenu());
  // A first, undisturbed round through game and menu gives the texts and the count that each way
  // is measured against.
  const std::string menu = Look();
  const std::size_t objects = Scenes::Active()->Roots().size();

  const struct {
    const char* name;
    std::function<void()> leave;
  } ways[] = {
      {"sent away, by a story that lets nobody pause", [] {
         // Nothing here allows the pause menu again, yet the next way opens it: the game that
         // begins in between has to allow it.
         MainManager::SetPauseMenuEnabled(false);
         MorvOstrelManager::BackToMainMenu();
       }},
      {"from the pause menu", [&] {
         // TouchEverything has put up the bars. They get a second to go before Escape is pressed.
         MainManager::PostFX()->ResetCinematicMode();
         Frames(fps);
         // The key is down for exactly one frame.
         Input::SetKey(Key::Escape, true), Frames(1), Input::SetKey(Key::Escape, false);
         EXPECT_TRUE(PauseMenu::IsActive());
         World::Find<PauseMenu>()->Quit();
       }},
      {"while the window has no focus", [&] {
         // The request and a whole second of frames fall into the time without focus. It returns
         // before the menu is waited for.
         World::SetFocus(false);
         MorvOstrelManager::BackToMainMenu();
         Frames(fps);
         World::SetFocus(true);
       }},
      {"twice", [&] {
         // The second request comes a second after the first, without waiting for the menu in
         // between.
         MorvOstrelManager::BackToMainMenu();
         Frames(fps);
         MorvOstrelManager::BackToMainMenu();
       }},
  };
  // The ways follow each other in one run, so the check after GoOn also shows whether the way
  // before left anything in the new game.
  for (const auto& way : ways) {
    SCOPED_TRACE(way.name);
    ASSERT_NO_FATAL_FAILURE(GoOn());
    Frames(2 * fps);
    EXPECT_EQ(Look(), game);
    TouchEverything();
    way.leave();
    ASSERT_NO_FATAL_FAILURE(WaitForMenu());
    EXPECT_EQ(Look(), menu);
    EXPECT_EQ(Scenes::Active()->Roots().size(), objects) << "what the level had detached";
  }
}

// What another device did last may be read at any moment.
TEST_F(GameEnd, TheChosenChapterBeginsWhateverIsReadMeanwhile) {
  // The state is the one in which the boot graph stands when the foreign memories are read. "NEW
  // GAME" is tried at two such moments.
  const struct { const char *choice, *chapter, *state; } cases[] = {
      {"CHAPTER SELECTED", "Desert", "Chapter"},
      {"NEW GAME", "Opening", "New game"},
      {"NEW GAME", "Opening", "The land"}};
  Begin("Lighthouse");
  for (const auto& c : cases) {
    SCOPED_TRACE(c.state);
    Boot().SendEvent("FADE TO MAIN MENU");
    ASSERT_NO_FATAL_FAILURE(WaitForMenu());
    if (c.chapter == std::string("Desert")) MainManager::ChapterManager()->SelectChapter(c.chapter);
    Choose(c.choice);
    Until(c.state, [&] { return Boot().ActiveStateName() == c.state; });
    Json memories = Json::Parse(R"({"LastChapterSelected": "Tower"})");
    // The section names "Tower", which none of the cases has chosen. It arrives after the choice,
    // and the choice has to win.
    MainManager::PlayerProgression()->DeserializeSection(SectionType::Persistent, memories);
    Until("the game", [] {
      // "The land" is left by this event. The condition is asked before each frame, so it also
      // drives the graph on.
      if (Boot().ActiveStateName() == "The land") Boot().SendEvent("DONE");
      return IsPlaying() && Boot().ActiveStateName() == "Uncover";
    });
    EXPECT_EQ(MainManager::ChapterManager()->GetBeginning(), c.chapter);
    EXPECT_EQ(MainManager::ChapterManager()->GetLastSelectedChapter(), c.chapter);
  }
}

// She has a game in the cloud. On her second device it comes after she has chosen a new one.
TEST_F(GameEnd, AGameThatWasLeftDoesNotBeginWithinAnother) {
  using Progression = PlayerProgressionManager;
  const auto saved = [&] { Until("saved", [] { return !Saves().IsProcessingRequest(); }); };
  Begin("Bridge");
  MainManager::PlayerProgression()->UnlockPower(Progression::CharacterPower::Dive, false);
  for (int i = 0; i < 3; ++i) Saves().SaveGameProgression(), Saves().SavePersistentInfo(), saved();
  // Dive is unlocked in this game, and the new games below never unlock it, so it serves as the
  // mark of the game from the cloud.
  const std::string cloud = Saves().CloudText();

  // Six runs: both choices, each interrupted after 5 frames, 40 frames and 3 seconds, so that the
  // cloud data arrives at different stages of the beginning.
  for (const char* choice : {"NEW GAME", "CHAPTER SELECTED"})
    for (int frames : {5, 40, 3 * fps}) {
      SCOPED_TRACE(choice + (" after " + std::to_string(frames)));
      Begin("Lighthouse");
      Boot().SendEvent("FADE TO MAIN MENU");
      ASSERT_NO_FATAL_FAILURE(WaitForMenu());
      std::filesystem::remove_all(Files::PersistentFolder());   // nothing of hers is there yet
      // The files have just been deleted behind the manager's back, so it has to look again before
      // a choice is made.
      Saves().RefreshFileInfos();
      if (*choice == 'C') MainManager::ChapterManager()->SelectChapter("Lighthouse");
      Choose(choice);
      Frames(frames);
      Saves().UpdateWithCloudData(cloud);
      // Nobody sends an event here: the arriving data alone has to lead back to the menu, where
      // the game can now be continued.
      ASSERT_NO_FATAL_FAILURE(WaitForMenu());
      EXPECT_TRUE(World::FindByName("Continue"));
      ASSERT_NO_FATAL_FAILURE(GoOn());
      Frames(fps);
      saved();
      EXPECT_TRUE(MainManager::PlayerProgression()->IsPowerUnlocked(Progression::CharacterPower::Dive));
      // Checked in what was saved as well as in memory, after saved() has waited for any request
      // to end.
      EXPECT_TRUE(Saves().SavedSection(SectionType::Progress)->Find("UnlockDive")->ToBool());
    }
}
