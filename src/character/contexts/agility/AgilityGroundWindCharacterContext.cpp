/*
 * Moves the girl along the ground in wind: she walks against a weak one ever more slowly, and
 * otherwise stumbles, is rolled along, lies and gets up. Begin stores the wind that met her, and
 * later decisions about its direction, strength and rolling time use that stored copy. Update
 * first moves her by the current sub-state and then lets UpdateAnimationState choose the next. The
 * sub-states lead from walking to stumbling, lying and rising, with no way back to walking;
 * TestTransitions hands her over to other contexts.
 */
#include "character/contexts/agility/AgilityGroundWindCharacterContext.h"

#include "audio/SoundIds.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "save/progress/AchievementManager.h"
#include "world/wind/WindArea.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;
using Sound = SoundIds::EVENTS;

FIELDS(AgilityGroundWindSettings, Gravity, WalkSpeed, MoveForwardDuration, TerminalVelocity, HorizontalInputToMove,
       DownSlowdownFactor, InterruptAnimation, ExitGravity, ExitJump, ExitHorizontalDrag, StumbleSpriteRotation,
       ExternalVelocity);

void AgilityGroundWindCharacterContext::Begin() {
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Agility.Ground.SpriteRotation);
  // The speed she arrives with becomes external velocity, so a stumble right at the start carries
  // it on; Walk throws it away.
  Owner.ExternalVelocity = Owner.Controller().Velocity();
  // With no triggered wind the defaults stand: not strong, edges clamped, half a second of
  // rolling.
  m_Wind = {};
  if (const WindArea* wind = Owner.Environment().TriggeredWind())
    m_Wind = {wind->IsStrong(), wind->DoEdgeClamping(), Vector2(wind->Velocity()), wind->RollTime()};
  // None lets UpdateAnimationState pick the first sub-state, which depends on m_Wind, so the wind
  // has to be stored before this.
  m_CustomState = State::None;
  UpdateAnimationState();
}

void AgilityGroundWindCharacterContext::End(CharacterStates) {
  // Both sounds are stopped whatever the sub-state, because a vertical wind can end this context
  // in the middle of a walk or a roll.
  Owner.LaunchAudioEvent(Sound::STOP_F_NAV_CLOTH_WALK_AGAINST_WIND);
  Owner.LaunchAudioEvent(Sound::STOP_F_NAV_CLOTH_ROLL_ON_WIND);
  Owner.DisableSpriteRotationMode();
}

void AgilityGroundWindCharacterContext::Update() {
  const AgilityGroundWindSettings& settings = Owner.Settings().Agility.GroundWind;
  const WindArea* wind = Owner.Environment().IsInWind() ? Owner.Environment().TriggeredWind() : nullptr;
  // During one stay the wind can turn strong but not weak again. Its velocity is taken over at
  // that moment; DoEdgeClamping and RollTime keep their values from Begin.
  if (!m_Wind.IsStrong && wind && wind->IsStrong()) {
    m_Wind.IsStrong = true;
    m_Wind.Velocity = Vector2(wind->Velocity());
  }
  // She has no say in a stumble: her own speed is 0, and external velocity and gravity do the
  // moving. IsInDownState includes Tr_Up, so Slide also runs while she gets up.
  if (IsInStumbleState())
    MoveThroughAir(Owner, 0, settings.Gravity, settings.ExternalVelocity, settings.TerminalVelocity);
  else if (IsInDownState()) Slide();
  else Walk();
  UpdateAnimationState();
}

// The first transition that succeeds ends the chain. While she stumbles or lies, only a vertical
// wind gets her out, since the other tests ask for a walking state or Tr_Up.
void AgilityGroundWindCharacterContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  const bool pushes = Owner.HasHorizontalInput(Owner.Settings().Agility.Ground.HorizontalMinInputToMove);
  // With InterruptAnimation at 0.85, a push at 0.9 of the animation ends it, while one at 0.8 has
  // to wait.
  const bool isUp =
      m_CustomState == State::Tr_Up &&
      (Finished() || (pushes && Progress() > Owner.Settings().Agility.GroundWind.InterruptAnimation));
  const bool isOut = m_CustomState == State::WindWalk && !Owner.Environment().IsInWind();

  (Owner.Environment().IsInVerticalWind() && GoTo(CharacterStates::AgilityInAir)) ||   // blown into it
      (IsInWalkingState() && !m_Wind.IsStrong && input.IsActionPressed(Action::Heavy) &&
   GoWith<HeavyGroundCharacterContext>({.FromWind = true})) ||
      ((isUp || isOut) && GoTo(CharacterStates::AgilityGround)) ||
      (IsInWalkingState() && input.IsActionJustPressed(Action::Jump) &&
       GoWith<AgilityInAirCharacterContext>({.JumpWasRequested = true}));
}

// --- moving ------------------------------------------------------------------------------------------------------

void AgilityGroundWindCharacterContext::Walk() {
  const AgilityGroundWindSettings& settings = Owner.Settings().Agility.GroundWind;
  const float x = Owner.Input().GetHorizontalInput();
  float speed = 0;
  // The timer ratio eats up the speed: with WalkSpeed 1 and a ratio of 0.4 she makes 0.6 units per
  // second, and at a ratio of 1 none.
  if (std::fabs(x) > settings.HorizontalInputToMove)   // ever more slowly
    speed = Sign(x) * settings.WalkSpeed * (1 - Owner.CharacterContextHelper().GetWindWalkTimerRatio());
  Owner.ResetExternalVelocity();
  // Gravity meets the frame time only once, so it is a steady sinking speed and no fall builds up:
  // 18 gives 0.3 units in a frame of 1/60 second.
  Owner.Controller().Move(Vector2(speed, -Owner.GetSignedGravity(settings.Gravity)) * Utils::DeltaTime, false);
}

void AgilityGroundWindCharacterContext::Slide() {
  constexpr float Reach = 0.35f;
  const AgilityGroundWindSettings& settings = Owner.Settings().Agility.GroundWind;
  const float dt = Utils::DeltaTime;
  Vector2 step;
  if (m_Wind.DoEdgeClamping) {
    m_SlideSpeed = Brake(Owner, m_SlideSpeed, settings.DownSlowdownFactor);
    // Tested with the braked speed, the same one the step is made from. Where no ground is found
    // she stops dead, so the slide does not take her over an edge.
    if (!GroundAhead(Owner, m_SlideSpeed * dt, Reach).collider) m_SlideSpeed = 0;
    step = Vector2(m_SlideSpeed, -Owner.GetSignedGravity(settings.Gravity)) * dt;
  }
  Owner.Controller().Move(step, false);
}

// With x = 0.5 and a wind velocity of -3 she walks against it. Letting go, turning round or losing
// the ground makes this false, and in wind UpdateAnimationState then starts the stumble, however
// weak the wind.
bool AgilityGroundWindCharacterContext::IsWalkingAgainstWind() const {
  const float x = Owner.Input().GetHorizontalInput();
  return Owner.IsGrounded() && std::fabs(x) >= Owner.Settings().Agility.GroundWind.HorizontalInputToMove &&
         Sign(x) != Sign(m_Wind.Velocity.x);
}

bool AgilityGroundWindCharacterContext::IsRolledOn() const {
  return Owner.Environment().IsInWind() || Owner.Environment().IsOnlyInIgnoreWindWithActiveTime();
}

// --- sub-states --------------------------------------------------------------------------------------------------

AgilityGroundWindCharacterContext::SubStateTable AgilityGroundWindCharacterContext::SubStates() const {
  using A = Animation;
  // Tr_WindWalk has no row because its animation depends on FromAir; EnterState plays it.
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_Stumble, A::Girl_Agility_Wind_Tr_Stumble},
      {State::Stumble, A::Girl_Agility_Wind_Stumble},
      {State::WindWalk, A::Girl_Agility_Wind_Walk},
      {State::Stumble_Tr_Down, A::Girl_Agility_Stumble_Tr_Down},
      {State::Down, A::Girl_Agility_Wind_Down},
      {State::Tr_Up, A::Girl_Agility_Wind_Down_Tr_Up},
  };
  return Rows;
}

void AgilityGroundWindCharacterContext::EnterState(State state) {
  if (state == State::Tr_WindWalk) {
    PlayAnimation(Parameters.FromAir ? Animation::Girl_Agility_Land_Tr_Wind : Animation::Girl_Agility_Run_Tr_Wind);
    Owner.LaunchAudioEvent(Sound::PLAY_F_NAV_CLOTH_WALK_AGAINST_WIND);
  }
  // Decided before the sprite is turned below, since IsFacingWind must still tell which way she
  // faced when the wind caught her. TrySynchAnimations reads the result.
  if (state == State::Tr_Stumble)
    m_PlayTrStumbleCompletely = CameFrom(State::Tr_WindWalk) || CameFrom(State::WindWalk) ||
                                (CameFrom(CharacterStates::AgilityGround) && IsFacingWind());
  if (state == State::Stumble) {
    m_StumbleTime.Start(m_Wind.RollTime);
    Owner.LaunchAudioEvent(Sound::STOP_F_NAV_CLOTH_WALK_AGAINST_WIND);
    Owner.LaunchAudioEvent(Sound::PLAY_F_NAV_CLOTH_ROLL_ON_WIND);
    if (AchievementManager* achievements = MainManager::AchievementManager())
      achievements->ResetAchievementCount(AchievementManager::AchivementType::Z2_AVOID_SANDSTORM);
  }
  if (state == State::Stumble_Tr_Down) m_SlideSpeed = Owner.Controller().Velocity().x;
  if (state == State::Tr_Up) {
    Owner.LaunchAudioEvent(Sound::STOP_F_NAV_CLOTH_ROLL_ON_WIND);
    Owner.SetSpriteRotationMode(Owner.Settings().Agility.Ground.SpriteRotation);   // no longer along the slope
  }
  PlaySubState();
  if (IsInStumbleState()) {
    Owner.SetSpriteRotationMode(Owner.Settings().Agility.GroundWind.StumbleSpriteRotation);
    // Leaves her facing the wind, so that the roll carries her backwards.
    if (!IsFacingWind()) Owner.SwitchSpriteHorizontalOrientation();
  }
}

void AgilityGroundWindCharacterContext::UpdateAnimationState() {
  const bool stands = m_CustomState == State::None || IsInWalkingState();
  // Comes before the switch so that it can cut short a walk that has just begun, and so that None
  // can lead straight into a stumble.
  if (stands && Owner.Environment().IsInWind() &&
      (!IsWalkingAgainstWind() || m_Wind.IsStrong || Owner.CharacterContextHelper().IsWindWalkTimerIsElapsed()))
    return SwitchToState(State::Tr_Stumble);

  switch (m_CustomState) {
    case State::None: return SwitchToState(State::Tr_WindWalk);
    case State::Tr_WindWalk:
      if (Finished()) SwitchToState(State::WindWalk);
      return;
    case State::Tr_Stumble:
      if (Finished()) SwitchToState(State::Stumble);
      return;
    case State::Stumble: {
      const CharacterControllerState& body = Owner.Controller().State();
      // Below 0.05 squared means slower than about 0.22 units per second. The collision is needed
      // as well, so a slow moment in the open does not end the roll.
      const bool isStopped = LengthSquared(body.Velocity) < 0.05f && body.CollisionState.HasHorizontalCollision();
      // Being grounded is required in each case: with the time up in mid-air, she goes on rolling
      // until she lands.
      if ((!IsRolledOn() || isStopped || m_StumbleTime.IsElapsed()) && Owner.IsGrounded())
        SwitchToState(State::Stumble_Tr_Down);
      return;
    }
    case State::Stumble_Tr_Down:
      if (Finished()) SwitchToState(State::Down);
      return;
    case State::Down:
      if (!IsRolledOn()) SwitchToState(State::Tr_Up);
      return;
    // TestTransitions ends both of these; WindWalk can also end in the stumble above.
    case State::WindWalk:
    case State::Tr_Up: return;
  }
}

int AgilityGroundWindCharacterContext::TrySynchAnimations(Animation nextAnimation) {
  if (nextAnimation == Animation::Girl_Agility_Stumble_Tr_Down) {   // drawn as half a roll, from a quarter on
    // A roll at 0.25 or less gives the first frame, at 0.75 or more the last. Halfway, with 9
    // frames, it is 0.5 * 8, frame 4.
    const float rolled = Clamp(2 * Owner.GetCurrentNormalizedTime() - 0.5f, 0.0f, 1.0f);
    return RoundToInt(rolled * static_cast<float>(Owner.GetFrameCount(nextAnimation) - 1));
  }
  return nextAnimation == Animation::Girl_Agility_Wind_Tr_Stumble && !m_PlayTrStumbleCompletely ? 6 : 0;
}

}  // namespace Talvo
