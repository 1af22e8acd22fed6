#pragma once

#include "save/persistent/PersistentComponent.h"

namespace Talvo {

// Remembers where its object stands in the plane.
class PersistentPosition : public PersistentComponent {
  COMPONENT(PersistentPosition, PersistentComponent);

 protected:
  void ListSaved(SavedFields& saved) override;
};

}  // namespace Talvo
