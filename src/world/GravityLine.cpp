/*
 * Moves a line of three sprites to the girl when gravity changes, with animation, sound and
 * rumble. OnStart notes where each sprite stands and registers the line with her
 * EnvironmentInteraction, and OnDisable takes it off again. ResetPositions goes back to the noted
 * places, so it must not run before OnStart.
 */
#include "world/GravityLine.h"

#include "audio/AudioManager.h"
#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "core/MainManager.h"
#include "core/Utils.h"
#include "input/CustomInputManager.h"

namespace Talvo {

FIELDS(GravityLine, LeftSprite, RightSprite, MiddleSprite, MiddleAnimator, AudioEvent);

namespace {

void SetX(SceneObject& object, float x) { object.SetPosition({x, object.Position().y, object.Position().z}); }

}  // namespace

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
  SetX(*LeftSprite, m_LeftInitialPositionX);
  SetX(*RightSprite, m_RightInitialPositionX);
  SetX(*MiddleSprite, m_MiddleInitialPositionX);
}

void GravityLine::TriggerGravityChange(const SceneObject& girl, bool inversed) {
  // One shift for all three keeps their spacing: with her at 12 and the middle at 10, a left end
  // at 4 goes to 6.
  const float shift = girl.Position().x - MiddleSprite->Position().x;
  for (SceneObject* piece : {LeftSprite.Get(), RightSprite.Get(), MiddleSprite.Get()}) piece->Translate({shift, 0});
  Vector3 scale = MiddleSprite->LocalScale();
  // Set from x, not by negating y, so a repeated call changes nothing: x 2 gives y 2 or -2.
  scale.y = inversed ? scale.x : -scale.x;
  MiddleSprite->SetLocalScale(scale);
  if (MiddleAnimator) MiddleAnimator->Play("Change");

  if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(AudioEvent.Id());
  constexpr int Level = 1;
  constexpr float Seconds = 0.3f;
  if (CustomInputManager* input = MainManager::InputManager()) input->StartRumble(Level, Seconds, RumblePriority::High);
}

}  // namespace Talvo
