/*
 * Carries the girl through a slow glide, driven by two speeds: m_CurrentHorizontalSpeed, which the
 * stick steers, and Owner.ExternalVelocity, which takes gravity, jumps and the vertical speed she
 * brought along. Begin splits her velocity between them, and ChooseEntryState then picks the
 * opening sub-state and whether she jumps. Update steers, brings the external part up to date,
 * moves her by the sum and last lets the sub-states react. UpdateSteering also sets
 * m_DesiredGlideDirection, by which they decide on a turn.
 */
#include "character/contexts/lightness/LightnessGlideContext.h"

#include "audio/SoundIds.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/time/PerFrame.h"
#include "input/CustomInputManager.h"
#include "world/wind/WindArea.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;

FIELDS(LightnessGlideSettings, Gravity, Speed, HorizontalAcceleration, NoInputHorizontalAcceleration,
       OppositeInputHorizontalAcceleration, TerminalVelocity, SpeedTowardsTerminalVelocity, WindGravity,
       WindNoInputHorizontalAcceleration, JumpHeight, MinJumpHeightPercentage, AllowedDoubleJumps,
       ProbabilityOfLoopVariation, HorizontalMinInputToMove, ExternalVelocity, SpriteRotation);

namespace {
constexpr float WindEpsilon = 0.05f;               // units per second; less does not turn her
constexpr float KeptAfterFlap = 0.25f, KeptAfterFlapWithJump = 0.5f;   // parts of her vertical speed
constexpr float StraightenSpeed = 0.1f;            // radians per second, out of a flap
constexpr int FirstVariationFrame = 12, TurnedFrame = 6;
}  // namespace

void LightnessGlideContext::Begin() {
  const LightnessGlideSettings& settings = Owner.Settings().Lightness.Glide;
  const Vector2 velocity = Owner.Controller().Velocity();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(settings.SpriteRotation);

  // Update moves her by this times Speed plus the external part, so the division keeps her
  // sideways speed unbroken: 4.2 with 1 of it external gives 3.2 / 3.2 = 1. The test keeps a Speed
  // of 0 out of the division.
  m_CurrentHorizontalSpeed = settings.Speed == 0 ? 0 : (velocity.x - Owner.ExternalVelocity.x) / settings.Speed;
  Owner.ExternalVelocity.y = velocity.y;
  m_DesiredGlideDirection = 0;
  m_CustomState = State::None;
  UpdateAnimationState();
  Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_F_SPEC_CLOTH_FLY_DOUBLE_JUMP);
  Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_F_SPEC_CLOTH_FLY_GLIDE);
}

void LightnessGlideContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  Owner.LaunchAudioEvent(SoundIds::EVENTS::STOP_F_SPEC_CLOTH_FLY_GLIDE);
}

void LightnessGlideContext::TriggerJump() {
  const LightnessGlideSettings& settings = Owner.Settings().Lightness.Glide;
  const float up = Owner.Controller().State().Up().y;
  Vector2& external = Owner.ExternalVelocity;
  // Sets a least speed instead of adding one: a fall is cancelled in full, and a faster climb is
  // kept. Taking a JumpSpeed of 3.5, with up at -1 and a y of 2, which is a fall for her, Max(-2,
  // 3.5) gives 3.5 and y becomes -3.5.
  external.y = up * Max(up * external.y, JumpSpeed(settings.JumpHeight, settings.Gravity));
  Owner.UpdateExternalVelocity(external, settings.Gravity, settings.ExternalVelocity);
  Owner.Controller().Move(external * Utils::DeltaTime, true);
  Owner.CharacterContextHelper().DecreaseDoubleJump();
}

void LightnessGlideContext::Update() {
  const LightnessGlideSettings& settings = Owner.Settings().Lightness.Glide;
  Vector2& external = Owner.ExternalVelocity;
  UpdateSteering();
  // What comes off is a fixed share of the jump's first speed, not of what is left of it: 1.75 for
  // a JumpSpeed of 3.5 and the default of 0.5.
  if (Owner.Input().IsActionJustReleased(Action::Jump))   // a short tap is a lower jump
    external.y -=
        Owner.GetSignedGravity(JumpSpeed(settings.JumpHeight, settings.Gravity)) * settings.MinJumpHeightPercentage;

  Owner.UpdateExternalVelocity(external, Owner.Environment().IsInWind() ? settings.WindGravity : settings.Gravity,
                               settings.ExternalVelocity);
  // Each component is drawn back bit by bit, not cut off: at 15 per second, 13 needs 0.2 seconds
  // to come down to 10. The steered part is not limited here and comes on top.
  for (float* part : {&external.x, &external.y})
    if (std::fabs(*part) > settings.TerminalVelocity)
      *part = MoveTowards(*part, Sign(*part) * settings.TerminalVelocity,
                          settings.SpeedTowardsTerminalVelocity * Utils::DeltaTime);
  Owner.Controller().Move(Vector2(m_CurrentHorizontalSpeed * settings.Speed + external.x, external.y) * Utils::DeltaTime,
                          false);

  if (m_CustomState == State::Tr_FromFlap && Progress() < 0.5f)
    Owner.SetCameraPivot(Owner.CAMERAPIVOT_05);
  UpdateAnimationState();
}

void LightnessGlideContext::UpdateSteering() {
  const LightnessGlideSettings& settings = Owner.Settings().Lightness.Glide;
  const CustomInputManager& input = Owner.Input();
  const bool inWind = Owner.Environment().IsInWind();
  const Vector2 wind = inWind ? Vector2(Owner.Environment().TriggeredWind()->Velocity()) : Vector2();
  const float x = input.GetHorizontalInput(), velocity = Owner.Controller().Velocity().x;

  const bool pushes = std::fabs(x) > settings.HorizontalMinInputToMove;
  // Pushing along the wind does not steer, as the wind carries her already. With a wind of (2, 0)
  // a stick at (1, 0) gives 2 and is ignored, while (-1, 0) gives -2 and may steer.
  const bool alongWind = inWind && Dot(input.GetInput(), wind) >= WindEpsilon;
  const bool steers = pushes && !alongWind && CanSteer(Owner, x, settings.Speed);
  m_CurrentHorizontalSpeed =
      Steer(m_CurrentHorizontalSpeed, steers ? x : 0,
            {settings.HorizontalAcceleration, settings.OppositeInputHorizontalAcceleration,
             inWind ? settings.WindNoInputHorizontalAcceleration : settings.NoInputHorizontalAcceleration});

  // Outside the wind a push that cannot steer gives 0, so she keeps the side she faces. Inside it
  // the wind decides, and with no push and no wind her own motion does.
  const float carried = inWind ? wind.x : pushes ? 0 : velocity;
  m_DesiredGlideDirection = steers ? Sign(x) : std::fabs(carried) > WindEpsilon ? Sign(carried) : 0;
}

void LightnessGlideContext::TestTransitions() {
  const CustomInputManager& input = Owner.Input();
  const bool lightness = input.IsActionJustPressed(Action::Lightness), held = input.IsActionPressed(Action::Lightness);
  const bool turnsOver = m_CustomState == State::Change_Gravity;
  const float time = Progress();

  auto jumpAgain = [&] {
    return lightness && Owner.CharacterContextHelper().CanDoubleJump() &&
           (!turnsOver || time >= Owner.Settings().ChangeGravity.AnimationTimeToAllowJump) &&
           GoTo(CharacterStates::LightnessGlide);
  };
  auto letGo = [&] {
    // Letting go has no effect in the other sub-states, and in these two opening ones only after
    // four fifths of the animation, so a short tap still shows most of the start before she falls.
    const bool glides = m_CustomState == State::Loop || m_CustomState == State::Loop_Variation;
    const bool begins = m_CustomState == State::Tr_Loop || m_CustomState == State::Tr_Loop_NoJump;
    return !held && (glides || (begins && time > 0.8f)) &&
           GoWith<AgilityInAirCharacterContext>({.AlreadyJumped = true, .FromGlide = true});
  };
  auto turnedOver = [&] {
    return turnsOver && Finished() &&
           GoWith<AgilityInAirCharacterContext>({.AlreadyJumped = true, .FromGlide = true, .FromChangeGravity = true});
  };
  // The first success wins. The flap stands before jumpAgain, so a press inside a flap area flaps
  // and leaves the double jump unspent.
  Owner.TryTransitionToAgilitySlide() || Owner.TryTransitionToSingGround() || Owner.TryTransitionToAgilityGround() ||
      Owner.TryTransitionToSwim() ||
      (input.IsActionPressed(Action::Heavy) && !turnsOver && GoTo(CharacterStates::HeavyInAir)) ||
      (lightness && Owner.Environment().IsInLightnessFlap() && GoTo(CharacterStates::LightnessFlap)) || jumpAgain() ||
      letGo() || turnedOver();
}

// --- sub-states --------------------------------------------------------------------------------------------------

bool LightnessGlideContext::LooksAwayFrom(float direction) const {
  return direction != 0 && Owner.IsLookingLeft() != (direction < 0);
}

void LightnessGlideContext::UpdateAnimationState() {
  if (m_CustomState == State::None) return ChooseEntryState();
  if (Owner.NeedsToChangeGravity()) return SwitchToState(State::Change_Gravity);
  const bool turn = LooksAwayFrom(m_DesiredGlideDirection);
  switch (m_CustomState) {
    case State::Loop:
      // Before frame 12 only a turn is tested. From then on the variation is drawn first, and a
      // turn has to wait whenever it wins.
      if (Frame() >= FirstVariationFrame &&
          PerFrame::Happens(Owner.Settings().Lightness.Glide.ProbabilityOfLoopVariation))
        SwitchToState(State::Loop_Variation);
      else if (turn) SwitchToState(State::ChangeDir);
      break;
    case State::ChangeDir: UpdateTurn(); break;
    case State::Tr_FromFlap:
      if (Finished()) SwitchToState(State::Loop_Variation);
      else if (turn && Progress() > 0.25f) SwitchToState(State::ChangeDir);
      else
        Owner.TurnForwardTowards({Sign(Owner.Controller().Velocity().x), 0}, StraightenSpeed,
                                 Owner.Settings().Lightness.Glide.SpriteRotation);
      break;
    case State::Tr_FromDive:
      if (Finished()) SwitchToState(State::Tr_Loop);
      break;
    case State::Change_Gravity: break;
    default:
      if (turn) SwitchToState(State::ChangeDir);
      else if (Finished())
        SwitchToState(m_CustomState == State::Loop_Variation ? State::Loop : State::Loop_Variation);
  }
}

void LightnessGlideContext::ChooseEntryState() {
  const bool chased = CameFrom(CharacterStates::LightnessChase), flew = chased || CameFrom(CharacterStates::LightnessFlap);
  const bool jumps = Parameters.DoubleJumpRequested && !chased;
  if (flew) {
    // Much of the climb is dropped, or the flap would carry on through the glide: 8 units per
    // second become 4 with a jump and 2 without. This comes before TriggerJump, whose Max then
    // works on the smaller speed.
    if (jumps) Owner.InstantResetSpriteRotation();
    Owner.ExternalVelocity.y *= jumps ? KeptAfterFlapWithJump : KeptAfterFlap;
  }
  if (Parameters.DiveTrGlide) return SwitchToState(State::Tr_FromDive);
  if (!jumps) return SwitchToState(State::Tr_FromFlap);
  if (flew) return SwitchToState(State::Tr_FromFlapToDoubleJump);
  if (!Owner.CharacterContextHelper().CanDoubleJump()) return SwitchToState(State::Tr_Loop_NoJump);
  // The jump stands beside this switch and not in EnterState because the end of Tr_FromDive also
  // enters Tr_Loop, after TurnOutOfDive has jumped; there it would be a second jump.
  SwitchToState(State::Tr_Loop);
  TriggerJump();
}

void LightnessGlideContext::EnterState(State state) {
  switch (state) {
    case State::Loop:
    case State::Loop_Variation:
      Owner.GameplayEventHandler().TriggerClothRustleSoundFX(GameplayEventHandler::ClothRustleSoundFX::Jump);
      break;
    case State::ChangeDir:
      m_CachedDesiredGlideDirection = m_DesiredGlideDirection;
      Owner.LaunchAudioEvent(SoundIds::EVENTS::PLAY_F_SPEC_CLOTH_FLY_WINGS_LIGHT);
      break;
    case State::Tr_FromFlap: return StraightenAfterFlap();
    case State::Tr_FromDive: return TurnOutOfDive();
    case State::Tr_FromFlapToDoubleJump:
      Owner.InstantResetSpriteRotation();
      TriggerJump();
      break;
    default: break;
  }
  PlaySubState();
}

void LightnessGlideContext::TurnOutOfDive() {
  const float x = Owner.Input().GetHorizontalInput();
  const bool pushes = std::fabs(x) > Owner.Settings().Lightness.Glide.HorizontalMinInputToMove;
  m_DesiredGlideDirection = Sign(pushes ? x : Owner.Controller().Velocity().x);
  // Read before the reset, which may change Forward, and compared after it to learn whether she
  // must be mirrored.
  const float forward = Sign(Owner.Forward().x);
  Owner.InstantResetSpriteRotation();
  if (forward != m_DesiredGlideDirection) Owner.SwitchSpriteHorizontalOrientation();
  Owner.GameplayEventHandler().TriggerClothRustleSoundFX(GameplayEventHandler::ClothRustleSoundFX::Jump);
  PlaySubState();
  TriggerJump();
}

void LightnessGlideContext::StraightenAfterFlap() {
  const Vector2 forward(Owner.Forward());
  // Within 45 degrees of straight up, her forward says little about left or right, so the side
  // opposite her up vector is used: flying straight up with Up at (-1, 0), she is levelled towards
  // (1, 0).
  const bool steep = Angle(forward, Vector2(0, 1)) < 45;
  Owner.SetSpriteRotationMode(Owner.Settings().Lightness.Glide.SpriteRotation, steep ? -Vector2(Owner.Up()) : forward);
  PlayAnimation(steep ? Animation::Girl_Lightness_Flap_Loop_90Tr_Glide : Animation::Girl_Lightness_Flap_Loop_45Tr_Glide);
}

void LightnessGlideContext::UpdateTurn() {
  if (Finished()) return SwitchToState(State::Loop_Variation);
  if (!Owner.Input().IsActionPressed(Action::Lightness) || Frame() < TurnedFrame) return;
  // At frame 6 she flips to the side cached as the turn began, and once she looks that way the
  // last test keeps her from flipping back if the frame lasts several updates. A later change of
  // mind starts another turn: having flipped to the left, a push to the right at frame 8 enters
  // ChangeDir again.
  if (Frame() > TurnedFrame && LooksAwayFrom(m_DesiredGlideDirection))
    SwitchToState(State::ChangeDir);
  else if (LooksAwayFrom(m_CachedDesiredGlideDirection)) Owner.SwitchSpriteHorizontalOrientation();
}

// Tr_FromFlap has no row, as StraightenAfterFlap picks one of two animations for it and plays that
// itself.
LightnessGlideContext::SubStateTable LightnessGlideContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Tr_Loop, A::Girl_Lightness_Glide_Tr_Loop},
      {State::Tr_Loop_NoJump, A::Girl_Lightness_Glide_Tr_Loop_NoJump},
      {State::Loop, A::Girl_Lightness_Glide_Loop},
      {State::Loop_Variation, A::Girl_Lightness_Glide_Loop_Variation},
      {State::ChangeDir, A::Girl_Lightness_Glide_ChangeDir, true},
      {State::Tr_FromFlapToDoubleJump, A::Girl_Lightness_Flap_Tr_DoubleJump},
      {State::Tr_FromDive, A::Girl_Dive_Tr_Glide},
      {State::Change_Gravity, A::Girl_Lightness_Glide_Change_Gravity},
  };
  return Rows;
}

LightnessGlideContext::SynchTable LightnessGlideContext::Synchs() const {
  using A = Animation;
  // The first animation is the one to start and the second the one before it, as when the end of
  // Tr_FromDive leads from Girl_Dive_Tr_Glide into Girl_Lightness_Glide_Tr_Loop.
  static constexpr Synch Rows[] = {
      {A::Girl_Lightness_Glide_Loop_Variation, A::Girl_Lightness_Glide_Tr_Loop, 6},
      {A::Girl_Lightness_Glide_Loop_Variation, A::Girl_Lightness_Glide_Tr_Loop_NoJump, 6},
      {A::Girl_Lightness_Glide_Loop_Variation, A::Girl_Lightness_Flap_Tr_DoubleJump, 6},
      {A::Girl_Lightness_Glide_Loop_Variation, A::Girl_Lightness_Glide_ChangeDir, 3},
      {A::Girl_Lightness_Glide_Loop_Variation, A::Girl_Lightness_Flap_Loop_45Tr_Glide, 8},
      {A::Girl_Lightness_Glide_Loop_Variation, A::Girl_Lightness_Flap_Loop_90Tr_Glide, 8},
      {A::Girl_Lightness_Glide_Tr_Loop_NoJump, A::Girl_Lightness_Glide_Tr_Fall, 4, 1, 4},
      {A::Girl_Lightness_Glide_Tr_Loop, A::Girl_Lightness_Flap_Tr_DoubleJump, 3},
      {A::Girl_Lightness_Glide_Tr_Loop, A::Girl_Dive_Tr_Glide, 10},
  };
  return Rows;
}

int LightnessGlideContext::TrySynchAnimations(Animation next) {
  // The result here is the frame playing right now, which a row of fixed numbers in Synchs cannot
  // hold.
  if (next == Animation::Girl_Dive_Tr_Glide && Owner.IsPlayingAnimation(Animation::Girl_Dive_Swim_Tr_Fall))
    return Owner.GetCurrentFrameNumber();
  return MainCharacterContext::TrySynchAnimations(next);
}

}  // namespace Talvo
