#pragma once
// Which copy of each section stays, this device's or the one from the cloud, and the text that goes up.

#include <map>

#include "save/files/CloudCopy.h"
#include "save/files/ISaveGameProcessor.h"

namespace Talvo {

class CloudMerge {
 public:
  explicit CloudMerge(const ISaveGameProcessor& files) : m_Files(files) {}

  // --- of this device: each text is the newest of the present account ------------------------------------------------

  const std::string& Save(SectionType type, Json& section);   // counted as one more save
  void Load(SectionType type, const Json& section);
  const std::string& Inherit(SectionType type, Json section);   // begun without it: its own games outweigh this
  void Forget(SectionType type) { TextOf(type).clear(); }     // its file was deleted
  void ForgetAll() { m_CachedSerializedSections = {}; }

  struct Ending {
    std::shared_ptr<SaveFile> File;
    std::string Content;   // in Base64
  };
  Ending End(SectionType type);   // what to keep of a game that the player ends: no copy of it may replace the next one

  std::optional<Json> SavedSection(SectionType type) { return CloudCopy::Decode(SavedText(type)); }
  std::string CloudText();        // all sections, also those not loaded yet

  // --- from the cloud ------------------------------------------------------------------------------------------------

  struct Sent {
    std::array<std::optional<Json>, kNumSections> Newer;   // the sections that replace those here
    bool IsWhole = false;
  };
  Sent Take(std::string_view data);
  bool IsDamagedForGood(std::string_view data) const;      // it came so before
  std::string MergedText(std::string_view data);
  void DeleteKeptCopies();                                 // and whatever else lies beside the files

 private:
  std::string& TextOf(SectionType type) { return m_CachedSerializedSections[static_cast<std::size_t>(type)]; }
  const std::string& SavedText(SectionType type);
  CloudCopy::Version& NewestVersion(SectionType type);
  bool IsNewer(SectionType type, std::string_view text, const Json& sent);

  const ISaveGameProcessor& m_Files;
  CloudCopy::Texts m_CachedSerializedSections;          // "" before the file was looked at
  std::map<std::string, CloudCopy::Version> m_Newest;   // of each file that was looked at, whatever the disk refused
};

}  // namespace Talvo
