#pragma once
// Fills a picture in memory, in bands of rows that all cores share. A band is small enough to stay in a core's own
// memory, so it can afford to be drawn finer than the picture, which makes all edges soft.

#include "platform/drawing/Picture.h"

namespace platform {

// What each band showed when it was last filled.
using BandMarks = std::vector<std::uint64_t>;

// R, G, B, A bytes, the top row first, colours with their alpha. With the marks of what `into` still holds, only bands
// that differ are filled; false when none does.
bool Rasterize(const Picture& picture, bool soft, std::vector<std::uint32_t>& into, BandMarks* marks = nullptr);

}  // namespace platform
