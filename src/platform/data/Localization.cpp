/*
 * Holds the texts of one language at a time: SetLanguage replaces the whole table, and Text looks
 * terms up in it. References from Text last until the next SetLanguage, which clears the table.
 */
#include "platform/data/Localization.h"

#include <map>

#include "platform/data/Json.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform::Localization {

static std::string s_Language;
static std::map<std::string, std::string, std::less<>> s_Texts;

void SetLanguage(const std::string& language) {
  s_Language = language;
  // Cleared before reading, so a file that fails leaves no texts of the previous language.
  s_Texts.clear();
  try {
    const Json texts = Scenes::ReadData("texts/" + language + ".json");
    for (const auto& [term, text] : texts.Pairs()) s_Texts[term] = text.ToString();
  } catch (const DataError& e) {
    Log::Error(e.what());
  }
}

const std::string& Language() { return s_Language; }

const std::string& Text(std::string_view term) {
  static const std::string none;
  if (term.empty() || s_Language.empty()) return none;
  auto found = s_Texts.find(term);
  if (found == s_Texts.end()) {
    found = s_Texts.emplace(term, none).first;   // told once
    Log::Error("texts/" + s_Language + ".json has no \"" + found->first + "\"");
  }
  return found->second;
}

}  // namespace platform::Localization
