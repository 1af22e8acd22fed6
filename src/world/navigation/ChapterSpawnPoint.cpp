/*
 * Announces itself to the chapter manager at its start, and brings its part of the level to the
 * chapter's state when OnChapterLoaded is called.
 */
#include "world/navigation/ChapterSpawnPoint.h"

#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"

namespace Talvo {

FIELDS(ChapterSpawnPoint, CollectedFireflies, ObjectsToActivate, ObjectsToDeactivate);

void ChapterSpawnPoint::OnStart() {
  if (ChapterManager* chapters = MainManager::ChapterManager()) chapters->ChapterSpawnPointStarted(*this);
}

void ChapterSpawnPoint::OnChapterLoaded() {
  for (FireflyPickUpTrigger* firefly : CollectedFireflies)
    if (firefly) firefly->SetCollected(true);
  for (SceneObject* object : ObjectsToActivate)
    if (object) object->SetActive(true);
  // Comes last, so an object in both lists ends up inactive.
  for (SceneObject* object : ObjectsToDeactivate)
    if (object) object->SetActive(false);
}

}  // namespace Talvo
