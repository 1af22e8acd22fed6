// What level graphs and volumes do with the weather: rain, and the gusts of the desert.

#include "core/triggers/CharacterTrigger.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"
#include "world/desert/DesertWindManager.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

class WeatherAction : public InstantAction {
  VARIANT(WeatherAction, InstantAction);

 public:
  NESTED_ENUM_TABLE(Action, StartRaining = 0, StopRaining = 1);

 private:
  // The end event goes out even where there is no weather manager, so that a graph is not held up
  // by its absence.
  void Act() override {
    if (EnvironmentManager* weather = MainManager::EnvironmentManager()) {
      if (m_Action == Action::StartRaining) weather->StartRaining(SendAudioEvent);
      else weather->StopRaining(SendAudioEvent);
    }
    Send(m_EndEvent);
  }
  Action m_Action = Action::StartRaining;
  bool SendAudioEvent = true;
  std::string m_EndEvent;
};
FIELDS(WeatherAction, m_Action, SendAudioEvent, m_EndEvent);

// --- gusts ---------------------------------------------------------------------------------------------------------

struct DesertWindSettingsWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(WindAction, ActivateSettings = 0, DeactivateSettings = 1);

  // Used by both the graph action and the trigger below. The work is done in this one call, and
  // without a wind manager it is passed over.
  void DoAction() override {
    auto* manager = MainManager::GetGameplayManager<DesertWindManager>();
    if (!manager) return;
    // Switching off names no settings: it ends whichever are current. The pointer to the audio
    // event leads into this wrapper and is null when the override is not wanted.
    if (m_Action == WindAction::ActivateSettings) manager->ActivateSettings(m_Settings);
    else manager->DeactivateCurrentSettings(m_UseOverrideAudioEvents ? &m_OverrideWindAudioEvent : nullptr);
  }

  WindAction m_Action = WindAction::ActivateSettings;
  std::shared_ptr<DesertWindManager::DesertWindSettings> m_Settings = std::make_shared<DesertWindManager::DesertWindSettings>();
  bool m_UseOverrideAudioEvents = false;
  DesertWindManager::DesertWindAudioEvent m_OverrideWindAudioEvent;
  RECORD(DesertWindSettingsWrapper);
};
FIELDS(DesertWindSettingsWrapper, m_Action, m_Settings, m_UseOverrideAudioEvents, m_OverrideWindAudioEvent);

ACTION_GRAPH(DesertWindSettingsGraph, DesertWindSettingsWrapper);

class DesertWindSettingsTrigger : public MainCharacterTrigger {
  COMPONENT(DesertWindSettingsTrigger, MainCharacterTrigger);

 protected:
  // m_Triggered is asked at each entry, and only its yes runs the action. It is not among the
  // FIELDS, so it is running state and not level data.
  void OnEnterTrigger(SceneObject&) override {
    if (m_Triggered.Allows(m_TriggerOnce)) Action.DoAction();
  }

 private:
  DesertWindSettingsWrapper Action;
  bool m_TriggerOnce = false;
  Once m_Triggered;
};
FIELDS(DesertWindSettingsTrigger, Action, m_TriggerOnce);

// Waits while a gust is announced or blows.
class DesertWindWaitForStormGraph : public GraphAction {
  VARIANT(DesertWindWaitForStormGraph, GraphAction);

 public:
  // Checks at once, so that without a gust the graph goes on without waiting for the next update.
  void OnEnter() override {
    m_DesertWindManager = MainManager::GetGameplayManager<DesertWindManager>();
    OnUpdate();
  }
  void OnUpdate() override {
    DesertWindManager::State state = m_DesertWindManager->GetState();
    // Disabled and Wait are the two calm states; in any other one the action stays and looks again
    // at the next update.
    if (state != DesertWindManager::State::Disabled && state != DesertWindManager::State::Wait) return;
    Finish(m_StormFinishedEvent);
  }

 private:
  std::string m_StormFinishedEvent;
  Ref<DesertWindManager> m_DesertWindManager;
};
FIELDS(DesertWindWaitForStormGraph, m_StormFinishedEvent);

}  // namespace Talvo
