/*
 * Draws what lies over the game's picture: letterbox bars, a colour across the screen, a sprite or
 * animation in the middle, the saving icon and a video. Starting a fade sets its first look and
 * its course; OnUpdate then moves the fades on frame by frame and switches off what has faded out.
 * Sprites and animations share m_ForegroundSprite, so one can disturb the other.
 * WhiteCanvasManager stands apart, with a white screen of its own that a routine fades.
 */
#include "ui/GUICamera.h"

#include "core/Needed.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Screen.h"
#include "presentation/camera/CameraSettings.h"
#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "ui/ScreenShotUtil.h"
#include "ui/menus/AchievementViews.h"
#include "ui/touch/PollingScreenShotButton.h"

namespace Talvo {

constexpr float kShowIconMinDuration = 2;         // seconds
constexpr float AsGoodAsGone = 0.1f;              // alpha at which a faded background is switched off

FIELDS(GUICamera, CameraComponent, m_PauseButtonRectTransform, m_ScreenShotButtonRectTransform, m_ForegroundSprite,
       m_Animator, m_BackgroundTexture, m_UpperLetterBoxRectTransform, m_LowerLetterboxRectTransform,
       m_ProcessingIconObject, m_ProcessingIconImages, m_FadeProcessingIconDuration, AchievementPopupPrefab,
       AchievementParent);
FIELDS(WhiteCanvasManager, whiteScreen, whiteScreenCanvas);

// --- life ------------------------------------------------------------------------------------------------------------

void GUICamera::OnCreate() {
  // A second GUI camera removes itself before it gets a video player, which is what OnUpdate
  // checks first.
  if (!Utils::IsUnique(*this)) return World::Destroy(Object());
  if (!CameraComponent) CameraComponent = GetComponent<Camera>();
  m_VideoPlayer = CameraComponent ? VideoPlayerFactory::CreateVideoPlayer(*CameraComponent) : std::make_unique<StandardVideoPlayer>();
  AdaptLetterbox();
}

void GUICamera::AdaptLetterbox() {
  Canvas* canvas = Object().GetInChildren<Canvas>();
  // Called every frame, so it goes no further unless the screen's size has changed.
  if (!canvas || !m_UpperLetterBoxRectTransform || !m_LowerLetterboxRectTransform || m_AdaptedTo == Screen::Size()) return;
  m_AdaptedTo = Screen::Size();
  Screen::g_Bars = CameraProjection::ForScreen().Bars();
  // Keeps the old height, so that the buttons move by the difference only: bars growing from 100
  // to 150 lower them by 50, not by 150.
  const float before = std::exchange(m_BarHeight, canvas->LocalRect().height * Screen::g_Bars);
  for (RectTransform* rect : {m_UpperLetterBoxRectTransform.Get(), m_LowerLetterboxRectTransform.Get()})
    rect->SetSize({rect->LocalRect().width, m_BarHeight});
  for (RectTransform* rect : {m_PauseButtonRectTransform.Get(), m_ScreenShotButtonRectTransform.Get()})
    if (rect) rect->anchoredPosition.y -= m_BarHeight - before;
}

PollingScreenShotButton* GUICamera::ScreenShotButton() {
  GUICamera* gui = MainManager::GUICamera();
  return gui ? gui->Object().GetInChildren<PollingScreenShotButton>(true) : nullptr;
}

void GUICamera::OnStart() {
  if (AchievementManager::UseIngameAchievements() && AchievementPopupPrefab)
    AchievementPopup = World::Instantiate(*AchievementPopupPrefab, AchievementParent).GetComponent<::Talvo::AchievementPopup>();
}

void GUICamera::ShowAchievement(const std::string& name, const std::string& description, const std::shared_ptr<Sprite>& icon) {
  if (AchievementPopup) AchievementPopup->ShowAchievement(name, description, icon);
}

void GUICamera::OnDestroy() {
  if (m_VideoPlayer) m_VideoPlayer->Terminate();
}

void GUICamera::OnGameEnded() {
  StopVideo();
  SetBackgroundColor(Color::White.WithAlpha(0));
  ResetAnimation();
  m_FadeForegroundTexture.Jump(false);
  OverrideShowProcessingIcon(false);
  if (PollingScreenShotButton* button = ScreenShotButton()) button->Hide();   // which no menu brings back
}

// Losing the focus while a video plays sets wasPlayingVideo, keeps the speed and pauses; getting
// it back clears the flag and resumes. A return without such a pause changes nothing.
void GUICamera::OnFocus(bool focused) {
  if (!m_VideoPlayer || focused != wasPlayingVideo) return;   // a second loss would remember that it stands still
  if (!focused && !IsPlayingVideo()) return;
  wasPlayingVideo = !focused;
  if (focused) return ResumeVideo(previousPlaybackSpeed);
  previousPlaybackSpeed = m_VideoPlayer->GetPlaybackSpeed();
  PauseVideo();
}

void GUICamera::OnUpdate() {
  if (!m_VideoPlayer) return;
  AdaptLetterbox();
  UpdateBackground();
  UpdateForeground();
  UpdateProcessingIcon();
  m_VideoPlayer->Update();
}

// --- the colour over everything --------------------------------------------------------------------------------------

void GUICamera::StartBackground(const Color& from, const Color& to, float duration) {
  if (!m_BackgroundTexture) return;
  m_BackgroundTexture->SetEnabled(true);
  m_BackgroundTexture->color = from;
  m_BackgroundColor.Start(from, to, duration);
}

void GUICamera::SetBackgroundColor(const Color& color) { StartBackground(color, color, 0); }
void GUICamera::BlendBackgroundColor(const Color& color, float duration) {
  if (m_BackgroundTexture) StartBackground(m_BackgroundTexture->color, color, duration);
}
// An image that is switched off may still hold an old colour, so the fade then starts from the
// wanted colour at alpha 0: red comes in from clear red. BlendBackgroundColor starts from the held
// colour in either case.
void GUICamera::FadeToBackgroundColor(const Color& color, float duration) {
  if (!m_BackgroundTexture) return;
  StartBackground(m_BackgroundTexture->Enabled() ? m_BackgroundTexture->color : color.WithAlpha(0), color, duration);
}
void GUICamera::FadeFromBackgroundColor(const Color& color, float duration) {
  StartBackground(color, color.WithAlpha(0), duration);
}

void GUICamera::UpdateBackground() {
  if (!m_BackgroundColor.Update() || !m_BackgroundTexture) return;
  m_BackgroundTexture->color = m_BackgroundColor.CurrentColor();
  // Checked only once the fade is over: ending at 0.05 switches the image off, ending at 1 leaves
  // it covering the screen.
  if (!IsBackgroundColorFading() && m_BackgroundTexture->color.a < AsGoodAsGone) m_BackgroundTexture->SetEnabled(false);
}

// --- the picture in the middle -----------------------------------------------------------------------------------------

void GUICamera::SetForegroundSprite(const std::shared_ptr<Sprite>& sprite) {
  if (!sprite || !m_ForegroundSprite) return;
  m_ForegroundSprite->sprite = sprite;
  if (auto* rect = m_ForegroundSprite->GetComponent<RectTransform>()) rect->SetSize({sprite->rect.width, sprite->rect.height});
  // A sprite that is not ready is remembered, and UpdateForeground sets it again once it is, to
  // take its size anew.
  m_LateSprite = sprite->Ready() ? nullptr : sprite;
}

void GUICamera::FadeToTexture(const std::shared_ptr<Sprite>& sprite, float duration) { FadeTexture(sprite, true, duration); }
void GUICamera::FadeFromTexture(const std::shared_ptr<Sprite>& sprite, float duration) { FadeTexture(sprite, false, duration); }

void GUICamera::FadeTexture(const std::shared_ptr<Sprite>& sprite, bool toForeground, float duration) {
  if (!m_ForegroundSprite) return;
  m_ForegroundSprite->SetEnabled(true);
  // A null sprite changes nothing here, so FadeFromTexture(nullptr) fades out the picture already
  // there.
  SetForegroundSprite(sprite);
  m_FadeForegroundTexture.Jump(toForeground);   // from its beginning
  m_FadeForegroundTexture.Start(toForeground, duration);
  m_ForegroundSprite->color.a = toForeground ? 0 : 1;
}

void GUICamera::UpdateForeground() {
  // The late sprite counts only while it is still the one shown; another may have taken its place.
  if (m_LateSprite && m_LateSprite->Ready() && m_ForegroundSprite->sprite == m_LateSprite) SetForegroundSprite(m_LateSprite);
  if (!m_FadeForegroundTexture.Update() || !m_ForegroundSprite) return;
  m_ForegroundSprite->color.a = m_FadeForegroundTexture.Value();
  // After fading in the picture stays; only a finished fade out goes on to drop it.
  if (IsTextureFading() || m_FadeForegroundTexture.IsOn()) return;
  m_ForegroundSprite->SetEnabled(false);
  m_ForegroundSprite->sprite = nullptr;
}

void GUICamera::PlayAnimation(std::shared_ptr<AnimatorController> animator, NameId animationId, Vector2 size) {
  if (!m_Animator || !m_ForegroundSprite) return;
  m_Animator->SetController(std::move(animator));
  m_Animator->Play(animationId);
  // Otherwise the late sprite could come in and change the size set for the animation.
  m_LateSprite = nullptr;
  if (auto* rect = m_ForegroundSprite->GetComponent<RectTransform>()) rect->SetSize(size);
}
bool GUICamera::IsPlayingAnimation(NameId animationId) const {
  return m_Animator && m_Animator->CurrentState().shortNameHash == animationId.hash;
}
// Also true for an animation that is not the current one, whether it was replaced or has not begun
// yet.
bool GUICamera::IsAnimationOver(NameId animationId) const {
  return !IsPlayingAnimation(animationId) || m_Animator->CurrentState().normalizedTime >= 1;
}
void GUICamera::ResetAnimation() {
  if (m_ForegroundSprite) {
    m_ForegroundSprite->SetEnabled(false);
    m_ForegroundSprite->sprite = nullptr;
    // An animation can have moved or scaled the picture, so the next one starts from the plain
    // place and size.
    m_ForegroundSprite->Object().SetLocalPosition({});
    m_ForegroundSprite->Object().SetLocalScale({1, 1, 1});
  }
  if (m_Animator) m_Animator->SetController(nullptr);
}

// --- the sign that the game is being saved -----------------------------------------------------------------------------

void GUICamera::UpdateProcessingIcon() {
  const SaveGameManager* saves = MainManager::SaveGameManager();
  const bool wanted = m_OverrideShowProcessingIcon || (saves && saves->IsSaving());
  // The icon stays at least 2 seconds: after a save of 0.3 seconds it waits out the other 1.7
  // before fading. The time is unscaled, so it runs on while the game's own stands still.
  if (wanted && !m_ShowingProcessingIcon) {
    m_ShowingProcessingIcon = true;
    m_ProcessingIconTimestamp = Utils::UnscaledTime;
    SetActive(m_ProcessingIconObject, true);
    m_FadeProcessingIcon.Start(true, m_FadeProcessingIconDuration);
  } else if (!wanted && m_ShowingProcessingIcon && Utils::UnscaledTime - m_ProcessingIconTimestamp >= kShowIconMinDuration) {
    m_ShowingProcessingIcon = false;
    m_FadeProcessingIcon.Start(false, m_FadeProcessingIconDuration);
  } else if (!m_FadeProcessingIcon.IsFading() && !m_FadeProcessingIcon.IsOn()) {
    return;
  }
  m_FadeProcessingIcon.Update();
  // For a screenshot the images alone go clear; the fade runs on and gives the right alpha again
  // afterwards.
  for (Image* image : m_ProcessingIconImages)
    if (image) image->color.a = ScreenShotUtil::IsAboutToShoot() ? 0 : m_FadeProcessingIcon.Value();
  if (!m_FadeProcessingIcon.IsFading() && !m_FadeProcessingIcon.IsOn() && m_ProcessingIconObject) m_ProcessingIconObject->SetActive(false);
}

// --- white -------------------------------------------------------------------------------------------------------------

void WhiteCanvasManager::SetCanvas(bool show) {
  if (!whiteScreenCanvas || !whiteScreen || whiteScreenCanvas->ActiveInHierarchy() == show) return;
  // Showing is immediate, hiding takes a while, and the canvas stays active until FadeOut is
  // through.
  if (!show) {
    StartRoutine(*this, FadeOut());
    return;
  }
  whiteScreenCanvas->SetActive(true);
  whiteScreen->color.a = 1;
}

Routine WhiteCanvasManager::FadeOut() {
  constexpr float Wait = 0.5f, Step = 0.01f;
  co_await Seconds(Wait);
  // About a hundred steps from alpha 1, each waiting 0.01 seconds: with the wait before them, the
  // white takes about 1.5 seconds or more to go.
  for (; whiteScreen->color.a > 0; whiteScreen->color.a -= Step) co_await Seconds(Step);
  whiteScreenCanvas->SetActive(false);
}

}  // namespace Talvo
