/*
 * Drives her walking, running, turning and jumping on the ground as a machine of sub-states. In a
 * frame Update clears the speed, UpdateAnimationState sets it by the current sub-state and may
 * switch on, UpdateJump may replace the vertical velocity, and one Move spends both. Her sideways
 * speed is m_CurrentHorizontalStep, a signed part that outlasts the frame, times
 * m_HorizontalSpeed, which the sub-state sets anew. The input timers run last, so a wish that they
 * delay shows in the next frame at the earliest. TestTransitions hands the jump flags on to the
 * air context.
 */
#include "character/contexts/agility/AgilityGroundCharacterContext.h"

#include "audio/SoundIds.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityGroundWindCharacterContext.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/device/MorvSettings.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;
using FX = GameplayEventHandler::FXType;
using Rustle = GameplayEventHandler::ClothRustleSoundFX;

FIELDS(AgilityGroundSettings, Gravity, RunHorizontalAcceleration, RunSpeed, ChanceOfRunVariation,
       WalkHorizontalAcceleration, WalkSpeed, MinWalkAnimSpeed, MaxWalkAnimSpeed, FrameToInterruptWalkChangeDir,
       NormalizedToInterruptSlowTurn, NormalizedToInterruptSlowTurnToRun, JumpHeight, MinJumpHeight,
       NoInputHorizontalAcceleration, VerticalMinInputToGoDown, IdleInputTime, WalkInputTime, HorizontalMinInputToMove,
       HorizontalMinInputToGoDown, HorizontalMinInputToJumpDown, HorizontalMinInputToRun, SingToRunSpeed,
       SpriteRotation);

void AgilityGroundCharacterContext::Begin() {
  const AgilityGroundSettings& settings = Owner.Settings().Agility.Ground;
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(settings.SpriteRotation);
  Owner.ResetExternalVelocity();

  m_JumpStarted = m_JumpRequested = false;
  // May exceed 1: entering at 1.5 times RunSpeed gives 1.5, which HorizontalMovementUpdate then
  // wears down while she pushes that way.
  m_CurrentHorizontalStep = Owner.Controller().Velocity().x / settings.RunSpeed;   // the speed that she brings along
  SwitchToState(State::None);
  UpdateAnimationState();
}

void AgilityGroundCharacterContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void AgilityGroundCharacterContext::Update() {
  // Cleared so that the speed of the last frame can't carry over; the sub-state has to call Run or
  // Walk for her to move sideways.
  m_HorizontalSpeed = 0;
  m_JumpStarted = false;
  CharacterController2D& controller = Owner.Controller();
  float verticalVelocity = controller.Velocity().y;

  UpdateAnimationState();
  // Comes after the sub-state, since the animation that it may have started decides whether she
  // can jump, and before the displacement that uses the velocity.
  UpdateJump(verticalVelocity);

  float dt = Utils::DeltaTime;
  float gravity = Owner.GetSignedGravity(Owner.Settings().Agility.Ground.Gravity);
  Vector2 displacement = Vector2(m_CurrentHorizontalStep * m_HorizontalSpeed, verticalVelocity - gravity * dt) * dt;
  controller.Move(displacement, m_JumpStarted);
  // A wall takes the speed; a step too small to be made, as at high frame rates the first ones are, does not.
  bool wasStep = std::fabs(displacement.x) >= BaseCharacterController::ZeroMovementThreshold;
  if (wasStep && !Owner.IsMovingHorizontally()) m_CurrentHorizontalStep = 0;
  UpdateInputTimers();
}

// GoTo and its like tell whether they left, so the first rule that succeeds ends the chain. Losing
// Agility goes first, and leaving the ground goes ahead of wind, singing and Heavy, so that a jump
// of this frame is not lost to them.
void AgilityGroundCharacterContext::TestTransitions() {
  auto inAir = [this] {
    if (Owner.Controller().IsGrounded() && !Owner.Environment().IsInVerticalWind()) return false;
    return GoWith<AgilityInAirCharacterContext>({.JumpWasRequested = m_JumpRequested, .AlreadyJumped = m_JumpStarted});
  };
  auto wind = [this] {
    return Owner.Environment().IsInHorizontalWind() && GoTo(CharacterStates::AgilityGroundWind);
  };
  auto sing = [this] {
    return m_CustomState != State::Sing_Tr_Idle && m_CustomState != State::Sing_Tr_Run &&
           Owner.TryTransitionToSingGround();
  };
  (!Owner.HasPower(CharacterPower::Agility) && GoTo(CharacterStates::SadGround)) ||
      TryTransitionToAgilitySlide() || inAir() || wind() || sing() ||
      (Owner.Input().IsActionPressed(Action::Heavy) && GoTo(CharacterStates::HeavyGround));
}

// Delays the slide: CanGoToSlide must hold for WalkingTimeBeforeSlide without a break, since one
// test that fails stops the timer. An edge marked as a cinematic slide takes her at once. The call
// starts and stops the timer, so it has to be made in each frame, not just when a slide seems
// likely.
bool AgilityGroundCharacterContext::TryTransitionToAgilitySlide() {
  if (!Owner.CanGoToSlide()) {
    m_TrToSlideTimer.Stop();
    return false;
  }
  if (m_TrToSlideTimer.IsElapsed() || Owner.Controller().GroundEdgeInformation()->IsCinematicSlide()) {
    m_TrToSlideTimer.Stop();
    return GoTo(CharacterStates::AgilitySlide);
  }
  if (!m_TrToSlideTimer.IsStarted()) m_TrToSlideTimer.Start(Owner.Settings().Agility.Slide.WalkingTimeBeforeSlide);
  return false;
}

// --- what the player wants ---------------------------------------------------------------------------------------

struct AgilityGroundCharacterContext::Input {
  bool any, walk, run;     // a push sideways; one that means walking, or running, and leads anywhere
  bool idle;               // let go, or pushing against a wall
  bool turn;               // pushed away from where she looks
  bool singNoVoice;        // wants to sing before she can
  bool moving;             // she does move sideways
  float time;              // of her animation, 0..1
  int frame;               // likewise, from 1
};

// Reads the wishes once, so that the rules of a sub-state see the same values. When any and idle
// are both false, the player has just let go: several sub-states then wait, and a stick that
// swings through its middle does not stop the run.
AgilityGroundCharacterContext::Input AgilityGroundCharacterContext::ReadInput() const {
  const AgilityGroundSettings& settings = Owner.Settings().Agility.Ground;
  const CustomInputManager& input = Owner.Input();
  float x = input.GetHorizontalInput();
  Input in;
  in.singNoVoice = input.IsActionJustPressed(Action::Sing) && !Owner.HasPower(CharacterPower::Sing);
  in.any = Owner.HasHorizontalInput(settings.HorizontalMinInputToMove, !in.singNoVoice);
  in.moving = Owner.IsMovingHorizontally();
  bool canMove = Owner.CanMove(settings.HorizontalMinInputToMove, !in.singNoVoice);
  // A light push has to last WalkInputTime before it means walking, so a stick on its way to a
  // full push does not start a walk; the Walk action skips the wait. With that action held and a
  // full push, walk and run can both be true.
  in.walk = in.any && canMove && (m_WalkInputTimer.IsElapsed() || input.IsActionPressed(Action::Walk));
  in.run = in.any && canMove && std::fabs(x) >= settings.HorizontalMinInputToRun;
  in.idle = (!in.any && m_IdleInputTimer.IsElapsed()) || (!canMove && !in.moving);
  in.turn = (x > 0 && Owner.IsLookingLeft()) || (x < 0 && !Owner.IsLookingLeft() && in.any);
  in.time = Progress();
  in.frame = Frame();
  return in;
}

// Each timer starts in the first frame of its condition and stops when that ends: a light push for
// walking, no push for idling. For walking the length of the whole input counts, so a strong push
// that goes mostly up or down stops the walk timer as well.
void AgilityGroundCharacterContext::UpdateInputTimers() {
  const AgilityGroundSettings& settings = Owner.Settings().Agility.Ground;
  const CustomInputManager& input = Owner.Input();
  bool any = ReadInput().any;
  if (!any || Length(input.GetInput()) >= settings.HorizontalMinInputToRun) m_WalkInputTimer.Stop();
  else if (!m_WalkInputTimer.IsStarted()) m_WalkInputTimer.Start(settings.WalkInputTime);
  if (any) m_IdleInputTimer.Stop();
  else if (!m_IdleInputTimer.IsStarted()) m_IdleInputTimer.Start(settings.IdleInputTime);
}

// --- jumping -----------------------------------------------------------------------------------------------------

void AgilityGroundCharacterContext::UpdateJump(float& verticalVelocity) {
  const AgilityGroundSettings& settings = Owner.Settings().Agility.Ground;
  CustomInputManager& input = Owner.Input();
  CharacterController2D& controller = Owner.Controller();
  // A press that came while a landing held her back stays in m_JumpRequested and is tried again in
  // the next frames, until it works or TestTransitions hands it to the air context.
  if (!input.IsActionJustPressed(Action::Jump) && !Parameters.NeedToAutoJump && !m_JumpRequested) return;
  Log::Info("IsActionJustPressed");
  m_JumpRequested = !CanInterruptCurrentAnimationToJump();
  if (m_JumpRequested) return;

  bool inversed = controller.State().Inversed();
  if (controller.GroundEdgeInformation() && controller.GroundEdgeInformation()->IsIgnorableOneWay() &&
      input.IsInputDown(settings.HorizontalMinInputToJumpDown, inversed))
    return controller.IgnoreOneWayGroundThisFrame();

  Owner.CharacterContextHelper().OneFrameIsJumping = true;
  m_JumpStarted = true;
  // A height of 2 under gravity 25 needs sqrt(2 * 2 * 25) = 10.
  float speed = JumpSpeed(settings.JumpHeight, settings.Gravity);
  // The button may be up again by now, as after a press that was held back; she then gets the low
  // jump. Min keeps that from going above the full one, whatever JUMP_BOOST makes of its height.
  if (!input.IsActionPressed(Action::Jump))
    speed = Min(speed, JumpSpeed(settings.MinJumpHeight * MorvSettings::JUMP_BOOST, settings.Gravity));
  verticalVelocity = inversed ? -speed : speed;
}

// Holds a jump back while she comes down: through the whole of Jump_Fall and Jump_Land, and for
// the first two frames of the transitions after them. UpdateJump keeps the press meanwhile.
bool AgilityGroundCharacterContext::CanInterruptCurrentAnimationToJump() const {
  if (Owner.IsPlayingAnimation(Animation::Girl_Agility_Jump_Fall) ||
      Owner.IsPlayingAnimation(Animation::Girl_Agility_Jump_Land))
    return false;
  bool landing = Owner.IsPlayingAnimation(Animation::Girl_Agility_Land_Tr_Run) ||
                 Owner.IsPlayingAnimation(Animation::Girl_Agility_Land_Tr_Idle);
  return !landing || Owner.GetCurrentFrameNumber() > 2;
}

// --- moving sideways ---------------------------------------------------------------------------------------------

void AgilityGroundCharacterContext::Run(bool isMoving, float speed) {
  HorizontalMovementUpdate(isMoving, Owner.Settings().Agility.Ground.RunHorizontalAcceleration, 1, speed);
}

void AgilityGroundCharacterContext::Walk(bool isMoving, float speed) {
  float push = std::fabs(Owner.Input().GetHorizontalInput());
  HorizontalMovementUpdate(isMoving, Owner.Settings().Agility.Ground.WalkHorizontalAcceleration, push, speed);
}

// Moves the step toward target on the side of the push. From 1, with a push to the left and a
// change of 0.1, it goes to 0.9 and on through 0, so a turn first brakes. Beyond 1 it comes down
// gradually, as from 1.5 to 1.4, but between target and 1 it is cut at once: at 0.8 with target
// 0.5, Min gives 0.5.
void AgilityGroundCharacterContext::HorizontalMovementUpdate(bool isMoving, float acceleration, float target,
                                                             float speed) {
  float& step = m_CurrentHorizontalStep;
  float x = Owner.Input().GetHorizontalInput();
  m_HorizontalSpeed = speed;
  if (!isMoving || !Owner.IsMovementEnabled()) {
    step = MoveTowards(step, 0, Owner.Settings().Agility.Ground.NoInputHorizontalAcceleration * Utils::DeltaTime);
    return;
  }
  // With isMoving set and x at 0 neither line below applies, and she keeps her speed. The running
  // sub-states carry a run over a short release this way.
  float change = acceleration * Utils::DeltaTime;
  if (x > 0) step = step > 1 ? Max(step - change, target) : Min(step + change, target);
  if (x < 0) step = step < -1 ? Min(step + change, -target) : Max(step - change, -target);
}

// --- sub-states --------------------------------------------------------------------------------------------------

AgilityGroundCharacterContext::SubStateTable AgilityGroundCharacterContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Idle, A::Girl_Agility_Idle},
      {State::Idle_ChangeDir, A::Girl_Agility_Idle_ChangeDir, true},
      {State::Idle_SlowChangeDir, A::Girl_Agility_Idle_SlowChangeDir, true},
      {State::Idle_Tr_Run, A::Girl_Agility_Idle_Tr_Run},
      {State::Idle_Tr_Walk, A::Girl_Agility_Idle_Tr_Walk},
      {State::Walk, A::Girl_Agility_Walk},
      {State::Walk_Tr_Run, A::Girl_Agility_Walk_Tr_Run},
      {State::Walk_ChangeDir, A::Girl_Agility_Walk_ChangeDir, true},
      {State::Walk_Tr_Idle, A::Girl_Agility_Walk_Tr_Idle},
      {State::Run, A::Girl_Agility_Run},
      {State::Run_Tr_Walk, A::Girl_Agility_Run_Tr_Walk},
      {State::Run_Tr_Idle, A::Girl_Agility_Run_Tr_Idle},
      {State::LightnessLand, A::Girl_Agility_Jump_Land},
      {State::Land, A::Girl_Agility_Jump_Land},
      {State::Land_Tr_Run, A::Girl_Agility_Land_Tr_Run},
      {State::Land_Tr_Idle, A::Girl_Agility_Land_Tr_Idle},
      {State::Run_ChangeDir, A::Girl_Agility_Run_ChangeDir, true},
      {State::WindWalk_Tr_Run, A::Girl_Agility_Wind_Walk_Tr_Run},
      {State::Sing_Tr_Idle, A::Girl_Sing_Tr_AgilityIdle},
      {State::Sing_Tr_Run, A::Girl_Sing_Tr_AgilityRun},
      {State::Sing_No_Voice, A::Girl_Agility_SingNoVoice},
  };
  return Rows;
}

void AgilityGroundCharacterContext::ExitState(State state) {
  // Walk sets the animator's speed by the push; left so, it would carry over to the next
  // animation.
  if (state == State::Walk) Owner.SetAnimatorSpeed(1);
}

void AgilityGroundCharacterContext::EnterState(State state) {
  // Leaving before PlaySubState keeps Jump_Land from starting. While that plays,
  // CanInterruptCurrentAnimationToJump says no, and the automatic jump would have to wait for its
  // end.
  if ((state == State::Land || state == State::LightnessLand) && Parameters.NeedToAutoJump) return;   // jumps at once
  // These begin from a standstill. Kept, the old step would carry her on in the old direction
  // while she turns or stops.
  if (state == State::Walk_ChangeDir || state == State::Run_Tr_Idle || state == State::Sing_Tr_Idle)
    m_CurrentHorizontalStep = 0;
  if (state == State::Run_Tr_Idle) {
    Owner.GameplayEventHandler().TriggerSoundFX(FX::Run_Step);
    Owner.GameplayEventHandler().TriggerClothRustleSoundFX(Rustle::Movement);
  }
  PlaySubState(state == State::Idle && Owner.IsLookingLeft() ? -1.0f : 1.0f);
  if (state == State::Sing_No_Voice) Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_SFX_SING_NOVOICE);
}

// The order decides: a landing wins over where she came from. After HeavyGround she gets
// Run_Tr_Idle when standing and, unless she turns, Land_Tr_Run when moving; Synchs has rows that
// take up both from the detransform animation.
void AgilityGroundCharacterContext::ChooseEntryState(const Input& in) {
  if (Parameters.FromAir)
    return SwitchToState(CameFrom(CharacterStates::LightnessGlide) ? State::LightnessLand : State::Land);
  if (CameFrom(CharacterStates::AgilityGroundWind)) {
    if (!Owner.IsPlayingAnimation(Animation::Girl_Agility_Wind_Down_Tr_Up))
      return SwitchToState(State::WindWalk_Tr_Run);
    if (in.walk) return SwitchToState(in.turn ? State::Walk_ChangeDir : State::Idle_Tr_Walk);
    if (in.run) return SwitchToState(in.turn ? State::Idle_ChangeDir : State::Idle_Tr_Run);
    // With a turn wished but neither walk nor run yet, the sub-state stays None, and the next
    // frame comes here again.
    return in.turn ? void() : SwitchToState(State::Idle);   // getting up, she waits for a clear wish
  }
  if (CameFrom(CharacterStates::SingGround)) return SwitchToState(in.moving ? State::Sing_Tr_Run : State::Sing_Tr_Idle);
  if (CameFrom(CharacterStates::AgilitySlide)) return SwitchToState(State::Run);
  bool wasHeavy = CameFrom(CharacterStates::HeavyGround);
  if (!in.moving) return SwitchToState(wasHeavy ? State::Run_Tr_Idle : State::Idle);
  SwitchToState(in.turn ? State::Idle_ChangeDir : wasHeavy ? State::Land_Tr_Run : State::Idle_Tr_Run);
}

// In each sub-state she first moves, then the first rule that holds leads on.
void AgilityGroundCharacterContext::UpdateAnimationState() {
  const AgilityGroundSettings& settings = Owner.Settings().Agility.Ground;
  // Taken before the switch, so in and t belong to the old sub-state even after go. The new one
  // moves her from the next frame on; this frame still uses the speed set here, times a step that
  // EnterState may have cleared.
  const Input in = ReadInput();
  const float t = in.time;
  auto go = [this](State state) { SwitchToState(state); };
  // Walking wins where both hold. With neither she stays, and since the callers return at this
  // point, their later rules, even the end of the animation, are not tested in that frame.
  auto goByPush = [&](State walking, State running) {
    if (in.walk) go(walking);
    else if (in.run) go(running);
  };

  switch (m_CustomState) {
    case State::None:
      Run(false, settings.RunSpeed);
      return ChooseEntryState(in);

    case State::Idle:
      Run(in.walk || in.run, settings.RunSpeed);
      if (in.singNoVoice) return go(State::Sing_No_Voice);
      if (in.turn) return goByPush(State::Idle_SlowChangeDir, State::Idle_ChangeDir);
      // Moving is what the controller achieved, so before a wall she can push and still stay in
      // Idle.
      if (in.moving) return goByPush(State::Idle_Tr_Walk, State::Idle_Tr_Run);
      return;

    case State::Idle_ChangeDir:
      Run(true, settings.RunSpeed);
      if (in.turn) return goByPush(State::Walk_ChangeDir, State::Idle_ChangeDir);
      if (!Finished(Animation::Girl_Agility_Idle_ChangeDir)) return;
      return go(!in.any ? State::Run_Tr_Idle : in.walk ? State::Idle_Tr_Walk : State::Idle_Tr_Run);

    case State::Idle_SlowChangeDir: {
      bool mayWalk = in.walk && t > settings.NormalizedToInterruptSlowTurn;
      bool mayRun = in.run && t > settings.NormalizedToInterruptSlowTurnToRun;
      Walk(mayWalk || mayRun, settings.WalkSpeed);
      if (in.turn) {
        // Pushed back once more, a run turns at once while a walk waits for this mark; until then
        // the sub-state goes on without testing its end.
        if (in.walk && t > settings.NormalizedToInterruptSlowTurnToRun) return go(State::Idle_SlowChangeDir);
        return in.run ? go(State::Idle_ChangeDir) : void();
      }
      if ((mayWalk || mayRun) && in.moving) return goByPush(State::Idle_Tr_Walk, State::Idle_Tr_Run);
      if (Finished(Animation::Girl_Agility_Idle_SlowChangeDir)) return go(State::Idle);
      return;
    }

    case State::Idle_Tr_Run:
      Run(true, settings.RunSpeed);
      if (in.idle) return go(State::Run_Tr_Idle);
      // The time between letting go and idle: she runs on at her speed, and even the end of the
      // animation waits.
      if (!in.any) return;
      if (in.turn) return go(State::Run_ChangeDir);
      if (Finished(Animation::Girl_Agility_Idle_Tr_Run)) return go(State::Run);
      if (in.walk) return go(State::Run_Tr_Walk);
      return;

    case State::Idle_Tr_Walk:
      Walk(true, settings.WalkSpeed);
      if (Finished(Animation::Girl_Agility_Idle_Tr_Walk)) return go(State::Walk);
      if (!in.any) return go(State::Walk_Tr_Idle);
      return;

    case State::Walk:
      Walk(true, settings.WalkSpeed);
      if (in.idle) return go(State::Walk_Tr_Idle);
      // Asked before run, since a full push backwards would otherwise go to Walk_Tr_Run without a
      // turn.
      if (in.turn) return goByPush(State::Walk_ChangeDir, State::Run_ChangeDir);
      if (in.run) return go(State::Walk_Tr_Run);
      if (in.walk)
        Owner.SetAnimatorSpeed(Utils::RescaleAndClamp(
            std::fabs(Owner.Input().GetHorizontalInput()), settings.HorizontalMinInputToMove,
            settings.HorizontalMinInputToRun, settings.MinWalkAnimSpeed, settings.MaxWalkAnimSpeed));
      return;

    case State::Walk_Tr_Run: {
      // Reaches RunSpeed at three quarters of the animation and starts gently: at t = 0.375 part
      // is 0.5 and its square 0.25, a quarter of the way.
      float part = Utils::RescaleAndClamp(t, 0, 0.75f, 0, 1);
      Walk(true, Lerp(settings.WalkSpeed, settings.RunSpeed, part * part));
      if (in.idle) return go(State::Run_Tr_Idle);
      if (Finished(Animation::Girl_Agility_Walk_Tr_Run)) return go(State::Idle_Tr_Run);
      if (in.turn) return go(State::Run_ChangeDir);
      return;
    }

    case State::Walk_ChangeDir:
      Walk(true, settings.WalkSpeed);
      if (Finished(Animation::Girl_Agility_Walk_ChangeDir)) return go(State::Walk);
      if (in.idle && in.frame >= settings.FrameToInterruptWalkChangeDir) return go(State::Walk_Tr_Idle);
      if (in.frame < 4) return;
      if (in.run) return go(in.turn ? State::Run_ChangeDir : State::Walk_Tr_Run);
      if (in.turn && in.walk) return go(State::Walk_ChangeDir);
      return;

    case State::Walk_Tr_Idle:
      Walk(false, settings.WalkSpeed);
      if (in.turn) return goByPush(State::Idle_SlowChangeDir, State::Idle_ChangeDir);
      if (Finished(Animation::Girl_Agility_Walk_Tr_Idle)) return go(State::Run_Tr_Idle);
      return;

    case State::Run:
      Run(true, settings.RunSpeed);
      if (in.turn) return go(State::Run_ChangeDir);
      if (in.walk) return go(State::Run_Tr_Walk);
      if (in.idle) return go(State::Run_Tr_Idle);
      if (Owner.IsPlayingAndFinishedAnimation(Animation::Girl_Agility_Run)) PlayAnimation(Animation::Girl_Agility_Run);
      return;

    case State::Run_Tr_Walk:
      // The speed falls to half of RunSpeed at once and then eases to WalkSpeed: at t = 0.5 a
      // quarter of that way is done.
      Walk(true, Lerp(0.5f * settings.RunSpeed, settings.WalkSpeed, t * t));
      if (in.idle) return go(State::Run_Tr_Idle);
      if (Finished(Animation::Girl_Agility_Run_Tr_Walk)) return go(State::Walk);
      return;

    case State::Run_Tr_Idle: {
      bool moves = (in.walk || in.run) && t > 0.15f;
      Run(moves, settings.RunSpeed);
      if (in.singNoVoice && t > 0.65f) return go(State::Sing_No_Voice);
      if (in.turn) return goByPush(State::Idle_SlowChangeDir, t > 0.4f ? State::Idle_ChangeDir : State::Run_ChangeDir);
      // Running is asked first here: with both wishes true she runs, where goByPush would have her
      // walk.
      if (moves && in.moving) return go(in.run ? State::Idle_Tr_Run : State::Idle_Tr_Walk);
      if (Finished(Animation::Girl_Agility_Run_Tr_Idle)) return go(State::Idle);
      return;
    }

    case State::LightnessLand:
      // Run(true) keeps the speed that she brought along when nothing is pushed; Land brakes her
      // instead.
      Run(true, settings.RunSpeed);
      if (Finished(Animation::Girl_Agility_Jump_Land))
        return go(!in.any || in.walk ? State::Land_Tr_Idle : State::Land_Tr_Run);
      return;

    case State::Land: {
      bool moves = in.walk || in.run;
      Run(moves, settings.RunSpeed);
      // Until the animation ends no other sub-state is chosen, and a jump is held back as well, by
      // CanInterruptCurrentAnimationToJump.
      if (!Finished(Animation::Girl_Agility_Jump_Land)) return;
      if (in.turn) return go(State::Run_ChangeDir);
      return go(!moves || !in.moving || in.walk ? State::Land_Tr_Idle : State::Land_Tr_Run);
    }

    case State::Land_Tr_Run:
      Run(true, settings.RunSpeed);
      if (in.idle) return go(State::Run_Tr_Idle);
      if (!in.any) return;
      if (in.turn) return go(State::Run_ChangeDir);
      if (in.walk) return go(State::Run_Tr_Walk);
      if (Finished(Animation::Girl_Agility_Land_Tr_Run)) return go(State::Run);
      return;

    case State::Land_Tr_Idle: {
      // A walk is taken up at the very start, by Run_Tr_Walk, or after 0.4, by Idle_Tr_Walk;
      // between them, at 0.2 say, she brakes and the animation plays on. A run can break in at any
      // time.
      bool moves = in.run || (in.walk && (t > 0.4f || t < 0.1f));
      Run(moves, settings.RunSpeed);
      if (in.singNoVoice && t > 0.4f) return go(State::Sing_No_Voice);
      if (in.turn) return go(in.walk ? State::Idle_SlowChangeDir : State::Idle_ChangeDir);
      if (moves && in.moving)
        return go(in.run ? State::Idle_Tr_Run : t > 0.4f ? State::Idle_Tr_Walk : State::Run_Tr_Walk);
      if (Finished(Animation::Girl_Agility_Land_Tr_Idle)) return go(State::Idle);
      return;
    }

    case State::Run_ChangeDir:
      // EnterState leaves the step alone here, so she first slows from the old direction through 0
      // and then gains speed the other way.
      Run(true, settings.RunSpeed);
      if (in.idle && in.frame >= 2) return go(State::Run_Tr_Idle);
      if (!in.any) return;
      if (in.turn) return go(State::Run_ChangeDir);
      if (Finished(Animation::Girl_Agility_Run_ChangeDir)) return go(State::Run);
      return;

    case State::WindWalk_Tr_Run:
      Run(true, settings.RunSpeed);
      if (in.idle) return go(State::Run_Tr_Idle);
      if (!in.any) return;
      if (in.turn) return go(State::Run_ChangeDir);
      if (Finished(Animation::Girl_Agility_Wind_Walk_Tr_Run)) return go(State::Idle_Tr_Run);
      if (in.walk) return go(State::Run_Tr_Walk);
      return;

    case State::Sing_Tr_Idle:
      Run(false, settings.RunSpeed);
      if (Finished(Animation::Girl_Sing_Tr_AgilityIdle)) return go(State::Land_Tr_Idle);
      // Past 0.6 a turn or a run may break in; a walk straight ahead waits for the end, where
      // Land_Tr_Idle takes it up.
      if (t <= 0.6f) return;
      if (in.turn) return go(State::Idle_ChangeDir);
      if (in.run) return go(State::Idle_Tr_Run);
      return;

    case State::Sing_Tr_Run:
      // The step stays the same part of another full speed, so her pace changes by SingToRunSpeed
      // alone until the next sub-state goes back to RunSpeed.
      Run(true, settings.SingToRunSpeed);
      if (Finished(Animation::Girl_Sing_Tr_AgilityRun)) return go(in.idle ? State::Sing_Tr_Idle : State::Land_Tr_Run);
      return;

    case State::Sing_No_Voice:
      Run(false, settings.RunSpeed);
      if (Finished(Animation::Girl_Agility_SingNoVoice) || (!in.idle && t > 0.9f)) return go(State::Idle);
      return;
  }
}

AgilityGroundCharacterContext::SynchTable AgilityGroundCharacterContext::Synchs() const {
  using A = Animation;
  // A row reads: the animation to start, the one it follows, the frame to start at and, where
  // given, the first and last frame of the old one for which this holds. Leaving Walk at frame 6
  // or 7, Walk_Tr_Run starts at 2. The rows for frames 18 and 19 say the same, as the ranges
  // within Walk repeat 12 frames on. When the frames of an animation change, these numbers have to
  // follow.
  static constexpr Synch Rows[] = {
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Idle_ChangeDir, 2},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Idle_Tr_Run, 1, 1, 9},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Land_Tr_Run, 1, 1, 11},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Run_ChangeDir, 1, 3, 8},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Run_Tr_Walk, 2, 4, 5},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Run_Tr_Walk, 4, 6},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Walk_Tr_Idle, 6},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Agility_Walk_Tr_Run, 2, 1, 7},
      {A::Girl_Agility_Run_Tr_Idle, A::Girl_Heavy_Ground_Detransform, 8},   // she stands already
      {A::Girl_Agility_Run_Tr_Walk, A::Girl_Agility_Land_Tr_Run, 3},
      {A::Girl_Agility_Run_Tr_Walk, A::Girl_Agility_Idle_Tr_Run, 3, 1, 7},
      {A::Girl_Agility_Run_Tr_Walk, A::Girl_Agility_Land_Tr_Idle, 2},
      {A::Girl_Agility_Walk, A::Girl_Agility_Run_Tr_Walk, 8},
      {A::Girl_Agility_Walk, A::Girl_Agility_Walk_ChangeDir, 8},
      {A::Girl_Agility_Walk, A::Girl_Agility_Idle_Tr_Walk, 10},
      {A::Girl_Agility_Walk_Tr_Idle, A::Girl_Agility_Idle_Tr_Walk, 3, 1, 3},
      {A::Girl_Agility_Walk_Tr_Idle, A::Girl_Agility_Walk, 3, 6, 9},
      {A::Girl_Agility_Walk_Tr_Idle, A::Girl_Agility_Walk, 3, 18, 21},
      {A::Girl_Agility_Walk_Tr_Run, A::Girl_Agility_Walk, 1, 4, 5},
      {A::Girl_Agility_Walk_Tr_Run, A::Girl_Agility_Walk, 1, 16, 17},
      {A::Girl_Agility_Walk_Tr_Run, A::Girl_Agility_Walk, 2, 6, 7},
      {A::Girl_Agility_Walk_Tr_Run, A::Girl_Agility_Walk, 2, 18, 19},
      {A::Girl_Agility_Walk_Tr_Run, A::Girl_Agility_Walk, 3, 8, 8},
      {A::Girl_Agility_Walk_Tr_Run, A::Girl_Agility_Walk, 3, 20, 20},
      {A::Girl_Agility_Idle_Tr_Run, A::Girl_Agility_Walk_Tr_Run, 6},
      {A::Girl_Agility_Idle_Tr_Run, A::Girl_Agility_Wind_Walk_Tr_Run, 2},
      {A::Girl_Agility_Run, A::Girl_Agility_Idle_Tr_Run, 9},
      {A::Girl_Agility_Land_Tr_Run, A::Girl_Heavy_Ground_Detransform, 1},
      {A::Girl_Agility_Land_Tr_Run, A::Girl_Sing_Tr_AgilityRun, 1},
      {A::Girl_Agility_Land_Tr_Idle, A::Girl_Sing_Tr_AgilityIdle, 4},
      {A::Girl_Sing_Tr_AgilityIdle, A::Girl_Sing_Tr_AgilityRun, 5},
      {A::Girl_Agility_Idle, A::Girl_Agility_Idle_SlowChangeDir, 4},
  };
  return Rows;
}

}  // namespace Talvo
