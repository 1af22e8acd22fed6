/*
 * Steps a cluster of butterflies through waiting, gathering, vanishing at a flap and coming back.
 * Entering moves them to m_ActivePath and leaving sends them back to m_DefaultPath. Prepare takes
 * the cluster off the girl, then Flap hides the butterflies and starts the cooldown, and OnUpdate
 * shows them again when it has run out.
 */
#include "world/flaps/LightnessFlapComponent.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(LightnessFlapComponent, m_ActivationRadius, FlapSpeed, FlapMaxAngle, m_ReappearBoidsTime, m_BoidsAppearDuration,
       m_OnStartBoidsAppearDuration, m_Boids, m_DefaultPath, m_ActivePath, m_MinTimeForRelocateActiveTargets,
       m_SpawnBoidsInTarget, m_MovingParticles);

// ShowBoids may move butterflies to their targets, so UpdateFromTransform comes after it and reads
// the final positions.
void LightnessFlapComponent::OnStart() {
  for (ButterflyBoid* boid : m_Boids)
    if (boid) boid->ExternalAwake();
  ShowBoids(m_OnStartBoidsAppearDuration);
  for (ButterflyBoid* boid : m_Boids)
    if (boid) boid->UpdateFromTransform();
}

void LightnessFlapComponent::OnUpdate() {
  if (Utils::DeltaTime <= 0) return;
  if (m_CooldownTimer.IsElapsed()) {
    // Stopped so that an elapsed timer shows them once and not in each later frame. This stands
    // before the distance test, so they return even if she has gone far away.
    m_CooldownTimer.Stop();
    ShowBoids(m_BoidsAppearDuration);
  }
  const Vector2 girl(Utils::MainCharacterPosition - Position());
  // Squared lengths are compared, which needs no root.
  if (LengthSquared(girl) > m_ActivationRadius * m_ActivationRadius) return;
  for (ButterflyBoid* boid : m_Boids)
    if (boid) boid->UpdateBoid();
}

void LightnessFlapComponent::ShowBoids(float duration) {
  for (ButterflyBoid* boid : m_Boids) {
    if (!boid) continue;
    const IBoidTarget* target = boid->CurrentTarget();
    if (m_SpawnBoidsInTarget && target) boid->SetPosition(target->Position());
    boid->Show(duration);
  }
  if (m_MovingParticles) m_MovingParticles->Play();
}

// --- she comes and goes ------------------------------------------------------------------------------------------

void LightnessFlapComponent::OnEnterTrigger(SceneObject& object) {
  FlapArea::OnEnterTrigger(object);
  if (IsPowerUnlocked()) ExciteBoids();
}

void LightnessFlapComponent::ExciteBoids() {
  if (m_Boids.empty() || !m_ActivePath) return;
  // Turns the active path to a random angle, though not if it was turned a moment ago. With the
  // default of 1 second, entering at 10.0 turns it, at 10.6 keeps that angle, and at 11.2 turns it
  // again.
  if (Utils::Time - m_LastExciteTimeStamp > m_MinTimeForRelocateActiveTargets) {
    m_LastExciteTimeStamp = Utils::Time;
    m_ActivePath->Object().SetLocalRotation(Quaternion::AroundZ(Random::Shared().Range(0.0f, 360.0f)));
  }
  // The index picks the target, so butterflies get different ones; an empty entry leaves its index
  // unused.
  for (std::size_t i = 0; i < m_Boids.size(); ++i)
    if (m_Boids[i]) m_Boids[i]->SetSpecificTarget(m_ActivePath, static_cast<int>(i));
}

void LightnessFlapComponent::OnExitTrigger(SceneObject& object) {
  FlapArea::OnExitTrigger(object);
  m_Used = false;
  if (!IsPowerUnlocked()) return;
  for (ButterflyBoid* boid : m_Boids)
    if (boid) boid->SetTargetPath(m_DefaultPath);
}

// --- a flap ------------------------------------------------------------------------------------------------------

void LightnessFlapComponent::Prepare() {
  m_Used = true;
  // She is taken off while still inside the trigger; m_Used stays true until OnExitTrigger.
  if (CharacterComponent* girl = MainManager::MainCharacter()) girl->Environment()->LeaveLightnessFlap(*this);
}

void LightnessFlapComponent::Flap(const Vector3&) {
  for (ButterflyBoid* boid : m_Boids) {
    if (!boid) continue;
    // The burst needs the butterfly's position, so it is played before hiding it.
    PlayBurst(boid->Position());
    boid->Hide(0);
  }
  PlayTrace();
  m_CooldownTimer.Start(m_ReappearBoidsTime);
  SpecificFlap();
  if (m_MovingParticles) m_MovingParticles->Stop();
}

}  // namespace Talvo
