/*
 * Runs a group of fish that the girl picks up, that can turn into butterflies, and that later
 * comes back home. Entering the trigger marks the group as collected and hands it to her
 * FishesController. TransformToButterflies and Respawn only start timers; OnUpdate moves the
 * active boids and makes the change once a timer has elapsed. Fish and butterflies are paired by
 * their index in the two lists, and m_ActiveBoids tells which of them are updated.
 */
#include "creatures/fish/FishPickUpTrigger.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterParticles.h"
#include "core/boot/MainManager.h"
#include "creatures/fish/FishesController.h"

namespace Talvo {

FIELDS(FishPickUpTrigger, m_SquareActivationRadius, m_FishBoids, m_ButterflyBoids, m_DefaultPath, m_TimeToTransform,
       m_ShowDuration, m_HideDuration, m_TimeToRespawn, m_Speed, m_MaxAngle, m_CheckForGravityDirection,
       m_FishTraceParticles, m_ObtainedParticles, AudioEventOnPick);
OPERATIONS(FishPickUpTrigger, SetButterfliesPath);
FIELDS(RemoveButterflyFishes);

namespace {

// Skips empty entries but still counts them, so an index means the same place in the fish,
// butterfly and trace lists.
template <class T, class F>
void ForEach(const std::vector<Ref<T>>& all, F&& f) {
  for (std::size_t i = 0; i < all.size(); ++i)
    if (all[i]) f(*all[i], static_cast<int>(i));
}

FishesController* FishesOf(const SceneObject& girl) {
  const CharacterComponent* character = girl.GetInParents<CharacterComponent>();
  return character ? character->Fishes() : nullptr;
}

}  // namespace

// Butterflies are set up first and then hidden without a fade, since the group begins as fish.
void FishPickUpTrigger::OnStart() {
  ForEach(m_ButterflyBoids, [](ButterflyBoid& butterfly, int) {
    butterfly.ExternalAwake();
    butterfly.Hide(0);
  });
  ForEach(m_FishBoids, [](FishBoid& fish, int) { fish.ExternalAwake(); });
}

// --- with the girl -----------------------------------------------------------------------------------------------

void FishPickUpTrigger::OnEnterTrigger(SceneObject& object) {
  FishesController* fishes = FishesOf(object);
  // One group at a time: she can't take this one while she has others. It also can't be taken
  // again until ReappearAtHome clears m_Collected.
  if (m_Collected || !fishes || fishes->HasFishes()) return;
  fishes->PickUpFishes(*this);
  // Respawn undoes this with LeaveLightnessFlap.
  if (EnvironmentInteraction* girl = object.GetInParents<EnvironmentInteraction>()) girl->EnterLightnessFlap(*this);
  ForEach(m_FishTraceParticles, [](ParticleSystem& trace, int) { trace.Play(); });
  ForEach(m_ObtainedParticles, [](ParticleSystem& effect, int) { effect.Play(); });
  m_Collected = true;
  if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(AudioEventOnPick, &Object());
}

void FishPickUpTrigger::SetFishesPath(IBoidPath* path, bool consecutiveTargets) {
  ForEach(m_FishBoids, [&](FishBoid& fish, int i) {
    // Spreads the fish over the targets in turn: with 3 targets, fish 4 goes to target 1. Max
    // keeps an empty path from causing a division by 0.
    if (path && consecutiveTargets) fish.SetSpecificTarget(path, i % Max(1, path->NumTargets()));
    else fish.SetTargetPath(path);
  });
}

void FishPickUpTrigger::SetButterfliesPath(IBoidPath* path) {
  ForEach(m_ButterflyBoids, [&](ButterflyBoid& butterfly, int) { butterfly.SetTargetPath(path); });
}

// The first fish speaks for all of them; if its entry is empty the answer is null.
IBoidPath* FishPickUpTrigger::GetFishesPath() const {
  return m_FishBoids.empty() || !m_FishBoids.front() ? nullptr : m_FishBoids.front()->TargetPath();
}

// The fish swim to the path as fish while the timer runs, so the butterflies later start out from
// there.
void FishPickUpTrigger::TransformToButterflies(IBoidPath* path) {
  m_TransformTimer.Start(m_TimeToTransform);
  SetFishesPath(path, true);
}

// True from the start of the transformation, while fish are still to be seen, and then as long as
// the first butterfly is active.
bool FishPickUpTrigger::InButterflyMode() const {
  return m_TransformTimer.IsStarted() || (!m_ButterflyBoids.empty() && m_ButterflyBoids.front() &&
                                          m_ButterflyBoids.front()->Object().ActiveInHierarchy());
}

void FishPickUpTrigger::Respawn() {
  // A change still pending must not happen, or butterflies would appear from fish that are being
  // hidden.
  m_TransformTimer.Stop();
  m_RespawnTimer.Start(m_TimeToRespawn);
  if (CharacterComponent* girl = MainManager::MainCharacter(); girl && girl->Environment())
    girl->Environment()->LeaveLightnessFlap(*this);
  // Hidden boids are left alone, so whichever kind is showing fades out. m_ActiveBoids stays as it
  // is, and the fading ones go on being updated until the group reappears.
  ForEach(m_FishBoids, [&](FishBoid& fish, int i) {
    if (!fish.IsVisible()) return;
    fish.Hide(m_HideDuration);
    StopTrace(static_cast<std::size_t>(i));
  });
  ForEach(m_ButterflyBoids, [&](ButterflyBoid& butterfly, int) {
    if (butterfly.IsVisible()) butterfly.Hide(m_HideDuration);
  });
}

void FishPickUpTrigger::StopTrace(std::size_t fish) {
  if (fish < m_FishTraceParticles.size() && m_FishTraceParticles[fish]) m_FishTraceParticles[fish]->Stop();
}

// --- the frame ---------------------------------------------------------------------------------------------------

void FishPickUpTrigger::OnUpdate() {
  // FishBoid divides by the frame time, so nothing may move while time stands still.
  if (Utils::DeltaTime <= 0) return;
  const Vector2 girl(Utils::MainCharacterPosition - Position());
  // Compared with a squared length: 100 means 10 units. A collected group is updated at any
  // distance, and as Respawn leaves m_Collected set, the respawn timer is still watched when she
  // is far away.
  if (!m_Collected && LengthSquared(girl) > m_SquareActivationRadius) return;
  UpdateBoids();
  if (m_TransformTimer.IsElapsed()) BecomeButterflies();
  if (m_RespawnTimer.IsElapsed()) ReappearAtHome();
}

void FishPickUpTrigger::UpdateBoids() {
  auto update = [](Boid& boid, int) { boid.UpdateBoid(); };
  if (m_ActiveBoids == ActiveBoids::Butterflies) ForEach(m_ButterflyBoids, update);
  if (m_ActiveBoids == ActiveBoids::Fish) ForEach(m_FishBoids, update);
}

void FishPickUpTrigger::BecomeButterflies() {
  m_TransformTimer.Stop();
  ForEach(m_FishBoids, [&](FishBoid& fish, int i) {
    const auto same = static_cast<std::size_t>(i);
    // Each butterfly takes over place, direction and target from the fish of the same index, so
    // the swap shows no jump. A fish without a partner just vanishes.
    if (ButterflyBoid* butterfly = same < m_ButterflyBoids.size() ? m_ButterflyBoids[same].Get() : nullptr) {
      butterfly->Show(0);
      butterfly->SetPosition(fish.Position());
      butterfly->SetFlightDirection(fish.SwimDirection());
      butterfly->SetSpecificTarget(fish.TargetPath(), fish.TargetPathIdx());
    }
    fish.Hide(0);
    StopTrace(same);
  });
  m_ActiveBoids = ActiveBoids::Butterflies;
}

// Brings the fish back and makes the group ready to be picked up again. The default path must be
// set before InstantMoveToTarget, or the fish would jump to a target on their old path; they are
// shown once they are in place.
void FishPickUpTrigger::ReappearAtHome() {
  m_RespawnTimer.Stop();
  m_ActiveBoids = ActiveBoids::Fish;
  m_Collected = false;
  ForEach(m_ButterflyBoids, [](ButterflyBoid& butterfly, int) { butterfly.Hide(0); });   // those that still fade
  SetFishesPath(m_DefaultPath, true);
  ForEach(m_FishBoids, [&](FishBoid& fish, int) {
    fish.InstantMoveToTarget();
    fish.Show(m_ShowDuration);
  });
}

// --- a flap ------------------------------------------------------------------------------------------------------

Vector2 FishPickUpTrigger::GetDirection(const Vector3&) const {
  const CharacterComponent* girl = MainManager::MainCharacter();
  const bool reversed = m_CheckForGravityDirection && girl && girl->Controller() && girl->Controller()->State().Inversed();
  const Vector2 up(Object().Up());
  return reversed ? -up : up;
}

void FishPickUpTrigger::Flap(const Vector3&) {
  auto burst = [this](Boid& boid, int) { PlayBurst(boid.Position()); };
  // The timer is asked before it is stopped: a flap during the transformation bursts at the fish,
  // a later one at the butterflies. Stopping it then calls off a change that hasn't happened yet.
  if (m_TransformTimer.IsStarted()) ForEach(m_FishBoids, burst);
  else ForEach(m_ButterflyBoids, burst);
  m_TransformTimer.Stop();
  PlayTrace();
  CharacterComponent* girl = MainManager::MainCharacter();
  if (girl && girl->Fishes()) girl->Fishes()->ResetFishes();
}

// Takes the fishes from a girl who enters; objects without a character above them, or without a
// FishesController, pass unaffected.
void RemoveButterflyFishes::OnEnterTrigger(SceneObject& object) {
  if (FishesController* fishes = FishesOf(object)) fishes->ResetFishes();
}

}  // namespace Talvo
