// The music of a state of the music graph.

#include "audio/AudioManager.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Graph.h"
#include "platform/scene/Routine.h"

namespace Talvo {

// Starts its event on entry in one of three ways: with a callback that finishes the action when
// the sound ends, with retries, or plainly. In the last two ways it never finishes by itself, and
// the graph has to leave the state.
class AudioMusicActionGraph : public GraphAction {
  VARIANT(AudioMusicActionGraph, GraphAction);

 public:
  static constexpr int FRAME_TIMEOUT = 10;
  static constexpr int NUM_RETRIES = 2;

  void OnEnter() override {
    if (ExitOnEndSound) {
      Launch(SoundCallback::EndOfEvent, [this] { Finish(); });
    } else if (EventOnStart == "Play_M_BirdBoss_Battle") {
      retry = StartRoutine(Graph(), StartReliably());
    } else {
      Launch();
    }
  }

  void OnExit() override {
    // The retries stop first, or the routine could launch the event again after the state was
    // left.
    retry.Stop();
    AudioManager* audio = MainManager::AudioManager();
    if (!audio) return;
    // The callbacks use this action, so none may come once the state is over.
    audio->CancelEventCallback(currentPlayingId);
    audio->LaunchEventIfValid(EventOnExit);
  }

 private:
  void Launch(std::uint32_t kind = 0, std::function<void()> call = {}) {
    if (AudioManager* audio = MainManager::AudioManager())
      currentPlayingId = audio->LaunchEventIfValid(EventOnStart, nullptr, {kind, &Graph(), [call](auto) { call(); }});
  }

  // The music of the bird's battle sometimes stays silent: it is started again until it reports its duration.
  Routine StartReliably() {
    // With NUM_RETRIES at 2 there are up to three launches, with retriesLeft at 2, 1 and 0. Each
    // gets FRAME_TIMEOUT frames to report.
    for (int retriesLeft = NUM_RETRIES;; --retriesLeft) {
      // Set before the launch, so that a report that comes during the call is not overwritten.
      waitingForDuration = true;
      Launch(SoundCallback::Duration, [this] { waitingForDuration = false; });
      for (int frame = 0; frame < FRAME_TIMEOUT; ++frame) {
        co_await NextFrame();
        if (!waitingForDuration) co_return;
      }
      AudioManager* audio = MainManager::AudioManager();
      if (retriesLeft == 0 || !audio) co_return;
      // The silent attempt gives up its callback before it is stopped, so it cannot answer for the
      // next one.
      audio->CancelEventCallback(currentPlayingId);
      audio->StopEvent(EventOnStart, 0);
      co_await NextFrame();
      co_await NextFrame();
    }
  }

  std::string EventOnStart, EventOnExit;
  bool ExitOnEndSound = false;   // the action is finished when the music is
  bool waitingForDuration = false;
  std::uint32_t currentPlayingId = 0;
  RoutineHandle retry;
};
FIELDS(AudioMusicActionGraph, EventOnStart, EventOnExit, ExitOnEndSound);

}  // namespace Talvo
