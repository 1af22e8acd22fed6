/*
 * Walks the girl into and out of lanterns and checks the light slots that they fill in the shader
 * globals, then moves the camera to check a lens flare. A slot is a Vector4 with the position in x
 * and y and the radius in w, and it equals Utils::FreeLightSource while nobody uses it. Lanterns
 * compete for these slots with each other and with whatever else writes there, so the tests look
 * at the slots rather than at the lanterns. The slots are global state and have to be freed before
 * each test.
 */
#include "core/Utils.h"
#include "platform/drawing/Material.h"
#include "presentation/VolumeTest.h"
#include "presentation/camera/CameraController.h"
#include "presentation/lights/Glows.h"
#include "presentation/lights/PaperLights.h"

using namespace Talvo;

namespace {

class LightsTest : public VolumeTest {
 protected:
  void SetUp() override {
    // The test with five lanterns ends with its slots still taken. Without this reset a later test
    // would find its light in another slot than the one it reads.
    for (int id : Utils::LightSourceIDs) ShaderGlobals().SetVector(id, Utils::FreeLightSource);
  }
  static Vector4 Light(int slot) { return ShaderGlobals().GetVector(Utils::LightSourceIDs[static_cast<std::size_t>(slot)]); }
  // The text begins with a comma because it is appended to the objects of a level. x serves as
  // name, id and position, so two lanterns in one level need different values. At y 50 they are
  // out of reach of a girl who walks along y 0.
  static std::string Lantern(int x) {
    return R"(, {"name": "Lantern )" + std::to_string(x) + R"(", "id": "l)" + std::to_string(x) + R"(", "position": [)" +
           std::to_string(x) + R"(, 50], "components": [{"type": "CircleCollider", "m_IsTrigger": true, "m_Radius": 2},
             {"type": "SmallPaperLight", "m_CircleCollider": "#l)" + std::to_string(x) + R"("}]})";
  }
};

}  // namespace

TEST_F(LightsTest, ALanternLightsUpWhileSheIsNear) {
  Load(R"({"type": "BoxCollider"})", Lantern(100));
  GoTo({100, 50});
  Frames(24);
  EXPECT_EQ(Light(0).x, 100);
  EXPECT_EQ(Light(0).z, 0);
  EXPECT_NEAR(Light(0).w, 1.5f, 0.1f) << "half of one and a half times its radius";
  GoTo({0, 0});
  // These few frames dim the light without putting it out, which leaves a value in between to turn
  // back from.
  Frames(8);
  const float dimmed = Light(0).w;
  EXPECT_LT(dimmed, 1.3f);
  GoTo({100, 50});
  EXPECT_NEAR(Light(0).w, dimmed, 0.15f) << "it turns back from where it is";
  Frames(60);
  EXPECT_NEAR(Light(0).w, 3, 1e-4f);
  GoTo({0, 0});
  Frames(60);
  EXPECT_EQ(Light(0), Utils::FreeLightSource);
  EXPECT_FALSE(Get<SmallPaperLight>("Lantern 100").Enabled()) << "it rests until she comes back";
}

TEST_F(LightsTest, AFifthLanternTakesTheFarthestLight) {
  std::string lanterns;
  // The order matters: 10, 40, 20 and 30 fill slots 0 to 3, and 12 finds none free. It replaces
  // 40, the farthest, in slot 1, so neither taking the last slot nor sorting them would pass.
  for (int x : {10, 40, 20, 30, 12}) lanterns += Lantern(x);
  Load(R"({"type": "BoxCollider"})", lanterns);
  for (int x : {10, 40, 20, 30, 12}) Get<SmallPaperLight>("Lantern " + std::to_string(x)).TurnLight(true);
  EXPECT_EQ(Light(0).x, 10);
  EXPECT_EQ(Light(1).x, 12);
  EXPECT_EQ(Light(2).x, 20);
  EXPECT_EQ(Light(3).x, 30);
}

TEST_F(LightsTest, ALanternLeavesItsLightToACreatureAndShinesOnInAFreeOne) {
  Load(R"({"type": "BoxCollider"})", Lantern(100));
  GoTo({100, 50});
  Frames(60);
  const Vector4 creature{90, 50, 0, 2};
  // The creature simply overwrites the slot. One frame later the lantern has moved to slot 1 with
  // its full radius of 3, without lighting up again from nothing.
  ShaderGlobals().SetVector(Utils::LightSourceIDs[0], creature);
  Frames(1);
  EXPECT_EQ(Light(0), creature);
  EXPECT_EQ(Light(1), Vector4(100, 50, 0, 3));
  GoTo({0, 0});
  Frames(60);
  // Going out, the lantern may free the slot it holds now, not the one it began with.
  EXPECT_EQ(Light(0), creature);
  EXPECT_EQ(Light(1), Utils::FreeLightSource);
}

TEST_F(LightsTest, AFlareReachesForTheCamera) {
  Load(R"({"type": "CustomLensFlare", "m_InnerRadius": 1, "m_MirrorDirection": false,
           "m_Flares": [{"m_SpriteRenderer": "#flare", "m_Position": 0.5}]})",
       R"(, {"name": "Flare", "id": "flare", "components": [{"type": "SpriteRenderer", "color": [1, 1, 1, 0.5]}]})");
  auto& flare = Get<SpriteRenderer>("Flare");
  SceneObject& camera = *World::FindByTag("MainCamera");
  // The controller is switched off so that it cannot move the camera away from where the test puts
  // it.
  camera.GetComponent<CameraController>()->SetEnabled(false);
  camera.SetPosition({50, 0});
  Frames(1);
  EXPECT_FALSE(flare.Enabled());
  camera.SetPosition({8, 0});
  Frames(1);
  EXPECT_TRUE(flare.Enabled());
  // The flare's owner stands at x 5 and the camera at 8. A position of 0.5 puts the sprite half
  // way between them: 5 + 0.5 * 3 = 6.5.
  EXPECT_EQ(flare.Position().x, 6.5f);
  EXPECT_NEAR(flare.color.a, 0.25f, 1e-4f) << "half way to the edge, and half clear itself";
}
