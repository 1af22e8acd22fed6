/*
 * Moves a leaf along m_Direction with Perlin noise, sends it into a loop by chance, and removes or
 * deactivates it at the end of its life. OnUpdate() draws one noise value and gives it to the
 * mover of the current state; both movers go through Drift() and Turn(). Age m_T drives the noise,
 * the fade and the end, and Reset() sets it back each time the leaf is enabled. Scale, sorting
 * order and noise seed are drawn only in OnStart().
 */
#include "world/plants/Leaf.h"

#include "core/time/PerFrame.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(Leaf, m_Direction, m_Speed, m_SpeedVariation, m_LifeSpan, m_FadeTime, m_InvertPerpendicular, m_NoiseAmplitude,
       m_NoiseFrequency, m_NoiseVelocityMultiplier, m_IsNoiseAdditive, m_LoopFrequency, m_LoopSpeed, m_MinScale,
       m_MaxScale, m_Colors, m_OrdersInLayer, m_SelfDestroy);

namespace {

// The list must not be empty; both callers check that first.
template <class T>
const T& OneOf(const std::vector<T>& all) {
  return all[static_cast<std::size_t>(Random::Shared().Range(0, static_cast<int>(all.size())))];
}

}  // namespace

void Leaf::OnEnable() {
  m_Sprite = GetComponent<SpriteRenderer>();
  m_Animator = GetComponent<Animator>();
  Reset();
}

void Leaf::OnStart() {
  m_Direction = Normalize(m_Direction);
  m_Perp = Vector3(-m_Direction.y, m_Direction.x) * (m_InvertPerpendicular ? -1.0f : 1.0f);
  m_NoiseSeed = Random::Shared().Value() * 360;
  // Again after OnEnable(), so that m_RotZ starts from the seed just drawn.
  Reset();
  if (m_Sprite && !m_OrdersInLayer.empty()) m_Sprite->sortingOrder = OneOf(m_OrdersInLayer);
  const float scale = Random::Shared().Range(m_MinScale, m_MaxScale);
  Object().SetLocalScale({scale, scale, scale});
}

void Leaf::Reset() {
  m_T = 0;
  m_State = State::MOVING;
  m_FlightSpeed = Utils::GetRandomDeviation(m_Speed, m_SpeedVariation);
  m_TurnSpeed = m_LoopSpeed;
  m_Pos = Position();
  // Before Fade(), because a whole colour is assigned here and would overwrite the alpha that
  // Fade() sets.
  if (m_Sprite && !m_Colors.empty()) m_Sprite->color = OneOf(m_Colors);
  m_RotZ = m_NoiseSeed;
  Fade();                                      // it may be drawn before its first update
  RestartAnimationTimer();
}

void Leaf::RestartAnimationTimer() { m_AnimationTimer.Start(Random::Shared().Range(0.1f, 1.0f)); }

void Leaf::OnUpdate() {
  if (Utils::DeltaTime <= 0) return;
  if (m_AnimationTimer.IsElapsed()) {
    if (m_Animator) m_Animator->SetTrigger("Switch");
    RestartAnimationTimer();
  }
  const float noise = PerlinNoise(m_T * m_NoiseFrequency + m_NoiseSeed, m_NoiseSeed);
  if (m_State == State::MOVING) UpdateMoving(noise);
  else UpdateLooping(noise);
  Fade();
  m_T += Utils::DeltaTime;
}

void Leaf::UpdateMoving(float noise) {
  const Vector3 before = m_Pos;
  Drift(m_Direction, noise);
  Turn(-40);
  // Tested only while MOVING, so a leaf that outlives its span in a loop finishes the loop first.
  if (m_T > m_LifeSpan) return m_SelfDestroy ? World::Destroy(Object()) : Object().SetActive(false);
  if (noise >= 0.5f || !PerFrame::Happens(m_LoopFrequency * 0.003f)) return;
  m_LoopV = Normalize(m_Pos - before);
  m_State = State::LOOPING;
  // A factor from 0.5 to 1.5 on the last turn speed, not on m_LoopSpeed: after two loops it may be
  // anywhere from 0.25 to 2.25 times the start, until Reset().
  m_TurnSpeed *= 0.5f + Random::Shared().Value();
}

void Leaf::UpdateLooping(float noise) {
  m_LoopV = Quaternion::AroundZ(m_TurnSpeed * PerFrame::Frames()) * m_LoopV;
  // The mean of both headings stretches the circle along the flight: full speed when they agree,
  // none when they are opposite.
  Drift((m_LoopV + m_Direction) * 0.5f, noise);
  Turn(-120);
  // Both are unit vectors, so 0.1 apart is an angle of about 5.7 degrees.
  if (Length(m_LoopV - m_Direction) < 0.1f) m_State = State::MOVING;
}

void Leaf::Drift(const Vector3& way, float noise) {
  m_Pos += way * ((m_FlightSpeed + noise * m_NoiseVelocityMultiplier) * Utils::DeltaTime);
  const Vector3 shown = m_Pos + m_Perp * ((noise - 0.5f) * m_NoiseAmplitude);
  if (m_IsNoiseAdditive) m_Pos = shown;
  Object().SetPosition(shown);
}

void Leaf::Turn(float degreesPerSecond) {
  m_RotZ = std::fmod(m_RotZ + degreesPerSecond * Utils::DeltaTime, 360.0f);
  Object().SetLocalRotation(Quaternion::AroundZ(m_RotZ));
}

void Leaf::Fade() {
  if (!m_Sprite || m_FadeTime <= 0) return;
  // With a span of 5 and a fade of 1, alpha rises during the first second, is left alone until 4,
  // and is 0.5 at 4.5.
  if (m_T < m_FadeTime) m_Sprite->color.a = m_T / m_FadeTime;
  else if (m_LifeSpan - m_T < m_FadeTime) m_Sprite->color.a = Max(0.0f, m_LifeSpan - m_T) / m_FadeTime;
}

}  // namespace Talvo
