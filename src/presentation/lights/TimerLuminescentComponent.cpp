/*
 * A light with four states, moved on by one timer. TurnOn and TurnOff start the timer, and
 * OnUpdate sets the alpha from its progress and takes the next state once it has elapsed.
 */
#include "presentation/lights/TimerLuminescentComponent.h"

namespace Talvo {

FIELDS(TimerLuminescentComponent, TimeToTurnOn, TimeToTurnOff, CurveToTurnOn, CurveToTurnOff, m_SpritesToFade,
       ObjectsToToggle, TurnOffAutomatically);

void TimerLuminescentComponent::TurnOn() {
  if (m_State == State::TurningOn || m_State == State::On) return;
  // While turning off, the objects are still in their lit state, and toggling them again would put
  // them out.
  if (m_State == State::Off) ToggleObjects();
  const bool fading = m_Timer.IsStarted() && !m_Timer.IsElapsed();
  // Caught 5 s into a 20 s fade out, a 1 s fade in starts at 0.75 s.
  m_Timer.Start(TimeToTurnOn, fading ? m_Timer.GetInverseProgressRatio() * TimeToTurnOn : 0);
  m_State = State::TurningOn;
}

void TimerLuminescentComponent::TurnOff(bool immediate) {
  m_State = State::TurningOff;
  // Even when immediate, the end is reached in OnUpdate and not within this call.
  m_Timer.Start(immediate ? 0 : TimeToTurnOff);
}

void TimerLuminescentComponent::EndTurnOff() {
  m_State = State::Off;
  SetAlpha(0);
  ToggleObjects();
}

void TimerLuminescentComponent::OnUpdate() {
  if (m_State == State::TurningOn) {
    SetAlpha(CurveToTurnOn.Evaluate(m_Timer.GetProgressRatio()));
    if (!m_Timer.IsElapsed()) return;
    if (TurnOffAutomatically) TurnOff();
    else m_State = State::On;
  } else if (m_State == State::TurningOff) {
    SetAlpha(CurveToTurnOff.Evaluate(m_Timer.GetProgressRatio()));
    if (!m_Timer.IsElapsed()) return;
    m_Timer.Stop();
    EndTurnOff();
  }
}

void TimerLuminescentComponent::SetAlpha(float alpha) {
  for (SpriteRenderer* sprite : m_SpritesToFade)
    if (sprite) sprite->color.a = alpha;
}
void TimerLuminescentComponent::ToggleObjects() {
  // Each object flips its own state, so one placed active is inactive while the light is out, and
  // one placed inactive does the opposite.
  for (SceneObject* object : ObjectsToToggle)
    if (object) object->SetActive(!object->ActiveSelf());
}

}  // namespace Talvo
