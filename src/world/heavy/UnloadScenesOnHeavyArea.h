#pragma once
// A trigger volume in which each heavy landing of the girl unloads the next scene of a list.

#include <vector>

#include "core/scenes/WorldManager.h"

namespace Talvo {

class UnloadScenesOnHeavyArea : public Component {
  COMPONENT(UnloadScenesOnHeavyArea, Component);

 public:
  void OnCreate() override { SetEnabled(false); }   // stepped only while somebody is inside
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;   // an animal counts too
  void OnTriggerExit(Collider& other) override;

 private:
  std::vector<WorldManager::SceneID> m_Scenes;
  bool m_IsInsideTrigger = false;
  bool m_AlreadyTriggered = false;   // the list is done
  bool m_Unloading = false;          // this landing has done its work
  std::size_t m_NextSceneIdx = 0;
};

}  // namespace Talvo
