// A bridge that unfolds while the girl is near.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/MirroredAnimation.h"
#include "core/triggers/CharacterTrigger.h"

namespace Talvo {

class FanBridgeComponent : public MainCharacterTrigger {
  COMPONENT(FanBridgeComponent, MainCharacterTrigger);

 public:
  void SetAnimatorParameter(bool value) { m_Animator->SetBool("IsActive", value); }

 protected:
  void OnEnterTrigger(SceneObject&) override { SetAnimatorParameter(true); }
  void OnExitTrigger(SceneObject&) override {
    if (!StayOpen) SetAnimatorParameter(false);
  }

 private:
  Ref<Animator> m_Animator;
  bool StayOpen = false;            // once open
};
FIELDS(FanBridgeComponent, m_Animator, StayOpen);
OPERATIONS(FanBridgeComponent, SetAnimatorParameter);

// In the bridge's two animations: goes over to the other one from the same opening, with the sound of the move.
class FanBridgeCrossFade : public StateBehaviour {
  VARIANT(FanBridgeCrossFade, StateBehaviour);

 public:
  void OnStateEnter(Animator&) override { m_TurnsBack = false; }
  void OnStateUpdate(Animator& animator) override {
    const bool active = animator.GetBool("IsActive");
    if (active != m_TransitionOnActive || !animator.CurrentState().IsName(active ? "deactivate" : "activate")) return;
    m_TurnsBack = true;
    PlayMirrored(animator, active ? "activate" : "deactivate");
  }
  void OnStateExit(Animator& animator) override {
    AudioManager::Post(SoundIds::EVENTS::STOP_SFX_DESERT_SMALLPLATFORM_MOVEMENT, &animator.Object());
    if (m_TurnsBack) AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_DESERT_SMALLPLATFORM_MOVEMENT, &animator.Object());
  }

 private:
  bool m_TransitionOnActive = true;
  bool m_TurnsBack = false;
};
FIELDS(FanBridgeCrossFade, m_TransitionOnActive);

}  // namespace Talvo
