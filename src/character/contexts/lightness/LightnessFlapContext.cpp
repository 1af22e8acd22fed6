/*
 * Flings the girl through the air and keeps her flying until another context takes over. Begin
 * puts her in Prepare or FlapAgain, both of which lead to Tr_Loop, and it is the entry into
 * Tr_Loop that launches her through TriggerFlap. The launch leaves its velocity in m_FlapVelocity,
 * on which SteerAndFall builds the sideways motion of later frames. Movement happens inside
 * UpdateAnimationState, so the sub-state also decides whether gravity and the stick act on her.
 */
#include "character/contexts/lightness/LightnessFlapContext.h"

#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/contexts/lightness/LightnessGlideContext.h"
#include "character/controller/CharacterController2D.h"
#include "core/time/PerFrame.h"
#include "creatures/fish/FishesController.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

FIELDS(LightnessFlapSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, FlagAgainDrag, FlapAgainPrepareTimeScale, TimeToFlapAgain,
       VerticalVelocityToSwitchToGlide, VerticalVelocityToPlayFlipAnimation, HorizontalMinInputToMove,
       PrepareSpriteRotation, FlapSpriteRotation);

namespace {
// The least time without gravity after a launch. Tr_Loop applies none however long it plays, so
// this matters only when she leaves that state sooner.
constexpr float NoGravitySeconds = 0.15f;
constexpr float SpeedWithoutArea = 15;
constexpr int RumbleLevel = 7;
constexpr float RumbleSeconds = 0.25f;
}  // namespace

void LightnessFlapContext::Begin() {
  const LightnessFlapSettings& settings = Owner.Settings().Lightness.Flap;
  Owner.ResetExternalVelocity();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.InstantResetSpriteRotation();
  Owner.SetSpriteRotationMode(settings.PrepareSpriteRotation);
  m_CurrentHorizontalSpeed = 0;
  // Leaving the last flap may have sent the only area home.
  m_FlapComponent = Owner.Environment().AvailableLightnessFlap();
  if (m_FlapComponent) m_FlapComponent->Prepare();
  Owner.CenterChangeGravityCollider(true);
  // UpdateAnimationState takes None as the sign to pick the first sub-state, so the reset has to
  // stand before the call.
  m_CustomState = State::None;
  UpdateAnimationState();
  m_InterruptFlapTimer.Start(settings.TimeToFlapAgain);
}

void LightnessFlapContext::End(CharacterStates) {
  FishesController* fishes = Owner.Character().Fishes();
  if (fishes) fishes->ResetFishes();
  Owner.CenterChangeGravityCollider(false);
  Owner.DisableSpriteRotationMode();
}

void LightnessFlapContext::Update() {
  Owner.SetCameraPivot(m_CustomState == State::Tr_Loop
                           ? Lerp(Owner.HORCAMERAPIVOT_015, Owner.CAMERAPIVOT_05, Progress())
                           : Owner.CAMERAPIVOT_05);
  UpdateAnimationState();
}

void LightnessFlapContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  const LightnessFlapSettings& settings = Owner.Settings().Lightness.Flap;
  const bool lightness = input.IsActionJustPressed(Action::Lightness);
  const bool turnsOver = m_CustomState == State::Change_Gravity;

  auto turnedOver = [&] {
    return turnsOver && Finished() &&
           GoWith<AgilityInAirCharacterContext>({.AlreadyJumped = true, .FromGlide = true, .FromChangeGravity = true});
  };
  auto glide = [&] {
    // A stopped timer counts as over here, so hitting a ceiling or the ground, where SteerAndFall
    // stops it, lifts the wait. While it runs it also covers Prepare, where she hangs without
    // speed and would pass the test of rising below.
    if (m_InterruptFlapTimer.IsStarted() && !m_InterruptFlapTimer.IsElapsed()) return false;
    // Speed away from her own ground, whichever way gravity points: with Up at -1 and a velocity
    // of -6 she rises at 6, above the default limit of 4, and does not yet glide by herself.
    const float rising = Owner.Controller().Velocity().y * Owner.Controller().State().Up().y;
    const bool ready = lightness ? !turnsOver || Progress() > Owner.Settings().ChangeGravity.AnimationTimeToAllowJump
                                 : !turnsOver && m_CustomState != State::Loop_Roll &&
                                       rising <= settings.VerticalVelocityToSwitchToGlide;
    return ready && GoWith<LightnessGlideContext>({.DoubleJumpRequested = lightness});
  };
  // The tests run from left to right and stop at the first that succeeds, so their order is their
  // priority: a press of Lightness inside a flap area tries another flap before a glide.
  turnedOver() || (m_CustomState != State::Prepare && Owner.TryTransitionToAgilitySlide()) ||
      Owner.TryTransitionToSwim() || Owner.TryTransitionToAgilityGround() ||
      (input.IsActionPressed(Action::Heavy) && GoTo(CharacterStates::HeavyInAir)) ||
      (lightness && Owner.Environment().IsInLightnessFlap() && m_InterruptFlapTimer.IsElapsed() &&
       GoTo(CharacterStates::LightnessFlap)) ||
      glide();
}

// --- the flap ----------------------------------------------------------------------------------------------------

Vector2 LightnessFlapContext::ChooseDirection() const {
  // The area sets the direction and the stick can only bend it, by up to the angle that the area
  // allows at her position. Without an area the stick decides alone, and a stick at rest means
  // straight up from her ground.
  const Vector2 stick = Owner.Input().GetInputNormalized();
  if (!m_FlapComponent) return stick == Vector2() ? Owner.Controller().State().Up() : stick;
  const Vector2 direction = m_FlapComponent->GetDirection(Owner.Position());
  return stick == Vector2() ? direction
                            : Normalize(RotateTowards(direction, stick, m_FlapComponent->GetMaxAngle(Owner.Position())));
}

void LightnessFlapContext::TriggerFlap() {
  const Vector2 direction = ChooseDirection();
  if (Angle(direction, Vector2(Owner.Forward())) > 90) Owner.SwitchSpriteHorizontalOrientation();
  Owner.SetSpriteRotationMode(Owner.Settings().Lightness.Flap.FlapSpriteRotation, direction);
  const float speed = m_FlapComponent ? m_FlapComponent->Speed() : SpeedWithoutArea;
  Owner.Controller().Move(direction * speed * Utils::DeltaTime, true);
  // Read back after the move, not copied from the request, so it holds the velocity that the
  // controller reports.
  m_FlapVelocity = Owner.Controller().Velocity();
  Owner.Input().StartRumble(RumbleLevel, RumbleSeconds, RumblePriority::Medium);
}

void LightnessFlapContext::SteerAndFall() {
  const LightnessFlapSettings& settings = Owner.Settings().Lightness.Flap;
  CharacterController2D& controller = Owner.Controller();
  const auto& touches = controller.State().CollisionState;
  // A wall ends the sideways part of the launch until the next one; otherwise it would go on
  // pressing her against the wall and carry her off once she is past its edge.
  if (touches.Left || touches.Right) m_FlapVelocity.x = 0;
  if (touches.Above || touches.Below) {
    m_FlapVelocity.y = 0;
    m_InterruptFlapTimer.Stop();
  }
  const Vector2 velocity = controller.Velocity();
  if (!m_NoGravityTime.IsElapsed()) return controller.Move(velocity * Utils::DeltaTime, false);

  const float limit = settings.TerminalVelocity;
  m_CurrentHorizontalSpeed = Steer(m_CurrentHorizontalSpeed, Owner.HorizontalPush(settings.HorizontalMinInputToMove),
                                   {settings.HorizontalAcceleration, settings.OppositeInputHorizontalAcceleration,
                                    settings.NoInputHorizontalAcceleration});
  const float fall = velocity.y - Owner.GetSignedGravity(settings.Gravity) * Utils::DeltaTime;
  // Sideways speed is built anew from the launch and the steered part, say 10 + 3.2 * 1 = 13.2;
  // starting from velocity.x would add the steering again each frame. The fall does start from the
  // current speed, since gravity has to add up: 18 / 60 = 0.3 in a frame of a sixtieth of a
  // second.
  controller.Move(Vector2(Clamp(m_FlapVelocity.x + settings.Speed * m_CurrentHorizontalSpeed, -limit, limit),
                          Clamp(fall, -limit, limit)) *
                      Utils::DeltaTime,
                  false);
}

void LightnessFlapContext::TryToFlip() {   // she hangs upside down
  if (-Owner.Up().y > Owner.Settings().Lightness.Flap.VerticalVelocityToPlayFlipAnimation)
    SwitchToState(State::FlipTurn);
}

// --- sub-states --------------------------------------------------------------------------------------------------

void LightnessFlapContext::UpdateAnimationState() {
  const LightnessFlapSettings& settings = Owner.Settings().Lightness.Flap;
  CharacterController2D& controller = Owner.Controller();
  // Comes before the sub-states so that a change of gravity can break into whichever is playing.
  // Nothing below leads out of Change_Gravity; she leaves it through TestTransitions.
  if (Owner.NeedsToChangeGravity()) return SwitchToState(State::Change_Gravity);
  switch (m_CustomState) {
    case State::None:
      SwitchToState(CameFrom(CharacterStates::LightnessFlap) ? State::FlapAgain : State::Prepare);
      // Counted after the switch, because EnterState asks IsFirstFlap as she enters Prepare and
      // must still see the count without this flap.
      return Owner.CharacterContextHelper().IncreaseFlap();
    case State::Prepare:   // hangs still
      controller.Move({}, false);
      if (Finished()) SwitchToState(State::Tr_Loop);
      return;
    case State::FlapAgain: {
      if (Finished()) return SwitchToState(State::Tr_Loop);
      Vector2 velocity = controller.Velocity();
      velocity.y -= Owner.GetSignedGravity(settings.Gravity) * Utils::DeltaTime;
      return controller.Move(velocity * PerFrame::Factor(settings.FlagAgainDrag) * Utils::DeltaTime, false);
    }
    case State::Tr_Loop:
      if (Owner.WillAnimationFinish())
        SwitchToState(Random::Shared().Value() < 0.5f ? State::Loop_Roll : State::Loop_Variation);
      controller.Move(controller.Velocity() * Utils::DeltaTime, false);
      return TryToFlip();
    case State::FlipTurn:
      SteerAndFall();
      if (Finished()) SwitchToState(State::Loop);
      return;
    case State::Change_Gravity: return SteerAndFall();
    case State::Loop_Variation:
    case State::Loop_Roll:
      if (Finished()) SwitchToState(State::Loop);
      break;
    case State::Loop: break;
  }
  SteerAndFall();
  TryToFlip();
}

void LightnessFlapContext::EnterState(State state) {
  const LightnessFlapSettings& settings = Owner.Settings().Lightness.Flap;
  if (state == State::Change_Gravity) Owner.InstantResetSpriteRotation();
  if (state == State::Change_Gravity || state == State::Prepare)
    Owner.SetSpriteRotationMode(settings.PrepareSpriteRotation);
  const bool again = state == State::Prepare && !Owner.CharacterContextHelper().IsFirstFlap();
  PlaySubState(again ? settings.FlapAgainPrepareTimeScale : 1);
  if (state == State::Prepare) Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_F_SPEC_CLOTH_FLY_PREPARE);
  if (state == State::FlipTurn) {   // she rolls over, and flies on the same way
    Owner.SwitchSpriteHorizontalOrientation();
    Owner.TurnSpriteOver();
  }
  if (state != State::Tr_Loop) return;
  // TriggerFlap must run before Flap, which is handed the velocity it stored. Steering restarts at
  // 0 so that nothing from before the launch is added to it.
  m_NoGravityTime.Start(NoGravitySeconds);
  TriggerFlap();
  m_CurrentHorizontalSpeed = 0;
  if (m_FlapComponent) m_FlapComponent->Flap(Vector3(m_FlapVelocity));
  Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_SFX_G_BUTTERFLIES_FLAP);
}

// Each state but None needs its row, as EnterState calls PlaySubState for whichever state she
// enters.
LightnessFlapContext::SubStateTable LightnessFlapContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Prepare, A::Girl_Lightness_Flap_Prepare},
      {State::Tr_Loop, A::Girl_Lightness_Flap_Tr_Loop},
      {State::Loop, A::Girl_Lightness_Flap_Loop},
      {State::Loop_Variation, A::Girl_Lightness_Flap_Loop_Variation},
      {State::FlapAgain, A::Girl_Lightness_Flap_Tr_Flap},
      {State::FlipTurn, A::Girl_Lightness_Flap_Loop_FlipTurn},
      {State::Loop_Roll, A::Girl_Lightness_Flap_LoopRoll},
      {State::Change_Gravity, A::Girl_Lightness_Flap_Change_Gravity},
  };
  return Rows;
}

}  // namespace Talvo
