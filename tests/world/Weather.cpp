// Rain, roofs, and how clear the water is.

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/GirlTest.h"
#include "platform/drawing/Material.h"
#include "save/SavedFields.h"
#include "world/weather/EnvironmentManager.h"

using namespace Talvo;

namespace {

// Sets up a scene with a near and a far rain and checks when each one falls, how clear the water
// gets with depth, and what a save brings back. Start has to run first in a test, since it builds
// the scene and then fetches `weather`, which the helpers and tests use. Falling puts the two
// rains into one string, with the space belonging to the far one, so that alone reads " far".
// Alpha is read from the shader globals.
class WeatherTest : public GirlTest {
 protected:
  void Start(const std::string& more = "") {
    GirlTest::Start(R"({"name": "Camera", "tag": "MainCamera", "components": [{"type": "Camera"}, {"type": "CameraController"}]},
        {"name": "Weather", "components": [{"type": "EnvironmentManager", "m_CharacterRainPrefab": "#near",
                                            "m_BackgroundRainPrefab": "#far"}]},
        {"name": "Rains", "active": false, "children": [
          {"name": "Near", "id": "near", "components": [{"type": "ParticleSystem", "playOnStart": false}]},
          {"name": "Far", "id": "far", "components": [{"type": "ParticleSystem", "playOnStart": false}]}]})" + more,
                    {0, 50});
    weather = MainManager::EnvironmentManager();
  }
  std::string Falling() const {
    return std::string(weather->CharacterRain()->IsPlaying() ? "near" : "") +
           (weather->BackgroundRain()->IsPlaying() ? " far" : "");
  }
  static float Alpha() { return 1 - ShaderGlobals().GetFloat(PropertyId("_WaterTransparency")); }

  EnvironmentManager* weather = nullptr;
};

}  // namespace

TEST_F(WeatherTest, ARoofKeepsOffOnlyTheRainAroundHer) {
  Start();
  EXPECT_EQ(Falling(), "");
  weather->StartRaining(false);
  EXPECT_EQ(Falling(), "near far");
  // Roofs may overlap: after two entries and one exit she is still under one, so the near rain
  // stays off.
  weather->SetIndoor(true);
  weather->SetIndoor(true);
  weather->SetIndoor(false);
  EXPECT_EQ(Falling(), " far");
  weather->SetIndoor(false);
  weather->SetIndoor(false);   // one exit too many
  EXPECT_EQ(Falling(), "near far");
  // The surplus exit must not be carried over. If it left a count of -1, this entry would only
  // bring it to 0 and the near rain would go on.
  weather->SetIndoor(true);
  EXPECT_EQ(Falling(), " far");
  weather->StopRaining(false);
  // Coming out from the roof must not start the near rain again once the weather has stopped.
  weather->SetIndoor(false);
  EXPECT_EQ(Falling(), "");
}

TEST_F(WeatherTest, WaterClearsAroundHerAsSheDives) {
  Start(R"(,{"name": "Sea", "layer": "Volume", "position": [0, -10], "components": [
      {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [40, 20]}, {"type": "PrototypeWaterArea"}]})");
  // With the body's simulation skipped, she stays at the depth where alphaAt puts her.
  body->SkipSimulation = true;
  auto alphaAt = [&](float y) {
    // The alpha is read only after 180 frames at one depth, which gives it time to settle.
    for (int i = 0; i < 180; ++i) {
      girl->Object().SetPosition({0, y});
      Frame();
    }
    return Alpha();
  };
  EXPECT_NEAR(alphaAt(-9), 0.3f, 0.001f);   // before she can dive
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Dive, false);
  EXPECT_NEAR(alphaAt(-9), 0.2f, 0.001f);
  EXPECT_NEAR(alphaAt(-1.5f), 0.3f, 0.001f);
  weather->EnableOverrideWaterAlpha(0.8f, 0);
  weather->EnableOverrideWaterAlpha(0.1f, 0);   // the first one holds
  EXPECT_NEAR(alphaAt(-9), 0.8f, 0.001f);

  Json saved = Json::Object();
  // The rain starts before the save, so the section holds both it and the override of 0.8. The
  // reset must drop both, which brings back the 0.2 of a deep dive, and loading must restore both.
  weather->StartRaining(false);
  weather->SerializeSection(SectionType::Progress, saved);
  weather->ResetSection(SectionType::Progress);
  EXPECT_FALSE(weather->IsRaining());
  EXPECT_NEAR(alphaAt(-9), 0.2f, 0.001f);
  weather->DeserializeSection(SectionType::Progress, saved);
  EXPECT_TRUE(weather->IsRaining());
  EXPECT_NEAR(alphaAt(-9), 0.8f, 0.001f);
}
