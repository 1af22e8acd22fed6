/*
 * Draws images and texts into the rectangle that the canvas hands over, and fades their colors. A
 * fade is only noted by CrossFadeColor; ShownColor works out the color whenever it is asked, so
 * nothing has to run each frame. The time is unscaled, so fades go on while the game's time stands
 * still.
 */
#include "platform/ui/Graphic.h"

#include "platform/system/Clock.h"

namespace platform {

FIELDS(Graphic, color);
FIELDS(Image, sprite, border, keepsShape);
FIELDS(Text, text, term, font, fontSize, lineSpacing, alignment, place, wraps);

void Graphic::CrossFadeColor(const Color& target, float seconds) {
  const float now = Clock::UnscaledTime(), part = m_FadeSeconds > 0 ? (now - m_FadeStart) / m_FadeSeconds : 1;
  // Must come before the target is replaced: the new fade starts at the color reached so far.
  // Halfway from 1 to 0.78 that is 0.89. Without a running fade the part is 1, which is the old
  // target.
  m_FadeFrom = Lerp(m_FadeFrom, m_FadeTo, part);
  m_FadeTo = target;
  m_FadeStart = now;
  m_FadeSeconds = seconds;
}

Color Graphic::ShownColor() const {
  // Shows the target at once and keeps the division below from meeting 0.
  if (m_FadeSeconds <= 0) return color * m_FadeTo;
  return color * Lerp(m_FadeFrom, m_FadeTo, (Clock::UnscaledTime() - m_FadeStart) / m_FadeSeconds);
}

void Graphic::DrawPart(Painter& painter, const Rect& rect, const Rect& uv, const Color& tint, const Texture* texture) {
  const auto corners = CornersOf<Vector3>(rect);
  const auto uvs = CornersOf<Vector2>(uv);
  painter.Draw({.vertices = corners, .uvs = uvs, .indices = QuadIndices, .tint = tint, .texture = texture}, &Object());
}

void Image::Draw(Painter& painter, const Rect& rect, const Color& tint) {
  auto drawPart = [&](const Rect& part, const Rect& uv, const Texture* texture) { DrawPart(painter, part, uv, tint, texture); };
  // Without a sprite the rectangle is filled with the tint alone.
  if (!sprite) return drawPart(rect, {}, nullptr);
  if (!sprite->Ready()) sprite->RequestAtlas();
  // Asked again because the request may have been met at once; otherwise the image is left out of
  // this frame and tries again at the next drawing.
  if (!sprite->Ready()) return;
  const Rect uv = sprite->UvRect();
  const Texture* texture = sprite->texture.get();

  if (keepsShape) {
    // The smaller ratio fits the sprite in whole: 200 x 100 in a square of 100 is scaled by 0.5 to
    // 100 x 50, centered.
    Vector2 size = sprite->Size(), half = size * Min(rect.width / size.x, rect.height / size.y) / 2, middle = rect.Center();
    return drawPart({middle.x - half.x, middle.y - half.y, half.x * 2, half.y * 2}, uv, texture);
  }
  // At most half the shorter side, so that opposite corners do not overlap: a border of 40 in a
  // height of 60 becomes 30, and the middle row has no height.
  const float edge = Min(border, Min(rect.width, rect.height) / 2);
  if (edge <= 0) return drawPart(rect, uv, texture);
  // Corners are as large as the sprite's own ones, of which the border is a third.
  const float xs[] = {rect.x, rect.x + edge, rect.xMax() - edge, rect.xMax()}, ys[] = {rect.y, rect.y + edge, rect.yMax() - edge, rect.yMax()};
  const float w = uv.width / 3, h = uv.height / 3;
  // Nine parts, each with its own third of the sprite: corners keep their size, edges stretch one
  // way and the middle both ways.
  for (int i = 0; i < 3; ++i)
    for (int k = 0; k < 3; ++k)
      drawPart({xs[i], ys[k], xs[i + 1] - xs[i], ys[k + 1] - ys[k]},
               {uv.x + w * static_cast<float>(i), uv.y + h * static_cast<float>(k), w, h}, texture);
}

Vector2 Text::TextSize() const {
  auto* rect = GetComponent<RectTransform>();
  // Laid out anew for the current width and scale, so the size is right even before the first
  // drawing.
  LayOut(rect ? rect->LocalRect().width : 0, Canvas::ScaleFactorOf(*this));
  return LaidOutSize();
}

void Text::Draw(Painter& painter, const Rect& rect, const Color& tint) {
  LayOut(rect.width, Canvas::ScaleFactorOf(*this));
  ForEachPiece(rect, tint, [&](const Triangles& triangles) { painter.Draw(triangles, &Object()); });
}

}  // namespace platform
