/*
 * Plays decoded samples and streamed files through OpenAL on a fixed set of voices. The game takes
 * a voice with Play, changes its mix, and Step frees it again; decoding and the refilling of
 * streams are done by jobs and Feed. With speakers a thread runs these in Work; a rendered output
 * has no thread, and Render runs them between pieces of sound. The mutex guards the queues of jobs
 * and new streams and the flag that ends the thread, while a running stream is shared through its
 * two atomic flags.
 */
#include "platform/sound/SoundOutput.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <optional>

#include "platform/sound/SoundFile.h"
#include "platform/system/Log.h"

namespace platform {

namespace {

constexpr int ChunkFrames = 16384;      // of a stream: a third of a second
// Four chunks hold about 1.5 seconds at 44100 Hz, which is how long a slow decode may keep the
// thread from feeding a stream.
constexpr int Chunks = 4;
constexpr int FramesToFade = 3;         // the library takes one round of its mixer to follow a volume
// The thread's longest sleep between two feeds, and also the time SetHeard leaves for the fade, so
// it must outlast one round of the mixer.
constexpr auto Rest = std::chrono::milliseconds(50);

ALenum FormatOf(int channels) { return channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

int StateOf(ALuint source) {
  ALint state = 0;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state;
}

}  // namespace

SoundSample::~SoundSample() {
  if (ALuint used = buffer) alDeleteBuffers(1, &used);
}

// The game hands it over, and takes the source back once it is done.
struct SoundOutput::Stream {
  std::shared_ptr<SoundSample> sample;
  ALuint source;
  float from;
  bool loops;
  // Either side may clear wanted; done is set by End alone. Until then the source belongs to the
  // stream, and the voice must not be freed.
  std::atomic<bool> wanted = true, done = false;

  // The thread's own.
  std::optional<SoundFile> file;
  ALuint buffers[Chunks] = {};
  std::vector<std::int16_t> chunk;
  bool ended = false;

  void Begin() {
    file.emplace(sample->path);
    file->Seek(from);
    chunk.resize(static_cast<std::size_t>(ChunkFrames * file->Channels()));
    alGenBuffers(Chunks, buffers);
    for (ALuint buffer : buffers) Queue(buffer);
    alSourcePlay(source);
  }

  // Fills one chunk and queues it. A looping file of 10000 frames gives those, is rewound, and
  // gives 6384 more for a chunk of 16384, so the seam lies inside the chunk without a gap.
  void Queue(ALuint buffer) {
    std::size_t filled = 0;
    // A second empty read straight after a rewind means the file holds nothing, and ends the
    // stream instead of going round for ever.
    for (bool rewound = false; !ended && filled < chunk.size();) {
      const std::size_t read = file->Read(std::span(chunk).subspan(filled));
      filled += read;
      if (read) rewound = false;
      else if (loops && !rewound) file->Seek(0), rewound = true;
      else ended = true;
    }
    // At the end the buffer stays out of the queue, so the source runs dry and stops by itself.
    if (!filled) return;
    alBufferData(buffer, FormatOf(file->Channels()), chunk.data(), static_cast<ALsizei>(filled * sizeof chunk[0]),
                 file->Rate());
    alSourceQueueBuffers(source, 1, &buffer);
  }

  void Feed() {
    ALint played = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
      ALuint buffer = 0;
      alSourceUnqueueBuffers(source, 1, &buffer);
      Queue(buffer);
    }
    if (StateOf(source) == AL_PLAYING) return;
    if (ended) wanted = false;
    else alSourcePlay(source);   // the disk was too slow
  }

  // Also called for a stream that never began, whose buffers are still 0. The source lets go of
  // its buffers first, because OpenAL refuses to delete those in use. Setting done comes last:
  // from then on Step may give the source to another sound.
  void End() {
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    if (buffers[0]) alDeleteBuffers(Chunks, buffers);
    done = true;
  }
};

// --- the device ----------------------------------------------------------------------------------------------------

SoundOutput::SoundOutput(Device device) {
  const bool rendered = device == Device::Rendered;
  m_Device = rendered ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
  if (!m_Device) throw std::runtime_error("there is no sound device");
  // Pairs of a key and a value, closed by a single 0, so whatever is added must go in before that.
  std::vector<ALCint> wishes{ALC_FREQUENCY, Rate, ALC_MAX_AUXILIARY_SENDS, static_cast<ALCint>(MostReverbs),
                             ALC_MONO_SOURCES, MostVoices, ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};
  if (rendered)
    wishes.insert(wishes.end(), {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT});
  wishes.push_back(0);
  m_Context = alcCreateContext(m_Device, wishes.data());
  if (!m_Context || !alcMakeContextCurrent(m_Context)) {
    if (m_Context) alcDestroyContext(m_Context);
    alcCloseDevice(m_Device);
    throw std::runtime_error("the sound device cannot be used");
  }
  alDistanceModel(AL_NONE);   // the engine knows what is near
  for (Voice& voice : m_Voices) {
    alGenSources(1, &voice.source);
    alGenFilters(1, &voice.filter);
    alFilteri(voice.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcei(voice.source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);   // of stereo sounds
  }
  // Started last, when the context is current and all voices exist, since the thread uses both.
  if (!rendered) m_Thread = std::thread([this] { Work(); });
}

SoundOutput::~SoundOutput() {
  {
    std::lock_guard lock(m_Mutex);
    m_Ends = true;
  }
  m_Wake.notify_one();
  // Once the thread has gone, its streams can be ended from here. Jobs still waiting are dropped,
  // not run.
  if (m_Thread.joinable()) m_Thread.join();
  for (auto& stream : m_NewStreams) stream->End();
  for (auto& stream : m_Streams) stream->End();
  m_Jobs.clear();
  for (Voice& voice : m_Voices) {
    Free(voice);
    alDeleteSources(1, &voice.source);
    alDeleteFilters(1, &voice.filter);
  }
  // After the voices, because a slot cannot be deleted while a source still sends to it.
  for (Reverb& reverb : m_Reverbs) {
    alDeleteAuxiliaryEffectSlots(1, &reverb.slot);
    alDeleteEffects(1, &reverb.effect);
  }
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(m_Context);
  alcCloseDevice(m_Device);
}

// The first reverb of a name stays; adding it again changes nothing. Brightness sets both how long
// and how loud the high notes ring: 0.05 gives a gain of 0.05, but a decay ratio raised to the
// library's least, 0.1.
void SoundOutput::AddReverb(const SoundReverb& reverb) {
  if (std::ranges::find(m_Reverbs, reverb.name.id, &Reverb::name) != m_Reverbs.end()) return;
  Reverb added{reverb.name.id, 0, 0};
  alGenEffects(1, &added.effect);
  alEffecti(added.effect, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
  alEffectf(added.effect, AL_REVERB_DECAY_TIME, Clamp(reverb.seconds, AL_REVERB_MIN_DECAY_TIME, AL_REVERB_MAX_DECAY_TIME));
  alEffectf(added.effect, AL_REVERB_DECAY_HFRATIO, Clamp(reverb.brightness, AL_REVERB_MIN_DECAY_HFRATIO, 1.0f));
  alEffectf(added.effect, AL_REVERB_GAINHF, Clamp01(reverb.brightness));
  alGenAuxiliaryEffectSlots(1, &added.slot);
  alAuxiliaryEffectSloti(added.slot, AL_EFFECTSLOT_EFFECT, static_cast<ALint>(added.effect));
  alAuxiliaryEffectSlotf(added.slot, AL_EFFECTSLOT_GAIN, Clamp01(reverb.volume));
  m_Reverbs.push_back(added);
}

void SoundOutput::SetHeard(bool heard) {
  if (heard) alcDeviceResumeSOFT(m_Device);
  alListenerf(AL_GAIN, heard ? 1 : 0);
  // Pausing at once would cut the sound off with a click, so the caller is held up for the length
  // of Rest. A rendered output is only turned down.
  if (heard || !m_Thread.joinable()) return;
  std::this_thread::sleep_for(Rest);   // while it fades
  alcDevicePauseSOFT(m_Device);
}

std::vector<float> SoundOutput::Render(float seconds) {
  constexpr int Step = 1024;
  const auto frames = static_cast<std::size_t>(seconds * Rate);
  std::vector<float> samples(frames * 2);
  // Half a second is 22050 frames: 21 steps of 1024 and a last one of 546. Each step is a
  // sixteenth of a chunk, so streams are topped up long before they run dry.
  for (std::size_t done = 0; done < frames; done += Step) {
    while (DoOne()) {}
    Feed();
    alcRenderSamplesSOFT(m_Device, &samples[done * 2], static_cast<ALCsizei>(std::min<std::size_t>(Step, frames - done)));
  }
  return samples;
}

// --- voices --------------------------------------------------------------------------------------------------------

int SoundOutput::Play(const std::shared_ptr<SoundSample>& sample, float from, bool loops, const Mix& mix) {
  // Not decoded yet, or decoding failed: the caller gets None, as it does when every voice is
  // taken.
  if (!sample->IsStreamed() && !sample->buffer) return None;
  for (int i = 0; i < MostVoices; ++i) {
    Voice& voice = m_Voices[static_cast<std::size_t>(i)];
    if (voice.use != Voice::Use::Free) continue;
    voice.use = Voice::Use::Playing;
    voice.sample = sample;
    Mix first = mix;
    // The voice remembers this 0 as its volume, so the next SetMix sees a difference and brings
    // the sound up.
    if (from > 0) first.volume = 0;   // it would begin with a click
    Apply(voice, first, true);
    if (sample->IsStreamed()) {
      voice.stream = std::make_shared<Stream>();
      voice.stream->sample = sample;
      voice.stream->source = voice.source;
      voice.stream->from = from;
      voice.stream->loops = loops;
      // The stream loops by rewinding its file; a looping source would repeat its queue and never
      // give buffers back.
      alSourcei(voice.source, AL_LOOPING, AL_FALSE);
      {
        std::lock_guard lock(m_Mutex);
        m_NewStreams.push_back(voice.stream);
      }
      m_Wake.notify_one();
    } else {
      alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(sample->buffer.load()));
      alSourcei(voice.source, AL_LOOPING, loops);
      if (from > 0) alSourcef(voice.source, AL_SEC_OFFSET, from);
      alSourcePlay(voice.source);
    }
    return i;
  }
  return None;
}

void SoundOutput::SetMix(int voice, const Mix& mix) { Apply(m_Voices[static_cast<std::size_t>(voice)], mix, false); }

// Sends only what differs from the mix the voice remembers. Play passes all, because the source
// still has the settings of the sound before.
void SoundOutput::Apply(Voice& voice, const Mix& mix, bool all) {
  const Mix& now = voice.mix;
  if (all || mix.volume != now.volume) alSourcef(voice.source, AL_GAIN, mix.volume);
  if (all || mix.pitch != now.pitch) alSourcef(voice.source, AL_PITCH, mix.pitch);
  // Puts the sound on a half circle in front of the listener: a side of 0.6 gives a depth of -0.8,
  // always at distance 1. Max keeps the root from a negative number when side goes beyond 1.
  if (all || mix.side != now.side)
    alSource3f(voice.source, AL_POSITION, mix.side, 0, -std::sqrt(Max(0.0f, 1 - mix.side * mix.side)));
  if (all || mix.brightness != now.brightness) {
    alFilterf(voice.filter, AL_LOWPASS_GAINHF, Clamp01(mix.brightness));
    // A source copies the filter's values when it is attached, so each change needs attaching
    // again.
    alSourcei(voice.source, AL_DIRECT_FILTER, static_cast<ALint>(voice.filter));
  }
  // Every send is set, so one whose name matches no reverb is cut off and does not keep its old
  // slot.
  if (all || mix.reverbs != now.reverbs) {
    for (std::size_t i = 0; i < MostReverbs; ++i) {
      ALuint slot = AL_EFFECTSLOT_NULL;
      for (const Reverb& reverb : m_Reverbs)
        if (reverb.name == mix.reverbs[i]) slot = reverb.slot;
      alSource3i(voice.source, AL_AUXILIARY_SEND_FILTER, static_cast<ALint>(slot), static_cast<ALint>(i), AL_FILTER_NULL);
    }
  }
  voice.mix = mix;
}

// Only silences the voice and starts the count; its index is not given out again until Step has
// freed it.
void SoundOutput::Stop(int index) {
  Voice& voice = m_Voices[static_cast<std::size_t>(index)];
  Mix silent = voice.mix;
  silent.volume = 0;
  Apply(voice, silent, false);
  voice.use = Voice::Use::Stopping;
  voice.frames = 0;
}

// Step leaves a finished voice alone while it is Playing, so its index stays its owner's. This
// gives it up: the sound plays out and is then freed.
void SoundOutput::LetEnd(int index) { m_Voices[static_cast<std::size_t>(index)].use = Voice::Use::Ending; }

void SoundOutput::Step() {
  for (Voice& voice : m_Voices) {
    if (voice.use == Voice::Use::Free) continue;
    // Stop sets frames to 0, so the fourth Step after it is the first to pass. A streamed voice is
    // only told to end here, and is freed once its stream reports done.
    if (voice.use == Voice::Use::Stopping && ++voice.frames > FramesToFade) {
      if (voice.stream) voice.stream->wanted = false;
      else Free(voice);
    }
    const bool ended = voice.stream ? voice.stream->done.load() : StateOf(voice.source) == AL_STOPPED;
    if (ended && voice.use != Voice::Use::Playing) Free(voice);
  }
}

void SoundOutput::Free(Voice& voice) {
  alSourceStop(voice.source);
  // The buffer is detached before the sample is released, since the last owner's release deletes
  // it.
  alSourcei(voice.source, AL_BUFFER, 0);
  voice.sample.reset();
  voice.stream.reset();
  voice.use = Voice::Use::Free;
}

// --- beside the game -------------------------------------------------------------------------------------------------

void SoundOutput::Do(std::function<void()> job) {
  {
    std::lock_guard lock(m_Mutex);
    m_Jobs.push_back(std::move(job));
  }
  m_Wake.notify_one();
}

void SoundOutput::Prepare(const std::shared_ptr<SoundSample>& sample) {
  if (sample->IsStreamed()) return;
  // The weak pointer keeps a waiting job from holding on to a sample nobody else needs.
  Do([waiting = std::weak_ptr(sample)] {
    const std::shared_ptr<SoundSample> sample = waiting.lock();   // none: its bank has gone again
    if (!sample || sample->buffer) return;
    SoundFile file(sample->path);
    // A tenth of a second of spare room covers rounding in the length; the resize then cuts the
    // samples to what was really read.
    std::vector<std::int16_t> samples(static_cast<std::size_t>(std::ceil((file.Length() + 0.1f) * file.Rate())) * file.Channels());
    samples.resize(file.Read(samples));
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, FormatOf(file.Channels()), samples.data(), static_cast<ALsizei>(samples.size() * sizeof samples[0]),
                 file.Rate());
    // Stored only when the data is complete, because Play takes any buffer but 0 as ready.
    sample->buffer = buffer;
  });
}

// True when a job was taken, even if it failed; false when none waits. It runs outside the lock,
// so Do is not held up by a long decode.
bool SoundOutput::DoOne() {
  std::function<void()> job;
  {
    std::lock_guard lock(m_Mutex);
    if (m_Jobs.empty()) return false;
    job = std::move(m_Jobs.front());
    m_Jobs.pop_front();
  }
  try {
    job();
  } catch (const std::exception& e) {
    Log::Error(e.what());
  }
  return true;
}

void SoundOutput::Feed() {
  {
    std::lock_guard lock(m_Mutex);
    m_Streams.insert(m_Streams.end(), m_NewStreams.begin(), m_NewStreams.end());
    m_NewStreams.clear();
  }
  std::erase_if(m_Streams, [](const std::shared_ptr<Stream>& stream) {
    try {
      // A stream given up before its turn goes straight to End without opening its file.
      if (!stream->wanted) {
      } else if (stream->file) stream->Feed();
      else stream->Begin();
    } catch (const std::exception& e) {
      Log::Error(e.what());
      stream->wanted = false;
    }
    if (stream->wanted) return false;
    stream->End();
    return true;
  });
}

void SoundOutput::Work() {
  for (;;) {
    {
      std::unique_lock lock(m_Mutex);
      m_Wake.wait_for(lock, Rest, [this] { return m_Ends || !m_Jobs.empty() || !m_NewStreams.empty(); });
      if (m_Ends) return;
    }
    Feed();
    // One job a round, so that streams are fed between two decodes when a whole bank is waiting.
    DoOne();
  }
}

}  // namespace platform
