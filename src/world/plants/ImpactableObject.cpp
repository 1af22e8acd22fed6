/*
 * Turns contact into pushes and sounds. OnTriggerEnter makes a velocity out of the visitor, scales
 * it by the contact force and hands it to the virtual Impact, which ImpactableRigidBody answers
 * with an impulse at the visitor's position and, if the force is large enough, a sound. Apart from
 * that, its physics step adds a sine force for swinging.
 */
#include "world/plants/ImpactableObject.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(ImpactableObject, m_ContactForce);
FIELDS(ImpactableRigidBody, m_RigidBody, m_ForceMultiplier, m_SwingForce, m_SwingFrequency, m_ImpactSound, m_HeavySound,
       m_OnMovementSound, m_MinForceToImpactSound, m_MinForceToImpactHeavySound);

void ImpactableObject::OnTriggerEnter(Collider& other) {
  constexpr float kMinXStrength = 0.1f;
  Vector2 velocity;
  if (const auto* girl = other.Object().GetInParents<CharacterComponent>()) {
    if (!Utils::IsPlayer(other.Object())) return;   // she has more colliders than one
    velocity = girl->Controller()->Velocity();
  } else {
    const RigidBody* body = other.GetComponent<RigidBody>();
    // Other visitors count by mass, not speed, and push away from their side: mass 2 on the right
    // gives -2.
    const float side = Object().InverseTransformPoint(other.Position()).x > 0 ? -1.0f : 1.0f;
    velocity.x = side * (body ? body->Mass() : 0);
  }
  // A slow visitor still gives a nudge: 0.05 becomes 0.1, then 0.04 with a contact force of 0.4.
  if (std::fabs(velocity.x) < kMinXStrength) velocity.x = kMinXStrength * Sign(velocity.x);
  Impact(velocity * m_ContactForce, other.Position(), false);
}

// A random phase keeps bodies of equal frequency from swinging in step.
void ImpactableRigidBody::OnCreate() { m_SwingOffset = Utils::GetThreadSafeRandomNumber(Pi); }

void ImpactableRigidBody::OnPhysics() {
  if (m_SwingForce > 0 && m_RigidBody)
    m_RigidBody->AddForce({std::sin(Utils::Time * 2 * Pi * m_SwingFrequency + m_SwingOffset) * m_SwingForce, 0});
}

void ImpactableRigidBody::AddForce(Vector2 force) {
  if (m_RigidBody) m_RigidBody->AddForce(force * m_ForceMultiplier);
}

void ImpactableRigidBody::Impact(Vector2 force, const Vector3& position, bool fromHeavy) {
  AudioManager* audio = MainManager::AudioManager();
  // Compared before m_ForceMultiplier applies: with a contact force of 0.4, a threshold of 0.8
  // needs a speed of 2.
  if (audio && Length(force) >= (fromHeavy ? m_MinForceToImpactHeavySound : m_MinForceToImpactSound))
    audio->LaunchEventIfValid(fromHeavy ? m_HeavySound : m_ImpactSound, &Object());
  if (m_RigidBody) m_RigidBody->AddImpulseAt(force * m_ForceMultiplier, Vector2(position));
}

void ImpactableRigidBody::OnPlayMovementSound() {
  if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(m_OnMovementSound, &Object());
}

}  // namespace Talvo
