// What level graphs do with the picture: the camera, its colours, fades and bars.

#include "presentation/ColorTriggers.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"
#include "presentation/scenery/SceneVisuals.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

static CameraController& MainCamera() { return Needed(MainManager::MainCamera()); }
static PostFX& Picture() { return Needed(MainManager::PostFX()); }

// --- the camera --------------------------------------------------------------------------------------------------

class CameraControllerEnableAction : public InstantAction {
  VARIANT(CameraControllerEnableAction, InstantAction);
  void Act() override { MainCamera().SetEnabled(Enable); }
  bool Enable = true;
};
FIELDS(CameraControllerEnableAction, Enable);

// The camera keeps these settings as long as the state is current.
class CameraSettingsAction : public GraphAction {
  VARIANT(CameraSettingsAction, GraphAction);

 public:
  void OnEnter() override {
    // Both calls get the same shared settings object that OnExit later hands to
    // DeactivateSettings. TeleportToTarget alone decides between them: ResetCamera when it is set,
    // ActivateSettings otherwise.
    if (TeleportToTarget) MainCamera().ResetCamera(m_Settings);
    else MainCamera().ActivateSettings(m_Settings);
  }
  void OnExit() override {
    // The exit asks MainManager directly and tests the pointer, so leaving the state does nothing
    // when there is no camera.
    if (CameraController* camera = MainManager::MainCamera()) camera->DeactivateSettings(m_Settings);
  }

 private:
  SharedCameraSettings m_Settings = std::make_shared<CameraSettings>();
  bool TeleportToTarget = false;
};
FIELDS(CameraSettingsAction, m_Settings, TeleportToTarget);

// The picture shakes no longer than the state is current.
class CameraShakeActionGraph : public GraphAction {
  VARIANT(CameraShakeActionGraph, GraphAction);

 public:
  void OnEnter() override {
    m_DelayTimer.Start(Delay);
    // The timer is started first because OnUpdate asks it. With a delay of zero or less OnUpdate
    // is tried within the entry, so the shake need not wait for the next update.
    if (Delay <= 0) OnUpdate();
  }
  void OnUpdate() override {
    if (!m_DelayTimer.IsElapsed()) return;
    m_DelayTimer.Stop();
    MainCamera().StartCameraShake(Duration, Intensity);
    // Finishes as soon as the shake has been started, not when Duration is over. If the graph
    // leaves the state on this, OnExit stops the shake early, so the state must stay current for a
    // shake to run its full length.
    Finish();
  }
  void OnExit() override {
    if (CameraController* camera = MainManager::MainCamera()) camera->StopCameraShake();
  }

 private:
  float Intensity = 0.5f, Duration = 1, Delay = 0;
  Timer m_DelayTimer;
};
FIELDS(CameraShakeActionGraph, Intensity, Duration, Delay);

// --- colours: nothing changes without a time ---------------------------------------------------------------------

class ChangeBackgroundColorAction : public InstantAction {
  VARIANT(ChangeBackgroundColorAction, InstantAction);
  void Act() override {
    if (TransitionTime.IsSet()) MainManager::SetBackgroundColor(BackgroundColor, Get(TransitionTime));
  }
  GraphValue<float> TransitionTime;
  Color BackgroundColor;
};
FIELDS(ChangeBackgroundColorAction, TransitionTime, BackgroundColor);

class ChangeColorFilterAction : public InstantAction {
  VARIANT(ChangeColorFilterAction, InstantAction);
  void Act() override {
    if (TransitionTime.IsSet()) Picture().FadeColorFilter(FilterColor, Get(TransitionTime));
    // Sent in the same call that starts the fade, so it doesn't mean that the fade is done. It is
    // also sent when no time is set and the filter stays as it was.
    Send(finishEvent);
  }
  GraphValue<float> TransitionTime;
  Color FilterColor;
  std::string finishEvent;
};
FIELDS(ChangeColorFilterAction, TransitionTime, FilterColor, finishEvent);

class ColorFilterTriggerAction : public InstantAction {
  VARIANT(ColorFilterTriggerAction, InstantAction);
  void Act() override { m_ColorFilterTrigger->SetOneWay(m_OneWay); }
  Ref<ColorFilterTrigger> m_ColorFilterTrigger;
  bool m_OneWay = true;
};
FIELDS(ColorFilterTriggerAction, m_ColorFilterTrigger, m_OneWay);

class TGSVideo_GraphSceneSwitcher : public GraphAction {
  VARIANT(TGSVideo_GraphSceneSwitcher, GraphAction);

 public:
  void OnEnter() override {
    auto* layer = SceneObject ? SceneObject->GetComponent<TGSVideo_SceneSwitcher>() : nullptr;
    // Without an object, without a TGSVideo_SceneSwitcher on it or without a time, the entry
    // changes nothing.
    if (layer && TransitionTime.IsSet()) layer->SwitchAlpha(Get(TransitionTime));
  }

 private:
  GraphValue<float> TransitionTime;
  // The member bears the name of its type and hides it inside the class, so the type needs its
  // full name here.
  Ref<::platform::SceneObject> SceneObject;
};
FIELDS(TGSVideo_GraphSceneSwitcher, TransitionTime, SceneObject);

// --- fades and bars ----------------------------------------------------------------------------------------------

struct PostFXFadeActionWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(FadeType, From = 0, To = 1);

  void DoAction() override {
    if (Type == FadeType::To) Picture().FadeToColor(Color, TransitionTime);
    else Picture().FadeFromColor(Color, TransitionTime);
  }
  // PostFX is asked whether it is fading at all, not whether this fade is running, so another fade
  // that is still going on holds this action back too.
  bool CanFinishAction() override { return !Picture().IsFading(); }

  FadeType Type = FadeType::From;
  float TransitionTime = 1;
  ::platform::Color Color = ::platform::Color::Black;
  RECORD(PostFXFadeActionWrapper);
};
FIELDS(PostFXFadeActionWrapper, Type, TransitionTime, Color);
ACTION_GRAPH(PostFXFadeActionGraph, PostFXFadeActionWrapper);

struct CinematicModeActionWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(Action, Enable = 0, Disable = 1);

  void DoAction() override {
    bool enable = m_Action == Action::Enable;
    // TransitionTime counts only when SpecifyTransitionTime is set; otherwise the overload without
    // a time is called and the field has no effect. IgnoreInput is passed on in both cases.
    if (SpecifyTransitionTime) Picture().SetCinematicMode(enable, TransitionTime, IgnoreInput);
    else Picture().SetCinematicMode(enable, IgnoreInput);
  }
  // Without WaitForCompletion this is true at once and the picture isn't asked. With it, the
  // action is held until the transition is over, for Enable and Disable alike.
  bool CanFinishAction() override { return !WaitForCompletion || !Picture().IsCinematicModeInTransition(); }

  Action m_Action = Action::Enable;
  bool SpecifyTransitionTime = false;
  float TransitionTime = 1;
  bool WaitForCompletion = false;
  bool IgnoreInput = false;                // the player keeps the control
  RECORD(CinematicModeActionWrapper);
};
FIELDS(CinematicModeActionWrapper, m_Action, SpecifyTransitionTime, TransitionTime, WaitForCompletion, IgnoreInput);
ACTION_GRAPH(CinematicModeActionGraph, CinematicModeActionWrapper);

}  // namespace Talvo
