/*
 * Carries her through a jump out of the water. Update steers a signed part of the full speed, lets
 * gravity and her external velocity act on it, and has the handler of another context animate her.
 * Begin clears m_HasLeftWater, Update sets it, and TestTransitions reads it.
 */
#include "character/contexts/agility/AgilitySwimInAirCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

FIELDS(AgilitySwimmingInAirSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, ExternalVelocity, HorizontalMinInputToMove,
       SpriteRotation);

void AgilitySwimInAirCharacterContext::Begin() {
  Owner.SetSpriteRotationMode(Owner.Settings().Agility.SwimInAir.SpriteRotation);
  Owner.ResetExternalVelocity();
  m_CurrentHorizontalSpeed = 0;
  m_HasLeftWater = false;
  m_InAirAnimationHandler.ResetParameters();
  m_InAirAnimationHandler.Begin();   // makes the speed of the jump her external velocity
}

void AgilitySwimInAirCharacterContext::End(CharacterStates nextStateID) { m_InAirAnimationHandler.End(nextStateID); }

void AgilitySwimInAirCharacterContext::Update() {
  const AgilitySwimmingInAirSettings& settings = Owner.Settings().Agility.SwimInAir;
  m_CurrentHorizontalSpeed =
      Steer(m_CurrentHorizontalSpeed, Owner.HorizontalPush(settings.HorizontalMinInputToMove),
            {settings.HorizontalAcceleration, settings.HorizontalAcceleration, settings.NoInputHorizontalAcceleration});
  MoveThroughAir(Owner, m_CurrentHorizontalSpeed * settings.Speed, settings.Gravity, settings.ExternalVelocity,
                 settings.TerminalVelocity);
  // Once set it stays set until the next Begin. She may still be in the water when the jump
  // starts, so without it TestTransitions could send her straight back to swimming.
  m_HasLeftWater |= !Owner.Environment().IsInWater();
  m_InAirAnimationHandler.UpdateAnimationState();
}

void AgilitySwimInAirCharacterContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  const bool lightness = input.IsActionJustPressed(Action::Lightness);
  auto heavy = [&] {   // while it is held in water nothing else is possible either
    if (!input.IsActionPressed(Action::Heavy)) return false;
    if (!Owner.Environment().IsInWater()) GoTo(CharacterStates::HeavyInAir);
    return true;
  };
  // The first entry that returns true ends the chain, so the order is the priority. heavy()
  // returns true in water too, without a transition, which keeps both lightness moves from being
  // tried while that button is held.
  Owner.TryTransitionToAgilitySlide() || Owner.TryTransitionToSingGround() || Owner.TryTransitionToAgilityGround() ||
      (m_HasLeftWater && Owner.TryTransitionToSwim()) || heavy() ||
      (lightness && Owner.Environment().IsInLightnessFlap() && GoTo(CharacterStates::LightnessFlap)) ||
      (lightness && GoTo(CharacterStates::LightnessGlide));
}

}  // namespace Talvo
