/*
 * Runs a desert storm as a state machine that OnUpdate moves forward. StartStorm merely sets a
 * request and StopStorm clears it; the states read it and go on, turn back or leave. The usual
 * path is grains first, then the incoming clip, a wait on its last picture, and the outgoing clip
 * once the request is gone. A stop during the incoming clip takes a shorter way: a timer dims the
 * picture and the storm falls back to Idle.
 */
#include "world/desert/DesertStormComponent.h"

#include "core/boot/MainManager.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {

FIELDS(DesertStormComponent, m_StartParticlesTime, m_PlayVideoInTime, m_StormFadeInDuration, m_StormFadeOutDuration,
       m_AbortDuration, m_StormInTimeout, m_StormSortingLayer, m_StormSortingOrder, m_StormRenderer, m_RendererScale,
       m_DefaultMaterial, m_StormParticles, m_SwitchMaterial);
OPERATIONS(DesertStormComponent, StartStorm, StopStorm);

void DesertStormComponent::OnCreate() {
  // Loaded before the renderer is checked, so that the unloading in OnDestroy has its match even
  // without a renderer.
  if (VideoClipResolver* clips = MainManager::VideoClipsManager())
    for (ClipID clip : {ClipID::Storm_In, ClipID::Storm_Out}) clips->LoadVideo(clip);
  if (!m_StormRenderer) return;
  m_StormRenderer->materials = {m_DefaultMaterial};
  m_VideoPlayer.InitializeFromVideoPlayer(Object().AddComponent<VideoPlayer>(), *m_StormRenderer);
}

void DesertStormComponent::OnEnable() {
  const CameraController* camera = MainManager::MainCamera();
  if (!m_StormRenderer || !camera) return;
  // The height is kept and the width computed: 1.2 at an aspect of 16:9 gives about 2.13.
  m_RendererScale.x = m_RendererScale.y * camera->Camera().Aspect();
  SceneObject& picture = m_StormRenderer->Object();
  // The parent comes first, because the position and scale below are meant relative to the camera.
  picture.SetParent(&camera->Object(), false);
  picture.SetLocalPosition({0, 0, 1});
  picture.SetLocalScale(m_RendererScale);
  m_StormRenderer->sortingLayer = m_StormSortingLayer;
  m_StormRenderer->sortingOrder = m_StormSortingOrder;
  m_StormRenderer->SetEnabled(false);
  SetAlpha(0);
}

void DesertStormComponent::OnDestroy() {
  m_VideoPlayer.Stop();
  m_VideoPlayer.Terminate();
  if (VideoClipResolver* clips = MainManager::VideoClipsManager())
    for (ClipID clip : {ClipID::Storm_In, ClipID::Storm_Out}) clips->UnloadVideo(clip);
  // The picture hangs under the camera since OnEnable, so it would not go away together with this
  // object.
  if (m_StormRenderer) World::Destroy(m_StormRenderer->Object());
}

void DesertStormComponent::SetAlpha(float alpha) {
  static const int AlphaId = PropertyId("_Alpha");
  // The alpha is kept without the abort's share. OnUpdate passes it in again during an abort, and
  // storing the product would dim it twice. With 0.8 kept and half of the abort left, the material
  // gets 0.4.
  m_Alpha = alpha;
  const float left = m_AbortingTimer.IsStarted() ? m_AbortingTimer.GetInverseProgressRatio() : 1;
  if (m_StormRenderer) m_StormRenderer->GetMaterial().SetFloat(AlphaId, alpha * left);
}

void DesertStormComponent::StopStorm() {
  constexpr float FastPlayback = 1.5f;
  m_StormRequested = false;
  // Outside the incoming clip the cleared request is enough, since the states look at it
  // themselves. A second stop must not restart a running abort.
  if (m_CurrentAction != Action::VideoIn || m_AbortingTimer.IsStarted()) return;
  m_VideoPlayer.SetPlaybackSpeed(FastPlayback);
  m_AbortingTimer.Start(m_AbortDuration);
}

void DesertStormComponent::OnUpdate() {
  if (Utils::DeltaTime <= 0) {
    if (m_VideoPlayer.IsPlaying()) m_VideoPlayer.Pause();
    m_VideoPlayerPaused |= m_VideoPlayer.IsPlaying();
    return;
  }
  if (std::exchange(m_VideoPlayerPaused, false)) m_VideoPlayer.Resume(1);
  m_VideoPlayer.Update();
  UpdateAction();
  if (!m_AbortingTimer.IsStarted()) return;
  SetAlpha(m_Alpha);
  if (!m_AbortingTimer.IsElapsed()) return;
  // The request is left alone, so a storm asked for during the abort starts afresh from Idle at
  // the next update.
  GoToIdle();
  m_AbortingTimer.Stop();
}

void DesertStormComponent::UpdateAction() {
  switch (m_CurrentAction) {
    case Action::Idle:
      if (!m_StormRequested) break;
      m_CurrentAction = Action::Started;
      // Both waits count from here: by default the grains start after 3 seconds and the clip after
      // 4, which is 1 second after the grains and not 4.
      m_StartTime = Utils::Time;
      break;
    case Action::Started:
      if (!m_StormRequested) {
        m_CurrentAction = Action::Idle;
      } else if (HasWaited(m_StartParticlesTime)) {
        if (m_StormParticles) m_StormParticles->Play();
        m_VideoPlayer.Prepare(ClipID::Storm_In);
        m_CurrentAction = Action::StartParticles;
      }
      break;
    case Action::StartParticles:
      if (!m_StormRequested) {
        // The grains already fall here and a clip may be prepared, so unlike in Started there is
        // something to undo.
        GoToIdle();
      } else if (HasWaited(m_PlayVideoInTime)) {
        m_VideoPlayer.Play(ClipID::Storm_In, false);
        if (m_StormRenderer) m_StormRenderer->SetEnabled(true);
        m_StormIsPlaying = true;
        m_CurrentAction = Action::VideoIn;
      }
      break;
    case Action::VideoIn: return UpdateVideoIn();
    case Action::WaitForStop:
      if (m_StormRequested) break;
      if (m_StormParticles) m_StormParticles->Stop();
      m_VideoPlayer.Play(ClipID::Storm_Out, false);
      m_CurrentAction = Action::VideoOut;
      break;
    case Action::VideoOut: return UpdateVideoOut();
  }
}

void DesertStormComponent::UpdateVideoIn() {
  if (IsShowingVideo() && m_VideoPlayer.GetCurrentTime() < m_StormInTimeout) {
    // With a fade of 2 seconds the alpha is 0.25 at 0.5 seconds and stays at 1 from 2 seconds on.
    SetAlpha(Clamp01(m_VideoPlayer.GetCurrentTime() / m_StormFadeInDuration));
  } else if (!m_VideoPlayer.IsPlaying()) {
    // Once the clip has ended, successive updates stop it, prepare the outgoing clip and wait
    // until that is ready, so that WaitForStop can play it at once.
    if (std::exchange(m_StormIsPlaying, false)) m_VideoPlayer.Stop();   // its last picture stays
    else if (m_VideoPlayer.GetCurrentClip() != ClipID::Storm_Out) m_VideoPlayer.Prepare(ClipID::Storm_Out);
    else if (!m_VideoPlayer.IsPreparing()) m_CurrentAction = Action::WaitForStop;
  }
}

void DesertStormComponent::UpdateVideoOut() {
  // The fade counts back from the end of the clip: with a duration of 1, the alpha stays at 1
  // until the last second and is 0.25 when 0.25 seconds remain.
  if (IsShowingVideo()) SetAlpha(Clamp01(m_VideoPlayer.GetTimeRemaining() / m_StormFadeOutDuration));
  else if (!m_VideoPlayer.IsPlaying()) GoToIdle();
}

void DesertStormComponent::GoToIdle() {
  if (m_StormRenderer) m_StormRenderer->SetEnabled(false);
  SetAlpha(0);
  m_VideoPlayer.Stop();
  // An abort leaves the faster speed behind, which the next storm would otherwise inherit.
  m_VideoPlayer.SetPlaybackSpeed(1);
  if (m_StormParticles) m_StormParticles->Stop();
  m_CurrentAction = Action::Idle;
}

}  // namespace Talvo
