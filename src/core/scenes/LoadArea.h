#pragma once
// A trigger volume that has a scene loaded while the girl is in it, or until she leaves a second, larger volume.

#include "core/scenes/WorldManager.h"
#include "core/triggers/ListenableTrigger.h"

namespace Talvo {

class LoadArea : public Component, public ITriggerListener {
  COMPONENT(LoadArea, Component);

 public:
  WorldManager::SceneID SceneID = WorldManager::SceneID::Invalid;
  Ref<ListenableTrigger> UnloadArea;   // may be none

  void OnCreate() override;
  void OnDestroy() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnListenedTriggerEnter(ListenableTrigger&, Collider*) override {}
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider* culprit) override;
};

}  // namespace Talvo
