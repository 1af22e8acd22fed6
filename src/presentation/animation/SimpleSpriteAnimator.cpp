/*
 * Turns elapsed time into the index of a sprite. Each way of playing goes through Start, which
 * sets the timer and forgets the last frame, and then UpdateAnimation, which shows the frame that
 * is due and, once the time is over, loops, moves on to another animation or stops. OnUpdate does
 * nothing while the timer is not started.
 */
#include "presentation/animation/SimpleSpriteAnimator.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(SimpleSpriteAnimator::SimpleAnimation, Duration, Loop, Sprites, PlayNextAnimationProbability,
       NextAnimationIdxOffset);
FIELDS(SimpleSpriteAnimator, m_Animations, m_StartAnimation, m_StartOnRandomFrame, m_DeactivateOnFinish, m_PlayOnStart,
       m_PlayAll, m_Renderer);

void SimpleSpriteAnimator::Init() {
  if (!m_PlayOnStart) return;
  bool random = m_StartOnRandomFrame && !m_Animations.at(m_StartAnimation).Sprites.empty();
  PlayAnimation(m_StartAnimation, random ? Random::Shared().Value() : 0);
}

void SimpleSpriteAnimator::PlayAnimationFromFrame(int idx, int startFrame) {
  // At least 1, so an empty list does not divide by zero; frame 3 of 12 starts at 0.25.
  int count = Max(1, static_cast<int>(m_Animations.at(idx).Sprites.size()));
  PlayAnimation(idx, static_cast<float>(startFrame) / static_cast<float>(count));
}

void SimpleSpriteAnimator::PlayAnimationOnRandomFrame(int idx) { PlayAnimation(idx, Random::Shared().Value()); }

void SimpleSpriteAnimator::PlayAnimation(int idx, float normalizedTime) {
  Start(idx, normalizedTime);
  UpdateAnimation();
}

void SimpleSpriteAnimator::Start(int idx, float normalizedTime) {
  float duration = m_Animations.at(idx).Duration;
  m_CurrentIdx = idx;
  m_CurrentFrameIdx = -1;
  m_Timer.Start(duration, normalizedTime * duration);
}

void SimpleSpriteAnimator::OnUpdate() {
  if (m_Timer.IsStarted()) UpdateAnimation();
}

void SimpleSpriteAnimator::UpdateAnimation() {
  ShowFrame();
  const SimpleAnimation& animation = m_Animations.at(m_CurrentIdx);
  if (!m_Timer.IsElapsed()) return;

  if (!animation.Loop) {
    m_Timer.Stop();
  } else if (!m_PlayAll || Random::Shared().Value() > animation.PlayNextAnimationProbability) {
    // Time past the end is carried into the next pass to keep the rhythm: 1.05 of a duration of 1
    // restarts at 0.05, and a long pause counts as one pass at most.
    float beyond = Clamp(m_Timer.GetElapsedTime() - animation.Duration, 0.0f, animation.Duration);
    return m_Timer.Start(animation.Duration, beyond);
  }
  if (m_PlayAll) {   // one follows another in a frame: a row of very short ones would never end
    Start((m_CurrentIdx + animation.NextAnimationIdxOffset) % static_cast<int>(m_Animations.size()), 0);
    ShowFrame();
  } else if (m_DeactivateOnFinish) {
    Object().SetActive(false);
  }
}

void SimpleSpriteAnimator::ShowFrame() {
  const SimpleAnimation& animation = m_Animations.at(m_CurrentIdx);
  int count = static_cast<int>(animation.Sprites.size());
  // Progress 0.5 of 4 sprites gives frame 2; progress 1 would give 4 and is held at 3. An empty
  // list gives -1 and shows nothing.
  int frame = Min(static_cast<int>(m_Timer.GetProgressRatio() * static_cast<float>(count)), count - 1);
  if (frame < 0 || frame == m_CurrentFrameIdx) return;
  m_CurrentFrameIdx = frame;
  if (m_Renderer) m_Renderer->sprite = animation.Sprites.at(frame);
  OnFrameUpdated();
}

}  // namespace Talvo
