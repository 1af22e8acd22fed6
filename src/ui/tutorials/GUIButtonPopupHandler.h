#pragma once
// The one tutorial popup. It is told what to teach, shows how while the girl is where that makes sense, and goes when the
// player has done it.

#include <array>

#include "core/boot/IGameListener.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Routine.h"
#include "ui/tutorials/PopupConfig.h"

namespace Talvo {

class GUIButtonPopupHandler : public Component, public IGameListener {
  COMPONENT(GUIButtonPopupHandler, Component);

 public:
  NESTED_ENUM_TABLE(State, Hidden = 0, Delay = 1, Show = 2, Showing = 3);

  void ShowTutorial(PopupType type, PopupId popupId);   // White or Black; nothing for what the player knows already
  void EndCurrentTutorial();                            // the player need not know it yet
  bool IsShowingTutorial() const { return m_State != State::Hidden; }
  PopupId CurrentTutorial() const { return m_CurrentPopupId; }   // also while it waits; Count: none

  void OnEnablePauseMenu();
  void OnDisablePauseMenu();

  void OnUpdate() override;
  void OnDisable() override;
  void OnGameEnded() override { EndCurrentTutorial(); }

 private:
  bool UsesController() const;
  Color PopupColor() const { return IsPopupBlack ? Color::Black : Color::White; }
  bool IsSwipe() const;
  bool MayShow() const;
  void Select(PopupType type);
  void ShowPopup();
  void Hide();

  void ColorPopup();
  void UpdateTapHint();
  void UpdateSwipe();
  void StopSwipe();
  Routine Swipe(Ref<DotsArray> dots, float speed);

  Ref<Animator> m_Animator;
  Ref<CanvasGroup> m_CanvasToHideOnPause;
  std::vector<PopupConfig> m_Popups;
  Ref<Image> rightTapGraphic;

  State m_State = State::Hidden;
  PopupId m_CurrentPopupId = PopupId::Count;
  PopupConfig* m_CurrentShowingPopup = nullptr;         // of m_Popups
  Timer m_DelayTimer;
  bool IsPopupBlack = false;
  bool rightTapDetected = false;                        // to be coloured
  bool swipeRequested = false;                          // to begin anew
  RoutineHandle mainSwipeRoutine;
  std::array<RoutineHandle, DotsArray::MostDots> individualSwipeRoutines;
};

}  // namespace Talvo
