#pragma once
// Shows the game's video clips by their ids.

#include "ui/video/VideoClipResolver.h"

namespace Talvo {

class IVideoPlayer {
 public:
  using ClipID = VideoClipResolver::ClipID;

  virtual ~IVideoPlayer() = default;
  virtual void Terminate() = 0;                        // the clip is not let go
  virtual void Update() = 0;                           // once a frame, by its owner
  virtual void Prepare(ClipID clip) = 0;
  virtual void Play(ClipID clip, bool loopable) = 0;
  virtual void Stop() = 0;                             // and lets the clip go
  virtual void Pause() { SetPlaybackSpeed(0); }
  virtual void Resume(float speed) { SetPlaybackSpeed(speed); }
  virtual void SetPlaybackSpeed(float speed) = 0;
  virtual float GetPlaybackSpeed() const = 0;
  virtual bool IsPreparing() const = 0;
  virtual bool IsPlaying() const = 0;
  virtual bool IsPaused() const = 0;
  virtual float GetTimeRemaining() const = 0;          // endless while it prepares
  virtual float GetCurrentTime() const = 0;
  virtual float GetLength() const = 0;
  virtual int GetcurrentFrame() const = 0;
  virtual ClipID GetCurrentClip() const = 0;
};

class StandardVideoPlayer : public IVideoPlayer {
 public:
  void Initialize(SceneObject& screen);                // which has the player
  void InitializeFromVideoPlayer(VideoPlayer& player, Renderer& renderer);
  void Terminate() override { m_VideoPlayer = nullptr; }
  void Update() override;
  void Prepare(ClipID clip) override;
  void Play(ClipID clip, bool loopable) override;
  void Stop() override;
  void SetPlaybackSpeed(float speed) override;
  float GetPlaybackSpeed() const override { return m_VideoPlayer ? m_VideoPlayer->speed : 0; }
  bool IsPreparing() const override {
    return m_IsLoadingResources || (m_IsPreparingVideo && m_VideoPlayer && !m_VideoPlayer->IsPrepared());
  }
  bool IsPlaying() const override { return m_VideoPlayer && m_VideoPlayer->IsPlaying(); }
  bool IsPaused() const override;
  float GetTimeRemaining() const override;
  float GetCurrentTime() const override { return m_VideoPlayer ? m_VideoPlayer->Time() : 0; }
  float GetLength() const override;
  int GetcurrentFrame() const override { return m_VideoPlayer ? m_VideoPlayer->Frame() : 0; }
  ClipID GetCurrentClip() const override { return m_ClipID; }

 private:
  enum class Action { Prepare, Play, Play_Loop };
  void Ask(ClipID clip, Action action);
  void Do(Action action);
  Ref<VideoPlayer> m_VideoPlayer;
  ClipID m_ClipID = ClipID::None;                      // that it holds
  bool m_IsPreparingVideo = false;                     // asked for, and not seen to play yet
  bool m_IsLoadingResources = false;                   // the clip is on its way, then comes
  Action m_DelayAction = Action::Prepare;
};

namespace VideoPlayerFactory {
std::unique_ptr<IVideoPlayer> CreateVideoPlayer(Camera& camera);   // fills the camera's picture
}

}  // namespace Talvo
