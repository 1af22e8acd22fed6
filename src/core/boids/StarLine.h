#pragma once

#include "platform/drawing/Renderer.h"

namespace Talvo {

// Draws a line of light anew between two points. Its texture begins elsewhere each time, so that it shimmers.
void SpanStarLine(platform::LineRenderer& line, const platform::Vector3& head, const platform::Vector3& tail);

}  // namespace Talvo
