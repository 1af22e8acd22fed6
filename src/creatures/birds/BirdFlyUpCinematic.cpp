/*
 * Moves a bird through three timed phases that share one timer: an eased flight to the girl, a
 * stay at a fixed offset from her, and a drift away while it dissolves. Her position is read anew
 * each frame, so the bird keeps up with her in all of them. During the stay, and once at the end,
 * it asks her state machine for a loop roll. The last phase ends with the animation, not with the
 * timer.
 */
#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "core/time/Easing.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"

namespace Talvo {

// Flies to the girl, stays beside her for a while, and dissolves.
class BirdFlyUpCinematic : public Component {
  COMPONENT(BirdFlyUpCinematic, Component);

  static constexpr const char* DissolveAnimation = "Cin_Bird_Fly_Up_Dissolve";

 public:
  NESTED_ENUM_TABLE(State, ReachPlayer = 0, AttachedToPlayer = 1, Dissolve = 2, End = 3);

  void OnStart() override {
    m_ReachInitialPosition = Position();
    Enter(State::ReachPlayer, ReachPlayerTime);
  }

  void OnUpdate() override {   // who begins a new phase goes on with it at once
    if (m_State == State::ReachPlayer) UpdateReachPlayer();
    if (m_State == State::AttachedToPlayer) UpdateAttachedToPlayer();
    if (m_State == State::Dissolve) UpdateDissolve();
  }

 private:
  // Restarts the shared timer, so the progress ratio belongs to the phase just entered.
  void Enter(State state, float duration) {
    m_State = state;
    m_Timer.Start(duration);
  }
  Vector3 BesideHer() const { return Utils::MainCharacterPosition + m_ReachOffsetFromPlayer; }
  void AskForLoopRoll() {
    if (CharacterComponent* girl = MainManager::MainCharacter()) girl->ContextFSM()->TryGoToLightnessLoopRoll();
  }

  void UpdateReachPlayer() {
    // Eases between the fixed start and a target that moves with her. The flight is fast at first:
    // after 2.5 of 5 seconds it has covered 75% of the way.
    Object().SetPosition(
        Lerp(m_ReachInitialPosition, BesideHer(), Utils::Easing::EaseOutQuad(m_Timer.GetProgressRatio())));
    if (!m_Timer.IsElapsed()) return;
    Enter(State::AttachedToPlayer, AttachedToPlayerTime);
    m_MainCharacterLoopTimer.Start(m_MainCharacterLoopCheckTime);
    m_Animator->SetBool("CanFlap", true);
  }

  void UpdateAttachedToPlayer() {
    // The end of the stay is tested before the roll, so no roll is asked for in the frame that
    // starts dissolving.
    if (m_Timer.IsElapsed()) {
      m_Animator->Play(DissolveAnimation);
      m_IsPlayingDissolveAnim = false;
      return Enter(State::Dissolve, DissolveTime);
    }
    // The check time is a minimum gap. Once it has passed, a draw is made every frame until one
    // succeeds, at 0.2 after about five frames on average, and only then does the wait begin
    // again.
    if (m_MainCharacterLoopTimer.IsElapsed() && Random::Shared().Value() <= m_MainCharacterLoopPercentage) {
      AskForLoopRoll();
      m_MainCharacterLoopTimer.Start(m_MainCharacterLoopCheckTime);
    }
    Object().SetPosition(BesideHer());
  }

  void UpdateDissolve() {
    const bool dissolves = m_Animator->CurrentState().IsName(DissolveAnimation);
    // The animator may not show the new animation yet in the frame that asked for it, so it must
    // be seen once before its absence counts as the end: no, yes, yes, no finishes on the fourth
    // frame.
    const bool isOver = m_IsPlayingDissolveAnim && !dissolves;
    m_IsPlayingDissolveAnim |= dissolves;
    // At progress 0 this is the place where the stay left the bird, so the drift begins without a
    // jump.
    Object().SetPosition(Lerp(BesideHer(), Utils::MainCharacterPosition + DissolveOffsetFromInitial,
                              Utils::Easing::EaseOutSine(m_Timer.GetProgressRatio())));
    if (!isOver) return;
    AskForLoopRoll();
    m_State = State::End;
    Object().SetActive(false);
  }

  Ref<Animator> m_Animator;
  float ReachPlayerTime = 5, AttachedToPlayerTime = 3, DissolveTime = 3.5f;   // seconds
  Vector3 m_ReachOffsetFromPlayer;            // where beside her it stays
  Vector3 DissolveOffsetFromInitial;          // from her: where it drifts to
  float m_MainCharacterLoopCheckTime = 3;     // seconds until it may have her roll
  float m_MainCharacterLoopPercentage = 0.2f;
  State m_State = State::ReachPlayer;
  Timer m_Timer, m_MainCharacterLoopTimer;
  Vector3 m_ReachInitialPosition;
  bool m_IsPlayingDissolveAnim = false;
};
FIELDS(BirdFlyUpCinematic, m_Animator, ReachPlayerTime, m_ReachOffsetFromPlayer, AttachedToPlayerTime,
       m_MainCharacterLoopCheckTime, m_MainCharacterLoopPercentage, DissolveTime, DissolveOffsetFromInitial);

}  // namespace Talvo
