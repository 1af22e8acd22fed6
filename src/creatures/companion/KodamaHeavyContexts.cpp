/*
 * Runs the heavy form in two contexts, one on the ground and one in the air, that hand over to
 * each other as ground is lost or met. In both, Update moves the body and then advances the
 * animation state, while TestTransitions decides about leaving. Their first state depends on the
 * context they came from, so that landing or dropping off an edge does not play the transformation
 * again.
 */
#include "creatures/companion/KodamaHeavyContexts.h"

#include "core/time/PerFrame.h"
#include "platform/math/Random.h"

namespace Talvo {

namespace {
constexpr int StompFrame = 12;                     // of both transformations: from here on it is heavy
constexpr float TimeToAllowLeaving = 0.85f;        // of the one on the ground
}  // namespace

// --- on the ground -----------------------------------------------------------------------------------------------

void KodamaHeavyGroundContext::Begin() {
  BeginOnFoot();
  UpdateAnimationState();
  m_CurrentHorizontalSpeed = 0;
}

void KodamaHeavyGroundContext::Update() {
  const KodamaHeavySettings& settings = Owner.Settings.Heavy;
  // Steering works on the signed part, which Speed then turns into units: at the default Speed of
  // 0.5, a part of -1 asks for -0.5 units per second.
  Owner.Steer(m_CurrentHorizontalSpeed, Mind().HorizontalInput(), settings);
  Owner.Fall(m_CurrentHorizontalSpeed * settings.Speed, Owner.Controller().Velocity().y, settings.Gravity);
  UpdateAnimationState();
}

void KodamaHeavyGroundContext::TestTransitions() {
  if (Owner.TryTransitionToSlide()) return;
  const bool grounded = Owner.Controller().IsGrounded();
  // While heaviness is wanted, only a slide or lost ground leads out. Once it is not, the context
  // still waits for ground, and a transformation must be past 0.85 of its length; other states may
  // be left at once.
  if (Wants(Action::Heavy)) {
    if (!grounded) GoTo(Contexts::HeavyInAir);
  } else if (grounded && (m_CustomState != State::Transformation || Progress() > TimeToAllowLeaving)) {
    GoTo(Contexts::Ground);
  }
}

void KodamaHeavyGroundContext::UpdateAnimationState() {
  const bool moves = Owner.IsMovingHorizontally();
  auto finished = [&](State next) { if (Finished()) SwitchToState(next); };
  switch (m_CustomState) {
    case State::None:
      return SwitchToState(CameFrom(Contexts::HeavyInAir) ? State::LandFromAir : State::Transformation);
    case State::Transformation:
      // On from frame 13 to the end. It is set before the switch to Idle, so it is already false
      // when Idle begins.
      Owner.Controller().State().Breaking = Frame() > StompFrame && !Finished();
      return finished(State::Idle);
    case State::Idle: return moves ? SwitchToState(State::Tr_Walk) : MayBlink();
    case State::Tr_Walk: return finished(State::Walk);
    case State::Walk:
      if (!moves) SwitchToState(State::Walk_Tr_Idle);
      return;
    case State::Walk_Tr_Idle: return finished(State::LandFromAir);   // which settles it
    case State::LandFromAir:
    case State::Idle_Variation: return finished(State::Idle);
  }
}

void KodamaHeavyGroundContext::MayBlink() {
  const KodamaHeavySettings& settings = Owner.Settings.Heavy;
  if (!PerFrame::Happens(settings.BlinkProbability)) return;
  const bool elapsed = m_BlinkTimer.IsElapsed();
  if (elapsed) SwitchToState(State::Idle_Variation);
  // A lucky draw during the cooldown changes nothing. A timer that was never started is set going
  // here too, or no cooldown would ever run out.
  if (elapsed || !m_BlinkTimer.IsStarted())
    m_BlinkTimer.Start(Random::Shared().Range(settings.BlinkMinCooldown, settings.BlinkMaxCooldown));
}

void KodamaHeavyGroundContext::EnterState(State state) {
  if (state == State::Tr_Walk) Owner.LookAtTarget();
  PlaySubState();
}

KodamaHeavyGroundContext::SubStateTable KodamaHeavyGroundContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {State::Transformation, A::Kodama_Heavy_Ground_Transformation},
      {State::LandFromAir, A::Kodama_Heavy_InAir_Landing},
      {State::Idle, A::Kodama_Heavy_Ground_Idle},
      {State::Idle_Variation, A::Kodama_Heavy_Ground_Blink},
      {State::Tr_Walk, A::Kodama_Heavy_Tr_Walk},
      {State::Walk, A::Kodama_Heavy_Walk},
      {State::Walk_Tr_Idle, A::Kodama_Heavy_Walk_Tr_Idle},
  };
  return Rows;
}

// --- in the air --------------------------------------------------------------------------------------------------

void KodamaHeavyInAirContext::Begin() {
  BeginOnFoot();
  // Unlike on the ground, it breaks during the whole stay, in the hang as well as in the fall.
  Owner.Controller().State().Breaking = true;
  UpdateAnimationState();
}

void KodamaHeavyInAirContext::Update() {
  // Hangs in place while the transformation is below frame 12. Coming from HeavyGround the state
  // is Falling from the start, so it drops without a pause.
  const bool hangs = m_CustomState == State::Transformation && Frame() < StompFrame;
  if (hangs) Owner.Controller().Move({}, false);
  else Owner.Fall(0, Owner.Controller().Velocity().y, Owner.Settings.Heavy.Gravity);
  UpdateAnimationState();
}

void KodamaHeavyInAirContext::UpdateAnimationState() {
  if (m_CustomState == State::None)
    SwitchToState(CameFrom(Contexts::HeavyGround) ? State::Falling : State::Transformation);
  else if (m_CustomState == State::Transformation && Finished()) SwitchToState(State::Falling);
}

void KodamaHeavyInAirContext::TestTransitions() {
  // Whether heaviness is still wanted is not asked here: it lasts until the landing, and
  // HeavyGround decides then. A slide goes first and rules out the second GoTo.
  if (!Owner.TryTransitionToSlide() && Owner.Controller().IsGrounded()) GoTo(Contexts::HeavyGround);
}

KodamaHeavyInAirContext::SubStateTable KodamaHeavyInAirContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{State::Transformation, Animation::Kodama_Heavy_InAir_Transformation},
                                           {State::Falling, Animation::Kodama_Heavy_InAir_Fall}};
  return Rows;
}

}  // namespace Talvo
