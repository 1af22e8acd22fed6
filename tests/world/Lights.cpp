// Lights that know her, and butterflies to flap on.

#include "VisitorTest.h"
#include "platform/drawing/Renderer.h"
#include "presentation/lights/TimerLuminescentComponent.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/flaps/LightnessFlapComponent.h"

namespace Talvo {
namespace {

struct Lights : VisitorTest {
  // Reads the alpha of the renderer's present colour. The name must belong to an object that Named
  // can find and that has a SpriteRenderer, since neither result is checked.
  static float Alpha(const char* name) { return Named(name)->GetComponent<SpriteRenderer>()->color.a; }
};

TEST_F(Lights, TurnBackWhereTheyAre) {
  Start(Area(R"({"type": "SimpleLuminescentComponent", "LightOnTime": 1, "LightOffTime": 1, "SpritesOn": ["#sprite"],
                 "m_AlphaTarget": [0.5]})") + R"(, {"name": "Sprite", "id": "sprite", "components": [{"type": "SpriteRenderer"}]})");
  EXPECT_EQ(Alpha("Sprite"), 0);
  Enter();
  Wait(0.5f);
  // Half of the one-second fade towards 0.5 is 0.25.
  EXPECT_NEAR(Alpha("Sprite"), 0.25f, 0.03f);
  Leave();
  EXPECT_NEAR(Alpha("Sprite"), 0.25f, 0.03f);
  // The way back starts from 0.25, so half of the one-second fade is enough and 0.6 s must end at
  // exactly 0. Going out from the full 0.5 would still leave 0.2.
  Wait(0.6f);
  EXPECT_EQ(Alpha("Sprite"), 0);
}

TEST_F(Lights, GoOutByThemselvesAndSwitchWhatTheyLight) {
  // Both curves are straight lines, with tangents of 1 and -1, so alpha follows the elapsed share
  // of the fade and the limits below can be worked out by hand.
  const std::string line = R"({"m_Keys": [{"time": 0, "value": 0, "outTangent": 1}, {"time": 1, "value": 1, "inTangent": 1}]})";
  const std::string back = R"({"m_Keys": [{"time": 0, "value": 1, "outTangent": -1}, {"time": 1, "value": 0, "inTangent": -1}]})";
  Start(R"({"name": "Lamp", "id": "lamp", "components": [{"type": "SpriteRenderer"}, {"type": "TimerLuminescentComponent",
      "TimeToTurnOn": 0.5, "TimeToTurnOff": 1, "TurnOffAutomatically": true, "m_SpritesToFade": ["#lamp"],
      "ObjectsToToggle": ["#path"], "CurveToTurnOn": )" + line + R"(, "CurveToTurnOff": )" + back + R"(}]}, {"name": "Path", "id": "path"})");
  auto& lamp = *Named("Lamp")->GetComponent<TimerLuminescentComponent>();
  Wait(0.1f);
  EXPECT_EQ(Alpha("Lamp"), 0);
  EXPECT_FALSE(Named("Path")) << "once at the start";
  lamp.TurnOn();
  EXPECT_TRUE(Named("Path"));
  Wait(0.5f);
  EXPECT_GT(Alpha("Lamp"), 0.9f);
  Wait(0.5f);
  lamp.TurnOn();                       // half faded: on from there, and the path stays
  EXPECT_TRUE(Named("Path"));
  // In 0.04 s a fresh fade of 0.5 s would reach only 0.08, so more than 0.4 means that it went on
  // from about half.
  Wait(0.04f);
  EXPECT_GT(Alpha("Lamp"), 0.4f);
  // Long enough for what is left of the 0.5 s on and for the whole 1 s off.
  Wait(2);
  EXPECT_EQ(Alpha("Lamp"), 0);
  EXPECT_FALSE(Named("Path"));
}

TEST_F(Lights, ButterfliesGatherCarryAFlapAndComeBack) {
  Start(R"({"name": "Nobody"})");
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Lightness, false);
  auto& cluster = *World::Instantiate(World::LoadTemplate("templates/volumes/Flap.json")).GetComponent<LightnessFlapComponent>();
  auto butterflies = [&] {
    std::vector<ButterflyBoid*> visible;
    for (ButterflyBoid* boid : cluster.Object().GetAllInChildren<ButterflyBoid>()) visible.push_back(boid);
    return visible;
  };
  // Distances are taken from the world's origin, so the limit of 3 tells of gathering round the
  // cluster only while that stands there.
  auto farthest = [&] {
    float distance = 0;
    for (ButterflyBoid* boid : butterflies()) distance = Max(distance, Length(Vector2(boid->Position())));
    return distance;
  };
  Wait(1);
  ASSERT_EQ(butterflies().size(), 9u);
  // Kept to compare paths by address; the count asserted just above makes index 0 valid.
  const IBoidPath* home = butterflies()[0]->TargetPath();
  Enter();
  EXPECT_NE(butterflies()[0]->TargetPath(), home);
  Wait(3);
  EXPECT_LT(farthest(), 3);
  cluster.Prepare();
  cluster.Flap({0, 15});
  EXPECT_TRUE(cluster.IsUsed());
  EXPECT_TRUE(butterflies().empty());
  // The flap stays used until she leaves. The butterflies are counted again 1.2 s later.
  Leave();
  EXPECT_FALSE(cluster.IsUsed());
  Go(10);
  Wait(1.2f);
  ASSERT_EQ(butterflies().size(), 9u);
  EXPECT_EQ(butterflies()[0]->TargetPath(), home);
}

}  // namespace
}  // namespace Talvo
