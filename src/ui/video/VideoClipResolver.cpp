#include "ui/video/VideoClipResolver.h"

namespace Talvo {

FIELDS(VideoClipResolver);

static constexpr const char* Paths[] = {"videos/IntroVideo.json", "videos/OutroVideo.json", "videos/SecretEnding.json",
                                        "videos/DesertStorm_In.json", "videos/DesertStorm_Out.json"};

void VideoClipResolver::LoadVideo(ClipID clip) {
  if (clip == ClipID::None) return;
  VideoClipHandler& video = m_Videos.at(static_cast<std::size_t>(clip));
  ++video.RefCount;
  if (!video.Clip) video.Clip = VideoClip::Load(Paths[static_cast<std::size_t>(clip)]);
}

void VideoClipResolver::UnloadVideo(ClipID clip) {
  if (clip == ClipID::None) return;
  VideoClipHandler& video = m_Videos.at(static_cast<std::size_t>(clip));
  if (video.RefCount > 0 && --video.RefCount == 0) video.Clip = nullptr;
}

std::shared_ptr<VideoClip> VideoClipResolver::GetVideoClip(ClipID clip) const {
  return clip == ClipID::None ? nullptr : m_Videos.at(static_cast<std::size_t>(clip)).Clip;
}

}  // namespace Talvo
