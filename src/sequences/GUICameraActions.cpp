// What level graphs put over the whole picture: colours, title pictures, videos.

#include "audio/AudioManager.h"
#include "sequences/Actions.h"
#include "ui/GUICamera.h"

namespace Talvo {

// Puts colours, title pictures, animations and videos over the whole picture for level graphs,
// nearly all through the one GUI camera. The lasting actions mostly start something on the camera
// in OnEnter and ask it in OnUpdate whether that is over, so the fade or video itself runs in the
// camera and an action keeps little more than its settings, a timer and a state. The animation
// action starts nothing and just watches. Because the camera is shared, the questions are about
// whatever it is doing now, not about the action that asks. The instant actions at the end change
// a setting and are done.
static GUICamera& GUI() { return Needed(MainManager::GUICamera()); }

class FadeGUIColorAction : public LastingAction {
  VARIANT(FadeGUIColorAction, LastingAction);

 public:
  NESTED_ENUM_TABLE(FadeType, From = 0, To = 1, Blend = 2);

  void OnEnter() override {
    // The timer may still run from an earlier visit to the state that was left during the delay.
    // Without the stop, an entry with no delay would wait for it in OnUpdate.
    m_Timer.Stop();
    if (m_DelayTime > 0) m_Timer.Start(m_DelayTime);
    else if (m_TransitionTime.IsSet()) StartFade();
    else End();
  }
  void OnUpdate() override {
    // While the delay runs no fade has begun here, so the question to the camera below must wait,
    // or the action could end before its fade.
    if (m_Timer.IsStarted()) {
      if (!m_Timer.IsElapsed()) return;
      // A stopped timer is the sign that the delay is over. If it ran on, StartFade would be
      // called again in each frame.
      m_Timer.Stop();
      StartFade();
    }
    if (!GUI().IsBackgroundColorFading()) End();
  }

 private:
  void StartFade() {
    const float duration = Get(m_TransitionTime);
    if (m_FadeType == FadeType::From) GUI().FadeFromBackgroundColor(m_Color, duration);
    else if (m_FadeType == FadeType::To) GUI().FadeToBackgroundColor(m_Color, duration);
    else GUI().BlendBackgroundColor(m_Color, duration);
  }
  FadeType m_FadeType = FadeType::To;
  GraphValue<float> m_TransitionTime{0};
  Color m_Color = Color::White;
  float m_DelayTime = 0;
  Timer m_Timer;
};
FIELDS(FadeGUIColorAction, m_FadeType, m_TransitionTime, m_Color, m_DelayTime);

class FadeGUITextureAction : public LastingAction {
  VARIANT(FadeGUITextureAction, LastingAction);

 public:
  NESTED_ENUM_TABLE(FadeType, From = 0, To = 1);

  void OnEnter() override {
    // Without a time there is no fade: the action ends and the camera is left as it is.
    if (!m_TransitionTime.IsSet()) End();
    else if (m_FadeType == FadeType::To) GUI().FadeToTexture(m_Sprite, Get(m_TransitionTime));
    else GUI().FadeFromTexture(m_Sprite, Get(m_TransitionTime));
  }
  void OnUpdate() override {
    if (!GUI().IsTextureFading()) End();
  }

 private:
  FadeType m_FadeType = FadeType::To;
  GraphValue<float> m_TransitionTime{0};
  std::shared_ptr<Sprite> m_Sprite;
};
FIELDS(FadeGUITextureAction, m_FadeType, m_TransitionTime, m_Sprite);

// Fades a title picture in on its colour, holds it, and fades it out. The colour stays.
class ShowLogoAction : public LastingAction {
  VARIANT(ShowLogoAction, LastingAction);

 public:
  NESTED_ENUM_TABLE(ActionState, FadeInLogo = 0, Wait = 1, FadeOutLogo = 2);

  void OnEnter() override {
    // The colour is there at once, and the picture then fades in on top of it.
    GUI().SetBackgroundColor(Get(m_Color));
    GUI().FadeToTexture(m_Sprite, Get(m_Fadetime));
    m_CurrentState = ActionState::FadeInLogo;
    m_WaitTimer.Stop();
  }
  // Steps through the three states, at most one step a frame. The camera tells when a fade is
  // over, the timer when the wait is. With 1 second of fading and 3 of waiting it takes about 5
  // seconds and a few frames.
  void OnUpdate() override {
    if (m_CurrentState == ActionState::Wait) {
      if (!m_WaitTimer.IsElapsed()) return;
      m_CurrentState = ActionState::FadeOutLogo;
      GUI().FadeFromTexture(m_Sprite, Get(m_Fadetime));
    } else if (!GUI().IsTextureFading()) {
      // Both fades end in this branch, and the state tells which one it was: after fading out the
      // action is over, after fading in the wait begins.
      if (m_CurrentState == ActionState::FadeOutLogo) return End();
      m_CurrentState = ActionState::Wait;
      m_WaitTimer.Start(Get(m_WaitTime));
    }
  }

 private:
  // m_Fadetime counts for each of the two fades, not for both together.
  GraphValue<float> m_Fadetime, m_WaitTime;
  GraphValue<Color> m_Color;
  std::shared_ptr<Sprite> m_Sprite;
  ActionState m_CurrentState = ActionState::FadeInLogo;
  Timer m_WaitTimer;
};
FIELDS(ShowLogoAction, m_Fadetime, m_WaitTime, m_Color, m_Sprite);

// Behaves just as its base does and adds no fields. Only the type differs.
class ShowQuelmAction : public ShowLogoAction {
  VARIANT(ShowQuelmAction, ShowLogoAction);
};
FIELDS(ShowQuelmAction);

// Waits for an animation of the title picture that something else plays.
class GUIAnimationAction : public LastingAction {
  VARIANT(GUIAnimationAction, LastingAction);

 public:
  NESTED_ENUM_TABLE(AnimationAction, Play = 0, Stop = 1);

  void OnUpdate() override {
    // Remembers that the animation has been seen at least once. Being over counts only after that,
    // so one that has not begun yet cannot end the action, whatever the camera says of it.
    m_IsInAnimation |= GUI().IsPlayingAnimation(m_AnimationId);
    if (m_IsInAnimation && GUI().IsAnimationOver(m_AnimationId)) End();
  }
  void OnExit() override {
    // Also happens when the state is left before the animation is over.
    if (m_ResetOnExit) GUI().ResetAnimation();
  }

 private:
  int m_AnimationId = 0;                 // the hash of its name
  bool m_ResetOnExit = false;
  bool m_IsInAnimation = false;          // was seen to play, also by an earlier state
  // Nothing reads these.
  AnimationAction m_Action = AnimationAction::Play;
  Vector2 m_Size{100, 100};
};
FIELDS(GUIAnimationAction, m_Action, m_AnimationId, m_ResetOnExit, m_Size);

class GUIVideoAction : public LastingAction {
  VARIANT(GUIVideoAction, LastingAction);

 public:
  NESTED_ENUM_TABLE(VideoAction, Prepare = 0, Play = 1, Stop = 2, WaitForComplation = 3, PlayLoop = 4);

  // Starts the work and decides whether to wait for it. WaitForComplation starts nothing and
  // returns before the sound and the end, so it waits whatever m_WaitForCompletion says.
  void OnEnter() override {
    switch (m_Action) {
      case VideoAction::Prepare: GUI().PrepareVideo(m_Video); break;
      case VideoAction::Play: GUI().PlayVideo(m_Video, false); break;
      case VideoAction::PlayLoop: GUI().PlayVideo(m_Video, true); break;
      case VideoAction::Stop: GUI().StopVideo(); break;
      case VideoAction::WaitForComplation: return;
    }
    if (m_Action != VideoAction::Prepare && !m_AudioName.empty()) AudioManager::Post(m_AudioName);
    // Stopping leaves nothing to wait for, so it ends here even when m_WaitForCompletion is set.
    if (m_Action == VideoAction::Stop || !m_WaitForCompletion) End();
  }
  // Reached by actions that wait. Prepare waits until the camera has prepared the video, Play and
  // WaitForComplation until little enough of it is left. A loop has no end to wait for, so
  // PlayLoop ends at its first update.
  void OnUpdate() override {
    if (m_Action == VideoAction::Prepare) {
      if (GUI().IsPreparingVideo()) return;
    } else if (m_Action != VideoAction::PlayLoop) {
      // With a limit of 1.5 the graph goes on as soon as 1.5 seconds or less are left. With 0 it
      // waits for the very end.
      if (GUI().GetVideoTimeLeft() > m_TimeLeftForCompletion) return;
      // Only a Play that waited to the very end takes the video down. With a limit above 0 its
      // last seconds run on under whatever the graph does next.
      if (m_Action == VideoAction::Play && m_TimeLeftForCompletion <= 0) GUI().StopVideo();
    }
    End();
  }

 private:
  VideoAction m_Action = VideoAction::Play;
  VideoClipResolver::ClipID m_Video = VideoClipResolver::ClipID::None;
  std::string m_AudioName;
  bool m_WaitForCompletion = false;
  float m_TimeLeftForCompletion = 0;     // seconds
};
FIELDS(GUIVideoAction, m_Action, m_Video, m_AudioName, m_WaitForCompletion, m_TimeLeftForCompletion);

class PlayWhiteScreen : public InstantAction {
  VARIANT(PlayWhiteScreen, InstantAction);
  void Act() override {
    // Looked up by tag at each use. Without the object, or the component on it, nothing happens.
    SceneObject* gui = World::FindByTag("GUICamera");
    if (WhiteCanvasManager* white = gui ? gui->GetComponent<WhiteCanvasManager>() : nullptr) white->SetCanvas(activate);
  }
  bool activate = true;
};
FIELDS(PlayWhiteScreen, activate);

class ProcessingIconAction : public InstantAction {
  VARIANT(ProcessingIconAction, InstantAction);
  void Act() override { Needed(MainManager::GUICamera()).OverrideShowProcessingIcon(m_OverrideShow); }
  bool m_OverrideShow = false;
};
FIELDS(ProcessingIconAction, m_OverrideShow);

}  // namespace Talvo
