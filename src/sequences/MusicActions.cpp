// The music: of a state of the music graph, and what begins with what the girl does.

#include "audio/AudioManager.h"
#include "audio/MusicManager.h"
#include "character/MainCharacterContextFSM.h"
#include "character/MainCharacterStateSelection.h"
#include "character/contexts/CharacterContextHelper.h"
#include "platform/physics/Collider.h"
#include "platform/scene/Routine.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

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
    retry.Stop();
    AudioManager* audio = MainManager::AudioManager();
    if (!audio) return;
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
    for (int retriesLeft = NUM_RETRIES;; --retriesLeft) {
      waitingForDuration = true;
      Launch(SoundCallback::Duration, [this] { waitingForDuration = false; });
      for (int frame = 0; frame < FRAME_TIMEOUT; ++frame) {
        co_await NextFrame();
        if (!waitingForDuration) co_return;
      }
      AudioManager* audio = MainManager::AudioManager();
      if (retriesLeft == 0 || !audio) co_return;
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

// --- with the girl -------------------------------------------------------------------------------------------------

struct SetMusicStateWrapper : BaseActionWrapper {
  void DoAction() override {
    m_IsFinished = false;
    UpdateAction();
  }
  void UpdateAction() override {
    MainCharacterContextFSM& girl = *Girl().ContextFSM();
    if (StartOnGrounded && !girl.IsGrounded()) return;
    if (StartOnWater && !girl.CharacterContextHelper().IsInWater) return;
    if (!MainCharacterStateSelection.IsValidated()) return;
    m_IsFinished = true;
    Needed(MainManager::MusicManager()).SetMusicState(State);
  }
  bool CanFinishAction() override { return m_IsFinished; }

  MusicManager::MusicState State = MusicManager::MusicState::Silence;
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;   // all that is asked for must hold
  bool StartOnGrounded = false, StartOnWater = false;
  RECORD(SetMusicStateWrapper);

 private:
  bool m_IsFinished = false;
};
FIELDS(SetMusicStateWrapper, State, MainCharacterStateSelection, StartOnGrounded, StartOnWater);
ACTION_GRAPH(SetMusicStateGraph, SetMusicStateWrapper);

// Enabled while it waits: one that waits for her to come in begins with "enabled": false.
class SetMusicStateTrigger : public Component {
  COMPONENT(SetMusicStateTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    if (!Utils::IsPlayer(other.Object())) return;
    m_IsInsideTrigger = true;
    if (!OnlyCheckInsideTrigger) {
      Action.DoAction();
      if (Action.CanFinishAction()) return End();
    }
    SetEnabled(true);
  }
  void OnTriggerExit(Collider& other) override {
    if (!Utils::IsPlayer(other.Object())) return;
    m_IsInsideTrigger = false;
    if (!OnlyCheckInsideTrigger) return;
    // Where two areas meet she may turn round without having left the first.
    for (SetMusicStateTrigger* area : World::FindAll<SetMusicStateTrigger>())
      if (area->OnlyCheckInsideTrigger && area->m_IsInsideTrigger) area->SetEnabled(true);
  }
  void OnUpdate() override {
    if (OnlyCheckInsideTrigger && !m_IsInsideTrigger) return;
    Action.UpdateAction();
    if (!Action.CanFinishAction()) return;
    SetEnabled(false);
    End();
  }

 private:
  void End() {
    if (TriggerOnce) Object().SetActive(false);
  }
  SetMusicStateWrapper Action;
  bool OnlyCheckInsideTrigger = false;     // else it goes on waiting when she has left
  bool TriggerOnce = false;
  bool m_IsInsideTrigger = false;
};
FIELDS(SetMusicStateTrigger, Action, OnlyCheckInsideTrigger, TriggerOnce);

}  // namespace Talvo
