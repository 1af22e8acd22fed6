/*
 * The base class receives both switching calls and compares each with Callback; on a match it
 * hands the PlayerProgressionManager to Act. A derived class only supplies Act and the fields that
 * say what to change. A new kind of lock therefore needs no handling of enable and disable of its
 * own.
 */
#pragma once
// Components that lock or unlock something as soon as their object is switched on, or off.

#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

class OnActivation : public Component {
  COMPONENT(OnActivation, Component);

 public:
  NESTED_ENUM_TABLE(UnlockCallback, OnEnable = 0, OnDisable = 1);

  void OnEnable() override { CallAt(UnlockCallback::OnEnable); }
  void OnDisable() override { CallAt(UnlockCallback::OnDisable); }

 protected:
  // Gets a reference because CallAt has already dealt with a missing manager.
  virtual void Act(PlayerProgressionManager& progression) = 0;

 private:
  void CallAt(UnlockCallback moment);
  // Without another value in the data, the change happens when the object is switched off.
  UnlockCallback Callback = UnlockCallback::OnDisable;
};

class UnlockPowerOnActivation : public OnActivation {
  COMPONENT(UnlockPowerOnActivation, OnActivation);

 protected:
  void Act(PlayerProgressionManager& progression) override { progression.UnlockPower(Power, false); }

 private:
  PlayerProgressionManager::CharacterPower Power = PlayerProgressionManager::CharacterPower::None;
};

class LockPowerOnActivation : public OnActivation {
  COMPONENT(LockPowerOnActivation, OnActivation);

 protected:
  void Act(PlayerProgressionManager& progression) override { progression.LockPower(Power); }

 private:
  PlayerProgressionManager::CharacterPower Power = PlayerProgressionManager::CharacterPower::None;
};

class LockColorOnActivation : public OnActivation {
  COMPONENT(LockColorOnActivation, OnActivation);

 protected:
  void Act(PlayerProgressionManager& progression) override;

 private:
  // Several may be set at once. A colour left false is not touched, rather than unlocked.
  bool Red = false, Green = false, Blue = false, Yellow = false, Lilac = false, Black = false;
};

}  // namespace Talvo
