#include "platform/drawing/Window.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <stdexcept>
#include <string_view>

#include "platform/drawing/GraphicsDevice.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

constexpr double SlowPicture = 0.030, QuickPicture = 0.010;   // seconds; soft edges cost up to three times as much
constexpr int SlowPictures = 20;                              // in a row, until they are given up
constexpr int FirstPictures = 90;                             // while the game still loads: they say nothing
constexpr int MostPatience = 4000;

constexpr auto IdleTime = std::chrono::milliseconds(500);     // between pictures while time stands still unseen
constexpr int PaceRefreshes = 30;                             // after so many it shows whether the display sets the pace

constexpr float FittedSize = 0.9f;                            // of a small desktop that does not tell where its bars are

constexpr const char* NoDisplay = "There is no display (--headless plays without one)";

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

bool DriverIs(std::string_view name) { return name == SDL_GetCurrentVideoDriver(); }

// X with 30 bits of colour: SDL knows no format for it.
bool DisplayIsDeep() {
  SDL_DisplayMode display;
  return SDL_GetDesktopDisplayMode(0, &display) == 0 && display.format == SDL_PIXELFORMAT_UNKNOWN;
}

// Whether SDL can hand a picture to the display as it is.
bool DisplayTakesPixels() { return !DriverIs("wayland") && !DriverIs("KMSDRM") && !DisplayIsDeep(); }

SDL_Window* Open(const std::string& title, Uint32 flags) {
  SDL_Rect room;   // beside the desktop's bars
  if (Screen::g_IsFullScreen) {   // the card has failed there
    flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  } else if (SDL_GetDisplayUsableBounds(0, &room) == 0 && (Screen::Width() >= room.w || Screen::Height() >= room.h)) {
    if (DriverIs("wayland")) {   // SDL gets a maximized window's size wrong there, and the desktop ends the game for it
      const float scale = FittedSize * Min(room.w / Screen::Size().x, room.h / Screen::Size().y);
      Screen::g_Width = RoundToInt(Screen::Width() * scale);
      Screen::g_Height = RoundToInt(Screen::Height() * scale);
    } else {
      flags |= SDL_WINDOW_MAXIMIZED;
    }
  }
  return SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Screen::Width(), Screen::Height(),
                          SDL_WINDOW_RESIZABLE | flags);
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
Surface SurfaceOf(std::vector<std::uint32_t>& pixels, int width, int height) {
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32),
                  SDL_FreeSurface);
  if (!surface) Fail("The picture cannot be shown");
  SDL_SetSurfaceBlendMode(surface.get(), SDL_BLENDMODE_NONE);
  return surface;
}

}  // namespace

void SoftEdges::PictureTook(double seconds) {
  if (++m_Pictures <= FirstPictures) return;
  m_InRow = (m_Wanted ? seconds > SlowPicture : seconds < QuickPicture) ? m_InRow + 1 : 0;
  if (m_InRow < (m_Wanted ? SlowPictures : m_Patience)) return;
  if (!m_Wanted) m_Patience = Min(m_Patience * 2, MostPatience);
  m_Wanted = !m_Wanted;
  m_InRow = 0;
}

// --- opening -------------------------------------------------------------------------------------------------------

Window::Window(const std::string& title, Graphics::Filler filler) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // a finger is not a mouse as well, nor the other way round
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");   // without a card the way through its driver is the longer one
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");        // a failing driver ends the program on the other way
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail(NoDisplay);
  SDL_StopTextInput();   // else an input method takes the letters
  SDL_DisplayMode display;
  if (SDL_GetDesktopDisplayMode(0, &display) == 0) {
    Screen::g_DisplayWidth = display.w;
    Screen::g_DisplayHeight = display.h;
    if (display.refresh_rate > 0) m_RefreshRate = static_cast<float>(display.refresh_rate);
  }
  Screen::g_Modes.clear();
  for (int i = 0; i < SDL_GetNumDisplayModes(0); ++i)
    if (SDL_GetDisplayMode(0, i, &display) == 0) Screen::g_Modes.push_back({display.w, display.h, display.refresh_rate});
  try {
    if (DriverIs("offscreen") && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) throw std::runtime_error(NoDisplay);
    if (filler != Graphics::Filler::Processor) {
      try {
        OpenForCard(title);
        if (filler == Graphics::Filler::Card || !GraphicsCard::IsSoftware()) return;
      } catch (const std::runtime_error&) {
        if (filler == Graphics::Filler::Card) throw;
      }
    }
    OpenForProcessor(title);
  } catch (...) {
    Shut();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw;
  }
}

Window::~Window() {
  Shut();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::OpenWithGL(const std::string& title, int version) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, version);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  if (DisplayIsDeep())   // else 8 bits are written where 10 are read
    for (SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(channel, 10);
  if (!m_Window) m_Window = Open(title, SDL_WINDOW_OPENGL);
  if (m_Window) m_Context = SDL_GL_CreateContext(m_Window);
  if (!m_Context) return false;
  if (DriverIs("wayland")) {   // a new context holds a buffer of this size, and Mesa overruns it if the size changes first
    glClear(GL_COLOR_BUFFER_BIT);
    SDL_GL_SwapWindow(m_Window);
  }
  return true;
}

void Window::OpenForCard(const std::string& title) {
  if (!OpenWithGL(title, 3)) Fail("The graphics card cannot be used");
  m_Card = std::make_unique<GraphicsCard>();
  m_Synchronised = SDL_GL_SetSwapInterval(1) == 0;
}

void Window::OpenForProcessor(const std::string& title) {
  m_Synchronised = false;
  if (DisplayTakesPixels()) {
    Shut();
    m_Window = Open(title, 0);
    if (!m_Window) Fail("No window can be opened");
    return;
  }
  // Elsewhere SDL shows the picture as a texture. It would not say why that fails, so we try a context first.
  // The window must stay: on Wayland SDL crashes over the late events of a closed one. Its other renderers replace it.
  DropContext();
  SDL_SetHintWithPriority(SDL_HINT_FRAMEBUFFER_ACCELERATION, "opengles2", SDL_HINT_OVERRIDE);
  if (!OpenWithGL(title, 2)) Fail("This display needs OpenGL ES, which does not work here");
}

void Window::DropContext() {
  m_Card.reset();
  if (m_Context) SDL_GL_DeleteContext(m_Context);
  m_Context = nullptr;
}

void Window::Shut() {
  DropContext();
  if (m_Window) SDL_DestroyWindow(m_Window);
  m_Window = nullptr;
}

void Window::SetResolution(int width, int height, bool fullScreen) {
  const Uint32 before = SDL_GetWindowFlags(m_Window);
  const bool wasFullScreen = before & SDL_WINDOW_FULLSCREEN;
  if (!wasFullScreen) {
    m_WasMaximized = before & SDL_WINDOW_MAXIMIZED;
    // Else it would keep its size, and on Wayland the desktop ends the game when such a window leaves full screen.
    if (m_WasMaximized && (!fullScreen || DriverIs("wayland"))) SDL_RestoreWindow(m_Window);
  }
  // The display keeps its mode, for many desktops only pretend to change it. The picture is scaled instead.
  SDL_SetWindowFullscreen(m_Window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (fullScreen) {
    if (!wasFullScreen && m_WasMaximized) SDL_GetWindowSize(m_Window, &width, &height);   // it still fills the display
    Screen::g_Width = width;
    Screen::g_Height = height;
  } else if (wasFullScreen) {   // it comes back as it was
    if (m_WasMaximized) SDL_MaximizeWindow(m_Window);
    SDL_GetWindowSize(m_Window, &Screen::g_Width, &Screen::g_Height);
  } else {
    SDL_SetWindowSize(m_Window, width, height);
    SDL_SetWindowPosition(m_Window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);   // it may have grown over the edge
  }
}

// --- drawing -------------------------------------------------------------------------------------------------------

void Window::Draw() {
  m_Drew = false;
  const Uint32 state = SDL_GetWindowFlags(m_Window);
  Time start = std::chrono::steady_clock::now();
  if (state & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) return;
  if (!(state & SDL_WINDOW_INPUT_FOCUS) && Clock::TimeScale() == 0 && start - m_LastDrawn < IdleTime) return;
  m_LastDrawn = start;

  const bool isNew = GraphicsDevice::Get().DrawAll(m_Card.get(), m_SoftEdges.AreWanted(), m_Pixels, &m_Marks);
  if (m_Card && m_Card->HasFailed()) {
    Log::Error("The graphics card has failed; the processor draws from now on");
    const std::string title = SDL_GetWindowTitle(m_Window);
    OpenForProcessor(title);
    return;
  }
  if (!m_Card && isNew) m_SoftEdges.PictureTook(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());

  // Each picture stays for the same number of refreshes.
  const float perPicture = m_RefreshRate / static_cast<float>(Screen::g_TargetFrameRate);
  const int refreshes = m_Synchronised ? Max(1, RoundToInt(perPicture)) : 1;
  for (int i = 0; i < refreshes; ++i) Present();
  m_Drew = true;
  CheckPace(std::chrono::steady_clock::now(), refreshes);
}

void Window::Present() {
  if (m_Card) {
    int width, height;
    SDL_GL_GetDrawableSize(m_Window, &width, &height);
    m_Card->Show(width, height);
    SDL_GL_SwapWindow(m_Window);
    return;
  }
  SDL_Surface* screen = SDL_GetWindowSurface(m_Window);   // anew after each change of its size
  if (!screen) Fail("The picture cannot be shown");
  const auto [x, y, width, height] = Screen::PlaceIn(screen->w, screen->h);
  SDL_Rect place{x, y, width, height};
  if (place.w < screen->w || place.h < screen->h)
    SDL_FillRect(screen, nullptr, SDL_MapRGB(screen->format, 0, 0, 0));
  Surface picture = SurfaceOf(m_Pixels, Screen::Width(), Screen::Height());
  if (place.w != picture->w || place.h != picture->h) {
    m_Scaled.resize(static_cast<std::size_t>(place.w * place.h));
    Surface scaled = SurfaceOf(m_Scaled, place.w, place.h);
    SDL_SoftStretchLinear(picture.get(), nullptr, scaled.get(), nullptr);
    picture = std::move(scaled);
  }
  SDL_BlitSurface(picture.get(), nullptr, screen, &place);
  SDL_UpdateWindowSurface(m_Window);
}

// Some drivers promise to wait for the display and do not.
void Window::CheckPace(Time now, int refreshes) {
  if (!m_Synchronised) return;
  if (m_PaceRefreshes == 0) m_PaceStart = now;
  m_PaceRefreshes += refreshes;
  if (m_PaceRefreshes < PaceRefreshes) return;
  const double expected = (m_PaceRefreshes - refreshes) / static_cast<double>(m_RefreshRate);
  m_Synchronised = std::chrono::duration<double>(now - m_PaceStart).count() > expected * 0.7;
  m_PaceRefreshes = 0;
}

}  // namespace platform
