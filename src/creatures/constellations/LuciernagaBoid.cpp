/*
 * Adds a flickering head, a wave and a ring of sparks to the constellation creature. The sparks
 * are the children of "Particles", gathered once at the start and used again and again: the front
 * one is launched with the creature's own motion and then moved to the back. A separate trigger
 * component lengthens the main constellation when the player touches it.
 */
#include "creatures/constellations/LuciernagaBoid.h"

#include <algorithm>

#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "core/time/PerFrame.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(LuciernagaBoid, m_UncollectedScale, m_IsCollected);
OPERATIONS(LuciernagaBoid, SetCollected, Excite, Chill);
FIELDS(Luciernaga);

// --- sparks ------------------------------------------------------------------------------------------------------

constexpr float m_LifeSpan = 1.2f, FadeTime = 0.4f;   // seconds
constexpr float m_AccMagnitude = -0.01f;              // of a frame's way, a second

// The random size is drawn once, so sparks differ from each other but keep their size from launch
// to launch.
LuciernagaParticle::LuciernagaParticle(SceneObject& object)
    : Object(&object),
      m_SpriteRenderer(object.GetComponent<SpriteRenderer>()),
      m_Scl0(object.LocalScale() * Random::Shared().Range(0.7f, 1.3f)) {}

void LuciernagaParticle::Launch(const Vector3& position, const Vector3& velocity) {
  m_Vel = velocity;
  // The negative magnitude turns this against the flight; over a life of 1.2 seconds it takes
  // 0.012 units per frame off the speed.
  m_Acc = Normalize(velocity) * m_AccMagnitude;
  m_T = 0;
  Object->SetPosition(position);
  Object->SetActive(true);
  SetOpacity(Random::Shared().Range(0.6f, 0.8f));
  // The last flight left the spark shrunken, so its size has to be restored along with its age.
  SetScale(1);
}

void LuciernagaParticle::Update() {
  if (!IsActive()) return;
  m_Vel += m_Acc * Utils::DeltaTime;
  m_T += Utils::DeltaTime;
  if (m_T > m_LifeSpan) return Stop();
  // At 1.0 of 1.2 seconds the scale is 0.2 / 0.4 = 0.5. The check for the end comes first, so it
  // cannot fall below zero.
  if (m_T > m_LifeSpan - FadeTime) SetScale((m_LifeSpan - m_T) / FadeTime);
  Object->Translate(m_Vel * PerFrame::Frames());
}

void LuciernagaParticle::Stop() { Object->SetActive(false); }
void LuciernagaParticle::SetScale(float scale) { Object->SetLocalScale(m_Scl0 * scale); }
void LuciernagaParticle::SetOpacity(float alpha) {
  if (m_SpriteRenderer) m_SpriteRenderer->color.a = alpha;
}

// --- the creature ------------------------------------------------------------------------------------------------

void LuciernagaBoid::OnStart() {
  ConstellationBoid::OnStart();
  m_Collider = Object().GetInChildren<Collider>();
  // Without a head there is no wave, and Excite and Chill then do nothing.
  m_Wave = m_Head ? m_Head->Child("Wave") : nullptr;
  if (const SceneObject* particles = Object().Child("Particles"))
    for (auto child = particles->Children().rbegin(); child != particles->Children().rend(); ++child)
      m_Particles.emplace_back(**child);
}

void LuciernagaBoid::OnUpdate() {
  ConstellationBoid::OnUpdate();
  if (!IsInitialized()) return;
  for (LuciernagaParticle& particle : m_Particles) particle.Update();
  // Reckoned from the initial scale and not from the present one, so the flicker does not add up.
  // An uncollected scale of 5 gives 5 to 5.25 times the initial size.
  if (!m_IsCollected && m_Head)
    m_Head->SetLocalScale(m_InitialScale * m_UncollectedScale * Random::Shared().Range(1.0f, 1.05f));
  // Sparks all live equally long and the front one was launched longest ago, so while it flies no
  // other is due.
  if (m_Particles.empty() || m_Particles.front().IsActive() || !ShedsParticle()) return;
  // The factor brings the creature's velocity down to a way per frame: a speed of 5 becomes 0.01.
  m_Particles.front().Launch(m_TailJoinsPositions.front(), m_Vel * 0.002f);
  std::rotate(m_Particles.begin(), m_Particles.begin() + 1, m_Particles.end());
}

// At home it saves its sparks, all of them while the girl that it follows stands still.
bool LuciernagaBoid::ShedsParticle() const {
  if (!m_HomePoint || m_Target.PathPoint().Obj.Get() != &m_HomePoint->Object()) return true;
  const CharacterComponent* girl = MainManager::MainCharacter();
  // Without a girl or her controller she does not count as resting, and the chance alone decides.
  const bool rests = girl && girl->Controller() && girl->Controller()->Velocity() == Vector2();
  return !(m_IsCollected && rests) && PerFrame::Happens(0.2f);
}

void LuciernagaBoid::SetCollected(bool collected) {
  m_IsCollected = collected;
  if (collected) Chill();
  if (m_Collider) m_Collider->SetEnabled(collected);
}

void LuciernagaBoid::Excite(float intensity) {
  if (!m_Wave) return;
  // Static, so the names are looked up at the first call only.
  static const int Weight = PropertyId("_Weight"), Speed = PropertyId("_Speed"), Loops = PropertyId("_NopeLoops");
  m_Wave->SetActive(true);
  Renderer* renderer = m_Wave->GetComponent<Renderer>();
  if (!renderer) return;
  renderer->GetMaterial().SetFloat(Weight, 0.25f);
  // An intensity of 0.5 gives a speed of 30.
  renderer->GetMaterial().SetFloat(Speed, 10 + 40 * intensity);
  renderer->GetMaterial().SetFloat(Loops, 1);
}

void LuciernagaBoid::Chill() {
  if (m_Wave) m_Wave->SetActive(false);
}

void LuciernagaBoid::OnParametersOverrided(const BoidOverridingParameters& op) {
  ConstellationBoid::OnParametersOverrided(op);
  // The wave has a renderer of its own, which must be given the new order too.
  if (Renderer* wave = m_Wave ? m_Wave->GetComponent<Renderer>() : nullptr; wave && op.OverrideOrderInLayer)
    wave->sortingOrder = op.OrderInLayer;
}

void Luciernaga::OnTriggerEnter(Collider& other) {
  if (other.Object().tag != Utils::PlayerTag) return;
  if (SceneObject* constellation = World::FindByName("MainConstellation(Clone)"))
    if (ConstellationBoid* boid = constellation->GetComponent<ConstellationBoid>()) boid->AddSegment();
  // It is used up by the touch even if no main constellation was found.
  World::Destroy(Object());
}

}  // namespace Talvo
