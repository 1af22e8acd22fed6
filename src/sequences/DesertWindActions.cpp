// Switches the gusts of the desert on and off, from graphs and from places that the girl comes to.

#include "core/boot/MainManager.h"
#include "core/triggers/CharacterTrigger.h"
#include "sequences/BaseActionGraph.h"
#include "world/desert/DesertWindManager.h"

namespace Talvo {

struct DesertWindSettingsWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(WindAction, ActivateSettings = 0, DeactivateSettings = 1);

  void DoAction() override {
    auto* manager = MainManager::GetGameplayManager<DesertWindManager>();
    // Without a wind manager both actions do nothing.
    if (!manager) return;
    if (m_Action == WindAction::ActivateSettings) manager->ActivateSettings(m_Settings);
    else manager->DeactivateCurrentSettings(m_UseOverrideAudioEvents ? &m_OverrideWindAudioEvent : nullptr);
  }

  WindAction m_Action = WindAction::ActivateSettings;
  // Created together with the wrapper, so there is an object to fill and to hand to the manager.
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
  void OnEnterTrigger(SceneObject&) override {
    // m_Triggered is asked at each entry with the value of m_TriggerOnce. The wrapper is used
    // without a graph here, so its DoAction is called directly and nothing waits for it to finish.
    if (m_Triggered.Allows(m_TriggerOnce)) Action.DoAction();
  }

 private:
  DesertWindSettingsWrapper Action;
  bool m_TriggerOnce = false;
  Once m_Triggered;
};
FIELDS(DesertWindSettingsTrigger, Action, m_TriggerOnce);

}  // namespace Talvo
