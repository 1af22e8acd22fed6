/*
 * Moves her along a slide at a growing speed and hands her on when the slide ends or she leaves
 * the ground. Begin settles direction, slope and starting speed, either from the parameters or
 * from the ground and her velocity. Update then moves her and advances the animation, and
 * TestTransitions reads the m_JumpStarted that Update left for this frame. After a run she first
 * goes on at her entry speed, and the slope is read again once that transition is over. What Begin
 * starts in sound, particles and rotation, End stops.
 */
#include "character/contexts/agility/AgilitySlideCharacterContext.h"

#include "character/CharacterComponent.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityGroundCharacterContext.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/contexts/agility/AgilitySlideInAirCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/CharacterParticles.h"
#include "input/CustomInputManager.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;
using FX = GameplayEventHandler::FXType;

// AgilitySlideInAirCharacterContext reads many of these too, such as Speed, Acceleration and
// JumpHeight, so a new value also changes the flight off a cinematic slide.
FIELDS(AgilitySlideSettings, Gravity, Speed, TerminalVelocity, Acceleration, WalkingTimeBeforeSlide, TopSpeedPercentage,
       NoJumpTime, JumpHeight, MinJumpHeight, DistanceToCheckForSlide, ExternalVelocity, CinematicSlideMinSpeed,
       SpriteRotation, TrFromRunSpriteRotation, MaxClothSoundSpeed);

void AgilitySlideCharacterContext::Begin() {
  CharacterController2D& controller = Owner.Controller();
  controller.ActivateController(CharacterController2D::ControllerType::Slide, false);
  Owner.ResetExternalVelocity();
  m_EntrySpeed = controller.Velocity().x;

  if (!Parameters.Speed) {
    const CustomEdgeCollider* line = controller.State().LastValidCustomGroundObject;
    const Vector2 normal = controller.LastValidGroundEdgeInformartion().Normal;
    const SlideDirection direction = line ? line->SlideDir() : SlideDirection::None;
    // Without a direction set on the line she goes downhill. With up at (0, 1), a normal of (0.6,
    // 0.8) gives 0.6 * 0.8 = 0.48, so right; the opposite normal (-0.6, -0.8) gives 0.48 as well,
    // so it does not matter to which side the normal points. Flat ground gives 0 and counts as
    // right.
    m_SlideRight = direction == SlideDirection::None ? normal.x * Dot(normal, controller.State().Up()) >= 0
                                                     : direction == SlideDirection::Right;
    // Needs m_SlideRight, because the slope is turned to that side, and must come before
    // m_SlopeDirection is used below.
    ReadSlope();
    const float across = std::fabs(m_SlopeDirection.x);   // she keeps her way sideways, whatever the slope
    // Coming in at 4 on a slope whose direction is (0.8, -0.6) gives 4 / 0.8 = 5 along the slide.
    // A vertical slope has no sideways part, and the 1 avoids a division by zero.
    m_SlideSpeed = std::fabs(m_EntrySpeed) / (across > 0 ? across : 1);
  } else {
    m_SlideRight = Parameters.SlideRight;
    ReadSlope();
    m_SlideSpeed = *Parameters.Speed;
  }
  if (Owner.IsLookingLeft() == m_SlideRight) Owner.SwitchSpriteHorizontalOrientation();

  if (CameFrom(CharacterStates::HeavyInAir)) Owner.GameplayEventHandler().TriggerSoundFX(FX::Heavy_Step);
  Owner.GameplayEventHandler().TriggerSoundFX(FX::Land);
  Owner.GameplayEventHandler().TriggerSoundFX(FX::Slide);
  if (CharacterParticles* particles = Owner.Character().Particles()) particles->StartSlide();

  m_NoJumpTimer.Start(Owner.Settings().Agility.Slide.NoJumpTime);
  m_WasPauseMenuActive = false;
  // None makes UpdateAnimationState choose the first sub-state from the context she came from.
  // Slope and speed must be set by now, as the rotation and the animation rate use them.
  m_CustomState = State::None;
  UpdateAnimationState();
}

void AgilitySlideCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  Owner.SetAnimatorTimeScale(1);
  Owner.GameplayEventHandler().StopSoundFX(FX::Slide);
  if (CharacterParticles* particles = Owner.Character().Particles()) particles->StopSlide();
  m_NoJumpTimer.Stop();
}

void AgilitySlideCharacterContext::Update() {
  const AgilitySlideSettings& settings = Owner.Settings().Agility.Slide;
  CharacterController2D& controller = Owner.Controller();
  const float dt = Utils::DeltaTime;
  Vector2 velocity;

  // Set anew in each Update, so a jump lasts one frame here. A press during Tr_FromRun or before
  // the timer has run out is dropped, not kept for later.
  m_JumpStarted = m_CustomState != State::Tr_FromRun && m_NoJumpTimer.IsElapsed() &&
                  Owner.Input().IsActionJustPressed(Action::Jump);
  if (m_CustomState == State::Tr_FromRun) {
    velocity.x = m_EntrySpeed;
  } else if (m_JumpStarted) {
    Owner.CharacterContextHelper().OneFrameIsJumping = true;
    // The sideways speed is what the controller really reached, held within the top speed. One
    // frame of gravity is already taken off the jump: 18 at a step of 0.02 seconds costs 0.36.
    velocity = {Clamp(controller.Velocity().x, -settings.Speed, settings.Speed),
                Owner.GetSignedGravity(JumpSpeed(settings.JumpHeight, settings.Gravity) - settings.Gravity * dt)};
  } else {
    // The lower bound holds from the first sliding frame: with the default values a start at 2
    // becomes 5 at once, and the way from 5 to 10 takes about 1.7 seconds.
    m_SlideSpeed = Clamp(m_SlideSpeed + settings.Acceleration * dt, settings.CinematicSlideMinSpeed, settings.Speed);
    velocity.x = m_SlideRight ? m_SlideSpeed : -m_SlideSpeed;
  }
  controller.Move(velocity * dt, m_JumpStarted);

  if (CharacterAudio* audio = Owner.Character().Audio())
    audio->SetClothVelocity(Min(m_SlideSpeed, settings.MaxClothSoundSpeed));
  // The menu stopped the rumble.
  if (std::exchange(m_WasPauseMenuActive, Utils::IsPauseMenuActive) && !Utils::IsPauseMenuActive)
    Owner.GameplayEventHandler().TriggerRumbleFX(FX::Slide);
  UpdateAnimationState();
}

void AgilitySlideCharacterContext::TestTransitions() {
  if (Owner.Controller().IsGrounded()) {
    const bool comesOntoIt = m_CustomState == State::Tr_FromRun;   // with one foot before the other
    // While she still runs onto the slide, CanGoToSlide may fail without ending it. AgilityGround
    // is told of a slide run only if the loop was reached.
    if (!Owner.CanGoToSlide() && !comesOntoIt)
      GoWith<AgilityGroundCharacterContext>({.FromSlideRun = m_CustomState == State::Loop});
    return;
  }
  if (m_JumpStarted) Owner.GameplayEventHandler().TriggerFX(FX::Slide_Jump);
  // The flag is that of the last ReadSlope. Off a cinematic slide speed and direction go along, so
  // that the next slide can take them up; otherwise she gets the usual air control.
  if (m_IsCinematic)
    GoWith<AgilitySlideInAirCharacterContext>(
        {.Speed = m_SlideSpeed, .SlideRight = m_SlideRight, .AlreadyJumped = m_JumpStarted});
  else
    GoWith<AgilityInAirCharacterContext>({.AlreadyJumped = m_JumpStarted});
}

void AgilitySlideCharacterContext::ReadSlope() {
  const std::optional<EdgeInformation>& edge = Owner.Controller().GroundEdgeInformation();
  if (!edge) return;   // the last slope holds
  m_IsCinematic = edge->IsCinematicSlide();
  // A quarter turn of the normal gives the line of the slope: (0.6, 0.8) becomes (0.8, -0.6).
  // Going right it stays so, going left it is reversed to (-0.8, 0.6).
  m_SlopeDirection = {edge->Normal.y, -edge->Normal.x};
  if ((m_SlopeDirection.x < 0) == m_SlideRight) m_SlopeDirection = -m_SlopeDirection;
}

// --- sub-states --------------------------------------------------------------------------------------------------

AgilitySlideCharacterContext::SubStateTable AgilitySlideCharacterContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_FromAir, A::Girl_Agility_Land_Tr_Slide},
      {State::Tr_FromRun, A::Girl_Agility_Run_Tr_Slide},
      {State::Loop, A::Girl_Agility_Slide},
  };
  return Rows;
}

// Loop sets no rotation, so the one from Tr_FromAir stays in force through the whole slide.
void AgilitySlideCharacterContext::EnterState(State state) {
  const AgilityContextSetting& settings = Owner.Settings().Agility;
  if (state == State::Tr_FromAir) Owner.SetSpriteRotationMode(settings.Slide.SpriteRotation, m_SlopeDirection);
  if (state == State::Tr_FromRun) Owner.SetSpriteRotationMode(settings.Ground.SpriteRotation);
  if (state == State::Tr_FromRunSlopeAligned) Owner.SetSpriteRotationMode(settings.Slide.TrFromRunSpriteRotation);
  PlaySubState();
}

// Makes at most one switch per call. Both entries meet in Tr_FromAir: from a run she passes
// Tr_FromRun, at frame 6 the slope-aligned part, then Tr_FromAir and Loop.
void AgilitySlideCharacterContext::UpdateAnimationState() {
  switch (m_CustomState) {
    case State::None:
      SwitchToState(CameFrom(CharacterStates::AgilityGround) ? State::Tr_FromRun : State::Tr_FromAir);
      break;
    case State::Tr_FromAir:
      if (Finished()) SwitchToState(State::Loop);
      break;
    case State::Tr_FromRun:
      if (Frame() >= 6) SwitchToState(State::Tr_FromRunSlopeAligned);
      break;
    case State::Tr_FromRunSlopeAligned:
      if (!Finished()) break;
      // Must come before the switch, since entering Tr_FromAir rotates the sprite to
      // m_SlopeDirection, and the run has carried her on since Begin read it.
      ReadSlope();
      SwitchToState(State::Tr_FromAir);
      break;
    case State::Loop:
      break;
  }
  const AgilitySlideSettings& settings = Owner.Settings().Agility.Slide;   // the faster, the livelier
  // With the default values the full rate is reached at 10 * 0.9 = 9; a speed of 5 gives about
  // 0.67, and standing still would give 0.25.
  Owner.SetAnimatorTimeScale(
      Utils::RescaleAndClamp(m_SlideSpeed, 0, settings.Speed * settings.TopSpeedPercentage, 0.25f, 1));
}

AgilitySlideCharacterContext::SynchTable AgilitySlideCharacterContext::Synchs() const {
  static constexpr Synch Rows[] = {{Animation::Girl_Agility_Land_Tr_Slide, Animation::Girl_Agility_Run_Tr_Slide, 6}};
  return Rows;
}

}  // namespace Talvo
