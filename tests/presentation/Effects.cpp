// What appears, fades and is masked.

#include "core/lines/CustomEdgeCollider.h"
#include "platform/drawing/ShapeRenderer.h"
#include "platform/drawing/Sprite.h"
#include "presentation/VolumeTest.h"
#include "presentation/effects/DissolveEffect.h"
#include "presentation/effects/Faders.h"
#include "presentation/effects/SpriteMasks.h"
#include "presentation/scenery/SceneVisuals.h"

using namespace Talvo;

namespace {

constexpr const char* AnyShape = R"({"type": "ShapeRenderer"})";

class EffectsTest : public VolumeTest {
 protected:
  // Reads the renderer's own property block, not its material; the tests of materials ask those
  // directly. The waiting tests rely on a value that was not written yet being zero.
  static Vector4 Value(const char* name, const std::string& object = "Volume") {
    MaterialPropertyBlock block;
    Get<Renderer>(object).GetBlock(block);
    return block.GetVector(PropertyId(name));
  }
  // An object "Late" whose sprites are in an atlas that comes when it is delivered.
  SceneObject& LoadLate(const std::string& components) {
    Load(AnyShape, R"(, {"name": "Stage", "children": [{"name": "Late", "id": "late", "active": false, "components": [)" + components + "]}]}");
    // Set while the object is inactive, so that its components find this provider when they wake.
    // It merely collects the callbacks, and pictures stay away until DeliverAtlas runs.
    SpriteAtlas::SetProvider([this](const std::string&, SpriteAtlas::Deliver deliver) { waiting.push_back(deliver); });
    SceneObject& late = *World::FindByName("Stage")->Children()[0];
    late.SetActive(true);
    Frames(2);
    return late;
  }
  void DeliverAtlas() {
    auto atlas = std::make_shared<SpriteAtlas>();
    auto texture = std::make_shared<Texture>(100, 50, std::vector<std::uint32_t>());
    // Four sprites named 0 to 3 lie side by side, each a quarter of the texture's width. The
    // expected texture offsets follow from this.
    for (int i = 0; i < 4; ++i) {
      auto& sprite = atlas->sprites[std::to_string(i)] = std::make_shared<Sprite>();
      sprite->texture = texture;
      sprite->rect = {25.0f * static_cast<float>(i), 0, 25, 50};
    }
    // The list is emptied before the callbacks run, so a request made by one of them lands in a
    // new list and does not disturb the loop.
    for (auto& deliver : std::exchange(waiting, {})) deliver(atlas);
  }
  std::vector<SpriteAtlas::Deliver> waiting;
};

}  // namespace

TEST_F(EffectsTest, ADissolveRevealsAndFadesAgainAndAgain) {
  // The curve is a straight line, so the dissolve value equals the elapsed part of the time.
  Load(std::string(AnyShape) + R"(, {"type": "DissolveEffect", "m_Type": "Dissolve", "m_UseOwnDissolveCurve": true,
         "m_DissolveCurve": {"m_Keys": [{"time": 0, "value": 0, "outTangent": 1}, {"time": 1, "value": 1, "inTangent": 1}]}})");
  auto& effect = Get<DissolveEffect>();
  auto& shape = Get<ShapeRenderer>();
  EXPECT_FALSE(effect.Enabled());
  EXPECT_EQ(Value("_DissolveValue").x, 0);
  // The second round shows that a start brings back the shape and the effect that the first round
  // switched off.
  for (int time = 0; time < 2; ++time) {
    effect.TimeLineStart(0, 1, {3, 4}, 2, 0.5f);
    EXPECT_EQ(Value("_DissolveStartPos"), Vector4(3, 4, 0, 0));
    Frames(25);
    EXPECT_NEAR(Value("_DissolveValue").x, 0.5f, 0.001f);
    EXPECT_EQ(Value("_SrcBlend").x, 1);
    // 113 frames are 2.26 s. The fade begins 2 s after the start and takes 0.5 s, so it is about
    // half done; at 133 frames it is over.
    Frames(88);
    EXPECT_NEAR(Value("_SrcBlend").x, 0.5f, 0.05f);
    Frames(20);
    EXPECT_FALSE(shape.Enabled());
    EXPECT_FALSE(effect.Enabled());
  }
  effect.TimeLineStart(0, 0, {}, 0, 0);   // no time at all: its end
  Frames(1);
  EXPECT_EQ(Value("_DissolveValue").x, 1);
}

TEST_F(EffectsTest, InkWaitsForItsPictures) {
  SceneObject& late = LoadLate(R"({"type": "SpriteRenderer", "sprite": "Ink#1"}, {"type": "DissolveEffect",
    "m_Type": "Ink", "m_MaskSprites": ["Ink#0", "Ink#1", "Ink#2", "Ink#3"]})");
  auto& effect = Get<DissolveEffect>("Late");
  effect.TimeLineStart(0, 1, {}, 0, 0);
  Frames(3);
  EXPECT_EQ(Value("_MaskTex_ST", "Late"), Vector4());
  // Switching the object off and on amid the wait must not lose the pictures that come later.
  late.SetActive(false);   // the wait begins anew
  late.SetActive(true);
  // A delivery can lead to further requests, so this repeats until nobody is waiting.
  while (!waiting.empty()) {
    DeliverAtlas();
    Frames(1);
  }
  EXPECT_EQ(Value("_MaskTex_ST", "Late").x, 1);
  EXPECT_NE(Value("_MaskTex_ST", "Late").z, 0) << "the picture lies beside its mask in the atlas";
  Frames(60);
  // The last mask begins at 0.75 of the texture and the picture at 0.25, so the offset between
  // them is 0.5.
  EXPECT_FLOAT_EQ(Value("_MaskTex_ST", "Late").z, 0.5f) << "the last frame stays";
  EXPECT_FALSE(effect.Enabled());
}

TEST_F(EffectsTest, AWaveGrowsAndGoes) {
  Load(std::string(AnyShape) + R"(, {"type": "DistortionWaveEffect", "m_FinalScale": 4, "m_Duration": 0.5,
         "Root": "#volume", "m_Renderer": "#volume"})");
  Get<DistortionWaveEffect>().Play();
  SceneObject& object = Get<DistortionWaveEffect>().Object();
  // 0.25 s are half of the duration, hence half of the final scale of 4. Six more steps make 0.55
  // s, past the end.
  for (int i = 0; i < 5; ++i) World::Frame(0.05f);
  EXPECT_NEAR(object.LocalScale().x, 2, 0.01f);
  EXPECT_NEAR(Get<ShapeRenderer>().GetMaterial().GetFloat(PropertyId("_Magnitude")), 0.05f, 0.001f);
  for (int i = 0; i < 6; ++i) World::Frame(0.05f);
  EXPECT_FALSE(object.ActiveSelf());
}

TEST_F(EffectsTest, AMaskWaitsForItsSprite) {
  LoadLate(R"({"type": "SpriteRenderer", "sprite": "Atlas#1"}, {"type": "VerticalMaskMaterial",
              "m_SpriteRenderer": "#late", "m_Bottom": 0.2, "m_Top": 0.6, "m_Offset": 0.1})");
  EXPECT_EQ(Value("_SpriteParams", "Late"), Vector4());
  Get<SpriteRenderer>("Late").sprite->RequestAtlas();
  DeliverAtlas();
  Frames(1);
  // Left, bottom, right and top of sprite 1 as parts of the texture: 25 / 100 to 50 / 100, and the
  // full height.
  EXPECT_EQ(Value("_SpriteParams", "Late"), Vector4(0.25f, 0, 0.5f, 1));
  EXPECT_EQ(Value("_VerticalMask", "Late"), Vector4(0.2f, 0.6f, 0.1f, 0));
  auto& mask = Get<VerticalMaskMaterial>("Late");
  mask.m_Top = 1;
  // Changing the field alone does not reach the renderer; UpdateMaterial hands it over.
  EXPECT_EQ(Value("_VerticalMask", "Late").y, 0.6f);
  mask.UpdateMaterial();
  EXPECT_EQ(Value("_VerticalMask", "Late").y, 1);
}

TEST_F(EffectsTest, TintsLastAsLongAsAnybodyWantsThem) {
  Load(R"({"type": "SpriteRenderer"}, {"type": "TintFaderComponent", "m_Sprites": ["#volume"], "m_AlphaTarget": [0.5]})");
  auto& fader = Get<TintFaderComponent>();
  auto& color = Get<SpriteRenderer>().color;
  // A release without a request must not be counted, or the requests below would be one short.
  fader.FadeOutTint();   // nobody had asked
  GoTo({5, 0});
  fader.FadeInTint();
  Frames(30);
  EXPECT_EQ(color, Color(1, 1, 1, 0.5f));
  // Her being inside and the explicit call are two requests. Leaving takes back one of them, so
  // the tint holds until FadeOutTint takes back the other.
  GoTo({-50, 0});
  Frames(30);
  EXPECT_EQ(color.r, 1);
  fader.FadeOutTint();
  Frames(12);
  EXPECT_NEAR(color.r, 0.5f, 0.05f);
  const float half = color.r;
  // Asked for again halfway through, it continues from the colour it has.
  fader.FadeInTint();
  Frames(1);
  EXPECT_NEAR(color.r, half, 0.05f) << "no leap";
}

TEST_F(EffectsTest, AlphaFollowsHer) {
  Load(std::string(AnyShape) + R"(, {"type": "AlphaFadeArea", "m_Renderer": "#volume", "m_TargetAlpha": 0})");
  auto alpha = [] { return Get<ShapeRenderer>().GetMaterial().GetFloat(PropertyId("_Alpha")); };
  Get<ShapeRenderer>().GetMaterial().SetFloat(PropertyId("_Alpha"), 0.8f);
  // Started by hand after the alpha was changed, so that 0.8 is what it returns to.
  Get<AlphaFadeArea>().OnStart();
  GoTo({5, 0});
  Frames(13);
  EXPECT_NEAR(alpha(), 0.56f, 0.02f);
  GoTo({-50, 0});
  Frames(14);
  EXPECT_NEAR(alpha(), 0.8f, 0.001f) << "back in the time that it took";
  GoTo({5, 0});
  // Switching it off while she is inside finishes the fade at once instead of leaving it halfway.
  Get<AlphaFadeArea>().SetEnabled(false);
  EXPECT_EQ(alpha(), 0);
}

TEST_F(EffectsTest, InstancesBlendThereAndBack) {
  Load(std::string(AnyShape) + R"(, {"type": "BlendAlphaComponent", "m_Renderers": ["#volume"], "m_TargetAlpha": 0.8})");
  auto& blend = Get<BlendAlphaComponent>();
  blend.BackFromAlpha();
  Frames(25);
  EXPECT_NEAR(Value("_InstanceAlpha").x, 0.4f, 0.02f);
  blend.GoToAlpha();
  // The second call must not restart or disturb the blend: 26 frames still suffice for the
  // remaining half.
  blend.GoToAlpha();
  Frames(26);
  EXPECT_FLOAT_EQ(Value("_InstanceAlpha").x, 0.8f);
}

TEST_F(EffectsTest, WhatHasFadedAwayCannotBeTouched) {
  Load(std::string(AnyShape) + R"(, {"type": "SpriteRenderer"}, {"type": "MaterialFader", "fadeInDelay": 0.5})");
  EXPECT_EQ(Get<SpriteRenderer>().GetMaterial().GetColor(PropertyId("_Color")).a, 0);
  auto& fader = Get<MaterialFader>();
  auto& collider = Get<BoxCollider>();
  auto alpha = [] { return Get<ShapeRenderer>().GetMaterial().GetColor(PropertyId("_Color")).a; };
  EXPECT_EQ(alpha(), 0);
  EXPECT_FALSE(collider.Enabled());
  fader.DelayedFadeIn();
  // 50 frames are 1 s, of which 0.5 s is the delay, so half of the fade is done. The collider
  // works again before she can see it fully.
  Frames(50);
  EXPECT_NEAR(alpha(), 0.5f, 0.03f);
  EXPECT_TRUE(collider.Enabled());
  fader.FadeOutTo(0.25f);
  Frames(51);
  EXPECT_EQ(alpha(), 0.25f);
  // A fade that ends above 0 leaves something visible, which can still be touched.
  EXPECT_TRUE(collider.Enabled());
  fader.DelayedFadeIn();
  // Stops the fade while it is still waiting for its delay, so nothing changes in the second that
  // follows.
  fader.FadeStop();
  Frames(50);
  EXPECT_EQ(alpha(), 0.25f);
}

// --- scenery -----------------------------------------------------------------------------------------------------

TEST_F(EffectsTest, ALayerIsSwitchedOnAndOff) {
  Load(R"({"type": "TGSVideo_SceneSwitcher"})");
  auto& layer = Get<TGSVideo_SceneSwitcher>();
  auto material = std::make_shared<Material>();
  layer.allMaterials = {{material}};
  layer.Object().SetActive(false);
  // Brings the inactive layer back by itself; 50 frames are half of the 2 s, so alpha is 0.5.
  layer.SwitchAlpha(2);
  EXPECT_TRUE(layer.Object().ActiveSelf());
  Frames(50);
  EXPECT_NEAR(material->GetColor(PropertyId("_Color")).a, 0.5f, 0.02f);
  layer.SwitchAlpha(0);
  EXPECT_FALSE(layer.Object().ActiveSelf()) << "no time: at once, and away from anything but 0";
}

TEST_F(EffectsTest, TheHorizonMovesInSteps) {
  Load(R"({"type": "MeshRenderer"}, {"type": "HorizonWater", "m_HorizontalTiles": 3})");
  auto& material = Get<MeshRenderer>().GetMaterial();
  const int texture = PropertyId("_MainTex");
  const float before = material.TextureOffset(texture).x;
  for (int i = 0; i < 30; ++i) World::Frame(1 / 30.0f);
  // One second moves the texture by about 0.4. It goes in steps, so the last one may or may not
  // have happened yet, which the tolerance allows for.
  EXPECT_NEAR(material.TextureOffset(texture).x - before, 0.4f, 0.04f);
  EXPECT_EQ(material.TextureScale(texture), Vector2(3, 1));
}

TEST_F(EffectsTest, SheIsReflectedBelowTheWater) {
  Load(R"({"type": "ReflectMainCharacterArea", "m_ReflectedSprite": "#reflection", "m_CustomEdgeCollider": "#line",
           "m_FadeOnExtremes": true})",
       R"(, {"id": "line", "components": [{"type": "CustomEdgeCollider", "m_Points": [{"Position": [0, -1]}, {"Position": [10, -1]}]}]},
          {"name": "Water", "position": [0, -1], "children": [{"name": "Reflection", "id": "reflection", "active": false,
            "components": [{"type": "SpriteRenderer", "color": [1, 1, 1, 0.5]}]}]})");
  GoTo({5, 1});
  SceneObject& reflection = *World::FindByName("Water")->Children()[0];
  auto& sprite = *reflection.GetComponent<SpriteRenderer>();
  EXPECT_TRUE(reflection.ActiveSelf());
  // She is 2 above the line at -1, so her reflection is 2 below it, at -3.
  EXPECT_EQ(Vector2(reflection.Position()), Vector2(5, -3));
  EXPECT_EQ(sprite.color.a, 0.5f);
  GoTo({9.5f, 1});
  // Half a unit before the end of the line at 10, the fade leaves half of the sprite's own alpha
  // of 0.5.
  EXPECT_NEAR(sprite.color.a, 0.25f, 1e-4f);
  GoTo({50, 0});
  EXPECT_FALSE(reflection.ActiveSelf());
}
