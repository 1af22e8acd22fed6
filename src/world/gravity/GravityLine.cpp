/*
 * Moves the sprites of a gravity line to the girl and flips the middle one when her gravity
 * changes. OnStart stores where they stand and registers the line with her EnvironmentInteraction,
 * and OnDisable takes it off again. ResetPositions goes back to the stored x values, so OnStart
 * has to run before it.
 */
#include "world/gravity/GravityLine.h"

#include "audio/AudioManager.h"
#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "core/TransformExtensions.h"
#include "input/Rumble.h"

namespace Talvo {

FIELDS(GravityLine, LeftSprite, RightSprite, MiddleSprite, MiddleAnimator, AudioEvent);
OPERATIONS(GravityLine, ResetPositions);

void GravityLine::OnStart() {
  m_LeftInitialPositionX = LeftSprite->Position().x;
  m_RightInitialPositionX = RightSprite->Position().x;
  m_MiddleInitialPositionX = MiddleSprite->Position().x;
  if (auto* girl = World::Find<EnvironmentInteraction>()) girl->RegisterGravityLine(*this);
}

void GravityLine::OnDisable() {
  if (auto* girl = World::Find<EnvironmentInteraction>()) girl->UnregisterGravityLine(*this);
}

void GravityLine::ResetPositions() {
  SetPositionX(*LeftSprite, m_LeftInitialPositionX);
  SetPositionX(*RightSprite, m_RightInitialPositionX);
  SetPositionX(*MiddleSprite, m_MiddleInitialPositionX);
}

void GravityLine::TriggerGravityChange(const SceneObject& girl, bool inversed) {
  // One shift for the three pieces keeps their spacing.
  const float shift = girl.Position().x - MiddleSprite->Position().x;
  for (SceneObject* piece : {LeftSprite.Get(), RightSprite.Get(), MiddleSprite.Get()}) piece->Translate({shift, 0});
  Vector3 scale = MiddleSprite->LocalScale();
  // The sign is set from the state, not toggled, so a repeated call gives the same result: with x
  // = 2, y is 2 when inversed and -2 otherwise.
  scale.y = inversed ? scale.x : -scale.x;
  MiddleSprite->SetLocalScale(scale);
  if (MiddleAnimator) MiddleAnimator->Play("Change");

  AudioManager::Post(AudioEvent);
  RumbleSettings{.Duration = 0.3f, .Intensity = 1, .RumblePriority = RumblePriority::High}.Execute();
}

}  // namespace Talvo
