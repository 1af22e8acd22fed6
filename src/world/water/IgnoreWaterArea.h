#pragma once
// A dry place inside water: a cave, a bubble.

#include "core/triggers/CharacterTrigger.h"

namespace Talvo {

class IgnoreWaterArea : public MainCharacterTrigger {
  COMPONENT(IgnoreWaterArea, MainCharacterTrigger);

 public:
  bool IsActive() const { return m_IsActive; }
  void SetActive(bool active) { m_IsActive = active; }

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;

 private:
  bool m_IsActive = true;
};

}  // namespace Talvo
