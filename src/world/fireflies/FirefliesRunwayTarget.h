#pragma once

#include "core/boids/BoidPath.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

// A star that a firefly flies to, and that shows whether that was right.
class FirefliesRunwayTarget : public BoidPath {
  COMPONENT(FirefliesRunwayTarget, BoidPath);

 public:
  void PlaySuccess();
  void PlayFail();

  void OnCreate() override;
  void OnUpdate() override;

 private:
  void Play(const Color& wave, const Vector3& waveScale, const Color& star, float duration);

  Ref<SpriteRenderer> m_Target, m_Wave;          // the wave's material has "_Progress"
  Ref<SimpleSpriteAnimator> m_MagicWaveAnimator, m_TargetAnimator;   // sparkles; the star at rest. Stepped here
  float m_TargetFeedbakScale = 1.3f;             // of the star, from which it shrinks back
  float m_WaveSuccessDuration = 0.45f, m_WaveFailDuration = 0.6f;    // seconds
  Vector3 m_WaveSuccessScale{0.6f, 0.6f, 0.6f}, m_WaveFailScale{0.8f, 0.8f, 0.8f};
  Color m_TargetSuccessColor = Color::White, m_TargetFailColor{0.9f, 0.07f, 0.1f};
  Timer m_Timer;
  Vector3 m_TargetInitialScale;
  Color m_TargetColor = Color::White;            // from which the star fades back
};

}  // namespace Talvo
