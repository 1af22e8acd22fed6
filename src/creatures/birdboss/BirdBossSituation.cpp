/*
 * Keeps what one place of the boss fight knows and does: which of its three trigger zones the girl
 * is in, and how its surroundings react to a scream. Zone events arrive through the listener calls
 * and end up as flags that others read. Starting a scream stores its kind in m_Screaming,
 * OnPhysics pushes plants and bodies for as long as that is set, and stopping clears it.
 */
#include "creatures/birdboss/BirdBossSituation.h"

#include "core/Utils.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/math/Random.h"
#include "world/plants/InteractiveSpritePlant.h"
#include "world/wind/WindArea.h"

namespace Talvo {

FIELDS(BirdBossSituation, AttackTime, CooldownTime, m_Facing, m_Stance, m_InstantAppear, m_ScreamDelay, NumBoidsToUse,
       BoidsArrivalPaths, NumArrivedBoidsToAppear, SpawnBoidOnProgress, m_ScreamTrigger, m_SuperScreamTrigger,
       m_StopScreamTrigger, m_WindArea, m_TargetObject, AnimationTimeScale, m_ScreamParticles, m_PlantsForce,
       m_PlantsSuperForce, m_Plants, m_RigidBodyForce, m_RigidBodySuperForce, m_ImpactRigidBodies);
OPERATIONS(BirdBossSituation, OnScreamTriggerEnter2D, OnScreamTriggerExit2D, OnSuperScreamTriggerEnter2D,
           OnSuperScreamTriggerExit2D, OnStopScreamTriggerEnter2D, OnStopScreamTriggerExit2D);

void BirdBossSituation::OnEnable() {
  for (ListenableTrigger* trigger : {m_ScreamTrigger.Get(), m_SuperScreamTrigger.Get(), m_StopScreamTrigger.Get()})
    if (trigger) trigger->RegisterListener(*this);
}
void BirdBossSituation::OnDisable() {
  for (ListenableTrigger* trigger : {m_ScreamTrigger.Get(), m_SuperScreamTrigger.Get(), m_StopScreamTrigger.Get()})
    if (trigger) trigger->UnregisterListener(*this);
  m_IsInScreamTrigger = m_IsInSuperScreamTrigger = m_IsInStopScreamTrigger = false;   // nobody will say that she left
}
// The wind starts switched off; whoever runs the scream reaches it through Wind().
void BirdBossSituation::OnStart() {
  if (m_WindArea) m_WindArea->SetActive(false);
}

// Returns a reference, so that enter and exit write straight into the member. Whatever is not one
// of the first two zones counts as the stop zone, which holds because OnEnable registers with
// these three alone.
bool& BirdBossSituation::FlagOf(const ListenableTrigger& trigger) {
  return &trigger == m_ScreamTrigger        ? m_IsInScreamTrigger
         : &trigger == m_SuperScreamTrigger ? m_IsInSuperScreamTrigger
                                            : m_IsInStopScreamTrigger;
}

// --- screams -----------------------------------------------------------------------------------------------------

void BirdBossSituation::OnStartScreaming(bool isSuperScream) {
  m_Screaming = isSuperScream ? ScreamType::SuperScream : ScreamType::Scream;
  for (ParticleSystem* particles : m_ScreamParticles)
    if (particles) particles->Play();
  if (!isSuperScream) PlayMovementSounds();
}

// The argument is ignored: the stored kind decides about the sound, so it must be read before it
// is reset.
void BirdBossSituation::OnStopScreaming(bool) {
  if (m_Screaming == ScreamType::Scream) PlayMovementSounds();
  m_Screaming = ScreamType::None;
  for (ParticleSystem* particles : m_ScreamParticles)
    if (particles) particles->Stop();
}

void BirdBossSituation::PlayMovementSounds() {
  for (ImpactableRigidBody* body : m_ImpactRigidBodies)
    if (body) body->OnPlayMovementSound();
}

void BirdBossSituation::OnPhysics() {
  if (m_Screaming == ScreamType::None) return;
  const bool isSuper = m_Screaming == ScreamType::SuperScream;
  float row = 0;
  for (InteractiveSpritePlant* plant : m_Plants) {
    if (plant)
      plant->AddForce((isSuper ? m_PlantsSuperForce : m_PlantsForce) *
                      PerlinNoise(row, Utils::Time * kPlantNoiseSpeed));
    // Empty entries advance the row too, so a plant's place in the noise depends on its index
    // alone: the third samples at 0.2. Close rows give similar values, which makes neighbours sway
    // together.
    row += 0.1f;
  }
  // Bodies get a fresh random factor each physics step, so they rattle where the plants sway
  // smoothly.
  for (ImpactableRigidBody* body : m_ImpactRigidBodies)
    if (body) body->AddForce((isSuper ? m_RigidBodySuperForce : m_RigidBodyForce) * Random::Shared().Value());
}

}  // namespace Talvo
