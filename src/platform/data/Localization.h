#pragma once
// The texts of the game in the player's language, each known by its term. A language is a file of the data folder:
// "texts/<language>.json", an object of terms.

#include <string>
#include <string_view>

namespace platform::Localization {

void SetLanguage(const std::string& language);
const std::string& Language();                 // "" before any was chosen
const std::string& Text(std::string_view term);   // "" for one that the language has not

}  // namespace platform::Localization
