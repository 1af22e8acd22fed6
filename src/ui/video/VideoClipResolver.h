/*
 * Hands out clips by id from a fixed array with one slot per clip. Callers ask for a load, poll
 * until it ends, take the clip, and later give back one unload for each load.
 */
#pragma once
// Keeps each video clip for as long as somebody uses it.

#include <array>

#include "core/Game.h"
#include "platform/data/AssetBundle.h"
#include "platform/drawing/VideoPlayer.h"

namespace Talvo {

class VideoClipResolver : public Component {
  COMPONENT(VideoClipResolver, Component);

 public:
  NESTED_ENUM_TABLE(ClipID, None = -1, Intro = 0, Outro = 1, SecretEnding = 2, Storm_In = 3, Storm_Out = 4,
                    NUM_VIDEOS = 5);
  static constexpr bool IsClip(ClipID clip) { return clip > ClipID::None && clip < ClipID::NUM_VIDEOS; }

  void LoadVideo(ClipID clip);     // in the background; each needs its unload
  void UnloadVideo(ClipID clip);
  bool IsVideoResourceLoaded(ClipID clip) const { return GetVideoClip(clip) != nullptr; }
  // False after success and failure alike; IsVideoResourceLoaded tells which it was.
  bool IsVideoLoading(ClipID clip) const { return IsClip(clip) && m_Videos[Index(clip)].Request; }
  std::shared_ptr<VideoClip> GetVideoClip(ClipID clip) const;

  void OnUpdate() override;

 private:
  // Needs an id that IsClip accepts: None is -1 and would wrap to a huge index.
  static constexpr std::size_t Index(ClipID clip) { return static_cast<std::size_t>(clip); }
  struct VideoClipHandler {
    std::shared_ptr<VideoClip> Clip;
    std::shared_ptr<Loading<std::any>> Request;
    int RefCount = 0;
  };
  std::array<VideoClipHandler, static_cast<std::size_t>(ClipID::NUM_VIDEOS)> m_Videos;
};

}  // namespace Talvo
