#include "platform/ui/VideoImage.h"

namespace platform {

FIELDS(VideoImage, player);

void VideoImage::Draw(Painter& painter, const Rect& rect, const Color& tint) {
  static constexpr std::array Quad{0, 1, 2, 0, 2, 3};
  if (!player || !player->Enabled() || !player->clip || !player->IsPrepared()) return;
  const Vector3 corners[] = {{rect.x, rect.y}, {rect.xMax(), rect.y}, {rect.xMax(), rect.yMax()}, {rect.x, rect.yMax()}};
  for (const VideoClip::Layer& layer : player->clip->At(player->Time())) {
    if (!layer.texture) continue;
    // As much of it as has the rectangle's shape.
    Rect part = layer.part;
    const float width = static_cast<float>(layer.texture->Width()) * part.width, height = static_cast<float>(layer.texture->Height()) * part.height;
    const float fit = rect.width / rect.height * height / width;
    if (fit < 1) part = {part.x + part.width * (1 - fit) / 2, part.y, part.width * fit, part.height};
    else part = {part.x, part.y + part.height * (1 - 1 / fit) / 2, part.width, part.height / fit};
    const Vector2 uvs[] = {{part.x, part.y}, {part.xMax(), part.y}, {part.xMax(), part.yMax()}, {part.x, part.yMax()}};
    painter.Draw({.vertices = corners, .uvs = uvs, .indices = Quad, .tint = tint.WithAlpha(tint.a * layer.alpha),
                  .texture = layer.texture.get()}, &Object());
  }
}

}  // namespace platform
