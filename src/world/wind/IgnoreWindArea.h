#pragma once
// Shelters the girl from all wind, for good or for a while after she enters.

#include "core/time/Timer.h"
#include "core/triggers/CharacterTrigger.h"

namespace Talvo {

class IgnoreWindArea : public MainCharacterTrigger {
  COMPONENT(IgnoreWindArea, MainCharacterTrigger);

 public:
  bool IsActive() const { return m_IsActive; }
  void SetActive(bool active) { m_IsActive = active; }   // a shelter for a while goes by its time alone
  bool HasActiveTime() const { return m_HasActiveTime; }

  void OnUpdate() override;

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;

 private:
  bool m_IsActive = true;
  bool m_HasActiveTime = false;
  float m_ActiveTime = 3;                                // seconds
  Timer m_ActiveTimer;
};

}  // namespace Talvo
