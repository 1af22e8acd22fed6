// Who asks for sounds in level data: objects when they appear, volumes when the girl comes, states of level graphs, and
// clips of timelines.

#include "audio/AudioManager.h"
#include "character/MainCharacterStateSelection.h"
#include "platform/physics/Collider.h"
#include "sequences/Actions.h"
#include "sequences/AudioActionWrapper.h"
#include "sequences/BaseActionGraph.h"
#include "sequences/EventClipAsset.h"

namespace Talvo {

// Once, at its first frame. A bank that it loads lives as long as its object.
class AudioAction : public Component {
  COMPONENT(AudioAction, Component);

 public:
  void OnStart() override {
    Action.DoAction();
    m_ActionExecuted = true;
  }
  void OnDestroy() override {
    AudioManager* audio = MainManager::AudioManager();
    if (m_ActionExecuted && Action.m_Action == AudioActionWrapper::Action::LoadBank && audio)
      audio->UnloadBank(Action.m_Name);
  }

 private:
  AudioActionWrapper Action;
  bool m_ActionExecuted = false;
};
FIELDS(AudioAction, Action);

class AudioPriorityAction : public AudioAction {
  COMPONENT(AudioPriorityAction, AudioAction);
};
FIELDS(AudioPriorityAction);

// Once for each visit of the girl, as soon as she does what is asked for. Enabled while it waits for that.
class AudioActionTrigger : public Component {
  COMPONENT(AudioActionTrigger, Component);

 public:
  void DoAction() { Action.DoAction(); }

  void OnCreate() override { SetEnabled(false); }
  void OnTriggerEnter(Collider& other) override {
    if ((m_PlayOnce && m_Triggered) || !Utils::IsPlayer(other.Object())) return;
    m_Triggered = true;
    SetEnabled(true);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) SetEnabled(false);
  }
  void OnUpdate() override {
    if (!MainCharacterStateSelection.IsValidated()) return;
    SetEnabled(false);
    DoAction();
  }
  void OnDisable() override { SetEnabled(false); }   // its object went: she is not inside any more

 private:
  AudioActionWrapper Action;
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;
  bool m_PlayOnce = true;
  bool m_Triggered = false;
};
FIELDS(AudioActionTrigger, Action, MainCharacterStateSelection, m_PlayOnce);

// --- in level graphs ---------------------------------------------------------------------------------------------

ACTION_GRAPH(AudioActionGraph, AudioActionWrapper);

class AudioMuteAllAction : public InstantAction {
  VARIANT(AudioMuteAllAction, InstantAction);
  void Act() override {
    if (AudioManager* audio = MainManager::AudioManager()) audio->SetMuteAll(Action);
  }
  AudioManager::MuteAllType Action = AudioManager::MuteAllType::MuteAll;
};
FIELDS(AudioMuteAllAction, Action);

class AudioPlaySoundWithDelayAction : public GraphAction {
  VARIANT(AudioPlaySoundWithDelayAction, GraphAction);

 public:
  void OnEnter() override { m_Timer.Start(Delay); }
  void OnUpdate() override {
    if (!m_Timer.IsElapsed()) return;
    m_Timer.Stop();
    if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(EventName, Target);
    Finish();
  }

 private:
  std::string EventName;
  Ref<SceneObject> Target;
  float Delay = 1;
  Timer m_Timer;
};
FIELDS(AudioPlaySoundWithDelayAction, EventName, Target, Delay);

// --- in timelines ------------------------------------------------------------------------------------------------

class AudioTimelineLaunchEventClip : public EventClipAsset {
  VARIANT(AudioTimelineLaunchEventClip, EventClipAsset);

 public:
  void OnStart() override {
    if (AudioManager* audio = MainManager::AudioManager()) audio->LaunchEventIfValid(EventName, Resolve(AudioObject));
  }

 private:
  ExposedReference<SceneObject> AudioObject;
  std::string EventName;
};
FIELDS(AudioTimelineLaunchEventClip, AudioObject, EventName);
EVENT_TRACK(AudioTimelineLaunchEventTrack, AudioTimelineLaunchEventClip);

}  // namespace Talvo
