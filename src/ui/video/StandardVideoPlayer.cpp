/*
 * Turns a request for a clip id into playback once that clip has been loaded. Prepare and Play
 * both go through Ask, which trades the held clip for the new one and either hands it to the
 * VideoPlayer at once through Do or leaves the action for Update to carry out. Update has to keep
 * running for that, and also because it notices the end of playback and calls Stop, which gives
 * the clip back to the resolver.
 */
#include "ui/video/StandardVideoPlayer.h"

#include <limits>

#include "core/boot/MainManager.h"
#include "platform/drawing/Camera.h"

namespace Talvo {

void StandardVideoPlayer::InitializeFromVideoPlayer(VideoPlayer& player, Renderer& renderer) {
  m_VideoPlayer = &player;
  m_VideoPlayer->target = &renderer;
}

void StandardVideoPlayer::Initialize(SceneObject& screen) { m_VideoPlayer = screen.GetComponent<VideoPlayer>(); }

void StandardVideoPlayer::Prepare(ClipID clip) { Ask(clip, Action::Prepare); }
void StandardVideoPlayer::Play(ClipID clip, bool loopable) { Ask(clip, loopable ? Action::Play_Loop : Action::Play); }

void StandardVideoPlayer::Ask(ClipID clip, Action action) {
  VideoClipResolver* clips = MainManager::VideoClipsManager();
  if (!clips || !m_VideoPlayer || !VideoClipResolver::IsClip(clip)) return;
  // A clip asked for again keeps its one reference, which Stop gives back once. With none held,
  // the unload gets None and the resolver ignores it.
  if (clip != m_ClipID) {
    clips->UnloadVideo(std::exchange(m_ClipID, clip));
    clips->LoadVideo(clip);
  }
  m_IsPreparingVideo = true;
  m_DelayAction = action;
  m_IsLoadingResources = !clips->IsVideoResourceLoaded(clip);
  if (!m_IsLoadingResources) Do(action);
}

void StandardVideoPlayer::Do(Action action) {
  m_VideoPlayer->clip = MainManager::VideoClipsManager()->GetVideoClip(m_ClipID);
  m_VideoPlayer->SetEnabled(true);
  if (action == Action::Prepare) m_VideoPlayer->Prepare();
  else m_VideoPlayer->Play(action == Action::Play_Loop);
}

void StandardVideoPlayer::Stop() {
  if (m_VideoPlayer) {
    m_VideoPlayer->Stop();
    m_VideoPlayer->SetEnabled(false);
  }
  m_IsPreparingVideo = m_IsLoadingResources = false;
  if (VideoClipResolver* clips = MainManager::VideoClipsManager()) clips->UnloadVideo(m_ClipID);
  m_ClipID = ClipID::None;
}

void StandardVideoPlayer::Update() {
  if (m_ClipID == ClipID::None || !m_VideoPlayer) return;
  if (m_IsLoadingResources) {
    const VideoClipResolver* clips = MainManager::VideoClipsManager();
    // A load that failed is no longer loading either, so only the check for the clip itself tells
    // the two apart.
    if (!clips || !clips->IsVideoLoading(m_ClipID)) {
      m_IsLoadingResources = false;
      if (clips && clips->IsVideoResourceLoaded(m_ClipID)) Do(m_DelayAction);
      else Stop();   // nobody shall wait for a clip that is not there
    }
  } else if (m_IsPreparingVideo) m_IsPreparingVideo = !(m_VideoPlayer->IsPrepared() && m_VideoPlayer->IsPlaying());
  else if (!m_VideoPlayer->IsPlaying()) Stop();
}

void StandardVideoPlayer::SetPlaybackSpeed(float speed) {
  if (m_VideoPlayer) m_VideoPlayer->speed = speed;
}
bool StandardVideoPlayer::IsPaused() const {
  constexpr float kMinPlaybackSpeed = 0.01f;
  // Pause sets the speed to 0, and 0.005 counts as paused too. Without a player the speed reads 0,
  // hence paused.
  return GetPlaybackSpeed() <= kMinPlaybackSpeed;
}

float StandardVideoPlayer::GetLength() const {
  return m_VideoPlayer && m_VideoPlayer->clip ? m_VideoPlayer->clip->length : 0;
}
float StandardVideoPlayer::GetTimeRemaining() const {
  if (IsPreparing()) return std::numeric_limits<float>::max();
  // Does not allow for the speed: a length of 12 at time 4.5 gives 7.5, at double speed too.
  return IsPlaying() ? GetLength() - GetCurrentTime() : 0;
}

std::unique_ptr<IVideoPlayer> VideoPlayerFactory::CreateVideoPlayer(Camera& camera) {
  auto player = std::make_unique<StandardVideoPlayer>();
  player->Initialize(World::Instantiate(World::LoadTemplate("templates/StandardVideoPlayer.json"), &camera.Object()));
  return player;
}

}  // namespace Talvo
