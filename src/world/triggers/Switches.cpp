// Areas that switch something as somebody comes or goes.

#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "core/triggers/CharacterTrigger.h"
#include "input/CustomInputManager.h"
#include "platform/physics/Collider.h"
#include "world/triggers/ActivateDeactivateComponents.h"
#include "world/triggers/RemoteTriggerableObject.h"

namespace Talvo {

// --- for whoever comes -------------------------------------------------------------------------------------------

class ActivateDeactivateComponentsTrigger : public CharacterTrigger {
  COMPONENT(ActivateDeactivateComponentsTrigger, CharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override {
    // m_Triggered is consulted at every entry and decides, given m_TriggerOnce, whether the action
    // may run. Leaving does nothing here, so whatever the action did stays done.
    if (m_Triggered.Allows(m_TriggerOnce)) m_Components.DoAction();
  }

 private:
  bool m_TriggerOnce = false;
  ActivateDeactivateComponents m_Components;
  Once m_Triggered;
};
FIELDS(ActivateDeactivateComponentsTrigger, m_TriggerOnce, m_Components);

// Takes any collider, not only the girl's. With onlyInsideTrigger it doesn't count who is inside:
// if two colliders are in and one leaves, the objects switch back though the other remains.
class ActivationToggler : public Component {
  COMPONENT(ActivationToggler, Component);

 public:
  void OnCreate() override {
    // Objects that are to be switched on must start out off, or the first entry would change
    // nothing. With enable false they keep the state the level gave them until somebody comes.
    if (enable) Switch(false);
  }
  void OnTriggerEnter(Collider&) override { Switch(enable); }
  void OnTriggerExit(Collider&) override {
    if (onlyInsideTrigger) Switch(!enable);
  }

 private:
  void Switch(bool active) {
    // An empty entry in the list is passed over, so the rest still switch.
    for (SceneObject* object : objectList)
      if (object) object->SetActive(active);
  }

  bool enable = true;                 // or else they go off
  bool onlyInsideTrigger = false;
  std::vector<Ref<SceneObject>> objectList;
};
FIELDS(ActivationToggler, enable, onlyInsideTrigger, objectList);

// --- for the girl ------------------------------------------------------------------------------------------------

class EnableBehaviourTrigger : public MainCharacterTrigger {
  COMPONENT(EnableBehaviourTrigger, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override {
    // Sets a fixed state rather than flipping it, so coming again changes nothing more. Nothing is
    // undone as she leaves.
    if (Bhv) Bhv->SetEnabled(IsEnabled);
  }

 private:
  Ref<Component> Bhv;
  bool IsEnabled = true;
};
FIELDS(EnableBehaviourTrigger, Bhv, IsEnabled);

// Sets gameplay input to one fixed state as she comes and doesn't restore it as she goes. Giving
// input back takes something else, such as a second area with m_EnableGameinput on.
class EnableGameInputTrigger : public MainCharacterTrigger {
  COMPONENT(EnableGameInputTrigger, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override {
    CustomInputManager* input = MainManager::InputManager();
    if (input && !Utils::IsPlayerInGhostMode()) input->IsGameplayInputEnabled = m_EnableGameinput;
  }

 private:
  bool m_EnableGameinput = false;
};
FIELDS(EnableGameInputTrigger, m_EnableGameinput);

// Does something to its targets as she comes, as she goes, or both: each time or once.
class TargetsTrigger : public Component {
  COMPONENT(TargetsTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override { Pass(other, true, m_UseOnEnter, m_OnEnterOnce, m_OnEnterUsed); }
  void OnTriggerExit(Collider& other) override { Pass(other, false, m_UseOnExit, m_OnExitOnce, m_OnExitUsed); }

 protected:
  // Called for each target that is present, once Pass has let the event through. `girl` is the
  // collider that touched the area, not the area's own.
  virtual void Act(SceneObject& target, Collider& girl, bool enters) = 0;

 private:
  void Pass(Collider& other, bool enters, bool use, bool once, Once& used) {
    // The Once is asked last, so a stranger's collider or a side that is switched off never
    // reaches it. Asked earlier, it could count a passage that did nothing.
    if (!Utils::IsPlayer(other.Object()) || !use || !used.Allows(once)) return;
    for (SceneObject* target : m_Targets)
      if (target) Act(*target, other, enters);
  }

  std::vector<Ref<SceneObject>> m_Targets;
  bool m_UseOnEnter = false, m_OnEnterOnce = false;
  bool m_UseOnExit = false, m_OnExitOnce = false;
  // One for each side, so a single use on entry leaves the exit its own.
  Once m_OnEnterUsed, m_OnExitUsed;
};
FIELDS(TargetsTrigger, m_Targets, m_UseOnEnter, m_OnEnterOnce, m_UseOnExit, m_OnExitOnce);

class ActivateObjectOnPlayerCollision : public TargetsTrigger {
  COMPONENT(ActivateObjectOnPlayerCollision, TargetsTrigger);

 protected:
  void Act(SceneObject& target, Collider&, bool enters) override {
    // Both states are false by default: a side that is in use switches its targets off unless told
    // otherwise.
    target.SetActive(enters ? m_ActiveStateOnEnter : m_ActiveStateOnExit);
  }

 private:
  bool m_ActiveStateOnEnter = false, m_ActiveStateOnExit = false;
};
FIELDS(ActivateObjectOnPlayerCollision, m_ActiveStateOnEnter, m_ActiveStateOnExit);

// Tells components elsewhere.
class ColliderEventTrigger : public TargetsTrigger {
  COMPONENT(ColliderEventTrigger, TargetsTrigger);

 protected:
  void Act(SceneObject& target, Collider& girl, bool enters) override {
    // The component is looked up by name at each event, then cast across to the interface. A
    // missing component and one that doesn't implement the interface both give null, and that
    // target is passed over.
    auto* receiver = dynamic_cast<RemoteTriggerableObject*>(target.GetComponent(m_ComponentName));
    if (!receiver) return;
    if (enters) receiver->OnColliderEnterTrigger(girl);
    else receiver->OnColliderExitTrigger(girl);
  }

 private:
  std::string m_ComponentName;        // the class of the receivers
};
FIELDS(ColliderEventTrigger, m_ComponentName);

}  // namespace Talvo
