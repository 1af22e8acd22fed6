/*
 * Brings down leaves in two ways. The emitter counts time and, when a leaf is due, takes an
 * inactive object from its pool or makes a copy, places it and activates it. Its pool is a queue:
 * a leaf that is used goes to the back, so the front one has waited longest. The other component
 * looks for particles that have almost stopped, turns them flat and lowers their alpha.
 */
#include "presentation/particles/Leaves.h"

#include <algorithm>

#include "platform/math/Random.h"
#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(LeafEmitter, m_BoidObject, m_StartPointA, m_StartPointB, m_Flow, m_LimitBoids, m_MaxBoids, m_UsePoolOnly);
FIELDS(LeafParticleSystem, m_restingRotation, m_restingRotationSpeed);

// --- objects ---------------------------------------------------------------------------------------------------

void LeafEmitter::OnStart() {
  m_BoidsLeft = m_MaxBoids;
  m_PoolContainer = Object().Child("Pool");
  if (!m_PoolContainer) return;
  const auto& leaves = m_PoolContainer->Children();
  // Filled in reverse, so the last child is the first to fly.
  m_PoolAvailable.assign(leaves.rbegin(), leaves.rend());
}

void LeafEmitter::UnList(SceneObject& leaf) { m_PoolAvailable.push_back(&leaf); }

void LeafEmitter::OnUpdate() {
  m_T += Clock::Delta();
  // A flow of 4 means a leaf once more than 0.25 s have passed. The first test keeps zero and
  // negative flows out of the division.
  if (!(m_Flow > 0) || m_T <= 1 / m_Flow) return;
  m_T = 0;
  // A try uses up the limit even when Release finds no free leaf.
  if (!m_LimitBoids || m_BoidsLeft-- > 0) Release();
}

SceneObject* LeafEmitter::FreeLeaf() {
  std::erase_if(m_PoolAvailable, [](const Ref<SceneObject>& leaf) { return !leaf; });   // gone with their scene
  // Only the front is tested. While it is still active, a leaf further back is not looked for,
  // even if it is free.
  if (!m_PoolAvailable.empty() && !m_PoolAvailable.front()->ActiveInHierarchy()) {
    // A, B, C becomes B, C, A, and A is returned.
    std::rotate(m_PoolAvailable.begin(), m_PoolAvailable.begin() + 1, m_PoolAvailable.end());
    return m_PoolAvailable.back();
  }
  if (m_UsePoolOnly || !m_BoidObject) return nullptr;
  SceneObject* parent = m_PoolContainer ? m_PoolContainer.Get() : &Object();
  // The copy joins the queue at the back and is reused like the others once it is inactive.
  m_PoolAvailable.push_back(&World::Instantiate(*m_BoidObject, Position(), {}, parent));
  return m_PoolAvailable.back();
}

void LeafEmitter::Release() {
  const SceneObject& from = m_StartPointA ? *m_StartPointA : Object();
  Vector3 place = from.Position();
  if (m_StartPointB) place = Lerp(place, m_StartPointB->Position(), Random::Shared().Value());
  SceneObject* leaf = FreeLeaf();
  if (!leaf) return;
  // Placed before it is activated, so that it doesn't appear where its last flight ended.
  leaf->SetPosition(place);
  leaf->SetActive(true);
}

// --- particles -------------------------------------------------------------------------------------------------

void LeafParticleSystem::OnStart() { m_particleSystem = GetComponent<ParticleSystem>(); }

void LeafParticleSystem::OnUpdate() {
  constexpr float Resting = 0.1f;              // units per second
  if (!m_particleSystem) return;
  auto nearest = [](float angle, float step) { return step * static_cast<float>(RoundToInt(angle / step)); };
  for (Particle& leaf : m_particleSystem->Particles()) {
    if (Length(leaf.velocity) >= Resting) continue;
    leaf.velocity = leaf.spin = {};
    const Vector3& r = leaf.rotation;
    const float flat = nearest(r.x, 180);
    // Tilts the leaf to the side it already leans to: with 30 degrees, an x of 200 goes to 180 +
    // 30 = 210, and 170 goes to 180 - 30 = 150.
    const Vector3 target{flat + (flat < r.x ? m_restingRotation.x : -m_restingRotation.x),
                         nearest(r.y, 180) + m_restingRotation.y, nearest(r.z, 90) + m_restingRotation.z};
    // At 60 frames a second the default speed covers 12 / 60 = 0.2 of the remaining turn per
    // frame.
    leaf.rotation = Slerp(r, target, m_restingRotationSpeed * Clock::Delta());
    leaf.color = m_particleSystem->CurrentColor(leaf);
    leaf.color.a = std::floor(leaf.color.a * 0.999f * 255) / 255;   // one step of 255 at least, so that it does go
  }
}

}  // namespace Talvo
