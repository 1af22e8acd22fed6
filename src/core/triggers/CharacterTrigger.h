#pragma once
// Areas: components on an object with a trigger volume, told when a character comes and goes.

#include <utility>

#include "core/Game.h"

namespace Talvo {

class CharacterTrigger : public Component {
  COMPONENT(CharacterTrigger, Component);

 public:
  void DoExitTrigger(SceneObject& object);   // the exit of whoever is inside; nothing when nobody is

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisable() override;                 // forces the exit, with the main character's root

 protected:
  bool Triggered = false;                    // entered and not left since: one flag, however many colliders came

  virtual bool IsDesiredCharacter(SceneObject&) { return true; }
  // For each collider that comes, with its object: that lies below hers, and GetInParents finds her components.
  virtual void OnEnterTrigger(SceneObject&) {}
  virtual void OnExitTrigger(SceneObject&) {}    // once, for the first that goes
};

// Knows only the player.
class MainCharacterTrigger : public CharacterTrigger {
  COMPONENT(MainCharacterTrigger, CharacterTrigger);

 protected:
  bool IsDesiredCharacter(SceneObject& object) override;
};

// For what an area does each time, or the first time alone:
//
//   void OnEnterTrigger(SceneObject&) override { if (m_Triggered.Allows(m_TriggerOnce)) Ring(); }
struct Once {
  bool Allows(bool onlyOnce) { return !std::exchange(used, used || onlyOnce); }
  bool used = false;
};

}  // namespace Talvo
