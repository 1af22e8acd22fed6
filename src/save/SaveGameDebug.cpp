// The save game in words, for developers.

#include "platform/system/Log.h"
#include "save/SaveGameManager.h"

namespace Talvo {

static const char* Text(bool value) { return value ? "True" : "False"; }

// Gives one line for each section, then the queue in its order, with the next request to be dealt
// with first. The names of a request's section and operation stand together without a space.
std::string SaveGameManager::GetDebugText() const {
  std::string text = "SaveGame Info\nSections: ";
  for (const Section& section : m_Sections)
    text += "\n    " + NameOf(section.Type) + ": Listeners " + std::to_string(section.Listeners.Size()) + ", Loaded " +
            Text(section.SerializedObject.has_value()) + ", " + NameOf(section.Activation) + ", Exists " +
            Text(HasFile(section.Type));
  text += "\nRequests:";
  for (const SaveGameRequest& request : m_Requests) text += "\n" + NameOf(request.SectionType) + NameOf(request.Operation);
  return text;
}

void SaveGameManager::LogPersistentSection(const Section& section) {
  const Json nothing = Json::Object();
  const Json& saved = section.SerializedObject ? *section.SerializedObject : nothing;
  // A section or key that is missing reads as an empty object, so the lines below need no checks
  // of their own. The result is a reference into the section or to that shared empty object.
  auto find = [&](const char* key) -> const Json& {
    const Json* found = saved.Find(key);
    return found ? *found : nothing;
  };
  Log::Info("> PERSISTENT SECTION");
  Log::Info(std::string("MainGameCompleted: ") + Text(find("MainGameCompleted").ToBool()));
  for (const char* key : {"Collectibles", "Achievements"}) {
    Log::Info("#" + std::to_string(find(key).Pairs().size()) + " " + key);
    std::string pairs;
    for (const auto& [name, value] : find(key).Pairs()) pairs += name + " : " + Text(value.ToBool()) + "; ";
    Log::Info(pairs);
  }
  // Looked up without the helper above, whose empty object would hide that the key is missing.
  const Json* chapter = saved.Find("LastChapterSelected");
  Log::Info(chapter ? "LastChapterSelected: " + chapter->ToString() : "ATTENTION: LastChapterSelected: NULL");
}

}  // namespace Talvo
