/*
 * Takes a bird boss through one situation at a time and steers the butterflies that it turns into
 * on the way. SetSituation reaches the single instance, whose Go makes the bird vanish; from then
 * on OnUpdate steps the flock and a state machine that releases the boids, moves the invisible
 * bird, lets it appear when enough boids have arrived and alternates between idling and screaming.
 * The machine only requests stances and actions from m_BirdBossContextFSM and waits until that
 * reports them. Wind and scream callbacks are switched on when a scream state is entered and off
 * when it is left.
 */
#include "creatures/birdboss/BirdBossComponent.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/math/Random.h"
#include "world/wind/WindArea.h"

namespace Talvo {

FIELDS(BirdBossComponent, m_NumBoids, m_BoidPrefab, m_MainPathPercentage, m_BoidsContainer, m_BoidsSortingLayer,
       m_BoidsStartSortingOrder, m_BoidsParticles, m_ButerfliedParticlesWaitTime, m_ButterfliesParticlesDefaultSpeed,
       m_SpawnBoidsDispersion, m_SpawnBoidsDuration, StartFlockSound, Start2DFlockSound, StopFlockSound, m_Boids,
       m_BirdBossContextFSM, m_StartCinematicPaths, m_StartCinematicsFlyingBoids, m_StartCinematicMainPathPercentage);

namespace {
// Set by the first component that wakes. The static functions go through it and have a neutral
// answer for when it is null.
Ref<BirdBossComponent> s_Instance;
}

BirdBossComponent* BirdBossComponent::Instance() { return s_Instance; }
BirdBossContextFSM* BirdBossComponent::GetContextFSM() {
  return s_Instance ? s_Instance->m_BirdBossContextFSM.Get() : nullptr;
}
bool BirdBossComponent::IsCurrentSituation(const BirdBossSituation* situation) {
  // Without an instance, or while it has no situation, a null pointer is what matches.
  return (s_Instance ? s_Instance->m_CurrentSituation.Get() : nullptr) == situation;
}
BirdBossComponent::SituationState BirdBossComponent::GetCurrentSituationState() {
  return s_Instance ? s_Instance->m_SituationState : SituationState::WaitingForSituation;
}
float BirdBossComponent::GetCurrentSituationScreamTime() {
  return s_Instance && s_Instance->m_CurrentSituation ? s_Instance->m_CurrentSituation->AttackTime : 0;
}
void BirdBossComponent::SetSituation(BirdBossSituation* situation, bool startsWithCinematic,
                                     BirdBossCharacterStates cinematicStance) {
  // Asking for the current situation again does nothing, so a trigger may repeat its call without
  // restarting the bird.
  if (s_Instance && !IsCurrentSituation(situation)) s_Instance->Go(situation, startsWithCinematic, cinematicStance);
}

// --- its life ----------------------------------------------------------------------------------------------------

void BirdBossComponent::OnCreate() {
  // A second boss removes its own object before it creates a flock or replaces the instance.
  if (s_Instance && s_Instance != this) return World::Destroy(Object());
  s_Instance = this;
  animationController = Object().GetInChildren<Animator>();
  CreateBoids();
}

void BirdBossComponent::CreateBoids() {
  // A flock that is already filled in is kept as it is.
  if (!m_BoidPrefab || !m_Boids.empty()) return;
  for (int i = 0; i < m_NumBoids; ++i) {
    SceneObject& object = World::Instantiate(*m_BoidPrefab, m_BoidsContainer);
    // Boids wait inactive until ShowBoids brings them out.
    object.SetActive(false);
    auto* boid = object.GetComponent<ButterflyBoid>();
    if (!boid) return;
    boid->SetEnabled(false);   // stepped here
    // Each boid gets an order of its own: from a start of 10, the third one gets 12.
    boid->SetSortingLayerAndOrder(m_BoidsSortingLayer, m_BoidsStartSortingOrder + i);
    m_Boids.push_back(boid);
  }
}

void BirdBossComponent::OnEnable() {
  for (int i = 0; i < FlockSize(); ++i)
    if (ButterflyBoid* boid = BoidAt(i)) {
      // Releasing first keeps a boid from being registered twice when the component is enabled
      // again.
      boid->ReleaseFinishPath(*this);
      boid->ListenFinishPath(*this);
      boid->ExternalAwake();
    }
}

void BirdBossComponent::OnUpdate() {
  if (Utils::DeltaTime > 0) UpdateBoids();
  if (BirdBossContextFSM* body = m_BirdBossContextFSM) {
    // The machine is stepped only with both a situation and a body, which the functions below it
    // rely on when they dereference them.
    if (m_CurrentSituation) UpdateSituationState(*m_CurrentSituation, *body);
    else if (m_SituationState != SituationState::WaitingForSituation)   // its place may be gone
      body->NextState = BirdBossCharacterStates::Invisible;
  }
  UpdateRumble();
}

// Whoever leaves in the middle of a scream takes no wind and no rumble along.
void BirdBossComponent::OnDisable() {
  // Going through the switch runs the exit step, which ends a scream. The comparison relies on the
  // scream states being declared after SituationIdle.
  if (m_SituationState >= SituationState::SituationIdle) SwitchSituationState(SituationState::SituationIdle);
  // The flag is cleared even without an input manager, so a later scream can start the rumble
  // afresh.
  if (std::exchange(m_IsPlayingRumble, false))
    if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
}

void BirdBossComponent::OnDestroy() {
  // The boids must not call back into a component that is gone.
  for (ButterflyBoid* boid : m_Boids)
    if (boid) boid->ReleaseFinishPath(*this);
}

void BirdBossComponent::UpdateRumble() {
  constexpr int Level = 4;
  constexpr float Seconds = 8;
  CustomInputManager* input = MainManager::InputManager();
  const CharacterComponent* girl = MainManager::MainCharacter();
  // It takes both a screaming bird and a girl who stands in wind; a scream that does not reach her
  // causes no rumble.
  const bool isBlown = m_BirdBossContextFSM && m_BirdBossContextFSM->IsInAnyScream() && girl && girl->Environment() &&
                       girl->Environment()->IsInWind();
  // Acts on changes only, so a rumble is started once and not each frame. Without an input manager
  // the flag stays as it was, and the change is handled once there is one.
  if (!input || isBlown == m_IsPlayingRumble) return;
  m_IsPlayingRumble = isBlown;
  if (isBlown) input->StartRumble(Level, Seconds, CustomInputManager::RumblePriority::High);
  else input->StopRumble();
}

// --- the flock ---------------------------------------------------------------------------------------------------

void BirdBossComponent::UpdateBoids() {
  for (int i = 0; i < BoidsInUse(); ++i)
    if (ButterflyBoid* boid = BoidAt(i); boid && boid->Object().ActiveInHierarchy()) boid->UpdateBoid();
  // Comes after the boids' own step, so one that is shown now takes its first step in the next
  // frame.
  if (m_SpawnBoidsTimer.IsStarted()) ShowBoids();
  // The stop sound hangs on the particles and not on the boids: it is posted when the update of
  // their flight returns true.
  if (m_BoidsParticles && m_ParticlesFlight.Update(*m_BoidsParticles, m_ButterfliesParticlesDefaultSpeed))
    LaunchBoidsAudioEvent(StopFlockSound);
}

// One after the other, evenly over the time that it takes.
void BirdBossComponent::ShowBoids() {
  // With 40 boids in use and a quarter of the time gone, end is 10; if 8 are out already, numbers
  // 8 and 9 follow in this frame.
  const auto end = static_cast<int>(m_SpawnBoidsTimer.GetProgressRatio() * static_cast<float>(BoidsInUse()));
  // Stopped only after the ratio has been read, since the last boids come out with the final
  // ratio.
  m_SpawnBoidsTimer.StopIfElapsed();
  for (; m_NumSpawnedBoids < end; ++m_NumSpawnedBoids) {
    ButterflyBoid* boid = BoidAt(m_NumSpawnedBoids);
    // A boid without a path stays hidden but is still counted, so the count can reach the number
    // in use.
    if (!boid || !boid->TargetPath()) continue;
    boid->Object().SetActive(true);
    boid->EnableMovement = true;
    if (boid->SimpleAnimator) boid->SimpleAnimator->PlayAnimation(0);
  }
}

// To one of the paths [first, end), or to any when there is none between.
void BirdBossComponent::Send(ButterflyBoid& boid, const std::vector<Ref<BoidPath>>& paths, int first, int end) {
  const auto count = static_cast<int>(paths.size());
  // With a single path, a request for 1 to 1 is empty and becomes 0 to 1. Without paths the boid's
  // target path is set to null.
  if (first < 0 || first >= Min(end, count)) first = 0, end = count;
  boid.SetTargetPath(count ? paths[static_cast<std::size_t>(Random::Shared().Range(first, Min(end, count)))].Get()
                           : nullptr);
}

void BirdBossComponent::ResetAllBoidsPath(const std::vector<Ref<BoidPath>>& paths) {
  const auto numPaths = static_cast<int>(paths.size());
  const int count = BoidsInUse();
  // The first path is the main one. With 40 boids, several paths and a share of 0.75, 30 stay on
  // it and the step is 40 / 10 = 4, so numbers 0, 4, 8 and so on go aside. With one path everybody
  // takes it.
  const int numMain = numPaths > 1 ? static_cast<int>(static_cast<float>(count) * m_MainPathPercentage) : count;
  // The condition also guards the division when no boid is left for the side paths.
  const int step = count > numMain ? count / (count - numMain) : 0;   // so many lie between those on side paths
  for (int i = 0; i < FlockSize(); ++i) {
    ButterflyBoid* boid = BoidAt(i);
    if (!boid) continue;
    // A smaller situation puts the rest of the flock away, even those that are still flying.
    if (i >= count) {
      boid->Object().SetActive(false);
      continue;
    }
    const bool isAside = step > 0 && i % step == 0;
    Send(*boid, paths, isAside ? 1 : 0, isAside ? numPaths : 1);
    ResetBoid(*boid, m_SpawnBoidsDispersion, m_SpawnBoidsDispersion);
  }
  // Arrivals of the last flight must not count for this one, or the bird would appear too early.
  m_NumFinishedBoids = 0;
  // Cleared after the loop, because ResetBoid reads it for each boid; a forced reset holds for one
  // call.
  m_ForceReset = false;
}

void BirdBossComponent::SetAllBoidsPath(const std::vector<Ref<BoidPath>>& paths) {
  // Here the whole flock is split in two blocks: with 40 boids and a share of 0.75, numbers 0 to
  // 29 take the first path and 30 to 39 the others.
  const auto numMain = static_cast<int>(static_cast<float>(FlockSize()) * m_MainPathPercentage);
  for (int i = 0; i < FlockSize(); ++i) {
    ButterflyBoid* boid = BoidAt(i);
    if (!boid) continue;
    Send(*boid, paths, i < numMain ? 0 : 1, i < numMain ? 1 : static_cast<int>(paths.size()));
    const IBoidTarget* start = boid->TargetPath() ? boid->TargetPath()->GetTarget(0) : nullptr;
    // Puts the boid right on the start of its path, without the dispersion that ResetBoid adds.
    if (start) boid->SetPosition(start->Position());
  }
}

// Those still in the air go on from where they are.
void BirdBossComponent::ResetBoid(ButterflyBoid& boid, float xDispersion, float yDispersion) {
  const IBoidTarget* target = boid.CurrentTarget();
  if (!target) return;
  if (m_ForceReset || !boid.Object().ActiveSelf()) {
    Random& random = Random::Shared();
    const float x = random.Value() - 0.5f, y = PerlinNoise(random.Value(), 0.5f) - 0.5f;
    // The offset is centred on the target: a random value of 0.75 with a dispersion of 4 shifts x
    // by 0.25 * 4 = 1.
    boid.SetPosition(target->Position() + Vector3(x * xDispersion, y * yDispersion));
    boid.Reset();
  }
  // Applies to boids that fly on as well, since their new path may ask for another layer.
  if (target->ChangeRenderSorting()) boid.SetSortingLayerAndOrder(target->SortingLayerId(), target->SortingOrder());
}

void BirdBossComponent::SendBoidsToIntroCinematic(BoidPathCollection& pathCollection, int numMainBoids,
                                                  int numMainPaths, float spawnDuration, BoidPath* particlesPath,
                                                  float particlesDelay) {
  const auto numPaths = static_cast<int>(pathCollection.Paths.size());
  // The intro uses the full number of boids, whatever the current situation asks for.
  m_SituationNumBoids = m_NumBoids;
  for (int i = 0; i < FlockSize(); ++i)
    if (ButterflyBoid* boid = BoidAt(i))
      Send(*boid, pathCollection.Paths, i < numMainBoids ? 0 : numMainPaths,
           i < numMainBoids ? numMainPaths : numPaths);
  m_SpawnBoidsTimer.Start(spawnDuration);
  LaunchBoidsAudioEvent(Start2DFlockSound);
  m_ParticlesFlight.Send(particlesPath, particlesDelay);
  m_NumFinishedBoids = 0;
}

void BirdBossComponent::LaunchBoidsAudioEvent(const AudioEventRef& event) {
  if (event.IsValid()) AudioManager::Post(event, m_BoidsParticles ? &m_BoidsParticles->Object() : nullptr);
}

// --- the situations ----------------------------------------------------------------------------------------------

void BirdBossComponent::Go(BirdBossSituation* situation, bool startsWithCinematic,
                           BirdBossCharacterStates cinematicStance) {
  if (!startsWithCinematic) m_SpawnBoidsTimer.Stop();   // a flock that is still coming out follows the new paths
  // Must come before the situation is replaced: leaving a scream switches off the wind of the old
  // situation, which EndScream finds through m_CurrentSituation.
  SwitchSituationState(SituationState::Disappear);
  m_CurrentSituation = situation;
  // Without a new situation the bird stays away, as OnUpdate goes on asking for Invisible.
  if (!situation || !m_BirdBossContextFSM) return;
  // A negative number stands for the full flock, while 0 means no boids at all.
  m_SituationNumBoids = situation->NumBoidsToUse < 0 ? m_NumBoids : situation->NumBoidsToUse;
  m_BirdBossContextFSM->AnimationTimeScale = situation->AnimationTimeScale;
  if (!startsWithCinematic) return;
  // Replaces the Invisible that entering Disappear has just requested.
  m_BirdBossContextFSM->NextState = cinematicStance;
  // Set directly, which skips the journey and the enter step, so the cinematic's bird is neither
  // moved nor given an action here.
  m_SituationState = SituationState::SituationIdle;
}

void BirdBossComponent::SwitchSituationState(SituationState newState) {
  ExitSituationState(m_SituationState);
  // Set before the enter step, because GoToSituation may switch on to Appear from inside it, and
  // that must not be overwritten.
  m_SituationState = newState;
  EnterSituationState(newState);
}

void BirdBossComponent::EnterSituationState(SituationState state) {
  BirdBossContextFSM* body = m_BirdBossContextFSM;
  if (!body) return;
  // Handled before the check for a situation, so the bird can vanish without having one.
  if (state == SituationState::Disappear) {
    body->NextState = BirdBossCharacterStates::Invisible;
    // Lets TryReleaseFlock send the flock out again; a full count would hold it back.
    m_NumSpawnedBoids = 0;
  }
  const BirdBossSituation* situation = m_CurrentSituation;
  if (!situation) return;
  switch (state) {
    case SituationState::WaitingForSituation:
    case SituationState::Disappear: return;
    case SituationState::GoToSituation:
      // The bird is invisible by now, so neither the jump nor the turn is seen.
      Object().SetPosition(situation->TargetPosition());
      if (situation->IsFacingLeft() != body->IsLookingLeft()) body->SwitchSpriteHorizontalOrientation();
      // Switches again from within the enter step, so nothing may follow it here.
      if (situation->InstantAppear()) SwitchSituationState(SituationState::Appear);
      return;
    case SituationState::Appear: body->NextState = situation->Stance(); return;
    case SituationState::SituationIdle: body->DesiredBirdAction = BirdAction::Idle; return;
    case SituationState::SituationScreamDelay:
      body->DesiredBirdAction = BirdAction::None;
      return m_ScreamDelayTimer.Start(situation->ScreamDelay());
    case SituationState::SituationScream:
      m_AttackTimer.Start(situation->AttackTime);
      return Scream(false);
    case SituationState::SituationScreamCooldown:
      body->DesiredBirdAction = BirdAction::Idle;
      return m_ScreamCoolDownTimer.Start(situation->CooldownTime);
    case SituationState::SituationSuperScream: return Scream(true);
  }
}

void BirdBossComponent::ExitSituationState(SituationState state) {
  // Each way out of a scream passes here, whether the bird calms down, gets a new situation or is
  // disabled.
  if (state == SituationState::SituationScream || state == SituationState::SituationSuperScream) EndScream();
}

void BirdBossComponent::Scream(bool isSuper) {
  // The body is already screaming when this runs, so the request is withdrawn.
  m_BirdBossContextFSM->DesiredBirdAction = BirdAction::None;
  if (WindArea* wind = m_CurrentSituation->Wind()) {
    wind->SetActive(true);
    wind->SetIsStrong(isSuper);
  }
  m_CurrentSituation->OnStartScreaming(isSuper);
}

void BirdBossComponent::EndScream() {
  // The situation may have gone away in the middle of the scream.
  if (!m_CurrentSituation) return;
  if (WindArea* wind = m_CurrentSituation->Wind()) {
    wind->SetActive(false);
    wind->SetIsStrong(false);
  }
  m_CurrentSituation->OnStopScreaming(false);
}

void BirdBossComponent::UpdateSituationState(const BirdBossSituation& situation, BirdBossContextFSM& body) {
  // While she provokes it, the request for a super scream is renewed each frame, and the cases
  // below hold back their own requests so as not to replace it.
  const bool provokes = situation.IsInSuperScreamTrigger();
  if (provokes && m_SituationState >= SituationState::SituationIdle &&
      m_SituationState <= SituationState::SituationScreamCooldown)
    body.DesiredBirdAction = BirdAction::SuperScream;

  switch (m_SituationState) {
    case SituationState::WaitingForSituation: return;
    case SituationState::Disappear:
      // Tried each frame while the bird vanishes, as the flock may leave before it is fully
      // invisible.
      TryReleaseFlock();
      if (body.IsInvisible()) SwitchSituationState(SituationState::GoToSituation);
      return;
    case SituationState::GoToSituation:
      // With a required number of 0 the bird appears without waiting for any boid.
      if (m_NumFinishedBoids >= situation.NumArrivedBoidsToAppear) SwitchSituationState(SituationState::Appear);
      return;
    case SituationState::Appear:
      if (body.IsInIdle()) SwitchSituationState(SituationState::SituationIdle);
      return;
    case SituationState::SituationIdle:
      if (!provokes && situation.IsInScreamTrigger()) SwitchSituationState(SituationState::SituationScreamDelay);
      break;
    case SituationState::SituationScreamDelay:
      // The delay only leads to a request; the state changes once the body really screams, so the
      // wind starts together with it.
      if (!provokes && m_ScreamDelayTimer.IsElapsed()) body.DesiredBirdAction = BirdAction::Scream;
      if (body.IsInScream()) SwitchSituationState(SituationState::SituationScream);
      break;
    case SituationState::SituationScream:
      // Either the time or the stop trigger ends the scream, but the wind blows on until the body
      // is back in idle.
      if (!provokes && (m_AttackTimer.IsElapsed() || situation.IsInStopScreamTrigger()))
        body.DesiredBirdAction = BirdAction::Idle;
      if (body.IsInIdle()) SwitchSituationState(SituationState::SituationScreamCooldown);
      break;
    case SituationState::SituationScreamCooldown:
      if (!provokes && m_ScreamCoolDownTimer.IsElapsed()) SwitchSituationState(SituationState::SituationIdle);
      break;
    case SituationState::SituationSuperScream:
      if (body.IsInIdle()) SwitchSituationState(SituationState::SituationIdle);
      return;
  }
  // Reached by the four states that break, from idle to cooldown. It goes by what the body does,
  // so the state follows even if she has left the trigger meanwhile.
  if (body.IsInSuperScream()) SwitchSituationState(SituationState::SituationSuperScream);
}

// A bird that flies dissolves into its butterflies, so they wait until it has begun to.
void BirdBossComponent::TryReleaseFlock() {
  const BirdBossSituation& situation = *m_CurrentSituation;
  const BirdBossContextFSM& body = *m_BirdBossContextFSM;
  // With a SpawnBoidOnProgress of 0.4, a flying bird keeps its flock at 0.3 of the disappear
  // animation and lets go at 0.4. A bird in another stance does not hold it back.
  const bool isWhole =
      body.IsInContext(BirdBossCharacterStates::Fly) &&
      !(body.IsInDissappearAnimation() && body.GetCurrentNormalizedTime() >= situation.SpawnBoidOnProgress);
  // Makes the release happen once: a running timer means that the flock is coming out, and a full
  // count that it is out.
  if (isWhole || m_SpawnBoidsTimer.IsStarted() || m_NumSpawnedBoids == BoidsInUse() ||
      situation.BoidsArrivalPaths.empty())
    return;
  // Paths are dealt out before the timer starts, because ShowBoids passes over boids that have
  // none.
  ResetAllBoidsPath(situation.BoidsArrivalPaths);
  LaunchBoidsAudioEvent(StartFlockSound);
  m_SpawnBoidsTimer.Start(m_SpawnBoidsDuration);
  // The particles take the first path, the one that the main part of the flock follows.
  m_ParticlesFlight.Send(situation.BoidsArrivalPaths.front(), m_ButerfliedParticlesWaitTime);
}

}  // namespace Talvo
