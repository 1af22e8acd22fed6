/*
 * Holds the girl in a scene: Begin stops her and Update gives the controller an empty Move, so
 * that the scene decides where she is. If the parameters ask for it, Update also derives her
 * velocity from the way she was carried since the last frame.
 */
#include "character/contexts/acting/ActingCharacterContext.h"

#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"

namespace Talvo {

FIELDS(ActingContextSetting, SpriteRotation);

void ActingCharacterContext::Begin() {
  Owner.SetSpriteRotationMode(Owner.Settings().Acting.SpriteRotation);
  Owner.ResetExternalVelocity();
  ActingContext::Begin();
  m_UpdateVelocity = Parameters->UpdateVelocity;
  m_LastPosition = Owner.Position();
  StopWhereSheIs();
  Owner.Controller().Move({}, false);
}

// A path and a slide lead her on without being asked.
void ActingCharacterContext::StopWhereSheIs() {
  using Way = CharacterController2D::ControllerType;
  if (CameFrom(CharacterStates::DiveSwimChase) || CameFrom(CharacterStates::LightnessChase))
    Owner.Controller().ActivateController(Way::Swim, false);
  else if (CameFrom(CharacterStates::AgilitySlide)) Owner.Controller().ActivateController(Way::Ground, false);
}

void ActingCharacterContext::Update() {
  Owner.Controller().Move({}, false);
  if (!m_UpdateVelocity || Utils::DeltaTime <= 0) return;
  // 0.1 units in 0.02 s give 5 units per second. A frame without time would divide by zero; it
  // leaves m_LastPosition alone, so its way counts in the next one.
  Owner.Controller().SetVelocity(Vector2(Owner.Position() - m_LastPosition) / Utils::DeltaTime);
  m_LastPosition = Owner.Position();
}

void ActingCharacterContext::End(CharacterStates next) {
  Owner.DisableSpriteRotationMode();
  ActingContext::End(next);
}

}  // namespace Talvo
