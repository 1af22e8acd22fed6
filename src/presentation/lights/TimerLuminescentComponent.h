#pragma once

#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"

namespace Talvo {

// A light that others switch. It takes its time to go out.
class TimerLuminescentComponent : public Component {
  COMPONENT(TimerLuminescentComponent, Component);

 public:
  NESTED_ENUM_TABLE(State, Off = 0, TurningOn = 1, On = 2, TurningOff = 3);

  void TurnOn();
  void TurnOff(bool immediate = false);
  void EndTurnOff();                         // it is out
  float TurnOffTime() const { return TimeToTurnOff; }

  void OnStart() override { TurnOff(true); }
  void OnUpdate() override;

 private:
  void SetAlpha(float alpha);
  void ToggleObjects();

  float TimeToTurnOn = 1, TimeToTurnOff = 20;   // seconds
  Curve CurveToTurnOn, CurveToTurnOff;          // alpha by progress
  std::vector<Ref<SpriteRenderer>> m_SpritesToFade;
  std::vector<Ref<SceneObject>> ObjectsToToggle;   // as it begins to light up, and when it is out: also at the start
  bool TurnOffAutomatically = false;            // as soon as it is on
  Timer m_Timer;
  State m_State = State::Off;
};

}  // namespace Talvo
