#pragma once
// What every page over the running game does: it takes input, sound and what lies on the glass, and holds the game's
// time. It shows itself only when the right entry is chosen, and gives everything back when it closes.

#include "core/time/Timer.h"
#include "platform/system/Clock.h"
#include "platform/ui/Button.h"

namespace Talvo {

class MenuPage : public Component {
  COMPONENT(MenuPage, Component);

 public:
  void PrepareVisibleEntries() { Show(0); }   // before it is switched on: nothing can be seen yet

 protected:
  void TakeOver();       // the input goes to the menu, the game and all sound wait
  void GiveBack();       // unless a chapter is being loaded or the game left: those do as they need
  void UpdateInitialEntry(float settleTime);   // each frame; seconds of real time from the choice until it is seen
  void Show(float alpha) {
    if (m_MainCanvas) m_MainCanvas->alpha = alpha;
  }

  Ref<Button> InitiallySelectedButton;
  Ref<CanvasGroup> m_MainCanvas;
  bool m_SetInitialEntry = true;
  UnscaledTimer m_SetInitialTimer;

 private:
  Clock::Hold m_Time;
};

// Whether the button was chosen already; else it is now.
bool ForceSelection(Button* button);

}  // namespace Talvo
