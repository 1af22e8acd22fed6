/*
 * What is saved takes precedence over StartsActivated, which decides only for an object without
 * saved state.
 */
#pragma once

#include "save/persistent/PersistentComponent.h"

namespace Talvo {

// Remembers whether its object is active.
class PersistentObjectActivation : public PersistentComponent {
  COMPONENT(PersistentObjectActivation, PersistentComponent);

 public:
  void OnCreate() override;

 protected:
  void DeserializeObject(Json& objectJSON) override;
  void SerializeObject(Json& objectJSON) override;

 private:
  bool StartsActivated = true;
  // Not updated when others switch the object later.
  bool SetActive = false;
};

}  // namespace Talvo
