#pragma once

#include "platform/drawing/VideoPlayer.h"
#include "platform/ui/Graphic.h"

namespace platform {

// Shows what a video player plays, and fills its rectangle with it. While that is off there is nothing to see.
class VideoImage : public Graphic {
  COMPONENT(VideoImage, Graphic);

 public:
  Ref<VideoPlayer> player;
  void Draw(Painter& painter, const Rect& rect, const Color& tint) override;
};

}  // namespace platform
