// What bends, swings and hides as it is touched.

#include "character/GirlTest.h"
#include "platform/drawing/Renderer.h"
#include "platform/drawing/Texture.h"
#include "presentation/animation/SimpleSpriteAnimator.h"
#include "world/plants/ImpactableObject.h"
#include "world/plants/InteractiveSpritePlant.h"
#include "world/plants/SeaweedComponent.h"

using namespace Talvo;

namespace {

// Stands in for a plant and notes the sideways force of each impact, so that a test can read what
// a touch passed on. Plain pushes through AddForce are ignored.
class Bell : public ImpactableObject {
  COMPONENT(Bell, ImpactableObject);

 public:
  void AddForce(Vector2) override {}
  void Impact(Vector2 force, const Vector3&, bool) override { struck.push_back(force.x); }
  std::vector<float> struck;
};
FIELDS(Bell);

using PlantsTest = GirlTest;

}  // namespace

TEST_F(PlantsTest, WhoeverTouchesAThingStrikesItByItsMotion) {
  Start(R"({"name": "Bell", "position": [0, 0.5], "components": [{"type": "BoxCollider", "m_IsTrigger": true}, {"type": "Bell"}]},
           {"name": "Stone", "position": [50, 0], "components": [
              {"type": "CircleCollider"}, {"type": "RigidBody", "m_BodyType": "Kinematic", "m_Mass": 2}]},
           {"components": [{"type": "RigidBody", "m_BodyType": "Kinematic"}], "children": [
              {"name": "Leaf", "position": [60, 0], "components": [{"type": "CircleCollider"}]}]})", {0, 40});
  Bell& bell = *World::Find<Bell>();
  // Puts the object at x for one frame and then far above for another, so that the next strike is
  // a new touch. Without a name it moves the girl. The result is 0 unless there was exactly one
  // impact, so a double strike fails as well as a missing one.
  auto strike = [&](const char* name, float x, float speed) {
    SceneObject& object = name ? *World::FindByName(name) : girl->Object();
    bell.struck.clear();
    body->SetVelocity({speed, 0});
    object.SetPosition({x, 0});
    World::Frame(0.02f);
    object.SetPosition({x, 40});
    World::Frame(0.02f);
    return bell.struck.size() == 1 ? bell.struck[0] : 0;
  };
  // The force is 0.4 times her speed: 3 gives 1.2.
  EXPECT_FLOAT_EQ(strike(nullptr, 0, 3), 1.2f);
  // 0.4 times -0.02 would be -0.008; the force is raised to at least 0.04 and keeps its sign.
  // Standing still counts as positive.
  EXPECT_FLOAT_EQ(strike(nullptr, 0, -0.02f), -0.04f);
  EXPECT_FLOAT_EQ(strike(nullptr, 0, 0), 0.04f);
  // The stone is given no speed, so its side decides: at 0.5, to the right of the bell, it pushes
  // left.
  EXPECT_FLOAT_EQ(strike("Stone", 0.5f, 0), -0.8f);   // away from where it is
  EXPECT_FLOAT_EQ(strike("Stone", -0.5f, 0), 0.8f);
  // The leaf has its body on its parent, not on itself, and gives just the smallest strike.
  EXPECT_FLOAT_EQ(strike("Leaf", -0.5f, 0), 0.04f);
}

TEST_F(PlantsTest, GrassBendsWithinItsLimitsNearHerAndComesToRest) {
  Start(R"({"name": "Grass", "components": [{"type": "SpriteRenderer"}, {"type": "InteractiveSpritePlant"}]})", {0, 10});
  auto& renderer = *World::Find<SpriteRenderer>();
  auto& plant = *World::Find<InteractiveSpritePlant>();
  // Keeps her where the test puts her, for the plant's answer depends on how near she is.
  body->SkipSimulation = true;
  // Pushes once, lets time pass and reads the bend from the property block that the plant hands to
  // its renderer.
  auto bend = [&](float force, float seconds) {
    plant.AddForce({force, 0});
    Wait(seconds);
    MaterialPropertyBlock block;
    renderer.GetBlock(block);
    return block.GetFloat(PropertyId("_SpringPosition"));
  };
  renderer.sprite = std::make_shared<Sprite>();
  renderer.sprite->texture = std::make_shared<Texture>(4, 4, std::vector<std::uint32_t>(16));
  renderer.sprite->rect = {0, 0, 2, 2};
  girl->Object().SetPosition({100, 0});
  EXPECT_EQ(bend(0, 0.5f), 0);
  // From 100 away even a strong push shows nothing. Once she is at 5, the bend appears without a
  // new push.
  EXPECT_EQ(bend(1000, 0.5f), 0);
  girl->Object().SetPosition({5, 0});
  EXPECT_GT(bend(0, 0.2f), 0.1f);   // it has not forgotten
  float most = 0;
  // Two hundred pushes, one every 0.02 s, must reach the limit of 1 and not pass it.
  for (int i = 0; i < 200; ++i) most = Max(most, bend(1000, 0.02f));
  EXPECT_EQ(most, 1);
  EXPECT_NEAR(bend(0, 20), 0, 0.001f);
}

TEST_F(PlantsTest, SeaweedThatHidStaysHidden) {
  const std::string level = R"({"name": "Weed", "components": [
      {"type": "BoxCollider", "m_IsTrigger": true}, {"type": "SpriteRenderer"},
      {"type": "SimpleSpriteAnimator", "m_Animations": [{}, {}, {}]},
      {"type": "SeaweedComponent", "ComponentID": "Weed", "Animator": "#weed", "ObjectToToggleOnHide": "#glow"}], "id": "weed"},
      {"name": "Glow", "id": "glow"})";
  Json saved = Json::Object();
  Start(level, {0, 20});
  EXPECT_EQ(World::Find<SimpleSpriteAnimator>()->CurrentAnimationIndex(), SeaweedComponent::IDLE_ANIMATION_INDEX);
  // Brings her down onto the weed; a single frame is enough for it to hide.
  girl->Object().SetPosition({0, -0.3f});
  World::Frame(0.02f);
  EXPECT_EQ(World::Find<SimpleSpriteAnimator>()->CurrentAnimationIndex(), SeaweedComponent::HIDE_ANIMATION_INDEX);
  EXPECT_EQ(World::FindByName("Glow"), nullptr);
  World::Find<SeaweedComponent>()->SerializeSection(SectionType::Progress, saved);

  Start(level, {0, 20});
  // In the new level she stays at y = 20 and touches nothing, so the saved state alone must switch
  // the glow off, without waiting for a frame.
  World::Find<SeaweedComponent>()->DeserializeSection(SectionType::Progress, saved);
  EXPECT_EQ(World::FindByName("Glow"), nullptr);
}
