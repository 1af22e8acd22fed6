/*
 * Counts time until the next emission is due, lets noise decide its size, and starts that many
 * creatures at randomly drawn markers. Emit prefers a pooled creature and otherwise makes one from
 * the template, unless that is forbidden. MakeAvailable is the way back into the pool, from where
 * the creature that has waited longest is taken first.
 */
#include "creatures/swarms/SwarmSystem.h"

#include <algorithm>

#include "core/Utils.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(SwarmSystem, m_BoidObject, m_StartPoints, m_Flow, m_LimitBoids, m_MaxBoids, m_SwarmSize, m_NoiseEffect,
       m_NoiseThreshold, m_NoiseNormalizePostThres, m_NoiseFrequency, m_UsePoolOnly);

void SwarmSystem::OnStart() {
  m_BoidsLeft = m_MaxBoids;
  m_Rand = Random::Shared().Value();
  m_PoolContainer = Object().Child("Pool");
  if (m_PoolContainer)
    m_PoolAvailable.assign(m_PoolContainer->Children().rbegin(), m_PoolContainer->Children().rend());
}

void SwarmSystem::OnUpdate() {
  m_T += Utils::DeltaTime;
  // With a flow of 2 the next emission falls due once more than half a second has passed.
  if (m_T * m_Flow <= 1 || (m_LimitBoids && m_BoidsLeft <= 0)) return;
  int count = EmissionSize();
  if (m_LimitBoids) count = Min(count, m_BoidsLeft);
  if (!m_StartPoints.empty()) {
    for (int i = 0; i < count; ++i) {
      const int at = Random::Shared().Range(0, static_cast<int>(m_StartPoints.size()));
      if (SwarmPathPoint* marker = m_StartPoints[static_cast<std::size_t>(at)]) Emit(*marker);
    }
    m_BoidsLeft -= count;
  }
  m_T = 0;
}

int SwarmSystem::EmissionSize() const {
  const auto size = static_cast<float>(m_SwarmSize);
  float noise = PerlinNoise(m_Rand, Utils::Time * m_NoiseFrequency);
  // With size 10, effect 0.4, threshold 0.5 and normalizing, noise of 0.75 becomes 0.5 and gives
  // 10 * (0.2 + 0.6) = 8; noise at or below 0.5 gives 6.
  if (noise <= m_NoiseThreshold) noise = 0;
  else if (m_NoiseNormalizePostThres) noise = (noise - m_NoiseThreshold) / (1 - m_NoiseThreshold);
  return RoundToInt(size * (noise * m_NoiseEffect + 1 - m_NoiseEffect));
}

void SwarmSystem::Emit(SwarmPathPoint& marker) {
  const Vector3 position(marker.Position().x, marker.Position().y);
  auto begin = [&](SceneObject& boid) {
    BoidInterface* creature = boid.GetComponent<BoidInterface>();
    if (!creature || creature->IsInitialized()) return;
    creature->SetEmitter(this);          // first: its path may end at once
    creature->Initialize(marker);
  };
  std::erase(m_PoolAvailable, nullptr);  // destroyed
  if (!m_PoolAvailable.empty()) {
    SceneObject& boid = *m_PoolAvailable.front();
    // Changes lists before begin runs, so that a MakeAvailable call from inside begin finds it in
    // use and puts it back.
    m_PoolAvailable.erase(m_PoolAvailable.begin());
    m_PoolInUse.push_back(&boid);
    boid.SetPosition(position);
    begin(boid);
    boid.SetActive(true);
  } else if (!m_UsePoolOnly && m_BoidObject) {
    SceneObject* container = m_PoolContainer ? m_PoolContainer.Get() : &Object();
    SceneObject& boid = World::Instantiate(*m_BoidObject, position, {}, container);
    begin(boid);
    MakeAvailable(boid);
  }
}

void SwarmSystem::MakeAvailable(SceneObject& boid) {
  std::erase(m_PoolInUse, &boid);
  // A creature listed twice could be handed out twice.
  if (std::find(m_PoolAvailable.begin(), m_PoolAvailable.end(), &boid) == m_PoolAvailable.end())
    m_PoolAvailable.push_back(&boid);
}

}  // namespace Talvo
