/*
 * Lets the heavy girl plunge into water, sink and come up again. Begin turns the speed and length
 * of her fall into a first velocity and into m_DownGravity, which Update uses until IsGoingUp
 * holds and UpGravity takes its place. The sub-states follow the same test, from Fall through
 * Fall_Tr_Up to Up, with no way back to Fall.
 */
#include "character/contexts/heavy/HeavySwimCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/heavy/HeavyGroundCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "input/CustomInputManager.h"

namespace Talvo {

namespace {
constexpr float PlungeSpeed = 9;   // units per second, at least
}

FIELDS(HeavySwimSettings, DownMinGravity, DownMaxGravity, UpGravity, TimeToReachMaxDownGravity, Speed,
       HorizontalAcceleration, NoInputHorizontalAcceleration, TerminalUpVelocity, EnterWaterDeceleration,
       DistanceToWaterLineToFloat, SpriteRotation);

void HeavySwimCharacterContext::Begin() {
  const HeavySwimSettings& settings = Owner.Settings().Heavy.Swim;
  CharacterController2D& controller = Owner.Controller();
  Owner.ResetExternalVelocity();
  controller.ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(settings.SpriteRotation);

  m_Swim.Begin(Owner, settings.DistanceToWaterLineToFloat);
  if (!Owner.CameFromSwimState()) {
    // Her velocity is halved by default, but she goes down with at least 9. A fall at 20 leaves
    // 10, while one at 12 would leave 6 and is raised to 9. Multiplying by up before and after
    // keeps this right when her up points down the y axis.
    const float up = controller.State().Up().y;
    const Vector2 velocity = controller.Velocity() * settings.EnterWaterDeceleration;
    controller.SetVelocity({velocity.x, up * Min(up * velocity.y, -PlungeSpeed)});
  }
  m_CurrentHorizontalSpeed = controller.Velocity().x;
  const float longFall = settings.TimeToReachMaxDownGravity;
  // No fall gives -18, half a second -13.5 and a second or more -9. The comparison also keeps a
  // TimeToReachMaxDownGravity of 0 from being divided by.
  m_DownGravity = Lerp(settings.DownMaxGravity, settings.DownMinGravity,
                       Parameters.AirTime < longFall ? Parameters.AirTime / longFall : 1);

  m_CustomState = State::None;
  UpdateAnimationState();
  Owner.CharacterContextHelper().IsInWater = true;
}

void HeavySwimCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  Owner.CharacterContextHelper().IsInWater = false;
}

void HeavySwimCharacterContext::Update() {
  // Without water there is no surface to measure from, so the frame is skipped.
  if (!Owner.Environment().TriggeredWater()) return;
  const HeavySwimSettings& settings = Owner.Settings().Heavy.Swim;
  m_CurrentHorizontalSpeed =
      Steer(m_CurrentHorizontalSpeed, m_Swim.IsFloating ? 0 : Owner.Input().GetHorizontalInput(),
            {.Push = settings.HorizontalAcceleration, .Beyond = settings.HorizontalAcceleration,
             .NoPush = settings.NoInputHorizontalAcceleration});
  // Rise already gives the distance for this frame, so only the sideways part below is multiplied
  // by the frame time.
  const float rise = m_Swim.Rise(Owner, IsGoingUp(Owner) ? settings.UpGravity : m_DownGravity,
                                 settings.TerminalUpVelocity, settings.DistanceToWaterLineToFloat);
  Owner.Controller().Move({m_CurrentHorizontalSpeed * settings.Speed * Utils::DeltaTime, rise}, true);
  UpdateAnimationState();
}

void HeavySwimCharacterContext::TestTransitions() {
  const bool heavy = Owner.Input().IsActionPressed(CustomInputManager::InputAction::Heavy);
  // Letting go frees her only with the Dive power; without it she has to wait until she is going
  // up.
  const bool letGo = Owner.HasPower(CharacterPower::Dive) && !heavy;
  (!Owner.Environment().IsInWater() && GoTo(CharacterStates::HeavyInAir)) ||
      (heavy && Owner.IsGrounded() && IsInShallowWater(Owner) &&
       GoWith<HeavyGroundCharacterContext>({.FromAir = true})) ||
      ((IsGoingUp(Owner) || letGo) && Owner.TryTransitionToSwim());
}

// --- sub-states --------------------------------------------------------------------------------------------------

HeavySwimCharacterContext::SubStateTable HeavySwimCharacterContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{State::Fall, Animation::Girl_Heavy_Swim_Fall},
                                           {State::Fall_Tr_Up, Animation::Girl_Heavy_Swim_Fall_Tr_Up},
                                           {State::Up, Animation::Girl_Heavy_Swim_Up}};
  return Rows;
}

void HeavySwimCharacterContext::UpdateAnimationState() {
  if (m_CustomState == State::None) SwitchToState(State::Fall);
  else if (m_CustomState == State::Fall && IsGoingUp(Owner)) SwitchToState(State::Fall_Tr_Up);
  else if (m_CustomState == State::Fall_Tr_Up && Finished()) SwitchToState(State::Up);
}

// Her fall goes on under water.
int HeavySwimCharacterContext::TrySynchAnimations(Animation nextAnimation) {
  if (nextAnimation != Animation::Girl_Heavy_Swim_Fall) return 0;
  // Keeps the share of the animation that has been played: a quarter of the way through, a Fall of
  // 40 frames starts at frame 10.
  return static_cast<int>(Owner.GetCurrentNormalizedTime() * static_cast<float>(Owner.GetFrameCount(nextAnimation)));
}

}  // namespace Talvo
