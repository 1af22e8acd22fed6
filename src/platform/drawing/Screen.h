#pragma once
// The picture that the player sees, in pixels.

namespace platform::Screen {

inline int g_Width = 1280, g_Height = 720;                 // set by whoever opens or resizes the picture
inline int g_DisplayWidth = 1280, g_DisplayHeight = 720;   // the whole display; the window may be smaller
inline int g_TargetFrameRate = 60;                         // the most frames a second that a window shows

inline bool g_ShowsCursor = true;                          // of the mouse, over the window

inline int Width() { return g_Width; }
inline int Height() { return g_Height; }

}  // namespace platform::Screen
