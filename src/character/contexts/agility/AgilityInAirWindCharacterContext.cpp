/*
 * Carries her through wind with no control to the side: Begin turns the speed she comes with into
 * ExternalVelocity, and Update passes a steering speed of zero until the wind ends, she lands or
 * the heavy button is held.
 */
#include "character/contexts/agility/AgilityInAirWindCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "input/CustomInputManager.h"

namespace Talvo {

void AgilityInAirWindCharacterContext::Begin() {
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Agility.InAir.SpriteRotation);
  // The whole velocity counts as external, since the player has no share in it here.
  Owner.ExternalVelocity = Owner.Controller().Velocity();
}

void AgilityInAirWindCharacterContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void AgilityInAirWindCharacterContext::Update() {
  const AgilityContextSetting& settings = Owner.Settings().Agility;
  MoveThroughAir(Owner, 0, settings.InAir.Gravity, settings.InAir.ExternalVelocity,
                 settings.GroundWind.TerminalVelocity);
}

// The first change that succeeds ends the chain, so when wind and fall end together she goes to
// AgilityInAir.
void AgilityInAirWindCharacterContext::TestTransitions() {
  (!Owner.Environment().IsInWind() && GoTo(CharacterStates::AgilityInAir)) ||
      (Owner.Input().IsActionPressed(CustomInputManager::InputAction::Heavy) && GoTo(CharacterStates::HeavyGround)) ||
      (Owner.IsGrounded() && GoTo(CharacterStates::AgilityGroundWind));
}

}  // namespace Talvo
