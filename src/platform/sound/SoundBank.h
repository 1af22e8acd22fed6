#pragma once
// The sound project as level data: data/sounds/NAME.json for each bank. It says what is heard when the game posts an
// event. An event without an entry is silent.
//
//   { "defaults": { "bus": "BUS_SFX" },
//     "events": [
//       { "name": "Play_Drop", "files": ["water/drop_*"], "volume": 0.5, "pitch": [0.9, 1.1] },
//       { "name": ["Play_Big_Drop", "Play_Stone_In_Water"], "like": "Play_Drop", "pitch": 0.6 },
//       { "name": "Play_River", "files": ["water/river"], "loops": true, "reach": [4, 20] } ] }
//
// Files are Ogg Vorbis below data/sounds; one is taken by chance, not twice in a row. "Stop_River" needs no entry: it
// fades out what "Play_River" plays on the same emitter.

#include <atomic>
#include <cstdint>
#include <memory>

#include "platform/data/Fields.h"

namespace platform {

struct SoundName {
  std::uint32_t id = 0;
};

// A file. A short one is decoded once; long ones are read from the disk while they play.
struct SoundSample {
  std::string path;
  float length = 0;
  int channels = 1;
  std::atomic<unsigned> buffer = 0;   // the output's, once it is decoded
  bool IsStreamed() const { return length > 6; }
  ~SoundSample();
};

// Follows a parameter of the game along straight lines between [parameter, factor] points.
struct SoundBend {
  NESTED_ENUM_TABLE(Property, Volume, Pitch, Brightness);
  SoundName parameter;
  Property bends = Property::Volume;
  std::vector<Vector2> points;
  float At(float value) const;
  RECORD(SoundBend);
};

// Factors while a state of the game holds.
struct SoundInState {
  SoundName state;
  float volume = 1, brightness = 1;
  RECORD(SoundInState);
};

// What sounds and buses have in common.
struct SoundMix {
  SoundName name;
  SoundName bus;                       // it goes on through this one
  float volume = 1;
  float brightness = 1;                // 0 is dull, as through a wall
  SoundName only;                      // silent unless this state holds
  std::vector<SoundBend> bends;
  std::vector<SoundInState> states;
  RECORD(SoundMix);
};

struct SoundReverb {
  SoundName name;
  float seconds = 1.5f;
  float volume = 0.3f;
  float brightness = 0.6f;
  RECORD(SoundReverb);
};

// Files for as long as a state, or a switch of the emitter, stands so.
struct SoundChoice {
  SoundName when;
  std::vector<std::string> files;
  std::vector<std::shared_ptr<SoundSample>> samples;
  RECORD(SoundChoice);
};

struct SoundEvent : SoundMix {
  std::vector<std::string> files;      // when no choice fits
  std::vector<SoundChoice> choices;
  Range pitch{1, 1};                   // by chance
  bool loops = false;                  // then it plays once on an emitter, however often it is posted
  float fadeIn = 0, fadeOut = 0.15f;   // seconds
  float marker = 2;                    // when whoever waits for its marker is told
  Range reach{10, 30};                 // from the middle of the picture: full up to the first, silent from the second on
  std::vector<SoundName> also;         // events posted with it
  std::vector<SoundName> stops;        // events and buses that it ends, wherever they play
  std::vector<SoundName> pauses, resumes;   // buses

  std::vector<std::shared_ptr<SoundSample>> samples;
  std::uint32_t stop = 0;              // the event that ends it where it plays
  RECORD(SoundEvent, SoundMix);
};

struct SoundBank {
  std::vector<SoundMix> buses;
  std::vector<SoundReverb> reverbs;
  std::vector<std::shared_ptr<const SoundEvent>> events;

  // None without such a file; throws DataError. From any thread.
  static std::shared_ptr<const SoundBank> Load(const std::string& name);
};

template <>
struct detail::Value<SoundName> {
  static void Read(SoundName& name, const Json& data, ReadContext& context);
  static void Write(const SoundName& name, Json& data) { data = Json(static_cast<double>(name.id)); }
  static void Copy(SoundName& to, const SoundName& from, const CopyMap&) { to = from; }
};

}  // namespace platform
