/*
 * Carries her through a stumble that ends in a hop. Begin clears the sub-state and lets
 * UpdateAnimationState choose Stumble_WaitJump; after five frames that goes on to Stumble_Tr_Air
 * and sets the velocity of the jump, which Update then moves by. Landing does not end the context
 * here: the player leaves it with Heavy or Lightness.
 */
#include "character/contexts/agility/AgilityExitWindCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "core/time/PerFrame.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

void AgilityExitWindCharacterContext::Begin() {
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Agility.Ground.SpriteRotation);
  Owner.ResetExternalVelocity();
  m_CustomState = State::None;
  UpdateAnimationState();
}

void AgilityExitWindCharacterContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void AgilityExitWindCharacterContext::Update() {
  const AgilityGroundWindSettings& settings = Owner.Settings().Agility.GroundWind;
  Vector2 velocity = Owner.Controller().Velocity();
  if (m_CustomState == State::Stumble_Tr_Air) {
    // The sideways speed is kept in a field and written over the measured one, so what the
    // controller makes of her velocity on the way does not change it; drag alone wears it down.
    m_ExitJumpVelocity *= PerFrame::Drag(settings.ExitHorizontalDrag);
    velocity.x = m_ExitJumpVelocity;
  }
  velocity.y -= Owner.GetSignedGravity(settings.ExitGravity) * Utils::DeltaTime;
  Owner.Controller().Move(velocity * Utils::DeltaTime, true);
  UpdateAnimationState();
}

void AgilityExitWindCharacterContext::TestTransitions() {
  // Inside a flap zone the flap is tried first, and gliding is the fallback.
  const bool lightness = Owner.Input().IsActionJustPressed(Action::Lightness);
  (Owner.Input().IsActionPressed(Action::Heavy) && GoTo(CharacterStates::HeavyGround)) ||
      (lightness && Owner.Environment().IsInLightnessFlap() && GoTo(CharacterStates::LightnessFlap)) ||
      (lightness && GoTo(CharacterStates::LightnessGlide));
}

void AgilityExitWindCharacterContext::UpdateAnimationState() {
  if (m_CustomState == State::None) return SwitchToState(State::Stumble_WaitJump);
  if (m_CustomState != State::Stumble_WaitJump || Owner.GetCurrentFrameNumber() <= 5) return;
  const AgilityGroundWindSettings& settings = Owner.Settings().Agility.GroundWind;
  SwitchToState(State::Stumble_Tr_Air);   // and hops
  m_ExitJumpVelocity = Owner.Controller().Velocity().x;
  // Set after this frame's Move, so it carries her from the next frame on.
  Owner.Controller().SetVelocity(
      {m_ExitJumpVelocity, Owner.GetSignedGravity(JumpSpeed(settings.ExitJump, settings.Gravity))});
}

}  // namespace Talvo
