#pragma once
// Moving pictures on a renderer. They run on while game time stands still.

#include <memory>
#include <vector>

#include "platform/drawing/Renderer.h"

namespace platform {

// A file: {"frames": ["videos/storm.png"], "frameRate": 30, "length": 8, "drift": [0.5, 0]}
struct VideoClip {
  std::vector<std::shared_ptr<Texture>> frames;   // again and again until the end
  float frameRate = 30;
  float length = 1;                               // seconds
  Vector2 drift;                                  // widths and heights a second by which the pictures move along

  static std::shared_ptr<VideoClip> Load(const std::string& path);
};

class VideoPlayer : public Component {
  COMPONENT(VideoPlayer, Component);

 public:
  std::shared_ptr<VideoClip> clip;
  Ref<Renderer> target;                           // its material takes the pictures as "_MainTex"
  float speed = 1;

  void Prepare();                                 // the first picture is there in the next frame
  void Play(bool loop);
  void Stop();                                    // the last picture stays
  bool IsPrepared() const { return m_IsPrepared; }
  bool IsPlaying() const { return m_IsPlaying; }
  float Time() const { return m_Time; }           // seconds, of the clip
  int Frame() const;

  void OnUpdate() override;

 private:
  void ShowFrame();
  float m_Time = 0;
  bool m_IsAsked = false, m_IsPrepared = false, m_IsPlaying = false, m_IsLooping = false;
};

}  // namespace platform
