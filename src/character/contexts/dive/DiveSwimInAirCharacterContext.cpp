/*
 * Carries the girl from a leap out of the water until she falls, lands, takes another power or
 * drops back in. Begin splits her velocity in two: the horizontal part becomes a share of the top
 * speed, which Update steers, and the vertical part becomes the external velocity, on which
 * gravity works. A boost's pose may play out first; then Tr_InAir turns her from the dive to the
 * fall, and its frame decides which transitions are open. Gravity may be inverted, so heights and
 * speeds are measured along her own up.
 */
#include "character/contexts/dive/DiveSwimInAirCharacterContext.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/contexts/lightness/LightnessGlideContext.h"
#include "character/controller/CharacterController2D.h"
#include "creatures/fish/FishesController.h"
#include "input/CustomInputManager.h"

namespace Talvo {

FIELDS(DiveInAirSettings, Gravity, NoJumpPressedGravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, MinWaterExitSpeed, ReenterLastWaterTime, ExternalVelocity,
       HorizontalMinInputToMove, SpriteRotation, TrToAirSpriteRotation);

using Action = CustomInputManager::InputAction;

namespace {
// A direction of length 1 with 0.7 upwards climbs at about 44 degrees.
constexpr float Steep = 0.7f;             // part of her speed that goes up as she leaps
constexpr float SlowRise = 1;             // units per second, at which the boost's pose ends
constexpr float SlowExit = 2;             // likewise; slower she climbs ashore, and gets up from how she lies
constexpr int FallPoseFrame = 5;          // of the way from the dive to the fall
constexpr int UprightFrame = 7;
}  // namespace

void DiveSwimInAirCharacterContext::Begin() {
  const DiveInAirSettings& settings = Owner.Settings().Dive.InAir;
  // Velocity and position are both read before the ground controller takes over, as the switch of
  // shape may move her.
  const Vector2 velocity = Owner.Controller().Velocity();
  m_LastTriggeredWater = Parameters.LastTriggeredWater;
  m_EnterLastTriggeredWaterTimer.Start(settings.ReenterLastWaterTime);
  const Vector3 place = Owner.Position();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, true);
  Owner.LetSpriteFollowFrom(place);   // the new shape may not fit between the rocks there

  const CharacterControllerState& state = Owner.Controller().State();
  // Rise is positive away from her ground under either gravity: with up at -1, a velocity of -6 is
  // a rise of 6.
  const float up = state.Up().y, rise = up * velocity.y;
  m_GravityInversed = state.Inversed();
  m_ChangeGravityTimer.Stop();
  m_IsGoingDown = rise < 0;
  // Kept as a share of Speed, which Update multiplies back: 6 at a Speed of 8 is 0.75. A Speed of
  // zero would divide by zero.
  m_CurrentHorizontalSpeed = settings.Speed == 0 ? 0 : velocity.x / settings.Speed;
  // Only a steep leap is lifted to the minimum exit speed. A velocity of (3, 4) has 0.8 of its
  // length upwards and qualifies; (4, 3) has 0.6 and keeps its rise of 3. The outer factor turns
  // the result back into world direction.
  Owner.ExternalVelocity = {0, up * (up * Normalize(velocity).y > Steep ? Max(rise, settings.MinWaterExitSpeed) : rise)};

  FishesController* fishes = Owner.Character().Fishes();
  if (fishes) fishes->TransformToButterflies();
  m_CustomState = State::None;
  UpdateAnimationState();
}

void DiveSwimInAirCharacterContext::End(CharacterStates next) {
  FishesController* fishes = Owner.Character().Fishes();
  // The butterflies made in Begin stay with her into these two contexts; any other successor, the
  // water included, resets them.
  const bool keepsFishes = next == CharacterStates::AgilityInAir || next == CharacterStates::LightnessFlap;
  if (!keepsFishes && fishes) fishes->ResetFishes();
  if (Owner.IsFlippedVertically()) Owner.SwitchSpriteVerticalOrientation();
  Owner.InstantResetSpriteRotation();
  Owner.DisableSpriteRotationMode();
}

void DiveSwimInAirCharacterContext::Update() {
  const DiveInAirSettings& settings = Owner.Settings().Dive.InAir;
  // TestTransitions asks whether this timer is started, not how much is left, so it has to be
  // stopped here once it has run out.
  m_EnterLastTriggeredWaterTimer.StopIfElapsed();
  m_CurrentHorizontalSpeed = Steer(m_CurrentHorizontalSpeed, Owner.HorizontalPush(settings.HorizontalMinInputToMove),
                                   {settings.HorizontalAcceleration, settings.OppositeInputHorizontalAcceleration,
                                    settings.NoInputHorizontalAcceleration});
  // Read in each update, so letting go of jump in mid-flight changes the gravity at once.
  const bool held = Owner.Input().IsActionPressed(Action::Jump);
  MoveThroughAir(Owner, m_CurrentHorizontalSpeed * settings.Speed,
                 held ? settings.Gravity : settings.NoJumpPressedGravity, settings.ExternalVelocity,
                 settings.TerminalVelocity);
  UpdateCameraPivot();
  UpdateAnimationState();
}

void DiveSwimInAirCharacterContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  const bool lightness = input.IsActionJustPressed(Action::Lightness);
  // Frames 5 and 6 lie between the two: a glide no longer starts from the dive, yet she is not
  // upright enough to go to the ground context.
  const bool stillDives = m_CustomState != State::Tr_InAir || Frame() < FallPoseFrame;
  const bool upright = m_CustomState == State::Tr_InAir && Frame() >= UprightFrame;   // else she gets up first

  auto fall = [&] {
    if (m_CustomState != State::Tr_InAir || !Finished()) return false;
    // Mirroring both ways looks the same as half a turn, so she keeps facing as she did while the
    // vertical mirroring is gone before the next context begins.
    if (Owner.IsFlippedVertically()) {
      Owner.SwitchSpriteVerticalOrientation();
      Owner.SwitchSpriteHorizontalOrientation();
    }
    return GoWith<AgilityInAirCharacterContext>({.AlreadyJumped = true, .FromGlide = true});
  };
  auto fallBack = [&] {
    const EnvironmentInteraction& environment = Owner.Environment();
    // Other water takes her back at once, but the water she just left only after
    // ReenterLastWaterTime. Otherwise a leap that still touches it could end as it begins.
    return environment.IsInWater() && !Owner.IsGrounded() &&
           (environment.TriggeredWater() != m_LastTriggeredWater || !m_EnterLastTriggeredWaterTimer.IsStarted()) &&
           GoTo(CharacterStates::DiveSwim);
  };
  // The first transition that succeeds stops the chain, so the order is the priority. One press of
  // lightness tries the flap before the glide, which would otherwise take the press inside a flap
  // area too.
  Owner.TryTransitionToAgilitySlide() || fall() || Owner.TryTransitionToSingGround() ||
      (upright && Owner.TryTransitionToAgilityGround()) || fallBack() ||
      (input.IsActionPressed(Action::Heavy) && CanUsePowers() && GoTo(CharacterStates::HeavyInAir)) ||
      (lightness && Owner.Environment().IsInLightnessFlap() && GoTo(CharacterStates::LightnessFlap)) ||
      (lightness && CanUsePowers() && GoWith<LightnessGlideContext>({.DiveTrGlide = stillDives}));
}

// The middle of her while she dives, her feet once she falls.
void DiveSwimInAirCharacterContext::UpdateCameraPivot() {
  // The pivot stays put for the first half of the animation and moves in the second: progress 0.5
  // gives 0, 0.75 gives 0.5 and 1 gives 1.
  const float fallen = m_CustomState == State::Tr_InAir ? Progress() * 2 - 1 : 0;
  Owner.SetCameraPivot(Lerp(Owner.CAMERAPIVOT_05, Owner.VERCAMERAPIVOT_015, Clamp01(fallen)));
}

// --- sub-states --------------------------------------------------------------------------------------------------

void DiveSwimInAirCharacterContext::UpdateAnimationState() {
  switch (m_CustomState) {
    case State::None:
      SwitchToState(Owner.IsPlayingAnimation(Animation::Girl_Dive_Boost) ? State::WaitEndBoostAnimation
                                                                         : State::Tr_InAir);
      break;
    case State::WaitEndBoostAnimation: {
      const float rise = Owner.Controller().Velocity().y * Owner.Controller().State().Up().y;
      // Slowing down ends the pose only if she left the water rising. One who came out going down
      // is below SlowRise from the start and would lose the pose at once, so she waits for its
      // end.
      if (Finished() || (rise < SlowRise && !m_IsGoingDown)) SwitchToState(State::Tr_InAir);
      break;
    }
    case State::Tr_InAir: UpdateFall(); break;
  }
}

void DiveSwimInAirCharacterContext::EnterState(State state) {
  const Vector2 velocity = Owner.Controller().Velocity(), way = Normalize(velocity);
  if (state == State::WaitEndBoostAnimation) {
    KeepAnimation();
    // Returns before PlaySubState, since the boost's animation is to go on.
    return Owner.SetSpriteRotationMode(Owner.Settings().Dive.Swim.SpriteRotation, way);
  }

  const SpriteRotationSettings& turns = Owner.Settings().Dive.InAir.TrToAirSpriteRotation;
  Owner.SetSpriteRotationMode(turns, Length(velocity) < SlowExit ? Vector2(Owner.Forward()) : way);
  // Upside down, she is pointed the opposite way and mirrored, which replaces the rotation set
  // just above.
  if (Owner.IsFlipped(Owner.Settings().Dive.Swim.MinAngleToFlip)) {
    Owner.SetSpriteRotationMode(turns, -Vector2(Owner.Forward()));
    Owner.SwitchSpriteHorizontalOrientation();
  }
  // Straight from the dive, Begin has only just stored the current gravity, so the check would see
  // no change and inverted gravity is handled here. After the boost's pose, gravity may have
  // turned since, which the check notices.
  if (!CameFrom(State::WaitEndBoostAnimation) && Owner.Controller().State().Inversed())
    Owner.SwitchSpriteHorizontalOrientation();
  else CheckForGravityChange();
  PlaySubState();
}

void DiveSwimInAirCharacterContext::UpdateFall() {
  // Comes first because it may mirror her, and the level direction below depends on the side she
  // looks to.
  CheckForGravityChange();
  const SpriteRotationSettings& turns = Owner.Settings().Dive.InAir.TrToAirSpriteRotation;
  Owner.TurnForwardTowards({Owner.IsLookingLeft() ? -1.0f : 1.0f, 0}, turns.DefaultAngularSpeed, turns);
}

// Acts once for each change: the stored flag follows the controller, so further calls return early
// until gravity turns again.
void DiveSwimInAirCharacterContext::CheckForGravityChange() {
  if (Owner.Controller().State().Inversed() == m_GravityInversed) return;
  m_GravityInversed = !m_GravityInversed;
  m_ChangeGravityTimer.Start(Owner.Settings().ChangeGravity.DiveTimeToAllowJump);
  Owner.SwitchSpriteHorizontalOrientation();
}

DiveSwimInAirCharacterContext::SubStateTable DiveSwimInAirCharacterContext::SubStates() const {
  // WaitEndBoostAnimation has no row, as it keeps the animation she arrives with.
  static constexpr SubStateEntry Rows[] = {{State::Tr_InAir, Animation::Girl_Dive_Swim_Tr_Fall}};
  return Rows;
}

}  // namespace Talvo
