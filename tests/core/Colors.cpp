// The colours on the way: the girl wins each one by reaching its light, and the world shows it.

#include "core/GameTest.h"
#include "platform/drawing/Graphics.h"
#include "platform/drawing/Renderer.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

using namespace Talvo;

namespace {

using ColorType = ColorManager::ColorType;
using ColorsTest = GameTest;

// How far the picture is from grey.
double Colorfulness() {
  // Adds up the gap between the strongest and the weakest of three channels and returns the mean
  // per pixel. Grey gives 0, and a pixel with 200, 150 and 120 gives 80. The highest byte is left
  // out.
  double sum = 0;
  auto picture = Graphics::Capture();
  for (std::uint32_t pixel : picture->Pixels()) {
    auto part = [pixel](int shift) { return static_cast<int>(pixel >> shift & 255); };
    sum += Max(Max(part(0), part(8)), part(16)) - Min(Min(part(0), part(8)), part(16));
  }
  return sum / static_cast<double>(picture->Pixels().size());
}

}  // namespace

TEST_F(ColorsTest, EachIsWonAtItsLightAndStaysInTheWorld) {
  struct Light {
    const char *chapter, *scene;
    Vector2 position;
    ColorType color;
  };
  // Chapter and scene can differ: the chapter is what Begin starts, and the scene is the one in
  // which the position is measured.
  for (const Light& light : {Light{"Bridge", "Bridge", {41.5f, 2}, ColorType::Red},
                             Light{"Mill", "Desert_Mill", {54.2f, 2.3f}, ColorType::Green},
                             Light{"Pinnacle", "Tower_Top", {53.3f, 8.3f}, ColorType::Blue},
                             Light{"Sky", "Sky_Entry", {32.6f, 51.3f}, ColorType::Yellow},
                             Light{"Islands", "Sky", {101, 4.4f}, ColorType::Lilac},
                             Light{"Bird", "AdditiveMainHub_FinalBoss", {77.5f, 17}, ColorType::Black}}) {
    SCOPED_TRACE(light.scene);
    Begin(light.chapter);
    const PlayerProgressionManager& progression = *MainManager::PlayerProgression();
    // Makes sure that the chapter does not bring the colour with it; otherwise reaching the light
    // would prove nothing.
    EXPECT_FALSE(progression.IsColorUnlocked(light.color));
    Put(In(light.scene, light.position));
    const double before = Colorfulness();
    // A finger goes down, is drawn 150 to the right two frames later and is held until 70, which
    // makes the girl walk into the light.
    Play("0 0 down 300 200\n2 0 move 450 200\n70 0 up 450 200", 2);
    EXPECT_TRUE(progression.IsColorUnlocked(light.color));
    EXPECT_TRUE(progression.IsLastColorUnlocked(light.color));
    // The world takes on the colour gradually, so the picture is compared only after this time.
    Frames(450);
    if (light.color == ColorType::Green) {
      EXPECT_GT(Colorfulness(), before * 1.1);
    }
  }
}

TEST_F(ColorsTest, TheLightFadesAsTheFlowersGrow) {
  Begin("Bridge");
  Put(In("Bridge", {41.5f, 2}));
  const PlayerProgressionManager& progression = *MainManager::PlayerProgression();
  SceneObject& gift = *World::FindByName("Red is won");
  auto light = [&] { return gift.FindInHierarchy("Glow")->GetComponent<SpriteRenderer>()->color.a; };
  auto height = [&] { return gift.FindInHierarchy("Flowers 5")->LocalScale().y; };
  // Taken before the colour is won, while the flowers still have their full height. It is the
  // measure for their growth at the end.
  const float grown = height();
  Input::TouchDown(0, {300, 200});
  Frames(2);
  Input::TouchMove(0, {450, 200});
  // Stops at the very frame in which the colour is won, or after three seconds. Waiting longer
  // would miss the start, where the light is still strong and the flowers are small.
  for (int i = 0; i < 3 * fps && !progression.IsColorUnlocked(ColorType::Red); ++i) Frames(1);
  Input::TouchUp(0, {450, 200});
  ASSERT_TRUE(progression.IsColorUnlocked(ColorType::Red));
  EXPECT_GT(light(), 0.5f);
  EXPECT_LT(height(), 0.1f);
  EXPECT_TRUE(gift.FindInHierarchy("Glow")->ActiveInHierarchy());
  Frames(3 * fps);
  EXPECT_LT(light(), 0.01f);
  EXPECT_NEAR(height(), grown, 0.01f);

  Continue();                              // both are as they were left
  // Looked up anew, because gift was taken from the world before Continue.
  EXPECT_FALSE(World::FindByName("Red is won")->FindInHierarchy("Glow")->ActiveInHierarchy());
}

TEST_F(ColorsTest, AChapterChosenInPlayLeavesNothingOfTheOldPlace) {
  Begin("Desert");
  MainManager::SaveGameManager()->ResetSection(SectionType::Progress);
  Frames(20);
  ChapterManager& chapters = *MainManager::ChapterManager();
  chapters.SelectChapter("Tower");
  chapters.StartLoadingSelectedChapter();
  // If the loading has not ended after 400 frames the loop simply gives up, and the scene states
  // below reveal it.
  for (int i = 0; i < 400 && chapters.IsLoadingChapter(); ++i) Frames(1);
  // Gives the scenes of the old place time to go after the new chapter has begun.
  Frames(60);
  const WorldManager& world = *MainManager::WorldManager();
  EXPECT_EQ(world.GetSceneState(WorldManager::SceneID::Tower), WorldManager::SceneState::Activated);
  EXPECT_EQ(world.GetSceneState(WorldManager::SceneID::Desert), WorldManager::SceneState::Invalid);
}
