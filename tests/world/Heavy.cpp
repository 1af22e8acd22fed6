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
    // Tests call this several times, and the power is to be unlocked only once.
    if (!MainManager::PlayerProgression()->IsPowerUnlocked(CharacterPower::Heavy))
      MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
    girl->Teleport({0, height, 0});
    Play("1 1 down 950 400\n3 1 move 950 250\n", 3.5f);
  }
  // Lifts the finger that Fall left down. The state is asserted here because a later Fall needs
  // her light again at its start, or the next landing would not be a new change to stone.
  void TurnBack() {
    Input::TouchUp(1, {950, 250});
    Wait(2);
    ASSERT_EQ(NameOf(fsm->GetCurrentState()), "AgilityGround");
  }
  static SceneObject* Named(std::string_view name) { return World::FindByName(name); }
  // A trigger 8 wide and 4 high around the origin, which is where Fall drops her. The component
  // text is spliced in after a comma, so it must hold at least one component and neither begin nor
  // end with a comma. Components name the collider by the id "area".
  static std::string Area(const std::string& component, const std::string& children = "") {
    return R"({"name": "Area", "id": "area", "layer": "PlayerTrigger", "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [8, 4]}, )" + component + R"(], "children": [)" + children + "]}";
  }
};

const std::string Floor = GirlTest::Line({{-50, 0}, {50, 0}});

}  // namespace

TEST_F(HeavyWorld, BrittleGroundGivesWayToAHeavyLandingAlone) {
  // The real floor lies 8 below the brittle ground, so her height alone tells whether she fell
  // through: 0 on top of it, -8 beneath.
  Start(GirlTest::Line({{-50, -8}, {50, -8}}), {20, -8});
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Heavy, false);
  World::Instantiate(World::LoadTemplate("templates/machines/BrittleGround.json"));
  BaseBreakableComponent& ground = *World::Find<BaseBreakableComponent>();
  girl->Teleport({0, 3, 0});
  Wait(1);
  EXPECT_NEAR(girl->Position().y, 0, 0.01f);
  EXPECT_FALSE(Named("Cracks"));
  // She turns to stone while already standing there. Without a landing this makes cracks but does
  // not break the ground.
  Play("1 1 down 950 400\n3 1 move 950 250\n", 3);
  EXPECT_TRUE(Named("Cracks")) << "she sees that her weight tells";
  EXPECT_FALSE(ground.IsBroken());
  TurnBack();
  Fall(5);
  EXPECT_TRUE(ground.IsBroken());
  EXPECT_NEAR(girl->Position().y, -8, 0.01f);
  EXPECT_FALSE(Named("Boards"));
}

TEST_F(HeavyWorld, AJarBreaksAtItsLastLandingAndStaysBroken) {
  const std::string jar = Area(R"({"type": "BreakableJarComponent", "m_HitsToBreak": 2, "SpritesToHide": ["#whole"],
      "m_Animator": "#whole", "m_Save": false})", R"({"id": "whole", "name": "Whole", "components": [{"type": "SpriteRenderer"}, {"type": "Animator"}]})");
  Start(Floor + "," + jar);
  // Looks the object up at each call, because the scene is loaded again further down and a kept
  // pointer would not outlive that.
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
    // The saved section is keyed by scene name and then by this ID, so it has to be set before
    // anything is read back.
    loaded.ComponentID = "Jar";
    Json section = Json::Object();
    section.AsObject(loaded.SceneName())->AsObject("Jar")->Set("CurrentHits", hits);
    loaded.DeserializeSection(SectionType::Progress, section);
    // Hits beyond the range are cut off at both ends: 7 would leave -5 and gives 0, -3 would leave
    // 5 and gives 2. Once none are left, the component is off and the jar stays hidden.
    EXPECT_EQ(loaded.GetHitsLeft(), Clamp(2 - hits, 0, 2));
    EXPECT_EQ(loaded.Enabled(), hits < 2);
    EXPECT_EQ(Named("Whole")->GetComponent<SpriteRenderer>()->Enabled(), hits < 2);
  }
}

// Makes the entry first and keeps a reference into it, so that what the object writes under the
// same scene name and ID can be read from there. The reference is good only as long as the section
// lives.
static bool SavesAsCompleted(BaseHeavyTriggeredObject& object) {
  object.ComponentID = "It";
  Json section = Json::Object();
  Json& saved = *section.AsObject(object.SceneName())->AsObject("It");
  object.SerializeSection(SectionType::Progress, section);
  return saved.AsBool("Completed");
}

TEST_F(HeavyWorld, ThingsMoveWithHowSheStandsAndStayWhereTheyEnded) {
  // The door has a height for each way she can stand: 0 while she is away, 1 when she stands there
  // light, 3 when heavy. Only the last is the final state, so light visits are undone when she
  // leaves, and a heavy one holds. A move takes 0.2 seconds, well within each wait of 0.6.
  Start(Floor + "," + Area(R"({"type": "HeavyTriggerTransformObject", "m_Colliders": ["#area"], "m_TimeToReach": 0.2, "m_Save": false,
        "m_FinalState": "GroundHeavy", "m_Data": [{"m_SourceTransform": "#door", "m_Targets": [
          {"m_TargetTransform": "#shut", "m_TargetState": "Idle"}, {"m_TargetTransform": "#ajar", "m_TargetState": "GroundAgility"},
          {"m_TargetTransform": "#open", "m_TargetState": "GroundHeavy", "m_ObjectToActivate": "#prize"}]}]})") +
            R"(, {"name": "Door", "id": "door", "position": [5, 0]}, {"id": "shut", "position": [5, 0]}, {"id": "ajar", "position": [5, 1]},
               {"id": "open", "position": [5, 3]}, {"name": "Prize", "id": "prize", "active": false})", {20, 0.1f});
  auto height = [] { return Named("Door")->Position().y; };
  girl->Teleport({0, 0.1f, 0});
  Wait(0.6f);
  EXPECT_EQ(height(), 1);
  girl->Teleport({20, 0.1f, 0});
  Wait(0.6f);
  EXPECT_EQ(height(), 0);
  Fall(2);
  TurnBack();
  girl->Teleport({20, 0.1f, 0});
  Wait(0.6f);
  EXPECT_EQ(height(), 3);
  EXPECT_TRUE(Named("Prize"));
  // What it would save, also after its level was switched off and on.
  auto& door = *World::Find<BaseHeavyTriggeredObject>();
  // Being switched off and on must not reset what has been completed, nor let the door drop.
  door.Object().SetActive(false);
  door.Object().SetActive(true);
  EXPECT_TRUE(SavesAsCompleted(door));
  Wait(0.6f);
  EXPECT_EQ(height(), 3);
}

TEST_F(HeavyWorld, HalfAPairIsNotSavedAsSolvedWhenTheOtherHalfGoesFirst) {
  // The area counts as completed only together with its partner, which is given no collider and so
  // has nothing to sense her with. Once the partner is destroyed, its absence must not pass for
  // completion.
  Start(Floor + "," + Area(R"({"type": "HeavyTriggerTransformObject", "m_Colliders": ["#area"], "m_Save": false,
        "m_FinalState": "GroundAgility", "m_HeavyTriggeredToBeCompleted": "#other"})") +
            R"(, {"name": "Other", "id": "other", "components": [
                {"type": "HeavyTriggerTransformObject", "m_Save": false, "m_FinalState": "GroundAgility"}]})");
  Wait(0.6f);
  auto& half = *Named("Area")->GetComponent<BaseHeavyTriggeredObject>();
  EXPECT_FALSE(SavesAsCompleted(half));
  World::Destroy(*Named("Other"));
  Wait(0.1f);
  EXPECT_FALSE(SavesAsCompleted(half));
}

TEST_F(HeavyWorld, ABalloonSinksUnderHerWeightAlone) {
  Start(Floor + "," + Area(R"({"type": "AirBalloonComponent", "m_Colliders": ["#area"], "m_IdleObject": "#high", "m_HeavyObject": "#low", "m_Save": false})") +
            R"(, {"id": "high", "position": [0, 1]}, {"id": "low", "position": [0, -1]})");
  auto height = [] { return Named("Area")->Position().y; };
  // Her ordinary weight leaves the balloon at its upper mark.
  Wait(2);
  EXPECT_EQ(height(), 1);
  Fall(2);
  EXPECT_EQ(height(), -1);
  TurnBack();
  Wait(1);
  // Three seconds after she is light again it has to be on its way up from -1, not yet back at 1.
  EXPECT_GT(height(), -0.5f);
}

TEST_F(HeavyWorld, ACairnTremblesUnderHerAndBreaksUnderHerWeight) {
  Start(Floor, {20, 0.1f});
  SceneObject& cairn = World::Instantiate(World::LoadTemplate("templates/machines/Cairn.json"));
  const Animator& animator = *cairn.GetComponent<Animator>();
  girl->Teleport({0, 0.1f, 0});
  Wait(0.1f);
  EXPECT_TRUE(animator.CurrentState().IsName("shake"));
  // She has not moved, yet the trembling is over: it answers her arrival, not her standing there.
  Wait(1);
  EXPECT_TRUE(animator.CurrentState().IsName("idle"));
  Fall(3);
  EXPECT_TRUE(animator.CurrentState().IsName("break_idle"));
}
