#pragma once
// Stands in every scene of an area that shares one object: the object of the first scene stays until the last one goes.

#include "core/boot/MainManager.h"

namespace Talvo {

class CommonObject : public Component {
  COMPONENT(CommonObject, Component);

 public:
  MainManager::CommonObjectId ObjectID = MainManager::CommonObjectId::None;
  Ref<SceneObject> Object;   // switched off in the level data, so that the copies of later scenes stay away

  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace Talvo
