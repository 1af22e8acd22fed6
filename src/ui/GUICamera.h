#pragma once
// The camera of everything that lies on the glass of the screen, and the one place that puts something over the whole
// picture: colours, title pictures, videos, bars, and the sign that the game is being saved.

#include "core/Needed.h"
#include "core/boot/IGameListener.h"
#include "core/time/ReversibleFade.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Routine.h"
#include "platform/ui/Graphic.h"
#include "ui/video/StandardVideoPlayer.h"

namespace Talvo {

class AchievementPopup;
class PollingScreenShotButton;

class GUICamera : public Component, public IGameListener {
  COMPONENT(GUICamera, Component);

 public:
  using ClipID = VideoClipResolver::ClipID;

  Ref<Camera> CameraComponent;                      // left out in level data: the one on its object
  Ref<RectTransform> m_PauseButtonRectTransform, m_ScreenShotButtonRectTransform;
  static PollingScreenShotButton* ScreenShotButton();   // none without the interface

  // --- a colour over everything, in real time; durations are seconds ---------------------------------------------

  void SetBackgroundColor(const Color& color);
  void BlendBackgroundColor(const Color& color, float duration);
  void FadeToBackgroundColor(const Color& color, float duration);
  void FadeFromBackgroundColor(const Color& color, float duration);
  bool IsBackgroundColorFading() const { return m_BackgroundColor.IsBlending(); }

  // --- a picture in the middle, in game time ---------------------------------------------------------------------

  void FadeToTexture(const std::shared_ptr<Sprite>& sprite, float duration);
  void FadeFromTexture(const std::shared_ptr<Sprite>& sprite, float duration);
  bool IsTextureFading() const { return m_FadeForegroundTexture.IsFading(); }
  void SetForegroundSprite(const std::shared_ptr<Sprite>& sprite);   // none changes nothing

  void PlayAnimation(std::shared_ptr<AnimatorController> animator, NameId animationId, Vector2 size);
  bool IsPlayingAnimation(NameId animationId) const;
  bool IsAnimationOver(NameId animationId) const;   // also when it does not play
  void ResetAnimation();

  // --- videos ----------------------------------------------------------------------------------------------------

  void PrepareVideo(ClipID clip) { m_VideoPlayer->Prepare(clip); }
  bool IsPreparingVideo() const { return m_VideoPlayer->IsPreparing(); }
  void PlayVideo(ClipID clip, bool loopable) { m_VideoPlayer->Play(clip, loopable); }
  void StopVideo() { m_VideoPlayer->Stop(); }
  bool IsPlayingVideo() const { return m_VideoPlayer->IsPlaying(); }
  float GetVideoTimeLeft() const { return m_VideoPlayer->GetTimeRemaining(); }
  void PauseVideo() { m_VideoPlayer->Pause(); }
  void ResumeVideo(float speed) { m_VideoPlayer->Resume(speed); }

  // --- notes -----------------------------------------------------------------------------------------------------

  void OverrideShowProcessingIcon(bool show) { m_OverrideShowProcessingIcon = show; }   // whether it saves or not
  bool IsProcessingIconOverriden() const { return m_OverrideShowProcessingIcon; }
  void ShowAchievement(const std::string& name, const std::string& description, const std::shared_ptr<Sprite>& icon);

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnFocus(bool focused) override;
  void OnDestroy() override;
  void OnGameEnded() override;                      // nothing of it stays on the glass

 private:
  void AdaptLetterbox();                            // to the shape of the picture
  void StartBackground(const Color& from, const Color& to, float duration);
  void FadeTexture(const std::shared_ptr<Sprite>& sprite, bool toForeground, float duration);
  void UpdateBackground();
  void UpdateForeground();
  void UpdateProcessingIcon();

  Ref<Image> m_ForegroundSprite;
  std::shared_ptr<Sprite> m_LateSprite;             // shown there, and of no size until its atlas has come
  Ref<Animator> m_Animator;                         // of that picture
  Ref<Image> m_BackgroundTexture;
  Ref<RectTransform> m_UpperLetterBoxRectTransform, m_LowerLetterboxRectTransform;
  Vector2 m_AdaptedTo;                              // pixels
  float m_BarHeight = 0;
  Ref<SceneObject> m_ProcessingIconObject;
  std::vector<Ref<Image>> m_ProcessingIconImages;
  float m_FadeProcessingIconDuration = 1;           // seconds
  Ref<SceneObject> AchievementPopupPrefab, AchievementParent;

  Ref<::Talvo::AchievementPopup> AchievementPopup;  // only where the game itself shows achievements
  UnscaledBlendColor m_BackgroundColor;
  ReversibleFade m_FadeForegroundTexture;
  UnscaledReversibleFade m_FadeProcessingIcon;
  float m_ProcessingIconTimestamp = 0;              // when it was last shown
  bool m_ShowingProcessingIcon = false;
  bool m_OverrideShowProcessingIcon = false;

  std::unique_ptr<IVideoPlayer> m_VideoPlayer;
  float previousPlaybackSpeed = -1;
  bool wasPlayingVideo = false;                     // when the focus was lost
};

// A white screen that is there at once, and goes slowly.
class WhiteCanvasManager : public Component, public IGameListener {
  COMPONENT(WhiteCanvasManager, Component);

 public:
  void SetCanvas(bool show);
  void OnGameEnded() override { SetActive(whiteScreenCanvas, false); }

 private:
  Routine FadeOut();
  Ref<Image> whiteScreen;
  Ref<SceneObject> whiteScreenCanvas;
};

}  // namespace Talvo
