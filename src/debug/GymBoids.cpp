/*
 * Sends flocks of boids to places or along paths, for trying out the bird boss. The first two
 * tests fill a BoidFormation, which pairs each boid with a target of its own, send it once and
 * move the targets later: onto a grid in a box, or onto the vertices of a mesh. The third runs a
 * cycle of states: enough butterflies at the end of their path make the bird appear, it idles
 * until N is pressed, then it dissolves into butterflies and moves unseen to its next place.
 * Animator progress drives the later steps of that cycle, so they are polled in OnUpdate.
 */
#include "debug/GymBoids.h"

#include "core/TransformExtensions.h"
#include "core/boot/MainManager.h"
#include "platform/input/Input.h"
#include "platform/math/Random.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

FIELDS(TestBoids, NumBoids, BoidsPrefab, SpawnPoint, TargetNoise, SpawnDistance, Delay);
FIELDS(Gym_BirdBossTest, ToInstantiate, ParentGO, SpawnPoint, SpawnRandomRangeX, SpawnRandomRangeY, m_SkinnedComponent);
FIELDS(Gym_BirdBossAppearTest, NumBoids, BoidPrefab, BoidsParticles, ButerfliedParticlesWaitTime, ButterfliesSpeed,
       ParticleSystemLoop, MainPathPrecentage, BirdTarget1, BirdTarget2, MainMovingPath1, MainMovingPath2,
       AlternativeMovingPath1, AlternativeMovingPath2, NumFinshedBoidsToPlayAppear, SpawnDispersion, ShowBoidsProgress,
       DisappearDuration, DisappearPositions);

static void BeatWings(const Boid& boid) {
  if (auto* wings = boid.Object().GetInChildren<SimpleSpriteAnimator>()) wings->PlayAnimation(0);
}

// --- formations --------------------------------------------------------------------------------------------------

void BoidFormation::Add(const Boid& original, const Vector3& position, SceneObject* parent, float reachDistance) {
  // One target and one boid are appended in each call, so the two lists keep the same indices, on
  // which Send relies.
  DynamicBoidTarget& target = m_Path.Targets.emplace_back(position, Quaternion());
  target.SetWaitForever(true);
  target.SetReachDistance(reachDistance);
  Boid& boid = World::Instantiate(original, parent);
  boid.SetPosition(position);
  m_Boids.push_back(&boid);
}

// To be called right after the last Add: it counts on each boid still being there.
void BoidFormation::Send() {
  for (int i = 0; i < Count(); ++i) At(i)->SetSpecificTarget(&m_Path, i);
}

void TestBoids::OnStart() {
  // Started even if no boids can be made, which is why OnUpdate checks the count.
  m_Timer.Start(Delay);
  const auto* box = GetComponent<BoxCollider>();
  const Vector2 size = box ? box->Size() : Vector2();
  if (!BoidsPrefab || size.x <= 0 || size.y <= 0) return;
  // Makes the cells nearly square. A box of 8 by 5 with 10 boids gives sqrt(8 * 10 / 5) = 4
  // columns and 10 / 4 = 2 rows, so 8 boids are made and the remaining 2 are left out. With 0
  // columns there are none.
  m_Columns = ToIntSaturated(std::sqrt(size.x * static_cast<float>(NumBoids) / size.y));
  m_Rows = m_Columns > 0 ? NumBoids / m_Columns : 0;
  const Vector3 spawn = SpawnPoint ? SpawnPoint->Position() : Position();
  for (int i = 0; i < m_Columns * m_Rows; ++i)
    m_Boids.Add(*BoidsPrefab, spawn + Vector3(Random::Shared().Value() * SpawnDistance, 0), &Object(), 0.1f);
  m_Boids.Send();
}

void TestBoids::OnUpdate() {
  if (!m_Timer.IsElapsed()) return;
  // Stopped so that the places are given out once.
  m_Timer.Stop();
  // Past this line the box exists and neither columns nor rows are 0, because OnStart makes boids
  // only then.
  if (m_Boids.Count() == 0) return;
  const Bounds box = GetComponent<BoxCollider>()->WorldBounds();
  const Vector2 cell(box.Size().x / static_cast<float>(m_Columns), box.Size().y / static_cast<float>(m_Rows));
  Random& random = Random::Shared();
  for (int i = 0; i < m_Boids.Count(); ++i) {
    const Vector2 noise(random.Value() * TargetNoise, random.Value() * TargetNoise);
    // Fills row by row: with 4 columns, boid 6 goes to column 2 of row 1. In a box of 8 by 5 with
    // 2 rows that is (4, 2.5) from its lower corner, before the noise.
    const Vector2 place(static_cast<float>(i % m_Columns), static_cast<float>(i / m_Columns));
    m_Boids.Move(i, Vector3(box.min + Scale(cell, place) + noise, Position().z));
    if (const Boid* boid = m_Boids.At(i)) BeatWings(*boid);
  }
}

void Gym_BirdBossTest::OnStart() {
  if (!m_SkinnedComponent || !m_SkinnedComponent->mesh || !ToInstantiate) return;
  const Vector3 spawn = SpawnPoint ? SpawnPoint->Position() : Position();
  Random& random = Random::Shared();
  // Boid i belongs to vertex i, and OnUpdate moves the targets by the same index.
  for (std::size_t i = 0; i < m_SkinnedComponent->mesh->vertices.size(); ++i) {
    const float x = random.Range(-SpawnRandomRangeX, SpawnRandomRangeX), y = random.Range(-SpawnRandomRangeY, SpawnRandomRangeY);
    m_Boids.Add(*ToInstantiate, spawn + Vector3(x, y), ParentGO, 0.01f);
  }
  m_Boids.Send();
  Log::Info(std::to_string(m_Boids.Count()) + " boids");
}

void Gym_BirdBossTest::OnUpdate() {
  // The targets follow the mesh only while the key is held; otherwise they stay where they were
  // put last.
  if (!Input::KeyDown(Key::LeftControl) || !m_SkinnedComponent || !m_SkinnedComponent->mesh) return;
  const std::vector<Vector3>& vertices = m_SkinnedComponent->mesh->vertices;
  // The mesh is read anew each time, so the smaller count keeps both indices in range should it
  // have changed.
  for (int i = 0; i < Min(m_Boids.Count(), static_cast<int>(vertices.size())); ++i)
    m_Boids.Move(i, m_SkinnedComponent->Object().TransformPoint(vertices[static_cast<std::size_t>(i)]));
}

// --- the bird and its butterflies --------------------------------------------------------------------------------

constexpr const char *FlyIdle = "BirdBoss_Fly_Idle", *Gone = "BirdBoss_Invisible", *FlyAppear = "BirdBoss_Fly_Appear",
                     *FlyDisappear = "BirdBoss_Fly_Disappear";
// In parts of a clip's length, where 1 is its end.
constexpr float NearlyOver = 0.98f;

// The name is tested along with the time, since after a Play the animator may still report the
// state before, whose progress must not count.
static bool IsPast(const Animator& animator, const char* state, float normalizedTime) {
  const AnimatorStateInfo current = animator.CurrentState();
  return current.IsName(state) && current.normalizedTime > normalizedTime;
}

Vector3 Gym_BirdBossAppearTest::RandomDisappearPosition() const {
  if (DisappearPositions.empty()) return Position();
  const int i = Random::Shared().Range(0, static_cast<int>(DisappearPositions.size()));
  const SceneObject* place = DisappearPositions[static_cast<std::size_t>(i)];
  return place ? place->Position() : Position();
}

BoidPath* Gym_BirdBossAppearTest::RandomAlternative() const {
  const std::vector<Ref<BoidPath>>& paths = m_IsOnFirstPath ? AlternativeMovingPath1 : AlternativeMovingPath2;
  // Without alternatives all butterflies take the main path.
  if (paths.empty()) return m_CurrentMainPath;
  return paths[static_cast<std::size_t>(Random::Shared().Range(0, static_cast<int>(paths.size())))];
}

void Gym_BirdBossAppearTest::OnEnable() {
  m_BirdSprite = Object().GetInChildren<SpriteRenderer>();
  m_BirdAnimator = m_BirdSprite ? m_BirdSprite->GetComponent<Animator>() : nullptr;
  if (m_BirdAnimator) m_BirdAnimator->Play(Gone);
  // Set before SetPaths below: a cleared path keeps it from returning early, and the invisible
  // state makes it send the butterflies instead of dissolving a bird that isn't there.
  m_CurrentState = State::Invisible;
  m_CurrentMainPath = nullptr;
  for (int i = 0; BoidPrefab && i < NumBoids; ++i) {
    Boid& boid = World::Instantiate(*BoidPrefab, MainManager::DynamicObjectContainer());
    boid.SetPosition(RandomDisappearPosition());
    boid.ListenFinishPath(*this);
    boid.SetTargetPath(MainMovingPath1);
    m_Butterflies.push_back(&boid);
  }
  SetPaths(false);
}

void Gym_BirdBossAppearTest::OnDisable() {
  for (Boid* boid : m_Butterflies)
    if (boid) {
      // Undoes the ListenFinishPath of OnEnable before the boid is destroyed.
      boid->ReleaseFinishPath(*this);
      World::Destroy(boid->Object());
    }
  m_Butterflies.clear();
}

void Gym_BirdBossAppearTest::SetPaths(bool first) {
  BoidPath* mainPath = first ? MainMovingPath1 : MainMovingPath2;
  // Choosing the path already in use changes nothing.
  if (m_CurrentMainPath && m_CurrentMainPath == mainPath) return;
  m_IsOnFirstPath = first;
  m_CurrentMainPath = mainPath;
  m_ParticlesFlight.Send(mainPath, ButerfliedParticlesWaitTime);
  // An idle bird dissolves, and Disappear hands out the paths itself. While it is appearing, the
  // butterflies keep the paths they have.
  if (m_CurrentState == State::Idle) Disappear();
  else if (m_CurrentState != State::Appearing) SendButterflies();
  // Arrivals from the last flight must not count towards the next appearance.
  m_NumFinishedBoids = 0;
}

void Gym_BirdBossAppearTest::SendButterflies() {
  // The first ones take the main path: 20 butterflies at 0.75 make 15, and the other 5 draw
  // alternatives. Max keeps a negative share from being cast to an unsigned number.
  const auto numMain = static_cast<std::size_t>(Max(static_cast<float>(NumBoids) * MainPathPrecentage, 0.0f));
  for (std::size_t i = 0; i < m_Butterflies.size(); ++i)
    if (Boid* boid = m_Butterflies[i]) boid->SetTargetPath(i < numMain ? m_CurrentMainPath.Get() : RandomAlternative());
}

// They come out of the whole bird, those for the alternatives evenly among the others.
void Gym_BirdBossAppearTest::Disappear() {
  // A main share of 0.75 leaves 0.25 aside, so the step is 4 and butterflies 0, 4, 8 and so on
  // take alternatives. With nothing aside the division is avoided, and the step is at least 1 for
  // the remainder below.
  const float aside = 1 - MainPathPrecentage;
  const int step = Max(aside > 0 ? ToIntSaturated(1 / aside) : NumBoids, 1);
  Random& random = Random::Shared();
  // Taking off 0.5 centres the noise on zero: with a dispersion of 4, a noise of 0.75 moves a
  // butterfly by 1.
  auto scatter = [&] { return SpawnDispersion * (PerlinNoise(random.Value(), 0.5f) - 0.5f); };
  for (int i = 0; i < static_cast<int>(m_Butterflies.size()); ++i) {
    Boid* boid = m_Butterflies[static_cast<std::size_t>(i)];
    if (!boid) continue;
    const float x = scatter(), y = scatter();
    boid->SetPosition(RandomDisappearPosition() + Vector3(x, y));
    boid->SetTargetPath(i % step == 0 ? RandomAlternative() : m_CurrentMainPath.Get());
  }
  if (m_BirdAnimator) m_BirdAnimator->Play(FlyDisappear);
  m_CurrentState = State::Disappearing;
}

void Gym_BirdBossAppearTest::OnBoidFinishPath(Boid&, IBoidPath*) {
  if (++m_NumFinishedBoids < NumFinshedBoidsToPlayAppear || !m_BirdAnimator) return;
  const AnimatorStateInfo current = m_BirdAnimator->CurrentState();
  // The count stays above the threshold, so each later arrival gets this far too. IsAskedFor
  // covers the time between Play and the animator entering the state.
  if (m_BirdAnimator->IsAskedFor(FlyAppear) || current.IsName(FlyAppear) || current.IsName(FlyIdle)) return;
  m_BirdAnimator->Play(FlyAppear);
  if (ParticleSystemLoop) ParticleSystemLoop->Play();
  m_CurrentState = State::Appearing;
  // Lets the next disappearance show the butterflies from the first one again.
  m_BoidsShown = 0;
}

void Gym_BirdBossAppearTest::OnUpdate() {
  if (m_CurrentState == State::Idle && Input::KeyPressed(LetterKey('n'))) SetPaths(!m_IsOnFirstPath);
  // Comes before the check for an animator, so a reveal that has begun goes on without one.
  ShowButterflies();
  if (BoidsParticles) m_ParticlesFlight.Update(*BoidsParticles, ButterfliesSpeed);
  if (!m_BirdAnimator) return;
  if (m_CurrentState == State::Disappearing) UpdateDisappearing();
  if (m_CurrentState == State::Appearing && IsPast(*m_BirdAnimator, FlyAppear, NearlyOver)) {
    m_BirdAnimator->Play(FlyIdle);
    m_CurrentState = State::Idle;
  }
}

void Gym_BirdBossAppearTest::UpdateDisappearing() {
  const bool areAllShown = m_BoidsShown >= static_cast<int>(m_Butterflies.size());
  // The clip stays past this point for many frames. The running timer, and later the full count,
  // keep the reveal from starting twice.
  if (IsPast(*m_BirdAnimator, FlyDisappear, ShowBoidsProgress) && !m_ShowBoidsTimer.IsStarted() && !areAllShown)
    m_ShowBoidsTimer.Start(DisappearDuration);
  if (!IsPast(*m_BirdAnimator, FlyDisappear, NearlyOver)) return;
  // Hidden before it is moved and turned, so that the jump to the other place isn't seen.
  m_BirdAnimator->Play(Gone);
  m_CurrentState = State::Invisible;
  if (ParticleSystemLoop) ParticleSystemLoop->Stop();
  const SceneObject* place = m_IsOnFirstPath ? BirdTarget1 : BirdTarget2;
  if (!place) return;
  Object().SetPosition(place->Position());
  SceneObject& bird = m_BirdSprite->Object();
  // Keeps the bird's size and takes only the direction of the place: a scale of 1.5 at a place
  // with -1 becomes -1.5, which mirrors it.
  SetLocalScaleX(bird, std::copysign(bird.LocalScale().x, Sign(place->LocalScale().x)));
}

void Gym_BirdBossAppearTest::ShowButterflies() {
  if (!m_ShowBoidsTimer.IsStarted()) return;
  // Read before the timer may be stopped, so the last frame still counts in full. Half way
  // through, 20 butterflies give an end of 10, and the loop goes on from those already shown,
  // several in a slow frame.
  const auto end = static_cast<int>(m_ShowBoidsTimer.GetProgressRatio() * static_cast<float>(m_Butterflies.size()));
  m_ShowBoidsTimer.StopIfElapsed();
  for (; m_BoidsShown < end; ++m_BoidsShown)
    if (const Boid* boid = m_Butterflies[static_cast<std::size_t>(m_BoidsShown)]) {
      boid->Object().SetActive(true);
      BeatWings(*boid);
    }
}

}  // namespace Talvo
