/*
 * Plays the sounds of posted events and tells their owners how far they have come. Post finds the
 * event's entry in the loaded banks, lets it stop, pause or resume others, picks a file and takes
 * a place in the list of playing sounds. Update moves the parameters, mixes the buses and then
 * advances the sounds, which set their voices in the output. All of this works on one shared State
 * without locks, so it belongs to one thread. Without an output the times and callbacks run on
 * just the same.
 */
#include "platform/sound/SoundEngine.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <deque>
#include <limits>
#include <map>
#include <unordered_map>
#include <unordered_set>

#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/drawing/Camera.h"
#include "platform/math/Random.h"
#include "platform/scene/Runtime.h"
#include "platform/sound/SoundBank.h"
#include "platform/sound/SoundOutput.h"

namespace platform::SoundEngine {

namespace {

constexpr float UnknownLength = 3;      // of an event without an entry
constexpr float Follow = 4;             // how fast volumes follow what they depend on, a second
constexpr float Inaudible = 0.0005f;    // takes no voice
constexpr float HalfPicture = 15;       // world units from the middle to where a sound is at one side
constexpr float Endless = std::numeric_limits<float>::infinity();

struct Parameter {
  std::uint32_t id;
  float value, target, perSecond;
};

// What the game has said of an object, or of all.
struct Emitter {
  Ref<SceneObject> object;
  std::vector<Parameter> parameters;
  std::vector<std::pair<std::uint32_t, std::uint32_t>> switches;   // of the one for all: the states
  std::array<std::uint32_t, SoundOutput::MostReverbs> reverbs{};
};

struct Playing {
  std::uint32_t id = 0, event = 0;      // id 0: this place is free
  std::shared_ptr<const SoundEvent> entry;      // none: nothing is heard
  std::shared_ptr<SoundSample> sample;
  Ref<SceneObject> emitter;
  SoundCallback callback;
  // Seconds since the post, without pauses; these defaults serve an event that has no entry.
  float time = 0, end = UnknownLength, marker = 2;
  float fadesFrom = Endless;            // until the end
  bool paused = false;
  int voice = SoundOutput::None;
  float level = -1;                     // as it is followed; below 0 it has not begun
  SoundOutput::Mix mix;
  float pitch = 1;
};

struct Entry {
  std::shared_ptr<const SoundEvent> event;
  std::size_t last = 0;                 // the file that was taken
};

struct Bank {
  int loads = 0;
  std::shared_ptr<const SoundBank> content;   // none until it is read
};

struct Bus {
  const SoundMix* mix;
  float volume = 1, brightness = 1;
  bool paused = false;
};

struct State {
  std::uint32_t lastPlayingId = 0;
  std::deque<Playing> playing;          // stay where they are while callbacks post further sounds
  std::map<std::string, Bank> banks;
  std::unordered_map<std::uint32_t, Entry> events;
  std::unordered_map<std::uint32_t, std::uint32_t> stops;   // the event that each ends
  std::unordered_set<std::uint32_t> missing;
  std::vector<Bus> buses;               // each after the one that it goes through
  std::vector<std::uint32_t> pausedBuses;
  std::deque<Emitter> emitters{1};      // the first is for all
  Random random;
  bool suspended = false;
};
// Reset replaces this as a whole; names, output and recording stay outside it and outlive a reset.
State s_State;
std::unordered_map<std::uint32_t, std::string> s_EventNames;
std::unique_ptr<SoundOutput> s_Output;
std::vector<Call>* s_Calls = nullptr;

void Note(std::string what, std::vector<std::uint32_t> ids, SceneObject* emitter = nullptr, float value = 0, int ms = 0) {
  s_Calls->push_back({std::move(what), std::move(ids), emitter ? emitter->name : "", value, ms});
}

// --- what sounds depend on -----------------------------------------------------------------------------------------

Emitter* FindEmitter(const SceneObject* object) {
  for (Emitter& emitter : s_State.emitters)
    if (&emitter != &s_State.emitters.front() && object && emitter.object.Get() == object) return &emitter;
  return nullptr;
}

Emitter& EmitterOf(SceneObject* object) {   // none: of all
  if (!object) return s_State.emitters.front();
  if (Emitter* known = FindEmitter(object)) return *known;
  for (Emitter& emitter : s_State.emitters) {
    // An empty reference marks a place whose object is gone. Taking it over keeps the list from
    // growing, and clearing it keeps the old values from the new object.
    if (&emitter == &s_State.emitters.front() || emitter.object) continue;
    emitter.object = object;   // in the place of one that has gone
    emitter.parameters.clear();
    emitter.switches.clear();
    emitter.reverbs = {};
    return emitter;
  }
  s_State.emitters.emplace_back().object = object;
  return s_State.emitters.back();
}

const Parameter* FindParameter(const Emitter* emitter, std::uint32_t id) {
  if (!emitter) return nullptr;
  auto found = std::ranges::find(emitter->parameters, id, &Parameter::id);
  return found == emitter->parameters.end() ? nullptr : &*found;
}

bool Stands(const Emitter* emitter, std::uint32_t state) {
  return emitter && std::ranges::any_of(emitter->switches, [&](auto& s) { return s.second == state; });
}

void Put(Emitter& emitter, std::uint32_t group, std::uint32_t state) {
  for (auto& known : emitter.switches)
    if (known.first == group) return void(known.second = state);
  emitter.switches.push_back({group, state});
}

// A bus stands at no emitter: it follows a parameter wherever that was set.
float BendBy(const SoundMix& mix, SoundBend::Property property, const Emitter* emitter, bool isBus) {
  float factor = 1;
  for (const SoundBend& bend : mix.bends) {
    if (bend.bends != property) continue;
    const Parameter* parameter = FindParameter(emitter, bend.parameter.id);
    // The emitter's own value goes before the one for all; a parameter that was set nowhere leaves
    // the factor alone. Bends multiply, so 0.5 and 0.8 make 0.4.
    if (!parameter) parameter = FindParameter(&s_State.emitters.front(), bend.parameter.id);
    for (std::size_t i = 1; isBus && !parameter && i < s_State.emitters.size(); ++i)
      parameter = FindParameter(&s_State.emitters[i], bend.parameter.id);
    if (parameter) factor *= bend.At(parameter->value);
  }
  return factor;
}

Bus* FindBus(std::uint32_t name) {
  auto found = std::ranges::find_if(s_State.buses, [&](const Bus& bus) { return bus.mix->name.id == name; });
  return found == s_State.buses.end() ? nullptr : &*found;
}

// What it is at this moment, with everything that it goes through.
Bus Blend(const SoundMix& mix, const Emitter* emitter, bool isBus) {
  using enum SoundBend::Property;
  Bus now{&mix, mix.volume * BendBy(mix, Volume, emitter, isBus), mix.brightness * BendBy(mix, Brightness, emitter, isBus)};
  if (mix.only.id && !Stands(&s_State.emitters.front(), mix.only.id)) now.volume = 0;
  for (const SoundInState& factors : mix.states) {
    if (!Stands(&s_State.emitters.front(), factors.state.id)) continue;
    now.volume *= factors.volume;
    now.brightness *= factors.brightness;
  }
  // Takes the bus as it was last mixed, which already includes the buses behind it: 0.5 into a bus
  // at 0.8 is heard at 0.4.
  if (const Bus* bus = mix.bus.id ? FindBus(mix.bus.id) : nullptr) {
    now.volume *= bus->volume;
    now.brightness *= bus->brightness;
    now.paused = bus->paused;
  }
  return now;
}

void MixBuses() {
  // Goes in list order because Blend reads the bus further on; were that one later in the list,
  // its values would be those of the mix before.
  for (Bus& bus : s_State.buses) {
    bus = Blend(*bus.mix, nullptr, true);
    bus.paused |= std::ranges::find(s_State.pausedBuses, bus.mix->name.id) != s_State.pausedBuses.end();
  }
}

// --- playing ---------------------------------------------------------------------------------------------------------

void Tell(Playing& sound, SoundCallback::Kind kind) {
  if (!(sound.callback.kinds & kind)) return;
  // Taken off before the call, so a callback hears of each kind at most once, even if it comes
  // back into the engine.
  sound.callback.kinds &= ~static_cast<std::uint32_t>(kind);
  Component* owner = sound.callback.owner;
  if (owner && !owner->IsDoomed()) Guarded("a sound's callback", *owner, [&] { sound.callback.call(kind); });
}

void End(Playing& sound, float fade) {
  sound.callback.kinds &= ~static_cast<std::uint32_t>(SoundCallback::Marker);
  if (sound.paused) fade = 0;
  if (sound.time + fade >= sound.end && sound.fadesFrom != Endless) return;   // it already goes sooner
  // A sound ends no later than it would have: a fade of 0.5 at 2.8 of 3 seconds is squeezed into
  // the last 0.2.
  sound.end = Min(sound.time + fade, sound.end);
  sound.fadesFrom = sound.time;
}

void Hear(Playing& sound, float seconds) {
  const SoundEvent& entry = *sound.entry;
  SceneObject* object = sound.emitter;
  const Emitter* emitter = FindEmitter(object);
  const Bus now = Blend(entry, emitter, false);
  float volume = now.paused ? 0 : now.volume;
  SoundOutput::Mix& mix = sound.mix;
  if (object) {
    const Camera* camera = Camera::Main();
    const Vector3 away = camera ? object->Position() - camera->Position() : Vector3{};
    // Depth is left out. With a reach of 10 to 30, a sound 20 units away has near at 0.5 and is
    // heard at 0.25.
    const float near = 1 - Clamp01((Length(Vector2{away.x, away.y}) - entry.reach.min) / (entry.reach.max - entry.reach.min));
    volume *= near * near;
    mix.side = Clamp(away.x / HalfPicture, -0.8f, 0.8f);
    if (emitter) mix.reverbs = emitter->reverbs;
  }
  const bool begins = sound.level < 0;
  // A new sound starts at its volume; after that the level moves by at most Follow a second, so
  // going from 0 to 1 takes a quarter of a second. Fades are applied to mix.volume alone, which
  // keeps them out of what is followed.
  sound.level = begins ? volume : MoveTowards(sound.level, volume, Follow * seconds);
  mix.brightness = begins ? now.brightness : MoveTowards(mix.brightness, now.brightness, Follow * seconds);
  mix.pitch = sound.pitch * BendBy(entry, SoundBend::Property::Pitch, emitter, false);
  mix.volume = sound.level;
  // Quarter waves, at about 0.71 in the middle of a fade. A fade of 0 seconds does not get to the
  // division, since the time is then not below fadeIn.
  if (sound.time < entry.fadeIn) mix.volume *= std::sin(sound.time / entry.fadeIn * Pi / 2);
  // Advance frees a sound once its time reaches the end, so the divisor here is above 0.
  if (sound.time > sound.fadesFrom) mix.volume *= std::cos((sound.time - sound.fadesFrom) / (sound.end - sound.fadesFrom) * Pi / 2);

  // A sound that waits or goes round gives its voice away while it is silent, and takes one again where it is by then.
  if (sound.voice != SoundOutput::None) {
    if (mix.volume > Inaudible || !(entry.loops || sound.paused)) return s_Output->SetMix(sound.voice, mix);
    s_Output->Stop(std::exchange(sound.voice, SoundOutput::None));
  } else if (mix.volume > Inaudible) {
    // The place in the file, not on the clock: 7 seconds at pitch 1.2 are 8.4 seconds of sound,
    // which in a loop of 3 seconds is at 2.4.
    const float from = std::fmod(sound.time * sound.pitch, sound.sample->length);
    sound.voice = s_Output->Play(sound.sample, from, entry.loops, mix);
  }
}

void Free(Playing& sound) {
  if (sound.voice != SoundOutput::None) {
    // One that came to its end unfaded is left to finish in the output; a faded one is stopped.
    if (sound.fadesFrom == Endless) s_Output->LetEnd(sound.voice);
    else s_Output->Stop(sound.voice);
  }
  sound = {};
}

void Advance(Playing& sound, float seconds) {
  const bool loops = sound.entry && sound.entry->loops;
  // A loop has no end of its own and would go on after its emitter has gone; a sound that plays
  // once is left to finish.
  if (loops && !sound.emitter && sound.fadesFrom == Endless) End(sound, sound.entry->fadeOut);
  // Use this pointer before the callbacks below: they may load or unload a bank, and that rebuilds
  // the list of buses.
  const Bus* bus = sound.entry ? FindBus(sound.entry->bus.id) : nullptr;
  // A sound that is fading runs on under a paused bus, or it would stay there until the bus
  // resumes.
  sound.paused = bus && bus->paused && sound.fadesFrom == Endless;
  if (!sound.paused) sound.time += seconds;
  // Told in an Update after the post, so the caller has the playing id by then.
  Tell(sound, SoundCallback::Duration);
  if (sound.time >= sound.marker) Tell(sound, SoundCallback::Marker);
  if (sound.time >= sound.end) {
    Tell(sound, SoundCallback::EndOfEvent);
    Free(sound);
  } else if (sound.sample) {
    if (s_Output) Hear(sound, seconds);
  } else if (!sound.callback.kinds || !sound.callback.owner) {
    // Without a sample a sound stays just to serve its callback, so it goes when nothing is left
    // to tell or the owner is gone.
    Free(sound);
  }
}

Playing& NewPlaying() {
  auto free = std::ranges::find(s_State.playing, 0u, &Playing::id);
  return free == s_State.playing.end() ? s_State.playing.emplace_back() : *free;
}

std::shared_ptr<SoundSample> Choose(Entry& entry, const SceneObject& object) {
  const std::vector<std::shared_ptr<SoundSample>>* samples = &entry.event->samples;
  const Emitter* emitter = FindEmitter(&object);
  for (const SoundChoice& choice : entry.event->choices) {
    if (!Stands(emitter, choice.when.id) && !Stands(&s_State.emitters.front(), choice.when.id)) continue;
    samples = &choice.samples;
    break;
  }
  if (samples->empty()) return nullptr;
  const int count = static_cast<int>(samples->size());
  std::size_t next = static_cast<std::size_t>(s_State.random.Range(0, count));
  // Drawing the last one again moves on by one: with three files, 2 after 2 becomes 0. A single
  // file repeats. The last place is kept for the event, not for each emitter.
  if (next == entry.last) next = (next + 1) % samples->size();
  entry.last = next;
  return (*samples)[next];
}

void EndAll(std::uint32_t eventOrBus, const SceneObject* emitter, float fade) {   // fade below 0: their own
  auto goesThrough = [&](const Playing& sound) {
    if (!sound.entry) return false;
    for (std::uint32_t bus = sound.entry->bus.id; bus;) {
      if (bus == eventOrBus) return true;
      const Bus* next = FindBus(bus);
      bus = next ? next->mix->bus.id : 0;
    }
    return false;
  };
  for (Playing& sound : s_State.playing) {
    if (!sound.id || (emitter && sound.emitter != emitter)) continue;
    if (sound.event == eventOrBus || (!emitter && goesThrough(sound)))
      End(sound, fade >= 0 ? fade : sound.entry ? sound.entry->fadeOut : 0);
  }
}

void Act(const SoundEvent& event) {
  for (SoundName name : event.stops) EndAll(name.id, nullptr, event.fadeOut);
  // Resumes go before pauses, so a bus named in both ends up paused. The erase takes out all
  // entries of the bus, so one resume undoes several pauses.
  for (SoundName bus : event.resumes) std::erase(s_State.pausedBuses, bus.id);
  for (SoundName bus : event.pauses) s_State.pausedBuses.push_back(bus.id);
}

std::uint32_t Begin(std::uint32_t event, SceneObject& emitter, SoundCallback callback) {
  State& s = s_State;
  const std::uint32_t id = ++s.lastPlayingId;
  auto found = s.events.find(event);
  std::shared_ptr<SoundSample> sample;
  if (found != s.events.end()) {
    const std::shared_ptr<const SoundEvent> entry = found->second.event;
    // A loop that already plays here is kept and its id returned. One that is fading has a finite
    // end and does not match, so a new one begins beside it.
    if (entry->loops)
      for (Playing& sound : s.playing)
        if (sound.id && sound.event == event && sound.emitter == &emitter && sound.end == Endless) {
          if (callback.kinds) sound.callback = std::move(callback);
          return sound.id;
        }
    // Comes before the new sound has its place, so an event that stops its own bus does not end
    // itself.
    Act(*entry);
    for (SoundName name : entry->also) Begin(name.id, emitter, {});
    sample = Choose(found->second, emitter);
  } else if (auto stopped = s.stops.find(event); stopped != s.stops.end()) {
    EndAll(stopped->second, &emitter, -1);
  } else if (!s.events.empty() && s.missing.insert(event).second) {
    char number[16];
    std::snprintf(number, sizeof number, "%08X", event);
    auto named = s_EventNames.find(event);
    Log::Warning("No bank has the sound event " + (named == s_EventNames.end() ? number : named->second) +
                 ", posted on " + emitter.name);
  }
  if (!sample && !callback.kinds) return id;

  Playing& sound = NewPlaying();
  sound.id = id;
  sound.event = event;
  sound.emitter = &emitter;
  sound.callback = std::move(callback);
  // Keeps the three seconds and the marker at 2, so a game that waits for an unknown event still
  // goes on.
  if (found == s.events.end()) return id;
  sound.entry = found->second.event;
  sound.marker = sound.entry->marker;
  sound.pitch = s.random.In(sound.entry->pitch);
  // A file of 3 seconds at pitch 1.5 lasts 2. With no sample the end is 0, and the next Update
  // tells it.
  sound.end = !sample ? 0 : sound.entry->loops ? Endless : sample->length / sound.pitch;
  sound.sample = std::move(sample);
  if (s_Output && sound.sample) Hear(sound, 0);
  return id;
}

// --- banks -----------------------------------------------------------------------------------------------------------

std::shared_ptr<const SoundBank> Read(const std::string& name) {
  try {
    if (auto bank = SoundBank::Load(name)) return bank;
  } catch (const std::exception& e) {
    Log::Error(e.what());
  }
  // An empty bank counts as read, so a missing or broken file is not tried again while the bank is
  // held.
  return std::make_shared<SoundBank>();   // nothing is heard of it
}

void ListBuses() {
  s_State.buses.clear();
  // Banks come by name and buses as their file lists them, so a bus must stand after the one it
  // goes through. The entries point into the bank's content, hence a new list whenever a bank
  // comes or goes.
  for (const auto& [name, bank] : s_State.banks)
    if (bank.content)
      for (const SoundMix& bus : bank.content->buses) s_State.buses.push_back({&bus});
  MixBuses();
}

void Use(Bank& bank, std::shared_ptr<const SoundBank> content) {
  // Two loads may both have read the file; the first to arrive stays, since buses point into it.
  if (bank.content) return;
  bank.content = std::move(content);
  for (const SoundReverb& reverb : bank.content->reverbs)
    if (s_Output) s_Output->AddReverb(reverb);
  for (const auto& event : bank.content->events) {
    s_State.events[event->name.id] = {event};
    s_State.stops[event->stop] = event->name.id;
    if (!s_Output) continue;
    for (const auto& sample : event->samples) s_Output->Prepare(sample);
    for (const SoundChoice& choice : event->choices)
      for (const auto& sample : choice.samples) s_Output->Prepare(sample);
  }
  ListBuses();
}

Bank& Hold(const std::string& name) {
  Bank& bank = s_State.banks[name];
  ++bank.loads;
  if (s_Calls) Note("LoadBank " + name, {}, nullptr, static_cast<float>(bank.loads));   // with the loads that hold it
  return bank;
}

}  // namespace

// --- the game's side -------------------------------------------------------------------------------------------------

std::uint32_t Post(std::uint32_t event, SceneObject& emitter, SoundCallback callback) {
  if (s_Calls) Note("Post", {event}, &emitter);
  return Begin(event, emitter, std::move(callback));
}

void NameEvent(std::uint32_t event, const std::string& name) { s_EventNames.try_emplace(event, name); }

void CancelCallback(std::uint32_t playingId) {
  for (Playing& sound : s_State.playing)
    if (playingId && sound.id == playingId) sound.callback.kinds = 0;
}

void Stop(std::uint32_t event, SceneObject& emitter, int fadeMilliseconds) {
  if (s_Calls) Note("Stop", {event}, &emitter, 0, fadeMilliseconds);
  EndAll(event, &emitter, static_cast<float>(fadeMilliseconds) / 1000);
}

void StopPlaying(std::uint32_t playingId, int fadeMilliseconds) {
  if (s_Calls) Note("StopPlaying", {playingId}, nullptr, 0, fadeMilliseconds);
  for (Playing& sound : s_State.playing)
    if (playingId && sound.id == playingId) End(sound, static_cast<float>(fadeMilliseconds) / 1000);
}

void SetParameter(std::uint32_t parameter, float value, SceneObject* emitter, int changeMilliseconds) {
  if (s_Calls) Note("SetParameter", {parameter}, emitter, value, changeMilliseconds);
  std::vector<Parameter>& parameters = EmitterOf(emitter).parameters;
  auto known = std::ranges::find(parameters, parameter, &Parameter::id);
  // A parameter starts from 0, so with a change time its first value is approached from there.
  if (known == parameters.end()) known = parameters.insert(known, {parameter, 0, 0, 0});
  known->target = value;
  // From 2 to 5 in 500 milliseconds makes 6 a second.
  if (changeMilliseconds > 0) known->perSecond = std::fabs(value - known->value) * 1000 / static_cast<float>(changeMilliseconds);
  else known->value = value;
}

void SetState(std::uint32_t group, std::uint32_t state) {
  if (s_Calls) Note("SetState", {group, state});
  Put(s_State.emitters.front(), group, state);
}

void ResetStates() {
  if (s_Calls) Note("ResetStates", {});
  s_State.emitters.front().switches.clear();
}

void SetSwitch(std::uint32_t group, std::uint32_t state, SceneObject& emitter) {
  if (s_Calls) Note("SetSwitch", {group, state}, &emitter);
  Put(EmitterOf(&emitter), group, state);
}

void SetReverbs(SceneObject& emitter, std::span<const std::uint32_t> buses) {
  if (s_Calls) Note("SetReverbs", {buses.begin(), buses.end()}, &emitter);
  auto& reverbs = EmitterOf(&emitter).reverbs;
  reverbs = {};
  std::copy_n(buses.begin(), std::min(buses.size(), reverbs.size()), reverbs.begin());
}

void LoadBank(const std::string& name) {
  Bank& bank = Hold(name);
  if (!bank.content) Use(bank, Read(name));
}

void LoadBankAsync(const std::string& name, std::function<void()> done) {
  Bank& bank = Hold(name);
  if (!s_Output || bank.content) {
    if (!bank.content) Use(bank, Read(name));
    // Posted, not called, so done is reached in the same way whether or not the bank was there
    // already.
    if (done) World::Post(std::move(done));
    return;
  }
  // Reading touches none of the shared state and can go on elsewhere; Use changes it and so waits
  // for World::Post.
  s_Output->Do([name, done = std::move(done)] {
    World::Post([name, done, content = Read(name)] {
      auto bank = s_State.banks.find(name);   // unless it was unloaded meanwhile
      if (bank != s_State.banks.end()) Use(bank->second, content);
      if (done) done();
    });
  });
}

void UnloadBank(const std::string& name) {
  auto found = s_State.banks.find(name);
  if (found == s_State.banks.end()) return;
  const int loads = --found->second.loads;
  if (s_Calls) Note("UnloadBank " + name, {}, nullptr, static_cast<float>(loads));
  if (loads > 0) return;
  // Held until the end of the function: erasing the bank may drop the last other reference, while
  // EndAll still follows bus pointers into it and the loop reads its events.
  const auto content = found->second.content;
  s_State.banks.erase(found);
  if (!content) return;
  for (const auto& event : content->events) {
    s_State.events.erase(event->name.id);
    s_State.stops.erase(event->stop);
    EndAll(event->name.id, nullptr, event->fadeOut);
  }
  ListBuses();
}

void Suspend() {
  if (std::exchange(s_State.suspended, true)) return;
  if (s_Output) s_Output->SetHeard(false);
}
void Wakeup() {
  if (!std::exchange(s_State.suspended, false)) return;
  if (s_Output) s_Output->SetHeard(true);
}

// --- the program and the runtime ---------------------------------------------------------------------------------------

void Open(Output output) {
  Close();
  try {
    if (output != Output::None)
      s_Output = std::make_unique<SoundOutput>(output == Output::Rendered ? SoundOutput::Device::Rendered
                                                                          : SoundOutput::Device::Speakers);
  } catch (const std::exception& e) {
    Log::Warning(std::string("The game is silent: ") + e.what());
  }
  LoadBank("Init");
}

void Close() {
  // Goes first, because Reset stops voices through the output.
  Reset();
  s_Output.reset();
}

std::vector<float> Render(float seconds) { return s_Output ? s_Output->Render(seconds) : std::vector<float>(); }

bool Save(const std::string& path, std::span<const float> rendered) {
  // Written as raw bytes, so the order and widths of the fields are the file's format: 44 bytes
  // without padding, for a little-endian machine.
  struct Header {
    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t size;
    char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatSize = 16;
    std::uint16_t format = 1, channels = 2;
    std::uint32_t rate = SoundOutput::Rate, bytesPerSecond = SoundOutput::Rate * 4;
    std::uint16_t bytesPerFrame = 4, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t dataSize;
  } header;
  header.dataSize = static_cast<std::uint32_t>(rendered.size() * 2);
  // The size leaves out the first 8 of the header's 44 bytes: one frame has 4 bytes of data and a
  // size of 40.
  header.size = header.dataSize + 36;
  std::vector<std::uint8_t> bytes(sizeof header + header.dataSize);
  std::memcpy(bytes.data(), &header, sizeof header);
  for (std::size_t i = 0; i < rendered.size(); ++i) {
    const auto sample = static_cast<std::int16_t>(Clamp(rendered[i], -1.0f, 1.0f) * 32767);
    std::memcpy(&bytes[sizeof header + i * 2], &sample, 2);
  }
  return Files::Write(path, bytes);
}

void Update(float seconds) {
  State& s = s_State;
  // Nothing ages and nothing is told while suspended; sounds go on from the same time after
  // Wakeup.
  if (s.suspended) return;
  for (Emitter& emitter : s.emitters)
    for (Parameter& parameter : emitter.parameters)
      if (parameter.value != parameter.target)
        parameter.value = MoveTowards(parameter.value, parameter.target, parameter.perSecond * seconds);
  MixBuses();
  const std::uint32_t last = s.lastPlayingId;   // what callbacks post begins after this
  // Callbacks may fill places that were freed earlier in this list; the id keeps such sounds from
  // being advanced in the frame they were posted.
  for (std::size_t i = 0, n = s.playing.size(); i < n; ++i)
    if (s.playing[i].id && s.playing[i].id <= last) Advance(s.playing[i], seconds);
  if (s_Output) s_Output->Step();
}

void Reset() {
  for (Playing& sound : s_State.playing)
    if (sound.voice != SoundOutput::None) s_Output->Stop(sound.voice);
  // Before the state is replaced: a new State is not suspended, so a later Wakeup would do nothing
  // and the output would stay unheard.
  Wakeup();
  s_State = State();
}

// The vector is not owned and must outlive the recording; none ends it.
void Record(std::vector<Call>* calls) { s_Calls = calls; }

}  // namespace platform::SoundEngine
