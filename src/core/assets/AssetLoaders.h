#pragma once
// What scenes use to have heavy assets come, and go again.

#include "core/Game.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Timeline.h"

namespace Talvo {

class MorvLoadAnimator : public Component {
  COMPONENT(MorvLoadAnimator, Component);

 public:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  std::string animatorName;
  Ref<Animator> m_Animator;
};

class MorvLoadPrefab : public Component {
  COMPONENT(MorvLoadPrefab, Component);

 public:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  std::string prefabName;
  Ref<SceneObject> objectFromPrefab;   // the copy, below this object
};

class MorvLoadBossGirlIntro : public Component {
  COMPONENT(MorvLoadBossGirlIntro, Component);

 public:
  static inline Ref<SceneObject> objectFromPrefab;
  static inline Ref<Timeline> timelineDirector;   // of the copy

  void OnCreate() override;
  void OnDestroy() override;
};

// The last boss is done with the girl's intro once this is disabled.
class MorvDeactivateBossGirlIntro : public Component {
  COMPONENT(MorvDeactivateBossGirlIntro, Component);

 public:
  void OnDisable() override;
};

// Puts the clips with the girl into the boss's controller, and that into the boss when all have come.
class MorvLoadFinalBossGirlAnimations : public Component {
  COMPONENT(MorvLoadFinalBossGirlAnimations, Component);

 public:
  void OnCreate() override;

 private:
  Ref<Animator> bossAnimator;
  std::shared_ptr<AnimatorController> overrideController;
  int m_ClipsToLoad = 0;
};

// Gives unused memory back when the girl first comes.
class MorvResourcesUnloadTrigger : public Component {
  COMPONENT(MorvResourcesUnloadTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override;

 private:
  bool didOnce = false;
};

class MorvReleaseManager : public Component {
  COMPONENT(MorvReleaseManager, Component);

 public:
  void OnCreate() override;

 private:
  Ref<SceneObject> debugMenu;   // players do not get it
};

}  // namespace Talvo
