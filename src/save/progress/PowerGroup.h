/*
 * Ties the switching of an object to one power: the power picks the list in the progression, and
 * the action decides whether unlocked means shown.
 */
#pragma once

#include "save/progress/PlayerProgressionManager.h"
#include "save/progress/SwitchedGroup.h"

namespace Talvo {

// Shows or hides its object while the girl has a power.
class PowerGroup : public SwitchedGroup {
  COMPONENT(PowerGroup, SwitchedGroup);

 public:
  NESTED_ENUM_TABLE(Action, ShowWithPower = 0, HideWithPower = 1);
  PlayerProgressionManager::CharacterPower Power() const { return m_Power; }

  void OnEnable() override;
  void OnDisable() override;

 protected:
  // False for HideWithPower, so SetLook(true) hides the object and SetLook(false) shows it.
  bool ShowsUnlocked() const override { return m_Action == Action::ShowWithPower; }

 private:
  PlayerProgressionManager::CharacterPower m_Power = PlayerProgressionManager::CharacterPower::None;
  Action m_Action = Action::ShowWithPower;
};

}  // namespace Talvo
