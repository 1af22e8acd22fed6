#pragma once

#include "core/Game.h"
#include "platform/animation/Animator.h"
#include "platform/data/AssetBundle.h"

namespace Talvo {

// A volume with all animations of the bird boss: loaded when the girl first comes, released when she leaves upwards.
class MorvLoadBird : public Component {
  COMPONENT(MorvLoadBird, Component);

 public:
  void OnCreate() override { SetEnabled(false); }   // only a load needs its frames
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnUpdate() override;

 private:
  enum class Stage { Waiting, Loading, Loaded, Unloaded } m_Stage = Stage::Waiting;
  std::shared_ptr<Loading<std::any>> m_Operation;
  std::shared_ptr<AnimatorController> emptyAnimator;   // what the bird had before
};

}  // namespace Talvo
