/*
 * Moves and animates the companion on the ground and in the air after what its mind asks for.
 * Begin clears the sub-state and UpdateAnimationState picks the first one from how it arrived;
 * Update then works out a part of full speed, moves the controller and lets the sub-state follow.
 * On the ground the sub-state also decides whether it may move at all. In the air the push is
 * fixed at the start. Both contexts try the slide before other transitions.
 */
#include "creatures/companion/KodamaAgilityContexts.h"

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/Moves.h"
#include "core/boot/MainManager.h"
#include "core/time/PerFrame.h"
#include "platform/math/Random.h"

namespace Talvo {

namespace {
constexpr float TimeBeforeNoticeMe = 5;            // seconds of standing still
constexpr float ChanceOfNoticeMe = 0.4f;
// Compared with a squared distance, so 1.5 means she is within about 1.22 units.
constexpr float SqrDistanceToBeScared = 1.5f;      // by her weight, while it hides
}  // namespace

// --- on the ground -----------------------------------------------------------------------------------------------

void KodamaAgilityGroundContext::Begin() {
  BeginOnFoot();
  // The velocity it arrives with becomes a part of full speed: 3 at a Speed of 6 gives 0.5. This
  // has to come before UpdateAnimationState, where EntryState picks Land or Land_Tr_Run by whether
  // it is zero.
  m_CurrentHorizontalSpeed = Owner.Controller().Velocity().x / Owner.Settings.Ground.Speed;
  UpdateAnimationState();
}

void KodamaAgilityGroundContext::Update() {
  const KodamaGroundSettings& settings = Owner.Settings.Ground;
  UpdateAnimationState();
  // Sub-states that hold it still end the step here, without gravity or a move, and drop the speed
  // so that it starts again from zero.
  if (!CanMove()) {
    m_CurrentHorizontalSpeed = 0;
    return;
  }
  const bool flat = m_CustomState == State::Flat_In;
  if (flat)
    m_CurrentHorizontalSpeed =
        MoveTowards(m_CurrentHorizontalSpeed, 0, settings.HorizontalSlowDownFromSlide * Utils::DeltaTime);
  else Owner.Steer(m_CurrentHorizontalSpeed, Mind().HorizontalInput(), settings);

  // Read before the action is consumed. That happens whether or not it can jump, so a jump asked
  // for in Flat_In is dropped and not kept for later.
  const bool jumps = Wants(Action::Jump) && !flat;
  Mind().ConsumeCurrentAction(Action::Jump);
  Owner.Fall(m_CurrentHorizontalSpeed * settings.Speed,
             jumps ? JumpSpeed(settings.JumpHeight, settings.Gravity) : Owner.Controller().Velocity().y,
             settings.Gravity, jumps);

  m_SwitchDirection = !Owner.IsLookingAtTarget();
  UpdateAnimationState();
}

// The first match wins. Losing the ground comes before growing heavy, so a heavy request made at
// an edge is left for the air context.
void KodamaAgilityGroundContext::TestTransitions() {
  if (Owner.TryTransitionToSlide()) return;
  if (m_CustomState == State::Idle && Wants(Action::PickupApple) && !m_SwitchDirection) GoTo(Contexts::PickupApple);
  else if (!Owner.Controller().IsGrounded()) GoTo(Contexts::InAir);
  else if (IsFlat()) Mind().ConsumeCurrentAction(Action::Heavy);
  else if (Wants(Action::Heavy)) GoTo(Contexts::HeavyGround);
}

bool KodamaAgilityGroundContext::CanMove() const {
  switch (m_CustomState) {
    case State::None:
    case State::Idle:
    case State::Run:
    case State::Land:
    case State::Land_Tr_Run:
    case State::Flat_In: return true;
    default: return false;
  }
}

bool KodamaAgilityGroundContext::IsFlat() const {
  return m_CustomState == State::Flat_In || m_CustomState == State::Flat_Loop || m_CustomState == State::Flat_Out;
}

// Used while the sub-state is None. Hiding beats the way it came; otherwise the context it left
// picks the animation, and a wish for Friendship counts only if none of those apply.
KodamaGroundState KodamaAgilityGroundContext::EntryState() const {
  if (Mind().ShouldHideFromPlayer()) return State::Tr_Hidden;
  if (CameFrom(Contexts::SlideInAir)) return State::Flat_In;
  if (CameFrom(Contexts::InAir)) return m_CurrentHorizontalSpeed == 0 ? State::Land : State::Land_Tr_Run;
  if (CameFrom(Contexts::HeavyGround) || CameFrom(Contexts::HeavyInAir)) return State::Heavy_Tr_Ground;
  return Wants(Action::Friendship) ? State::NoticeMe : State::Idle;
}

void KodamaAgilityGroundContext::UpdateAnimationState() {
  const bool hides = Mind().ShouldHideFromPlayer();
  const bool moves = m_CurrentHorizontalSpeed != 0;
  const MainCharacterContextFSM* girl = GirlMoves();
  auto chance = [](float probability) { return Random::Shared().Value() < probability; };
  auto finished = [&](State next) { if (Finished()) SwitchToState(next); };

  switch (m_CustomState) {
    case State::None: return SwitchToState(EntryState());
    case State::Idle:
      if (hides) return SwitchToState(State::Tr_Hidden);
      if (Mind().CanDoNoticeMe() && m_NoticeMeRandomTimer.IsElapsed()) {
        if (PerFrame::Happens(ChanceOfNoticeMe)) SwitchToState(State::NoticeMe);
      } else if (Wants(Action::NoticeMe)) {
        SwitchToState(State::NoticeMe);
      } else if (m_SwitchDirection) {
        SwitchToState(State::Idle_ChangeDir);
      } else if (Owner.IsMovingHorizontally()) {
        SwitchToState(State::Run);
      }
      return;
    case State::Run:
      if (hides) return SwitchToState(State::Tr_Hidden);
      // Land doubles as a stopping animation: a setting of 0.3 plays it on about three stops in
      // ten, and otherwise it goes straight to Idle.
      if (!Owner.IsMovingHorizontally() || m_SwitchDirection)
        SwitchToState(chance(Owner.Settings.Ground.RandomToPlayStopAnimation) ? State::Land : State::Idle);
      else if (Wants(Action::NoticeMe)) SwitchToState(State::NoticeMe);
      return;
    case State::Run_Tr_Idle:
      if (moves && Progress() >= 0.5f) return SwitchToState(State::Run);
      return finished(State::Idle);
    case State::Land:
    case State::Land_Tr_Run: return finished(moves ? State::Run : State::Run_Tr_Idle);
    case State::Heavy_Tr_Ground:
      // EnterState chose one of two animations. The standing one is followed by Land, the walking
      // one directly by Idle.
      return finished(m_Animation == Animation::Kodama_Heavy_Tr_Ground ? State::Land : State::Idle);
    case State::Idle_ChangeDir:
    case State::NoticeMe:
    case State::Flat_Out: return finished(State::Idle);

    case State::Tr_Hidden: return finished(State::Hidden_Idle);
    case State::Hidden_Idle:
      if (!hides) SwitchToState(State::Hidden_Tr_Ground);
      else if (girl && girl->ShouldApplyHeavyWeight() && Mind().GetSqrDistanceToPlayer() < SqrDistanceToBeScared)
        SwitchToState(State::Hidden_Scared);
      return;
    case State::Hidden_Scared:
      // It stays scared until her heavy stand is over and its own animation has finished, even if
      // she moves further off.
      if (!girl || !girl->IsInHeavyGround()) finished(State::Hidden_Idle);
      return;
    case State::Hidden_Tr_Ground: return finished(State::Land);

    case State::Flat_In: return finished(State::Flat_Loop);
    case State::Flat_Loop:
      if (std::fabs(Mind().GetPlayerPosition().x - Owner.Position().x) < Owner.Settings.Ground.DistanceToGoToFlatOut)
        SwitchToState(State::Flat_Out);
      return;
  }
}

void KodamaAgilityGroundContext::EnterState(State state) {
  switch (state) {
    case State::Idle: m_NoticeMeRandomTimer.Start(TimeBeforeNoticeMe); break;
    case State::NoticeMe: Mind().ConsumeCurrentAction(Action::NoticeMe); break;
    // The cases fall through from the most work to the least: this one picks its animation, then
    // turns to the target like Hidden_Tr_Ground, then stops and clears the mind's requests like
    // the hiding ones, so that nothing asked for earlier goes off afterwards.
    case State::Heavy_Tr_Ground:
      PlayAnimation(Owner.IsMovingHorizontally() ? Animation::Kodama_Heavy_Walk_Tr_Agility
                                                 : Animation::Kodama_Heavy_Tr_Ground);
      [[fallthrough]];
    case State::Hidden_Tr_Ground: Owner.LookAtTarget(); [[fallthrough]];
    case State::Tr_Hidden:
    case State::Hidden_Idle:
    case State::Hidden_Scared:
      m_CurrentHorizontalSpeed = 0;
      Mind().ResetAllActions(true);
      break;
    default: break;
  }
  PlaySubState();
}

KodamaAgilityGroundContext::SubStateTable KodamaAgilityGroundContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Idle, A::Kodama_Agility_Ground_Idle},
      {State::Idle_ChangeDir, A::Kodama_Agility_Ground_Idle_ChangeDir, true},
      {State::Run, A::Kodama_Agility_Ground_Run},
      {State::Run_Tr_Idle, A::Kodama_Agility_Ground_Run_Tr_Idle},
      {State::Land, A::Kodama_Agility_Ground_Land},
      {State::Land_Tr_Run, A::Kodama_Agility_Ground_Land_Tr_Run},
      {State::Tr_Hidden, A::Kodama_Agility_Ground_Tr_Hidden},
      {State::Hidden_Tr_Ground, A::Kodama_Agility_Hidden_Tr_Ground},
      {State::NoticeMe, A::Kodama_Agility_NoticeMe},
      {State::Flat_In, A::Kodama_Agility_Ground_Flat_In},
      {State::Flat_Out, A::Kodama_Agility_Ground_Flat_Out},
      {State::Hidden_Scared, A::Kodama_Agility_Ground_HiddenScared},
  };
  return Rows;
}

KodamaAgilityGroundContext::SynchTable KodamaAgilityGroundContext::Synchs() const {
  using A = Animation;
  static constexpr Synch Rows[] = {{A::Kodama_Agility_Ground_Run, A::Kodama_Agility_Ground_Land_Tr_Run, 4}};
  return Rows;
}

// --- in the air --------------------------------------------------------------------------------------------------

void KodamaAgilityInAirContext::Begin() {
  BeginOnFoot();
  UpdateAnimationState();
  m_CurrentHorizontalSpeed = Owner.Controller().Velocity().x / Owner.Settings.InAir.Speed;
  m_HorizontalInputAtEntry = Mind().HorizontalInput();
  // Upward velocity tells a jump from a step over an edge. Only a jump without input is aimed at
  // the target; a fall without input is steered towards zero.
  const bool jumped = Owner.Controller().Velocity().y > 0;
  if (m_HorizontalInputAtEntry == 0 && jumped) m_HorizontalInputAtEntry = JumpAfterTarget();
}

// Who jumps from where it waits jumps as far as she has.
float KodamaAgilityInAirContext::JumpAfterTarget() const {
  const KodamaInAirSettings& settings = Owner.Settings.InAir;
  const float way = Mind().GetDistanceToTarget(Mind().TargetActionPosition());
  // With a MaxJump of 4 and a MinDistanceToFollow of 1, a way of -2 gives -0.5, a way of 10 is
  // clamped to 1, and a way of 0.5 gives no push.
  return std::fabs(way) > settings.MinDistanceToFollow ? Clamp(way / settings.MaxJump, -1.0f, 1.0f) : 0;
}

void KodamaAgilityInAirContext::Update() {
  const KodamaInAirSettings& settings = Owner.Settings.InAir;
  Owner.Steer(m_CurrentHorizontalSpeed, m_HorizontalInputAtEntry, settings);
  Owner.Fall(m_CurrentHorizontalSpeed * settings.Speed, Owner.Controller().Velocity().y, settings.Gravity);
  UpdateAnimationState();
}

// Goes one way from Tr_In through Arc to Fall, and rising again does not bring it back; a new
// Begin does. Arc lasts as long as its animation, whatever the speed.
void KodamaAgilityInAirContext::UpdateAnimationState() {
  const bool rises = Owner.Controller().Velocity().y > Owner.Settings.InAir.MinVelocityToPlayUpAnimation;
  switch (m_CustomState) {
    case State::None: return SwitchToState(rises ? State::Tr_In : State::Arc);
    case State::Tr_In:
      if (!rises) SwitchToState(State::Arc);
      return;
    case State::Arc:
      if (Finished()) SwitchToState(State::Fall);
      return;
    case State::Fall: return;
  }
}

void KodamaAgilityInAirContext::TestTransitions() {
  if (Owner.TryTransitionToSlide()) return;
  if (Owner.Controller().IsGrounded()) GoTo(Contexts::Ground);
  else if (Wants(Action::Heavy)) GoTo(Contexts::HeavyInAir);
}

KodamaAgilityInAirContext::SubStateTable KodamaAgilityInAirContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{State::Tr_In, Animation::Kodama_Agility_InAir_In},
                                           {State::Arc, Animation::Kodama_Agility_InAir_Arc},
                                           {State::Fall, Animation::Kodama_Agility_InAir_Fall}};
  return Rows;
}

}  // namespace Talvo
