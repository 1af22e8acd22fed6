#pragma once
// A leaf that drifts, turns a loop now and then, and fades.

#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class Leaf : public Component {
  COMPONENT(Leaf, Component);

 public:
  NESTED_ENUM_TABLE(State, MOVING = 0, LOOPING = 1);

  void OnEnable() override;                   // begins anew from where it is
  void OnStart() override;
  void OnUpdate() override;

 private:
  void Reset();
  void UpdateMoving(float noise);
  void UpdateLooping(float noise);
  void Drift(const Vector3& way, float noise);
  void Turn(float degreesPerSecond);
  void Fade();
  void RestartAnimationTimer();

  Vector3 m_Direction;
  float m_Speed = 1.5f, m_SpeedVariation = 0.5f;
  float m_LifeSpan = 5, m_FadeTime = 1;       // seconds
  bool m_InvertPerpendicular = false;
  float m_NoiseAmplitude = 0.05f, m_NoiseFrequency = 1, m_NoiseVelocityMultiplier = 1.5f;
  bool m_IsNoiseAdditive = true;              // it drifts off its line instead of weaving about it
  float m_LoopFrequency = 1;
  float m_LoopSpeed = 1;                      // degrees a frame
  float m_MinScale = 0.01f, m_MaxScale = 1;
  std::vector<Color> m_Colors;
  std::vector<int> m_OrdersInLayer;           // none: as it is
  bool m_SelfDestroy = false;

  Ref<SpriteRenderer> m_Sprite;
  Ref<Animator> m_Animator;
  State m_State = State::MOVING;
  float m_T = 0;                              // age
  float m_FlightSpeed = 0, m_TurnSpeed = 0;   // this time
  float m_RotZ = 0;
  float m_NoiseSeed = 0;                      // 0..360
  Vector3 m_Pos, m_Perp, m_LoopV;
  Timer m_AnimationTimer;
};

}  // namespace Talvo
