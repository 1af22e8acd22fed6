/*
 * Shows prepared boids and sends them to new paths, all at once or gradually by timer. Two
 * counters, m_ShownBoids and m_BoidsSentToPath, mark how far each job has come in m_Boids, so a
 * call continues where the last one ended. OnUpdate steps the boids first, then works out from
 * each running timer how many more are due.
 */
#include "creatures/flocks/GenericBoidController.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(GenericBoidController::WeightedPath, Path, Weight);
FIELDS(GenericBoidController, m_ShowOnAwake, StartDuration, NumBoids, BoidPrefab, BoidsSortingLayer,
       BoidsStartSortingOrder, m_Paths, m_TotalWeight, SpreadDistance, m_Boids, m_UpdateBoids);

template <class F>
void GenericBoidController::ForBoids(int begin, int end, F&& f) {
  for (int i = begin; i < end; ++i)
    if (Boid* boid = m_Boids[static_cast<std::size_t>(i)]) f(*boid);
}

void GenericBoidController::OnCreate() {
  if (m_UpdateBoids) ForBoids(0, Count(), [](Boid& boid) { boid.ExternalAwake(); });
  if (m_ShowOnAwake) StartBoids(NumBoids);
}

void GenericBoidController::OnTriggerEnter(Collider&) {
  // Only the first entry activates them; direct calls of ActivateBoids do not look at this flag.
  if (!m_Triggered) ActivateBoids();
  m_Triggered = true;
}

void GenericBoidController::ActivateBoids() {
  if (StartDuration > 0) m_StartTimer.Start(StartDuration);
  else StartBoids(NumBoids);
}

void GenericBoidController::StartBoids(int numBoids) {
  // With 30 shown and 100 in the list, a request for 20 handles 30 to 49. The end is cut at
  // Count(), so asking for too many is harmless.
  const int end = Min(numBoids + m_ShownBoids, Count());
  ForBoids(m_ShownBoids, end, [this](Boid& boid) {
    boid.ExternalAwake();                // it may be created after this controller
    boid.Show(0);
    const IBoidTarget* start = boid.TargetPath() ? boid.TargetPath()->GetTarget(0) : nullptr;
    if (!start) return;
    const float half = SpreadDistance > 0 ? SpreadDistance / 2 : 0;
    boid.SetPosition(start->Position() + Vector3(Utils::RandomVector2(-half, half)));
  });
  // Max keeps a negative request from lowering the counter.
  m_ShownBoids = Max(m_ShownBoids, end);
}

void GenericBoidController::SendBoidsToPath(BoidPathCollection& newPaths, float duration) {
  // A new order begins again with the first boid, whatever an earlier one had reached.
  m_BoidsSentToPath = 0;
  if (duration <= 0) return SendBoids(NumBoids, newPaths);
  m_SendToPathTimer.Start(duration);
  m_NewPath = &newPaths;
}

void GenericBoidController::SendBoids(int count, const BoidPathCollection& newPaths) {
  const int end = Min(count + m_BoidsSentToPath, Count()), paths = static_cast<int>(newPaths.Paths.size());
  // Without paths there is nothing to draw from, and the counter stays where it is.
  if (paths == 0) return;
  ForBoids(m_BoidsSentToPath, end, [&](Boid& boid) {
    // Each boid draws for itself, so a group spreads over the paths.
    boid.SetTargetPath(newPaths.Paths[static_cast<std::size_t>(Random::Shared().Range(0, paths))]);
  });
  m_BoidsSentToPath = Max(m_BoidsSentToPath, end);
}

void GenericBoidController::OnUpdate() {
  if (!m_UpdateBoids || Utils::DeltaTime <= 0) return;
  ForBoids(0, Count(), [](Boid& boid) { boid.UpdateBoid(); });

  // The total due so far, rounded: 100 boids at a ratio of 0.256 make 26, and with 20 done 6 are
  // left to do.
  auto due = [this](const Timer& timer) { return RoundToInt(timer.GetProgressRatio() * static_cast<float>(NumBoids)); };
  if (m_StartTimer.IsStarted()) {
    if (const int count = due(m_StartTimer) - m_ShownBoids; count > 0) StartBoids(count);
    m_StartTimer.StopIfElapsed();
  }
  if (m_SendToPathTimer.IsStarted()) {
    if (const int count = due(m_SendToPathTimer) - m_BoidsSentToPath; count > 0 && m_NewPath) SendBoids(count, *m_NewPath);
    m_SendToPathTimer.StopIfElapsed();
  }
}

}  // namespace Talvo
