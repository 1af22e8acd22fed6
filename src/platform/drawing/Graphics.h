#pragma once
// Draws what the cameras see, into a window or into a picture.

#include <memory>
#include <string>

#include "platform/drawing/Texture.h"

namespace platform::Graphics {

void OpenWindow(const std::string& title);      // of the size that Screen has
void Close();

// The drawing phase of a frame. Without a window it only finds out what is visible.
void Render();

std::shared_ptr<Texture> Capture();             // what the cameras see now; needs no window
void SaveScreenshot(const std::string& path);   // as a PNG; throws when it cannot be written

}  // namespace platform::Graphics
