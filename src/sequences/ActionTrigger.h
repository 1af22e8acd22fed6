#pragma once
// Hosts an action wrapper in a trigger volume. One line in a source file makes such a component:
//
//   ACTION_TRIGGER(UnlockPowerActionTrigger, UnlockPowerActionWrapper, OnceForPlayer);
//
//   { "type": "UnlockPowerActionTrigger", "Action": { "m_PowerToUnlcok": "Dive" } }

#include "core/Utils.h"
#include "platform/physics/Collider.h"
#include "save/persistent/PersistentComponent.h"
#include "sequences/BaseActionWrapper.h"

namespace Talvo {

// Whom a volume fires for. Without any, for whatever the level's layers let in.
struct TriggerRules {
  bool player = false, animals = false;
  bool once = false;
  bool releasedOnExit = false;       // what the action holds is given back when she leaves

  bool Accept(const SceneObject& visitor) const {
    return (!player && !animals) || (player && Utils::IsPlayer(visitor)) || (animals && Utils::IsTagFromAnimal(visitor));
  }
};
inline constexpr TriggerRules ForPlayer{.player = true}, ForPlayerAndAnimals{.player = true, .animals = true},
    OnceForPlayer{.player = true, .once = true}, OnceForPlayerAndAnimals{.player = true, .animals = true, .once = true},
    OnceForAll{.once = true}, WhilePlayerIsInside{.player = true, .releasedOnExit = true};

template <class Wrapper, TriggerRules Rules, class Base = Component>
class ActionTrigger : public Base {
  COMPONENT(ActionTrigger, Base);

 public:
  void OnTriggerEnter(Collider& other) override {
    if (!Rules.Accept(other.Object())) return;
    OnVisit();
    if (m_Triggered) return;
    m_Triggered = Rules.once;
    Action.DoAction();
  }
  void OnTriggerExit(Collider& other) override {
    if (Rules.releasedOnExit && Rules.Accept(other.Object())) Action.OnFinishAction();
  }

 protected:
  virtual void OnVisit() {}          // each one, before the action

  Wrapper Action;
  bool m_Triggered = false;
};

template <class Wrapper, TriggerRules Rules, class Base>
const TypeInfo& ActionTrigger<Wrapper, Rules, Base>::StaticType() {
  static const TypeInfo type =
      platform::detail::MakeType<ActionTrigger>("ActionTrigger", {PLATFORM_FIELD(ActionTrigger, Action)});
  return type;
}

}  // namespace Talvo

#define ACTION_TRIGGER(Name, Wrapper, Rules)            \
  class Name : public ActionTrigger<Wrapper, Rules> {   \
    COMPONENT(Name, ActionTrigger);                     \
  };                                                    \
  FIELDS(Name)

// Fires once in the whole game.
#define PERSISTENT_ACTION_TRIGGER(Name, Wrapper, Rules)                                         \
  class Name : public ActionTrigger<Wrapper, Rules, PersistentComponent> {                      \
    COMPONENT(Name, ActionTrigger);                                                             \
    void ListSaved(SavedFields& saved) override { saved("Triggered", m_Triggered); }            \
  };                                                                                            \
  FIELDS(Name)
