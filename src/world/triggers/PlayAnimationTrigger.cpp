/*
 * Tries to play an animation on entry and again in each update while somebody is inside, subject
 * to a pause, the character's state and a random chance. The hash of the last animation played
 * doubles as the sign that one has been played, which the option to switch the object off at the
 * end relies on.
 */
#include "character/MainCharacterStateSelection.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Plays an animation while somebody is inside: once, or again after a pause, at a chance, one of several.
class PlayAnimationTrigger : public Component {
  COMPONENT(PlayAnimationTrigger, Component);

 public:
  void OnTriggerEnter(Collider&) override {
    m_IsInsideTrigger = true;
    TryToPlay();
  }
  void OnTriggerExit(Collider&) override { m_IsInsideTrigger = false; }
  void OnUpdate() override {
    if (m_IsInsideTrigger) TryToPlay();
    if (!DisableSelfObjectOnAnimationEnd || !m_AnimationHash || !m_Animator) return;
    const AnimatorStateInfo state = m_Animator->CurrentState();
    // The hash is compared first, so the finished time of some other state is not taken for the
    // end of this animation.
    if (state.shortNameHash == m_AnimationHash && state.normalizedTime >= 1) Object().SetActive(false);
  }

 private:
  void TryToPlay() {
    // Entry comes here without passing through OnUpdate, so the enabled flag is checked here too.
    // An object that switches itself off plays only one animation.
    if (!Enabled() || !m_Animator || (DisableSelfObjectOnAnimationEnd && m_AnimationHash)) return;
    if ((m_Timer.IsStarted() && !m_Timer.IsElapsed()) || !MainCharacterStateSelection.IsValidated()) return;
    // A failed roll starts no pause, so the next frame rolls again: at 0.1, ten frames inside
    // bring one success on average.
    if (Random::Shared().Value() > PlayRandomPercentage) return;

    std::string name = AnimationName;
    if (AnimationsCount > 1) name += std::to_string(Random::Shared().Range(1, AnimationsCount + 1));
    m_AnimationHash = NameHash(name);
    m_Animator->SetEnabled(true);
    m_Animator->Play(m_AnimationHash);

    // A one-shot is done after playing, but stays enabled if OnUpdate still has to watch for the
    // end.
    SetEnabled(!IsOneShot || DisableSelfObjectOnAnimationEnd);
    if (!IsOneShot) m_Timer.Start(CoolDown);
  }

  Ref<Animator> m_Animator;
  std::string AnimationName;
  int AnimationsCount = 1;                // more than one: the name is followed by a number from 1
  bool IsOneShot = true;
  float CoolDown = 0;                     // seconds
  float PlayRandomPercentage = 1;         // 0..1, in each frame
  bool DisableSelfObjectOnAnimationEnd = false;
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;
  std::int32_t m_AnimationHash = 0;       // what was played
  Timer m_Timer;
  bool m_IsInsideTrigger = false;
};
FIELDS(PlayAnimationTrigger, m_Animator, AnimationName, IsOneShot, CoolDown, PlayRandomPercentage, AnimationsCount,
       DisableSelfObjectOnAnimationEnd, MainCharacterStateSelection);

}  // namespace Talvo
