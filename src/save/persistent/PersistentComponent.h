#pragma once

#include "save/ISaveGameListener.h"
#include "save/SavedFields.h"
#include "save/persistent/IDedComponent.h"

namespace Talvo {

// Base of the objects of a scene that the game remembers: their state is read when they are created and kept when they
// are destroyed. Most need no more than their list:
//
//   void ListSaved(SavedFields& saved) override { saved("Triggered", m_Triggered); }
//
// An override of OnCreate or OnDestroy calls the one here after its own set-up.
class PersistentComponent : public IDedComponent, public ISaveGameListener {
  COMPONENT(PersistentComponent, IDedComponent);

 public:
  void OnCreate() override;
  void OnDestroy() override;

  void DeserializeSection(SectionType section, Json& sectionJSON) override;
  void SerializeSection(SectionType section, Json& sectionJSON) override;

  static void ReportShared(const Scene& scene);   // logs those that would overwrite each other's state

 protected:
  virtual void ListSaved(SavedFields&) {}
  virtual void DeserializeObject(Json& objectJSON);   // only when there is saved state
  virtual void SerializeObject(Json& objectJSON);

  bool m_Save = true;
  SectionType m_Section = SectionType::Progress;

 private:
  bool m_Registered = false;
};

}  // namespace Talvo
