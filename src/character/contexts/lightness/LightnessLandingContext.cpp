/*
 * Gives the character a small hop, then lets her sink at a limited speed until the agility ground
 * state can take over. Begin() sets the ground controller and the sprite rotation, then starts the
 * first sub-state, whose entry triggers the hop. Update() builds each fall speed on the velocity
 * the controller reports, so what the last move left there carries over.
 */
#include "character/contexts/lightness/LightnessLandingContext.h"

#include "audio/SoundIds.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/GameplayEventHandler.h"

namespace Talvo {

FIELDS(LightnessLandingSettings, Gravity, TerminalVelocity, JumpHeight, NeededAirTime, SpriteRotation);

void LightnessLandingContext::Begin() {
  Owner.ResetExternalVelocity();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Lightness.Landing.SpriteRotation);
  TriggerJump();   // and once more as the first sub-state begins
  m_CustomState = State::None;
  UpdateAnimationState();
}

void LightnessLandingContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void LightnessLandingContext::TriggerJump() {
  const LightnessLandingSettings& settings = Owner.Settings().Lightness.Landing;
  const float dt = Utils::DeltaTime;
  // One frame of gravity comes off the launch speed: 0.1 units per second with Gravity 5 and a
  // frame of 0.02 s.
  const float speed = JumpSpeed(settings.JumpHeight, settings.Gravity) - settings.Gravity * dt;
  Owner.Controller().Move({0, Owner.GetSignedGravity(speed) * dt}, true);
  Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_F_SPEC_CLOTH_FLY_DOUBLE_JUMP);
}

void LightnessLandingContext::Update() {
  const LightnessLandingSettings& settings = Owner.Settings().Lightness.Landing;
  const float speed =
      Owner.Controller().Velocity().y - Owner.GetSignedGravity(settings.Gravity) * Utils::DeltaTime;
  // The limit holds for a rise as for a fall. With gravity pointing down, -9.95 becomes -10.05 in
  // a frame of 0.02 s and is cut to -10, a step of -0.2 units.
  Owner.Controller().Move({0, Clamp(speed, -settings.TerminalVelocity, settings.TerminalVelocity) * Utils::DeltaTime},
                          false);
  UpdateAnimationState();
}

void LightnessLandingContext::TestTransitions() { Owner.TryTransitionToAgilityGround(); }

void LightnessLandingContext::UpdateAnimationState() {
  // Loop has no rule here, so it lasts until the context is left.
  if (m_CustomState == State::None) SwitchToState(State::Tr_Loop);
  else if (m_CustomState == State::Tr_Loop && Finished()) SwitchToState(State::Loop);
}

void LightnessLandingContext::EnterState(State state) {
  if (state == State::Loop)
    Owner.GameplayEventHandler().TriggerClothRustleSoundFX(GameplayEventHandler::ClothRustleSoundFX::Jump);
  PlaySubState();
  if (state == State::Tr_Loop) TriggerJump();
}

LightnessLandingContext::SubStateTable LightnessLandingContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_Loop, Animation::Girl_Lightness_Landing_Tr_Loop},
      {State::Loop, Animation::Girl_Lightness_Landing_Loop},
  };
  return Rows;
}

}  // namespace Talvo
