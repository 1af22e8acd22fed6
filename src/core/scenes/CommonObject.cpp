/*
 * Lends Object to the main manager under ObjectID for as long as this component lives.
 */
#include "core/scenes/CommonObject.h"

namespace Talvo {

FIELDS(CommonObject, ObjectID, Object);

void CommonObject::OnCreate() { MainManager::LoadCommonObject(ObjectID, Object); }
void CommonObject::OnDestroy() { MainManager::UnloadCommonObject(ObjectID); }

}  // namespace Talvo
