/*
 * Plays the states of several actors in turn, each for its own duration, by absolute end times.
 * Play starts the actors once, and from then on each triggered update lets Advance carry them past
 * the ends that have come. Because each end is added to the one before, a long gap between updates
 * doesn't shift the schedule.
 */
#include "world/platforms/SyncedActorsController.h"

#include <cmath>

#include "core/Utils.h"

namespace Talvo {

FIELDS(SyncedActorComponentBase);
FIELDS(SyncedActorsController::SyncedActor::SyncState, Duration, State);
FIELDS(SyncedActorsController::SyncedActor, Actor, m_InitialStateIdx, m_InitDelay, m_States);
FIELDS(SyncedActorsController, m_SyncedActors);
OPERATIONS(SyncedActorsController, Play);

void SyncedActorsController::Play() {
  if (m_Started) return;
  m_Started = true;
  for (SyncedActor& actor : m_SyncedActors) actor.Start(Utils::Time);
}

void SyncedActorsController::OnUpdate() {
  if (!Triggered) return;
  for (SyncedActor& actor : m_SyncedActors) actor.Advance(Utils::Time);
}

void SyncedActorsController::SyncedActor::Start(float time) {
  if (m_States.empty() || !Actor) return;
  const bool exists = m_InitialStateIdx >= 0 && m_InitialStateIdx < static_cast<int>(m_States.size());
  m_CurrentStateIdx = exists ? m_InitialStateIdx : 0;
  SyncState& first = m_States[m_CurrentStateIdx];
  // With a duration of 3, a delay of 1 and a start at time 10, the first state ends at 12.
  first.EndTime = first.Duration + time - m_InitDelay;
  Actor->OnStart(first.State);
}

static float WholeRounds(const std::vector<SyncedActorsController::SyncedActor::SyncState>& states, float seconds) {
  float round = 0;
  for (const auto& state : states) round += state.Duration;
  return round > 0 ? std::floor(seconds / round) * round : 0;
}

// An end follows from the end before, so that all keep the common schedule. In one frame each state comes once at most.
void SyncedActorsController::SyncedActor::Advance(float time) {
  const int count = static_cast<int>(m_States.size());
  if (count == 0) return;
  float& end = m_States[m_CurrentStateIdx].EndTime;
  // Whole rounds are skipped at once. With durations 2 and 3, the state of 2 ending at 10 and the
  // time at 21, two rounds move the end to 20, and the loop then makes one change, to the state
  // that ends at 23.
  end += WholeRounds(m_States, Max(time - end, 0.0f));
  for (int i = 0; i < count && Actor && m_States[m_CurrentStateIdx].EndTime <= time; ++i) {
    const SyncState& current = m_States[m_CurrentStateIdx];
    m_CurrentStateIdx = (m_CurrentStateIdx + 1) % count;
    SyncState& next = m_States[m_CurrentStateIdx];
    next.EndTime = current.EndTime + next.Duration;
    // A change that was due more than one frame ago is reported as missed, not as happening now.
    if (time - current.EndTime > Utils::DeltaTime) Actor->OnStateMissed(current.State, next.State);
    else Actor->OnStateChanged(current.State, next.State);
  }
}

}  // namespace Talvo
