// What level graphs and volumes do with the girl.

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/animation/Graph.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"
#include "presentation/camera/CameraController.h"
#include "presentation/camera/CameraSettingsZone.h"
#include "sequences/ActionTrigger.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

// --- where she is ------------------------------------------------------------------------------------------------

class MainCharacterEnableAction : public InstantAction {
  VARIANT(MainCharacterEnableAction, InstantAction);
  void Act() override {
    Girl().Enable(m_Enable);
    // Happens whatever m_Enable says. A graph that uses it with m_Enable set has an enabled girl
    // far outside the world and must place her again.
    if (m_ForceExitTrigger) Girl().Teleport(Utils::OutOfWorldPosition);
  }
  bool m_Enable = true;
  bool m_ForceExitTrigger = false;         // she leaves every area that she is in
};
FIELDS(MainCharacterEnableAction, m_Enable, m_ForceExitTrigger);

struct TeleportMainCharacterActionWrapper : BaseActionWrapper {
  void DoAction() override {
    CharacterComponent& girl = Girl();
    // Has to be read before the teleport, as the camera is moved by the difference.
    const Vector3 from = girl.Position();
    girl.Teleport(m_TargetTransform ? m_TargetTransform->Position() : m_Position);
    // Her position is read back after the teleport, so the camera goes by where she really is. If
    // she goes from (10, 0) to (110, 20), a camera at (12, 3) that is not reset goes to (112, 23)
    // and keeps its distance from her.
    if (m_TeleportCamera) TakeCameraAlong(girl.Position(), girl.Position() - from);
    if (SpecifyExitState) girl.ContextFSM()->GoToContext(ExitState, true);
  }

  Ref<SceneObject> m_TargetTransform;
  Vector3 m_Position;                      // without it
  bool m_TeleportCamera = true;
  bool m_ResetCamera = false;              // at once where it wants to be; else as far from her as it was
  bool m_GetNewCameraFromPosition = true;  // the settings of the zone there
  bool SpecifyExitState = false;
  CharacterStates ExitState = CharacterStates::AgilitySwim;
  Ref<CameraSettingsZone> m_Camera;        // nothing reads it
  RECORD(TeleportMainCharacterActionWrapper);

 private:
  // Chooses the settings first and then one of two ways to move the camera. Both get the settings,
  // which keep their default values when m_GetNewCameraFromPosition is off.
  void TakeCameraAlong(const Vector3& position, const Vector3& displacement) {
    CameraController& camera = Needed(MainManager::MainCamera());
    SharedCameraSettings settings;
    // Looked up where she is now, not where the camera is, since the camera has not moved yet.
    if (m_GetNewCameraFromPosition) settings = CameraController::GetCameraSettingsInPosition(position);
    if (m_ResetCamera) camera.ResetCamera(settings);
    else camera.Teleport(camera.Position() + displacement, settings);
  }
};
FIELDS(TeleportMainCharacterActionWrapper, m_TargetTransform, m_Position, m_TeleportCamera, m_ResetCamera,
       m_GetNewCameraFromPosition, SpecifyExitState, ExitState, m_Camera);
// The graph action and the volume below share the one wrapper, so a change to its fields or its
// DoAction counts for both.
ACTION_GRAPH(TeleporMainCharacterActionGraph, TeleportMainCharacterActionWrapper);
ACTION_TRIGGER(TeleportMainCharacterActionTrigger, TeleportMainCharacterActionWrapper, ForPlayer);

class GetMainCharacterObjectAction : public InstantAction {
  VARIANT(GetMainCharacterObjectAction, InstantAction);
  void Act() override { Store(store, Ref<SceneObject>(&Girl().Object())); }
  GraphValue<Ref<SceneObject>> store;
};
FIELDS(GetMainCharacterObjectAction, store);

// --- how she moves -----------------------------------------------------------------------------------------------

class MainCharacterSetLookDirectionAction : public InstantAction {
  VARIANT(MainCharacterSetLookDirectionAction, InstantAction);
  void Act() override {
    // Turns only the object of her sprite. Her own object keeps its scale.
    SceneObject& sprite = Girl().Sprite()->Object();
    Vector3 scale = sprite.LocalScale();
    // The sign of x is the direction and its size is left alone: -1.5 becomes 1.5 for right and
    // stays -1.5 for left. Taking the absolute value first means that asking twice for the same
    // side does not turn her back.
    scale.x = m_LookRight ? std::fabs(scale.x) : -std::fabs(scale.x);
    sprite.SetLocalScale(scale);
  }
  bool m_LookRight = true;
};
FIELDS(MainCharacterSetLookDirectionAction, m_LookRight);

class SkipCharacterControllerAction : public InstantAction {
  VARIANT(SkipCharacterControllerAction, InstantAction);
  // Stays as set after the action. A graph that skips the simulation needs a second action, with
  // m_SkipController off, to bring it back.
  void Act() override { Girl().Controller()->SkipSimulation = m_SkipController; }
  bool m_SkipController = false;
};
FIELDS(SkipCharacterControllerAction, m_SkipController);

struct ForceExitSlideInAirWrapper : BaseActionWrapper {
  // Only raises a flag on the helper of her contexts. Nothing here lowers it again.
  void DoAction() override { Girl().ContextFSM()->CharacterContextHelper().ForceExitSlideInAIr = true; }
  RECORD(ForceExitSlideInAirWrapper);
};
FIELDS(ForceExitSlideInAirWrapper);
ACTION_GRAPH(ForceExitSlideInAirGraph, ForceExitSlideInAirWrapper);
ACTION_TRIGGER(ForceExitSlideInAirTrigger, ForceExitSlideInAirWrapper, OnceForPlayer);

// As long as the state is current she glides with another gravity.
class SetGlideGravity : public GraphAction {
  VARIANT(SetGlideGravity, GraphAction);

 public:
  void OnEnter() override {
    // Finished from the start, so the state does not wait for this action. The gravity stays
    // changed all the same, until OnExit.
    Finish();
    // Writes straight into her settings and keeps the old value, which OnExit must put back or she
    // would glide with this gravity from then on.
    m_PreviousGravity = std::exchange(Girl().ContextSettings()->Lightness.Glide.Gravity, Gravity);
  }
  void OnExit() override { Girl().ContextSettings()->Lightness.Glide.Gravity = m_PreviousGravity; }

 private:
  float Gravity = 2.5f;
  float m_PreviousGravity = 0;
};
FIELDS(SetGlideGravity, Gravity);

// --- her voice ---------------------------------------------------------------------------------------------------

class SingVoiceAction : public GraphAction {
  VARIANT(SingVoiceAction, GraphAction);

 public:
  void OnEnter() override {
    // As with the glide gravity, the state need not wait, and the flags hold on after the finish.
    Finish();
    // Turned round, because the field forbids the next voice while her flag allows it.
    Set(!DontSingNextVoice, ForceFirstVoice);
  }
  void OnExit() override {
    // Goes back to fixed values, the next voice allowed and the first not forced, and not to what
    // was set before the state.
    if (ResetOnExit) Set(true, false);
  }

 private:
  static void Set(bool canSingNext, bool alwaysFirst) {
    MainCharacterContextFSM& girl = *Girl().ContextFSM();
    girl.CanSingNextVoice = canSingNext;
    girl.AlwaysUseFirstSingVoice = alwaysFirst;
  }
  bool ForceFirstVoice = false, DontSingNextVoice = false, ResetOnExit = true;
};
FIELDS(SingVoiceAction, ForceFirstVoice, DontSingNextVoice, ResetOnExit);

class WaitForVoiceAction : public GraphAction {
  VARIANT(WaitForVoiceAction, GraphAction);

 public:
  // She may not begin another voice while this one is waited for. IsDoneSingingVoice is not
  // cleared here, so if it is already set the wait ends at the first update.
  void OnEnter() override { Girl().ContextFSM()->CanSingNextVoice = false; }
  void OnUpdate() override {
    if (!Girl().ContextFSM()->IsDoneSingingVoice) return;
    Finish(EndEvent);
  }
  // Runs also when the state is left before she is done, so the ban on the next voice cannot
  // outlast it. The done flag is lowered so that the next wait does not take this voice for its
  // own.
  void OnExit() override {
    Girl().ContextFSM()->CanSingNextVoice = true;
    Girl().ContextFSM()->IsDoneSingingVoice = false;
  }

 private:
  std::string EndEvent;
};
FIELDS(WaitForVoiceAction, EndEvent);

// --- her colours -------------------------------------------------------------------------------------------------

// She has the tint until the state, or the volume, is left.
struct MainCharacterTintActionWrapper : BaseActionWrapper {
  void DoAction() override { Girl().Environment()->ActivateTint(m_TintSettings); }
  bool CanFinishAction() override { return false; }
  void OnFinishAction() override { Girl().Environment()->DeactivateTint(m_TintSettings); }

  // The same object is handed over when the tint is switched on and when it is switched off. It
  // should not be replaced in between.
  std::shared_ptr<TintSettings> m_TintSettings = std::make_shared<TintSettings>();
  RECORD(MainCharacterTintActionWrapper);
};
FIELDS(MainCharacterTintActionWrapper, m_TintSettings);
ACTION_GRAPH(MainCharacterTintActionGraph, MainCharacterTintActionWrapper);

// Calls the wrapper directly on entering and leaving. UpdateAction and CanFinishAction are not
// asked here, so the tint lasts exactly as long as she is inside.
class MainCharacterTintActionTrigger : public MainCharacterTrigger {
  COMPONENT(MainCharacterTintActionTrigger, MainCharacterTrigger);

 protected:
  void OnEnterTrigger(SceneObject&) override { Action.DoAction(); }
  void OnExitTrigger(SceneObject&) override { Action.OnFinishAction(); }

 private:
  MainCharacterTintActionWrapper Action;
};
FIELDS(MainCharacterTintActionTrigger, Action);

// Turns the hue of a material, and makes it paler, stronger, lighter or darker.
struct ChangeHSLActionWrapper : BaseActionWrapper {
  // Must be called before DoAction, which uses the target without a test. The field holds the
  // renderer, and the material is fetched through it at each use.
  void SetTarget(Renderer& renderer) { m_Material = &renderer; }   // its own copy of the material

  void DoAction() override {
    Material& material = m_Material->GetMaterial();
    // The two keywords are a pair, so one goes off as the other goes on.
    material.DisableKeyword("CorrectionHSL_Off");
    material.EnableKeyword("CorrectionHSL_On");
    // Turns degrees and percent into fractions: a hue of 90, a saturation of -50 and a lightness
    // of 20 become 0.25, -0.5 and 0.2.
    m_ToHSLAdjust = {m_Hue / 360, m_Saturation / 100, m_Lightness / 100};
    // The bounds are moved by half a turn, so a hue of 0 lies at 0.5: from -90 to 90 becomes 0.25
    // to 0.75. The smooth range is a width and is only scaled, 36 becoming 0.1.
    m_ToHueSelection = {m_MinHue / 360 + 0.5f, m_MaxHue / 360 + 0.5f, m_HueSmoothRange / 360};
    // The start is read from the material as it is now, so a change that follows another goes on
    // from the look that the first one left.
    m_FromHSLAdjust = Read(material, HSLAdjust);
    m_FromHueSelection = Read(material, HSLSelection);
    m_Timer.Start(m_Duration);
    // Without a duration the final look is there at once and need not wait for an update.
    if (m_Duration <= 0) Show(1);
  }
  void UpdateAction() override {
    if (m_Timer.IsStarted()) Show(m_FadeCurve.Evaluate(m_Timer.GetProgressRatio()));
  }
  // Show stops the timer once it has elapsed, so this turns true only after a last look has been
  // written. Before DoAction has started the timer it is true as well.
  bool CanFinishAction() override { return !m_Timer.IsStarted(); }

  float m_Duration = 0;                    // seconds
  Curve m_FadeCurve{{0, 0, 1, 1}, {1, 1, 1, 1}};
  float m_Hue = 0, m_Saturation = 0, m_Lightness = 0;              // degrees, percent, percent
  float m_MinHue = 0, m_MaxHue = 0, m_HueSmoothRange = 0;          // the hues that it touches, degrees
  float m_HueSelection = 0;                // nothing reads it
  RECORD(ChangeHSLActionWrapper);

 private:
  static inline const int HSLAdjust = PropertyId("_HSLAdjust"), HSLSelection = PropertyId("_HSLSelection");
  static Vector3 Read(const Material& material, int id) {
    Vector4 value = material.GetVector(id);
    return {value.x, value.y, value.z};
  }
  void Show(float progress) {
    // Only three components are blended. The fourth is neither read nor kept, and is written as 0.
    auto write = [&](int id, const Vector3& from, const Vector3& to) {
      Vector3 value = Lerp(from, to, progress);
      m_Material->GetMaterial().SetVector(id, {value.x, value.y, value.z, 0});
    };
    write(HSLAdjust, m_FromHSLAdjust, m_ToHSLAdjust);
    write(HSLSelection, m_FromHueSelection, m_ToHueSelection);
    // Comes after both writes, so the values for the elapsed timer are on the material before the
    // action counts as over.
    m_Timer.StopIfElapsed();
  }

  Timer m_Timer;
  Ref<Renderer> m_Material;
  Vector3 m_FromHSLAdjust, m_FromHueSelection, m_ToHSLAdjust, m_ToHueSelection;
};
FIELDS(ChangeHSLActionWrapper, m_Duration, m_FadeCurve, m_Hue, m_Saturation, m_Lightness, m_HueSelection, m_MinHue,
       m_MaxHue, m_HueSmoothRange);

class ChangeHSLActionTrigger : public Component {
  COMPONENT(ChangeHSLActionTrigger, Component);

 public:
  // Updates are needed only while a change runs, so it sleeps until then. OnTriggerEnter has to
  // reach it while it is disabled, as that is where it is switched on.
  void OnCreate() override { SetEnabled(false); }
  void OnTriggerEnter(Collider& other) override {
    // Works once. Other objects that come in do not use that up.
    if (m_Triggered || !Utils::IsPlayer(other.Object())) return;
    m_Triggered = true;
    m_Action.SetTarget(*Girl().Sprite());
    m_Action.DoAction();
    // Stays asleep if the change was already over within DoAction, as it can be without a
    // duration.
    SetEnabled(!m_Action.CanFinishAction());
  }
  void OnUpdate() override {
    // The update comes before the question, because it is the update that stops the timer at the
    // end.
    m_Action.UpdateAction();
    if (m_Action.CanFinishAction()) SetEnabled(false);
  }

 private:
  ChangeHSLActionWrapper m_Action;
  bool m_Triggered = false;
};
FIELDS(ChangeHSLActionTrigger, m_Action);

}  // namespace Talvo
