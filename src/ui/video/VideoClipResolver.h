#pragma once
// Keeps each video clip for as long as somebody uses it.

#include <array>

#include "platform/drawing/VideoPlayer.h"

#include "core/Game.h"

namespace Talvo {

class VideoClipResolver : public Component {
  COMPONENT(VideoClipResolver, Component);

 public:
  NESTED_ENUM_TABLE(ClipID, None = -1, Intro = 0, Outro = 1, SecretEnding = 2, Storm_In = 3, Storm_Out = 4);

  void LoadVideo(ClipID clip);     // each needs its unload
  void UnloadVideo(ClipID clip);
  bool IsVideoResourceLoaded(ClipID clip) const { return GetVideoClip(clip) != nullptr; }
  std::shared_ptr<VideoClip> GetVideoClip(ClipID clip) const;

 private:
  struct VideoClipHandler {
    std::shared_ptr<VideoClip> Clip;
    int RefCount = 0;
  };
  std::array<VideoClipHandler, 5> m_Videos;
};

}  // namespace Talvo
