#pragma once
// The gusts of the desert: it waits, announces a gust twice, lets it blow, and waits again. The story switches the cycle
// on with the times that it wants, and off.

#include "core/GameplayManager.h"
#include "core/time/Timer.h"
#include "world/wind/WindArea.h"

namespace Talvo {

class DesertStormComponent;

class DesertWindArea : public WindArea {   // blows in the gusts alone
  COMPONENT(DesertWindArea, WindArea);

 public:
  void OnStart() override;
  void OnDestroy() override;
};

class DesertWindManager : public GameplayManager {
  COMPONENT(DesertWindManager, GameplayManager);

 public:
  NESTED_ENUM_TABLE(State, Disabled = 0, Wait = 1, FirstAnticipation = 2, SecondAnticipation = 3, Wind = 4);

  struct DesertWindSettings {
    float WaitTime = 20;                   // seconds, the announcements included
    float WindTime = 5;                    // negative: until something else is asked for
    RECORD(DesertWindSettings);
  };
  struct DesertWindAudioEvent {
    std::string PlayEvent, StopEvent;      // "": none
    RECORD(DesertWindAudioEvent);
  };

  // The same settings again change nothing.
  void ActivateSettings(std::shared_ptr<const DesertWindSettings> settings);
  // A gust that blows goes on for a moment. The given sounds take the place of those of the wind.
  void DeactivateCurrentSettings(const DesertWindAudioEvent* overrideWindAudioEvent = nullptr);

  State GetState() const { return m_CurrentState; }
  DesertStormComponent* Storm() const { return m_Storm; }

  void RegisterWind(DesertWindArea& area);   // from now on it blows only in gusts
  void UnregisterWind(DesertWindArea& area);

  void OnUpdate() override;

 protected:
  void OnRegister() override { EnterDisabled(false); }
  void OnUnregister() override;            // nothing of it outlives the manager

 private:
  void EnterDisabled(bool stopAmbianceSound);
  void EnterWait();
  void EnterFirstAnticipation();
  void EnterSecondAnticipation();
  void EnterWind();

  void SwitchWinds(bool active);
  void StopStorm();
  void ChooseSounds();

  std::vector<DesertWindAudioEvent> m_AnticipationAudioEvents, m_WindAudioEvents;   // one of them by chance
  DesertWindAudioEvent m_InifiniteWindAnticipationAudioEvent, m_InifiniteWindAudioEvent;
  float m_FirstAnticipationTime = 5, m_SecondAnticipationTime = 3;                  // seconds before the gust
  Ref<DesertStormComponent> m_Storm;

  State m_CurrentState = State::Disabled;
  Timer m_Timer;
  std::shared_ptr<const DesertWindSettings> m_CurrentWindSettings;
  DesertWindAudioEvent m_CurrentAnticipationAudioEvent, m_CurrentWindAudioEvent;
  std::vector<Ref<DesertWindArea>> m_Winds;
};

}  // namespace Talvo
