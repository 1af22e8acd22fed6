/*
 * Walks the heavy girl along the ground and leads her through the sub-states of changing, walking,
 * stopping, landing and turning back. Begin picks the first sub-state from Parameters; after that
 * Update reads the input, sets m_MeetsSlide, m_SwitchDirection and the speed, moves the controller
 * and lets UpdateAnimationState act on the result. That order matters, because CanMove and the
 * sub-state rules read flags of the same frame. TestTransitions decides when she leaves for
 * another context, partly by the sub-state and by the jump timer that Update starts.
 */
#include "character/contexts/heavy/HeavyGroundCharacterContext.h"

#include <array>

#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "core/time/PerFrame.h"
#include "input/CustomInputManager.h"
#include "world/breakables/BaseBreakableComponent.h"
#include "world/plants/ImpactableObject.h"
#include "world/wind/WindArea.h"

namespace Talvo {

using Action = CustomInputManager::InputAction;
using FX = GameplayEventHandler::FXType;

namespace {
constexpr float OneStep = 0.4f;   // units
}  // namespace

FIELDS(HeavyGroundSettings, Gravity, Speed, Acceleration, HorizontalMinInputToMove, TimeToAllowJump, NoInputTime,
       ShakeRadius, ShakeLayer, ShakeForce, SpriteRotation);

void HeavyGroundCharacterContext::Begin() {
  Owner.ResetExternalVelocity();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  Owner.SetSpriteRotationMode(Owner.Settings().Heavy.Ground.SpriteRotation);
  m_CurrentHorizontalSpeed = 0;
  // This has to be None before the call below, since that is the case that reads Parameters. With
  // a sub-state left over from an earlier visit the entry would be skipped.
  m_CustomState = State::None;
  UpdateAnimationState();
}

void HeavyGroundCharacterContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void HeavyGroundCharacterContext::Update() {
  const HeavyGroundSettings& settings = Owner.Settings().Heavy.Ground;
  const float dt = Utils::DeltaTime, x = Owner.Input().GetHorizontalInput();
  // Comes before the rest because CanMove and WantsToGoToIdle read the flag. The slide is looked
  // for only with a real push, so that there is a side to look at.
  m_MeetsSlide = HasHorizontalInput() && LeadsUpASlide(Sign(x));

  // The timer starts once, in the first frame without a push, and is then left to run; a new start
  // in every frame would keep it from elapsing.
  if (HasHorizontalInput()) m_NoInputTimer.Stop();
  else if (!m_NoInputTimer.IsStarted()) m_NoInputTimer.Start(settings.NoInputTime);

  // A push that CanMove refuses counts as none, for the speed and for the change of direction
  // alike.
  const float push = CanMove() ? x : 0, rate = PerFrame::Rate(settings.Acceleration);
  m_SwitchDirection = Owner.IsLookingLeft() ? push > 0 : push < 0;
  m_CurrentHorizontalSpeed =
      StateAllowsMovement() ? Steer(m_CurrentHorizontalSpeed, push, {.Push = rate, .Beyond = rate, .NoPush = rate}) : 0;

  // The vertical speed lives in the controller, not in this class: gravity is added to what it
  // reports. Move takes a distance, hence the second dt.
  const float fall = Owner.Controller().Velocity().y - Owner.GetSignedGravity(settings.Gravity) * dt;
  Owner.Controller().Move(Vector2(m_CurrentHorizontalSpeed * settings.Speed, fall) * dt, false);

  // TestTransitions lets this jump through once more than 0.6 of the turning back has played. With
  // the default 0.1 seconds and an animation of one second, a press at 0.55 still counts at 0.6,
  // while one at 0.3 has run out by then.
  if (Owner.Input().IsActionJustPressed(Action::Jump) && m_CustomState == State::Detransform)
    m_AllowJumpTimer.Start(settings.TimeToAllowJump);
  UpdateAnimationState();
}

// The rules are tried from top to bottom and the first that succeeds ends the chain, so their
// order is their rank; a refused transition passes on to the next rule. In deep water with the
// button up she tries the normal swim first and falls back on HeavySwim. A strong vertical wind
// takes the same way out as a jump, even while the button is held.
void HeavyGroundCharacterContext::TestTransitions() {
  EnvironmentInteraction& environment = Owner.Environment();
  const bool heavy = Owner.Input().IsActionPressed(Action::Heavy);
  const WindArea* wind = environment.IsInWind() ? environment.TriggeredWind() : nullptr;
  const bool strongWind = wind && wind->IsStrong();
  const bool deep = environment.IsInWater() && !IsInShallowWater(Owner);
  const bool jumps = !heavy && m_AllowJumpTimer.IsStarted() && !m_AllowJumpTimer.IsElapsed() && Progress() > 0.6f;

  (strongWind && environment.IsInHorizontalWind() && GoTo(CharacterStates::AgilityGroundWind)) ||
      (!Owner.IsGrounded() &&
       GoTo(m_CustomState == State::Detransform ? CharacterStates::AgilityInAir : CharacterStates::HeavyInAir)) ||
      (deep && ((!heavy && Owner.TryTransitionToSwim()) || GoTo(CharacterStates::HeavySwim))) ||
      ((jumps || (strongWind && environment.IsInVerticalWind())) &&
       GoWith<AgilityInAirCharacterContext>({.JumpWasRequested = true})) ||
      Owner.TryTransitionToAgilitySlide() ||
      (!heavy && m_CustomState == State::Detransform && Finished() && GoTo(CharacterStates::AgilityGround));
}

// --- what the player wants ---------------------------------------------------------------------------------------

bool HeavyGroundCharacterContext::HasHorizontalInput() const {
  return Owner.HasHorizontalInput(Owner.Settings().Heavy.Ground.HorizontalMinInputToMove);
}

// It would only carry her down again.
bool HeavyGroundCharacterContext::LeadsUpASlide(float side) const {
  const CharacterControllerState& state = Owner.Controller().State();
  RaycastHit ground;
  // The ray starts 0.4 units beside and 0.4 above her position and goes 0.8 down, so it finds
  // ground from 0.4 above to 0.4 below her.
  const Vector2 above = Vector2(Owner.Position()) + Vector2(side * OneStep, 0) + state.Up() * OneStep;
  if (!Physics::Raycast(above, state.Down(), 2 * OneStep, state.PlatformMask, {&ground, 1})) return false;
  const auto* line = ground.object->GetComponent<CustomEdgeCollider>();
  // A normal that leans against the push means rising ground. With a push to the right, side is 1:
  // a normal.x of -0.5 counts, while 0.5 belongs to a slide that leads down and does not.
  return line && line->VertexAtPosition(ground.point).IsSlide() && ground.normal.x * side < 0;
}

bool HeavyGroundCharacterContext::CanMove() const {
  // In these four sub-states a horizontal wind takes away her pushes; in the others it does not.
  const bool changes = m_CustomState == State::Transform || m_CustomState == State::Transform_Tr_Walk ||
                       m_CustomState == State::Transform_From_Heavy || m_CustomState == State::Detransform;
  return Owner.CanMove(Owner.Settings().Heavy.Ground.HorizontalMinInputToMove, Owner.IsMovementEnabled()) &&
         !m_MeetsSlide && !(changes && Owner.Environment().IsInHorizontalWind());
}

// Outside the two turning sub-states a push backwards, or none, gives a dot product of 0 or less.
// Update then sets the speed to 0 at once instead of slowing her down.
bool HeavyGroundCharacterContext::StateAllowsMovement() const {
  return m_CustomState == State::Walk_StepBack || m_CustomState == State::Walk_ChangeDir ||
         Dot(Owner.Input().GetInputNormalized(), Vector2(Owner.Forward())) > 0;
}

bool HeavyGroundCharacterContext::WantsToGoToIdle() const {
  return m_NoInputTimer.IsElapsed() || m_MeetsSlide ||
         !Owner.CanMove(Owner.Settings().Heavy.Ground.HorizontalMinInputToMove);
}

// --- landing -----------------------------------------------------------------------------------------------------

void HeavyGroundCharacterContext::Land(FX stomp) {
  // Only stored here; the Landing case of UpdateAnimationState hands it to TryPlayStompFX.
  HeavyFX = stomp;
  SwitchToState(State::Landing);
}

void HeavyGroundCharacterContext::ShakePlants() const {
  const HeavyGroundSettings& settings = Owner.Settings().Heavy.Ground;
  // The buffer limits one landing to 32 colliders.
  std::array<Collider*, 32> found;
  const int count = Physics::OverlapCircle(Vector2(Owner.Position()), settings.ShakeRadius, settings.ShakeLayer, found);
  for (int i = 0; i < count; ++i) {
    auto* plant = found[static_cast<std::size_t>(i)]->GetComponent<ImpactableObject>();
    if (!plant) continue;
    const Vector2 way(plant->Position() - Owner.Position());
    // Falls off with the square of the distance: with a radius of 8, a plant 4 units away gets 1 -
    // 16 / 64 = 0.75, and the force is (0.75 + 0.1) * 0.05 = 0.0425. The clamp is needed because a
    // collider can touch the circle while its plant's position lies outside; the 0.1 still gives
    // that one a small push.
    const float nearness = 1 - Clamp01(LengthSquared(way) / (settings.ShakeRadius * settings.ShakeRadius));
    plant->Impact({Sign(way.x) * (nearness + 0.1f) * settings.ShakeForce, 0}, plant->Position(), true);
  }
}

void HeavyGroundCharacterContext::TryPlayStompFX() {
  // Landing calls this in every frame. Taking the effect out makes it play once, and the early
  // return keeps the last broken object from being reset again in later frames.
  const FX stomp = std::exchange(HeavyFX, FX::None);
  if (stomp == FX::None) return;
  const BaseBreakableComponent* broken = Owner.CharacterContextHelper().LastBrokenObject;   // it may sound instead
  if (!broken || broken->GetPlayCharacterFXOnLastHit()) Owner.GameplayEventHandler().TriggerFX(stomp);
  Owner.CharacterContextHelper().ResetLastBrokenObject();
}

// --- sub-states --------------------------------------------------------------------------------------------------

HeavyGroundCharacterContext::SubStateTable HeavyGroundCharacterContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Transform, A::Girl_Heavy_Ground_Transform},
      {State::Transform_Tr_Walk, A::Girl_Heavy_Ground_Transform_Tr_Walk},
      {State::Transform_From_Heavy, A::Girl_Agility_Wind_Tr_Heavy},
      {State::Idle, A::Girl_Heavy_Ground_Idle},
      {State::Idle_Tr_Walk, A::Girl_Heavy_Ground_Idle_Tr_Walk},
      {State::Walk, A::Girl_Heavy_Ground_Walk},
      {State::Walk_StepBack, A::Girl_Heavy_Ground_Walk_StepBack},
      {State::Walk_ChangeDir, A::Girl_Heavy_Ground_Walk_ChangeDir, true},
      {State::Walk_Tr_Idle, A::Girl_Heavy_Ground_Walk_Tr_Idle},
      {State::Landing, A::Girl_Heavy_Ground_Landing},
      {State::Land_Idle, A::Girl_Heavy_Ground_Land_Idle},
      {State::Land_Idle_Tr_Walk, A::Girl_Heavy_Ground_Land_Idle_Tr_Walk},
      {State::Detransform, A::Girl_Heavy_Ground_Detransform},
  };
  return Rows;
}

void HeavyGroundCharacterContext::EnterState(State state) {
  // Noted anew at each entry into Transform, also when she comes back from Detransform; the
  // Transform case uses it to go straight into walking.
  if (state == State::Transform) m_HadInputOnEntryTransform = HasHorizontalInput();
  if (state == State::Landing) ShakePlants();
  PlaySubState();
}

void HeavyGroundCharacterContext::ChooseChangeDirectionState() {
  const int frame = Frame();
  // The frames count only while the walk itself is playing. Idle and the landing sub-states call
  // this too, and from there she gets Walk_ChangeDir.
  const bool stepsBack = m_Animation == Animation::Girl_Heavy_Ground_Walk &&
                         ((frame >= 16 && frame <= 21) || (frame >= 42 && frame <= 47));
  SwitchToState(stepsBack ? State::Walk_StepBack : State::Walk_ChangeDir);
}

// In each sub-state the first rule that holds leads on.
void HeavyGroundCharacterContext::UpdateAnimationState() {
  const bool held = Owner.Input().IsActionPressed(Action::Heavy);
  const bool free = Owner.Input().IsActionNotPressed(Action::Heavy);   // from the frame after the release
  const bool startsWalking = Owner.IsMovingHorizontally() && CanMove();
  const int frame = Frame();
  auto go = [this](State state) { SwitchToState(state); };

  switch (m_CustomState) {
    case State::None:
      // FromAir wins if both parameters are set.
      if (Parameters.FromAir) return Land(FX::Heavy_Stomp);
      return go(Parameters.FromWind ? State::Transform_From_Heavy : State::Transform);

    case State::Transform:
      // A short tap does not cut the change off: up to frame 10 it plays on, and from frame 11 she
      // turns back.
      if (!held) return frame > 10 ? go(State::Detransform) : void();
      if (m_HadInputOnEntryTransform && frame > 13 && CanMove()) return go(State::Transform_Tr_Walk);
      if (Finished()) return go(State::Idle);
      return;

    case State::Transform_Tr_Walk:
      if (!held) return go(State::Detransform);
      if (Finished()) return go(HasHorizontalInput() && CanMove() ? State::Walk : State::Idle);
      return;

    case State::Transform_From_Heavy:
      if (Finished()) return go(State::Transform);
      return;

    case State::Idle:
      if (m_SwitchDirection) return ChooseChangeDirectionState();
      if (startsWalking) return go(State::Idle_Tr_Walk);
      if (free) return go(State::Detransform);
      return;

    case State::Idle_Tr_Walk:
      if (Finished()) return go(WantsToGoToIdle() ? State::Walk_Tr_Idle : State::Walk);
      if (free) return go(State::Detransform);
      return;

    case State::Walk:
      if (m_SwitchDirection) {   // while a foot is in the air she waits
        // At frame 18 she steps back, at frame 10 she turns, and in frames 22 to 25 or from 48 on
        // nothing happens yet. The return below also puts off stopping and turning back for as
        // long as she is pushed the other way.
        if (frame <= 21 || (frame >= 26 && frame <= 47)) ChooseChangeDirectionState();
        return;
      }
      if (WantsToGoToIdle()) return go(State::Walk_Tr_Idle);
      if (free) return go(State::Detransform);
      return;

    case State::Walk_StepBack:
    case State::Walk_ChangeDir:
      if (free) return go(State::Detransform);
      if (!Finished()) return;
      if (WantsToGoToIdle()) return go(State::Walk_Tr_Idle);
      return go(m_SwitchDirection ? State::Walk_ChangeDir : State::Walk);

    case State::Walk_Tr_Idle:
      // Coming to a stop counts as a small landing: it enters Landing, so the plants shake here as
      // well.
      if (Finished()) return Land(FX::Heavy_SmallStomp);
      if (free) return go(State::Detransform);
      return;

    case State::Landing:
      TryPlayStompFX();
      if (Finished() && !CanMove()) return go(State::Land_Idle);
      if (startsWalking) return go(State::Land_Idle_Tr_Walk);
      if (free && frame >= 10) return go(State::Detransform);
      if (m_SwitchDirection) return ChooseChangeDirectionState();
      return;

    case State::Land_Idle:
      if (startsWalking) return go(State::Land_Idle_Tr_Walk);
      if (free) return go(State::Detransform);
      if (m_SwitchDirection) return ChooseChangeDirectionState();
      return;

    case State::Land_Idle_Tr_Walk:
      if (Finished()) return go(State::Walk);
      if (free) return go(State::Detransform);
      if (WantsToGoToIdle()) return go(State::Walk_Tr_Idle);
      return;

    case State::Detransform:
      // There is no rule for the end of the animation, because TestTransitions then takes her to
      // AgilityGround if the button is up.
      if (held && frame > 10) return go(State::Transform);
      return;
  }
}

HeavyGroundCharacterContext::SynchTable HeavyGroundCharacterContext::Synchs() const {
  using A = Animation;
  // The frame windows of Walk_StepBack, 16 to 19 and 42 to 45, lie inside those of
  // ChooseChangeDirectionState, so a change to one place has to be matched in the other.
  static constexpr Synch Rows[] = {
      {A::Girl_Heavy_Ground_Walk, A::Girl_Heavy_Ground_Transform_Tr_Walk, 14},
      {A::Girl_Heavy_Ground_Walk, A::Girl_Heavy_Ground_Idle_Tr_Walk, 24},
      {A::Girl_Heavy_Ground_Walk, A::Girl_Heavy_Ground_Walk_ChangeDir, 14},
      {A::Girl_Heavy_Ground_Idle, A::Girl_Heavy_Ground_Transform, 30},
      {A::Girl_Heavy_Ground_Idle_Tr_Walk, A::Girl_Heavy_Ground_Idle, 3},
      {A::Girl_Heavy_Ground_Idle_Tr_Walk, A::Girl_Heavy_Ground_Transform, 3},
      {A::Girl_Heavy_Ground_Landing, A::Girl_Heavy_Ground_Walk_Tr_Idle, 10},
      {A::Girl_Heavy_Ground_Walk_StepBack, A::Girl_Heavy_Ground_Walk, 2, 16, 17},
      {A::Girl_Heavy_Ground_Walk_StepBack, A::Girl_Heavy_Ground_Walk, 2, 42, 43},
      {A::Girl_Heavy_Ground_Walk_StepBack, A::Girl_Heavy_Ground_Walk, 1, 18, 19},
      {A::Girl_Heavy_Ground_Walk_StepBack, A::Girl_Heavy_Ground_Walk, 1, 44, 45},
      {A::Girl_Heavy_Ground_Transform, A::Girl_Agility_Wind_Tr_Heavy, 5},
  };
  return Rows;
}

}  // namespace Talvo
