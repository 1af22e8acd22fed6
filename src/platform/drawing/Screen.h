#pragma once
// The picture that the player sees, in pixels.

#include <cmath>
#include <vector>

#include "platform/math/Math.h"

namespace platform::Screen {

inline int g_Width = 1280, g_Height = 720;                 // set by whoever opens or resizes the picture
inline int g_DisplayWidth = 1280, g_DisplayHeight = 720;   // the whole display; the window may be smaller
inline int g_TargetFrameRate = 60;                         // the most frames a second that a window shows
inline Rect g_SafeArea{0, 0, 1, 1};                        // in parts of it: what no notch covers

inline float g_Bars = 0;                                   // in parts of its height: a bar above, and one below

inline bool g_ShowsCursor = true;                          // of the mouse, over the window

struct Mode {
  int width, height, refreshRate;
};
inline std::vector<Mode> g_Modes;                          // of the display; none without a window
inline bool g_IsFullScreen = false;

inline int Width() { return g_Width; }
inline int Height() { return g_Height; }
inline Vector2 Size() { return {static_cast<float>(g_Width), static_cast<float>(g_Height)}; }
void SetResolution(int width, int height, bool fullScreen);   // a window follows in the next frames; full screen scales it

// A window shows the whole picture, in the middle and as large as it can. What lies beside it is black.
inline Rect PlaceIn(Vector2 window) {                      // in its pixels, from its top left
  const float scale = Min(window.x / Size().x, window.y / Size().y);
  const auto fit = [](float size, float room) { return size > 0.99f * room ? room : std::round(size); };   // no hairlines
  const Vector2 size(fit(Size().x * scale, window.x), fit(Size().y * scale, window.y));
  return {std::floor((window.x - size.x) / 2), std::floor((window.y - size.y) / 2), size.x, size.y};
}
inline Vector2 FromWindow(Vector2 pixel, Vector2 window) {   // where its middle lies in the picture, or beside it
  const Rect place = PlaceIn(window);
  return {(pixel.x + 0.5f - place.x) / place.width * Size().x, (place.yMax() - pixel.y - 0.5f) / place.height * Size().y};
}

}  // namespace platform::Screen
