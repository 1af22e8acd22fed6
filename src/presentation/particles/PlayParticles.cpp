/*
 * Sets off particles in two ways. The manager holds a list of points, tests a few of them each
 * frame in a circle, and plays the system that belongs to a point's type when the main character
 * comes close. The trigger component plays its own system when its volume is entered or occupied,
 * subject to a cool-down, the character's state and chance.
 */
#include "presentation/particles/PlayParticles.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(PlayParticlesOnEnterManager::PlayParticlesOnEnterSettings, Type, ParticleSystem);
FIELDS(PlayParticlesOnEnterManager::PlayParticlesOnEnterData, ZRotation, ColliderPosition, EmissionPosition, ShapeScale,
       SqrDistance, Type, SortingLayer, SortingOrder);
FIELDS(PlayParticlesOnEnterManager, Settings, Particles, CheckPerFrame, CharacterExtraUp);
FIELDS(PlayParticlesOnEnterSpot, Type_);
FIELDS(PlayParticlesTrigger, Particles, PlayChildren, IsOneShot, CoolDown, PlayRandomPercentage,
       MainCharacterStateSelection, OnlyOnEnter);

// --- points ----------------------------------------------------------------------------------------------------

void PlayParticlesOnEnterManager::OnLoad() {
  // Both places are stored relative to the parent and turned into world positions once, before
  // OnUpdate compares them with the character's.
  if (const SceneObject* parent = Object().Parent())
    for (PlayParticlesOnEnterData& point : Particles)
      for (Vector3* place : {&point.ColliderPosition, &point.EmissionPosition}) *place = parent->TransformPoint(*place);
}

void PlayParticlesOnEnterManager::OnUpdate() {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (Particles.empty() || !girl) return;
  // The tested place is shifted along the character's own up direction, or straight up without a
  // controller.
  const Vector2 up = girl->Controller() ? girl->Controller()->State().Up() : Vector2(0, 1);
  const Vector3 place = Utils::MainCharacterPosition + Vector3(up * CharacterExtraUp);
  const int count = static_cast<int>(Particles.size());
  // With 10 points and 4 checks, the frames test 0-3, 4-7, then 8, 9, 0, 1, and the next starts at
  // 2. Min keeps a short list from being tested twice in one frame.
  for (int i = 0; i < Min(CheckPerFrame, count); ++i) {
    PlayParticlesOnEnterData& point = Particles[static_cast<std::size_t>((m_CurrentCheck + i) % count)];
    // Compares squares, so a reach of 3 units is stored as 9.
    const bool inside = LengthSquared(place - point.ColliderPosition) <= point.SqrDistance;
    // Only a change counts: a point plays once as she comes in, and can play again after a check
    // has found her outside.
    if (inside == point.m_Emitted) continue;
    point.m_Emitted = inside;
    if (inside) PlayParticle(point);
  }
  // The early return for an empty list also keeps this from dividing by zero.
  m_CurrentCheck = (m_CurrentCheck + CheckPerFrame) % count;
}

const PlayParticlesOnEnterManager::PlayParticlesOnEnterSettings* PlayParticlesOnEnterManager::FindSettings(
    ParticleType type) const {
  for (const PlayParticlesOnEnterSettings& settings : Settings)
    if (settings.Type == type) return &settings;
  return nullptr;
}

void PlayParticlesOnEnterManager::PlayParticle(const PlayParticlesOnEnterData& data) {
  const PlayParticlesOnEnterSettings* settings = FindSettings(data.Type);
  // The point already counts as emitted here, so it isn't tried again until she has left and come
  // back.
  if (!settings || !settings->ParticleSystem) return;
  platform::ParticleSystem& particles = *settings->ParticleSystem;
  particles.sortingLayer = data.SortingLayer;
  particles.sortingOrder = data.SortingOrder;
  // Points of one type share one system. A second point reached while the first still plays moves
  // that system to its own place.
  particles.Object().SetPosition(data.EmissionPosition);
  particles.Object().SetRotation(Quaternion::AroundZ(data.ZRotation));
  particles.shapeScale = data.ShapeScale;
  particles.Play();
  if (data.Type == ParticleType::CaveGreenLights) AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_CAVE_MOSS);
}

// --- volumes ---------------------------------------------------------------------------------------------------

void PlayParticlesTrigger::PlayParticles() {
  if (Particles) Particles->Play(PlayChildren);
}

void PlayParticlesTrigger::TryPlayParticles() {
  if (m_Timer.IsStarted() && !m_Timer.IsElapsed()) return;
  // A chance of 0.25 lets about one try in four through. A failed try starts no cool-down, so a
  // volume that plays on stay draws again at the next event.
  if (!MainCharacterStateSelection.IsValidated() || Random::Shared().Value() > PlayRandomPercentage) return;
  PlayParticles();
  // A one-shot disables itself, and the Enabled tests in the two handlers below then turn away
  // later events.
  SetEnabled(!IsOneShot);
  if (!IsOneShot) m_Timer.Start(CoolDown);
}

void PlayParticlesTrigger::OnTriggerEnter(Collider& other) {
  if (OnlyOnEnter && Enabled() && Utils::IsPlayer(other.Object())) TryPlayParticles();
}
// Unlike OnTriggerEnter, this doesn't ask whose collider it is, so other objects in the volume can
// set it off too.
void PlayParticlesTrigger::OnTriggerStay(Collider&) {
  if (!OnlyOnEnter && Enabled()) TryPlayParticles();
}

}  // namespace Talvo
