#pragma once
// What plays the sounds. The sound project (SoundBank.h) names its events, parameters, states, switches and buses; here
// they are 32-bit ids. Sounds come from emitters: any scene object.
//
// It keeps the time of what plays by itself, so that a run without a sound device goes the same way.

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "platform/Component.h"

namespace platform {

// Who wants to hear about a playing sound.
struct SoundCallback {
  enum Kind : std::uint32_t { EndOfEvent = 1, Marker = 4, Duration = 8 };   // Duration: it has begun, its length is known

  std::uint32_t kinds = 0;
  Ref<Component> owner;              // once it is gone, nobody is called
  std::function<void(Kind)> call;    // on the main thread, when a frame begins; never inside the post itself
};

namespace SoundEngine {

std::uint32_t Post(std::uint32_t event, SceneObject& emitter, SoundCallback callback = {});   // the playing id, or 0
void NameEvent(std::uint32_t event, const std::string& name);   // as data calls it: for what is reported
void CancelCallback(std::uint32_t playingId);                                // the sound goes on
void Stop(std::uint32_t event, SceneObject& emitter, int fadeMilliseconds);  // whatever it plays on that emitter
void StopPlaying(std::uint32_t playingId, int fadeMilliseconds);

void SetParameter(std::uint32_t parameter, float value, SceneObject* emitter, int changeMilliseconds = 0);   // none: all
void SetState(std::uint32_t group, std::uint32_t state);
void ResetStates();   // as if none had been set
void SetSwitch(std::uint32_t group, std::uint32_t state, SceneObject& emitter);
void SetReverbs(SceneObject& emitter, std::span<const std::uint32_t> buses);   // in place of those it had

// A bank loaded twice is unloaded twice. Its files are decoded beside the game; in an async load it is read there too.
void LoadBank(const std::string& bank);
void LoadBankAsync(const std::string& bank, std::function<void()> done = {});
void UnloadBank(const std::string& bank);

void Suspend();   // nothing is heard and no time passes
void Wakeup();

// --- the program's side ---

enum class Output { None, Speakers, Rendered };
void Open(Output output);                   // loads the bank "Init"; without a device it goes on in silence
void Close();
std::vector<float> Render(float seconds);   // of a Rendered output: left and right by turns, 44100 of each a second

bool Save(const std::string& path, std::span<const float> rendered);   // as a WAV file

// --- the runtime's side ---

void Update(float seconds);
void Reset();

// --- for tests: what was asked of the engine ---

struct Call {
  std::string what;                  // "Post", "SetState"...
  std::vector<std::uint32_t> ids;
  std::string emitter = {};          // its name; "" for none
  float value = 0;
  int milliseconds = 0;
  bool operator==(const Call&) const = default;
};
void Record(std::vector<Call>* calls);   // none: no longer

}  // namespace SoundEngine
}  // namespace platform
