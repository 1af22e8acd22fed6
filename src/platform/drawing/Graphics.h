#pragma once
// Draws what the cameras see, into a window or into a picture.

#include <memory>
#include <string>

#include "platform/drawing/Texture.h"

namespace platform::Graphics {

// Who fills the pictures of the window: the graphics card if there is one that works, else the processor.
enum class Filler { Best, Card, Processor };
void OpenWindow(const std::string& title, Filler filler = Filler::Best);   // of the size that Screen has
void Close();
bool SetsPace();                                // the last frame waited for the display

// The drawing phase of a frame. Without a window it only finds out what is visible.
void Render();

std::shared_ptr<Texture> Capture();             // what the cameras see now; needs no window
void SaveScreenshot(const std::string& path);   // as a PNG; throws when it cannot be written

}  // namespace platform::Graphics
