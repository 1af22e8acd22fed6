/*
 * Lets her rise through water, float at the surface, steer sideways and jump out. Begin slows her
 * fall, and each Update works out the sideways step, lets m_Swim give the rise, puts a jump in its
 * place if there is one, and moves her once. m_Swim.IsFloating divides the two halves of the
 * behaviour: it selects speed and acceleration, and it leads the animation from the rising
 * sub-states to those at the surface. TestTransitions follows m_JumpRequested, the presence of
 * water and the depth at which she stands.
 */
#include "character/contexts/agility/AgilitySwimCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "input/CustomInputManager.h"
#include "world/water/WaterArea.h"

namespace Talvo {

FIELDS(AgilitySwimmingSettings, Gravity, SwimUpSpeed, FloatingSpeed, SwimUpHorizontalAcceleration,
       FloatingHorizontalAcceleration, NoInputHorizontalAcceleration, TerminalUpVelocity, EnterMinWaterDeceleration,
       EnterMaxWaterDeceleration, DistanceToWaterLineToFloat, DistanceToWaterLineToAllowJump, WaterLineJumpHeight,
       BeforeWaterLineJumpHeight, MinimumTimeToAllowJump, JumpGravity, HorizontalMinInputToMove, SpriteRotation);

namespace {
constexpr float SlowEntry = 5;          // units per second; a fall into water is never slower
constexpr float SideOfWater = 0.5f;     // she enters from a side when that is nearer than the top by this
constexpr float Shallow = 0.25f;        // where she finds ground so little below the surface, she walks
}  // namespace

void AgilitySwimCharacterContext::Begin() {
  const AgilitySwimmingSettings& settings = Owner.Settings().Agility.Swim;
  Owner.ResetExternalVelocity();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  // The sprite is set upright to the side she looks to before the swimming rotation takes over, so
  // no tilt from the context before remains.
  Owner.ResetSpriteOrientation({Owner.IsLookingLeft() ? -1.0f : 1.0f, 0});
  Owner.SetSpriteRotationMode(settings.SpriteRotation);

  m_TimerToAllowJump.Start(settings.MinimumTimeToAllowJump);
  m_JumpRequested = false;
  m_Swim.Begin(Owner, settings.DistanceToWaterLineToFloat);
  // Comes before the next line, which reads the velocity that this has slowed. Between two
  // swimming contexts she is already in the water and is not slowed again.
  if (!Owner.CameFromSwimState()) SlowDownInWater();
  // The step is a part of the speed, not a speed: moving at 1.5 with a SwimUpSpeed of 3 gives 0.5.
  // A speed of zero in the settings would otherwise divide by zero.
  m_CurrentHorizontalStep = settings.SwimUpSpeed == 0 ? 0 : Owner.Controller().Velocity().x / settings.SwimUpSpeed;

  m_CustomState = State::None;
  UpdateAnimationState();
  Owner.CharacterContextHelper().IsInWater = true;
}

void AgilitySwimCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  Owner.CharacterContextHelper().IsInWater = false;
}

// Slows her on entry by a factor that depends on how fast she moves up or down. Between 5 and a
// terminal velocity of 14, a speed of 9.5 lies halfway, so the factor is the mean of the two
// decelerations. Without water the velocity stays untouched.
void AgilitySwimCharacterContext::SlowDownInWater() {
  const AgilitySwimmingSettings& settings = Owner.Settings().Agility.Swim;
  const WaterArea* water = Owner.Environment().TriggeredWater();
  if (!water) return;
  Vector2 velocity = Owner.Controller().Velocity();
  const float fast = Utils::GetPercentageInRange(std::fabs(velocity.y), SlowEntry,
                                                 Owner.Settings().Agility.InAir.TerminalVelocity);
  const float factor = Lerp(settings.EnterMinWaterDeceleration, settings.EnterMaxWaterDeceleration, fast);
  const float top = std::fabs(water->GetDistanceToTopSurface(Owner.Position()));
  const float closest = std::fabs(water->GetDistanceToClosestSurface(Owner.Position()));
  const float up = Owner.Controller().State().Up().y;
  // The distance to the top is compared with the distance to the nearest surface: 2 against 0.3
  // differs by 1.7, so she came in from a side. When they are close, she came from the top.
  if (std::fabs(top - closest) > SideOfWater) velocity.y *= factor;
  else velocity.y = up * Min(up * velocity.y, -SlowEntry);
  Owner.Controller().SetVelocity(velocity * factor);
}

void AgilitySwimCharacterContext::Update() {
  // Jump relies on this check, as it uses the water without testing it. Out of the water she does
  // not move here, and TestTransitions takes her to the air.
  if (!Owner.Environment().TriggeredWater()) return;
  const AgilitySwimmingSettings& settings = Owner.Settings().Agility.Swim;
  // Remembered before Rise, which may change IsFloating; the difference marks the very frame in
  // which she reaches the surface.
  const bool floated = m_Swim.IsFloating;
  const float speed = floated ? settings.FloatingSpeed : settings.SwimUpSpeed;
  const float rate = floated ? settings.FloatingHorizontalAcceleration : settings.SwimUpHorizontalAcceleration;
  m_CurrentHorizontalStep = Steer(m_CurrentHorizontalStep, Owner.HorizontalPush(settings.HorizontalMinInputToMove),
                                  {rate, rate, settings.NoInputHorizontalAcceleration});
  Vector2 displacement{m_CurrentHorizontalStep * speed * Utils::DeltaTime,
                       m_Swim.Rise(Owner, settings.Gravity, settings.TerminalUpVelocity,
                                   settings.DistanceToWaterLineToFloat)};
  // Without this the unchanged part would suddenly mean another speed: 1.5 is half of a
  // SwimUpSpeed of 3, but three quarters of a FloatingSpeed of 2.
  if (m_Swim.IsFloating && !floated && settings.FloatingSpeed != 0)   // the same speed, as part of the other one
    m_CurrentHorizontalStep = Owner.Controller().Velocity().x / settings.FloatingSpeed;
  // A jump replaces the rise of this frame and is not added to it.
  displacement.y = Jump().value_or(displacement.y);
  Owner.Controller().Move(displacement, m_JumpRequested);
  UpdateCameraPivot();
  UpdateAnimationState();
}

// Gives the vertical displacement of the first jump frame, or nothing when she does not jump. A
// press that comes too early or too deep is lost, since only the frame of the press counts.
std::optional<float> AgilitySwimCharacterContext::Jump() {
  const AgilitySwimmingSettings& settings = Owner.Settings().Agility.Swim;
  if (!Owner.Input().IsActionJustPressed(CustomInputManager::InputAction::Jump) || !m_TimerToAllowJump.IsElapsed())
    return {};
  const float depth = Owner.Environment().TriggeredWater()->GetDistanceToTopSurface(Owner.Position());
  if (depth >= settings.DistanceToWaterLineToAllowJump) return {};
  // The height goes from WaterLineJumpHeight at floating depth to BeforeWaterLineJumpHeight at the
  // deepest place that allows a jump. With limits of 0.2 and 1, a depth of 0.6 gives the mean of
  // both.
  const float height = Lerp(settings.WaterLineJumpHeight, settings.BeforeWaterLineJumpHeight,
                            Utils::GetPercentageInRange(depth, settings.DistanceToWaterLineToFloat,
                                                        settings.DistanceToWaterLineToAllowJump));
  // Stays set until the next Begin; TestTransitions needs it to leave for AgilitySwimInAir.
  m_JumpRequested = true;
  Owner.CharacterContextHelper().OneFrameIsJumping = true;
  const float dt = Utils::DeltaTime;
  // Multiplied by the time step because Update moves by distances here, not by speeds: a jump
  // speed of 6 with a gravity of 18 and steps of 0.02 seconds gives 5.64 * 0.02, about 0.11.
  return Owner.GetSignedGravity(JumpSpeed(height, settings.JumpGravity) - settings.JumpGravity * dt) * dt;
}

void AgilitySwimCharacterContext::TestTransitions() {
  const WaterArea* water = Owner.Environment().TriggeredWater();
  (m_JumpRequested && GoTo(CharacterStates::AgilitySwimInAir)) || (!water && GoTo(CharacterStates::AgilityInAir)) ||
      (water && Owner.IsGrounded() && water->GetDistanceToTopSurface(Owner.Position()) < Shallow &&
       GoTo(CharacterStates::AgilityGround));
}

// While she comes up, the pivot follows the progress of the clip and ends on the value that holds
// in the other sub-states, so a finished clip hands over without a jump of the camera.
void AgilitySwimCharacterContext::UpdateCameraPivot() {
  const bool comesUp = m_CustomState == State::Tr_Up || m_CustomState == State::Tr_From_Heavy;
  Owner.SetCameraPivot(comesUp ? Lerp(Owner.VERCAMERAPIVOT_015, Owner.CAMERAPIVOT_05, Progress())
                               : Owner.CAMERAPIVOT_05);
}

// --- sub-states --------------------------------------------------------------------------------------------------

void AgilitySwimCharacterContext::UpdateAnimationState() {
  const State next = NextState();
  if (next != State::None) SwitchToState(next);
}

// None: the current one goes on.
AgilitySwimCharacterContext::State AgilitySwimCharacterContext::NextState() const {
  // The first switch deals with the rise and with a turn that is under way, the second with the
  // surface. Sub-states of the first one return there, so the common turn between the two cannot
  // cut them short.
  const float threshold = Owner.Settings().Agility.Swim.HorizontalMinInputToMove;
  const bool input = Owner.HasHorizontalInput(threshold), floating = m_Swim.IsFloating;
  // True while she pushes against the side she looks to.
  const bool turn = Owner.IsLookingLeft() ? Owner.WantsToGoRight(threshold) : Owner.WantsToGoLeft(threshold);
  const bool finished = Finished();
  const float time = Progress();
  const State reachesTop = input ? State::Up_Tr_Loop : State::Up_Tr_Idle;

  switch (m_CustomState) {
    case State::None: return CameFrom(CharacterStates::HeavySwim) ? State::Tr_From_Heavy : State::Tr_Up;
    case State::Tr_Up:
      // Below the surface the clip must play out. At the surface it may end early: at 0.8 a push
      // the other way starts a turn, otherwise she goes on to swim or idle.
      if (!floating) return finished ? State::Up_Loop : State::None;
      if (finished) return reachesTop;
      return turn ? State::ChangeDir : time > 0.75f ? reachesTop : State::None;
    // Reaching the surface goes before a turn; the turn can still follow from the sub-state at the
    // top.
    case State::Up_Loop: return floating ? reachesTop : turn ? State::Up_ChangeDir : State::None;
    case State::Up_ChangeDir:
      if (!finished) return State::None;
      // At the surface this goes to Up_Tr_Loop even without input; from there, a missing push
      // leads on to Loop_Low_Tr_Idle.
      return floating ? State::Up_Tr_Loop : turn ? State::Up_ChangeDir : State::Up_Loop;
    case State::Tr_From_Heavy: return finished ? State::Up_Loop : State::None;
    case State::ChangeDir:
      // A turn can be turned back once it is past 0.65, so quick changes of input do not restart
      // it at once. Without input it may end from 0.8 on; with a steady push it plays to its end.
      if (turn && (finished || time > 0.65f)) return State::ChangeDir;
      if (!input && time > 0.8f) return State::Loop_Tr_Idle;
      return finished ? State::Loop : State::None;
    default: break;
  }
  if (turn) return State::ChangeDir;   // from all that she does at the surface
  switch (m_CustomState) {
    case State::Up_Tr_Idle: return finished ? State::Idle : State::None;
    case State::Up_Tr_Loop: return !finished ? State::None : input ? State::Loop : State::Loop_Low_Tr_Idle;
    case State::Idle: return input ? State::Idle_Tr_Loop : State::None;
    case State::Idle_Tr_Loop: return !input ? State::Loop_Tr_Idle : finished ? State::Loop : State::None;
    case State::Loop: {
      const int frame = Frame();
      // The frame at which she lets go chooses the clip: 2 to 5 take the low one, the others the
      // plain one, so the pose fits better.
      return input ? State::None : frame >= 2 && frame <= 5 ? State::Loop_Low_Tr_Idle : State::Loop_Tr_Idle;
    }
    case State::Loop_Tr_Idle: return input ? State::Idle_Tr_Loop : finished ? State::Idle : State::None;
    case State::Loop_Low_Tr_Idle:
      // The low clip must be past 0.75 before she can swim on, whereas Loop_Tr_Idle gives way to
      // input at once.
      return input && time > 0.75f ? State::Idle_Tr_Loop : finished ? State::Idle : State::None;
    default: return State::None;
  }
}

void AgilitySwimCharacterContext::EnterState(State state) {
  PlaySubState();
  WaterArea* water = Owner.Environment().TriggeredWater();
  // Both sub-states are entered from the rising ones alone, so the splash comes once as she
  // surfaces and not while she swims along the top. The water may be gone by then, hence the test.
  if (water && (state == State::Up_Tr_Idle || state == State::Up_Tr_Loop))   // her head comes out
    water->Splash(Owner.Position(), Vector3(0, 1), Vector3(0, 1), 0, WaterArea::SplashIntensity::Exit, Owner.Object(),
                  WaterArea::SplashType::HeadOut);
}

AgilitySwimCharacterContext::SubStateTable AgilitySwimCharacterContext::SubStates() const {
  using A = Animation;
  // NextState compares frames and progress of these clips with fixed numbers, so a clip of another
  // length or pose needs those numbers looked at again.
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_Up, A::Girl_Agility_Fall_Tr_Swim_Up},
      {State::Up_Loop, A::Girl_Agility_Swim_Up_Loop},
      {State::Up_ChangeDir, A::Girl_Agility_Swim_Up_ChangeDir, true},
      {State::Up_Tr_Idle, A::Girl_Agility_Swim_Up_Tr_Idle},
      {State::Up_Tr_Loop, A::Girl_Agility_Swim_Up_Tr_Swim},
      {State::Idle, A::Girl_Agility_Swim_Idle},
      {State::Idle_Tr_Loop, A::Girl_Agility_Swim_Idle_Tr_Loop},
      {State::Loop, A::Girl_Agility_Swim_Loop},
      {State::Loop_Tr_Idle, A::Girl_Agility_Swim_Loop_Tr_Idle},
      {State::Loop_Low_Tr_Idle, A::Girl_Agility_Swim_Loop_Low_Tr_Idle},
      {State::ChangeDir, A::Girl_Agility_Swim_ChangeDir, true},
      {State::Tr_From_Heavy, A::Girl_Heavy_Swim_Tr_Swim},
  };
  return Rows;
}

AgilitySwimCharacterContext::SynchTable AgilitySwimCharacterContext::Synchs() const {
  using A = Animation;
  // The first clip of a row is the one about to start, the second the one it follows, as when
  // Up_Loop follows the clip of Tr_Up. Several rows share a pair and differ in their numbers.
  static constexpr Synch Rows[] = {
      {A::Girl_Agility_Swim_Up_Loop, A::Girl_Agility_Fall_Tr_Swim_Up, 6},
      {A::Girl_Agility_Swim_Loop, A::Girl_Agility_Swim_Up_Tr_Swim, 3},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Idle_Tr_Loop, 4, 1, 1},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Idle_Tr_Loop, 3, 2, 2},
      {A::Girl_Agility_Swim_Idle_Tr_Loop, A::Girl_Agility_Swim_Loop_Tr_Idle, 1, 1, 2},
      {A::Girl_Agility_Swim_Idle_Tr_Loop, A::Girl_Agility_Swim_Loop_Low_Tr_Idle, 1, 2, 5},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Loop, 1, 1, 1},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Loop, 3, 2, 2},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Loop, 2, 3, 4},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Loop, 3, 5, 5},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Loop, 1, 6, 6},
      {A::Girl_Agility_Swim_Loop_Tr_Idle, A::Girl_Agility_Swim_Up_Tr_Swim, 2},
  };
  return Rows;
}

// In a turn of 8 frames, turning back at frame 6 goes on at 8 - 1 - 6 = 1, so she does not seem to
// leap. Max keeps the result from falling below the first frame. Other changes of clip are left to
// the base class.
int AgilitySwimCharacterContext::TrySynchAnimations(Animation next) {
  // A turn that is turned back goes on from the mirrored frame.
  if (next == Animation::Girl_Agility_Swim_ChangeDir && Owner.GetCurrentAnimation() == next)
    return Max(Owner.GetCurrentAnimationFrameCount() - 1 - Owner.GetCurrentFrameNumber(), 0);
  return MainCharacterContext::TrySynchAnimations(next);
}

}  // namespace Talvo
