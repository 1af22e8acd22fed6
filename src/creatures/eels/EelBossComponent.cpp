/*
 * Drives a boss eel that chases the girl, bites, twists, splits and dies. Commands wait in
 * m_Actions and normally begin only from Idle; SetAction turns a command into an animation
 * context, SetAnimationContext carries out what happens on entry, and UpdateAnimationContext
 * watches the animation to lead on to the next context. Each update runs in that order before
 * speed and movement. While it threatens, bites or dies the eel may hold the girl's controls and
 * rumble her pad, and both have to be given back on every way out.
 */
#include "creatures/eels/EelBossComponent.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "creatures/eels/EelSwimming.h"
#include "input/CustomInputManager.h"
#include "platform/math/Random.h"
#include "save/progress/AchievementManager.h"

namespace Talvo {

FIELDS(EelBossComponent, m_Head, m_HeadFrontSprite, m_RootBone, m_BodyRenderer, m_SortingLayer, m_SortingOrder,
       m_SpeedSmoothTime, m_SpeedAfterStrongBite, m_SpeedAfterSmallBite, m_SmoothTimeAfterBite, m_CatchUpDistance,
       m_CatchUpMultiplier, m_FastSmoothTime, m_ThreatSpeed, m_LittleEelsController, m_DeathCamera,
       m_DeathZoomOutCamera, m_FewFishesParticles, m_LoadFishesParticles, m_TurtleSwimParticles, m_HeadSwingDirection,
       m_HeadSwingAmplitude, m_HeadSwingFrequency, m_HeadSwingSmoothTime, m_HalfTwistSyncronization,
       m_FullTwistSyncronization, m_BiteAcceleration, m_BiteAccelerationScale, m_MaxMissedStrongBiteDelay,
       m_LongEelsEmitter, m_BoneRotationSpeed, m_BonePropagationSpeed, m_BoneLength, m_BoneMovementResolution,
       m_ThreatDistance, m_BiteDistance, m_SmallBiteDistance, m_DisappearSmoothTime, m_SplitDeceleration,
       m_DeathDistance, m_PrepareToDieDuration, m_EelToSync, OpenMouthAfterBite);

namespace {

using Context = EelBossComponent::AnimationContext;
using Sounds = SoundIds::EVENTS;

constexpr NameId AppearAnimation("Eel_Appear"), IdleAnimation("Eel_Idle"), IdleMouthAnimation("Eel_IdleMouth"),
    HalfTwistAnimation("Eel_Turn_180"), FullTwistAnimation("Eel_Turn_360"), SmallBiteAnimation("Eel_Bite"),
    StrongBiteInAnimation("Eel_StrongBiteIn"), StrongBitePrepareOutAnimation("Eel_StrongBitePrepareOut"),
    StrongBiteOutAnimation("Eel_StrongBiteOut"), SplitAnimation("Eel_Divide"), DieAnimation("Eel_Die"),
    TurtleSwimAnimation("Eel_TurtleSwim"), TurtleDisappearAnimation("Eel_TurtleDisappear"), DeathTrigger("Death");

constexpr float ZoomOutTime = 0.4f, BodyStopsTime = 0.43f;   // of the death animation
constexpr float StandsStill = 0.01f;                         // units per second
constexpr int DepthTestAlways = 8;

enum class Swing { Keep, On, Off };
struct Entry {                                               // what happens as a context begins
  Context context;
  NameId animation = 0;
  Swing swing = Swing::Keep;
  std::uint32_t sound = AudioManager::INVALID_EVENT_ID;
};
// An animation of 0 leaves the current one running: Catch and MissedStrongBite go on with what
// plays, and Die is started by a trigger instead. WaitForSplit and Deactivated have no entry, so
// coming into them changes nothing but the context.
const Entry Entries[] = {
    {Context::Appear, AppearAnimation},
    {Context::Idle, IdleAnimation, Swing::On},
    {Context::IdleMouth, IdleMouthAnimation, Swing::On},
    {Context::Catch, 0, Swing::On},
    {Context::Threat, StrongBiteInAnimation, Swing::Off, Sounds::PLAY_SFX_BOSSEEL_LONGBITE_START},
    {Context::PrepareForBite, StrongBitePrepareOutAnimation, Swing::Off},
    {Context::StrongBite, StrongBiteOutAnimation, Swing::Off},
    {Context::MissedStrongBite, 0, Swing::Off},
    {Context::SmallBite, SmallBiteAnimation, Swing::Off, Sounds::PLAY_SFX_BOSSEEL_SHORTBITE},
    {Context::Reorientate, HalfTwistAnimation, Swing::On, Sounds::PLAY_SFX_BOSSEEL_TWIST},
    {Context::Twist, FullTwistAnimation, Swing::On, Sounds::PLAY_SFX_BOSSEEL_TWIST},
    {Context::Split, SplitAnimation, Swing::Off, Sounds::STOP_SFX_BOSSEEL_IDLE},
    {Context::PrepareToDieThreating, StrongBiteInAnimation, Swing::Off},
    {Context::Die, 0, Swing::Off, Sounds::STOP_SFX_BOSSEEL_IDLE},
    {Context::Disappear, TurtleDisappearAnimation, Swing::Off},
};

void Show(SceneObject* object, bool active) {
  if (object) object->SetActive(active);
}
void PlayAll(const std::vector<Ref<ParticleSystem>>& all) {
  for (ParticleSystem* particles : all)
    if (particles) particles->Play();
}

}  // namespace

void EelBossComponent::OnCreate() {
  DressBody(m_BodyRenderer, m_RootBone, m_SortingLayer, m_SortingOrder);
  const std::size_t bones = m_RootBone ? m_RootBone->Children().size() : 0;
  // At least one sample per bone is needed, and a negative value would become a huge size in the
  // cast below. Twelve bones at a resolution of 4 make 48 samples.
  m_BoneMovementResolution = Max(m_BoneMovementResolution, 1);
  m_CurrentRotationOffset.resize(bones);
  m_Samples.resize(bones * static_cast<std::size_t>(m_BoneMovementResolution));
}

// The pursuer, the rumble and the hold on the girl lie outside this component and would otherwise
// stay as they are.
void EelBossComponent::OnDisable() {
  if (IsPursuer()) PlayerPursuer = nullptr;
  StopThreat();
  HoldGirl(false, false);
}

void EelBossComponent::OnUpdate() {
  if (!m_Path || Utils::DeltaTime == 0) return;
  UpdatePlayerInfo();
  UpdateActions();
  UpdateAnimationContext();
  // Asked after the contexts are updated, since one of them may just have ended in Deactivated.
  if (m_AnimationContext == Context::Deactivated) return;
  UpdateSpeed();
  UpdateMovement();
  m_InterpolationTimer.StopIfElapsed();
}

void EelBossComponent::UpdatePlayerInfo() {
  const MainCharacterContextFSM* girl = GirlMoves();
  const bool boosts = girl && girl->IsInDiveBoost();
  // True only in the frame in which a boost begins. The exchange stands to the left of && so that
  // the memory is also renewed when she does not boost.
  m_PlayerJustStartedBoost = !std::exchange(m_WasPlayerInBoost, boosts) && boosts;
  const ChaseCharacterController* chase = GirlsChase();
  // An eel on the path of her chase claims the shared pursuer; one that is not there gives up only
  // its own claim.
  if (chase && m_Path == chase->Path()) PlayerPursuer = this;
  else if (IsPursuer()) PlayerPursuer = nullptr;
}

// --- commands ----------------------------------------------------------------------------------------------------

void EelBossComponent::SetNextAction(Action action, int actionParams) {
  // Once its death is prepared, the only command still accepted is to disappear.
  if (action == Action::Disappear || !m_RejectNonPrioritaryActions) m_Actions.push_back({action, actionParams});
}

// Also revives an eel that has split or been deactivated: it drops the old action and is enabled
// again. In other cases the action and the queue carry over to the new path.
void EelBossComponent::StartChase(BezierCurve* newPath, float positionOnPath, float speed, MovementType movementType,
                                  bool appear) {
  const bool splits = m_CurrentAction.Action == Action::Split;
  if (splits || m_AnimationContext == Context::Deactivated) {   // its last chase ended so, or it had gone
    m_CurrentAction = NoAction;
    if (!m_RejectNonPrioritaryActions) m_Actions.clear();   // its end stays ahead of it
    SetEnabled(true);
  }
  SetAnimationContext(appear ? Context::Appear : Context::Idle);
  SetOnPath(newPath, positionOnPath, speed);
  m_MovementType = movementType;
}

void EelBossComponent::PrepareToDie() {
  m_Actions.clear();
  // Queued before the rejection is switched on, or Die itself would be refused.
  SetNextAction(Action::Die, static_cast<int>(ActionParams::DisableLongEels));
  m_PrepareToDieTimer.Start(m_PrepareToDieDuration);
  m_RejectNonPrioritaryActions = true;
}

void EelBossComponent::UpdateActions() {
  // Split gives way to nothing here; only StartChase clears it. Die gives way to Disappear alone.
  if (m_CurrentAction.Action == Action::Split) return;
  if (m_CurrentAction.Action == Action::Die) {
    if (m_Actions.empty() || m_Actions.front().Action != Action::Disappear) return;
    SetAction({Action::Disappear, 0});
    m_Actions.clear();
    return;
  }
  // The context is Idle as soon as it is set, while the animator may follow later; asking for both
  // keeps a command from starting too early.
  if (m_AnimationContext != Context::Idle || !IsPlaying(IdleAnimation)) return;
  // Back in idle, the last action is over. It must be cleared first because SetAction ignores an
  // action equal to the current one: of two small bites in a row the second would be lost.
  if (m_CurrentAction.Action != Action::None) SetAction(NoAction);
  if (m_Actions.empty()) return;
  const EelAction next = m_Actions.front();
  m_Actions.pop_front();
  SetAction(next);
}

void EelBossComponent::SetAction(EelAction action) {
  if (action.Action == m_CurrentAction.Action) return;
  switch (action.Action) {
    case Action::None: break;
    case Action::Reorientate: {
      SetAnimationContext(Context::Reorientate);
      const Vector3 scale = Head()->LocalScale();
      // The head is mirrored at once, while the half twist turns over time. A second reorientation
      // restores the scale: 1, -1, 1.
      Head()->SetLocalScale({scale.x, -scale.y, scale.z});
      break;
    }
    case Action::Twist: SetAnimationContext(Context::Twist); break;
    case Action::StrongBite: SetAnimationContext(Context::Catch); break;
    // As the pursuer it has to come near the girl first; otherwise it bites on the spot.
    case Action::SmallBite: SetAnimationContext(IsPursuer() ? Context::Catch : Context::SmallBite); break;
    case Action::Split: SetAnimationContext(m_EelToSync ? Context::WaitForSplit : Context::Split); break;
    case Action::Die:
      // Death also begins with an approach; the camera and the fishes start already here, ahead of
      // the Die context.
      SetAnimationContext(Context::Catch);
      Show(m_DeathCamera, true);
      PlayAll(m_LoadFishesParticles);
      break;
    case Action::Disappear:
      SetAnimationContext(Context::Disappear);
      Show(m_DeathCamera, false);
      break;
  }
  ApplyParams(action.Params);
  m_CurrentAction = action;
}

// The parameters are bits and may be combined: top and bottom together give the double eel.
// SkipPlay is written for each new action, so one without DisableLongEels allows the long eels
// again.
void EelBossComponent::ApplyParams(int params) {
  auto has = [&](ActionParams param) { return (params & static_cast<int>(param)) != 0; };
  if (has(ActionParams::FewFishes)) PlayAll(m_FewFishesParticles);
  if (!m_LongEelsEmitter) return;
  m_LongEelsEmitter->SkipPlay = has(ActionParams::DisableLongEels);
  const bool top = has(ActionParams::LongEelsTop), bottom = has(ActionParams::LongEelsBottom);
  if (top && bottom) m_LongEelsEmitter->PlayDoubleLongEel();
  else if (bottom) m_LongEelsEmitter->PlayBottomLongEel();
  else if (top) m_LongEelsEmitter->PlayTopLongEel();
}

// --- contexts ----------------------------------------------------------------------------------------------------

void EelBossComponent::SetAnimationContext(AnimationContext context) {
  // Nothing checks whether the context is already current, so setting it twice repeats its
  // animation, sound and other effects.
  for (const Entry& entry : Entries) {
    if (entry.context != context) continue;
    if (entry.animation.hash) m_Head->Play(entry.animation);
    if (entry.swing != Swing::Keep) m_HeadSwingEnable = entry.swing == Swing::On;
    AudioManager::Post(entry.sound, Head());
  }
  switch (context) {
    case Context::Idle:
      // The idle sound starts with the first Idle only; the flag keeps later returns from posting
      // it again.
      if (!std::exchange(m_IdleSoundLaunched, true)) AudioManager::Post(Sounds::PLAY_SFX_BOSSEEL_IDLE, Head());
      break;
    case Context::Threat:
      HoldGirl(true, true);
      StartRumble(1, 0);
      // Set after StartRumble, which clears the flag.
      m_ThreatRumbles = true;
      break;
    case Context::PrepareForBite:
      // Gives the boost back to her but keeps hold of the steering.
      HoldGirl(true, false);
      StartRumble(2, m_Head->CurrentState().length);
      break;
    case Context::StrongBite:
      m_CharacterStun = false;   // the last bite may have been cut short
      StartRumble(4, 1);
      break;
    case Context::MissedStrongBite:
      StartRumble(5, 1);
      // The mouth stays as it is for this random while; UpdateStrongBite then plays the closing
      // animation.
      m_MissedStrongBiteTimer.Start(Random::Shared().Range(0.0f, m_MaxMissedStrongBiteDelay));
      break;
    case Context::Reorientate:
    // UpdateTwist turns from this rotation, so a new twist goes on from wherever the last one
    // ended.
    case Context::Twist: m_FromTwistRotation = m_CurrentTwistRotation; break;
    case Context::Split:
      if (m_HeadFrontSprite) m_HeadFrontSprite->GetMaterial().SetFloat(PropertyId("_ZTest"), DepthTestAlways);
      if (m_LittleEelsController) m_LittleEelsController->Play();
      AudioManager::Post(m_LittleEelsController ? Sounds::PLAY_SFX_BOSSEEL_THIRDTRANSFORMATION
                                                : Sounds::PLAY_SFX_BOSSEEL_SECONDTRANSFORMATION, Head());
      break;
    case Context::Die:
      StopThreat();
      m_Head->SetTrigger(DeathTrigger);
      // From here on the eel no longer keeps the movement type that StartChase gave it.
      m_MovementType = MovementType::KeepDistance;
      if (m_TurtleSwimParticles) m_TurtleSwimParticles->Play();
      break;
    case Context::Disappear:
      StopThreat();
      HoldGirl(false, false);
      if (m_TurtleSwimParticles) m_TurtleSwimParticles->Stop();
      break;
    default: break;
  }
  m_AnimationContext = context;
}

void EelBossComponent::UpdateAnimationContext() {
  switch (m_AnimationContext) {
    case Context::Appear:
      if (IsFinished(AppearAnimation)) SetAnimationContext(Context::Idle);
      break;
    case Context::IdleMouth:
      if (IsFinished(IdleMouthAnimation)) SetAnimationContext(Context::Idle);
      break;
    case Context::PrepareForBite:
      if (IsFinished(StrongBitePrepareOutAnimation)) SetAnimationContext(Context::StrongBite);
      break;
    case Context::StrongBite:
    case Context::MissedStrongBite: UpdateStrongBite(); break;
    case Context::SmallBite: UpdateSmallBite(); break;
    // The half twist ends 180 degrees from its start. The full one runs down from 360 to 0 and so
    // ends on the rotation it began with.
    case Context::Reorientate: UpdateTwist(HalfTwistAnimation, 0, 180, m_HalfTwistSyncronization); break;
    case Context::Twist: UpdateTwist(FullTwistAnimation, 360, 0, m_FullTwistSyncronization); break;
    case Context::WaitForSplit:
      // This asks for the other eel's action and not its context, so two eels that wait for each
      // other both go on. Without another eel it splits at once.
      if (!m_EelToSync || m_EelToSync->CurrentAction() == Action::Split) SetAnimationContext(Context::Split);
      break;
    case Context::Split:
      if (!IsFinished(SplitAnimation)) break;
      SetAnimationContext(Context::Deactivated);
      SetEnabled(false);
      break;
    case Context::Die: UpdateDeath(); break;
    case Context::Disappear:
      // The context lasts until the eel has slowed almost to a halt, so it does not freeze in
      // mid-swim.
      if (CurrentSpeed() < StandsStill) SetAnimationContext(Context::Deactivated);
      break;
    default: break;   // commands and the approach lead on
  }
}

void EelBossComponent::UpdateStrongBite() {
  // Two ways lead to the closing animation: the delay of a missed bite runs out, or the
  // preparation has played to its end. Stopping the timer keeps the animation from being restarted
  // in each frame.
  if (m_MissedStrongBiteTimer.IsElapsed() || IsFinished(StrongBitePrepareOutAnimation)) {
    m_Head->Play(StrongBiteOutAnimation);
    m_MissedStrongBiteTimer.Stop();
  }
  if (IsFinished(StrongBiteOutAnimation)) {
    HoldGirl(false, false);
    EndBite();
  } else if (IsPlaying(StrongBiteOutAnimation)) {
    if (m_AnimationContext == Context::MissedStrongBite) {
      // After a miss the girl is free once a tenth of the animation has passed; after a hit she is
      // held until its end.
      if (NormalizedTime() > 0.1f) HoldGirl(false, false);
    } else if (!std::exchange(m_CharacterStun, true)) {
      if (AchievementManager* achievements = MainManager::AchievementManager())
        achievements->ResetAchievementCount(AchievementManager::AchivementType::Z4_AVOID_EEL);
      if (MainCharacterContextFSM* girl = GirlMoves()) girl->TryGoToDiveStunt();
    }
  }
}

void EelBossComponent::UpdateSmallBite() {
  if (IsFinished(SmallBiteAnimation)) EndBite();
  else if (IsPlaying(SmallBiteAnimation))
    m_AnimationPathOffset = OnCurve(m_BiteAcceleration.Evaluate(NormalizedTime()) * m_BiteAccelerationScale);
}

void EelBossComponent::UpdateTwist(NameId animation, float from, float to, const Curve& synchronization) {
  if (!IsPlaying(animation)) return;
  const bool finished = IsFinished(animation);
  // At the end the exact angle is taken, whatever the curve gives there. With the curve at 0.5 a
  // half twist stands at 90 degrees and a full one at 180.
  const float angle = finished ? to : Lerp(from, to, synchronization.Evaluate(NormalizedTime()));
  // Reckoned from the saved start in each frame, so errors do not add up.
  m_CurrentTwistRotation = m_FromTwistRotation * Quaternion::AngleAxis(angle, AlongTheBody);
  if (finished) SetAnimationContext(Context::Idle);
}

void EelBossComponent::UpdateDeath() {
  if (!IsPlaying(DieAnimation)) return;
  if (IsFinished(DieAnimation)) {
    // The change of animation makes the first line return from the next frames on, so this happens
    // once; the context stays Die until Disappear is ordered.
    m_Head->Play(TurtleSwimAnimation);
    HoldGirl(false, false);
    return;
  }
  if (NormalizedTime() > BodyStopsTime) m_BodyMovementEnabled = false;
  // The camera being active marks this step as done, so the zoom and the girl's animation speed
  // are set once. Without that camera neither is.
  if (NormalizedTime() <= ZoomOutTime || !m_DeathZoomOutCamera || m_DeathZoomOutCamera->ActiveInHierarchy()) return;
  m_DeathZoomOutCamera->SetActive(true);
  if (MainCharacterContextFSM* girl = GirlMoves()) girl->SetDiveChaseAnimationSpeed(1);
}

// --- the girl and her pad ------------------------------------------------------------------------------------------

void EelBossComponent::HoldGirl(bool steering, bool boost) {
  // An eel that neither held the girl nor does so now leaves her controls alone, so it cannot undo
  // what someone else has set. HoldGirl(true, false) takes her steering and leaves her the boost.
  const bool held = std::exchange(m_HoldsGirl, steering || boost);
  ChaseCharacterController* chase = GirlsChase();
  if (!chase || (!held && !m_HoldsGirl)) return;
  chase->VerticalOffsetEnabled = !steering;
  chase->BoostEnabled = !boost;
}

void EelBossComponent::StartRumble(int level, float duration) {
  m_ThreatRumbles = false;   // another one takes its place
  if (CustomInputManager* input = MainManager::InputManager())
    input->StartRumble(level, duration, CustomInputManager::RumblePriority::Medium);
}

void EelBossComponent::StopThreat() {
  // Only the rumble of a threat is cut short. The rumbles of the bites clear the flag as they
  // start, and so run for their own duration.
  if (!std::exchange(m_ThreatRumbles, false)) return;
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
}

}  // namespace Talvo
