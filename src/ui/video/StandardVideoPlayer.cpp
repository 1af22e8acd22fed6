#include "ui/video/StandardVideoPlayer.h"

#include <limits>

#include "core/boot/MainManager.h"

namespace Talvo {

void StandardVideoPlayer::InitializeFromVideoPlayer(VideoPlayer& player, Renderer& renderer) {
  m_VideoPlayer = &player;
  m_VideoPlayer->target = &renderer;
}

bool StandardVideoPlayer::Acquire(ClipID clip) {
  VideoClipResolver* clips = MainManager::VideoClipsManager();
  if (!clips || !m_VideoPlayer) return false;
  if (clip != m_ClipID) {
    clips->UnloadVideo(std::exchange(m_ClipID, clip));
    clips->LoadVideo(clip);
  }
  m_VideoPlayer->clip = clips->GetVideoClip(clip);
  m_VideoPlayer->SetEnabled(true);
  m_IsPreparingVideo = true;
  return true;
}

void StandardVideoPlayer::Prepare(ClipID clip) {
  if (Acquire(clip)) m_VideoPlayer->Prepare();
}
void StandardVideoPlayer::Play(ClipID clip, bool loopable) {
  if (Acquire(clip)) m_VideoPlayer->Play(loopable);
}

void StandardVideoPlayer::Stop() {
  if (m_VideoPlayer) {
    m_VideoPlayer->Stop();
    m_VideoPlayer->SetEnabled(false);
  }
  m_IsPreparingVideo = false;
  if (VideoClipResolver* clips = MainManager::VideoClipsManager()) clips->UnloadVideo(m_ClipID);
  m_ClipID = ClipID::None;
}

void StandardVideoPlayer::Update() {
  if (m_ClipID == ClipID::None || !m_VideoPlayer) return;
  if (m_IsPreparingVideo) m_IsPreparingVideo = !(m_VideoPlayer->IsPrepared() && m_VideoPlayer->IsPlaying());
  else if (!m_VideoPlayer->IsPlaying()) Stop();
}

void StandardVideoPlayer::SetPlaybackSpeed(float speed) {
  if (m_VideoPlayer) m_VideoPlayer->speed = speed;
}
bool StandardVideoPlayer::IsPaused() const {
  constexpr float kMinPlaybackSpeed = 0.01f;
  return GetPlaybackSpeed() <= kMinPlaybackSpeed;
}

float StandardVideoPlayer::GetLength() const {
  return m_VideoPlayer && m_VideoPlayer->clip ? m_VideoPlayer->clip->length : 0;
}
float StandardVideoPlayer::GetTimeRemaining() const {
  if (IsPreparing()) return std::numeric_limits<float>::max();
  return IsPlaying() ? GetLength() - GetCurrentTime() : 0;
}

}  // namespace Talvo
