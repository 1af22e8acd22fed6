#pragma once

#include "save/SectionType.h"

namespace Talvo {

// Keeps state in a section of the save game. Registered with the SaveGameManager, for one section or several.
class ISaveGameListener {
 public:
  virtual ~ISaveGameListener() = default;

  // Before anybody reads a loaded section: false refuses it, as if there had been no file.
  virtual bool AcceptsSection(SectionType, const Json& sectionJSON) { return (void)sectionJSON, true; }
  virtual void DeserializeSection(SectionType section, Json& sectionJSON) = 0;   // the section was loaded
  virtual void PrepareSection(SectionType) {}                                    // and is to become active,
  virtual bool IsSectionReady(SectionType) { return true; }                      // for which it waits for everybody;
  virtual void OnSectionActive(SectionType) {}                                   // now it is

  virtual void SerializeSection(SectionType section, Json& sectionJSON) = 0;     // it is to be saved

  virtual void ResetSection(SectionType) {}                                      // back to the state of a new game,
  virtual bool IsSectionReset(SectionType) { return true; }                      // which may take some frames;
  virtual void OnFullSectionReset(SectionType) {}                                // everybody is done
};

}  // namespace Talvo
