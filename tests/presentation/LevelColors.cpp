// How places change the colours of the picture, of the background and of the girl.

#include <gtest/gtest.h>

#include "presentation/BackgroundBlend.h"
#include "presentation/PostFX.h"
#include "presentation/VolumeTest.h"

using namespace Talvo;

namespace {

// Both helpers return the red channel alone. The volume cases blend from black to a red of 1, so
// this one number is also the fraction of the blend that has been done.
class LevelColorsTest : public VolumeTest {
 protected:
  static float Filter() { return MainManager::PostFX()->PassMaterial().GetColor(PropertyId("_FilterColor")).r; }
  static float Background() { return MainManager::GetBackgroundColor().r; }
};

}  // namespace

TEST_F(LevelColorsTest, TheColourFollowsHerWayAcross) {
  // The expected values follow from a volume that reaches from x 0 to 10 and from y -2 to 2.
  // RightToLeft at x 8 gives (10 - 8) / 10 = 0.2, and TopToBottom at y 1 gives (2 - 1) / 4 = 0.25.
  // A start at 0.5 leaves the other half for the way: the middle gives 0.5 + 0.5 * 0.5 = 0.75.
  // Walking back changes nothing unless m_OneWay is false, and after the far end has been reached
  // m_PlayOnce must be false as well.
  struct { const char* fields; std::vector<std::pair<Vector2, float>> way; } cases[] = {
      {R"("LeftToRight")", {{{4, 0}, 0.4f}, {{2, 0}, 0.4f}, {{10, 0}, 1}, {{3, 0}, 1}}},
      {R"("LeftToRight", "m_OneWay": false)", {{{4, 0}, 0.4f}, {{2, 0}, 0.2f}, {{10, 0}, 1}, {{3, 0}, 1}}},
      {R"("LeftToRight", "m_OneWay": false, "m_PlayOnce": false)", {{{4, 0}, 0.4f}, {{10, 0}, 1}, {{3, 0}, 0.3f}}},
      {R"("LeftToRight")", {{{7, 0}, 0.7f}, {{7, 50}, 0.7f}, {{9, 50}, 0.7f}}},   // leaves sideways
      {R"("RightToLeft")", {{{8, 0}, 0.2f}, {{4, 0}, 0.6f}}},
      {R"("TopToBottom")", {{{5, 1}, 0.25f}, {{5, -1}, 0.75f}}},
      {R"("BottomToTop", "m_FromPercentage": 0.5)", {{{5, -2}, 0.5f}, {{5, 0}, 0.75f}}}};
  for (const char* type : {"ColorFilterTrigger", "BackgroundColorTrigger"}) {
    for (auto& c : cases) {
      // The level is loaded anew for each case, so a volume that has played out does not carry
      // over into the next one.
      Load(std::string(R"({"type": ")") + type +
           R"(", "m_Collider": "#volume", "m_FromColor": [0, 0, 0], "m_BlendType": )" + c.fields + "}");
      for (auto& [position, color] : c.way) {
        GoTo(position);
        EXPECT_NEAR(type[0] == 'C' ? Filter() : Background(), color, 0.001f) << type << c.fields << " " << position.x;
      }
    }
  }
}

TEST_F(LevelColorsTest, ATimedVolumeActsOnEntry) {
  for (bool once : {true, false}) {
    Load(std::string(R"({"type": "BackgroundColorTrigger", "m_BlendDuration": 1, "m_PlayOnce": )") + (once ? "true}" : "false}"));
    GoTo({5, 0});
    Frames(24);
    EXPECT_NEAR(Background(), 0.5f, 0.05f);
    Frames(30);
    EXPECT_EQ(Background(), 1);
    GoTo({-50, 0});
    // Black is set by hand while she is outside. Otherwise the background would still be at 1, and
    // a second run could not be told from none.
    MainManager::SetBackgroundColor({0, 0, 0}, 0);
    GoTo({5, 0});
    Frames(60);
    EXPECT_EQ(Background(), once ? 0 : 1);
  }
}

TEST_F(LevelColorsTest, SpritesTakeTheBackgroundEachAsStronglyAsAuthored) {
  Load(R"({"type": "SpriteRenderer"})");
  const int blend = PropertyId("_ColorBlend");
  SceneObject& group = World::Create("Group");
  std::vector<SpriteRenderer*> sprites;
  for (float strength : {0.25f, 0.75f}) {
    auto& sprite = *sprites.emplace_back(&World::Create("Sprite", &group).AddComponent<SpriteRenderer>());
    // Each sprite gets a material of its own, because the strength is kept in the alpha of its
    // blend colour and must differ between the two.
    sprite.materials = {std::make_shared<Material>()};
    sprite.materials[0]->SetColor(blend, {1, 1, 1, strength});
  }
  World::Create("Plain", &group).AddComponent<SpriteRenderer>();
  // The hidden sprite has to be coloured too, or it would show a stale colour once it is switched
  // on.
  sprites[1]->Object().SetActive(false);
  MainManager::SetBackgroundColor({0.5f, 0, 0}, 0);
  // The follower is added last, when sprites and background are ready. The colours are expected at
  // once, without a frame in between: red, green and blue from the background, alpha from the
  // sprite.
  auto& follower = group.AddComponent<BackgroundBlend>();
  auto colors = [&] {
    return std::pair(sprites[0]->GetMaterial().GetColor(blend), sprites[1]->GetMaterial().GetColor(blend));
  };
  EXPECT_EQ(colors(), std::pair(Color(0.5f, 0, 0, 0.25f), Color(0.5f, 0, 0, 0.75f)));
  MainManager::SetBackgroundColor({0.5f, 1, 0}, 1);
  Frames(25);
  EXPECT_NEAR(colors().second.g, 0.5f, 0.05f);
  // The background goes on to a green of 1, but the sprites keep the half-way colour they had when
  // the follower was disabled.
  follower.SetEnabled(false);
  Frames(50);
  EXPECT_NEAR(colors().second.g, 0.5f, 0.05f);
}

TEST_F(LevelColorsTest, ALightTintsHerAndHerOwnColourComesBack) {
  Load(R"({"type": "CharacterLightArea", "m_TargetColor": [1, 0, 0, 1], "m_TargetShadowValue": 0.5,
           "m_BlendInDuration": 1, "m_BlendOutDuration": 1})");
  SpriteRenderer& sprite = *MainManager::MainCharacter()->Sprite();
  const Color own{0, 0, 1, 0.5f};
  const int blend = PropertyId("_ColorBlend"), multiply = PropertyId("_MultiplyBlend");
  MaterialPropertyBlock block;
  block.SetColor(blend, own);
  sprite.SetBlock(block);
  // Both lambdas refresh the shared block before they read it. Checks on `block` itself therefore
  // need a call of red() or shadow() just before them, even where its result is dropped.
  auto red = [&] { return sprite.GetBlock(block), block.GetColor(blend).r; };
  auto shadow = [&] { return sprite.GetBlock(block), block.GetFloat(multiply); };

  GoTo({5, 0});
  Frames(24);
  EXPECT_NEAR(red(), 0.5f, 0.05f);
  EXPECT_NEAR(shadow(), 0.25f, 0.03f);
  GoTo({-50, 0});   // leaves early: from there back
  // A blend starts from the value reached and still takes its whole duration: half of the second
  // brings red from 0.5 down to 0.25.
  Frames(24);
  EXPECT_NEAR(red(), 0.25f, 0.05f);
  // Her own colour must be remembered from the first entry. If it were read again here, the
  // half-faded tint would pass for her own, and the check after the last fade would fail.
  GoTo({5, 0});     // comes back before her own colour did
  Frames(60);
  EXPECT_EQ(red(), 1);
  EXPECT_EQ(shadow(), 0.5f);
  GoTo({-50, 0});
  Frames(60);
  EXPECT_EQ(shadow(), 0);
  EXPECT_EQ(block.GetColor(blend), own);

  SceneObject& second = World::Instantiate(*World::FindByName("Volume"), {100, 0});
  GoTo({5, 0});
  Frames(60);
  GoTo({105, 0});   // into the next light while the first still fades
  Frames(60);
  EXPECT_EQ(red(), 1);
  GoTo({-50, 0});
  Frames(60);
  red();
  EXPECT_EQ(block.GetColor(blend), own);

  second.SetPosition({10, 0});   // half over the first one
  // The three stops lie in the first light alone, in both, and in the second alone. Red has to
  // stay at 1 throughout, whichever of them she leaves.
  for (float x : {3.0f, 7.0f, 12.0f}) {
    GoTo({x, 0});
    Frames(60);
    EXPECT_EQ(red(), 1) << x;
  }
  GoTo({-50, 0});
  Frames(60);
  red();
  EXPECT_EQ(block.GetColor(blend), own);

  GoTo({1, 0});
  Frames(60);
  // No frame runs after this: a light that is switched off gives her colour back at once instead
  // of fading.
  World::FindByName("Volume")->SetActive(false);
  red();
  EXPECT_EQ(block.GetColor(blend), own);
}
