/*
 * Gathers geometry as commands that are ready to be filled. Begin sets size and clip and empties
 * the lists; then come vertices and indices, each lot closed by Add; End empties the lists again.
 * Spots makes the table of noise by which cutouts dissolve.
 */
#include "platform/drawing/Picture.h"

namespace platform {

void Picture::Begin(int newWidth, int newHeight, bool isOpaque) {
  width = newWidth;
  height = newHeight;
  opaque = isOpaque;
  m_Clip = {0, 0, static_cast<float>(width), static_cast<float>(height)};
  End();
}

void Picture::End() {
  vertices.clear();
  indices.clear();
  commands.clear();
  cutouts.clear();
  m_FirstVertex = m_FirstIndex = 0;
}

void Picture::Add(const Paint& paint) {
  Command command{.blend = paint.blend, .coarse = paint.coarse, .behind = paint.behind,
                  .firstIndex = static_cast<int>(m_FirstIndex), .endIndex = static_cast<int>(indices.size()),
                  .clip = m_Clip};
  for (std::size_t i = m_FirstIndex; i < indices.size(); ++i) {
    // Indices become absolute here, once: after 4 earlier vertices, 0, 1, 2 turn into 4, 5, 6.
    const Vertex& vertex = vertices[static_cast<std::size_t>(indices[i] += static_cast<int>(m_FirstVertex))];
    command.top = Min(command.top, vertex.position.y);
    command.bottom = Max(command.bottom, vertex.position.y);
    for (float at : {vertex.uv.x, vertex.uv.y}) command.repeats |= !(at > -1e-3f && at < 1.001f);
  }
  // Moved on even if the command is dropped below, or the next call would count these again.
  m_FirstVertex = vertices.size();
  m_FirstIndex = indices.size();
  command.top = Max(command.top, m_Clip.y);
  command.bottom = Min(command.bottom, m_Clip.yMax());
  if (!(command.top < command.bottom) || (paint.behind && commands.empty())) return;
  if (paint.cutout) {
    command.cutout = static_cast<int>(cutouts.size());
    cutouts.push_back(*paint.cutout);
    if (paint.cutout->mask) command.mask = paint.cutout->mask->ToDraw();
  }
  if (paint.texture) command.texture = paint.texture->ToDraw();
  commands.push_back(std::move(command));
}

const std::vector<float>& Dissolve::Spots() {
  static const auto& spots = *[] {
    auto* made = new std::vector<float>;
    for (int y = 0; y < Size; ++y)
      for (int x = 0; x < Size; ++x) {
        auto at = [&](int dx, int dy) {
          float u = static_cast<float>(x + dx) / 8, v = static_cast<float>(y + dy) / 8;
          return PerlinNoise(u, v) * 0.7f + PerlinNoise(u * 3, v * 3 + 40) * 0.3f;
        };
        float right = static_cast<float>(x) / Size, down = static_cast<float>(y) / Size;
        // Four shifted copies are blended so that the table repeats without a seam: column 128
        // would be at(-128, ...), the same noise as column 0.
        float value = Lerp(Lerp(at(0, 0), at(-Size, 0), right), Lerp(at(0, -Size), at(-Size, -Size), right), down);
        made->push_back(Clamp01((value - 0.25f) * 2));
      }
    return made;
  }();
  return spots;
}

}  // namespace platform
