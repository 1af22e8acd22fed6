#pragma once
// The sand that fills the whole view in a storm: first grains, then a picture that comes, stays and goes.

#include "core/time/Timer.h"
#include "platform/drawing/ParticleSystem.h"
#include "ui/video/StandardVideoPlayer.h"

namespace Talvo {

class DesertStormComponent : public Component {
  COMPONENT(DesertStormComponent, Component);

 public:
  NESTED_ENUM_TABLE(Action, Idle = 0, Started = 1, StartParticles = 2, VideoIn = 3, WaitForStop = 4, VideoOut = 5);

  void StartStorm() { m_StormRequested = true; }
  void StopStorm();                              // one that has just come fades away at once
  bool IsStartRequested() const { return m_StormRequested; }
  Action CurrentAction() const { return m_CurrentAction; }
  Renderer* StormRenderer() const { return m_StormRenderer; }

  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using ClipID = VideoClipResolver::ClipID;

  void UpdateAction();
  void UpdateVideoIn();
  void UpdateVideoOut();
  void GoToIdle();
  bool HasWaited(float seconds) const { return Utils::Time - m_StartTime >= seconds; }
  bool IsShowingVideo() const { return m_VideoPlayer.IsPlaying() && m_VideoPlayer.GetcurrentFrame() > 3; }
  void SetAlpha(float alpha);

  float m_StartParticlesTime = 3, m_PlayVideoInTime = 4;      // seconds after it was asked for
  float m_StormFadeInDuration = 2, m_StormFadeOutDuration = 1;
  float m_AbortDuration = 1;
  float m_StormInTimeout = 5;
  SortingLayer m_StormSortingLayer = SortingLayer::Foreground;
  int m_StormSortingOrder = 32767;
  Ref<Renderer> m_StormRenderer;                 // moves to the camera; its size is 1
  Vector3 m_RendererScale{2.13f, 1.2f, 1};       // the width follows the view
  std::shared_ptr<Material> m_DefaultMaterial;
  Ref<ParticleSystem> m_StormParticles;

  StandardVideoPlayer m_VideoPlayer;
  Action m_CurrentAction = Action::Idle;
  bool m_StormRequested = false;
  float m_StartTime = -1;
  float m_Alpha = 0;
  bool m_StormIsPlaying = false;                 // the picture has come and moves
  bool m_VideoPlayerPaused = false;              // with the game
  Timer m_AbortingTimer;

  // Nothing reads these.
  std::shared_ptr<Material> m_SwitchMaterial;
};

}  // namespace Talvo
