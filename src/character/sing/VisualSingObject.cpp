/*
 * Draws a wave as a circle, particles and echoes, and separately keeps an old mask sprite switched
 * off. A wave calls StartSinging, then UpdateVisual with its radius while it is active,
 * StartShrinking when she lets go and StopSinging at the end. UpdateVisual turns the radius into a
 * part of MaxRadius, which sizes the circle and decides when an echo appears. The echoes then fade
 * by their own timers in OnUpdate, until StopSinging hides them and disables the component.
 */
#include "character/sing/VisualSingObject.h"

#include "platform/drawing/Camera.h"
#include "platform/input/Input.h"
#include "presentation/camera/DilateCamera.h"

namespace Talvo {

FIELDS(VisualSingObject::SingEchoVisuals, SelfRenderer, PercentageToSpawn);
FIELDS(VisualSingObject, RadiusRenderer, SortingLayer, SortingOrder, MaxRadius, TimeToFadeEcho, TimeToFadeOnShrink,
       LoopParticles, StopParticle, EchoVisuals);
FIELDS(SingMaskComponent, m_Particles, m_Camera, m_Scale, m_Curve, m_ScaleTime, m_NoiseFrequencyX, m_NoiseFrequencyY,
       m_NoiseOffsetX, m_NoiseOffsetY, m_NoiseAmplitude, m_ScaleTransitionSpeed, m_KeepSingingTime, m_KeepSingingExtra,
       m_KeepSingingCurve);

namespace {

const int RADIUS_PARAM = PropertyId("_Radius"), COLOR_PARAM = PropertyId("_Color");

// Circles are drawn as large as the largest wave.
void ShowRadius(Renderer* circle, float part) {
  if (!circle) return;
  circle->GetMaterial().SetFloat(RADIUS_PARAM, part);
  circle->Object().SetLocalScale({part, part, 1});
}

void SetShown(Renderer* renderer, bool shown) {
  if (renderer) renderer->Object().SetActive(shown);
}

}  // namespace

void VisualSingObject::SetParticleEmissionRadius(ParticleSystem* particles, float radius) {
  if (particles) particles->radius = radius;
}

void VisualSingObject::OnStart() {
  auto place = [&](Renderer* renderer) {
    if (!renderer) return;
    renderer->sortingLayer = SortingLayerNamed(SortingLayer);
    renderer->sortingOrder = SortingOrder;
  };
  place(RadiusRenderer);
  for (SingEchoVisuals& echo : EchoVisuals) place(echo.SelfRenderer);
}

void VisualSingObject::StartSinging() {
  // The sizes go back to zero before anything is shown, so the last wave's circle does not flash
  // up.
  ShowRadius(RadiusRenderer, 0);
  SetParticleEmissionRadius(LoopParticles, 0);
  SetEnabled(true);
  Object().SetActive(true);
  SetShown(RadiusRenderer, true);
  if (LoopParticles) LoopParticles->Play();
  m_IsShrinking = false;
}

void VisualSingObject::UpdateVisual(float radius) {
  const float part = radius / MaxRadius;
  // With MaxRadius 9 a radius of 4.5 is part 0.5, which starts the echoes set to 0.5 or less. A
  // faded echo stays active, so it does not start again until End has hidden it.
  if (!m_IsShrinking)
    for (SingEchoVisuals& echo : EchoVisuals)
      if (!echo.IsActive() && echo.PercentageToSpawn <= part) echo.Start(TimeToFadeEcho, part);
  // From full size on, the circle keeps the last size it was given. The negated test also returns
  // when part is not a number, as 0 / 0 gives.
  if (!(part < 1)) return;
  ShowRadius(RadiusRenderer, part);
  SetParticleEmissionRadius(LoopParticles, radius);
}

void VisualSingObject::OnUpdate() {
  for (SingEchoVisuals& echo : EchoVisuals) echo.Update();
}

void VisualSingObject::StartShrinking(float radius) {
  SetParticleEmissionRadius(StopParticle, radius);
  if (StopParticle) StopParticle->Play();
  for (SingEchoVisuals& echo : EchoVisuals) echo.OnStartShrinking(TimeToFadeOnShrink);
  m_IsShrinking = true;
}

void VisualSingObject::StopSinging() {
  if (StopParticle) StopParticle->Stop();
  if (LoopParticles) LoopParticles->Stop();
  for (SingEchoVisuals& echo : EchoVisuals) echo.End();
  SetShown(RadiusRenderer, false);
  m_IsShrinking = false;
  SetEnabled(false);
}

// --- echoes ------------------------------------------------------------------------------------------------------

void VisualSingObject::SingEchoVisuals::Start(float fadeTime, float radius) {
  if (!SelfRenderer) return;
  SelfRenderer->Object().SetActive(true);
  ShowRadius(SelfRenderer, radius);
  SelfRenderer->GetMaterial().SetColor(COLOR_PARAM, Color::White);
  m_FadeTimer.Start(fadeTime);
}

void VisualSingObject::SingEchoVisuals::Update() {
  if (!m_FadeTimer.IsStarted() || !SelfRenderer) return;
  SelfRenderer->GetMaterial().SetColor(COLOR_PARAM, Color(1, 1, 1, 1 - m_FadeTimer.GetProgressRatio()));
  // The colour is set before the timer may stop, so the last step of the fade still reaches the
  // material.
  m_FadeTimer.StopIfElapsed();
}

void VisualSingObject::SingEchoVisuals::OnStartShrinking(float fadeTime) {
  // Progress carries over: an echo 1.5 seconds into a fade of 3 is at 0.5, so it enters a fade of
  // 0.5 seconds at 0.25.
  if (m_FadeTimer.IsStarted()) m_FadeTimer.Start(fadeTime, m_FadeTimer.GetProgressRatio() * fadeTime);
}

void VisualSingObject::SingEchoVisuals::End() {
  SetShown(SelfRenderer, false);
  m_FadeTimer.Stop();
}

// --- the mask ----------------------------------------------------------------------------------------------------

void SingMaskComponent::OnCreate() { m_Sprite = GetComponent<SpriteRenderer>(); }

void SingMaskComponent::OnUpdate() {
  // This happens again whenever something has switched the sprite back on.
  if (m_Sprite && m_Sprite->Enabled()) {
    m_Sprite->SetEnabled(false);
    if (m_Particles) m_Particles->Stop();
    DilateCamera* dilate = DilateCamera::Instance();
    if (dilate && dilate->m_Material) dilate->m_Material->SetFloat(PropertyId("_Progression"), 1);
  }
  if (!m_Camera) return;
  const bool held = Input::KeyDown(LetterKey('r'));
  // The camera changes only when the key goes down or up, not on each frame between.
  if (std::exchange(m_IsKeyHeld, held) == held) return;
  if (held) m_Camera->backgroundColor = Color(0, 0, 0, 0);
  m_Camera->clears = held;
}

}  // namespace Talvo
