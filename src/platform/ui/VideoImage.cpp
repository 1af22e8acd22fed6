/*
 * Draws the layers of the player's clip at its current time one after another, each cropped around
 * its middle rather than stretched to the rectangle.
 */
#include "platform/ui/VideoImage.h"

namespace platform {

FIELDS(VideoImage, player);

void VideoImage::Draw(Painter& painter, const Rect& rect, const Color& tint) {
  if (!player || !player->Enabled() || !player->clip || !player->IsPrepared()) return;
  for (const VideoClip::Layer& layer : player->clip->At(player->Time())) {
    if (!layer.texture) continue;
    // As much of it as has the rectangle's shape.
    Rect part = layer.part;
    const float width = static_cast<float>(layer.texture->Width()) * part.width, height = static_cast<float>(layer.texture->Height()) * part.height;
    // The rectangle's aspect divided by the part's: a square rectangle and a part of 200 by 100
    // give 0.5, so the middle half of the width is shown.
    const float fit = rect.width / rect.height * height / width;
    if (fit < 1) part = {part.x + part.width * (1 - fit) / 2, part.y, part.width * fit, part.height};
    else part = {part.x, part.y + part.height * (1 - 1 / fit) / 2, part.width, part.height / fit};
    DrawPart(painter, rect, part, tint.WithAlpha(tint.a * layer.alpha), layer.texture.get());
  }
}

}  // namespace platform
