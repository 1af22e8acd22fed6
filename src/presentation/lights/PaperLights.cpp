/*
 * A lantern turns trigger events into an animation, a timer for random flips and, if it is a light
 * source, a fade that drives one of the global light vectors. It keeps that vector from the claim
 * until it has faded out or is disabled, and each update checks whether someone else has written
 * there. Once dark and at rest it disables itself until the player enters again. The simpler class
 * just runs through its sprites at random intervals.
 */
#include "presentation/lights/PaperLights.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "platform/drawing/Material.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(SmallPaperLight, m_Animator, m_FlipRatio, m_ChanceToFlip, m_IsLightSource, m_CircleCollider, m_FadeInDuration,
       m_FadeOutDuration, TurnOnAudioEvent);
FIELDS(SimpleSmallPaperLight, m_Renderer, m_AnimationSprites, m_AnimationDuration, m_FlipRatio, m_ChanceToFlip);

// --- a light ---------------------------------------------------------------------------------------------------

void SmallPaperLight::OnTriggerEnter(Collider& other) {
  if (!Utils::IsPlayer(other.Object())) return;
  TurnLight(true);
  // OnUpdate disables the component once the lantern is dark, and without this the new fade and
  // animation would not advance.
  SetEnabled(true);
  if (TurnOnAudioEvent.IsValid()) AudioManager::Post(TurnOnAudioEvent);
}
void SmallPaperLight::OnTriggerExit(Collider& other) {
  if (Utils::IsPlayer(other.Object())) TurnLight(false);
}

void SmallPaperLight::TurnLight(bool isActive) {
  if (m_Animator) {   // turned round, it goes on from the same picture
    const int animation = isActive ? TURN_ON_ANIMID : TURN_OFF_ANIMID, reverse = isActive ? TURN_OFF_ANIMID : TURN_ON_ANIMID;
    const bool isReversed = m_Animator->CurrentAnimationIndex() == reverse && m_Animator->IsPlaying();
    // Turned round at 0.3 of one animation, the other starts at 0.7.
    m_Animator->PlayAnimation(animation, isReversed ? 1 - m_Animator->GetCurrentNormalizedTime() : 0.0f);
  }
  if (isActive) m_FlipTimer.Start(Random::Shared().In(m_FlipRatio));
  // A lantern without a light has nothing to fade out, so only turning on goes further and claims
  // one.
  if (!m_IsLightSource || (!isActive && !m_LightSourceID)) return;
  if (!m_LightSourceID) ClaimLightSource();
  m_Fade.Start(isActive, isActive ? m_FadeInDuration : m_FadeOutDuration);
}

void SmallPaperLight::ClaimLightSource() {
  float farthest = -1;
  for (int id : Utils::LightSourceIDs) {
    const Vector4 light = ShaderGlobals().GetVector(id);
    // A negative z marks a free light. Its infinite distance beats those in use, and the first
    // free one wins because equal distances are skipped. With none free, squared distances of 9
    // and 25 give the light at 25.
    const float distance = light.z < 0 ? INFINITY : LengthSquared(Vector2(light.x, light.y) - Vector2(Position()));
    if (distance <= farthest) continue;
    farthest = distance;
    m_LightSourceID = id;
  }
  // Writing size 0 with z at 0 marks the light as taken at once, before the fade has begun.
  UpdateLightSource(0);
}

void SmallPaperLight::UpdateLightSource(float ratio) {
  if (!m_LightSourceID) return;
  // A collider radius of 2 at ratio 0.5 gives 2 * 1.5 * 0.5 = 1.5.
  const float size = m_CircleCollider ? m_CircleCollider->Radius() * kRadioMultiplier * ratio : 0;
  m_LightSourceParam = {Position().x, Position().y, 0, size};
  ShaderGlobals().SetVector(m_LightSourceID, m_LightSourceParam);
}

void SmallPaperLight::KeepLightSource() {
  // A value other than the one written last means that someone else has taken this light. The old
  // light is left to them as it is, and the search is repeated each update while none is free.
  if (!m_LightSourceID || ShaderGlobals().GetVector(m_LightSourceID) == m_LightSourceParam) return;
  const auto isFree = [](int id) { return ShaderGlobals().GetVector(id).z < 0; };
  const auto free = std::ranges::find_if(Utils::LightSourceIDs, isFree);
  if (free == Utils::LightSourceIDs.end()) return;
  m_LightSourceID = *free;
  UpdateLightSource(m_Fade.Value());
}

void SmallPaperLight::ReleaseLightSource() {
  if (m_LightSourceID) ShaderGlobals().SetVector(m_LightSourceID, Utils::FreeLightSource);
  m_LightSourceID = 0;
}

void SmallPaperLight::OnUpdate() {
  if (m_Animator) m_Animator->OnUpdate();
  if (m_FlipTimer.IsElapsed()) {
    if (m_Animator && Random::Shared().Value() <= m_ChanceToFlip) m_Animator->PlayAnimation(FLIP_ANIMID);
    m_FlipTimer.Start(Random::Shared().In(m_FlipRatio));
  }
  // Has to come before the fade writes: UpdateLightSource would overwrite the other's values, and
  // the loss would go unnoticed.
  KeepLightSource();
  if (m_Fade.Update()) {
    UpdateLightSource(m_Fade.Value());
    if (!m_Fade.IsFading() && !m_Fade.IsOn()) ReleaseLightSource();
  }
  // Nothing to do until she comes back.
  if (!m_Fade.IsFading() && !m_LightSourceID && (!m_Animator || m_Animator->CurrentAnimationIndex() == REST_ANIMID))
    SetEnabled(false);
}

// Disabled in the middle of a fade, the lantern must not leave its light occupied.
void SmallPaperLight::OnDisable() { ReleaseLightSource(); }

// --- a flutter -------------------------------------------------------------------------------------------------

void SimpleSmallPaperLight::OnBecameVisible() {
  // A wait that is already running is kept, so coming into view again does not restart it.
  if (!m_FlipTimer.IsStarted()) m_FlipTimer.Start(Random::Shared().In(m_FlipRatio));
}

void SimpleSmallPaperLight::OnUpdate() {
  if (m_AnimationTimer.IsStarted()) return UpdateAnimation();
  if (!m_FlipTimer.IsElapsed()) return;
  if (Random::Shared().Value() <= m_ChanceToFlip) PlayAnimation();
  if (m_Renderer && m_Renderer->IsVisible()) m_FlipTimer.Start(Random::Shared().In(m_FlipRatio));
  else m_FlipTimer.Stop();
}

void SimpleSmallPaperLight::PlayAnimation() {
  m_AnimationTimer.Start(m_AnimationDuration);
  UpdateAnimation();
}

void SimpleSmallPaperLight::UpdateAnimation() {
  const int count = static_cast<int>(m_AnimationSprites.size());
  // With 5 sprites, progress 0.5 gives frame 2, while 1 would give 5 and is held at 4. An empty
  // list gives -1, which the count test below keeps from being used.
  const int frame = Min(static_cast<int>(m_AnimationTimer.GetProgressRatio() * static_cast<float>(count)), count - 1);
  if (m_Renderer && count > 0) m_Renderer->sprite = m_AnimationSprites[static_cast<std::size_t>(frame)];
  m_AnimationTimer.StopIfElapsed();
}

}  // namespace Talvo
