/*
 * Drops the heavy girl straight down until ground, water, a slide or a vertical wind takes her
 * over. Begin stops her and sets the controller's Breaking flag, which End clears again. Update
 * adds gravity to the controller's velocity, and the sub-state goes from Transform to Fall, where
 * the falling time starts. TestTransitions passes that time on to the swim context.
 */
#include "character/contexts/heavy/HeavyInAirCharacterContext.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "creatures/fish/FishesController.h"

namespace Talvo {

FIELDS(HeavyInAirSettings, Gravity, Speed, TerminalVelocity, SpriteRotation);

void HeavyInAirCharacterContext::Begin() {
  Owner.CharacterContextHelper().ResetLastBrokenObject();
  CharacterController2D& controller = Owner.Controller();
  controller.ActivateController(CharacterController2D::ControllerType::Ground, false);
  controller.State().Breaking = true;
  controller.SetVelocity({});
  Owner.ResetExternalVelocity();
  Owner.InstantResetSpriteRotation();
  Owner.SetSpriteRotationMode(Owner.Settings().Heavy.InAir.SpriteRotation);
  if (FishesController* fishes = Owner.Character().Fishes()) fishes->ResetFishes();
  m_CustomState = State::None;
  UpdateAnimationState();
}

void HeavyInAirCharacterContext::End(CharacterStates) {
  m_FallingTime.Stop();
  Owner.DisableSpriteRotationMode();
  Owner.Controller().State().Breaking = false;
  Owner.CharacterContextHelper().StopFalling();
}

void HeavyInAirCharacterContext::Update() {
  const HeavyInAirSettings& settings = Owner.Settings().Heavy.InAir;
  CharacterController2D& controller = Owner.Controller();
  const float dt = Utils::DeltaTime;
  float speed = 0;
  // While movement is disabled the speed stays 0 and she hangs in the air. The clamp works in both
  // directions because the signed gravity may point either way; from rest, 100 per second squared
  // reaches the limit of 20 after 0.2 seconds.
  if (Owner.IsMovementEnabled())
    speed = Clamp(controller.Velocity().y - Owner.GetSignedGravity(settings.Gravity) * dt, -settings.TerminalVelocity,
                  settings.TerminalVelocity);
  controller.Move({0, speed * dt}, false);
  UpdateAnimationState();
}

void HeavyInAirCharacterContext::TestTransitions() {
  EnvironmentInteraction& environment = Owner.Environment();
  // Water does not take her in the first 0.6 of Transform, so a change begun at the surface can
  // play on.
  const bool sinks = m_CustomState == State::Fall || Progress() > 0.6f;
  Owner.TryTransitionToAgilitySlide() ||
      (environment.IsInVerticalWind() && GoWith<AgilityInAirCharacterContext>({.AlreadyJumped = true})) ||
      (Owner.IsGrounded() && GoWith<HeavyGroundCharacterContext>({.FromAir = true})) ||
      (environment.IsInWater() && sinks &&
       GoWith<HeavySwimCharacterContext>({.AirTime = m_FallingTime.GetElapsedTime()}));
}

// --- sub-states --------------------------------------------------------------------------------------------------

HeavyInAirCharacterContext::SubStateTable HeavyInAirCharacterContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{State::Transform, Animation::Girl_Heavy_InAir_Transform},
                                           {State::Fall, Animation::Girl_Heavy_InAir_Fall}};
  return Rows;
}

void HeavyInAirCharacterContext::EnterState(State state) {
  if (state == State::Fall) {
    // Time spent in Transform is not counted, so AirTime covers the fall proper.
    m_FallingTime.Start();
    Owner.CharacterContextHelper().StartFalling();
  }
  PlaySubState();
}

void HeavyInAirCharacterContext::UpdateAnimationState() {
  if (m_CustomState == State::None) {
    // From these two contexts she is already heavy, so the change is left out and she falls at
    // once.
    const bool isHeavy = CameFrom(CharacterStates::HeavyGround) || CameFrom(CharacterStates::HeavySwim);
    SwitchToState(isHeavy ? State::Fall : State::Transform);
  } else if (m_CustomState == State::Transform && Finished()) {
    SwitchToState(State::Fall);
  }
}

HeavyInAirCharacterContext::SynchTable HeavyInAirCharacterContext::Synchs() const {
  static constexpr Synch Rows[] = {{Animation::Girl_Heavy_InAir_Fall, Animation::Girl_Heavy_InAir_Transform, 2}};
  return Rows;
}

}  // namespace Talvo
