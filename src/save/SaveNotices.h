#pragma once
// What the player is told about the save game, and when: each trouble once, and none that mends itself first.

#include <set>

#include "save/SectionType.h"

namespace Talvo {

class SaveNotices {
 public:
  void OnRefused();                       // by the disk
  void OnWritten() { m_ToldOfRefusal = false; }

  void OnSetAside(SectionType section);   // its file was damaged
  void OnReplaced(SectionType section) { m_Missing.erase(section); }   // by a cloud copy or a new game
  void OnGameBegins();                    // without what is still missing

 private:
  bool m_ToldOfRefusal = false;
  std::set<SectionType> m_Missing;
};

}  // namespace Talvo
