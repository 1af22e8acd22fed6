/*
 * Loads a level around the objects of a test, records the calls to the sound engine and turns them
 * into readable lines. Load() runs while the audio member is initialised, and recording begins
 * after it, so calls made during loading are not in the record.
 */
#pragma once
// A level with the girl's clock, the manager of all sounds, and an ear at the sound engine.

#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <sstream>

#include "LoadLevel.h"
#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"

namespace Talvo {

class RecordedSound : public testing::Test {
 protected:
  explicit RecordedSound(const std::string& objects = "") : audio(Load(objects)) { SoundEngine::Record(&m_Calls); }
  ~RecordedSound() override {
    // Recording ends first, because resetting the world may still cause calls and the list is
    // about to be destroyed.
    SoundEngine::Record(nullptr);
    World::Reset();
  }

  // Everything since the last time: "Post PLAY_HUD_POSITIVE on Lamp", "SetParameter MASTER_VOLUME on Audio = 50".
  std::vector<std::string> Heard() {
    std::vector<std::string> lines;
    // The exchange empties the record while the loop keeps the old calls.
    for (const SoundEngine::Call& call : std::exchange(m_Calls, {})) {
      std::ostringstream line;
      line << call.what;
      for (std::uint32_t id : call.ids)
        if (auto name = Names().find(id); name != Names().end()) line << " " << name->second;
      if (!call.emitter.empty()) line << " on " << call.emitter;
      if (call.what == "SetParameter" || call.what.find("Bank") != std::string::npos) line << " = " << call.value;
      // A stop shows its fade even when it is 0 ms.
      if (call.milliseconds || call.what.starts_with("Stop")) line << ", " << call.milliseconds << " ms";
      lines.push_back(line.str());
    }
    return lines;
  }

  static void Frames(int count) {
    for (int i = 0; i < count; ++i) World::Frame(0.1f);
  }

  AudioManager& audio;

 private:
  // Expects objects without the outer brackets, separated by commas.
  static AudioManager& Load(const std::string& objects) {
    Utils::Time = 0;
    LoadLevel(R"([{"name": "Camera", "tag": "MainCamera", "components": [{"type": "Camera"}, {"type": "CameraController"}],
                   "children": [{"name": "Audio", "components": [{"type": "AudioManager"}]}]},
                  {"name": "Main", "components": [{"type": "MainManager"}]})" + (objects.empty() ? "]" : "," + objects + "]"));
    return *MainManager::AudioManager();
  }

  // Ids back to names, from the list itself.
  static const std::map<std::uint32_t, std::string>& Names() {
    // Read once per run, by a path relative to the working directory; without the file, lines
    // merely lack their names.
    static const auto names = [] {
      std::map<std::uint32_t, std::string> found;
      std::ifstream list("src/audio/SoundIds.h");
      for (std::string line, name; std::getline(list, line);) {
        // Whatever cannot belong to a name becomes a space, which leaves words to hash.
        for (char& c : line) c = std::isalnum(static_cast<unsigned char>(c)) || c == '_' ? c : ' ';
        for (std::istringstream words(line); words >> name;) found[SoundIds::IdOf(name)] = name;
      }
      return found;
    }();
    return names;
  }

  std::vector<SoundEngine::Call> m_Calls;
};

}  // namespace Talvo
