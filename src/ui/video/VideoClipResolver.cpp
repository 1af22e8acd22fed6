/*
 * Loads clips in the background and counts the users of each. LoadVideo starts a request, OnUpdate
 * turns a finished one into the clip, and UnloadVideo drops the clip with its last user.
 */
#include "ui/video/VideoClipResolver.h"

#include "platform/system/Log.h"

namespace Talvo {

FIELDS(VideoClipResolver);

static constexpr const char* Paths[] = {"videos/IntroVideo.json", "videos/OutroVideo.json", "videos/SecretEnding.json",
                                        "videos/DesertStorm_In.json", "videos/DesertStorm_Out.json"};

void VideoClipResolver::LoadVideo(ClipID clip) {
  if (!IsClip(clip)) return;
  VideoClipHandler& video = m_Videos[Index(clip)];
  ++video.RefCount;
  // A second user shares the clip or the request under way.
  if (!video.Clip && !video.Request) video.Request = LoadAssetAsync<VideoClip>(Paths[Index(clip)]);
}

void VideoClipResolver::OnUpdate() {
  for (VideoClipHandler& video : m_Videos) {
    if (!video.Request || !video.Request->IsDone()) continue;
    // Taken out first, so that a failed request is not tried again each frame; the next LoadVideo
    // starts a new one.
    const auto request = std::exchange(video.Request, nullptr);
    try {
      video.Clip = std::any_cast<std::shared_ptr<VideoClip>>(request->Take());
    } catch (const std::exception& e) {
      Log::Error(e.what());
    }
  }
}

void VideoClipResolver::UnloadVideo(ClipID clip) {
  if (!IsClip(clip)) return;
  VideoClipHandler& video = m_Videos[Index(clip)];
  if (video.RefCount > 0 && --video.RefCount == 0) video.Clip = nullptr;   // what is still loading stays
}

std::shared_ptr<VideoClip> VideoClipResolver::GetVideoClip(ClipID clip) const {
  return IsClip(clip) ? m_Videos[Index(clip)].Clip : nullptr;
}

}  // namespace Talvo
