// What level data does with trigger volumes.

#include "LoadLevel.h"
#include "core/triggers/ActivableComponent.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/animation/Animator.h"
#include "world/triggers/ActivateDeactivateComponents.h"

using namespace Talvo;

namespace {

class Switches : public Component {
  COMPONENT(Switches, Component);

 public:
  ActivateDeactivateComponents list;
};
FIELDS(Switches, list);

}  // namespace

TEST(Triggers, AnActivationListSwitchesWhatIsThereBothWays) {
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
  EXPECT_TRUE(once.Allows(true) && always.Allows(false) && always.Allows(false));
  EXPECT_FALSE(once.Allows(true) || once.Allows(false));
}
