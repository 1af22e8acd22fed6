/*
 * Follows sounds by time alone, so that callbacks come at plausible moments without anything being
 * heard from this code. Post keeps a sound only if somebody waits for it, and Update moves the
 * clocks on, tells the owners and drops what is finished. Everything lives in s_State, except the
 * list that calls are noted in while Record has set one.
 */
#include "platform/system/SoundEngine.h"

#include <deque>
#include <map>

#include "platform/World.h"
#include "platform/scene/Runtime.h"

namespace platform::SoundEngine {

namespace {

// Every sound is taken to be alike.
constexpr float MarkerTime = 2;
constexpr float Length = 3;

struct Playing {   // only what somebody waits for
  std::uint32_t id, event;
  Ref<SceneObject> emitter;
  SoundCallback callback;
  float time = 0;
  float end = Length;
};

struct State {
  std::uint32_t lastPlayingId = 0;
  // A deque keeps references to its elements valid when more are added at the end, so Update can
  // go on with its sound after a callback has posted another.
  std::deque<Playing> playing;       // callbacks post further sounds
  std::map<std::string, int> banks;
  bool suspended = false;
};
State s_State;
std::vector<Call>* s_Calls = nullptr;

void Note(std::string what, std::vector<std::uint32_t> ids, SceneObject* emitter = nullptr, float value = 0, int ms = 0) {
  s_Calls->push_back({std::move(what), std::move(ids), emitter ? emitter->name : "", value, ms});
}

// Tells a kind at most once for each sound. The bit is cleared before the call, and also when the
// owner is gone or doomed and nobody is called.
void Tell(Playing& sound, SoundCallback::Kind kind) {
  if (!(sound.callback.kinds & kind)) return;
  sound.callback.kinds &= ~static_cast<std::uint32_t>(kind);
  Component* owner = sound.callback.owner;
  if (owner && !owner->IsDoomed()) Guarded("a sound's callback", *owner, [&] { sound.callback.call(kind); });
}

// Can only bring the end nearer: at 1 s a fade of 500 ms ends the sound at 1.5, at 2.8 s it still
// ends at 3. The marker is dropped, while EndOfEvent is still told by Update.
void End(Playing& sound, int fadeMilliseconds) {
  sound.callback.kinds &= ~static_cast<std::uint32_t>(SoundCallback::Marker);
  sound.end = Min(sound.end, sound.time + static_cast<float>(fadeMilliseconds) / 1000);
}

}  // namespace

std::uint32_t Post(std::uint32_t event, SceneObject& emitter, SoundCallback callback) {
  if (s_Calls) Note("Post", {event}, &emitter);
  std::uint32_t id = ++s_State.lastPlayingId;
  // A sound without a callback gets an id but no entry, so stopping it later finds nothing to
  // change.
  if (callback.kinds) s_State.playing.push_back({id, event, &emitter, std::move(callback)});
  return id;
}

void CancelCallback(std::uint32_t playingId) {
  // Only clears the kinds and leaves the erasing to Update, since a callback may call this in the
  // middle of Update's loop.
  for (Playing& sound : s_State.playing)
    if (sound.id == playingId) sound.callback.kinds = 0;
}

void Stop(std::uint32_t event, SceneObject& emitter, int fadeMilliseconds) {
  if (s_Calls) Note("Stop", {event}, &emitter, 0, fadeMilliseconds);
  for (Playing& sound : s_State.playing)
    if (sound.event == event && sound.emitter == &emitter) End(sound, fadeMilliseconds);
}

void StopPlaying(std::uint32_t playingId, int fadeMilliseconds) {
  if (s_Calls) Note("StopPlaying", {playingId}, nullptr, 0, fadeMilliseconds);
  for (Playing& sound : s_State.playing)
    if (sound.id == playingId) End(sound, fadeMilliseconds);
}

void SetParameter(std::uint32_t parameter, float value, SceneObject* emitter, int changeMilliseconds) {
  if (s_Calls) Note("SetParameter", {parameter}, emitter, value, changeMilliseconds);
}
void SetState(std::uint32_t group, std::uint32_t state) {
  if (s_Calls) Note("SetState", {group, state});
}
void SetSwitch(std::uint32_t group, std::uint32_t state, SceneObject& emitter) {
  if (s_Calls) Note("SetSwitch", {group, state}, &emitter);
}
void SetReverbs(SceneObject& emitter, std::span<const std::uint32_t> buses) {
  if (s_Calls) Note("SetReverbs", {buses.begin(), buses.end()}, &emitter);
}

// The recorded value is the number of loads that hold the bank.
void LoadBank(const std::string& bank) {
  int loads = ++s_State.banks[bank];
  if (s_Calls) Note("LoadBank " + bank, {}, nullptr, static_cast<float>(loads));
}
void LoadBankAsync(const std::string& bank, std::function<void()> done) {
  LoadBank(bank);
  // The load is counted by now, but the caller is not called back from within its own call.
  if (done) World::Post(std::move(done));
}
void UnloadBank(const std::string& bank) {
  auto found = s_State.banks.find(bank);
  // A bank that is not loaded is left alone, and the call is not recorded.
  if (found == s_State.banks.end()) return;
  // After two loads the first unload records 1 and keeps the bank, the second records 0 and
  // removes it.
  int loads = --found->second;
  if (loads == 0) s_State.banks.erase(found);
  if (s_Calls) Note("UnloadBank " + bank, {}, nullptr, static_cast<float>(loads));
}

void Suspend() { s_State.suspended = true; }
void Wakeup() { s_State.suspended = false; }

void Update(float seconds) {
  State& s = s_State;
  if (s.suspended) return;
  // The count is taken before the loop, so sounds that callbacks post now begin to run in the next
  // Update.
  for (std::size_t i = 0, n = s.playing.size(); i < n; ++i) {
    Playing& sound = s.playing[i];
    sound.time += seconds;
    // Comes with the first Update after the post, however little time has passed. One long step of
    // 5 s tells all three kinds at once, in this order.
    Tell(sound, SoundCallback::Duration);
    if (sound.time >= MarkerTime) Tell(sound, SoundCallback::Marker);
    if (sound.time < sound.end) continue;
    Tell(sound, SoundCallback::EndOfEvent);
    sound.callback.kinds = 0;
  }
  // Drops finished and cancelled sounds, those whose owner is gone, and those that have told all
  // they were asked for, even before their end.
  std::erase_if(s.playing, [](const Playing& sound) { return !sound.callback.kinds || !sound.callback.owner; });
}

// Also ends a suspension and begins the ids at 1 again; a recording goes on.
void Reset() { s_State = {}; }

// The list stays the caller's and must outlive the recording; null ends it.
void Record(std::vector<Call>* calls) { s_Calls = calls; }

}  // namespace platform::SoundEngine
