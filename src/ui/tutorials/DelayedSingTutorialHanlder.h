#pragma once

#include "core/time/Timer.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"

namespace Talvo {

// Shows how to sing to a player who has not sung for a while: again and again, until the owner ends or stops it. The
// owner updates it each frame.
struct DelayedSingTutorialHanlder {
  PopupId Id = PopupId::SingPlanets;
  PopupType Type = PopupType::White;
  float Delay = 5;             // seconds
  RECORD(DelayedSingTutorialHanlder);

  void Start();
  void Update();
  void End();                  // the player knows it
  void Stop();

 private:
  Timer m_Timer;
  bool m_IsStarted = false;
  bool m_IsCompleted = false;
};

}  // namespace Talvo
