#pragma once
// Where the girl begins a chapter, and what the chapter changes around her.

#include <vector>

#include "save/persistent/IDedComponent.h"
#include "world/fireflies/FireflyPickUpTrigger.h"

namespace Talvo {

class ChapterSpawnPoint : public IDedComponent {
  COMPONENT(ChapterSpawnPoint, IDedComponent);

 public:
  void OnChapterLoaded();
  void OnStart() override;

 private:
  std::vector<Ref<FireflyPickUpTrigger>> CollectedFireflies;   // those that the story has picked up before
  std::vector<Ref<SceneObject>> ObjectsToActivate, ObjectsToDeactivate;
};

}  // namespace Talvo
