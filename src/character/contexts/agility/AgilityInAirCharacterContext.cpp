/*
 * Steers the girl through the air after a jump, a fall or another airborne context, until she
 * lands, swims or takes up another power. Her sideways control is kept as a part of the full
 * speed, while jumps and gravity work on the external velocity. Each Update sets the control, then
 * the jump, then moves her by both, and only afterwards picks the animation. Two timers forgive
 * bad timing: one allows a jump shortly after leaving the ground, the other remembers a press
 * shortly before landing. TestTransitions reads both, and End stops them so that they do not reach
 * into the next flight.
 */
#include "character/contexts/agility/AgilityInAirCharacterContext.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityGroundCharacterContext.h"
#include "character/contexts/agility/AgilityGroundWindCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/device/MorvSettings.h"
#include "creatures/fish/FishesController.h"
#include "input/CustomInputManager.h"
#include "world/wind/WindArea.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

FIELDS(AgilityInAirSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, FlapAreaTerminalVelocity, FlapAreaGravity, FlapAreaSpeed,
       MinVelocityToPlayUpAnimation, HorizontalMinInputToMove, TimeToAllowJump, SpriteRotation, ExternalVelocity,
       MaxClothSoundSpeed);

void AgilityInAirCharacterContext::Begin() {
  const AgilityInAirSettings& settings = Owner.Settings().Agility.InAir;
  CharacterController2D& controller = Owner.Controller();
  controller.ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(settings.SpriteRotation);

  // Who ran off an edge still gets a short time to jump; who has already jumped does not get the
  // timer, and so no second jump.
  if (!Parameters.AlreadyJumped) m_GroundtoAirJumpTimer.Start(settings.TimeToAllowJump);
  else if (!Parameters.FromGlide) Owner.GameplayEventHandler().TriggerFX(GameplayEventHandler::FXType::Jump);

  // From here on all vertical motion is external velocity; of the horizontal one, what the player does not control.
  m_CurrentHorizontalSpeed = (controller.Velocity().x - Owner.ExternalVelocity.x) / settings.Speed;
  Owner.ExternalVelocity.y = controller.Velocity().y;

  m_CustomState = State::None;
  m_InAirTimer.Start();
  m_AllowGlide = true;
  // Coming from HeavyInAir, the button may still be held. She must let go of it once before it
  // counts again, or she would turn heavy again at once.
  m_AllowHeavy = !CameFrom(CharacterStates::HeavyInAir);
  // UpdateJump uses this up in the first Update. A jump requested on the ground passes its test
  // because the timer above has just been started.
  m_ShouldTriggerJump = Owner.Environment().IsInVerticalWind() || Parameters.JumpWasRequested;
  UpdateAnimationState();
  Owner.CharacterContextHelper().StartFalling();
}

void AgilityInAirCharacterContext::End(CharacterStates nextStateID) {
  FishesController* fishes = Owner.Character().Fishes();
  // The flap context is the one exception: going there leaves the fishes as they are.
  if (nextStateID != CharacterStates::LightnessFlap && fishes) fishes->ResetFishes();
  Owner.DisableSpriteRotationMode();
  // Begin starts the first timer only without AlreadyJumped, so one left running could grant the
  // next flight a jump it should not have.
  m_GroundtoAirJumpTimer.Stop();
  m_AirToGroundJumpTimer.Stop();
  Owner.CharacterContextHelper().StopFalling();
}

// UpdateJump has to come before MoveThroughAir, which gets both the changed external velocity and
// the news of the jump in the same frame.
void AgilityInAirCharacterContext::Update() {
  const AgilityInAirSettings& settings = Owner.Settings().Agility.InAir;
  CharacterController2D& controller = Owner.Controller();
  const bool flap = IsInFlapArea();
  // The control is a part of this speed, so entering a flap area changes her pace at once: a part
  // of 0.5 makes 2 units per second at a speed of 4, but 1.5 at 3.
  const float speed = flap ? settings.FlapAreaSpeed : settings.Speed;

  UpdateAirControl(speed);
  const bool jumping = UpdateJump();

  float gravity = flap ? settings.FlapAreaGravity : settings.Gravity;
  if (!flap && m_CustomState == State::Tr_From_Glide) {   // the weight comes back as the glide ends
    float t = Progress();
    // Squaring keeps her light for longer: halfway through, t * t is 0.25, so between a glide
    // gravity of 2 and a full one of 18 she feels 6.
    gravity = Lerp(Owner.Settings().Lightness.Glide.Gravity, settings.Gravity, t * t);
  }
  MoveThroughAir(Owner, speed * m_CurrentHorizontalSpeed, gravity, settings.ExternalVelocity,
                 flap ? settings.FlapAreaTerminalVelocity : settings.TerminalVelocity, jumping);

  // Stays set once reached, so that softLanding still knows of the fast fall when she touches the
  // ground. With a terminal velocity of 10, 9.8 is enough.
  m_ReachedTerminalVelocity |= std::fabs(controller.Velocity().y / settings.TerminalVelocity) >= 0.98f;
  if (CharacterAudio* audio = Owner.Character().Audio())
    audio->SetClothVelocity(Min(Length(controller.Velocity()), settings.MaxClothSoundSpeed));
  UpdateAnimationState();
}

// The order sets the priority, and the first success ends the chain: sliding and landing come
// before swimming, and the powers come last. A power button pressed in the frame of a landing
// therefore loses to the landing.
void AgilityInAirCharacterContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  CharacterController2D& controller = Owner.Controller();
  EnvironmentInteraction& environment = Owner.Environment();
  const bool grounded = controller.IsGrounded();
  const WindArea* wind = environment.TriggeredWind();
  const bool strongWind = environment.IsInWind() && wind && wind->IsStrong();
  // Once the button has been seen released, this stays true for the rest of the flight.
  m_AllowHeavy |= !input.IsActionPressed(Action::Heavy);
  // Powers wait until a flip of gravity has come far enough.
  const bool powersAllowed =
      m_CustomState != State::Change_Gravity ||
      Progress() >= Owner.Settings().ChangeGravity.AnimationTimeToAllowJump;

  // While a late jump is still possible, a glide has to wait.
  const bool mayStillJump = m_GroundtoAirJumpTimer.IsStarted() && !m_GroundtoAirJumpTimer.IsElapsed();
  const bool lightness = input.IsActionJustPressed(Action::Lightness) && m_AllowGlide;

  // Needs both a fast fall and a long enough time in the air; a short drop or a place to slide
  // leaves the landing to the tests that follow.
  auto softLanding = [&] {
    return grounded && m_ReachedTerminalVelocity && !Owner.CanGoToSlide() &&
           m_InAirTimer.GetElapsedTime() > Owner.Settings().Lightness.Landing.NeededAirTime &&
           GoTo(CharacterStates::LightnessLanding);
  };
  // A strong wind is left out here, so such a landing is passed on to the later tests.
  auto windyGround = [&] {
    return grounded && environment.IsInHorizontalWind() && !strongWind &&
           GoWith<AgilityGroundWindCharacterContext>({.FromAir = true});
  };
  // A jump pressed no longer than TimeToAllowJump before the landing is handed on to the ground.
  auto ground = [&] {
    const bool jumpsAgain = m_AirToGroundJumpTimer.IsStarted() && !m_AirToGroundJumpTimer.IsElapsed();
    return Owner.TryTransitionToAgilityGround(jumpsAgain);
  };
  auto swim = [&] {   // who leaps up out of shallow water does not fall into it
    return !(IsMovingUp() && IsInShallowWater(Owner)) && Owner.TryTransitionToSwim();
  };
  Owner.TryTransitionToAgilitySlide() || softLanding() || windyGround() || Owner.TryTransitionToSingGround() ||
      ground() || swim() ||
      (input.IsActionPressed(Action::Heavy) && m_AllowHeavy && powersAllowed && !strongWind && !environment.IsInVerticalWind() &&
       GoTo(CharacterStates::HeavyInAir)) ||
      (lightness && environment.IsInLightnessFlap() && GoTo(CharacterStates::LightnessFlap)) ||
      (lightness && !mayStillJump && powersAllowed && GoTo(CharacterStates::LightnessGlide));
}

// --- control -----------------------------------------------------------------------------------------------------

bool AgilityInAirCharacterContext::IsInFlapArea() const {
  // Without the power the area has no effect on her movement, and the usual speed and gravity
  // apply.
  return Owner.HasPower(CharacterPower::Lightness) && Owner.Environment().IsInLightnessFlap();
}

bool AgilityInAirCharacterContext::IsMovingUp() const {
  return Owner.Controller().Velocity().y > Owner.Settings().Agility.InAir.MinVelocityToPlayUpAnimation;
}

void AgilityInAirCharacterContext::UpdateAirControl(float speed) {
  const AgilityInAirSettings& settings = Owner.Settings().Agility.InAir;
  const float x = Owner.Input().GetHorizontalInput();
  // A push that is too light, or one that CanSteer refuses, counts as none, and her own speed then
  // heads for 0 at the NoPush rate.
  const bool pushes = std::fabs(x) > settings.HorizontalMinInputToMove && CanSteer(Owner, x, speed);
  m_CurrentHorizontalSpeed =
      Steer(m_CurrentHorizontalSpeed, pushes ? x : 0,
            {.Push = settings.HorizontalAcceleration, .Beyond = settings.OppositeInputHorizontalAcceleration,
             .NoPush = settings.NoInputHorizontalAcceleration});
}

// A press becomes a jump while the late-jump timer runs or in a vertical wind; otherwise it is
// remembered for the landing. Letting go cuts a rising jump short. All speeds are multiplied by
// up, so the same lines work when up points down.
bool AgilityInAirCharacterContext::UpdateJump() {
  const AgilityGroundSettings& ground = Owner.Settings().Agility.Ground;
  const CustomInputManager& input = Owner.Input();
  const float up = Owner.Controller().State().Up().y;
  float& vertical = Owner.ExternalVelocity.y;
  bool jumping = false;

  if (input.IsActionJustPressed(Action::Jump) || m_ShouldTriggerJump) {
    // Cleared whether or not the jump succeeds, so one request is tried once; if it fails, it is
    // remembered like a press.
    m_ShouldTriggerJump = false;
    bool late = m_GroundtoAirJumpTimer.IsStarted() && !m_GroundtoAirJumpTimer.IsElapsed();
    if (late || Owner.Environment().IsInVerticalWind()) {
      jumping = true;
      // A press that made the jump must be let go before lightness can start a glide.
      m_AllowGlide = !input.IsActionPressed(Action::Jump);   // the wind jumps without a press
      vertical = up * JumpSpeed(ground.JumpHeight, ground.Gravity);
      Owner.CharacterContextHelper().OneFrameIsJumping = true;
      SwitchToState(State::Tr_In);
      // Uses up the late jump, so that the next press outside a vertical wind is only remembered.
      m_GroundtoAirJumpTimer.Stop();
    } else {
      m_AirToGroundJumpTimer.Start(Owner.Settings().Agility.InAir.TimeToAllowJump);
    }
  }
  if (input.IsActionJustReleased(Action::Jump)) {
    m_AllowGlide = true;
    float limit = JumpSpeed(ground.MinJumpHeight * MorvSettings::JUMP_BOOST, ground.Gravity);
    // Limits the rise and leaves a fall alone. With up = -1, a limit of 5 and a vertical speed of
    // -7, she rises at 7 and is cut to 5, giving -5; falling at 3, up * vertical is -3 and stays.
    vertical = up * Min(up * vertical, limit);
  }
  return jumping;
}

// --- sub-states --------------------------------------------------------------------------------------------------

AgilityInAirCharacterContext::SubStateTable AgilityInAirCharacterContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_From_Glide, A::Girl_Lightness_Glide_Tr_Fall},
      {State::Tr_From_Heavy, A::Girl_Agility_Jump_Fall_From_Heavy},
      {State::Tr_From_Sing, A::Girl_Sing_idle_Tr_InAir},
      {State::Tr_In, A::Girl_Agility_Tr_Jump},
      {State::In_Loop, A::Girl_Agility_Jump_In},
      {State::Tr_Fall, A::Girl_Agility_Jump_Arc},
      {State::Fall_Loop, A::Girl_Agility_Jump_Fall},
      {State::ChangeDir, A::Girl_Agility_Jump_Fall_ChangeDir, true},
      {State::Change_Gravity, A::Girl_Agility_Change_Gravity},
  };
  return Rows;
}

void AgilityInAirCharacterContext::EnterState(State state) {
  // Entered anew after each finished turn, so the rustle is heard again then too.
  if (state == State::Fall_Loop)
    Owner.GameplayEventHandler().TriggerClothRustleSoundFX(GameplayEventHandler::ClothRustleSoundFX::Movement);
  PlaySubState();
}

// The first match wins, so where she came from outranks the parameters in the first two cases.
// FromChangeGravity counts only together with FromGlide.
void AgilityInAirCharacterContext::ChooseEntryState() {
  if (CameFrom(CharacterStates::HeavyInAir)) return SwitchToState(State::Tr_From_Heavy);
  if (CameFrom(CharacterStates::DiveSwimInAir) || CameFrom(CharacterStates::AgilityExitWind))
    return SwitchToState(State::Fall_Loop);
  if (Parameters.TargetCustomState >= 0) {
    // Set directly and not through SwitchToState, so that the animation already running goes on. A
    // negative value means that no sub-state was asked for.
    m_CustomState = static_cast<State>(Parameters.TargetCustomState);
    return KeepAnimation();
  }
  if (CameFrom(CharacterStates::SingGround)) return SwitchToState(State::Tr_From_Sing);
  if (Parameters.FromGlide)
    return SwitchToState(Parameters.FromChangeGravity ? State::Change_Gravity : State::Tr_From_Glide);
  // AlreadyJumped counts even if she is not yet rising fast enough for IsMovingUp.
  SwitchToState(IsMovingUp() || Parameters.AlreadyJumped ? State::Tr_In : State::Tr_Fall);
}

void AgilityInAirCharacterContext::UpdateAnimationState() {
  const float x = Owner.Input().GetHorizontalInput();
  const bool turn = Owner.IsLookingLeft() ? x > 0 : x < -Owner.Settings().Agility.InAir.HorizontalMinInputToMove;
  const bool enters = m_CustomState == State::None;
  if (enters) ChooseEntryState();
  // Stands after the entry choice so that a flip of gravity replaces whatever that chose, and
  // before the switch so that it interrupts any sub-state.
  if (Owner.NeedsToChangeGravity()) return SwitchToState(State::Change_Gravity);   // also who ran off a hanging rock
  if (enters) return;

  // An animation that ends in the same frame as a turn goes to Fall_Loop first; the turn follows
  // in the next Update if she still pushes.
  auto fallAfter = [&](Animation animation) {
    if (Finished(animation)) SwitchToState(State::Fall_Loop);
    else if (turn) SwitchToState(State::ChangeDir);
  };
  switch (m_CustomState) {
    case State::None: break;
    case State::Tr_From_Glide: return fallAfter(Animation::Girl_Lightness_Glide_Tr_Fall);
    case State::Tr_From_Heavy: return fallAfter(Animation::Girl_Agility_Jump_Fall_From_Heavy);
    case State::Tr_Fall: return fallAfter(Animation::Girl_Agility_Jump_Arc);
    case State::ChangeDir: return fallAfter(Animation::Girl_Agility_Jump_Fall_ChangeDir);
    case State::Change_Gravity: return fallAfter(Animation::Girl_Agility_Change_Gravity);
    // This one and Tr_In ignore a turn and play to their end.
    case State::Tr_From_Sing:
      if (Finished(Animation::Girl_Sing_idle_Tr_InAir)) SwitchToState(State::Fall_Loop);
      return;
    case State::Tr_In:
      if (Finished()) SwitchToState(State::In_Loop);
      return;
    case State::In_Loop:
      // A vertical wind shows her falling pose even while it lifts her.
      if (!IsMovingUp() || Owner.Environment().IsInVerticalWind()) SwitchToState(State::Tr_Fall);
      else if (turn) SwitchToState(State::ChangeDir);
      return;
    case State::Fall_Loop:
      if (turn) SwitchToState(State::ChangeDir);
      return;
  }
}

AgilityInAirCharacterContext::SynchTable AgilityInAirCharacterContext::Synchs() const {
  using A = Animation;
  // The glide rows come in threes whose last two numbers join without gap or overlap: 1 to 8, 9 to
  // 11, 12 to 13. Both loop animations carry the same numbers, so a change to one set belongs in
  // the other too.
  static constexpr Synch Rows[] = {
      {A::Girl_Agility_Change_Gravity, A::Girl_Lightness_Glide_Change_Gravity, 8},
      {A::Girl_Agility_Change_Gravity, A::Girl_Lightness_Flap_Change_Gravity, 8},
      {A::Girl_Lightness_Glide_Tr_Fall, A::Girl_Lightness_Glide_Tr_Loop, 7, 1, 8},
      {A::Girl_Lightness_Glide_Tr_Fall, A::Girl_Lightness_Glide_Tr_Loop, 6, 9, 11},
      {A::Girl_Lightness_Glide_Tr_Fall, A::Girl_Lightness_Glide_Tr_Loop, 5, 12, 13},
      {A::Girl_Lightness_Glide_Tr_Fall, A::Girl_Lightness_Glide_Tr_Loop_NoJump, 7, 1, 8},
      {A::Girl_Lightness_Glide_Tr_Fall, A::Girl_Lightness_Glide_Tr_Loop_NoJump, 6, 9, 11},
      {A::Girl_Lightness_Glide_Tr_Fall, A::Girl_Lightness_Glide_Tr_Loop_NoJump, 5, 12, 13},
  };
  return Rows;
}

}  // namespace Talvo
