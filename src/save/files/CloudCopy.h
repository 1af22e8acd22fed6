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

}  // namespace Talvo::CloudCopy
