#pragma once
// Moving pictures, on a renderer or on the glass (platform/ui/VideoImage.h). They run on while game time stands still.

#include <array>
#include <memory>
#include <vector>

#include "platform/drawing/Renderer.h"

namespace platform {

// A view that moves over a painting.
struct VideoShot {
  std::shared_ptr<Texture> picture;
  float seconds = 4;
  Rect from{0, 0, 1, 1}, to{0, 0, 1, 1};          // parts of it
  RECORD(VideoShot);
};

// A file: frames that come again and again, {"frames": ["videos/storm.png"], "length": 8, "drift": [0.5, 0]}
// or paintings that fade into each other: {"shots": [{"picture": "art/sea.png", "seconds": 4, "from": [0, 0, 0.8, 0.8]}]}
struct VideoClip {
  struct Layer {
    std::shared_ptr<Texture> texture;
    Rect part;
    float alpha = 1;
  };

  std::vector<std::shared_ptr<Texture>> frames;
  std::vector<VideoShot> shots;
  float frameRate = 30;
  float length = 1;                               // seconds
  Vector2 drift;                                  // widths and heights a second by which the pictures move along

  static std::shared_ptr<VideoClip> Load(const std::string& path);
  std::array<Layer, 2> At(float time) const;      // the second one lies over the first

 private:
  float ReadShots(const Json& data);              // gives their length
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
