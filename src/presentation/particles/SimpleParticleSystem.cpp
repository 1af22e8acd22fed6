/*
 * Makes a fixed set of sprites at creation and lends them out for short flights, so a throw
 * creates no new object. ThrowParticle gives the flight to the first idle sprite, OnUpdate moves
 * the flying ones, and each goes back to idle through Stop when its time is up. Whether the sprite
 * is enabled is the only record of who flies, so nothing else should switch it.
 */
#include "presentation/particles/SimpleParticleSystem.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(SimpleParticleSystem::SimpleParticleSettings, Prefab, Speed, SpeedDeviation, Acceleration, LifeSpan, FadeOutTime,
       Scale, ScaleDeviation);
FIELDS(SimpleParticleSystem, m_Settings, m_MaxParticles);

void SimpleParticleSystem::OnCreate() {
  for (int i = 0; i < m_MaxParticles && m_Settings.Prefab; ++i) {
    SceneObject& object = World::Instantiate(*m_Settings.Prefab);   // not below it: they stay where they were thrown
    SimpleParticle particle{object.GetComponent<SpriteRenderer>(), object.LocalScale()};
    particle.Stop();
    m_Particles.push_back(particle);
  }
}

void SimpleParticleSystem::ThrowParticle(const Vector3& position, const Vector3& direction) {
  for (SimpleParticle& particle : m_Particles)
    if (particle.m_Sprite && !particle.IsActive()) return particle.Start(m_Settings, position, direction);
}

// Flying sprites have no tie to the thrower, so its jump must be passed on to them; idle ones get
// their position in Start.
void SimpleParticleSystem::Teleport(const Vector3& displacement) {
  for (SimpleParticle& particle : m_Particles)
    if (particle.IsActive()) particle.m_Sprite->Object().Translate(displacement);
}

void SimpleParticleSystem::OnUpdate() {
  for (SimpleParticle& particle : m_Particles)
    if (particle.IsActive()) particle.Update(m_Settings);
}

void SimpleParticleSystem::OnDisable() {
  for (SimpleParticle& particle : m_Particles) particle.Stop();
}

void SimpleParticleSystem::OnDestroy() {
  for (SimpleParticle& particle : m_Particles)
    if (particle.m_Sprite) World::Destroy(particle.m_Sprite->Object());
}

void SimpleParticleSystem::SimpleParticle::Start(const SimpleParticleSettings& settings, const Vector3& position,
                                                 const Vector3& direction) {
  // Half the deviation to either side: Speed 4 with SpeedDeviation 2 gives 3 to 5.
  auto spread = [](float deviation) { return deviation * (Random::Shared().Value() - 0.5f); };
  m_CurrentSpeed = settings.Speed + spread(settings.SpeedDeviation);
  m_Direction = Normalize(direction);
  // Worked out from the prefab's own scale, so the shrinking of an earlier flight doesn't carry
  // over.
  m_InstanceScale = m_InitialScale * (settings.Scale + spread(settings.ScaleDeviation));
  SetOpacity(1);
  m_Sprite->Object().SetPosition(position);
  m_Sprite->Object().SetLocalScale(m_InstanceScale);
  m_Sprite->SetEnabled(true);
  m_LifeTime.Start(settings.LifeSpan);
}

void SimpleParticleSystem::SimpleParticle::Update(const SimpleParticleSettings& settings) {
  if (m_LifeTime.IsElapsed()) return Stop();
  const float dt = Utils::DeltaTime;
  m_CurrentSpeed += settings.Acceleration * dt;
  m_Sprite->Object().Translate(m_Direction * (m_CurrentSpeed * dt + 0.5f * settings.Acceleration * dt * dt));
  const float remaining = m_LifeTime.GetRemainingTime();
  // A FadeOutTime of 0 ends here, before the division. With 0.5 and 0.2 seconds left, opacity and
  // scale both stand at 0.4 of their full value.
  if (remaining >= settings.FadeOutTime) return;
  SetOpacity(remaining / settings.FadeOutTime);
  m_Sprite->Object().SetLocalScale(m_InstanceScale * (remaining / settings.FadeOutTime));
}

void SimpleParticleSystem::SimpleParticle::Stop() {
  if (!m_Sprite) return;
  SetOpacity(0);
  m_LifeTime.Stop();
  m_Sprite->SetEnabled(false);
}

}  // namespace Talvo
