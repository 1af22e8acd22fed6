/*
 * Passes x and y through a local copy; reading moves the object only to finite coordinates, with z
 * at 0.
 */
#include "save/persistent/PersistentPosition.h"

namespace Talvo {

FIELDS(PersistentPosition);

void PersistentPosition::ListSaved(SavedFields& saved) {
  Vector3 position{Position().x, Position().y, 0};
  saved("PositionX", position.x);
  saved("PositionY", position.y);
  if (saved.IsReading() && IsFinite(position)) Object().SetPosition(position);
}

}  // namespace Talvo
