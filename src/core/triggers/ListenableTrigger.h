#pragma once
// A trigger volume that others follow without being on its object.

#include "core/Game.h"
#include "platform/physics/Collider.h"
#include "platform/scene/LiveList.h"

namespace Talvo {

class ListenableTrigger;

class ITriggerListener {
 public:
  virtual ~ITriggerListener() = default;
  virtual void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider* culprit) = 0;
  virtual void OnListenedTriggerExit(ListenableTrigger& trigger, Collider* culprit) = 0;   // none: it is gone already
};

class ListenableTrigger : public Component {
  COMPONENT(ListenableTrigger, Component);

 public:
  void RegisterListener(ITriggerListener& listener) { m_Listeners.Add(&listener); }   // twice: called twice
  void UnregisterListener(ITriggerListener& listener) { m_Listeners.Remove(&listener); }
  void DoExitTrigger(Collider* culprit);     // the exit of whoever is inside; nothing when nobody is

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisable() override;                 // forces the exit, with the last one that came

 protected:
  virtual bool IsDesiredCharacter(SceneObject&) { return true; }

 private:
  LiveList<Ref<ITriggerListener>> m_Listeners;
  bool Triggered = false;                    // entered and not left since: one flag, however many colliders came
  Ref<Collider> m_EnteredCollider2D;
};

// Knows only the player.
class MainCharacterListenableTrigger : public ListenableTrigger {
  COMPONENT(MainCharacterListenableTrigger, ListenableTrigger);

 protected:
  bool IsDesiredCharacter(SceneObject& object) override;
};

}  // namespace Talvo
