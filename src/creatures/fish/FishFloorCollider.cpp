/*
 * Makes a swarm creature that touches this ground dive at a random delay and dust scale, at the
 * point of the surface where it came in.
 */
#include "creatures/fish/FishFloorCollider.h"

#include "core/Utils.h"
#include "creatures/swarms/SwarmBoid.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(FishFloorCollider, m_DiveDelay, m_EffectSingleGroup, m_GroupEmitter, m_MinDustScale, m_MaxDustScale);

void FishFloorCollider::OnTriggerEnter(Collider& other) {
  if (Utils::IsPlayer(other.Object())) return;
  const SceneObject* parent = other.Object().Parent();
  // The boid is looked for exactly two levels above the collider; other layouts are ignored.
  const SceneObject* creature = parent ? parent->Parent() : nullptr;
  SwarmBoid* boid = creature ? creature->GetComponent<SwarmBoid>() : nullptr;
  if (!boid || (m_EffectSingleGroup && creature->Parent() != m_GroupEmitter.Get())) return;

  Vector3 surface = Object().InverseTransformPoint(other.Position());
  // Lifts the point to the top of the box in local space, so a turned floor works too: size 2 and
  // offset 0.5 give 1.5.
  if (const BoxCollider* box = GetComponent<BoxCollider>()) surface.y = box->Size().y / 2 + box->Offset().y;
  Random& random = Random::Shared();
  const float delay = random.Value() * m_DiveDelay;
  boid->Dive(delay, random.Range(m_MinDustScale, m_MaxDustScale), Object().Rotation(), Object().TransformPoint(surface));
}

}  // namespace Talvo
