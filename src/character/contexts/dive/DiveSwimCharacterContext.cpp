/*
 * Moves the girl while she dives and picks the animation that fits. Update changes m_Velocity by
 * stick, boost, drag and the pull of the diveable area, moves the controller, and only then runs
 * the sub-states. There ContinueState works on the current one, NextState names its follower or
 * None to stay, and EnterState and ExitState do what a change needs. m_TurnType, judged from the
 * stick, feeds these choices, while m_Boosts goes the other way: the sub-states set it for the
 * movement of the next frame.
 */
#include "character/contexts/dive/DiveSwimCharacterContext.h"

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterParticles.h"
#include "core/time/PerFrame.h"

namespace Talvo {

FIELDS(DiveSwimSettings, AbsorbCharacterForce, AbsorbCharacterTime, InputAcceleration, DragFactor,
       EnterWaterDecelerationPercentage, MaxSpeed, MinInputToMove, BoostInputAcceleration, BoostSpeedMultiplier,
       BoostCooldown, BoostMaxSpeed, BoostDuration, BoostInertiaDuration, SpriteRotation,
       InterpolatedTurnSpriteRotation, MinAngleToSmallTurn, AngleToEndSmallTurn, MinAngleTo135Turn, MinAngleTo180Turn,
       TurnDragFactor, TurnStopNormalizedTime, MaxDistanceFromDiveable, StayInWaterForceMultiplier, StayInWaterMaxForce,
       ExitWaterMinInputValue, ExitWaterMinVelocity, MinAngleToFlip, TimerRangeToFlip,
       ProbabilityOfIdleTrSwimAnimation);

namespace {
constexpr float DownFromHere = 0.8f;     // the diveable water lies below her when its direction is that much down
constexpr float ReactsAfter = 0.15f;     // parts of a transformation or a turn
constexpr float BoostsAfter = 0.25f;     // of a transformation
constexpr int SteersAfterFrame = 20;     // of the way from resting to swimming
constexpr float LevelsBy = 1.2f;         // radians per second
constexpr float HeadReaches = 0.52f;     // units from her middle: further than the circle that she swims as
constexpr float RunUp = 1.2f;            // seconds: who holds up where she fell in does not leap again and again
}  // namespace

void DiveSwimCharacterContext::Begin() {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  Owner.ResetExternalVelocity();
  // Taken before the change of shape, which may move her, so that the sprite can start from where
  // she was seen.
  const Vector3 place = Owner.Position();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Swim, true);
  Owner.LetSpriteFollowFrom(place);   // the new shape may not fit between the rocks there
  m_Velocity = Owner.Controller().Velocity() * settings.EnterWaterDecelerationPercentage;
  Owner.Controller().SetVelocity(m_Velocity);
  m_Boosts = false;
  // She may arrive faster than she can swim. The timer lets CalculateMaxSpeed ease the limit down
  // instead of cutting her speed in the first frame.
  if (Length(m_Velocity) > settings.MaxSpeed) m_BoostInertiaTimer.Start(settings.BoostInertiaDuration);

  const ColliderDistance diveable = DistanceToDiveable();   // the water draws her in
  // Raises the part of her velocity along the normal to at least AbsorbCharacterForce and never
  // lowers it. With a force of 3, a part of 1 gains 2, and a part of 5 gains nothing.
  if (diveable.valid && !diveable.overlapped)
    m_Velocity += diveable.normal * Max(settings.AbsorbCharacterForce - Dot(diveable.normal, m_Velocity), 0.0f);
  // Runs on until End, because CheckDiveableArea also uses it to tell how long she has been in
  // here.
  m_AbsorbingTimer.Start(settings.AbsorbCharacterTime);
  m_TriggeredWater = Owner.Environment().TriggeredWater();

  m_TurnType = TurnType::None;
  m_TurnDirection = {};
  // EntryState is reached only from None, so this must come before the call that picks the first
  // sub-state.
  m_CustomState = State::None;
  UpdateAnimationState();
  Owner.CharacterContextHelper().IsInWater = true;
}

void DiveSwimCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  for (Timer* timer : {&m_BoostCooldownTimer, &m_BoostInertiaTimer, &m_BoostTimer, &m_AbsorbingTimer}) timer->Stop();
  m_TriggeredWater = nullptr;
  if (Owner.IsFlippedVertically()) Owner.SwitchSpriteVerticalOrientation();
  Owner.CharacterContextHelper().IsInWater = false;
  if (CharacterParticles* particles = Owner.Character().Particles()) particles->StopWaterDashFX();
}

void DiveSwimCharacterContext::TestTransitions() {
  // The water is remembered while she is in it, because the context that follows needs the last
  // one after she has already left it.
  if (Owner.Environment().IsInWater()) m_TriggeredWater = Owner.Environment().TriggeredWater();
  else GoWith<DiveSwimInAirCharacterContext>({.LastTriggeredWater = m_TriggeredWater});
}

// --- movement ----------------------------------------------------------------------------------------------------

void DiveSwimCharacterContext::Update() {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  // Measured once, before she moves, so that the acceleration and the pull back work from the same
  // distance.
  const ColliderDistance diveable = DistanceToDiveable();
  Accelerate(diveable);
  // Only the direction changes: a velocity of (3, 4) with the stick at (1, 0) becomes (5, 0). The
  // cooldown starts later, in EnterBoost, so NextState can still see the same request in this
  // frame.
  if (HasEnoughInputToMove() && IsBoostRequested())   // whatever speed she has goes where the stick points
    m_Velocity = Owner.Input().GetInputNormalized() * Length(m_Velocity);
  if (m_Boosts) m_Velocity *= PerFrame::Factor(settings.BoostSpeedMultiplier);
  m_Velocity = ClampLength(m_Velocity * PerFrame::Drag(settings.DragFactor), CalculateMaxSpeed());
  // Comes after the limit on speed, so the pull back to the diveable area is not cut off by it.
  m_Velocity = CheckDiveableArea(m_Velocity, diveable);
  UpdateTurnType();
  Owner.Controller().Move(m_Velocity * Utils::DeltaTime, false);
  // Has to be cleared before the sub-states run: they set it again for the next frame, and
  // clearing it afterwards would lose every boost.
  m_Boosts = false;
  Owner.SetCameraPivot(Owner.CAMERAPIVOT_05);
  UpdateAnimationState();
  // Last, because the sub-states may have turned her in this frame and the ray follows Forward.
  KeepHeadOutOfRock();
}

// Her sprite gives way, and comes back by itself.
void DiveSwimCharacterContext::KeepHeadOutOfRock() const {
  // During a transformation Forward is not where her head points, so a ray along it would find the
  // wrong rock.
  if (m_CustomState == State::Transform || m_CustomState == State::Transform_From_Heavy) return;
  const Vector2 middle(Owner.Character().Sprite()->Object().Position()), ahead(Owner.Forward());
  RaycastHit rock;
  // The sprite is set back by what is missing. Rock at 0.4 units gives 0.4 - 0.52, so it goes 0.12
  // units backwards, while the controller stays where it is.
  if (Physics::Raycast(middle, ahead, HeadReaches, Owner.Controller().State().PlatformMask, {&rock, 1}))
    Owner.LetSpriteFollowFrom(Owner.Position() + Vector3(ahead * (rock.distance - HeadReaches)));
}

void DiveSwimCharacterContext::Accelerate(const ColliderDistance& diveable) {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  const float step = (m_Boosts ? settings.BoostInputAcceleration : settings.InputAcceleration) * Utils::DeltaTime;
  // In the first part of a big turn the stick has no force and extra drag takes her old speed
  // away, so that she doesn't slide on the way she came from.
  if (m_CustomState == State::Turn && Progress() < settings.TurnStopNormalizedTime) {
    m_Velocity *= PerFrame::Drag(settings.TurnDragFactor);
  } else if (HasEnoughInputToMove()) {
    Vector2 push = Owner.Input().GetInputNormalized() * step;
    // While the water still draws her in, the part of the push that leads away from it is dropped
    // and the rest stays. With a normal of (0, -1), a push of (0.1, 0.1) becomes (0.1, 0).
    if (diveable.valid && !diveable.overlapped && !m_AbsorbingTimer.IsElapsed())
      push -= diveable.normal * Min(Dot(push, diveable.normal), 0.0f);
    m_Velocity += push;
  } else if (m_CustomState == State::Boost) {
    m_Velocity += Vector2(Owner.Forward()) * step;
  }
}

float DiveSwimCharacterContext::CalculateMaxSpeed() {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  if (m_CustomState == State::Boost) return settings.BoostMaxSpeed;
  // An elapsed timer has to be stopped before the test below, which takes a started timer to mean
  // that the limit is still easing down from BoostMaxSpeed.
  m_BoostInertiaTimer.StopIfElapsed();
  if (!m_BoostInertiaTimer.IsStarted()) return settings.MaxSpeed;
  return Utils::SmoothStep(settings.BoostMaxSpeed, settings.MaxSpeed, m_BoostInertiaTimer.GetProgressRatio());
}

bool DiveSwimCharacterContext::HasEnoughInputToMove() const {
  // Uses the raw input, since the length of the normalized one would not tell how far the stick is
  // pushed.
  return Length(Owner.Input().GetInput()) > Owner.Settings().Dive.Swim.MinInputToMove;
}

// --- the diveable part of the water holds her, unless she means to leave it --------------------------------------

ColliderDistance DiveSwimCharacterContext::DistanceToDiveable() const {
  const WaterArea* water = Owner.Environment().TriggeredWater();
  const Collider* body = Owner.Controller().Collider();
  // With no water, no diveable area, no collider, or several waters at once there is no distance,
  // and the callers then neither draw her in nor hold her.
  if (!water || !water->DiveableArea || !body || Owner.Environment().NumTriggeredWaters() != 1) return {};
  return Physics::Distance(*water->DiveableArea, *body);
}

Vector2 DiveSwimCharacterContext::CheckDiveableArea(Vector2 velocity, const ColliderDistance& diveable) const {
  if (m_CustomState == State::Boost || !diveable.valid || diveable.overlapped) return velocity;
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  const Vector2 back = diveable.normal;
  // Along the way back to the area: negative means that she is leaving it, positive that she is
  // returning.
  const float speed = Dot(velocity, back), outside = diveable.separation;
  // Up to a speed that was tuned by the frame, and no faster at fewer of them, or she would never come ashore.
  const float pull = Min(outside * settings.StayInWaterForceMultiplier, settings.StayInWaterMaxForce) /
                     PerFrame::FramesPerSecond;
  // At most one tuned frame's worth is added at a time, so a long frame does not pull harder than
  // a tuned one, while half a frame adds half.
  const float step = Min(PerFrame::Frames(), 1.0f) * pull;
  // The pull stops once she returns at that part of its speed. The velocity is captured by
  // reference, so a change made to it further down counts here, while speed keeps its first value.
  const auto pullBack = [&](float part) { return speed < part * pull ? velocity + back * (part * step) : velocity; };

  // The way back has to lie within about 37 degrees of straight down, as the cosine of that angle
  // is 0.8. The factor of the controller's up turns the test over together with gravity.
  const bool above = back.y * Owner.Controller().State().Up().y < -DownFromHere;
  const bool leaps = speed < -settings.ExitWaterMinVelocity && m_AbsorbingTimer.GetElapsedTime() > RunUp;
  if (above && speed < 0 && !leaps) {   // she drifts out at the top
    // The further out she is, the less of her outward speed is kept. At a quarter of
    // MaxDistanceFromDiveable, one tuned frame keeps 0.75 of it: -2 becomes -1.5, and then the
    // step is added.
    const float kept = PerFrame::Factor(1 - outside / settings.MaxDistanceFromDiveable);
    return velocity + back * (step - speed * (1 - kept));
  }

  const float push = Dot(Owner.Input().GetInputNormalized(), back);
  if (HasEnoughInputToMove() && push < 0 && push > -settings.ExitWaterMinInputValue) {   // hardly wants to
    // Too far out, the outward part is removed completely. pullBack then starts from zero and adds
    // its whole step.
    if (speed < 0 && outside > settings.MaxDistanceFromDiveable) velocity -= back * speed;
    return pullBack(1);
  }
  // When the stick points away from the area, the pull is scaled by how straight it does so: a
  // push of -0.8 gives 0.8 of it. Without a push, or with one that leads back, the pull is whole.
  return pullBack(push < 0 ? -push : 1);
}

// --- turns -------------------------------------------------------------------------------------------------------

void DiveSwimCharacterContext::UpdateTurnType() {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  const Vector2 stick = Owner.Input().GetInputNormalized(), up(Owner.Up());
  // Until the new animation is showing, the progress can't be relied on to belong to it, so the
  // turn counts as just begun.
  const bool begins = !Owner.IsShowing(m_Animation) || Progress() < ReactsAfter;
  m_TurnType = TurnType::None;
  if (stick == Vector2()) return;

  Vector2 ahead(Owner.Forward());
  // A turn that has barely begun ignores a stick thrown nearly the opposite way, or she would
  // start one turn after another without finishing any.
  if (m_CustomState == State::Turn && begins && Angle(m_TurnDirection, stick) > settings.MinAngleTo180Turn) return;
  if (m_CustomState == State::Transform) {
    if (begins) return;
    // While she transforms, Forward lies across her way, so her velocity stands for the direction
    // she is heading in.
    ahead = Owner.Controller().Velocity();
  } else if (m_CustomState == State::Transform_From_Heavy && m_Animation == Animation::Girl_Heavy_Swim_Tr_Dive) {
    ahead = up * Owner.GetSignedGravity(-1);
  }

  const float angle = Angle(ahead, stick);
  const bool upwards = Dot(stick, up) > 0;
  // Also stores the direction that EnterTurn will look in. If the limits were 100 and 150 degrees,
  // a stick at 120 would give one of the 135 turns, by whether it points up or down, and one at
  // 160 the 180 turn.
  if (angle > settings.MinAngleTo135Turn) {
    m_TurnDirection = stick;
    m_TurnType = angle > settings.MinAngleTo180Turn ? TurnType::Turn180
                 : Dot(stick, up) < 0               ? TurnType::TurnMinus135
                                                    : TurnType::Turn135;
    return;
  }
  // A turn that goes on ends at a larger angle than it begins at.
  const bool goesOn = m_CustomState == State::SmallTurnUpLoop || m_CustomState == State::SmallTurnUpOut ||
                      m_CustomState == State::SmallTurnDownLoop || m_CustomState == State::SmallTurnDownOut;
  // With limits of 10 and 20 degrees, 15 is enough to begin a small turn, but in its loop or its
  // way out the same 15 already counts as straight ahead. The way in is not part of goesOn.
  if (angle > settings.MinAngleToSmallTurn && !(goesOn && angle <= settings.AngleToEndSmallTurn))
    m_TurnType = upwards ? TurnType::SmallTurnUp : TurnType::SmallTurnDown;
}

bool DiveSwimCharacterContext::IsUpsideDown() const {
  const Vector2 up = Vector2(Owner.Up()) * Owner.Controller().State().Up().y;
  return Angle(Vector2(0, 1), up) >= Owner.Settings().Dive.Swim.MinAngleToFlip;
}

void DiveSwimCharacterContext::TurnLevel() {
  // Forward and Up are at right angles, so the sign of their cross product tells which level
  // direction keeps her right side up, even when she points steeply. Forward (0.6, 0.8) with Up
  // (-0.8, 0.6) gives 1, so she levels to the right.
  const float side = Sign(Cross(Vector2(Owner.Forward()), Vector2(Owner.Up()))) * Owner.Controller().State().Up().y;
  Owner.TurnForwardTowards({side, 0}, LevelsBy, KeepSpriteRotation);
}

// --- sub-states --------------------------------------------------------------------------------------------------

void DiveSwimCharacterContext::UpdateAnimationState() {
  // First, because it may end a turn, change the animation or judge the turn type anew, and
  // NextState decides by all of these.
  ContinueState();
  const State next = NextState();
  if (next != State::None) SwitchToState(next);
}

void DiveSwimCharacterContext::ContinueState() {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  switch (m_CustomState) {
    case State::Transform:
    case State::Transform_From_Heavy: return ContinueTransform();
    case State::Turn: return ContinueTurn();
    case State::Idle:
      // Upside down, levelling would swing her right round to the other side. The flip, which the
      // timer below leads to, rights her instead.
      if (!IsUpsideDown()) TurnLevel();
      [[fallthrough]];
    case State::Swim: return WaitToFlip(IsUpsideDown(), settings.TimerRangeToFlip);
    case State::Boost:
      // The push ends with the timer, but the sub-state lasts until its animation ends, and
      // CalculateMaxSpeed allows the speed of a boost until then.
      if (m_BoostTimer.IsElapsed()) m_BoostInertiaTimer.Start(settings.BoostInertiaDuration);
      else m_Boosts = true;
      return;
    default: return;
  }
}

void DiveSwimCharacterContext::ContinueTransform() {
  if (m_Animation == Animation::Girl_Heavy_Swim_Tr_Dive) {   // first she is no stone any more, then she dives
    if (!Finished()) return;
    Owner.FlipCameraPivot();
    Owner.SetSpriteRotationMode(KeepSpriteRotation, {0, Owner.GetSignedGravity(1)});
    if (Owner.Input().GetInputNormalized() == Vector2()) m_Velocity.y = 0;
    // It was judged against the heading of the first animation. NextState runs right after this
    // and would otherwise begin a turn by it.
    m_TurnType = TurnType::None;
    return PlayAnimation(Animation::Girl_Dive_Transform);
  }
  if (Finished()) {
    // LookAhead changes Forward, and the turn type was found earlier in this frame, so it has to
    // be judged again.
    LookAhead();
    return UpdateTurnType();
  }
  if (WantsToBigTurn()) return LookAhead();
  // The sprite is drawn a quarter turn away from her way here, so the target is turned by the same
  // quarter to bring her head, not Forward, towards the stick.
  TurnTowardsStick(Owner.GetSignedGravity(Owner.IsLookingLeft() ? -90.0f : 90.0f), Owner.Controller().Velocity(),
                   Owner.Settings().Dive.Swim.InterpolatedTurnSpriteRotation);
}

void DiveSwimCharacterContext::ContinueTurn() {
  const bool boosts = IsBoostRequested() && ReactsInTurn();
  if (boosts || Finished() || WantsToBigTurn()) {
    // Must come before UpdateTurnType: it clears the old direction and settles Forward, and a new
    // big turn is then judged from there and stores its own direction. A boost needs no turn type,
    // because NextStateOfTurn tests it first.
    EndTurn();
    if (!boosts) UpdateTurnType();
  } else if (ReactsInTurn()) {
    TurnTowardsStick(0, Vector2(Owner.Forward()), Owner.Settings().Dive.Swim.InterpolatedTurnSpriteRotation);
  }
}

bool DiveSwimCharacterContext::ReactsInTurn() const { return Progress() > ReactsAfter; }

DiveSwimCharacterContext::State DiveSwimCharacterContext::NextState() const {
  // None of these changes anything, so they are read once for all cases. Within a case the order
  // of the tests is the priority, and it differs: resting, a big turn beats a boost, while in Swim
  // the boost wins.
  const bool boost = IsBoostRequested(), bigTurn = WantsToBigTurn(), ahead = WantsToTurn(TurnType::None);
  const bool idle = WantsToGoToIdle(), finished = Finished();

  switch (m_CustomState) {
    case State::None: return EntryState();
    case State::WaitForEntryBoostEnd: return boost ? State::Boost : finished ? State::Idle_Tr_Swim : State::None;
    case State::Transform:
    case State::Transform_From_Heavy: return NextStateOfTransform();
    case State::Idle:
      if (bigTurn) return State::Turn;
      if (boost) return State::Boost;
      return !idle ? State::Idle_Tr_Swim : WantsToFlip() ? State::Flip : State::None;
    case State::Idle_Tr_Swim:
      if (boost) return State::Boost;
      if (ahead) return !finished ? State::None : idle ? State::Swim_Tr_Idle : State::Swim;
      if (bigTurn) return State::Turn;
      return Frame() <= SteersAfterFrame ? State::None : SmallTurn(State::None);
    case State::Swim: {
      if (boost) return State::Boost;
      if (bigTurn) return State::Turn;
      if (!ahead) return SmallTurn(State::None);
      if (!idle) return WantsToFlip() ? State::Flip : State::None;
      // Between frames 2 and 10 of the stroke she does not go over to resting; from frame 11 she
      // may.
      const bool stretched = Frame() >= 2 && Frame() <= 10;
      return stretched ? State::None : State::Swim_Tr_Idle;
    }
    case State::Swim_Tr_Idle:
      if (bigTurn) return State::Turn;
      if (boost) return State::Boost;
      if (!ahead) return SmallTurn(State::None);
      return !idle ? State::Idle_Tr_Swim : finished ? State::Idle : State::None;
    case State::Boost: return finished ? State::Idle_Tr_Swim : boost ? State::Boost : bigTurn ? State::Turn : State::None;
    case State::Turn: return NextStateOfTurn();
    case State::SmallTurnUpIn:
      if (finished) return State::SmallTurnUpLoop;
      return bigTurn ? State::Turn : boost ? State::Boost : ahead ? State::SmallTurnUpOut : State::None;
    case State::SmallTurnUpLoop:
      return ahead ? State::SmallTurnUpOut : bigTurn ? State::Turn : boost ? State::Boost : State::None;
    case State::SmallTurnUpOut:
      if (finished) return WantsToTurn(TurnType::SmallTurnDown) ? State::SmallTurnDownIn : Settle();
      if (bigTurn || boost) return bigTurn ? State::Turn : State::Boost;
      // Taken back before its end, the way out becomes a way in again, and TrySynchAnimations
      // finds the frame to go on from.
      return WantsToTurn(TurnType::SmallTurnUp) ? State::SmallTurnUpIn : State::None;
    case State::SmallTurnDownIn:   // no boost here...
      if (finished) return State::SmallTurnDownLoop;
      return bigTurn ? State::Turn : ahead ? State::SmallTurnDownOut : State::None;
    case State::SmallTurnDownLoop:   // ...and no big turn here
      return ahead ? State::SmallTurnDownOut : boost ? State::Boost : State::None;
    case State::SmallTurnDownOut:
      if (finished) return WantsToTurn(TurnType::SmallTurnUp) ? State::SmallTurnUpIn : Settle();
      if (bigTurn || boost) return bigTurn ? State::Turn : State::Boost;
      return WantsToTurn(TurnType::SmallTurnDown) ? State::SmallTurnDownIn : State::None;
    case State::Flip: return bigTurn ? State::Turn : boost ? State::Boost : finished ? Settle() : State::None;
  }
  return State::None;
}

DiveSwimCharacterContext::State DiveSwimCharacterContext::EntryState() const {
  if (CameFrom(CharacterStates::AgilityGround)) return State::Idle;   // a saved game
  // The boost from before is still playing, so it runs out instead of being cut off by a
  // transformation.
  if (Owner.IsPlayingAnimation(Animation::Girl_Dive_Boost)) return State::WaitForEntryBoostEnd;
  return CameFrom(CharacterStates::HeavySwim) ? State::Transform_From_Heavy : State::Transform;
}

DiveSwimCharacterContext::State DiveSwimCharacterContext::NextStateOfTransform() const {
  const bool boost = IsBoostRequested();
  // The first of the two animations is replaced by ContinueTransform within the same sub-state, so
  // nothing may leave it here.
  if (m_Animation == Animation::Girl_Heavy_Swim_Tr_Dive) return State::None;
  if (!Finished()) {
    if (WantsToBigTurn()) return State::Turn;
    // Before its end only the plain transformation can be broken off by a boost; coming from the
    // heavy form, she has to finish it.
    return boost && m_CustomState == State::Transform && Progress() > BoostsAfter ? State::Boost : State::None;
  }
  if (boost) return State::Boost;
  if (WantsToBigTurn()) return State::Turn;
  if (Owner.IsFlipped(Owner.Settings().Dive.Swim.MinAngleToFlip)) return State::Flip;
  return WantsToGoToIdle() ? State::Swim : SmallTurn(Settle());
}

DiveSwimCharacterContext::State DiveSwimCharacterContext::NextStateOfTurn() const {
  if (IsBoostRequested() && ReactsInTurn()) return State::Boost;
  if (WantsToBigTurn()) return State::Turn;
  if (!Finished()) return State::None;
  return WantsToGoToIdle() ? State::Swim_Tr_Idle : SmallTurn(State::Idle_Tr_Swim);
}

DiveSwimCharacterContext::State DiveSwimCharacterContext::Settle() const {
  if (WantsToGoToIdle()) return State::Swim_Tr_Idle;
  // With a probability of 0.3, a draw of 0.2 gives the animation that leads into swimming and a
  // draw of 0.7 goes straight to the stroke.
  return Random::Shared().Value() <= Owner.Settings().Dive.Swim.ProbabilityOfIdleTrSwimAnimation ? State::Idle_Tr_Swim
                                                                                                 : State::Swim;
}

DiveSwimCharacterContext::State DiveSwimCharacterContext::SmallTurn(State otherwise) const {
  return WantsToTurn(TurnType::SmallTurnUp)     ? State::SmallTurnUpIn
         : WantsToTurn(TurnType::SmallTurnDown) ? State::SmallTurnDownIn
                                                : otherwise;
}

void DiveSwimCharacterContext::EnterState(State state) {
  const SpriteRotationSettings& swims = Owner.Settings().Dive.Swim.SpriteRotation;
  const Vector2 forward(Owner.Forward());
  switch (state) {
    case State::WaitForEntryBoostEnd:
      // This sub-state has no row in SubStates, so it returns before PlaySubState.
      KeepAnimation();
      return Owner.SetSpriteRotationMode(KeepSpriteRotation, Normalize(Owner.Controller().Velocity()));
    // Played first, because EnterTransform turns her, and ComesHeadFirst has to see the same
    // heading when the first frame is chosen as when the rotation is.
    case State::Transform: PlaySubState(); return EnterTransform();
    case State::Transform_From_Heavy: {
      const Vector2 stick = Owner.Input().GetInputNormalized();
      if (Angle(forward, stick) > Owner.Settings().Dive.Swim.MinAngleTo135Turn)
        Owner.SwitchSpriteHorizontalOrientation();
      Owner.SetSpriteRotationMode(KeepSpriteRotation);
      break;
    }
    case State::Idle:
    case State::Swim_Tr_Idle: Owner.SetSpriteRotationMode(KeepSpriteRotation, forward); break;
    case State::Idle_Tr_Swim:
    case State::Swim: Owner.SetSpriteRotationMode(swims, forward); break;
    case State::Boost: EnterBoost(); break;
    // EnterTurn picks one of three animations itself, so the table has no row for it.
    case State::Turn: return EnterTurn();
    case State::Flip:
      Owner.SetSpriteRotationMode(swims, forward);
      Owner.SwitchSpriteVerticalOrientation();
      break;
    default: Owner.SetSpriteRotationMode(swims);
  }
  PlaySubState();
}

void DiveSwimCharacterContext::ExitState(State state) {
  // Only these two sub-states keep the timer going. Stopped here, it can't elapse in another one,
  // and the next wait draws a new length.
  if (state == State::Idle || state == State::Swim) m_FlipTimer.Stop();
  if (state == State::Flip) EndFlip();
}

// She is past the transformation then.
bool DiveSwimCharacterContext::ComesHeadFirst() const {
  const bool swam = Owner.CameFromSwimState() || CameFrom(CharacterStates::DiveSwimChase);
  const Vector2 head(swam ? Owner.Forward() : Owner.Up());
  // Upright with Up (0, 1) and falling at (0, -5) gives -5, so she comes feet first. Without any
  // velocity the answer is no as well.
  return Dot(head, Owner.Controller().Velocity()) > 0;
}

// The transformation is drawn upright at its beginning and head down at its end. Who comes feet first swings into it
// from how she falls; who is past that looks across her way.
void DiveSwimCharacterContext::EnterTransform() {
  const bool headFirst = ComesHeadFirst(), flipped = Owner.IsFlipped(Owner.Settings().Dive.Swim.MinAngleToFlip);
  if (flipped && !headFirst) Owner.SwitchSpriteVerticalOrientation();
  const float quarter = Owner.GetSignedGravity(Owner.IsLookingLeft() ? -90.0f : 90.0f);
  const float up = Owner.Up().y;
  // Sinking straight down, (0, -1) turned by a quarter of 90 degrees is (1, 0): she looks right,
  // and the head-down drawing at the end points along her way.
  Owner.SetSpriteRotationMode(KeepSpriteRotation, headFirst
                                                      ? Rotate(Normalize(Owner.Controller().Velocity()), quarter)
                                                      : Vector2(Owner.Forward()));
  // The new rotation may have turned her up side down or back, and the camera pivot has to change
  // sides with it.
  if (Sign(up) != Sign(Owner.Up().y)) Owner.FlipCameraPivotVertically();
}

void DiveSwimCharacterContext::LookAhead() {
  // The transformation ends head down, so the way of her head is the opposite of Up. It is read
  // before the scale and rotation change.
  const Vector2 forward = -Vector2(Owner.Up());
  Vector3 scale = Owner.Object().LocalScale();
  const bool wasInversed = scale.y < 0;   // under water she is never upside down as a whole
  scale.y = std::fabs(scale.y);
  Owner.Object().SetLocalScale(scale);
  Owner.SetSpriteRotationMode(Owner.Settings().Dive.Swim.SpriteRotation, forward);
  if (wasInversed) Owner.SwitchSpriteHorizontalOrientation();
}

// She looks the new way at once, and the animation follows.
void DiveSwimCharacterContext::EnterTurn() {
  // UpdateTurnType stored the stick here when it found the big turn; without a direction she keeps
  // the one she has.
  const Vector2 forward = m_TurnDirection == Vector2() ? Vector2(Owner.Forward()) : m_TurnDirection;
  Owner.SwitchSpriteHorizontalOrientation();
  PlayAnimation(WantsToTurn(TurnType::Turn135)        ? Animation::Girl_Dive_135Turn
                : WantsToTurn(TurnType::TurnMinus135) ? Animation::Girl_Dive_minus135Turn
                                                      : Animation::Girl_Dive_180Turn);
  Owner.SetSpriteRotationMode(KeepSpriteRotation, forward);
  // Without a running cooldown, a boost can break off this turn as soon as ReactsInTurn allows it.
  m_BoostCooldownTimer.Stop();
}

void DiveSwimCharacterContext::EndTurn() {
  m_TurnDirection = {};
  if (Owner.IsFlippedVertically()) Owner.SwitchSpriteVerticalOrientation();
  Owner.SetSpriteRotationMode(Owner.Settings().Dive.Swim.SpriteRotation, Vector2(Owner.Forward()));
}

void DiveSwimCharacterContext::EnterBoost() {
  const DiveSwimSettings& settings = Owner.Settings().Dive.Swim;
  const Vector2 velocity = Normalize(Owner.Controller().Velocity());
  // Straight out of the transformation her velocity is the better heading. At rest it has no
  // direction, so Forward is used.
  const bool alongVelocity = CameFrom(State::Transform) && velocity != Vector2();
  Owner.SetSpriteRotationMode(settings.SpriteRotation, alongVelocity ? velocity : Vector2(Owner.Forward()));
  m_BoostCooldownTimer.Start(settings.BoostCooldown);
  m_BoostTimer.Start(settings.BoostDuration);
  m_Boosts = true;
}

DiveSwimCharacterContext::SubStateTable DiveSwimCharacterContext::SubStates() const {
  using A = Animation;
  // Turn and WaitForEntryBoostEnd are absent because EnterState handles their animations without
  // this table.
  static constexpr SubStateEntry Rows[] = {
      {State::Transform, A::Girl_Dive_Transform},
      {State::Transform_From_Heavy, A::Girl_Heavy_Swim_Tr_Dive},
      {State::Idle, A::Girl_Dive_Idle},
      {State::Idle_Tr_Swim, A::Girl_Dive_Idle_Tr_Swim},
      {State::Swim, A::Girl_Dive_Swim},
      {State::Swim_Tr_Idle, A::Girl_Dive_Swim_Tr_Idle},
      {State::Boost, A::Girl_Dive_Boost},
      {State::SmallTurnUpIn, A::Girl_Dive_SmallTurnUpIn},
      {State::SmallTurnUpLoop, A::Girl_Dive_SmallTurnUpLoop},
      {State::SmallTurnUpOut, A::Girl_Dive_SmallTurnUpOut},
      {State::SmallTurnDownIn, A::Girl_Dive_SmallTurnDownIn},
      {State::SmallTurnDownLoop, A::Girl_Dive_SmallTurnDownLoop},
      {State::SmallTurnDownOut, A::Girl_Dive_SmallTurnDownOut},
      {State::Flip, A::Girl_Dive_Flip},
  };
  return Rows;
}

DiveSwimCharacterContext::SynchTable DiveSwimCharacterContext::Synchs() const {
  using A = Animation;
  // A row names an animation and then the one before it, as in the last row, whose two
  // ContinueTransform plays one after the other.
  static constexpr Synch Rows[] = {
      {A::Girl_Dive_Swim, A::Girl_Dive_Idle_Tr_Swim, 2},
      {A::Girl_Dive_Swim, A::Girl_Dive_Transform, 5},
      {A::Girl_Dive_Swim_Tr_Idle, A::Girl_Dive_Idle_Tr_Swim, 4},
      {A::Girl_Dive_SmallTurnDownIn, A::Girl_Dive_Idle_Tr_Swim, 2},
      {A::Girl_Dive_Transform, A::Girl_Heavy_Swim_Tr_Dive, 8},
  };
  return Rows;
}

int DiveSwimCharacterContext::TrySynchAnimations(Animation next) {
  using A = Animation;
  static constexpr std::pair<A, A> Opposites[] = {{A::Girl_Dive_SmallTurnUpIn, A::Girl_Dive_SmallTurnUpOut},
                                                  {A::Girl_Dive_SmallTurnDownIn, A::Girl_Dive_SmallTurnDownOut}};
  const A current = Owner.GetCurrentAnimation();
  // Head first she is already turned over, so the transformation starts at its last frame.
  if (next == A::Girl_Dive_Transform && current != A::Girl_Heavy_Swim_Tr_Dive && ComesHeadFirst())
    return Owner.GetFrameCount(next) - 1;
  // Broken off at a progress of 0.25, with 20 frames in the turn, it starts at frame 15.
  if (m_CustomState == State::Turn && CameFrom(State::Transform))   // the less she had turned over, the less is left
    return static_cast<int>((1 - Progress()) * static_cast<float>(Owner.GetFrameCount(next)));
  for (auto [in, out] : Opposites)   // a small turn that is taken back goes on from the mirrored frame
    if ((next == in && current == out) || (next == out && current == in))
      return Max(Owner.GetFrameCount(next) - Owner.GetCurrentFrameNumber(), 0);
  return DiveContext::TrySynchAnimations(next);
}

}  // namespace Talvo
