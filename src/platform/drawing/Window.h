#pragma once
// The window, and how often and how finely the game is drawn in it.

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "platform/drawing/Graphics.h"
#include "platform/drawing/GraphicsCard.h"
#include "platform/drawing/Rasterizer.h"

struct SDL_Window;

namespace platform {

// Whether the processor has the time for soft edges. It is asked again after a while of quick pictures, each time later.
class SoftEdges {
 public:
  bool AreWanted() const { return m_Wanted; }
  void PictureTook(double seconds);

 private:
  bool m_Wanted = true;
  int m_Pictures = 0, m_InRow = 0;      // in all; that speak for a change
  int m_Patience = 60;
};

class Window {
 public:
  Window(const std::string& title, Graphics::Filler filler);   // throws when there is no display
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void Draw();                          // unless nobody would see anything new
  // The picture takes on the window's size with its events. In full screen it keeps the one that was chosen here.
  void SetResolution(int width, int height, bool fullScreen);
  bool SetsPace() const { return m_Drew && m_Synchronised; }

 private:
  using Time = std::chrono::steady_clock::time_point;
  bool OpenWithGL(const std::string& title, int version);   // of OpenGL ES; if not, SDL's error says why
  void OpenForCard(const std::string& title);
  void OpenForProcessor(const std::string& title);          // in place of what is open
  void DropContext();
  void Shut();
  void Present();
  void CheckPace(Time now, int refreshes);

  SDL_Window* m_Window = nullptr;
  void* m_Context = nullptr;            // of OpenGL ES
  std::unique_ptr<GraphicsCard> m_Card;

  std::vector<std::uint32_t> m_Pixels;  // without a card: the finished picture
  BandMarks m_Marks;                    // of it
  std::vector<std::uint32_t> m_Scaled;  // the same as large as the window shows it, when that differs
  SoftEdges m_SoftEdges;

  float m_RefreshRate = 60;
  bool m_WasMaximized = false;          // before it went full screen
  bool m_Drew = false, m_Synchronised = true;
  Time m_LastDrawn, m_PaceStart;
  int m_PaceRefreshes = 0;
};

}  // namespace platform
