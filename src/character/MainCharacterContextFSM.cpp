/*
 * Drives the girl's moves as a state machine with one context for each value of CharacterStates.
 * Waking collects her parts and adds the contexts, and starting measures her sprite. Every update
 * first clears what lasts one frame, and afterwards brings gravity, sprite and helper up to date.
 * In between, contexts and outside code ask here about sub-states, collisions and the stick, and
 * use the shared transitions, which report whether they took place.
 */
#include "character/MainCharacterContextFSM.h"

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/agility/AgilityExitWindCharacterContext.h"
#include "character/contexts/agility/AgilityInAirWindCharacterContext.h"
#include "character/contexts/agility/AgilitySlideInAirCharacterContext.h"
#include "character/contexts/lightness/LightnessChaseCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/GameplayEventHandler.h"
#include "character/sing/VisualSingObject.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/Renderer.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/wind/WindArea.h"

namespace Talvo {

FIELDS(MainCharacterContextFSM, m_Animator, m_MainCharacterAnimations, ChangeGravityCollider, VisualSingObject);

namespace {
// Turns a missing part into an exception that names it, so callers can work with a reference and
// need no null check.
template <class T>
T& Existing(T* part, const char* name) {
  if (!part) throw std::runtime_error(std::string("there is no ") + name);
  return *part;
}
}  // namespace

// --- life --------------------------------------------------------------------------------------------------------

MainCharacterContextFSM::MainCharacterContextFSM() : m_CharacterContextHelper(*this) {}

void MainCharacterContextFSM::SetAnimations(AnimationTable<MainCharacterAnimations>& animations) {
  // Without an animation asset the table is left as it was.
  if (m_MainCharacterAnimations) animations = DescribeAnimations<MainCharacterAnimations>(*m_MainCharacterAnimations);
}

// The fold over the comma operator adds the contexts in the order in which they are listed.
template <class... Contexts>
void MainCharacterContextFSM::AddContexts() {
  (m_FSM.Add<Contexts>(), ...);
}

void MainCharacterContextFSM::SpecificAwake() {
  m_Character = GetComponent<CharacterComponent>();
  m_Controller = GetComponent<CharacterController2D>();
  m_Settings = GetComponent<CharacterContextSettings>();
  m_Environment = GetComponent<EnvironmentInteraction>();
  m_GameplayEventHandler = Object().GetInChildren<::Talvo::GameplayEventHandler>();
  // A first value only; SpecificStart sets it again from where she stands by then.
  SpriteCenter = Position();

  // A new value in CharacterStates needs its context in this list too, or the machine has nothing
  // to enter for it. Her parts are fetched above, so they are in place when the contexts are
  // added.
  AddContexts<AgilityGroundCharacterContext, AgilityInAirCharacterContext, AgilitySlideCharacterContext,
              AgilitySlideInAirCharacterContext, AgilitySwimCharacterContext, AgilitySwimInAirCharacterContext,
              AgilityGroundWindCharacterContext, AgilityInAirWindCharacterContext, AgilityExitWindCharacterContext,
              HeavyGroundCharacterContext, HeavyInAirCharacterContext, HeavySwimCharacterContext, LightnessGlideContext,
              LightnessLandingContext, LightnessFlapContext, LightnessChaseCharacterContext, DiveSwimCharacterContext,
              DiveSwimChaseCharacterContext, DiveSwimInAirCharacterContext, SingGroundCharacterContext,
              SadGroundCharacterContext, ActingCharacterContext>();
}

void MainCharacterContextFSM::SpecificStart() {
  const SpriteCenterSettings& settings = Settings().SpriteCenter;
  SpriteRenderer* renderer = Character().Sprite();
  // Texture pixels become world units here: a size of 512 at scale 0.5 with 100 pixels per unit
  // gives 2.56. Without a sprite the member keeps its earlier value.
  if (renderer && renderer->sprite)
    m_SpriteTextureUnits = settings.TextureSize * settings.TextureScale / renderer->sprite->pixelsPerUnit;
  SpriteCenter = Position();
}

void MainCharacterContextFSM::SpecificPreUpdateIfEngineRunning() {
  // Back to the default each frame, so a context that wants another pivot has to set it again in
  // every update.
  m_TargetCameraPivot = VERCAMERAPIVOT_015;
  // Cleared here and not after the update, so the helper's own update at the end of the frame
  // still sees a jump.
  m_CharacterContextHelper.OneFrameIsJumping = false;
}

// Gravity comes first, so the sprite steps after it work with the new orientation; the helper
// comes last and sees the finished frame.
void MainCharacterContextFSM::SpecificPostUpdateIfEngineRunning() {
  UpdateGravityChanged();
  UpdateSpriteRotation();
  UpdateSpritePlace();
  UpdateSpriteCenter();
  m_CharacterContextHelper.Update();
}

void MainCharacterContextFSM::OnDisable() {
  // Being switched off must not leave her in the middle of a move. If she is on AgilityGround
  // already, it is not entered again.
  if (!IsInContext(CharacterStates::AgilityGround)) GoToContext(CharacterStates::AgilityGround, true);
}

// Loaded gravity may disagree with the way she is mirrored. This sets the sign of the vertical
// scale at once and keeps its size: 1.2 with an up of -1 becomes -1.2.
void MainCharacterContextFSM::OnDeserializeGame() {
  if (!NeedsToChangeGravity()) return;
  Vector3 scale = Object().LocalScale();
  scale.y = std::fabs(scale.y) * Controller().State().Up().y;
  Object().SetLocalScale(scale);
}

void MainCharacterContextFSM::OnResetGame() {
  // A negative scale means mirrored, so taking absolute values undoes flips on her object and on
  // the sprite object but keeps their sizes.
  Object().SetLocalScale(Utils::Abs(Object().LocalScale()));
  SpriteObject().SetLocalScale(Utils::Abs(SpriteObject().LocalScale()));
  SpriteObject().SetRotation({});
  m_CharacterContextHelper.Reset();
  m_FSM.Reset();
}

// --- her parts, and what she is doing ----------------------------------------------------------------------------

CustomInputManager& MainCharacterContextFSM::Input() const {
  return Existing(MainManager::InputManager(), "input manager");
}

bool MainCharacterContextFSM::HasPower(CharacterPower power) const {
  // Throws if there is no progression, whereas a missing audio part merely makes LaunchAudioEvent
  // return 0.
  return Existing(MainManager::PlayerProgression(), "player progression").IsPowerUnlocked(power);
}

std::uint32_t MainCharacterContextFSM::LaunchAudioEvent(std::uint32_t eventId) {
  CharacterAudio* audio = Character().Audio();
  return audio ? audio->LaunchEvent(eventId) : 0;
}

void MainCharacterContextFSM::SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) {
  // The parameters belong to the context's class, not to one instance. A null keeps the earlier
  // ones.
  if (parameters) ActingCharacterContext::Parameters = std::move(parameters);
}

// Sub-states are compared as plain integers, and the same number may stand for something else in
// another context. The context check is thus part of the answer and must stay.
template <class SubState>
bool MainCharacterContextFSM::IsInSubState(CharacterStates context, SubState subState) const {
  return IsInContext(context) && GetCurrentCustomState() == static_cast<int>(subState);
}

bool MainCharacterContextFSM::IsInGroundWindWalk() const {
  return IsInSubState(CharacterStates::AgilityGroundWind, AgilityGroundWindAnimationState::Tr_WindWalk) || IsInSubState(CharacterStates::AgilityGroundWind, AgilityGroundWindAnimationState::WindWalk);
}
bool MainCharacterContextFSM::IsInDiveBoost() const {
  return IsInSubState(CharacterStates::DiveSwimChase, DiveSwimChaseAnimationState::Boost) || IsInSubState(CharacterStates::DiveSwim, DiveSwimAnimationState::Boost);
}
bool MainCharacterContextFSM::IsInAgilityIdle() const {
  return IsInSubState(CharacterStates::AgilityGround, AgilityGroundAnimationState::Idle);
}
bool MainCharacterContextFSM::IsAgilityLanding() const {
  return IsInSubState(CharacterStates::AgilityGround, AgilityGroundAnimationState::Land);
}
bool MainCharacterContextFSM::IsInHeavyDetransform() const { return IsInSubState(CharacterStates::HeavyGround, HeavyGroundAnimationState::Detransform); }
bool MainCharacterContextFSM::IsHeavyLanding() const { return IsInSubState(CharacterStates::HeavyGround, HeavyGroundAnimationState::Landing); }
bool MainCharacterContextFSM::IsInHeavyLanding(float normalizedTime) const {
  // The time belongs to whichever clip is playing, so it means something only once the landing
  // clip is known to be the current one.
  return IsHeavyLanding() && IsPlayingAnimation(MainCharacterAnimations::Girl_Heavy_Ground_Landing) &&
         GetCurrentNormalizedTime() > normalizedTime;
}
bool MainCharacterContextFSM::IsInHeavyGroundTransformationLand() const {
  // True only in the later part of the transformation, since the weight check waits for its time.
  return IsInSubState(CharacterStates::HeavyGround, HeavyGroundAnimationState::Transform) && ShouldApplyHeavyWeight();
}
// Decides when she presses with full weight: not outside heavy ground, not while changing back,
// and during the transformation only past the given time. With 0.5, the transform clip gives no at
// 0.4 and yes at 0.6. Any other heavy ground sub-state gives yes.
bool MainCharacterContextFSM::ShouldApplyHeavyWeight(float normalizedTime) const {
  if (!IsInHeavyGround() || IsInHeavyDetransform()) return false;
  return !IsInSubState(CharacterStates::HeavyGround, HeavyGroundAnimationState::Transform) ||
         (IsPlayingAnimation(MainCharacterAnimations::Girl_Heavy_Ground_Transform) &&
          GetCurrentNormalizedTime() > normalizedTime);
}
bool MainCharacterContextFSM::IsAgilitySwimFloating() const {
  using State = AgilitySwimAnimationState;
  if (!IsInContext(CharacterStates::AgilitySwim)) return false;
  // Floating is whatever is not listed here, so a new sub-state below the surface must be added or
  // it will count as floating.
  for (State submerged : {State::Tr_Up, State::Up_Loop, State::Up_ChangeDir, State::Tr_From_Heavy})
    if (IsInSubState(CharacterStates::AgilitySwim, submerged)) return false;
  return true;
}
bool MainCharacterContextFSM::IsInSlideState() const {
  return IsInContext(CharacterStates::AgilitySlide) || IsInContext(CharacterStates::AgilitySlideInAir);
}
// DiveSwimChase and the in-air contexts are not included; callers that mean them have to ask
// separately.
bool MainCharacterContextFSM::IsInSwimState() const {
  return IsInContext(CharacterStates::AgilitySwim) || IsInContext(CharacterStates::DiveSwim) ||
         IsInContext(CharacterStates::HeavySwim);
}
bool MainCharacterContextFSM::CameFromSwimState() const {
  return CameFrom(CharacterStates::AgilitySwim) || CameFrom(CharacterStates::DiveSwim) ||
         CameFrom(CharacterStates::HeavySwim);
}

bool MainCharacterContextFSM::IsGrounded() const { return Controller().IsGrounded(); }
bool MainCharacterContextFSM::IsMoving() const {
  // Compares squares, which spares a square root.
  return LengthSquared(Controller().Velocity()) > BaseCharacterController::SqrZeroMovementThreshold;
}
bool MainCharacterContextFSM::IsMovingHorizontally() const {
  return std::fabs(Controller().Velocity().x) > BaseCharacterController::ZeroMovementThreshold;
}
bool MainCharacterContextFSM::CanGoToSlide() const {
  // There may be no edge information, and then there is no slide.
  return Controller().GroundEdgeInformation() && Controller().GroundEdgeInformation()->IsSlide();
}
bool MainCharacterContextFSM::HasCollisionOnLeftSide() const { return Controller().State().CollisionState.Left; }
bool MainCharacterContextFSM::HasCollisionOnRightSide() const { return Controller().State().CollisionState.Right; }
bool MainCharacterContextFSM::NeedsToChangeGravity() const {
  // Her vertical scale is negative while she is drawn upside down, so a mismatch with the
  // controller means that the flip is still to be shown. Diving is left out.
  return !IsInDive() && Controller().State().Inversed() != (Object().LocalScale().y < 0);
}

// --- the stick ---------------------------------------------------------------------------------------------------

bool MainCharacterContextFSM::HasHorizontalInput(float threshold, bool canMove) const {
  return canMove && std::fabs(Input().GetHorizontalInput()) > threshold;
}
float MainCharacterContextFSM::HorizontalPush(float threshold) const {
  return HasHorizontalInput(threshold) ? Input().GetHorizontalInput() : 0;
}
bool MainCharacterContextFSM::WantsToGoLeft(float threshold, bool canMove) const {
  return HasHorizontalInput(threshold, canMove) && Input().GetHorizontalInput() < 0;
}
bool MainCharacterContextFSM::WantsToGoRight(float threshold, bool canMove) const {
  return HasHorizontalInput(threshold, canMove) && Input().GetHorizontalInput() > 0;
}
// Only a wall on the side she pushes toward stops her; with one on her left she can still go
// right.
bool MainCharacterContextFSM::CanMove(float threshold, bool canMove) const {
  return (WantsToGoRight(threshold, canMove) && !HasCollisionOnRightSide()) ||
         (WantsToGoLeft(threshold, canMove) && !HasCollisionOnLeftSide());
}

// --- shared transitions ------------------------------------------------------------------------------------------

bool MainCharacterContextFSM::TryTransitionToSwim() {
  // The chain stops at the first no, so outside water no context is entered. In water, the Dive
  // power decides which kind of swimming follows.
  return Environment().IsInWater() &&
         GoToContext(HasPower(CharacterPower::Dive) ? CharacterStates::DiveSwim : CharacterStates::AgilitySwim, true);
}

bool MainCharacterContextFSM::TryTransitionToAgilitySlide() {
  return CanGoToSlide() && GoToContext(CharacterStates::AgilitySlide, true);
}

bool MainCharacterContextFSM::TryTransitionToSingGround() {
  return Input().IsActionPressed(CustomInputManager::InputAction::Sing) && HasPower(CharacterPower::Sing) &&
         IsGrounded() && GoToContext(CharacterStates::SingGround, true);
}

bool MainCharacterContextFSM::TryTransitionToAgilityGround(bool needToAutoJump) {
  // FromAir is always set, so this is meant for contexts in which she is off the ground.
  return IsGrounded() && GoWith<AgilityGroundCharacterContext>({.NeedToAutoJump = needToAutoJump, .FromAir = true});
}

// This and the next two act only if the matching chase context is current. In any other, the cast
// gives null and the call does nothing.
void MainCharacterContextFSM::TryGoToLightnessLoopRoll() {
  if (auto* chase = dynamic_cast<LightnessChaseCharacterContext*>(Machine().CurrentState())) chase->EnterLoopRoll();
}
void MainCharacterContextFSM::TryGoToDiveStunt() {
  if (auto* chase = dynamic_cast<DiveSwimChaseCharacterContext*>(Machine().CurrentState())) chase->TryGoToStunt();
}
void MainCharacterContextFSM::SetDiveChaseAnimationSpeed(float speed) {
  if (auto* chase = dynamic_cast<DiveSwimChaseCharacterContext*>(Machine().CurrentState()))
    chase->SetDiveChaseAnimationSpeed(speed);
}

// --- pushes from outside -----------------------------------------------------------------------------------------

float MainCharacterContextFSM::GetSignedGravity(float gravity) const {
  return Controller().State().Inversed() ? -gravity : gravity;
}

// Carries a push from outside through one frame: what a surface blocks is removed, gravity is
// added, and then either drag or wind changes the rest. The velocity is updated in place, so the
// caller must keep it between frames.
void MainCharacterContextFSM::UpdateExternalVelocity(Vector2& velocity, float gravity,
                                                     const ExternalVelocitySettings& settings) {
  const CharacterControllerState& state = Controller().State();
  const CharacterCollisionState& touches = state.CollisionState;
  const float dt = Utils::DeltaTime;
  if ((touches.Left && velocity.x < 0) || (touches.Right && velocity.x >= 0)) velocity.x = 0;
  // Below and above are taken together with the state's own idea of down and up, so this also
  // holds under inversed gravity.
  if ((touches.Below && state.IsDownwardMovement(velocity)) || (touches.Above && state.IsUpwardMovement(velocity)))
    velocity.y = 0;

  const Vector2 fall = state.Down() * (gravity * dt);
  // IsInWind is asked first because a triggered wind need not affect her.
  const WindArea* wind = Environment().IsInWind() ? Environment().TriggeredWind() : nullptr;
  if (!wind) {
    // Drag works on the horizontal part alone and ends exactly at zero: with a resistance of 10
    // and a step of 0.02 s, 3 becomes 2.8 and 0.1 becomes 0.
    velocity.x = MoveTowards(velocity.x, 0, settings.Resistance * dt);
    velocity += fall;
    return;
  }
  const Vector2 direction = wind->Direction();
  // Judged by her own velocity, not by the push. The small tolerance lets standing still count as
  // going with the wind.
  const bool favorable = Dot(state.Velocity, direction) >= -0.01f;
  // Splits the push into its part along the wind and the remainder: for wind (1, 0), a push of (3,
  // -2) gives 3 along and (0, -2) across. Resistance acts on the second part only.
  const float along = Dot(velocity, direction);
  const Vector2 across = velocity - direction * along;
  const float limit = (favorable ? settings.WindSpeedFavorable : settings.WindSpeedAgainst) * wind->Speed();
  velocity += fall - Normalize(across) * (settings.Resistance * dt);
  // The wind adds no more than what is left to the limit: at 9.9 of 10, an acceleration of 20 over
  // 0.02 s adds 0.1 and not 0.4. A push already faster than the limit is not slowed here.
  if (along < limit) velocity += direction * Min(wind->Acceleration() * dt, limit - along);
}

}  // namespace Talvo
