// The bell that the bird rings with its own screams.

#include "creatures/birdboss/BirdBossComponent.h"

namespace Talvo {

class BirdBossFinalPuzzleComponent : public Component {
  COMPONENT(BirdBossFinalPuzzleComponent, Component);

 public:
  // The current situation and the scream state are read from the boss each frame, so this step has
  // to follow the one that sets them.
  static constexpr int StepOrder = 12;   // after the bird

  bool IsSituationActive(const BirdBossSituation* situation) const {
    return situation && BirdBossComponent::IsCurrentSituation(situation);
  }
  void SendTriggerToBellAnimator(std::int32_t trigger) {
    if (BellAnimator) BellAnimator->SetTrigger({trigger});
  }

  void OnUpdate() override {
    // Left is asked first and settles the side for both kinds of blow; an unset situation counts
    // as not current.
    const bool left = IsSituationActive(BlowLeftSituation);
    if (!left && !IsSituationActive(BlowsRightSituation)) return;
    const auto state = BirdBossComponent::GetCurrentSituationState();
    // The heavy blow ignores m_IsScreaming, and disabling straight after it keeps the next frame
    // from sending it again.
    if (state == BirdBossComponent::SituationState::SituationSuperScream) {
      SendTriggerToBellAnimator(left ? HEAVYBLOW_LEFT_TRIGGER : HEAVYBLOW_RIGHT_TRIGGER);
      SetEnabled(false);                 // it has tolled
      return;
    }
    const bool screams = state == BirdBossComponent::SituationState::SituationScream;
    // The exchange has to stand first: behind a false screams it would be skipped and the flag
    // would stay true. Frames of no, yes, yes, no ring once, and the next scream rings again.
    if (!std::exchange(m_IsScreaming, screams) && screams)
      SendTriggerToBellAnimator(left ? BLOW_LEFT_TRIGGER : BLOW_RIGHT_TRIGGER);
  }

 private:
  static constexpr std::int32_t BLOW_LEFT_TRIGGER = NameHash("Blow_Left"), BLOW_RIGHT_TRIGGER = NameHash("Blow_Right"),
                                HEAVYBLOW_LEFT_TRIGGER = NameHash("HeavyBlow_Left"),
                                HEAVYBLOW_RIGHT_TRIGGER = NameHash("HeavyBlow_Right");

  Ref<Animator> BellAnimator;
  Ref<BirdBossSituation> BlowLeftSituation, BlowsRightSituation;
  bool m_IsScreaming = false;
};
FIELDS(BirdBossFinalPuzzleComponent, BellAnimator, BlowLeftSituation, BlowsRightSituation);

}  // namespace Talvo
