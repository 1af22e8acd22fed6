/*
 * A static lookup, so callers need neither a manager reference nor a null check.
 */
#include "creatures/KodamaManager.h"

#include "core/MainManager.h"

namespace Talvo {

FIELDS(KodamaManager);

Vector3 KodamaManager::GetKodamaPosition() {
  KodamaManager* manager = MainManager::GetGameplayManager<KodamaManager>();
  return manager ? manager->Position() : Vector3();
}

}  // namespace Talvo
