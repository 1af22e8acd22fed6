/*
 * Moves a girl who lies, rises, walks slowly and turns, through animation sub-states that end in
 * agility. Update() first steers her speed and moves the controller, then lets
 * UpdateAnimationState() pick the next sub-state, so a new one governs movement from the next
 * frame on. Entering a sub-state may mirror the sprite, clear the speed or start the lying timer.
 * The frame numbers tested in the rules belong with the rows in Synchs(): a change to one needs a
 * look at the other.
 */
#include "character/contexts/sad/SadGroundCharacterContext.h"

#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "core/time/PerFrame.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

FIELDS(SadGroundSettings, Gravity, Speed, Acceleration, HorizontalMinInputToMove, NoInputTime, MinFellTime,
       SpriteRotation);

void SadGroundCharacterContext::Begin() {
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Sad.Ground.SpriteRotation);
  Owner.ResetExternalVelocity();
  // The rule for None leads to Fell_Idle, so she begins lying down, at rest and with a fresh
  // MinFellTime.
  m_CustomState = State::None;
  UpdateAnimationState();
}

void SadGroundCharacterContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void SadGroundCharacterContext::Update() {
  const SadGroundSettings& settings = Owner.Settings().Sad.Ground;
  const float dt = Utils::DeltaTime, rate = PerFrame::Rate(settings.Acceleration);
  // Started once and then left to run: starting it anew each frame would keep it from elapsing.
  if (CanMove()) m_NoInputTimer.Stop();
  else if (!m_NoInputTimer.IsStarted()) m_NoInputTimer.Start(settings.NoInputTime);

  // She only goes where she looks: pushed the other way she keeps her pace until she has turned.
  const bool goes = CanMove() && CanStateApplyMovement();
  // When she may not go, this still runs with an input of 0, so leftover speed is slowed instead
  // of being kept.
  if (!goes || !ShouldChangeDirection())
    m_CurrentHorizontalSpeed = Steer(m_CurrentHorizontalSpeed, goes ? Owner.Input().GetHorizontalInput() : 0,
                                     {.Push = rate, .Beyond = rate, .NoPush = rate});

  const float fall = Owner.Controller().Velocity().y - Owner.GetSignedGravity(settings.Gravity) * dt;
  // The speed is a fraction of the full one: 0.5 times Speed 0.25 is 0.125 units per second, or
  // 0.0025 units in a frame of 0.02 s.
  Owner.Controller().Move(Vector2(m_CurrentHorizontalSpeed * settings.Speed, fall) * dt, false);
  UpdateAnimationState();
}

void SadGroundCharacterContext::TestTransitions() {
  if (m_CustomState == State::Fell_Tr_Agility && Finished()) GoTo(CharacterStates::AgilityGround);
}

// --- what the player wants ---------------------------------------------------------------------------------------

bool SadGroundCharacterContext::CanMove() const {
  return Owner.CanMove(Owner.Settings().Sad.Ground.HorizontalMinInputToMove, Owner.IsMovementEnabled());
}

bool SadGroundCharacterContext::HasHorizontalInput() const {
  return Owner.HasHorizontalInput(Owner.Settings().Sad.Ground.HorizontalMinInputToMove);
}

bool SadGroundCharacterContext::CanStateApplyMovement() const {
  switch (m_CustomState) {
    case State::Fell_Idle:
    case State::Tr_Fell:
    case State::Fell_Tr_Idle:
    case State::ChangeDir_Tr_Idle:
    case State::Walk_Tr_Idle:
    case State::Fell_Tr_Agility: return false;
    default: return Owner.IsMovementEnabled();
  }
}

bool SadGroundCharacterContext::ShouldFall() const {
  // A press counts only in the frame it is made, and only in sub-states that ask for it: one made
  // during a turn is lost.
  return Owner.Input().IsActionJustPressed(Action::Jump) || Owner.Input().IsActionJustPressed(Action::Sing);
}

bool SadGroundCharacterContext::ShouldChangeDirection() const {
  // Looking left with an input of 0.5 compares true with true and asks for a turn; -0.5 compares
  // true with false and does not. An input of 0 while looking right would match too, so CanMove()
  // has to rule it out.
  return CanMove() && Owner.IsLookingLeft() == (Owner.Input().GetHorizontalInput() > 0);
}

bool SadGroundCharacterContext::WantsToGoToIdle() const {
  return m_NoInputTimer.IsElapsed() || !Owner.CanMove(Owner.Settings().Sad.Ground.HorizontalMinInputToMove);
}

// --- sub-states --------------------------------------------------------------------------------------------------

SadGroundCharacterContext::SubStateTable SadGroundCharacterContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Idle, A::Girl_Sad_Idle},
      {State::Fell_Idle, A::Girl_Sad_Fell_Idle},
      {State::Walk, A::Girl_Sad_Walk},
      {State::Tr_Fell, A::Girl_Sad_Tr_Fell},
      {State::Fell_Tr_Idle, A::Girl_Sad_Fell_Tr_Idle},
      {State::ChangeDir_Tr_Walk, A::Girl_Sad_Idle_ChangeDir_Tr_Walk},
      {State::ChangeDir_LegsCrossed_Tr_Walk, A::Girl_Sad_Idle_ChangeDirLegsCrossed_Tr_Walk},
      {State::ChangeDir_Tr_Idle, A::Girl_Sad_Idle_ChangeDir_Tr_Idle},
      {State::Walk_Tr_Idle, A::Girl_Sad_Walk_Tr_Idle},
      {State::Idle_Tr_Walk, A::Girl_Sad_Idle_Tr_Walk},
      {State::Fell_Tr_Agility, A::Girl_Sad_Tr_Agility},
  };
  return Rows;
}

// However her turns chain, each mirrors her once and begins at rest.
void SadGroundCharacterContext::EnterState(State state) {
  const bool isCrossed = CameFrom(State::ChangeDir_LegsCrossed_Tr_Walk), isStopping = CameFrom(State::ChangeDir_Tr_Idle);
  bool turns = false, rests = false;
  switch (state) {
    case State::Idle: rests = true; break;
    case State::Fell_Idle:
      rests = true;
      m_MinFellTimer.Start(Owner.Settings().Sad.Ground.MinFellTime);
      break;
    case State::ChangeDir_Tr_Walk:
      // Coming from ChangeDir_LegsCrossed_Tr_Walk or ChangeDir_Tr_Idle, this goes on with a turn
      // that has already mirrored her, and a second mirroring would undo it. Coming from
      // ChangeDir_Tr_Walk itself, it is a new turn and mirrors her.
      turns = !isCrossed && !isStopping;
      // The crossed turn cleared the speed when it began, so what she has gathered since is kept.
      rests = !isCrossed;
      break;
    case State::ChangeDir_LegsCrossed_Tr_Walk:
      turns = !isStopping;
      rests = true;
      break;
    case State::ChangeDir_Tr_Idle:
      turns = !isCrossed && !CameFrom(State::ChangeDir_Tr_Walk);
      rests = true;
      break;
    default: break;
  }
  if (turns) Owner.SwitchSpriteHorizontalOrientation();
  if (rests) m_CurrentHorizontalSpeed = 0;
  PlaySubState();
}

// In each sub-state the first rule that holds leads on.
void SadGroundCharacterContext::UpdateAnimationState() {
  const int frame = Frame();
  const bool turn = ShouldChangeDirection(), idle = WantsToGoToIdle();
  auto go = [this](State state) { SwitchToState(state); };

  switch (m_CustomState) {
    case State::None: return go(State::Fell_Idle);

    case State::Idle:
      if (ShouldFall()) return go(State::Tr_Fell);
      if (turn) return go(State::ChangeDir_Tr_Idle);
      if (Owner.IsMovingHorizontally()) return go(State::Idle_Tr_Walk);
      return;

    case State::Fell_Idle:
      // Until the time is up, neither power nor input counts. After that the power is asked first,
      // so with Agility she rises without a push.
      if (!m_MinFellTimer.IsElapsed()) return;
      if (Owner.HasPower(CharacterPower::Agility)) return go(State::Fell_Tr_Agility);
      if (HasHorizontalInput()) return go(State::Fell_Tr_Idle);
      return;

    case State::Walk: {
      if (ShouldFall()) return go(State::Tr_Fell);
      const bool legsCross = (frame >= 5 && frame <= 8) || (frame >= 18 && frame <= 20);
      const bool mayTurn = frame != 9 && frame != 17 && frame != 21;
      if (turn && legsCross) return go(State::ChangeDir_LegsCrossed_Tr_Walk);
      // At frames 9, 17 and 21 the turn waits, and the idle rule with it. Wanted at 17, it starts
      // crossed when 18 comes; wanted at 9, it starts plain at 10.
      if (turn) return mayTurn ? go(State::ChangeDir_Tr_Walk) : void();
      if (idle) return go(State::Walk_Tr_Idle);
      return;
    }

    case State::Tr_Fell:
      if (Finished()) return go(State::Fell_Idle);
      return;

    case State::Fell_Tr_Idle:
      if (Finished()) return go(HasHorizontalInput() ? State::Idle_Tr_Walk : State::Idle);
      return;

    case State::ChangeDir_Tr_Walk:
      // A push back is held through frame 11; from 12 on it starts the turn anew and mirrors her
      // again.
      if (turn) return frame > 11 ? go(State::ChangeDir_Tr_Walk) : void();
      if (idle && frame == 8) return go(State::ChangeDir_Tr_Idle);
      if (idle && frame > 9) return go(State::Walk_Tr_Idle);
      if (!idle && Finished()) return go(State::Walk);
      return;

    case State::ChangeDir_LegsCrossed_Tr_Walk:
      if (idle && frame == 8) return go(State::ChangeDir_Tr_Idle);
      // Synchs() lets the second turn start at frame 12, past its hold on a push back, so she can
      // turn again at the next update.
      if (Finished()) return go(idle ? State::Walk_Tr_Idle : State::ChangeDir_Tr_Walk);
      return;

    case State::ChangeDir_Tr_Idle:
      if (CanMove() && frame == 4) return go(State::ChangeDir_Tr_Walk);
      if (CanMove() && frame > 5) return go(State::Idle_Tr_Walk);
      if (!CanMove() && Finished()) return go(State::Idle);
      return;

    case State::Walk_Tr_Idle:
      if (ShouldFall()) return go(State::Tr_Fell);
      // A push the way she faces has no rule here: the stop plays out to Idle first.
      if (frame < 6) return;
      if (turn) return go(State::ChangeDir_Tr_Idle);
      if (Finished()) return go(State::Idle);
      return;

    case State::Idle_Tr_Walk:
      if (ShouldFall()) return go(State::Tr_Fell);
      if (turn) return go(State::ChangeDir_Tr_Walk);
      if (idle) return go(State::Walk_Tr_Idle);
      if (Finished()) return go(State::Walk);
      return;

    case State::Fell_Tr_Agility: return;
  }
}

SadGroundCharacterContext::SynchTable SadGroundCharacterContext::Synchs() const {
  using A = Animation;
  // A row names the next animation, the current one, the frame to start at and, where given, the
  // range of current frames it holds for. Leaving ChangeDir_Tr_Idle at 4 enters ChangeDir_Tr_Walk
  // at 8; leaving that at 8 leads back in at 3.
  static constexpr Synch Rows[] = {
      {A::Girl_Sad_Idle_ChangeDir_Tr_Idle, A::Girl_Sad_Idle_ChangeDirLegsCrossed_Tr_Walk, 3},
      {A::Girl_Sad_Idle_ChangeDir_Tr_Idle, A::Girl_Sad_Idle_ChangeDir_Tr_Walk, 3, 7, 8},
      {A::Girl_Sad_Idle_ChangeDir_Tr_Idle, A::Girl_Sad_Idle_ChangeDir_Tr_Walk, 5, 9, 9},
      {A::Girl_Sad_Idle_ChangeDir_Tr_Walk, A::Girl_Sad_Idle_ChangeDirLegsCrossed_Tr_Walk, 12},
      {A::Girl_Sad_Idle_ChangeDir_Tr_Walk, A::Girl_Sad_Idle_ChangeDir_Tr_Idle, 8, 4, 4},
      {A::Girl_Sad_Walk_Tr_Idle, A::Girl_Sad_Walk, 1, 5, 8},
      {A::Girl_Sad_Walk_Tr_Idle, A::Girl_Sad_Walk, 1, 18, 20},
  };
  return Rows;
}

// Handles a stop in the middle of the first step: with a quarter of the step done and a stop of 12
// frames, 0.75 * 12 starts it at frame 9. Clamp01 keeps a time past 1 from giving a negative
// frame.
int SadGroundCharacterContext::TrySynchAnimations(Animation nextAnimation) {
  // The less of the first step is done, the less is left to undo.
  if (nextAnimation == Animation::Girl_Sad_Walk_Tr_Idle && Owner.IsPlayingAnimation(Animation::Girl_Sad_Idle_Tr_Walk))
    return static_cast<int>((1 - Clamp01(Owner.GetCurrentNormalizedTime())) *
                            static_cast<float>(Owner.GetFrameCount(nextAnimation)));
  return MainCharacterContext::TrySynchAnimations(nextAnimation);
}

}  // namespace Talvo
