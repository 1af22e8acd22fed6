// What level data does with trigger volumes.

#include "VisitorTest.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "save/persistent/PersistentComponent.h"
#include "world/triggers/ActivateDeactivateComponents.h"
#include "world/triggers/RemoteTriggerableObject.h"

using namespace Talvo;

namespace {

// Gives the list a component to live in, so that the JSON of a level can fill it under the field
// name list.
class Switches : public Component {
  COMPONENT(Switches, Component);

 public:
  ActivateDeactivateComponents list;
};
FIELDS(Switches, list);

class Receiver : public Component, public RemoteTriggerableObject {
  COMPONENT(Receiver, Component);

 public:
  int enters = 0, exits = 0;
  void OnColliderEnterTrigger(Collider&) override { ++enters; }
  void OnColliderExitTrigger(Collider&) override { ++exits; }
};
FIELDS(Receiver);

class AreasTest : public VisitorTest {
 protected:
  static float Alpha(std::string_view name) { return Named(name)->GetComponent<SpriteRenderer>()->color.a; }
};

const std::string Lamp = R"({"name": "Lamp", "id": "lamp", "components": [{"type": "SpriteRenderer"}]})";
// The id still works while the object is inactive, which is how an area's #lamp reaches it
// although Named cannot.
const std::string HiddenLamp = R"({"name": "Lamp", "id": "lamp", "active": false, "components": [{"type": "SpriteRenderer"}]})";

}  // namespace

TEST(Triggers, AnActivationListSwitchesWhatIsThereBothWays) {
  // The first entry names no object and the wheel has no Renderer. Both must be passed over
  // without keeping the entries behind them from taking effect.
  LoadLevel(R"([{"name": "Holder", "components": [{"type": "Switches", "list": {"m_Elements": [
        {"m_Components": [{"m_Component": "Object", "m_Active": true}]},
        {"m_Object": "#wheel", "m_Components": [{"m_Component": "Renderer", "m_Active": true},
                                                {"m_Component": "Animator", "m_Active": false}]},
        {"m_Object": "#door", "m_Components": [{"m_Component": "Object", "m_Active": true}]}]}}]},
      {"id": "wheel", "name": "Wheel", "components": [{"type": "Animator"}]},
      {"id": "door", "name": "Door"}])");
  const ActivateDeactivateComponents& list = World::Find<Switches>()->list;
  const Animator& animator = *World::Find<Animator>();
  const SceneObject& door = *World::FindByName("Door");
  list.DoAction();
  EXPECT_FALSE(animator.Enabled());
  EXPECT_TRUE(door.ActiveSelf());
  list.DoActionInverted();
  EXPECT_TRUE(animator.Enabled());
  EXPECT_FALSE(door.ActiveSelf());
}

TEST(Triggers, OnceAllowsTheFirstTimeAloneOrEachTime) {
  Once once, always;
  // Allows(true) uses up its one time, while two calls with false on the other Once both pass. The
  // used one then refuses even when asked with false. On success no call is skipped, as && goes on
  // after true and || after false.
  EXPECT_TRUE(once.Allows(true) && always.Allows(false) && always.Allows(false));
  EXPECT_FALSE(once.Allows(true) || once.Allows(false));
}

// Whether the lamp is lit before she comes, while she is there, after she left, and when she is there again.
TEST_F(AreasTest, SwitchObjectsAsSheComesAndGoes) {
  const struct { const char* area; bool litAtFirst; const char* expected; } cases[] = {
      {R"({"type": "ActivationToggler", "objectList": ["#lamp"]})", true, "0111"},
      {R"({"type": "ActivationToggler", "objectList": ["#lamp"], "onlyInsideTrigger": true})", true, "0101"},
      {R"({"type": "ActivationToggler", "objectList": ["#lamp"], "enable": false})", true, "1000"},
      {R"({"type": "ActivateObjectOnPlayerCollision", "m_Targets": ["#lamp"], "m_UseOnEnter": true, "m_OnEnterOnce": true,
           "m_ActiveStateOnEnter": true, "m_UseOnExit": true})", false, "0100"},
      {R"({"type": "ObjectActiveTrigger", "Object": "#lamp", "TriggeredAction": "Destroy"})", true, "1000"},
      {R"({"type": "ObjectActiveTrigger", "Object": "#lamp", "TriggerOnce": false, "DisableOnExit": true})", false, "0101"},
      {R"({"type": "ActivateDeactivateComponentsTrigger", "m_Components": {"m_Elements": [
           {"m_Object": "#lamp", "m_Components": [{"m_Component": "Object", "m_Active": true}]}]}})", false, "0111"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.area);
    // A lamp that begins lit and yet reads 0 at first, as in the first two rows, was put out by
    // the area before she came.
    Start((c.litAtFirst ? Lamp : HiddenLamp) + "," + Area(c.area));
    std::string lit;
    for (int i = 0; i < 4; ++i) {
      // Round 0 leaves her away, 1 brings her, 2 sends her off and 3 brings her back. With
      // m_OnEnterOnce the second coming lights nothing, so the fourth row reads 0100.
      if (i > 0) Go(i == 2 ? 50 : 0);
      Wait(0.04f);
      lit += Named("Lamp") ? '1' : '0';
    }
    EXPECT_EQ(lit, c.expected);
  }
}

TEST_F(AreasTest, AnObjectFadesInBeforeItIsThere) {
  static const int AlphaID = PropertyId("_InstanceAlpha");
  auto alpha = [] {
    // This fade is read from the renderer's property block, unlike Alpha, which reads the color.
    MaterialPropertyBlock block;
    Named("Lamp")->GetComponent<SpriteRenderer>()->GetBlock(block);
    return block.GetFloat(AlphaID);
  };
  Start(HiddenLamp + "," + Area(R"({"type": "ObjectActiveTrigger", "Object": "#lamp", "FadeTime": 2})"));
  Enter();
  Wait(1);
  // Enter takes a frame of its own, so 1.02 of the 2 seconds have passed, which makes about 0.51.
  EXPECT_NEAR(alpha(), 0.5f, 0.03f);
  Wait(1.1f);
  EXPECT_EQ(alpha(), 1);
  EXPECT_FALSE(Named("Area")->GetComponent("ObjectActiveTrigger")->Enabled());
}

TEST_F(AreasTest, ATargetMayBeFoundByName) {
  Start(R"({"name": "Lamp"}, {"name": "Other", "children": [{"name": "Lamp", "tag": "Unloadable", "children": [{"name": "Light"}]}]}, )" +
        Area(R"({"type": "ObjectActiveTrigger", "TriggeredAction": "Deactivate", "m_SceneName": "Test", "m_ObjectName": "Lamp"})"));
  Enter();
  // An active Lamp must still be found, while Light tells which of the two was hit, as it hangs
  // under the one tagged Unloadable.
  EXPECT_TRUE(Named("Lamp"));
  EXPECT_FALSE(Named("Light"));
}

TEST_F(AreasTest, SpritesFadeWhileSheIsInsideAndTurnBackFromWhereTheyAre) {
  Start(Lamp + "," + Area(R"({"type": "FadeSpritesArea", "m_Sprites": ["#lamp"], "m_OriginalAlphas": [0.8], "TargetAlpha": 0})"));
  Enter();
  Wait(0.5f);
  // Half of 0.8 is gone after about half a second, so the way back takes as long and the 0.55
  // below is enough.
  EXPECT_NEAR(Alpha("Lamp"), 0.4f, 0.03f);
  Leave();
  EXPECT_NEAR(Alpha("Lamp"), 0.4f, 0.05f);
  Wait(0.55f);
  EXPECT_FLOAT_EQ(Alpha("Lamp"), 0.8f);
}

TEST_F(AreasTest, TheCameraKeepsAnObjectWhileSheIsInside) {
  Start(HiddenLamp + "," + Area(R"({"type": "AttachedObjectToCameraArea", "m_Object": "#lamp", "m_LocalOffset": [1, 2, 3],
      "m_SpriteRenderers": ["#lamp"], "m_SpriteTargetAlpha": [0.5], "m_FadeInDuration": 1, "m_FadeOutDuration": 1})"));
  Enter();
  Wait(0.5f);
  // Taken as a reference while the lamp is active, since Named cannot find it once it is hidden.
  SceneObject& lamp = *Named("Lamp");
  EXPECT_EQ(lamp.Parent(), Named("Camera"));
  EXPECT_EQ(lamp.LocalPosition(), Vector3(1, 2, 3));
  EXPECT_NEAR(Alpha("Lamp"), 0.25f, 0.03f);
  Leave();
  Wait(0.3f);
  EXPECT_TRUE(lamp.ActiveSelf());
  // The fade out begins at about 0.25, half of the target, so it needs only about half of its one
  // second: 0.32 after she left the lamp is still there, at 0.62 it is gone.
  Wait(0.3f);
  EXPECT_FALSE(lamp.ActiveSelf());
  EXPECT_EQ(lamp.Parent(), nullptr);
  // A Ref turns empty when its object is destroyed, which shows that the lamp goes together with
  // its area even after it was given back.
  Ref<SceneObject> kept = &lamp;
  World::Destroy(*Named("Area"));
  Wait(0.1f);
  EXPECT_FALSE(kept);
}

TEST_F(AreasTest, WhatIsHiddenAgainIsNotSavedAsShownWhenItGoesBeforeItsArea) {
  Start(HiddenLamp + "," + Area(R"({"type": "AttachedObjectToCameraArea", "m_Object": "#lamp"})"));
  auto& area = *Named("Area")->GetComponent<PersistentComponent>();
  area.ComponentID = "It";
  Json section = Json::Object();
  // A reference into section, so what each call of savesAsShown writes can be read here.
  Json& saved = *section.AsObject(area.SceneName())->AsObject("It");
  auto savesAsShown = [&] {
    area.SerializeSection(SectionType::Progress, section);
    return saved.AsBool("Visible");
  };
  Enter();
  EXPECT_TRUE(savesAsShown());
  SceneObject& lamp = *Named("Lamp");
  Leave();
  // The lamp goes before its area, so the area has to answer for the saved state without it.
  World::Destroy(lamp);
  Wait(0.1f);
  EXPECT_FALSE(savesAsShown());
}

TEST_F(AreasTest, OthersAreToldOfHerByTheNameOfTheirClass) {
  // The area is a target too but has no Receiver, so it must be passed over. The limit to one time
  // holds for coming alone: two visits give one enter and two exits.
  Start(R"({"name": "Far", "id": "far", "components": [{"type": "Receiver"}]}, )" +
        Area(R"({"type": "ColliderEventTrigger", "m_Targets": ["#far", "#area"], "m_ComponentName": "Receiver",
                 "m_UseOnEnter": true, "m_OnEnterOnce": true, "m_UseOnExit": true})"));
  for (int i = 0; i < 2; ++i) {
    Enter();
    Leave();
  }
  EXPECT_EQ(World::Find<Receiver>()->enters, 1);
  EXPECT_EQ(World::Find<Receiver>()->exits, 2);
}

TEST_F(AreasTest, AnAnimationPlaysOnceOrAgainAfterAPause) {
  for (bool oneShot : {true, false}) {
    Start(R"({"name": "Bird", "id": "bird", "components": [{"type": "Animator"}]}, )" +
          Area(R"({"type": "PlayAnimationTrigger", "m_Animator": "#bird", "AnimationName": "Fly", "AnimationsCount": 2,
                   "CoolDown": 1.2, "IsOneShot": )" + std::string(oneShot ? "true}" : "false}")));
    Animator& bird = *Named("Bird")->GetComponent<Animator>();
    bird.SetController(AnimatorController::FromJson(
        Json::Parse(R"({"states": [{"name": "Sit"}, {"name": "Fly1", "next": "Sit"}, {"name": "Fly2", "next": "Sit"}]})"), "bird"));
    int flights = 0;
    bool flew = false;
    // She comes once and stays, so further flights are due to the pause and not to new visits.
    Enter();
    // 160 frames of 0.02 make 3.2 seconds. With a pause of 1.2, flights begin at about 0, 1.2 and
    // 2.4, and the next at 3.6 would come too late.
    for (int i = 0; i < 160; ++i) {
      Wait(0.02f);
      const bool flies = !bird.CurrentState().IsName("Sit");
      // Counts only the step from Sit to flying, so a flight that lasts several frames adds one.
      flights += flies && !flew;
      flew = flies;
    }
    EXPECT_EQ(flights, oneShot ? 1 : 3);
  }
}
