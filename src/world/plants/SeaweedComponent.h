#pragma once
// Seaweed or coral that hides for good when the girl or an animal touches it.

#include "audio/AudioEventRef.h"
#include "platform/animation/AnimatorController.h"
#include "presentation/animation/SimpleSpriteAnimator.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

class SeaweedComponent : public PersistentComponent {
  COMPONENT(SeaweedComponent, PersistentComponent);

 public:
  static constexpr int IDLE_ANIMATION_INDEX = 0, HIDE_ANIMATION_INDEX = 1, HIDDEN_ANIMATION_INDEX = 2;

  void OnStart() override;
  void OnTriggerEnter(Collider& other) override;

 protected:
  void ListSaved(SavedFields& saved) override;

 private:
  Ref<SimpleSpriteAnimator> Animator;
  Ref<SceneObject> ObjectToToggleOnHide;
  AudioEventRef CoralAudioEvent;
  bool m_IsShowing = true;
};

// Stands in the animators of some seaweeds, where nothing needs it.
class ResetSeaweedParameterOnEnter : public StateBehaviour {
  VARIANT(ResetSeaweedParameterOnEnter, StateBehaviour);

 public:
  // Nothing reads these.
  bool ResetHide = false, ResetShow = false, ResetIdleAction = false;
};

}  // namespace Talvo
