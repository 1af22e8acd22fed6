/*
 * Runs a manager's one list, ListSaved, in both directions, so that a value listed once is both
 * loaded and saved.
 */
#include "save/ComponentSaveGameListener.h"

namespace Talvo {

FIELDS(ComponentSaveGameListener);

void ComponentSaveGameListener::DeserializeSection(SectionType, Json& sectionJSON) {
  SavedFields saved(sectionJSON, SavedFields::Way::Read);
  ListSaved(saved);
}

void ComponentSaveGameListener::SerializeSection(SectionType, Json& sectionJSON) {
  SavedFields saved(sectionJSON, SavedFields::Way::Write);
  ListSaved(saved);
}

}  // namespace Talvo
