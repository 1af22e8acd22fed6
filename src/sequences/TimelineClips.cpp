// The clips of the game's cutscenes, and the tracks that take them.

#include "character/MainCharacterContextFSM.h"
#include "character/contexts/acting/ActingCharacterContext.h"
#include "core/assets/MorvAssetsManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/ParticleSystem.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"
#include "presentation/effects/DissolveEffect.h"
#include "presentation/scenery/SceneVisuals.h"
#include "sequences/Actions.h"
#include "sequences/EventClipAsset.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

// --- the camera and its colours ----------------------------------------------------------------------------------

class CameraControllerEventClip : public EventClipAsset {
  VARIANT(CameraControllerEventClip, EventClipAsset);

 public:
  // Hands the camera the very settings object that OnEnd later withdraws, so Settings must keep
  // pointing to the same object while the clip is active.
  void OnStart() override {
    CameraController& camera = Needed(MainManager::MainCamera());
    Settings->Target = Resolve(Target);
    if (CameraCut) camera.ResetCamera(Settings);
    else camera.ActivateSettings(Settings);
    EventClipAsset::OnStart();
  }
  void OnEnd(double time) override {
    // An end without an active clip is ignored, the base's part included, so settings are
    // withdrawn only for a clip that counts as running.
    if (!IsActive) return;
    if (CameraController* camera = MainManager::MainCamera()) camera->DeactivateSettings(Settings);
    EventClipAsset::OnEnd(time);
  }

 private:
  ExposedReference<SceneObject> Target;
  bool CameraCut = false;
  SharedCameraSettings Settings = std::make_shared<CameraSettings>();
};
FIELDS(CameraControllerEventClip, Target, CameraCut, Settings);

// Starts a shake that is told the clip's length at once, then sets only its strength as the time
// moves on. With nothing of its own to do at the end, it leaves OnEnd to the base.
class CameraShakeEventClip : public EventClipAsset {
  VARIANT(CameraShakeEventClip, EventClipAsset);

 public:
  void OnStart() override {
    Needed(MainManager::MainCamera()).StartCameraShake(static_cast<float>(Length()), IntensityAt(0));
    EventClipAsset::OnStart();
  }
  void OnUpdate(double time) override {
    // The curve runs over the clip's share, not its seconds: in a clip of 4 seconds, time 1 reads
    // the curve at 0.25.
    Needed(MainManager::MainCamera()).SetCameraShakeIntesity(IntensityAt(time / Length()));
  }

 private:
  float IntensityAt(double part) const { return IntensityCurve.Evaluate(static_cast<float>(part)) * Intensity; }
  Curve IntensityCurve{{0, 1}, {1, 1}};
  float Intensity = 0.5f;
};
FIELDS(CameraShakeEventClip, IntensityCurve, Intensity);

// Shows the same colour when the time comes in, goes out, or begins behind it.
class ColorEventClip : public EventClipAsset {
  VARIANT(ColorEventClip, EventClipAsset);

 public:
  void OnStart() override { Show(), EventClipAsset::OnStart(); }
  void OnEnd(double time) override { Show(), EventClipAsset::OnEnd(time); }
  void OnInstantEnd() override { Show(), EventClipAsset::OnInstantEnd(); }

 protected:
  virtual void Show() = 0;
  ::platform::Color Color;
  // The time given to the change of colour, separate from the clip's own length and passed on the
  // same from the start and both ends.
  float Duration = 0;
};
FIELDS(ColorEventClip, Color, Duration);

class BackgroundColorEventClip : public ColorEventClip {
  VARIANT(BackgroundColorEventClip, ColorEventClip);
  void Show() override { MainManager::SetBackgroundColor(Color, Duration); }
};
FIELDS(BackgroundColorEventClip);

class ColorFilterEventClip : public ColorEventClip {
  VARIANT(ColorFilterEventClip, ColorEventClip);
  void Show() override { Needed(MainManager::PostFX()).FadeColorFilter(Color, Duration); }
};
FIELDS(ColorFilterEventClip);

EVENT_TRACK(CameraControllerEventTrack, CameraControllerEventClip, CameraShakeEventClip, ColorFilterEventClip,
            BackgroundColorEventClip);

// --- things that appear and fade -----------------------------------------------------------------------------------

class DissolveEventClip : public EventClipAsset {
  VARIANT(DissolveEventClip, EventClipAsset);

 public:
  // The effect gets its whole course here, which is why no OnUpdate follows. Target is required;
  // without a DissolvePosition the default Vector3() is passed.
  void OnStart() override {
    const SceneObject* from = Resolve(DissolvePosition);
    Needed(Resolve(Target)).TimeLineStart(InitialTime, static_cast<float>(Length()), from ? from->Position() : Vector3(),
                                          FadeStartTime, FadeDuration);
    EventClipAsset::OnStart();
  }
  // When the time begins behind the clip there is no dissolve to play, so the target is simply
  // shown whole.
  void OnInstantEnd() override {
    Needed(Resolve(Target)).InstantShow();
    EventClipAsset::OnInstantEnd();
  }

 private:
  ExposedReference<DissolveEffect> Target;
  ExposedReference<SceneObject> DissolvePosition;          // from where it spreads
  float FadeStartTime = 0, FadeDuration = 0, InitialTime = 0;   // seconds
};
FIELDS(DissolveEventClip, Target, DissolvePosition, FadeStartTime, FadeDuration, InitialTime);
EVENT_TRACK(DissolveEventTrack, DissolveEventClip);

// Goes from one look to another while the time is inside, and keeps that.
class BlendEventClip : public EventClipAsset {
  VARIANT(BlendEventClip, EventClipAsset);

 public:
  void OnStart() override { Show(0), EventClipAsset::OnStart(); }
  void OnUpdate(double time) override { Show(static_cast<float>(time / Length())); }
  // The last update can fall short of the end: in a clip of 2 seconds one at 1.9 shows 0.95.
  // Showing 1 here makes the final look exact.
  void OnEnd(double time) override { Show(1), EventClipAsset::OnEnd(time); }
  // Jumps to the final look, so a timeline begun behind the clip finds the same picture as one
  // that ran through it.
  void OnInstantEnd() override { Show(1), EventClipAsset::OnInstantEnd(); }

 protected:
  // Can be called more than once with the same part, so an override has to set its value from part
  // alone and not add to what is there.
  virtual void Show(float part) = 0;       // 0..1
};
FIELDS(BlendEventClip);

class FadeEventClip : public BlendEventClip {
  VARIANT(FadeEventClip, BlendEventClip);
  void Show(float part) override {
    static const int kAlphaID = PropertyId("_InstanceAlpha");
    Renderer* renderer = Resolve(Target);
    if (!renderer) return;
    // The block is read first, so that other values already in it go back together with the new
    // alpha.
    renderer->GetBlock(m_PropertyBlock);
    // With the defaults a quarter of the way gives Lerp(1, 0, 0.25) = 0.75.
    m_PropertyBlock.SetFloat(kAlphaID, Lerp(InitialAlpha, TargetAlpha, part));
    renderer->SetBlock(m_PropertyBlock);
  }
  ExposedReference<Renderer> Target;
  float InitialAlpha = 1, TargetAlpha = 0;
  MaterialPropertyBlock m_PropertyBlock;
};
FIELDS(FadeEventClip, Target, InitialAlpha, TargetAlpha);

class SpriteGroupEventClip : public BlendEventClip {
  VARIANT(SpriteGroupEventClip, BlendEventClip);
  // Turns the one call of BlendEventClip into a call of the other Show for each sprite of the
  // group; final, so that children fill in just that one. A missing group or sprite is skipped.
  void Show(float part) final {
    if (auto* group = Resolve(Targets))
      for (SpriteRenderer* sprite : group->Elements)
        if (sprite) Show(sprite->color, part);
  }
  ExposedReference<SpriteRendererComponentGroup> Targets;

 protected:
  virtual void Show(Color& color, float part) = 0;
};
FIELDS(SpriteGroupEventClip, Targets);

class FadeSpriteEventClip : public SpriteGroupEventClip {
  VARIANT(FadeSpriteEventClip, SpriteGroupEventClip);
  void Show(Color& color, float part) override { color.a = Lerp(InitialAlpha, TargetAlpha, part); }
  float InitialAlpha = 1, TargetAlpha = 0;
};
FIELDS(FadeSpriteEventClip, InitialAlpha, TargetAlpha);

class TintSpriteEventClip : public SpriteGroupEventClip {
  VARIANT(TintSpriteEventClip, SpriteGroupEventClip);
  // Replaces the sprite's whole colour, whatever it was before: halfway from white to black it is
  // mid grey.
  void Show(Color& color, float part) override { color = Lerp(InitialColor, FinalColor, part); }
  Color InitialColor = Color::White, FinalColor = Color::Black;
};
FIELDS(TintSpriteEventClip, InitialColor, FinalColor);
EVENT_TRACK(FadeEventTrack, FadeEventClip, FadeSpriteEventClip, TintSpriteEventClip);

// --- pads ------------------------------------------------------------------------------------------------------------

class InputTimelineStartRumbleClip : public EventClipAsset {
  VARIANT(InputTimelineStartRumbleClip, EventClipAsset);

 public:
  // No OnInstantEnd of its own: with the time already behind the clip, no rumble is started.
  void OnStart() override { Needed(MainManager::InputManager()).StartRumble(Intensity, 0, RumblePriority::Medium); }
  void OnEnd(double) override { Needed(MainManager::InputManager()).StopRumble(); }

 private:
  int Intensity = 0;
};
FIELDS(InputTimelineStartRumbleClip, Intensity);

class InputTimelineStopRumbleClip : public EventClipAsset {
  VARIANT(InputTimelineStopRumbleClip, EventClipAsset);

 public:
  void OnStart() override { Needed(MainManager::InputManager()).StopRumble(); }
};
FIELDS(InputTimelineStopRumbleClip);
EVENT_TRACK(InuptTimelineEventTrack, InputTimelineStartRumbleClip, InputTimelineStopRumbleClip);

// --- the girl --------------------------------------------------------------------------------------------------------

// She acts while a recorded animation moves her.
class MainCharacterRecordedAnimationClip : public EventClipAsset {
  VARIANT(MainCharacterRecordedAnimationClip, EventClipAsset);

 public:
  // Takes the length of the recorded animation. A clip that FindController has yet to find has no
  // say here, so the base's length counts until then.
  double OwnLength() const override { return Clip ? Clip->length : EventClipAsset::OwnLength(); }

  // The order matters: the animator needs its controller before Play, and the acting context has
  // to find its parameters set when it is entered.
  void OnStart() override {
    Animator& animator = *Girl().RecordedAnimator();
    // What is found stays in Controller, so a second start does not search again.
    if (getControllerFromBundle && !Controller) FindController();
    animator.SetController(Controller);
    animator.SetEnabled(true);
    // The parameters are shared by whoever uses the acting context, so Reset clears what an
    // earlier scene left before the one flag is set.
    if (UpdatePhysicsVelocity) {
      ActingCharacterContext::Parameters->Reset();
      ActingCharacterContext::Parameters->UpdateVelocity = true;
    }
    Girl().ContextFSM()->GoToContext(CharacterStates::Acting, !UpdatePhysicsVelocity);
    if (Clip) animator.Play(Clip->name);
    EventClipAsset::OnStart();
  }
  void OnEnd(double time) override { LetGo(), EventClipAsset::OnEnd(time); }
  // She is let go even if she never began to act: with SpecifyExitState set she still ends in
  // ExitState, as after the whole scene.
  void OnInstantEnd() override { LetGo(), EventClipAsset::OnInstantEnd(); }

 private:
  // Finds the controller by name and then the animation in it. A failed search for the animation
  // leaves a Clip that was given here as it is.
  void FindController() {
    MorvAssetsManager* assets = MorvAssetsManager::Instance();
    if (assets) Controller = assets->GetAsset<AnimatorController>(animatorControllerName);
    std::shared_ptr<AnimationClip> clip = Controller ? Controller->FindClip(animationName) : nullptr;
    if (clip) Clip = clip;
  }
  // Does nothing without a girl. With SpecifyExitState off her context stays as it is and only the
  // animator is reset.
  void LetGo() {
    CharacterComponent* girl = MainManager::MainCharacter();
    if (!girl) return;
    if (SpecifyExitState) girl->ContextFSM()->GoToContext(ExitState, true);
    girl->ResetRecorderAnimator();
  }

  std::shared_ptr<AnimatorController> Controller;
  std::shared_ptr<AnimationClip> Clip;
  bool getControllerFromBundle = false;    // when it is not given here
  std::string animatorControllerName, animationName;
  bool SpecifyExitState = true;
  CharacterStates ExitState = CharacterStates::AgilityGround;
  bool UpdatePhysicsVelocity = false;
};
FIELDS(MainCharacterRecordedAnimationClip, Controller, Clip, getControllerFromBundle, animatorControllerName,
       animationName, SpecifyExitState, ExitState, UpdatePhysicsVelocity);
EVENT_TRACK(MainCharacterEventTrack, MainCharacterRecordedAnimationClip);

// --- others ----------------------------------------------------------------------------------------------------------

class PlayParticleSystemClip : public EventClipAsset {
  VARIANT(PlayParticleSystemClip, EventClipAsset);

 public:
  void OnStart() override {
    // Kept until the end, so that OnEnd stops the system started here without resolving the
    // reference again. None at all is allowed.
    ExposedParticleSystem = Resolve(ParticleSystem);
    if (ExposedParticleSystem) ExposedParticleSystem->Play();
    EventClipAsset::OnStart();
  }
  void OnEnd(double time) override {
    if (!IsActive) return;
    if (ExposedParticleSystem) ExposedParticleSystem->Stop();
    EventClipAsset::OnEnd(time);
  }

 private:
  ExposedReference<::platform::ParticleSystem> ParticleSystem;
  Ref<::platform::ParticleSystem> ExposedParticleSystem;   // the one that plays
};
FIELDS(PlayParticleSystemClip, ParticleSystem);
EVENT_TRACK(ParticleSystemEventTrack, PlayParticleSystemClip);

class SendGraphEventClip : public EventClipAsset {
  VARIANT(SendGraphEventClip, EventClipAsset);

 public:
  void OnStart() override { Needed(Resolve(GraphFSM)).SendEvent(EventName); }

 private:
  ExposedReference<Graph> GraphFSM;
  std::string EventName;
};
FIELDS(SendGraphEventClip, GraphFSM, EventName);
EVENT_TRACK(SendGraphEventTrack, SendGraphEventClip);

class WeatherEventClip : public EventClipAsset {
  VARIANT(WeatherEventClip, EventClipAsset);

 public:
  NESTED_ENUM_TABLE(Action, StartRaining = 0, StopRaining = 1);

  // Switches the weather once and has no end of its own, so rain started here goes on after the
  // clip until something stops it.
  void OnStart() override {
    EnvironmentManager& weather = Needed(MainManager::EnvironmentManager());
    if (m_Action == Action::StartRaining) weather.StartRaining(SendAudioEvent);
    else weather.StopRaining(SendAudioEvent);
  }

 private:
  Action m_Action = Action::StartRaining;
  bool SendAudioEvent = true;
};
FIELDS(WeatherEventClip, m_Action, SendAudioEvent);
EVENT_TRACK(WeatherEventTrack, WeatherEventClip);

}  // namespace Talvo
