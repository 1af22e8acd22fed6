#pragma once
// Apples for the companion. Her weight shakes them from their tree; those that lie on the ground it may eat.

#include "core/Game.h"
#include "platform/animation/Animator.h"

namespace Talvo {

class AppleTreeComponent;

// Its parent is where it hangs, and itself is moved by its animation.
class AppleObject : public Component {
  COMPONENT(AppleObject, Component);

 public:
  Animator* GetSpriteAnimator() const { return AnimatorSprite; }
  bool IsAchivementApple = false;          // counted, and eaten by a friend

  void OnStartEatingApple();               // from now on it is its parent that is moved

  // Told by the end of its fall.
  void AppleReadyToPickup();
  void AppleTutorialFallen();

 private:
  Ref<AppleTreeComponent> m_AppleTreeComponent;
  Ref<Animator> AnimatorPosition, AnimatorSprite;
  Ref<SceneObject> CinematicObjectReference;   // where a first apple lands
};

class AppleTreeComponent : public Component {
  COMPONENT(AppleTreeComponent, Component);

 public:
  struct AppleInformation {
    Ref<Animator> PositionAnimator;        // on the apple
    std::string FallAnimatorState;
    bool IsFalling = false, IsCompleted = false;
    // Nothing reads these.
    Ref<Animator> SpriteAnimator;
    RECORD(AppleInformation);
  };

  void AppleIsReadyToPickup(AppleObject& apple);   // once for each apple

  void OnStart() override { SetEnabled(m_InTrigger); }
  void OnUpdate() override;
  void OnTriggerEnter(Collider&) override;
  void OnTriggerExit(Collider&) override;

 private:
  template <class F>
  void ForEachHanging(F&& f);

  std::vector<AppleInformation> m_Apples;
  bool m_InTrigger = false;
  bool m_SendHint = false;                 // the apples tremble until she goes
};

}  // namespace Talvo
