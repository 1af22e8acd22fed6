#pragma once
// The text in which the sections travel to the player's cloud storage: the length of each section's text followed by
// "$", then the texts. A missing section has length 0.

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "save/SectionType.h"

namespace Talvo::CloudCopy {

using Texts = std::array<std::string, kNumSections>;

std::string Join(const Texts& texts);

struct Parts {
  std::array<int, kNumSections> Lengths;   // as they came, not checked
  std::string_view Bodies;
  std::string_view TakeText(int length);   // the next one, "" when there is none of that length
};
std::optional<Parts> Split(std::string_view data);   // logs what is wrong

std::string Encode(const Json& section);
std::optional<Json> Decode(std::string_view text);   // none unless it is a whole section

// Which of two copies of a section stays, wherever they meet: the one with more saves behind it, those of the player's
// earlier games included. So an evening's play outweighs a game begun elsewhere by mistake, a new game that was asked for
// outweighs the one that it ended, and no wrong clock matters.
struct Version {
  double Saves = 0, SavedAt = 0;   // the time, in milliseconds, decides between equals
  bool GivesWayTo(const Version& sent) const;
  bool operator==(const Version&) const = default;
};
Version VersionOf(const Json& section);
void SetVersion(Json& section, const Version& version);
Version CountSave(Json& section, const Version& before);

}  // namespace Talvo::CloudCopy
