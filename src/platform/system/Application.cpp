#include "platform/system/Application.h"

#include <SDL.h>

#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <optional>
#include <thread>

#include "platform/World.h"
#include "platform/data/Files.h"
#include "platform/drawing/Graphics.h"
#include "platform/drawing/Screen.h"
#include "platform/input/GamePads.h"
#include "platform/input/KeyboardFingers.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"
#include "platform/scene/Scene.h"
#include "platform/sound/SoundEngine.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"
#include "platform/system/Memory.h"

namespace platform {
namespace {

bool s_Quits = false;

// --- options ---------------------------------------------------------------------------------------------------

class UsageError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct Options {
  bool help = false, headless = false;
  std::optional<Beginning> beginning;
  int frames = 0;
  int framesPerSecond = 30;
  int width = 1280, height = 720;
  int seed = 1;
  int screenshotEvery = 0;
  Graphics::Filler filler = Graphics::Filler::Best;
  std::string touches, screenshot, sound, trace, data, save, scene, chapter;
};

int ToNumber(const std::string& option, std::string_view text, int least, int most) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || number < least || number > most)
    throw UsageError(option + " needs a whole number from " + std::to_string(least) + " to " + std::to_string(most) +
                     ", not \"" + std::string(text) + "\"");
  return number;
}

struct OptionRow {
  const char* name;
  const char* argument;   // "" for a switch
  const char* help;
  void (*set)(Options& options, const std::string& name, const std::string& value);
};

constexpr OptionRow OptionTable[] = {
    {"--help", "", "show this list", [](Options& o, auto&, auto&) { o.help = true; }},
    {"--headless", "", "run without a window, in fixed steps", [](Options& o, auto&, auto&) { o.headless = true; }},
    {"--frames", "N", "end after N frames",
     [](Options& o, auto& n, auto& v) { o.frames = ToNumber(n, v, 1, 100000000); }},
    {"--fps", "N", "frames a second of a headless run (30)",
     [](Options& o, auto& n, auto& v) { o.framesPerSecond = ToNumber(n, v, 1, 1000); }},
    {"--size", "WxH", "size of the picture in pixels (1280x720)",
     [](Options& o, auto& n, auto& v) {
       std::size_t x = v.find('x');
       if (x == std::string::npos) throw UsageError(n + " needs a size such as 1280x720, not \"" + v + "\"");
       o.width = ToNumber(n, std::string_view(v).substr(0, x), 16, 8192);
       o.height = ToNumber(n, std::string_view(v).substr(x + 1), 16, 8192);
     }},
    {"--draw-by", "WHO", "card or processor; without it the card if there is one",
     [](Options& o, auto& n, auto& v) {
       if (v != "card" && v != "processor") throw UsageError(n + " needs card or processor, not \"" + v + "\"");
       o.filler = v == "card" ? Graphics::Filler::Card : Graphics::Filler::Processor;
     }},
    {"--touches", "FILE", "play recorded touches", [](Options& o, auto&, auto& v) { o.touches = v; }},
    {"--screenshot", "FILE.png", "save the last frame", [](Options& o, auto&, auto& v) { o.screenshot = v; }},
    {"--screenshot-every", "N", "save every Nth frame too, with its number in the file name",
     [](Options& o, auto& n, auto& v) { o.screenshotEvery = ToNumber(n, v, 1, 100000000); }},
    {"--sound", "FILE.wav", "save what is heard in a headless run", [](Options& o, auto&, auto& v) { o.sound = v; }},
    {"--trace", "FILE", "write one JSON object a line about each frame", [](Options& o, auto&, auto& v) { o.trace = v; }},
    {"--scene", "NAME", "begin in another scene", [](Options& o, auto&, auto& v) { o.scene = v; }},
    {"--chapter", "NAME", "begin a new game at another chapter", [](Options& o, auto&, auto& v) { o.chapter = v; }},
    {"--menu", "", "begin with the menu, whatever else is asked for", [](Options& o, auto&, auto&) { o.beginning = Beginning::Menu; }},
    {"--start", "", "begin as players do, whatever else is asked for",
     [](Options& o, auto&, auto&) { o.beginning = Beginning::Start; }},
    {"--seed", "N", "seed of the random numbers (1)",
     [](Options& o, auto& n, auto& v) { o.seed = ToNumber(n, v, 0, 2147483647); }},
    {"--data", "DIR", "folder of the level data", [](Options& o, auto&, auto& v) { o.data = v; }},
    {"--save-dir", "DIR", "folder of the player's files; a headless run without it keeps nothing",
     [](Options& o, auto&, auto& v) { o.save = v; }},
};

Options ReadOptions(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; ++i) {
    std::string name = argv[i];
    const OptionRow* row = nullptr;
    for (const OptionRow& r : OptionTable)
      if (name == r.name) row = &r;
    if (!row) throw UsageError("there is no option \"" + name + "\"");
    std::string value;
    if (*row->argument) {
      if (++i == argc) throw UsageError(name + " needs " + row->argument);
      value = argv[i];
    }
    row->set(options, name, value);
  }
  if (options.headless && !options.help && !options.frames) throw UsageError("--headless needs --frames N");
  if (!options.sound.empty() && !options.headless) throw UsageError("--sound needs --headless");
  if (options.screenshotEvery && options.screenshot.empty()) throw UsageError("--screenshot-every needs --screenshot FILE.png");
  return options;
}

void PrintHelp(const Program& program) {
  std::printf("%s [options]\n", program.name.c_str());
  for (const OptionRow& r : OptionTable)
    std::printf("  %-30s %s\n", (std::string(r.name) + " " + r.argument).c_str(), r.help);
}

// --- folders ---------------------------------------------------------------------------------------------------

// Beside the program or in a folder above it, as in a checkout.
std::string FindDataFolder() {
  std::error_code ignored;
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
  for (;;) {
    if (std::filesystem::is_directory(folder / "data" / "scenes", ignored)) return (folder / "data").string();
    if (!folder.has_relative_path()) return "data";
    folder = folder.parent_path();
  }
}

std::string UserFolder(const std::string& name) {
  if (const char* shared = std::getenv("XDG_DATA_HOME"); shared && *shared) return std::string(shared) + "/" + name;
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/" + name;
}

// A headless run must not depend on what was played before, nor change it.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string pattern = (std::filesystem::temp_directory_path() / "saves-XXXXXX").string();
    if (!mkdtemp(pattern.data())) throw std::runtime_error("No temporary folder can be made at " + pattern);
    path = pattern;
  }
  ~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
  }
  std::string path;
};

// --- the window's events ---------------------------------------------------------------------------------------

Key ToKey(SDL_Keycode code) {
  if (code >= SDLK_KP_1 && code <= SDLK_KP_9)
    return static_cast<Key>(static_cast<int>(Key::Keypad1) + static_cast<int>(code - SDLK_KP_1));
  switch (code) {
    case SDLK_KP_ENTER: return Key::KeypadEnter;
    case SDLK_KP_0: return Key::Keypad0;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_UP: return Key::UpArrow;
    case SDLK_DOWN: return Key::DownArrow;
    case SDLK_LEFT: return Key::LeftArrow;
    case SDLK_RIGHT: return Key::RightArrow;
    case SDLK_LSHIFT: return Key::LeftShift;
    case SDLK_RSHIFT: return Key::RightShift;
    case SDLK_LCTRL: return Key::LeftControl;
    case SDLK_RCTRL: return Key::RightControl;
    default: return code > 0 && code < 128 ? static_cast<Key>(code) : Key::None;
  }
}

class WindowInput {
 public:
  WindowInput() { Input::g_HasTouchScreen = SDL_GetNumTouchDevices() > 0; }
  bool Read() {   // false when the player wants to leave
    SDL_Event e;
    while (SDL_PollEvent(&e)) {
      switch (e.type) {
        case SDL_QUIT: return false;
        case SDL_APP_LOWMEMORY: Memory::RaiseLow(); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
          if (!e.key.repeat) SetKey(ToKey(e.key.keysym.sym), e.type == SDL_KEYDOWN);
          break;
        case SDL_MOUSEBUTTONDOWN:
          if (e.button.button == SDL_BUTTON_LEFT) Input::TouchDown(MouseFinger, FromWindow(e.button.x, e.button.y));
          break;
        case SDL_MOUSEMOTION:
          if (e.motion.state & SDL_BUTTON_LMASK) Input::TouchMove(MouseFinger, FromWindow(e.motion.x, e.motion.y));
          break;
        case SDL_MOUSEBUTTONUP:
          if (e.button.button == SDL_BUTTON_LEFT) Input::TouchUp(MouseFinger, FromWindow(e.button.x, e.button.y));
          break;
        case SDL_FINGERDOWN:
          Input::g_HasTouchScreen = true;
          Input::TouchDown(Slot(e.tfinger.fingerId), FromPad(e.tfinger));
          break;
        case SDL_FINGERMOTION: Input::TouchMove(Slot(e.tfinger.fingerId), FromPad(e.tfinger)); break;
        case SDL_FINGERUP:
          Input::TouchUp(Slot(e.tfinger.fingerId), FromPad(e.tfinger));
          m_Fingers[static_cast<std::size_t>(Slot(e.tfinger.fingerId))].reset();
          break;
        case SDL_WINDOWEVENT: WindowChanged(e.window); break;
        default: m_Pads.Read(e); break;
      }
    }
    return true;
  }

 private:
  static constexpr int MouseFinger = 99;

  void SetKey(Key key, bool down) {
    Input::SetKey(key, down);
    m_Keyboard.SetKey(key, down);
  }

  void WindowChanged(const SDL_WindowEvent& e) {
    switch (e.event) {
      case SDL_WINDOWEVENT_SIZE_CHANGED:
        Screen::g_Width = Max(e.data1, 16);
        Screen::g_Height = Max(e.data2, 16);
        break;
      case SDL_WINDOWEVENT_FOCUS_GAINED: World::SetFocus(true); break;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        m_Keyboard.Release();
        Input::CancelTouches();
        World::SetFocus(false);
        break;
      default: break;
    }
  }

  static Vector2 FromWindow(int x, int y) {
    return {static_cast<float>(x), static_cast<float>(Screen::Height() - 1 - y)};
  }
  static Vector2 FromPad(const SDL_TouchFingerEvent& e) { return {e.x * Screen::Width(), (1 - e.y) * Screen::Height()}; }

  // Small numbers for the system's finger ids.
  int Slot(SDL_FingerID id) {
    std::size_t free = m_Fingers.size();
    for (std::size_t i = 0; i < m_Fingers.size(); ++i) {
      if (m_Fingers[i] == id) return static_cast<int>(i);
      if (!m_Fingers[i] && free == m_Fingers.size()) free = i;
    }
    if (free == m_Fingers.size()) m_Fingers.emplace_back();
    m_Fingers[free] = id;
    return static_cast<int>(free);
  }

  KeyboardFingers m_Keyboard;
  GamePads m_Pads{[this](Key key, bool down) { SetKey(key, down); }, [this](Vector2 way) { m_Keyboard.SetStick(way); }};
  std::vector<std::optional<SDL_FingerID>> m_Fingers;
};

// --- the run ---------------------------------------------------------------------------------------------------

void WriteTrace(std::ofstream& out, const Program& program, int frame) {
  Json line = Json::Object();
  line.Set("frame", frame);
  if (program.trace) program.trace(line);
  Json& scenes = line.Set("scenes", Json::Array());
  for (int i = 0; i < Scenes::Count(); ++i)
    if (Scenes::At(i).IsLoaded()) scenes.Add(Scenes::At(i).Name());
  out << line.Dump() << '\n';
}

std::string Numbered(const std::string& path, int frame) {
  char number[16];
  std::snprintf(number, sizeof number, "_%05d", frame);
  std::filesystem::path p(path);
  return (p.parent_path() / (p.stem().string() + number + p.extension().string())).string();
}

void Play(const Program& program, const Options& options, std::optional<TemporaryFolder>& temporary) {
  std::string data = options.data.empty() ? FindDataFolder() : options.data;
  if (!std::filesystem::is_directory(data)) throw DataError("There is no data folder \"" + data + "\"");
  Scenes::SetDataFolder(data);

  if (options.headless && options.save.empty()) temporary.emplace();
  std::string save = temporary ? temporary->path : options.save.empty() ? UserFolder(program.name) : options.save;
  if (!Files::CreateFolders(save)) throw std::runtime_error("The folder \"" + save + "\" cannot be made");
  Files::SetPersistentFolder(save);

  Clock::g_IsRealTime = !options.headless;
  Screen::g_Width = options.width;
  Screen::g_Height = options.height;
  Random::Shared().Seed(static_cast<std::uint64_t>(options.seed));
  TouchScript touches;
  if (!options.touches.empty()) touches = TouchScript::Load(options.touches);
  std::ofstream trace;
  if (!options.trace.empty()) {
    trace.open(options.trace);
    if (!trace) throw std::runtime_error("The trace \"" + options.trace + "\" cannot be written");
  }

  std::optional<WindowInput> window;
  if (!options.headless) {
    Graphics::OpenWindow(program.title, options.filler);
    window.emplace();
  }
  using enum SoundEngine::Output;
  SoundEngine::Open(!options.headless ? Speakers : options.sound.empty() ? None : Rendered);
  std::vector<float> heard;
  if (program.beginAt && !options.chapter.empty()) program.beginAt(options.chapter);
  Scenes::Load(options.scene.empty() ? program.firstScene : options.scene, Scenes::Mode::Additive, true);
  const bool atOnce = !options.chapter.empty() || !options.scene.empty() || !options.touches.empty();
  if (program.begin) program.begin(options.beginning.value_or(atOnce ? Beginning::Game : Beginning::Start));

  using SystemClock = std::chrono::steady_clock;
  auto before = SystemClock::now();
  float seconds = 1.0f / static_cast<float>(options.framesPerSecond);
  s_Quits = false;
  for (int frame = 0; !s_Quits && (!options.frames || frame < options.frames); ++frame) {
    if (window) {
      if (!window->Read()) break;
      SDL_ShowCursor(Screen::g_ShowsCursor ? SDL_ENABLE : SDL_DISABLE);
      if (!Graphics::SetsPace())
        std::this_thread::sleep_until(before + std::chrono::microseconds(1000000 / Screen::g_TargetFrameRate));
      auto now = SystemClock::now();
      seconds = std::chrono::duration<float>(now - before).count();
      before = now;
    }
    touches.Play(static_cast<std::uint64_t>(frame));
    World::Frame(seconds);
    if (trace.is_open()) WriteTrace(trace, program, frame);
    if (!options.sound.empty()) {
      const std::vector<float> samples = SoundEngine::Render(seconds);
      heard.insert(heard.end(), samples.begin(), samples.end());
    }
    if (options.screenshotEvery && frame % options.screenshotEvery == 0)
      Graphics::SaveScreenshot(Numbered(options.screenshot, frame));
  }
  if (!options.screenshot.empty()) Graphics::SaveScreenshot(options.screenshot);
  if (!options.sound.empty() && !SoundEngine::Save(options.sound, heard))
    throw std::runtime_error("The sound \"" + options.sound + "\" cannot be written");
  if (trace.is_open() && !trace.flush()) throw std::runtime_error("The trace \"" + options.trace + "\" cannot be written");
}

}  // namespace

void Quit() { s_Quits = true; }

int RunProgram(const Program& program, int argc, char** argv) {
  int result = 0;
  std::optional<TemporaryFolder> temporary;   // outlives the world, which still saves as it ends
  try {
    Options options = ReadOptions(argc, argv);
    if (options.help) {
      PrintHelp(program);
      return 0;
    }
    Play(program, options, temporary);
  } catch (const UsageError& e) {
    std::fprintf(stderr, "%s: %s (--help shows all options)\n", program.name.c_str(), e.what());
    return 2;
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s: %s\n", program.name.c_str(), e.what());
    result = 1;
  }
  World::Reset();
  SoundEngine::Close();
  Graphics::Close();
  return result;
}

}  // namespace platform
