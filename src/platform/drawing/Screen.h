#pragma once
// The picture that the player sees, in pixels.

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
struct Place {
  int x, y, width, height;                                 // in the window's pixels, from its top left
  bool operator==(const Place&) const = default;
};
inline Place PlaceIn(int windowWidth, int windowHeight) {
  const float scale = Min(windowWidth / Size().x, windowHeight / Size().y);
  const auto fit = [](float size, int room) { return size > 0.99f * room ? room : RoundToInt(size); };   // no hairlines
  const int width = fit(Size().x * scale, windowWidth), height = fit(Size().y * scale, windowHeight);
  return {(windowWidth - width) / 2, (windowHeight - height) / 2, width, height};
}
// Where the middle of a window's pixel lies in the picture, or beside it.
inline Vector2 FromWindow(Vector2 pixel, int windowWidth, int windowHeight) {
  const Place place = PlaceIn(windowWidth, windowHeight);
  const Vector2 inside = pixel + Vector2(0.5f - place.x, 0.5f - place.y);
  return {inside.x / place.width * Width(), (1 - inside.y / place.height) * Height()};
}

}  // namespace platform::Screen
