// Graph actions that make the weather.

#include "core/boot/MainManager.h"
#include "platform/animation/Graph.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

class WeatherAction : public GraphAction {
  VARIANT(WeatherAction, GraphAction);

 public:
  NESTED_ENUM_TABLE(Action, StartRaining = 0, StopRaining = 1);

  void OnEnter() override {
    if (EnvironmentManager* weather = MainManager::EnvironmentManager()) {
      if (m_Action == Action::StartRaining) weather->StartRaining(SendAudioEvent);
      else weather->StopRaining(SendAudioEvent);
    }
    Send(m_EndEvent);
    Finish();
  }

 private:
  Action m_Action = Action::StartRaining;
  bool SendAudioEvent = true;
  std::string m_EndEvent;
};
FIELDS(WeatherAction, m_Action, SendAudioEvent, m_EndEvent);

}  // namespace Talvo
