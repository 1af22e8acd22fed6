/*
 * Moves a small stock of particle systems to wherever the player is. Entering an area hands its
 * list to the manager, which takes a system from the pool of each entry's type, copies the entry's
 * settings onto it and plays it. The manager remembers the area it activated last.
 */
#include "presentation/particles/ParticlesArea.h"

#include "core/Utils.h"
#include "platform/physics/Collider.h"
#include "platform/physics/Physics.h"

namespace Talvo {

FIELDS(PreAllocatedParticlesPool, m_Elements);
FIELDS(ParticlesArea::ParticlesData, TypeIdx, Position, Scale, Rotation, StartLifeTime, StartSize, ShapeScale, StartColor,
       GravityModifier, Angle, Radius, Length, RateOverTime, SortingLayer, SortingOrder);
FIELDS(ParticlesArea, Particles, Manager);
FIELDS(ParticlesAreaManager, m_PrefabPools, AllParticleAreas);
FIELDS(ParticlesAreaSpot, TypeIdx);
FIELDS(ParticlesAreaGenerator, Manager);

void ParticlesArea::OnLoad() {
  // Turns positions relative to the parent into world positions. It may run only once per load, as
  // a second pass would transform them again.
  if (const SceneObject* parent = Object().Parent())
    for (ParticlesData& data : Particles) data.Position = parent->TransformPoint(data.Position);
}

void ParticlesArea::OnTriggerEnter(Collider& other) {
  if (Manager && Utils::IsPlayer(other.Object())) Manager->Activate(*this);
}

void ParticlesAreaManager::Activate(ParticlesArea& area) {
  // Leaving an area doesn't clear this, so coming back to the same one places nothing until
  // another area has been active.
  if (m_ActiveParticleArea == &area) return;
  m_ActiveParticleArea = &area;
  ActivateParticles(area.GetParticles());
}

void ParticlesAreaManager::ActivateParticles(const std::vector<ParticlesArea::ParticlesData>& particles) {
  for (const ParticlesArea::ParticlesData& data : particles) PlaceParticle(data);
}

void ParticlesAreaManager::PlaceParticle(const ParticlesArea::ParticlesData& data) {
  // Entries with the default type of -1, or with a type beyond the pools, are skipped.
  if (data.TypeIdx < 0 || data.TypeIdx >= static_cast<int>(m_PrefabPools.size())) return;
  ParticleSystem* particles = m_PrefabPools[static_cast<std::size_t>(data.TypeIdx)].GetParticleSystem();
  if (!particles) return;
  SceneObject& object = particles->Object();
  object.SetPosition(data.Position);
  object.SetLocalScale(data.Scale);
  object.SetRotation(data.Rotation);
  particles->lifetime = data.StartLifeTime;
  particles->size = data.StartSize;
  particles->startColor = data.StartColor;
  // A modifier of 0.5 halves the world's gravity, and 0 lets the particles float.
  particles->gravity = Physics::Gravity * data.GravityModifier;
  particles->shapeScale = data.ShapeScale;
  particles->spread = data.Angle;
  particles->radius = data.Radius;
  particles->length = data.Length;
  particles->rate = data.RateOverTime;
  particles->sortingLayer = data.SortingLayer;
  particles->sortingOrder = data.SortingOrder;
  // Comes after all settings, so that the first particles already have them.
  particles->Play();
}

}  // namespace Talvo
