#pragma once
// Buttons for fingers. Each looks every frame whether it was pressed; the first to look takes the press. Over the
// running game only a quick tap is one, for a held finger steers: not so in the pause button's corner. One that began
// before the button's page stood still was meant for what was there before, and is taken by none. An answer that costs
// the player something (`isCostly`) takes none either from who goes on tapping the spot that led to it: after a pause
// it can be meant.

#include <array>

#include "core/Game.h"
#include "platform/data/Callback.h"
#include "platform/scene/Routine.h"
#include "platform/ui/Button.h"

namespace Talvo {

class PollingButton : public Component {
  COMPONENT(PollingButton, Component);

 public:
  static inline Ref<PollingButton> waitingForExclusive;   // the one for which all but exclusive buttons are silent

  bool WithinBounds(float x, float y) const;   // pixels
  bool TapWithinBounds();                      // true once for each press on it
  static void PauseTouchButtons();             // no button takes a tap for 60 frames

  void OnEnable() override;
  void OnUpdate() override;                    // derived buttons begin with this

 protected:
  static inline RoutineHandle pauseRoutine;    // while it runs no button takes a tap

  bool isExclusive = false;

 private:
  bool IsWhereLastPressWas(Vector2 position) const;

  float OFFSET_LEFT = 0, OFFSET_RIGHT = 0, OFFSET_TOP = 0, OFFSET_BOT = 0;   // pixels around the rectangle
  std::array<Vector3, 4> corners;
  bool isCostly = false;
  float m_SeenSince = 0;                       // real time
  static inline Vector2 s_LastPress;           // that any button took: it led to what appeared since
};

// Says "no" for the whole page, which hears it by a CallbackOnJustPressed.
class PollingCancelButton : public PollingButton {
  COMPONENT(PollingCancelButton, PollingButton);

 public:
  void Press();
  void OnUpdate() override;
};

// Selects itself and calls. One marked as a login button waits until the login screen lets it.
class PollingActionButton : public PollingButton {
  COMPONENT(PollingActionButton, PollingButton);

 public:
  void OnUpdate() override;

 protected:
  virtual void Invoke() = 0;

 private:
  bool isLoginButton = false;
};

// Clicks the button on its object.
class PollingClickButton : public PollingActionButton {
  COMPONENT(PollingClickButton, PollingActionButton);

 protected:
  void Invoke() override;
};

class PollingEventButton : public PollingActionButton {
  COMPONENT(PollingEventButton, PollingActionButton);

 protected:
  void Invoke() override { callback.Invoke(); }

 private:
  CallbackList callback;
};

// Works while its popup can be seen. An exclusive one silences all others meanwhile.
class PollingEventIfVisible : public PollingEventButton {
  COMPONENT(PollingEventIfVisible, PollingEventButton);

 public:
  void OnUpdate() override;
  void OnDisable() override { StopWaiting(); }

 private:
  void StopWaiting();
  Ref<CanvasGroup> cg;
};

// Calls when the planet of the menu has turned to it.
class PollingPlanetButton : public PollingButton {
  COMPONENT(PollingPlanetButton, PollingButton);

 public:
  void OnUpdate() override;

 private:
  Routine TurnPlanetAndInvoke();
};

}  // namespace Talvo
