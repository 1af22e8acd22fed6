/*
 * Plays a star's short answer when it is judged. PlaySuccess and PlayFail choose colours, scale
 * and duration; Play applies them and starts the timer. While that runs, OnUpdate fades the star
 * to white, shrinks it back and drives the wave, which it hides at the end.
 */
#include "world/fireflies/FirefliesRunwayTarget.h"

#include "core/time/Easing.h"

namespace Talvo {

FIELDS(FirefliesRunwayTarget, m_Target, m_Wave, m_MagicWaveAnimator, m_TargetAnimator, m_TargetFeedbakScale,
       m_WaveSuccessDuration, m_WaveSuccessScale, m_TargetSuccessColor, m_WaveFailDuration, m_WaveFailScale,
       m_TargetFailColor);

void FirefliesRunwayTarget::OnCreate() {
  BoidPath::OnCreate();
  // Kept once, before anything plays, so that a repeated Play scales from the true size and does
  // not add up.
  if (m_Target) m_TargetInitialScale = m_Target->Object().LocalScale();
  if (m_TargetAnimator) m_TargetAnimator->Init();
}

void FirefliesRunwayTarget::PlaySuccess() {
  Play(Color::White, m_WaveSuccessScale, m_TargetSuccessColor, m_WaveSuccessDuration);
  if (m_MagicWaveAnimator) m_MagicWaveAnimator->PlayAnimation(0);
}
void FirefliesRunwayTarget::PlayFail() {
  Play({0, 0, 0, 1}, m_WaveFailScale, m_TargetFailColor, m_WaveFailDuration);
}

void FirefliesRunwayTarget::Play(const Color& wave, const Vector3& waveScale, const Color& star, float duration) {
  if (m_Wave) {
    m_Wave->color = wave;
    m_Wave->Object().SetLocalScale(waveScale);
    m_Wave->Object().SetActive(true);
  }
  if (m_Target) m_Target->Object().SetLocalScale(m_TargetInitialScale * m_TargetFeedbakScale);
  m_TargetColor = star;
  m_Timer.Start(duration);
}

void FirefliesRunwayTarget::OnUpdate() {
  // Stepped ahead of the timer check, so they also run between two plays.
  for (SimpleSpriteAnimator* animator : {m_MagicWaveAnimator.Get(), m_TargetAnimator.Get()})
    if (animator) animator->OnUpdate();
  if (!m_Timer.IsStarted()) return;
  static const int ProgressId = PropertyId("_Progress");
  const float progress = m_Timer.GetProgressRatio();
  if (m_Wave) m_Wave->GetMaterial().SetFloat(ProgressId, Utils::Easing::EaseOutCubic(progress));
  if (m_Target) {
    m_Target->color = Lerp(m_TargetColor, Color::White, progress);
    // With 1.3 as feedback scale, the star is 1.15 times its size at half time.
    m_Target->Object().SetLocalScale(m_TargetInitialScale * Lerp(m_TargetFeedbakScale, 1.0f, progress));
  }
  if (!m_Timer.IsElapsed()) return;
  m_Timer.Stop();
  if (m_Wave) m_Wave->Object().SetActive(false);
}

}  // namespace Talvo
