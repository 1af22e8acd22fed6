#pragma once
// Turns the girl's gravity over, or back, as she enters. Where two areas lie over each other, leaving one leaves her to
// the other.

#include "core/triggers/CharacterTrigger.h"

namespace Talvo {

class GravityArea : public CharacterTrigger {
  COMPONENT(GravityArea, CharacterTrigger);

 public:
  bool IsInsideTrigger() const { return m_IsInsideTrigger; }

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;

 private:
  void TrySetGravity(SceneObject& object) const;

  bool Inverse = true;
  Ref<GravityArea> OtherGravityArea;
  bool m_IsInsideTrigger = false;
};

}  // namespace Talvo
