// The developers' tools, in scenes that ask for them.

#include <gmock/gmock.h>

#include "../character/GirlTest.h"
#include "DataFolder.h"
#include "core/assets/AssetQueue.h"
#include "debug/DebugDisplays.h"
#include "debug/DebugGraphics.h"
#include "debug/DebugOptions.h"
#include "debug/GymBoids.h"
#include "debug/GymBundles.h"
#include "debug/MorvDebugMobileMenu.h"
#include "debug/QuickTeleport.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Graphics.h"
#include "presentation/camera/CameraController.h"
#include "world/fireflies/FirefliesController.h"

using namespace Talvo;

namespace {

// Components as a level lists them. Leaving out DebugOptions gives a scene as players have it, in
// which the debug tools are absent.
constexpr const char* Tools = R"({"MainManager": {}, "DebugOptions": {}})";

struct GymTest : GirlTest {
  // The key is down for one frame and up for the next. Without the second frame, pressing the same
  // key twice in a row could look like one long press.
  void Press(Key key) {
    Input::SetKey(key, true);
    Frame();
    Input::SetKey(key, false);
    Frame();
  }
};

struct PictureTest : testing::Test {
  // The background is black, so a bright pixel must come from something drawn over it.
  static constexpr const char* View = R"({"name": "View", "tag": "MainCamera", "position": [0, 0, -10],
      "Camera": {"orthographic": true, "backgroundColor": [0, 0, 0]}, "DebugGraphics": {}})";
  // Looks at the lowest byte of a pixel alone, which is enough because the shapes are white and
  // have all channels full.
  static int BrightPixels() {
    const std::shared_ptr<Texture> picture = Graphics::Capture();
    return static_cast<int>(std::ranges::count_if(picture->Pixels(), [](std::uint32_t p) { return (p & 0xff) > 100; }));
  }
};

}  // namespace

// --- switches ----------------------------------------------------------------------------------------------------

TEST(DebugOptions, AnEntryStaysUntilAllWhoAddedItHaveRemovedIt) {
  struct Weather : DynamicDebugEntry {};
  struct Storm : Weather {};
  DynamicDebugOptions options;
  EXPECT_TRUE(options.AddEntry<Storm>());
  // The second add returns false as the entry exists, but still counts, so it takes two removals
  // to get rid of it. Removing what is no longer there also returns false.
  EXPECT_FALSE(options.AddEntry<Storm>());
  // Entries are found by their exact type: Storm derives from Weather, yet asking for Weather
  // gives nothing.
  EXPECT_EQ(options.GetEntry<Weather>(), nullptr);
  EXPECT_EQ(options.GetEntry<Storm>()->RefCount, 2);
  EXPECT_FALSE(options.RemoveEntry<Storm>());
  EXPECT_TRUE(options.RemoveEntry<Storm>());
  EXPECT_FALSE(options.RemoveEntry<Storm>());
}

// --- drawing -----------------------------------------------------------------------------------------------------

TEST_F(PictureTest, WhatIsQueuedForNoTimeIsSeenInOneFrame) {
  LoadLevel("[" + std::string(Tools) + "," + View + "]");
  World::Frame(0.02f);
  const std::pair<const char*, void (*)()> shapes[] = {
      {"line", [] { DebugGraphics::DrawLine({-3, 0}, {3, 1}, Color::White); }},
      {"dots", [] { DebugGraphics::DrawDottedLine({-3, 0}, {3, 1}, Color::White, 0.5f); }},
      {"line on the glass", [] { DebugGraphics::DrawLine2D({0.1f, 0.1f}, {0.9f, 0.1f}, Color::White); }},
      {"circle", [] { DebugGraphics::DrawCircle({0, 0}, 2, Color::White); }},
      {"rectangle", [] { DebugGraphics::DrawQuad({0, 0}, 2, 1, Color::White); }},
      {"words", [] { DebugGraphics::DrawText("Lighthouse", {0.5f, 0.5f}, Color::White, 40); }}};
  for (auto [name, draw] : shapes) {
    // Also proves that the previous shape was dropped by the single frame at the end of the loop.
    EXPECT_EQ(BrightPixels(), 0) << name;
    draw();
    // No frame runs between drawing and the picture, so a shape queued for no time has to be
    // visible right away.
    EXPECT_GT(BrightPixels(), 100) << name;
    World::Frame(0.02f);
  }
  // Lasts 0.03 s with steps of 0.02 s: after the first, 0.01 s is left and it is still seen; the
  // second uses that up.
  DebugGraphics::DrawQuad({0, 0}, 2, 1, Color::White, 0.03f);
  World::Frame(0.02f);
  EXPECT_GT(BrightPixels(), 0);
  World::Frame(0.02f);
  // A circle without a radius must leave nothing, so one empty picture covers both this and the
  // expired rectangle.
  DebugGraphics::DrawCircle({0, 0}, 0, Color::White);
  EXPECT_EQ(BrightPixels(), 0);
}

TEST_F(PictureTest, PlayersNeverSeeIt) {
  LoadLevel("[" + std::string(R"({"MainManager": {}})") + "," + View + R"(, {"DrawGridLines": {"gridColor": [1, 1, 1]}}])");
  World::Frame(0.02f);
  // Asked to stay for 10 s, so an empty picture cannot be put down to its time having run out. The
  // call is made although no DebugGraphics is left in the scene.
  DebugGraphics::DrawQuad({0, 0}, 2, 1, Color::White, 10);
  EXPECT_EQ(BrightPixels(), 0);
  EXPECT_EQ(World::Count<DebugGraphics>(), 0);
}

TEST(DebugDisplays, CountFramesAndKeepTheLatestValues) {
  LoadLevel("[" + std::string(Tools) + R"(, {"name": "FPS", "FPSCounter": {}}])");
  const auto& counter = *World::FindByName("FPS")->GetComponent<FPSCounter>();
  for (auto [fps, color] : {std::pair(60, Color(0, 1, 0)), {50, {1, 1, 0}}, {20, {1, 0, 0}}}) {
    // Two seconds at each rate, so that the frames of the rate before no longer weigh on the
    // number shown.
    for (int i = 0; i < 2 * fps; ++i) World::Frame(1 / static_cast<float>(fps));
    EXPECT_EQ(counter.Text(), std::to_string(fps));
    EXPECT_EQ(counter.TextColor(), color) << fps;
  }
  DebugLineGraph graph;
  for (int i = 0; i < 300; ++i) graph.UpdateValue(static_cast<float>(i));
  EXPECT_EQ(graph.Values().size(), 200u);
  // Of the values 0 to 299 the latest 200 are kept, so the first 100 are dropped and the oldest
  // left is 100.
  EXPECT_EQ(graph.Values().front(), 100);
}

// --- the menu of the phone ---------------------------------------------------------------------------------------

TEST(MorvDebugMobileMenu, OpensOnceForBothLowerCornersAndTunesTheTouch) {
  LoadLevel(R"([{"MainManager": {}}])");
  SceneObject& tools = World::Instantiate(World::LoadTemplate("templates/debug/Tools.json"));
  const SceneObject& panel = *tools.Child("Menu");
  const Vector2 left(10, 10), right(1270, 10);
  std::string isOpen;
  // Adds one digit per step, 1 for open, so the whole course can be compared as a single string.
  // Traced: nothing 0, left 0, both 1, right lifted 1, right again 1, both lifted 1, both again 0.
  // The menu switches when both corners are held, and once more only after every finger has been
  // lifted.
  auto frames = [&] {
    for (int i = 0; i < 3; ++i) World::Frame(0.02f);
    isOpen += panel.ActiveSelf() ? '1' : '0';
  };
  frames();
  Input::TouchDown(1, left), frames();
  Input::TouchDown(2, right), frames();
  Input::TouchUp(2, right), frames();
  Input::TouchDown(2, right), frames();      // one finger never left
  Input::TouchUp(1, left), Input::TouchUp(2, right), frames();
  Input::TouchDown(1, left), Input::TouchDown(2, right), frames();
  EXPECT_EQ(isOpen, "0011110");
  // Two fingers are still down after the last step and must not reach into what follows.
  Input::Reset();

  float& duration = CustomInputManager::GAMEPLAY_SWIPE_DURATION_THRESHOLD;
  // The threshold is static and shared with other tests, so its old value is kept and put back
  // below.
  const float before = std::exchange(duration, 0.02f);
  tools.Call("SwipeDurationLessDown");
  // The step is 0.05, as the next press shows; 0.02 less that would be negative, so it stops at 0.
  EXPECT_EQ(duration, 0);
  tools.Call("SwipeDurationMoreDown");
  EXPECT_EQ(tools.FindInHierarchy("duration")->GetComponent<Text>()->text, "0.05");
  duration = before;

  using Menu = MorvDebugMobileMenu;
  // Two characters per tap, one for the press and one for the release. The first tap gives P-
  // because its release is held back, which leaves the ghost on; the second gives PR and lets go.
  std::string ghost;
  for (int i = 0; i < 2; ++i) {               // on, then off again
    tools.Call("GhostDown");
    ghost += Menu::IsGhostJustPressed() ? 'P' : '-';
    World::Frame(0.02f);
    tools.Call("GhostUp");
    ghost += Menu::IsGhostJustReleased() ? 'R' : '-';
  }
  EXPECT_EQ(ghost, "P-PR");
}

// --- travelling --------------------------------------------------------------------------------------------------

TEST_F(GymTest, KeysTakeHerToMarkersWithWhatSheHasThere) {
  // The unlocks are the inside of a JSON object; an empty text leaves the marker with its
  // defaults, which open dive and red.
  auto marker = [](const char* index, const char* x, const char* unlocks) {
    return R"({"name": "Marker", "position": [)" + std::string(x) + R"(, 2], "QuickTeleportTarget": {"index": )" + index +
           R"(}, "TeleportUnlocks": {)" + unlocks + "}}";
  };
  Start(Line({{-50, 0}, {50, 0}}) + R"(, {"QuickTeleport": {}}, )" + marker("1", "20", "") + "," +
        marker("0", "-20", R"("unlockDive": false, "unlockRed": false, "numberOfFireflies": 0)"));
  const PlayerProgressionManager& progression = *MainManager::PlayerProgression();
  // She begins as if at index 0: 'o' has nowhere lower to go, and a digit without a marker does
  // nothing. 'p' leads to index 1 at 20 and then stays there instead of wrapping round. 'o'
  // returns to index 0 at -20, whose marker takes the powers away again, and the keypad jumps
  // straight to a number.
  const struct {
    Key key;
    float x;
    bool dive;
  } steps[] = {{LetterKey('o'), 0, false}, {Key::Keypad9, 0, false},  {LetterKey('p'), 20, true},
               {LetterKey('p'), 20, true}, {LetterKey('o'), -20, false}, {Key::Keypad1, 20, true}};
  for (int i = 0; const auto& step : steps) {
    Press(step.key);
    EXPECT_NEAR(girl->Position().x, step.x, 0.1f) << i;
    EXPECT_EQ(progression.IsPowerUnlocked(CharacterPower::Dive), step.dive) << i;
    EXPECT_EQ(progression.IsColorUnlocked(ColorManager::ColorType::Red), step.dive) << i++;
  }
  EXPECT_FALSE(progression.IsColorUnlocked(ColorManager::ColorType::Black));
}

// --- scenes to try things in -------------------------------------------------------------------------------------

TEST_F(GymTest, MaterialsGoRoundAndTheHighestDigitSetsTheCamera) {
  Start(Line({{-50, 0}, {50, 0}}) + R"(, {"name": "Spawn", "id": "spawn", "position": [5, 1]}, {"name": "Gym",
      "Gym_Audio_Switcher": {"Materials": ["Sand", "Rock", "Ice"], "SpawnPoint": "#spawn"}},
      {"name": "Camera", "tag": "MainCamera", "Camera": {}, "CameraController": {}}, {"Gym_OblenKeyboardDebugZoom": {}})");
  const auto& gym = *World::FindByName("Gym")->GetComponent<Gym_Audio_Switcher>();
  EXPECT_NEAR(girl->Position().x, 5, 0.1f);
  // With three materials, beginning at 0: one back wraps round to 2, one forward returns to 0, the
  // next gives 1.
  for (auto [key, material] : {std::pair('o', 2), {'p', 0}, {'p', 1}}) {
    Press(LetterKey(key));
    EXPECT_EQ(gym.CurrentMaterial(), material);
  }
  CameraController& camera = *MainManager::MainCamera();
  // With the controller off, the z checked below cannot come from its following her.
  camera.SetEnabled(false);
  // Both digits are held in the same frame, so the tool has to choose between them.
  for (char digit : {'2', '5'}) Input::SetKey(LetterKey(digit), true);
  Frame();
  EXPECT_EQ(camera.Position().z, -22.5f);
}

// Serves as the prefab for the swarms. It is in the scene itself, so it is kept at a height of 50,
// away from the boids made from it.
constexpr const char* Moth = R"({"name": "Moth", "id": "moth", "position": [0, 50], "ButterflyBoid": {}, "children": [{"SpriteRenderer": {}}]})";

TEST(GymBoids, FillTheirBoxInRows) {
  LoadLevel("[" + std::string(Tools) + "," + Moth + R"(, {"name": "Gym", "BoxCollider": {"m_Size": [2, 1]},
      "TestBoids": {"BoidsPrefab": "#moth", "Delay": 0.1}}])");
  // 20 s, about twice what 98 boids need if they come one per Delay of 0.1 s.
  for (int i = 0; i < 1000; ++i) World::Frame(0.02f);
  const BoidFormation& boids = World::FindByName("Gym")->GetComponent<TestBoids>()->Boids();
  ASSERT_EQ(boids.Count(), 98);   // 14 columns
  // Begins as a single point at the first boid, so that the origin is not counted unless a boid is
  // there.
  Bounds all{Vector2(boids.At(0)->Position()), Vector2(boids.At(0)->Position())};
  for (int i = 0; i < 98; ++i) all.Add(Vector2(boids.At(i)->Position()));
  // The 98 boids are 14 columns by 7 rows. Between the middles of the outermost cells the box of 2
  // by 1 is one cell shorter each way: about 1.86 by 0.86.
  EXPECT_NEAR(all.Size().x, 2 - 2 / 14.0f, 0.5f);
  EXPECT_NEAR(all.Size().y, 1 - 1 / 7.0f, 0.5f);
}

TEST(GymBoids, TheBirdTakesShapeWhereItsButterfliesArrive) {
  // The path has itself as its one target, so a butterfly that comes within 1 unit has finished
  // and is switched off. The same object therefore serves as both path and destination in the
  // scene below.
  const auto path = [](const char* id, const char* x) {
    return R"({"name": "Path", "id": ")" + std::string(id) + R"(", "position": [)" + x + R"(, 0],
        "BoidTarget": {"m_ReachDistance": 1}, "BoidPath": {"m_Targets": ["#)" + id + R"("], "m_DeactivateBoidOnFinish": true}})";
  };
  LoadLevel("[" + std::string(Tools) + "," + Moth + "," + path("left", "-5") + "," + path("right", "5") + R"(,
      {"name": "Gym", "id": "gym", "Gym_BirdBossAppearTest": {"NumBoids": 8, "BoidPrefab": "#moth", "BirdTarget1": "#left", "BirdTarget2": "#right",
        "MainMovingPath1": "#left", "MainMovingPath2": "#right", "NumFinshedBoidsToPlayAppear": 4, "DisappearPositions": ["#gym"]},
       "children": [{"name": "Bird", "SpriteRenderer": {}, "Animator": {}}]}])");
  // The rows give nothing but names, as the states just have to exist for the gym to play them.
  const AnimatorController::Row states[] = {{"BirdBoss_Invisible"}, {"BirdBoss_Fly_Idle"}, {"BirdBoss_Fly_Appear"},
                                            {"BirdBoss_Fly_Disappear"}};
  World::FindByName("Bird")->GetComponent<Animator>()->SetController(AnimatorController::FromTable(states));
  using State = Gym_BirdBossAppearTest::State;
  SceneObject& gym = *World::FindByName("Gym");
  const auto& bird = *gym.GetComponent<Gym_BirdBossAppearTest>();
  // Runs until the state is reached or 2000 frames, 40 s, have gone by; the last comparison tells
  // the two apart. It returns at once if the state is already the current one.
  auto reaches = [&](State state) {
    for (int i = 0; i < 2000 && bird.CurrentState() != state; ++i) World::Frame(0.02f);
    return bird.CurrentState() == state;
  };
  ASSERT_TRUE(reaches(State::Idle));
  // The bird takes its two places in turn, the left one first.
  for (float x : {-5.0f, 5.0f}) {
    Input::SetKey(LetterKey('n'), true);
    ASSERT_TRUE(reaches(State::Disappearing));
    // Let go as soon as the key has worked, so that the next round begins with a new press.
    Input::SetKey(LetterKey('n'), false);
    ASSERT_TRUE(reaches(State::Invisible));
    // Checked while the bird is invisible: it changes place unseen, before it takes shape again.
    EXPECT_EQ(gym.Position().x, x);
    ASSERT_TRUE(reaches(State::Idle));
  }
}

TEST_F(DataFolderTest, BundlesAreLoadedAndSayWhatTheyLack) {
  namespace fs = std::filesystem;
  // The test writes the bundle to the path the loader will look under, so the name has to go
  // through the same remapping. The folders come first, since opening a file does not create them.
  const fs::path bundle = AssetQueue::RemapVariantName("res://ab_playground");
  fs::create_directories(bundle.parent_path());
  // The stream is a temporary and closes at the end of the statement, so the file is complete
  // before the scene is loaded.
  std::ofstream(bundle) << R"({"ab_playground": "playground.json", "PlaygroundAtlas": "playground.json"})";
  Files::Write(Scenes::DataFolder() + "/white.png", Texture::FromColor(Color::White)->ToPng());
  // Both names in the bundle lead to this sheet, which cuts the one sprite out of the white
  // picture.
  std::ofstream(Scenes::DataFolder() + "/playground.json") << R"({"texture": "white.png", "sprites": {"AssetTest": {"rect": [0, 0, 1, 1]}}})";
  WriteScene("Gym", R"([{"name": "Gym", "SpriteRenderer": {}, "LoadBundle": {}}])");
  Scenes::Load("Gym");
  // The log is checked for being empty first, because back() may not be called on an empty one.
  EXPECT_TRUE(FramesUntil([&] { return !log.empty() && log.back() == "LoadBundle - End - 1"; }));
  EXPECT_THAT(log, testing::Contains(testing::StartsWith("PlaygroundAtlas from bundle ab_playground was loaded")));
  SceneObject& gym = *World::FindByName("Gym");
  // An unknown bundle has to end in a message; the proper request after it shows that the
  // component still works.
  gym.Call("LoadAsset", std::string("nothing"));
  EXPECT_EQ(log.back(), "TextureBundle == null");
  gym.Call("LoadAsset", std::string("ab_playground"));
  EXPECT_EQ(log.back(), "Operation completed with SUCCESS");
  EXPECT_TRUE(gym.GetComponent<SpriteRenderer>()->sprite);
}
