#pragma once
// Wind that pushes the girl along one axis while she is inside.

#include "core/triggers/CharacterTrigger.h"

namespace Talvo {

class EnvironmentInteraction;

class WindArea : public MainCharacterTrigger {
  COMPONENT(WindArea, MainCharacterTrigger);

 public:
  Vector2 Direction() const;                // along the area's right axis, or against it
  float Speed() const { return m_IsStrong ? m_StrongSpeed : m_Speed; }
  float Acceleration() const { return m_IsStrong ? m_StrongAcceleration : m_Acceleration; }
  Vector3 Velocity() const { return Vector3(Direction() * Speed()); }

  bool IsActive() const { return m_IsActive; }
  bool IsStrong() const { return m_IsStrong; }
  void SetActive(bool active) { m_IsActive = active; }
  void SetIsStrong(bool strong) { m_IsStrong = strong; }
  void SwitchWindDirection() { m_LeftToRight = !m_LeftToRight; }
  bool IsAffectedByWind(const EnvironmentInteraction&) const { return m_IsActive; }

  float RollTime() const { return m_RollTime; }               // the longest that she rolls when it throws her down
  bool DoEdgeClamping() const { return m_DoEdgeClamping; }    // she stops rolling where the ground ends

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;

 private:
  bool m_IsActive = true;
  bool m_IsStrong = false;
  bool m_LeftToRight = false;
  float m_Speed = 8, m_Acceleration = 20;                     // units per second, and per second squared
  float m_StrongSpeed = 13, m_StrongAcceleration = 25;
  float m_RollTime = 0.5f;                                    // seconds
  bool m_DoEdgeClamping = true;
};

}  // namespace Talvo
