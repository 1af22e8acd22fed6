// The scenes of the story: each plays, and whoever leaves one in the middle goes on from the last checkpoint, with
// nothing left in its hands.

#include "../core/GameTest.h"
#include "character/MainCharacterContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "platform/animation/Graph.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"
#include "save/progress/AchievementManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/fireflies/FirefliesController.h"

using namespace Talvo;

namespace {

// Each line begins with the frame in which it is played. The finger is never lifted, so it keeps
// pointing to the right for the whole scene.
const char* const Right = "0 0 down 200 200\n2 0 move 260 200\n";
// From frame 100, after about 3.3 seconds, the held finger also points down.
const char* const DownRight = "0 0 down 200 200\n2 0 move 260 200\n100 0 move 250 165\n";
const char* const Song = "0 1 down 950 300\n1 1 move 950 420\n100 1 up 950 420\n";

using Achievement = AchievementManager::AchivementType;

// One row for each scene, which the test below plays to its end and then leaves at many moments.
// An empty last means that no active teller is found at the end. Without a place she stays where
// the chapter begins.
struct Scene {
  const char *story, *last;          // the object with the graph, and the state that ends the scene
  const char *chapter, *level;
  std::optional<Vector2> place;
  const char* touches;               // at 30 frames a second
  float longest;                     // seconds until it has ended
  Achievement wins = Achievement::NONE;
};
// The test library finds this by its name and prints the story instead of raw bytes.
void PrintTo(const Scene& scene, std::ostream* out) { *out << scene.story; }

const Scene Scenes[] = {
    {"The girl falls", "", "Opening", "Lighthouse", {}, "", 15, Achievement::Z1_DENIAL},
    {"Heavy is won", "Given", "Desert", "Desert", Vector2(101, 3.1f), Right, 5, Achievement::Z2_ANGER},
    {"Lilac is won", "Given", "Islands", "Sky", Vector2(101.5f, 4.2f), Right, 5},
    {"She sees her companion", "Goes on", "Kodama", "Forest_Kodama", Vector2(14, 1.2f), Right, 8},
    {"She leaves her companion", "She goes on", "Kodama", "Forest_Kodama", Vector2(64, 5), Right, 8,
     Achievement::Z3_BARGAINING},
    {"It wakes", "Shows the way", "Desert", "Desert", Vector2(12.5f, 3.2f), "", 9},
    {"It holds her song", "It is gone", "Islands", "Sky", Vector2(105, 4.2f), Song, 8, Achievement::Z5_ACCEPTANCE},
    {"It comes after her", "The hunt", "Eel", "Cave_EelChase", {}, DownRight, 12},
    {"It is a turtle", "She goes on", "Eel", "Cave_EelChase", {}, DownRight, 24, Achievement::Z4_DEPRESSION},
    {"The bird comes", "The fight", "Bird", "AdditiveMainHub_FinalBoss", {}, Right, 9},
    {"Beaten", "The way is open", "Bird", "AdditiveMainHub_FinalBoss", Vector2(57.9f, 5), "", 16},
    {"The end", "", "Bird", "AdditiveMainHub_FinalBoss", Vector2(83, 17), Right, 60, Achievement::Z6_ENDGAME},
};

struct Story : GameTest, testing::WithParamInterface<Scene> {
  // Touches and moments are counted in frames, so the rate has to be the same in each run.
  void SetUp() override { fps = 30; }

  Graph* Teller() const {            // none while it is switched off
    SceneObject* object = World::FindByName(GetParam().story);
    // The graph may sit on a child of the named object.
    return object ? object->GetInChildren<Graph>() : nullptr;
  }
  std::string State() const { return Teller() ? Teller()->ActiveStateName() : ""; }

  void Start() {
    const Scene& scene = GetParam();
    Begin(scene.chapter);
    if (scene.place) Put(In(scene.level, *scene.place));
    // This compares pointers, not text: it holds because the row uses the constant Song itself. A
    // row with its own copy of the text would not get the power.
    if (scene.touches == Song) MainManager::PlayerProgression()->UnlockPower(CharacterPower::Sing, false);
    // She is put straight into the middle of a chapter, so what the scene needs from earlier, here
    // fireflies and below a companion that follows her, is given by hand.
    if (scene.story == std::string("It wakes")) girl->Fireflies()->SetNumFireflies(3, false);
    if (scene.story == std::string("She leaves her companion")) {
      KodamaManager::GetKodamaComponent()->SetCurrentSettings(KodamaAIComponent::DefaultFollowPlayerSettings);
      KodamaManager::GetKodamaObject()->SetPosition(girl->Position());
    }
    script = TouchScript::Parse(scene.touches, "touches");
    frame = 0;
  }
  void Step() {
    // Played before the frame, so that the frame already sees the touch.
    script.Play(static_cast<std::uint64_t>(frame++));
    Frames(1);
  }
  void ExpectNothingIsHeld() {
    EXPECT_TRUE(MainManager::InputManager()->IsGameplayInputEnabled);
    EXPECT_FALSE(girl->ContextFSM()->IsInContext(CharacterStates::Acting));
    // Any other priority means that the story no longer has the camera.
    EXPECT_NE(MainManager::MainCamera()->GetCurrentSettings()->Priority, StoryPriority);
  }

  static constexpr int StoryPriority = 5;   // of the camera in every scene
  TouchScript script;
  int frame = 0;
};
// Names of tests allow no spaces, so "It wakes" becomes "Itwakes".
INSTANTIATE_TEST_SUITE_P(Scenes, Story, testing::ValuesIn(Scenes), [](auto& info) {
  std::string name = info.param.story;
  std::erase(name, ' ');
  return name;
});

}  // namespace

TEST_P(Story, IsToldAndCanBeLeftAtAnyMoment) {
  // Once to its end; where its states begin are the moments to leave it in.
  ASSERT_NO_FATAL_FAILURE(Start());
  std::vector<int> moments;
  const int longest = RoundToInt(GetParam().longest * static_cast<float>(fps));
  // Runs for the full time even if the last state comes early, so the scene must also stay there.
  for (std::string last = State(); frame < longest;) {
    Step();
    // exchange stores the new state and hands back the old one. Each moment lies 5 frames after a
    // change, when the new state is already at work.
    if (std::string now = State(); now != std::exchange(last, now)) moments.push_back(frame + 5);
  }
  EXPECT_EQ(State(), GetParam().last);
  const Achievement wins = GetParam().wins;
  EXPECT_TRUE(wins == Achievement::NONE || MainManager::AchievementManager()->IsAchievementUnlocked(wins));
  // Two moments at least, so that both ways of leaving below are tried.
  ASSERT_GE(moments.size(), 2u);
  Frames(fps);
  ExpectNothingIsHeld();
  EXPECT_FALSE(MainManager::PostFX()->IsCinematicModeEnabled());

  bool quits = false;
  for (int moment : moments) {
    SCOPED_TRACE(moment);
    ASSERT_NO_FATAL_FAILURE(Start());
    while (frame < moment) Step();
    // The assignment is meant: it alternates, beginning with a return to the checkpoint, then the
    // loss of the teller's object, and so on.
    if (quits = !quits; quits) {
      // Read before Continue, which brings the teller back to an earlier state.
      const bool isOver = State() == "The land goes";   // the names are still to come
      ASSERT_NO_FATAL_FAILURE(Continue());
      EXPECT_TRUE(!isOver || MainManager::PlayerProgression()->HasCompletedMainGame());
      EXPECT_FALSE(MainManager::PostFX()->IsCinematicModeEnabled());
    } else {
      if (Graph* graph = Teller()) World::Destroy(graph->Object());   // its level goes
      Frames(2);
    }
    if (!girl->ContextFSM()->IsInContext(CharacterStates::SadGround)) ExpectNothingIsHeld();
    else if (quits) Frames(longest);   // the opening begins anew
    // Only a continued game is asked for this: what she had at the checkpoint must be hers again.
    EXPECT_TRUE(!quits || MainManager::PlayerProgression()->IsPowerUnlocked(CharacterPower::Agility));
  }
}
