/*
 * Steps the bird through the sub-states of its stances. The shared base starts each stance at None
 * and calls UpdateStance until the bird is asked to be gone; DesiredBirdAction then picks the next
 * sub-state, and entering it writes BirdCurrentAction as the answer. Flying and landed rise into a
 * scream, hold it until idle is wanted and come back, while the low stance hands over to Landed
 * for it. The acting context only scales the pivot for the length of a scene.
 */
#include "creatures/birdboss/BirdBossContexts.h"

#include "core/TransformExtensions.h"

namespace Talvo {

// --- flying ------------------------------------------------------------------------------------------------------

BirdBossFlyContext::SubStateTable BirdBossFlyContext::SubStates() const {
  using A = Animation;
  using S = AnimationState;
  static constexpr SubStateEntry Rows[] = {
      {S::Appear, A::BirdBoss_Fly_Appear},
      {S::Idle, A::BirdBoss_Fly_Idle},
      {S::Tr_Scream_Low, A::BirdBoss_Fly_LowIdle_Tr_Scream},
      {S::Tr_Scream, A::BirdBoss_Fly_Tr_Scream},
      {S::Scream, A::BirdBoss_Fly_Scream},
      {S::SuperScream, A::BirdBoss_Fly_SuperScream},
      {S::Scream_Tr_Idle, A::BirdBoss_Fly_Scream_Tr_Idle},
      {S::Disappear, A::BirdBoss_Fly_Disappear},
  };
  return Rows;
}

BirdBossFlyContext::SynchTable BirdBossFlyContext::Synchs() const {
  using A = Animation;
  static constexpr Synch Rows[] = {
      {A::BirdBoss_Fly_Tr_Scream, A::BirdBoss_Fly_LowIdle_Tr_Scream, 11},
      {A::BirdBoss_Fly_Tr_Scream, A::BirdBoss_Fly_Idle, 2, 5, 6},
  };
  return Rows;
}

void BirdBossFlyContext::EnterState(AnimationState state) {
  // With AnimationTimeScale at 0.5, these three get 0.5 while Idle, the transitions and
  // SuperScream still get 1.
  const bool hasOwnSpeed =
      state == AnimationState::Appear || state == AnimationState::Scream || state == AnimationState::Disappear;
  PlaySubState(hasOwnSpeed ? Owner.AnimationTimeScale : 1);
  // SuperScream is reported as Idle at first, so IsInSuperScream stays false until UpdateStance
  // sees frame 10.
  Owner.BirdCurrentAction = state == AnimationState::SuperScream ? BirdAction::Idle : ActionOf(state);   // not yet
}

void BirdBossFlyContext::UpdateStance() {
  // A scream asked for at frame 10 goes through the low transition first, at frame 16 straight to
  // Tr_Scream; both ways meet there.
  constexpr int LowestFrame = 7, LastLowFrame = 15;   // of the idle: the wings are down
  switch (m_CustomState) {
    case AnimationState::None: return SwitchToState(AnimationState::Appear);
    case AnimationState::Appear:
      if (Finished()) SwitchToState(AnimationState::Idle);
      return;
    case AnimationState::Idle:
      if (Wants(BirdAction::SuperScream)) SwitchToState(AnimationState::SuperScream);
      else if (Wants(BirdAction::Scream))
        SwitchToState(Frame() >= LowestFrame && Frame() <= LastLowFrame ? AnimationState::Tr_Scream_Low
                                                                        : AnimationState::Tr_Scream);
      return;
    case AnimationState::Tr_Scream_Low:
      if (Finished()) SwitchToState(AnimationState::Tr_Scream);
      return;
    case AnimationState::Tr_Scream:
      if (Finished()) SwitchToState(AnimationState::Scream);
      else ReportFrom(18, BirdAction::Scream);
      return;
    case AnimationState::SuperScream:
      // Idle looks at the wish again, so a super scream that is still wanted starts over.
      if (Finished()) SwitchToState(AnimationState::Idle);
      else ReportFrom(10, BirdAction::SuperScream);
      return;
    case AnimationState::Scream:
    case AnimationState::Scream_Tr_Idle: return UpdateScream();
    case AnimationState::Disappear: return;
  }
}

// --- flying up ---------------------------------------------------------------------------------------------------

BirdBossFlyUpContext::SubStateTable BirdBossFlyUpContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{AnimationState::SuperScream, Animation::BirdBoss_FlyUp_Scream}};
  return Rows;
}

void BirdBossFlyUpContext::UpdateStance() {
  // Nothing here waits for an animation: Appear lasts one step, Idle until either scream is
  // wanted. Both wishes lead to SuperScream, which is also what gets reported, and as it has no
  // branch of its own only Disappear ends it.
  if (m_CustomState == AnimationState::None) SwitchToState(AnimationState::Appear);
  else if (m_CustomState == AnimationState::Appear) SwitchToState(AnimationState::Idle);
  else if (m_CustomState == AnimationState::Idle && (Wants(BirdAction::Scream) || Wants(BirdAction::SuperScream)))
    SwitchToState(AnimationState::SuperScream);
}

// --- landed ------------------------------------------------------------------------------------------------------

BirdBossLandedContext::SubStateTable BirdBossLandedContext::SubStates() const {
  using A = Animation;
  using S = AnimationState;
  // Disappear needs no row: HasDisappeared is true at once outside the flight, so the stance is
  // left at the next TestTransitions and the picture left behind does the fading.
  static constexpr SubStateEntry Rows[] = {
      {S::Idle, A::BirdBoss_Landed_Idle},
      {S::Tr_Scream, A::BirdBoss_Landed_Tr_Scream},
      {S::Scream, A::BirdBoss_Landed_Scream},
      {S::SuperScream, A::BirdBoss_Landed_SuperScream},
      {S::Scream_Tr_Idle, A::BirdBoss_Landed_Scream_Tr_Idle},
  };
  return Rows;
}

BirdBossLandedContext::SynchTable BirdBossLandedContext::Synchs() const {
  static constexpr Synch Rows[] = {{Animation::BirdBoss_Landed_Tr_Scream, Animation::BirdBoss_LandedLow_Tr_Scream, 5}};
  return Rows;
}

void BirdBossLandedContext::EnterState(AnimationState state) {
  BirdBossStance::EnterState(state);
  // Coming from Idle, the rise plays from its beginning. After a scene the base has started it
  // already, and the call below moves it on to frame 5.
  if (state != AnimationState::Tr_Scream || !CameFrom(Contexts::Acting)) return;
  Owner.PlayAnimationAtFrame(m_Animation, 5, 1);   // half risen already, as the scripted scene left it
  Owner.Object().Translate({0.5f, 0.5f, 0.5f});
}

void BirdBossLandedContext::UpdateStance() {
  switch (m_CustomState) {
    case AnimationState::None:
      // Both of these begin the scream without looking at the wish: the low stance comes here only
      // once a scream was wanted and its own rise is over. From Invisible the bird starts in Idle.
      return SwitchToState(CameFrom(Contexts::Acting) || CameFrom(Contexts::LandedLow) ? AnimationState::Tr_Scream
                                                                                       : AnimationState::Idle);
    case AnimationState::Idle:
      if (Wants(BirdAction::SuperScream)) SwitchToState(AnimationState::SuperScream);
      else if (Wants(BirdAction::Scream)) SwitchToState(AnimationState::Tr_Scream);
      return;
    case AnimationState::Tr_Scream:
      if (Finished()) SwitchToState(AnimationState::Scream);
      else ReportFrom(20, BirdAction::Scream);
      return;
    case AnimationState::SuperScream:
      // No ReportFrom here, unlike in flight: the base has reported SuperScream on entering.
      if (Finished()) SwitchToState(AnimationState::Idle);
      return;
    case AnimationState::Scream:
    case AnimationState::Scream_Tr_Idle: return UpdateScream();
    case AnimationState::Disappear: return;
  }
}

// --- landed low --------------------------------------------------------------------------------------------------

void BirdBossLandedLowContext::Begin() {
  // Has to be read before the base's Begin, which enters the first sub-state at once and mirrors
  // the scale from this value.
  m_InitialXScale = Owner.Object().LocalScale().x;
  BirdBossStance::Begin();
}

void BirdBossLandedLowContext::End(BirdBossCharacterStates) {
  // Runs on both ways out, to Landed and to Invisible, so the next stance finds the object a unit
  // higher and unmirrored.
  Owner.Object().Translate({0, 1});
  SetLocalScaleX(Owner.Object(), m_InitialXScale);
}

BirdBossLandedLowContext::SubStateTable BirdBossLandedLowContext::SubStates() const {
  using A = Animation;
  static constexpr SubStateEntry Rows[] = {
      {AnimationState::Appear, A::BirdBoss_LandedLow_Appear},
      {AnimationState::Idle, A::BirdBoss_LandedLow_Idle},
      {AnimationState::Tr_Scream, A::BirdBoss_LandedLow_Tr_Scream},
  };
  return Rows;
}

void BirdBossLandedLowContext::EnterState(AnimationState state) {
  BirdBossStance::EnterState(state);
  // Taken from the saved scale, not the current one, so repeating it is harmless: with 1 saved,
  // Appear, Idle and Tr_Scream each set -1. Disappear leaves the scale as it is, for LeavePicture
  // to copy.
  if (state != AnimationState::Disappear) SetLocalScaleX(Owner.Object(), -m_InitialXScale);
}

void BirdBossLandedLowContext::UpdateStance() {
  if (m_CustomState == AnimationState::None) SwitchToState(AnimationState::Appear);
  else if (m_CustomState == AnimationState::Appear && Finished()) SwitchToState(AnimationState::Idle);
  else if (m_CustomState == AnimationState::Idle && Wants(BirdAction::Scream)) SwitchToState(AnimationState::Tr_Scream);
  else if (m_CustomState == AnimationState::Tr_Scream && Finished()) GoTo(Contexts::Landed);
}

// --- in a scripted scene -----------------------------------------------------------------------------------------

void BirdBossActingContext::Begin() {
  ActingContext::Begin();
  m_Scale = Owner.Pivot().LocalScale();
  // Parameters must be set before the scene begins. The multiplier is kept here, so End undoes
  // exactly what was applied even if other parameters are set meanwhile.
  m_ScaleMultiplier = Parameters->ScaleMultiplier;
  Owner.ApplyLocalScaleMultiplier(m_ScaleMultiplier);
}

void BirdBossActingContext::End(BirdBossCharacterStates next) {
  // Dividing keeps a turn made during the scene: with 1.5, x goes from 1 to 1.5, is turned to -1.5
  // and ends at -1. A multiplier of 0 can't be divided out, so the scale saved in Begin comes back
  // instead, without such a turn.
  if (m_ScaleMultiplier != 0) Owner.ApplyLocalScaleMultiplier(1 / m_ScaleMultiplier);
  else Owner.Pivot().SetLocalScale(m_Scale);
  ActingContext::End(next);
}

}  // namespace Talvo
