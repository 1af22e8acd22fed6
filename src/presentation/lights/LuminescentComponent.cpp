/*
 * Fades sprites and colours between a lit and an unlit look. The trigger events and the override
 * calls both end in OnEnter or OnExit, which set a direction and start the one timer they share.
 * OnUpdate then turns the timer's progress into alphas and colours until it has elapsed.
 */
#include "presentation/lights/LuminescentComponent.h"

#include "audio/AudioManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(LuminescentComponent::ColoredObject, Sprites, OffColor, OnColor);
FIELDS(LuminescentComponent, LightOnCurve, LightOffCurve, LightOnTime, LightOffTime, SpritesOn, SpritesOff,
       m_LuminiscentComponent, ObjectsToColor, AudioEvent);
OPERATIONS(LuminescentComponent, TurnOnOverride, TurnOffOverride);

namespace {

void SetAlpha(const std::vector<Ref<SpriteRenderer>>& sprites, float alpha) {
  for (SpriteRenderer* sprite : sprites)
    if (sprite) sprite->color.a = alpha;
}

}  // namespace

void LuminescentComponent::OnStart() {
  SetAlpha(SpritesOn, 0);
  SetAlpha(SpritesOff, 1);
  // m_InsideTrigger is still false here, so progress 1 means fully unlit and gives the off
  // colours.
  ColorObjects(1);
}

void LuminescentComponent::OnTriggerEnter(Collider& other) {
  if (!m_OverrideTrigger && Utils::IsPlayer(other.Object())) OnEnter();
}
void LuminescentComponent::OnTriggerExit(Collider& other) {
  if (!m_OverrideTrigger && Utils::IsPlayer(other.Object())) OnExit();
}

void LuminescentComponent::OnEnter() {
  Fade(true, LightOnTime);
  if (m_LuminiscentComponent) m_LuminiscentComponent->TurnOn();
  AudioManager::Post(AudioEvent, &Object());
}
void LuminescentComponent::OnExit() {
  Fade(false, LightOffTime);
  if (m_LuminiscentComponent) m_LuminiscentComponent->TurnOff();
}

void LuminescentComponent::TurnOnOverride() {
  m_OverrideTrigger = true;
  OnEnter();
}
void LuminescentComponent::TurnOffOverride() {
  // Gives the decision back to the trigger volume and fades out at once, even if the girl stands
  // inside.
  m_OverrideTrigger = false;
  OnExit();
}

void LuminescentComponent::Fade(bool inside, float duration) {   // from the mirrored point of a fade that still runs
  const bool fading = m_LightTimer.IsStarted() && !m_LightTimer.IsElapsed();
  m_InsideTrigger = inside;
  // If she leaves 30% into lighting up, the fade out of 0.5 s starts at 0.7 * 0.5 = 0.35 s.
  // ColorObjects then gets 1 - 0.7 = 0.3 and the colours don't jump. The alphas join up as well
  // only where the two curves mirror each other.
  m_LightTimer.Start(duration, fading ? m_LightTimer.GetInverseProgressRatio() * duration : 0);
}

void LuminescentComponent::OnUpdate() {
  if (!m_LightTimer.IsStarted()) return;
  const float progress = m_LightTimer.GetProgressRatio();
  const Curve& curve = m_InsideTrigger ? LightOnCurve : LightOffCurve;
  SetAlpha(SpritesOn, curve.Evaluate(progress));
  SetAlpha(SpritesOff, curve.Evaluate(1 - progress));
  ColorObjects(progress);
  // Comes last, so that the frame on which the timer elapses still writes its alphas and colours.
  m_LightTimer.StopIfElapsed();
}

void LuminescentComponent::ColorObjects(float progress) {
  const float lit = m_InsideTrigger ? progress : 1 - progress;
  // Alpha is forced to 1 after SetAlpha has run, so a sprite that is also in SpritesOn or
  // SpritesOff would lose its fade.
  for (const ColoredObject& object : ObjectsToColor)
    for (SpriteRenderer* sprite : object.Sprites)
      if (sprite) sprite->color = Lerp(object.OffColor, object.OnColor, lit).WithAlpha(1);
}

}  // namespace Talvo
