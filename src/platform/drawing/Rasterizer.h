#pragma once
// Fills a picture in memory, in bands of rows that all cores share. A band is small enough to stay in a core's own
// memory, so it can afford to be drawn finer than the picture, which makes all edges soft.

#include "platform/drawing/Picture.h"

namespace platform {

// R, G, B, A bytes, the top row first, colours with their alpha.
void Rasterize(const Picture& picture, bool soft, std::vector<std::uint32_t>& into);

}  // namespace platform
