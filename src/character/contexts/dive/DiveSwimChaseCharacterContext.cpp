/*
 * Moves the girl along a curve of the level under the chase controller while a small state machine
 * picks her animation. Update hands stick and boost to the controller first; then ContinueState
 * does what the current sub-state does by itself and NextState names a successor, where None means
 * stay. EnterState and ExitState work as pairs, so sprite rotation or mirroring changed for one
 * sub-state is put right as it ends. The trigger in the second half starts this context with a set
 * of Parameters, moves a running chase to another path, or ends it.
 */
#include "character/contexts/dive/DiveSwimChaseCharacterContext.h"

#include "audio/SoundIds.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"

namespace Talvo {

FIELDS(DiveChaseSettings, BoostMaxSpeed, BoostCooldown, SpriteRotation);
FIELDS(DiveChaseMainCharacter, m_FinishChase, m_FinishState, m_Speed, m_BoostSpeed, m_MomentumMultiplier, m_Paths,
       m_PathWidth, m_InterpolationTime);

namespace {
constexpr float BoostSpeed = 19;              // units per second, of a chase that begins
constexpr float LooksUp = 1.7278761f;         // degrees; else she turns up first
}  // namespace

void DiveSwimChaseCharacterContext::Begin() {
  CharacterController2D& controller = Owner.Controller();
  Owner.ResetExternalVelocity();
  // None has to be set before UpdateAnimationState runs, because NextState takes it as the cue to
  // look at the animation still playing from the context before.
  m_CustomState = State::None;
  // The angle is measured from the world's up: swimming level gives 90 degrees and starts TurnUp,
  // while 1 degree goes straight on. The usual sprite rotation is set only in the other branch,
  // since ExitState sets it when TurnUp is over.
  if (Angle(Owner.Forward(), Vector3(0, 1)) > LooksUp) {
    SwitchToState(State::TurnUp);
  } else {
    Owner.SetSpriteRotationMode(Owner.Settings().Dive.Chase.SpriteRotation);
    UpdateAnimationState();
  }
  controller.ActivateController(CharacterController2D::ControllerType::Chase, false);
  ChaseCharacterController& chase = controller.ChaseCharacterController();
  chase.VerticalOffsetEnabled = chase.BoostEnabled = true;   // whoever chased her last may have left them off
  chase.SetPath(Parameters.Path, Parameters.InterpolationTime, BoostSpeed, Parameters.Speed, Parameters.PathWidth);
  // Scales what she brings along, once the path is set: with the trigger's default of 0.85, a
  // speed of 10 goes on as 8.5.
  controller.SetVelocity(controller.Velocity() * Parameters.MomentumMultiplier);
  Owner.CharacterContextHelper().IsInWater = true;
}

// Undoes what a chase may leave behind: rotation mode, boost cooldown, vertical mirroring and the
// water flag. The stroke speed stays, as only Reset puts that back.
void DiveSwimChaseCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  m_BoostCooldownTimer.Stop();
  if (Owner.IsFlippedVertically()) Owner.SwitchSpriteVerticalOrientation();
  Owner.CharacterContextHelper().IsInWater = false;
}

void DiveSwimChaseCharacterContext::Update() {
  Owner.Controller().Move(Owner.Input().GetInputNormalized(), IsBoostRequested());
  Owner.SetCameraPivot(Owner.CAMERAPIVOT_05);
  UpdateAnimationState();
}

void DiveSwimChaseCharacterContext::SetDiveChaseAnimationSpeed(float speed) {
  m_DiveAnimationSpeed = speed;
  // Only Swim plays at this speed. In other sub-states the value just waits until EnterState
  // passes it on for the next Swim.
  if (m_CustomState == State::Swim) Owner.SetAnimatorTimeScale(speed);
}

// --- sub-states --------------------------------------------------------------------------------------------------

void DiveSwimChaseCharacterContext::UpdateAnimationState() {
  ContinueState();
  const State next = NextState();
  if (next != State::None) SwitchToState(next);
}

void DiveSwimChaseCharacterContext::ContinueState() {
  const DiveSwimSettings& swim = Owner.Settings().Dive.Swim;
  // The wait runs only in Swim and ExitState stops its timer, so time spent upside down before a
  // boost does not count towards the next flip.
  if (m_CustomState == State::Swim) WaitToFlip(Owner.IsFlipped(swim.MinAngleToFlip), swim.TimerRangeToFlip);
  if (m_CustomState == State::WaitForCurrentAnimationEnd && m_Animation == Animation::Girl_Dive_Transform)
    TurnTowardsStick(Owner.IsLookingLeft() ? -90.0f : 90.0f, Owner.Controller().Velocity(),
                     swim.InterpolatedTurnSpriteRotation);
}

// Chooses the successor without changing anything; boost and finished are read once, so all cases
// judge the same moment.
DiveSwimChaseCharacterContext::State DiveSwimChaseCharacterContext::NextState() const {
  const bool boost = IsBoostRequested(), finished = Finished();
  switch (m_CustomState) {
    case State::None:
      return Owner.IsPlayingAnimation(Animation::Girl_Dive_Boost) ||
                     Owner.IsPlayingAnimation(Animation::Girl_Dive_Transform)
                 ? State::WaitForCurrentAnimationEnd
                 : State::Idle_Tr_Swim;
    case State::WaitForCurrentAnimationEnd:
      // A boost still playing from before can give way to a new one, but a transformation has to
      // play to its end first.
      if (boost && m_Animation == Animation::Girl_Dive_Boost) return State::Boost;
      return finished ? State::Idle_Tr_Swim : State::None;
    case State::Idle_Tr_Swim: return boost ? State::Boost : finished ? State::Swim : State::None;
    case State::Swim: return boost ? State::Boost : WantsToFlip() ? State::Flip : State::None;
    // The end of the animation is asked first. A boost requested on that very frame leads to
    // Idle_Tr_Swim, which can start it in the next update if it is still requested.
    case State::Boost: return finished ? State::Idle_Tr_Swim : boost ? State::Boost : State::None;
    case State::Flip:
      if (boost || !finished) return boost ? State::Boost : State::None;
      // With the default probability of 0.3, a draw of 0.2 inserts Idle_Tr_Swim and a draw of 0.6
      // goes straight back to Swim.
      return Random::Shared().Value() <= Owner.Settings().Dive.Swim.ProbabilityOfIdleTrSwimAnimation
                 ? State::Idle_Tr_Swim
                 : State::Swim;
    // The stunt runs Tr_Stunt, Stunt, Stunt_Tr_Swim and then Idle_Tr_Swim. None of the first three
    // looks at boost, so she cannot break out of it that way.
    case State::Tr_Stunt: return finished ? State::Stunt : State::None;
    case State::Stunt: return finished ? State::Stunt_Tr_Swim : State::None;
    case State::Stunt_Tr_Swim:
    case State::TurnUp: return finished ? State::Idle_Tr_Swim : State::None;
  }
  return State::None;
}

void DiveSwimChaseCharacterContext::EnterState(State state) {
  PlaySubState(state == State::Swim ? m_DiveAnimationSpeed : 1);
  switch (state) {
    case State::WaitForCurrentAnimationEnd: KeepAnimation(); break;
    // The cooldown comes from the ordinary swim settings, so tuning it there changes chases as
    // well.
    case State::Boost: m_BoostCooldownTimer.Start(Owner.Settings().Dive.Swim.BoostCooldown); break;
    case State::Flip:
      // Her rotation is held while the sprite is mirrored; ExitState hands it back to the chase
      // settings, also when a boost cuts the flip short.
      Owner.SetSpriteRotationMode(KeepSpriteRotation);
      Owner.SwitchSpriteVerticalOrientation();
      break;
    case State::Stunt: Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_SFX_BOSSEEL_HIT); break;
    case State::TurnUp:
      Owner.SetSpriteRotationMode(KeepSpriteRotation, {0, 1});
      m_BoostCooldownTimer.Stop();
      break;
    default: break;
  }
}

void DiveSwimChaseCharacterContext::ExitState(State state) {
  const SpriteRotationSettings& swims = Owner.Settings().Dive.Chase.SpriteRotation;
  switch (state) {
    case State::WaitForCurrentAnimationEnd:   // the transformation ends head down
      if (m_Animation == Animation::Girl_Dive_Transform) Owner.SetSpriteRotationMode(swims, -Vector2(Owner.Up()));
      break;
    case State::Swim: m_FlipTimer.Stop(); break;
    case State::Flip:
      EndFlip();
      Owner.SetSpriteRotationMode(swims, Vector2(Owner.Forward()));
      break;
    case State::TurnUp:
      // She may have begun the turn mirrored, and leaves it upright either way.
      if (Owner.IsFlippedVertically()) Owner.SwitchSpriteVerticalOrientation();
      Owner.SetSpriteRotationMode(swims, Vector2(Owner.Forward()));
      break;
    default: break;
  }
}

DiveSwimChaseCharacterContext::SubStateTable DiveSwimChaseCharacterContext::SubStates() const {
  using A = Animation;
  // WaitForCurrentAnimationEnd has no row, as it keeps whatever is playing.
  static constexpr SubStateEntry Rows[] = {
      {State::Idle_Tr_Swim, A::Girl_Dive_Idle_Tr_Swim},
      {State::Swim, A::Girl_Dive_Swim},
      {State::Boost, A::Girl_Dive_Boost},
      {State::Flip, A::Girl_Dive_Flip},
      {State::Tr_Stunt, A::Girl_Dive_Tr_Stunt},
      {State::Stunt, A::Girl_Dive_Stunt},
      {State::Stunt_Tr_Swim, A::Girl_Dive_Stunt_Tr_Swim},
      {State::TurnUp, A::Girl_Dive_180Turn, true},
  };
  return Rows;
}

DiveSwimChaseCharacterContext::SynchTable DiveSwimChaseCharacterContext::Synchs() const {
  static constexpr Synch Rows[] = {{Animation::Girl_Dive_Swim, Animation::Girl_Dive_Idle_Tr_Swim, 2}};
  return Rows;
}

int DiveSwimChaseCharacterContext::TrySynchAnimations(Animation next) {
  // Entering a half turn at its middle leaves 90 degrees, just what is needed from level to
  // upright: of 16 frames, it returns 8.
  if (next == Animation::Girl_Dive_180Turn) return Owner.GetFrameCount(next) / 2;   // a quarter is left: she swam level
  return DiveContext::TrySynchAnimations(next);
}

// --- the trigger -------------------------------------------------------------------------------------------------

bool DiveChaseMainCharacter::Trigger(MainCharacterContextFSM& girl) {
  if (m_FinishChase) {   // each chase, for who turns back may be chased again
    if (girl.IsInContext(CharacterStates::DiveSwimChase)) girl.GoToContext(m_FinishState, true);
    return false;
  }

  BezierCurve* nearest = nullptr;
  float shortest = 0;
  for (const Ref<BezierCurve>& path : m_Paths) {
    // Empty entries and curves without length cannot be followed, so they never count as nearest.
    if (!path || path->Length() <= 0) continue;
    const float distance = Distance(path->GetClosestPointFromPosition(girl.Position()), girl.Position());
    // The first usable path is taken whatever its distance, since shortest means nothing until
    // then. On a tie the earlier one stays: distances 4, 2, 2 pick the second.
    if (nearest && distance >= shortest) continue;
    nearest = path;
    shortest = distance;
  }
  if (!nearest) return false;

  girl.Character().ResetRecorderAnimator();
  // A running chase only gets a new path. Begin does not run again, so her sub-state, cooldown and
  // momentum carry on.
  if (girl.IsInContext(CharacterStates::DiveSwimChase)) {
    girl.Controller().ChaseCharacterController().SetPath(nearest, m_InterpolationTime, m_BoostSpeed, m_Speed,
                                                         m_PathWidth);
    return true;
  }
  return girl.GoWith<DiveSwimChaseCharacterContext>({.Path = nearest,
                                                     .PathWidth = m_PathWidth,
                                                     .InterpolationTime = m_InterpolationTime,
                                                     .Speed = m_Speed,
                                                     .MomentumMultiplier = m_MomentumMultiplier});
}

}  // namespace Talvo
