/*
 * Starts from StartsActivated, which the base's OnCreate may replace with the saved value before
 * the object is switched off. Saving asks the object itself, so switches made by others are kept
 * too.
 */
#include "save/persistent/PersistentObjectActivation.h"

namespace Talvo {

FIELDS(PersistentObjectActivation, StartsActivated);

void PersistentObjectActivation::OnCreate() {
  SetActive = StartsActivated;
  PersistentComponent::OnCreate();
  if (!SetActive) Object().SetActive(false);
}

void PersistentObjectActivation::DeserializeObject(Json& objectJSON) {
  SetActive = objectJSON.AsBool("Activated");
  Object().SetActive(SetActive);
}

void PersistentObjectActivation::SerializeObject(Json& objectJSON) {
  objectJSON.Set("Activated", Object().ActiveSelf());
}

}  // namespace Talvo
