// What her weight breaks and moves.

#include "../character/GirlTest.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/physics/RigidBody.h"
#include "world/breakables/BaseBreakableComponent.h"
#include "world/heavy/BaseHeavyTriggeredObject.h"

using namespace Talvo;

namespace {

struct HeavyWorld : GirlTest {
  // Falls from `height` above the origin as stone, and stays so until the next fall or TurnBack.
  void Fall(float height) {
    if (!MainManager::PlayerProgression()->IsPowerUnlocked(CharacterPower::Heavy))
      MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    girl->Teleport({0, height, 0});
    Play("1 1 down 950 400\n3 1 move 950 250\n", 3.5f);
  }
  void TurnBack() {
    Input::TouchUp(1, {950, 250});
    Wait(2);
    ASSERT_EQ(NameOf(fsm->GetCurrentState()), "AgilityGround");
  }
  static SceneObject* Named(std::string_view name) { return World::FindByName(name); }
  static std::string Area(const std::string& component, const std::string& children = "") {
    return R"({"name": "Area", "id": "area", "layer": "PlayerTrigger", "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [8, 4]}, )" + component + R"(], "children": [)" + children + "]}";
  }
};

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});

}  // namespace

TEST_F(HeavyWorld, BrittleGroundGivesWayToAHeavyLandingAlone) {
  Start(GirlTest::Line({{-50, -8}, {50, -8}}), {20, -8});
  World::Instantiate(World::LoadTemplate("templates/machines/BrittleGround.json"));
  BaseBreakableComponent& ground = *World::Find<BaseBreakableComponent>();
  girl->Teleport({0, 3, 0});
  Wait(1);
  EXPECT_NEAR(girl->Position().y, 0, 0.01f);
  EXPECT_FALSE(ground.IsBroken());
  Fall(5);
  EXPECT_TRUE(ground.IsBroken());
  EXPECT_NEAR(girl->Position().y, -8, 0.01f);
  EXPECT_FALSE(Named("Boards"));
}

TEST_F(HeavyWorld, AJarBreaksAtItsLastLandingAndStaysBroken) {
  const std::string jar = Area(R"({"type": "BreakableJarComponent", "m_HitsToBreak": 2, "SpritesToHide": ["#whole"],
      "m_Animator": "#whole", "m_Save": false})", R"({"id": "whole", "name": "Whole", "components": [{"type": "SpriteRenderer"}, {"type": "Animator"}]})");
  Start(Floor + "," + jar);
  auto hitsLeft = [] { return Named("Whole")->GetComponent<Animator>()->GetInteger("HitsLeft"); };
  EXPECT_EQ(hitsLeft(), 2);
  Fall(4);
  EXPECT_EQ(hitsLeft(), 1) << "one for each landing, however long she stays";
  TurnBack();
  EXPECT_TRUE(Named("Whole")->GetComponent<SpriteRenderer>()->Enabled());
  Fall(4);
  EXPECT_FALSE(Named("Whole")->GetComponent<SpriteRenderer>()->Enabled());

  // The same from a save.
  for (int hits : {1, 2, 7, -3}) {
    Start(Floor + "," + jar);
    BaseBreakableComponent& loaded = *World::Find<BaseBreakableComponent>();
    loaded.ComponentID = "Jar";
    Json section = Json::Object();
    section.AsObject(loaded.SceneName())->AsObject("Jar")->Set("CurrentHits", hits);
    loaded.DeserializeSection(SectionType::Progress, section);
    EXPECT_EQ(loaded.GetHitsLeft(), Clamp(2 - hits, 0, 2));
    EXPECT_EQ(loaded.Enabled(), hits < 2);
    EXPECT_EQ(Named("Whole")->GetComponent<SpriteRenderer>()->Enabled(), hits < 2);
  }
}
