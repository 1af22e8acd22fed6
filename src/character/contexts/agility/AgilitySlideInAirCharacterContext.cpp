/*
 * Keeps her flying in the direction of the slide she left, without steering, so that she can land
 * on the next one at a matching speed. While a slide lies below, m_SpeedOnSlide goes on growing as
 * if she were on it, and it is handed to AgilitySlide on landing. Vertical motion lives in
 * Owner.ExternalVelocity, which UpdateJump changes before MoveThroughAir uses it. An
 * AgilityInAirCharacterContext of its own supplies the animations alone; its Update and
 * TestTransitions are not called here.
 */
#include "character/contexts/agility/AgilitySlideInAirCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilitySlideCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "core/device/MorvSettings.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

void AgilitySlideInAirCharacterContext::Begin() {
  m_SpeedOnSlide = Parameters.Speed;
  m_GoingRight = Parameters.SlideRight;
  // A jump off the slide has used up the late one; without this she could jump again in the air.
  if (Parameters.AlreadyJumped) m_LateJumpTimer.Stop();
  else
    m_LateJumpTimer.Start(Owner.Settings().Agility.InAir.TimeToAllowJump +
                          CustomInputManager::GAMEPLAY_SWIPE_DURATION_THRESHOLD);
  Owner.ResetExternalVelocity();
  // The parameters are static and shared with the real AgilityInAir context, so they are cleared
  // before Begin reads them.
  m_InAirAnimationHandler.ResetParameters();
  m_InAirAnimationHandler.Begin();
}

void AgilitySlideInAirCharacterContext::End(CharacterStates nextStateID) {
  m_InAirAnimationHandler.End(nextStateID);
}

void AgilitySlideInAirCharacterContext::Update() {
  const AgilitySlideSettings& slide = Owner.Settings().Agility.Slide;
  const AgilityInAirSettings& inAir = Owner.Settings().Agility.InAir;
  const bool flap = Owner.HasPower(CharacterPower::Lightness) && Owner.Environment().IsInLightnessFlap();

  // Only her own part of the speed is kept, as ExternalVelocity is handled apart: 7 in all with 2
  // external leaves 5.
  float speed = std::fabs(Owner.Controller().Velocity().x - Owner.ExternalVelocity.x);
  if (std::optional<float> slope = FindSlideBelow()) {   // it goes on as if she were still on it
    m_SpeedOnSlide = Min(m_SpeedOnSlide + slide.Acceleration * Utils::DeltaTime, slide.Speed);
    // The speed along the slope becomes a sideways one: 8 on a slope with cosine 0.8 gives 6.4.
    speed = m_SpeedOnSlide * *slope;
  }
  // A flap area slows the flight but leaves m_SpeedOnSlide as it is for the next slide.
  speed = Min(speed, flap ? inAir.FlapAreaSpeed : slide.Speed);

  UpdateJump();
  MoveThroughAir(Owner, m_GoingRight ? speed : -speed, flap ? inAir.FlapAreaGravity : inAir.Gravity,
                 slide.ExternalVelocity, flap ? inAir.FlapAreaTerminalVelocity : slide.TerminalVelocity);
  m_InAirAnimationHandler.UpdateAnimationState();
}

// A touch in time may come late: for a while it could still become a swipe.
void AgilitySlideInAirCharacterContext::UpdateJump() {
  const AgilitySlideSettings& slide = Owner.Settings().Agility.Slide;
  const float up = Owner.Controller().State().Up().y;
  float& vertical = Owner.ExternalVelocity.y;
  if (Owner.Input().IsActionJustPressed(Action::Jump) && MayStillJump()) {
    vertical = up * JumpSpeed(slide.JumpHeight, slide.Gravity);
    Owner.CharacterContextHelper().OneFrameIsJumping = true;
    Owner.GameplayEventHandler().TriggerFX(GameplayEventHandler::FXType::Slide_Jump);
    m_LateJumpTimer.Stop();
  }
  // Letting go cuts a rise down to that of the small jump. Measured along up, a fall is negative
  // and Min leaves it alone; with up at -1, a vertical of -6 counts as a rise of 6.
  if (Owner.Input().IsActionJustReleased(Action::Jump))
    vertical = up * Min(up * vertical, JumpSpeed(slide.MinJumpHeight * MorvSettings::JUMP_BOOST, slide.Gravity));
}

std::optional<float> AgilitySlideInAirCharacterContext::FindSlideBelow() const {
  const CharacterControllerState& state = Owner.Controller().State();
  RaycastHit hit;
  // There is room for one hit, so ground that is no slide hides a slide further down.
  if (!Physics::Raycast(Vector2(Owner.Position()), state.Down(), Owner.Settings().Agility.Slide.DistanceToCheckForSlide,
                        state.PlatformMask, {&hit, 1}))
    return {};
  const auto* line = hit.object->GetComponent<CustomEdgeCollider>();
  if (!line || !line->VertexAtPosition(hit.point).IsSlide()) return {};
  return std::fabs(hit.normal.y);
}

void AgilitySlideInAirCharacterContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  const bool lightness =
      input.IsActionJustPressed(Action::Lightness) && !Owner.CharacterContextHelper().OneFrameIsJumping;
  auto slide = [&] {
    return Owner.CanGoToSlide() &&
           GoWith<AgilitySlideCharacterContext>({.Speed = m_SpeedOnSlide, .SlideRight = m_GoingRight});
  };
  auto plainFall = [&] {   // a scene wants her to steer again
    return Owner.CharacterContextHelper().ForceExitSlideInAIr &&
           GoWith<AgilityInAirCharacterContext>({.TargetCustomState = m_InAirAnimationHandler.GetCurrentCustomState()});
  };
  // The first change that succeeds wins. The slide comes before the ground, and the flap before
  // the glide, because the same press would satisfy both.
  slide() || Owner.TryTransitionToSingGround() || Owner.TryTransitionToAgilityGround() || Owner.TryTransitionToSwim() ||
      (input.IsActionPressed(Action::Heavy) && GoTo(CharacterStates::HeavyInAir)) ||
      (lightness && Owner.Environment().IsInLightnessFlap() && GoTo(CharacterStates::LightnessFlap)) ||
      (lightness && GoTo(CharacterStates::LightnessGlide)) || plainFall();
}

}  // namespace Talvo
