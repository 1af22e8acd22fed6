#pragma once
// The voices that are heard: the only place that knows the sound library. Files are decoded on a thread of its own.

#include <array>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/sound/SoundBank.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

namespace platform {

class SoundOutput {
 public:
  enum class Device { Speakers, Rendered };   // Rendered: only what Render asks for
  static constexpr int Rate = 44100;
  static constexpr int MostVoices = 64;
  static constexpr std::size_t MostReverbs = 4;
  static constexpr int None = -1;

  struct Mix {
    float volume = 1, pitch = 1, brightness = 1;
    float side = 0;                           // -1 is left, 1 right; stereo sounds stay as they are
    std::array<std::uint32_t, MostReverbs> reverbs{};
  };

  explicit SoundOutput(Device device);        // throws std::runtime_error
  ~SoundOutput();

  void Prepare(const std::shared_ptr<SoundSample>& sample);   // decodes it beside the game
  void Do(std::function<void()> job);                         // beside the game too, in order
  void AddReverb(const SoundReverb& reverb);

  // A voice, or None when all are taken or the sample is not decoded yet.
  int Play(const std::shared_ptr<SoundSample>& sample, float from, bool loops, const Mix& mix);
  void SetMix(int voice, const Mix& mix);
  void Stop(int voice);                       // without a click
  void LetEnd(int voice);                     // it plays what is left
  void SetHeard(bool heard);                  // false: nothing is heard and nothing goes on
  void Step();                                // once a frame: frees the voices that have ended

  std::vector<float> Render(float seconds);   // left and right by turns

 private:
  struct Stream;
  struct Voice {
    enum class Use { Free, Playing, Ending, Stopping } use = Use::Free;
    unsigned source = 0, filter = 0;
    std::shared_ptr<SoundSample> sample;
    std::shared_ptr<Stream> stream;
    Mix mix;
    int frames = 0;                           // since it began to stop
  };
  struct Reverb {
    std::uint32_t name;
    unsigned effect, slot;
  };

  void Apply(Voice& voice, const Mix& mix, bool all);
  void Free(Voice& voice);
  void Work();                                // the thread
  bool DoOne();                               // false: nothing was left to do
  void Feed();                                // what streams

  ALCdevice_struct* m_Device = nullptr;
  ALCcontext_struct* m_Context = nullptr;
  std::array<Voice, MostVoices> m_Voices;
  std::vector<Reverb> m_Reverbs;

  std::mutex m_Mutex;                         // of the following three
  std::condition_variable m_Wake;
  std::deque<std::function<void()>> m_Jobs;
  std::vector<std::shared_ptr<Stream>> m_NewStreams;
  bool m_Ends = false;
  std::vector<std::shared_ptr<Stream>> m_Streams;   // the thread's
  std::thread m_Thread;
};

}  // namespace platform
