#pragma once

#include "save/ISaveGameListener.h"
#include "save/SavedFields.h"

namespace Talvo {

// Base of the managers that keep values at the top level of a section. Most need no more than their list.
class ComponentSaveGameListener : public Component, public ISaveGameListener {
  COMPONENT(ComponentSaveGameListener, Component);

 public:
  void DeserializeSection(SectionType section, Json& sectionJSON) override;
  void SerializeSection(SectionType section, Json& sectionJSON) override;

 protected:
  virtual void ListSaved(SavedFields&) {}
};

}  // namespace Talvo
