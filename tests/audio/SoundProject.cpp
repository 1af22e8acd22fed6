/*
 * Compares the event names in level data with the contents of the sound banks. It first collects
 * the ids of all bank events and of the events that stop them, then searches the JSON of scenes,
 * templates and animations for strings that begin with Play_ or Stop_.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "audio/SoundIds.h"
#include "platform/data/Files.h"
#include "platform/data/Words.h"
#include "platform/scene/Scene.h"
#include "platform/sound/SoundBank.h"

namespace Talvo {
namespace {

namespace Folders = std::filesystem;

// A misspelt event would be silent, and nobody would be told.
TEST(SoundProject, HasEachEventThatLevelDataNames) {
  std::set<std::uint32_t> entries, stops;
  for (const auto& file : Folders::directory_iterator(platform::Scenes::DataFolder() + "/sounds")) {
    if (file.path().extension() != ".json") continue;
    const auto bank = platform::SoundBank::Load(file.path().stem().string());
    for (const auto& event : bank->events) {
      EXPECT_TRUE(entries.insert(event->name.id).second) << "two banks have the same event, " << file.path();
      stops.insert(event->stop);
    }
  }
  // Without this an empty folder of banks would go unnoticed.
  EXPECT_GT(entries.size(), 300u);
  for (const char* folder : {"scenes", "templates", "animations"}) {
    for (const auto& file : Folders::recursive_directory_iterator(platform::Scenes::DataFolder() + "/" + folder)) {
      if (file.path().extension() != ".json") continue;
      const std::string text = platform::Files::ReadText(file.path().string()).value_or("");
      // Jumps from one quoted string to the next instead of parsing, so names are found in any
      // field. A missing closing quote makes the string run to the end of the text.
      for (std::size_t from = 0, to; (from = text.find('"', from)) != text.npos; from = to + 1) {
        to = std::min(text.find('"', from + 1), text.size());
        const std::string name = text.substr(from + 1, to - from - 1), start = name.substr(0, 5);
        if (!platform::EqualIgnoringCase(start, "Play_") && !platform::EqualIgnoringCase(start, "Stop_")) continue;
        const std::uint32_t id = SoundIds::IdOf(name);
        EXPECT_TRUE(entries.contains(id) || stops.contains(id)) << file.path() << " names " << name;
      }
    }
  }
}

}  // namespace
}  // namespace Talvo
