/*
 * Packs the section texts into one string and takes them apart again, turns a section into Base64
 * text and back, and ranks copies by version. Split reads only the lengths; TakeText must then be
 * called in the order of Join, since each call moves Bodies on. Parts holds views into the data
 * given to Split, which must outlive them.
 */
#include "save/files/CloudCopy.h"

#include <charconv>
#include <chrono>

#include "platform/data/Base64.h"
#include "platform/system/Log.h"

namespace Talvo::CloudCopy {

std::string Join(const Texts& texts) {
  // "ab", "" and "xyz" become "2$0$3$abxyz".
  std::string lengths, bodies;
  for (const std::string& text : texts) {
    lengths += std::to_string(text.size()) + "$";
    bodies += text;
  }
  return lengths + bodies;
}

// White space around the number and a sign are allowed.
static bool ParseInt(std::string_view text, int& value) {
  constexpr std::string_view Space = " \t\n\v\f\r";
  text.remove_prefix(std::min(text.find_first_not_of(Space), text.size()));
  text = text.substr(0, text.find_last_not_of(Space) + 1);
  // from_chars takes no plus sign. "+-5" keeps its plus and so fails.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size();
}

std::optional<Parts> Split(std::string_view data) {
  std::array<std::string_view, kNumSections + 1> pieces;
  std::size_t count = 0;
  // `<=` lets an empty last piece count: "0$0$0$" gives four. Counting goes on past the array, so
  // a surplus "$" is noticed; Base64 bodies contain none.
  for (std::size_t start = 0; start <= data.size(); ++count) {
    std::size_t end = std::min(data.find('$', start), data.size());
    if (count < pieces.size()) pieces[count] = data.substr(start, end - start);
    start = end + 1;
  }
  if (count != pieces.size()) {
    Log::Info("=====data.Length != 4==========UpdateWithCloudData");
    return {};
  }
  Parts parts{{}, pieces.back()};
  for (std::size_t i = 0; i < kNumSections; ++i) {
    if (ParseInt(pieces[i], parts.Lengths[i])) continue;
    Log::Info("====parseResult == false==========UpdateWithCloudData");
    return {};
  }
  return parts;
}

std::string_view Parts::TakeText(int length) {
  if (length < 0 || static_cast<std::size_t>(length) > Bodies.size()) return {};
  std::string_view text = Bodies.substr(0, static_cast<std::size_t>(length));
  Bodies.remove_prefix(text.size());
  return text;
}

std::string Encode(const Json& section) { return Base64::Encode(section.WriteBinary()); }

std::optional<Json> Decode(std::string_view text) {
  auto bytes = Base64::Decode(text);
  if (!bytes) return {};
  try {
    Json section = Json::ReadBinary(*bytes);
    if (section.IsObject()) return section;
  } catch (const DataError&) {
  }
  return {};
}

// --- versions ------------------------------------------------------------------------------------------------------

constexpr const char *SavesKey = "Saves", *SavedAtKey = "SavedAt";
constexpr double SavesOfEarlierEdition = 1000;   // it did not count, but there may be a long game

Version VersionOf(const Json& section) {
  const Json *saves = section.Find(SavesKey), *time = section.Find(SavedAtKey);
  // Without a count a section stands at 1000 saves: it replaces a copy with 999 and yields to one
  // with 1001.
  return {saves ? saves->ToDouble() : SavesOfEarlierEdition, time ? time->ToDouble() : 0};
}

void SetVersion(Json& section, const Version& version) {
  section.Set(SavesKey, version.Saves);
  section.Set(SavedAtKey, version.SavedAt);
}

// Counts on from `before`, whatever number the section itself holds, and overwrites both of its
// version values.
Version CountSave(Json& section, const Version& before) {
  using namespace std::chrono;
  const auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  const Version version{before.Saves + 1, static_cast<double>(now)};
  SetVersion(section, version);
  return version;
}

bool Version::GivesWayTo(const Version& sent) const {
  if (sent.Saves != Saves) return sent.Saves > Saves;
  // Reached only with equal counts. Equal times other than 0 keep the present copy.
  return sent.SavedAt > SavedAt || sent.SavedAt == 0;   // nobody can tell: what was sent has reached every device
}

}  // namespace Talvo::CloudCopy
