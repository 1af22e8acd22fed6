// What level graphs do with the glass of the screen: fades, the menus over the game, tutorials, credits.

#include "core/device/MorvDebugConsole.h"
#include "input/CustomInputManager.h"
#include "platform/ui/Canvas.h"
#include "presentation/scenery/SceneVisuals.h"
#include "sequences/ActionTrigger.h"
#include "sequences/Actions.h"
#include "ui/GUICamera.h"
#include "ui/touch/PollingScreenShotButton.h"
#include "ui/tutorials/DelayedSingTutorialHanlder.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"
#include "ui/tutorials/InitialTutorialsManager.h"

namespace Talvo {

// Lets level graphs change what lies over the game: canvases and sprites that fade, the pause
// menu, the share button, tutorial popups and the scrolling credits. The fades share a base that
// turns a timer into an alpha, while the classes derived from it start the timer and know where
// the alpha goes. Most of the others pass a request on to a manager or a button that they look up
// at the moment of use. Where something may be missing, the action does nothing or finishes
// instead of waiting for it.
ENUM_TABLE(FadeDirection, FadeIn = 0, FadeOut = 1);

// --- fades ---------------------------------------------------------------------------------------------------------

// Goes from nothing to all, or back, in game time.
class FadeAction : public GraphAction {
  VARIANT(FadeAction, GraphAction);

 public:
  // Turns the progress of the timer into an alpha. Two seconds of fading out, seen after half a
  // second, give a progress of 0.25 and an alpha of 0.75. The derived class must have started the
  // timer in OnEnter.
  void OnUpdate() override {
    const float progress = m_SwitchTimer.GetProgressRatio();
    Show(Type_ == FadeDirection::FadeIn ? progress : 1 - progress);
    // Tested after Show, so that the last frame of the fade is drawn too.
    if (m_SwitchTimer.IsElapsed()) End();
  }

 protected:
  virtual void Show(float alpha) = 0;
  // Every way out of a fade goes through here, also the early ones in OnEnter, so the graph gets
  // its event even when nothing was faded.
  void End() { Finish(finishedEvent); }
  FadeDirection Type_ = FadeDirection::FadeIn;
  GraphValue<float> TransitionTime;
  Timer m_SwitchTimer;

 private:
  std::string finishedEvent;
};
FIELDS(FadeAction, Type_, TransitionTime, finishedEvent);

class FadeCanvasGroupAction : public FadeAction {
  VARIANT(FadeCanvasGroupAction, FadeAction);

 public:
  // Fades only if there is a time, an object and a CanvasGroup on it. If one of them is missing it
  // ends at once and changes nothing.
  void OnEnter() override {
    SceneObject* object = TransitionTime.IsSet() ? Get(CanvasObject).Get() : nullptr;
    m_CanvasComponent = object ? object->GetComponent<CanvasGroup>() : nullptr;
    if (!m_CanvasComponent) return End();
    // The timer is started only for a time other than 0. OnUpdate then does the rest.
    if (Get(TransitionTime) != 0) return m_SwitchTimer.Start(Get(TransitionTime));
    // With no time to fade in, the final alpha is written directly: 1 for FadeIn, 0 for FadeOut.
    Show(Type_ == FadeDirection::FadeIn ? 1 : 0);
    End();
  }

 private:
  void Show(float alpha) override {
    // Without the group the timer runs on, and the action still ends on time.
    if (m_CanvasComponent) m_CanvasComponent->alpha = alpha;
  }
  GraphValue<Ref<SceneObject>> CanvasObject;
  Ref<CanvasGroup> m_CanvasComponent;
};
FIELDS(FadeCanvasGroupAction, CanvasObject);

class FadeSpriteAction : public FadeAction {
  VARIANT(FadeSpriteAction, FadeAction);

 public:
  // A missing SpriteGroup is no reason to end here: the action then takes its full time and shows
  // nothing. A time of 0 goes through the timer too, so the alpha is written by OnUpdate.
  void OnEnter() override {
    if (!TransitionTime.IsSet()) return End();
    m_SwitchTimer.Start(Get(TransitionTime));
  }

 private:
  void Show(float alpha) override {
    if (!SpriteGroup) return;
    // The alpha replaces that of each sprite and is not multiplied with it, so sprites that were
    // half transparent end at 1 after fading in. Empty entries are skipped.
    for (const Ref<SpriteRenderer>& sprite : SpriteGroup->Elements)
      if (sprite) sprite->color.a = alpha;
  }
  Ref<SpriteRendererComponentGroup> SpriteGroup;
  // Nothing reads these.
  std::string destroyStr;
};
FIELDS(FadeSpriteAction, SpriteGroup, destroyStr);

// Fades just as its base does. Only the type differs.
class FadeCutSpriteAction : public FadeSpriteAction {
  VARIANT(FadeCutSpriteAction, FadeSpriteAction);
};
FIELDS(FadeCutSpriteAction);

// --- menus over the game -------------------------------------------------------------------------------------------

class SetPauseMenuEnabledAction : public InstantAction {
  VARIANT(SetPauseMenuEnabledAction, InstantAction);
  // Nothing here takes it back when the state is left. A graph that switches the menu off has to
  // switch it on again itself.
  void Act() override { MainManager::SetPauseMenuEnabled(m_IsEnabled); }
  bool m_IsEnabled = true;
};
FIELDS(SetPauseMenuEnabledAction, m_IsEnabled);

class MorvForceHidePauseMenu : public GraphAction {
  VARIANT(MorvForceHidePauseMenu, GraphAction);
  void OnEnter() override {
    MorvDebugConsole::Log("KEVA Reset Actions");
    MainManager::ForceHidePauseMenu();
    // This is a static of PollingButton, so clearing it counts for all such buttons at once.
    PollingButton::waitingForExclusive = nullptr;
  }
};
FIELDS(MorvForceHidePauseMenu);

// None where the player may not take pictures now.
static PollingScreenShotButton* ScreenShotButton() {
  // The manager may be missing here. That counts the same as pictures not being allowed.
  CustomInputManager* input = MainManager::InputManager();
  return input && input->canShowScreenShotIcon ? GUICamera::ScreenShotButton() : nullptr;
}

class ShowShareButtonAction : public GraphAction {
  VARIANT(ShowShareButtonAction, GraphAction);
  void OnEnter() override {
    if (PollingScreenShotButton* button = ScreenShotButton()) button->Show();
    else Finish();
  }
  // Asks for the button anew in each frame, because the permission can go while the action waits.
  // It finishes when the button is active or cannot be had, and otherwise calls Show again.
  void OnUpdate() override {
    PollingScreenShotButton* button = ScreenShotButton();
    if (!button || button->IsActiveAndEnabled()) Finish();
    else button->Show();
  }
};
FIELDS(ShowShareButtonAction);

class DelayHideShareButtonAction : public InstantAction {
  VARIANT(DelayHideShareButtonAction, InstantAction);
  void Act() override {
    if (PollingScreenShotButton* button = ScreenShotButton()) button->ShowBySixtySecond();
  }
};
FIELDS(DelayHideShareButtonAction);

// --- tutorials -----------------------------------------------------------------------------------------------------

class ButtonPopupAction : public InstantAction {
  VARIANT(ButtonPopupAction, InstantAction);

 public:
  NESTED_ENUM_TABLE(PopupAction, Show = 0, End = 1);

 private:
  void Act() override {
    GUIButtonPopupHandler& popups = Needed(MainManager::GUIButtonPopupHandler());
    // Show names the tutorial that it wants, but End closes whichever one is current, also one
    // that another action or volume has opened.
    if (Action == PopupAction::Show) popups.ShowTutorial(Type_, Id);
    else popups.EndCurrentTutorial();
  }
  PopupAction Action = PopupAction::Show;
  PopupType Type_{};
  PopupId Id{};
};
FIELDS(ButtonPopupAction, Action, Type_, Id);

// Teaches something for as long as she is where she needs it.
struct TutorialActionWrapper : BaseActionWrapper {
  void DoAction() override { Needed(MainManager::GUIButtonPopupHandler()).ShowTutorial(Type, Id); }
  // Closes the popup only if it is still the one shown here. If another tutorial has taken its
  // place by the time she leaves, that one stays.
  void OnFinishAction() override {
    GUIButtonPopupHandler* popups = MainManager::GUIButtonPopupHandler();
    if (popups && popups->CurrentTutorial() == Id) popups->EndCurrentTutorial();
  }
  PopupType Type = PopupType::Black;
  PopupId Id = PopupId::Jump;
  RECORD(TutorialActionWrapper);
};
FIELDS(TutorialActionWrapper, Type, Id);
ACTION_TRIGGER(TutorialTrigger, TutorialActionWrapper, WhilePlayerIsInside);

// Gives null when the tagged object or the component on it is missing. The two actions below then
// do nothing.
static InitialTutorialsManager* InitialTutorials() {
  SceneObject* owner = World::FindByTag("MorvObject");
  return owner ? owner->GetComponent<InitialTutorialsManager>() : nullptr;
}

class PlayMovementTutorial : public InstantAction {
  VARIANT(PlayMovementTutorial, InstantAction);
  void Act() override {
    if (InitialTutorialsManager* tutorials = InitialTutorials()) tutorials->InitMovementTutorial();
  }
};
FIELDS(PlayMovementTutorial);

class PlayJumpTutorial : public InstantAction {
  VARIANT(PlayJumpTutorial, InstantAction);
  void Act() override {
    if (InitialTutorialsManager* tutorials = InitialTutorials()) tutorials->InitJumpTutorial();
  }
};
FIELDS(PlayJumpTutorial);

class DelayedSingTutorialHandlerAction : public GraphAction {
  VARIANT(DelayedSingTutorialHandlerAction, GraphAction);

 public:
  void OnEnter() override {
    // SingTutorial is itself among the fields of the graph, so these three are copied over its own
    // values, and before Start so that it begins with them.
    SingTutorial.Id = Id;
    SingTutorial.Type = Type_;
    SingTutorial.Delay = Delay;
    SingTutorial.Start();
  }
  // The action never finishes by itself. The tutorial is kept going until the state is left, and
  // OnExit ends it.
  void OnUpdate() override { SingTutorial.Update(); }
  void OnExit() override { SingTutorial.End(); }

 private:
  PopupId Id = PopupId::SingPlanets;
  PopupType Type_ = PopupType::White;
  float Delay = 5;
  DelayedSingTutorialHanlder SingTutorial;
};
FIELDS(DelayedSingTutorialHandlerAction, Id, Type_, Delay, SingTutorial);

// --- credits -------------------------------------------------------------------------------------------------------

class CreditsScrollerAction : public DelayedMoveAction {
  VARIANT(CreditsScrollerAction, DelayedMoveAction);

 public:
  // Only a default for the time of the base. From a height of 0 to the default TargetY it makes
  // about 45 units for each unit of time on average (9940 / 220).
  CreditsScrollerAction() { m_InterPolationTime = {220}; }

 private:
  // The three methods below use CanvasToScroll without a test, so they may be called only while
  // this holds.
  bool CanMove() const override { return CanvasToScroll; }
  Vector3 Place() const override { return Vector3(CanvasToScroll->anchoredPosition); }
  // Keeps the present x, so the way to the goal is purely vertical.
  Vector3 Goal() const override { return {CanvasToScroll->anchoredPosition.x, TargetY}; }
  // Writes only y. An x that something else sets during the scrolling is left alone.
  void MoveTo(const Vector3& place) override { CanvasToScroll->anchoredPosition.y = place.y; }
  Ref<RectTransform> CanvasToScroll;
  float TargetY = -9940;
};
FIELDS(CreditsScrollerAction, CanvasToScroll, TargetY);

}  // namespace Talvo
