/*
 * Takes a program from its arguments to its exit code. RunProgram reads the options and hands them
 * to Play, which settles the folders, locks the save folder, opens window and sound, loads the
 * first scene and then turns frames until Quit, the window's input or the frame limit ends the
 * loop. Two flags connect the parts: one asks the loop to stop, the other tells RunProgram whether
 * an exception came out of a frame. The save folder's lock and a temporary folder belong to
 * RunProgram, because the world is reset only after Play has returned.
 */
#include "platform/system/Application.h"

#include <SDL.h>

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
#include "platform/input/TouchScript.h"
#include "platform/input/WindowInput.h"
#include "platform/math/Random.h"
#include "platform/scene/Scene.h"
#include "platform/sound/SoundEngine.h"
#include "platform/system/Clock.h"
#include "platform/system/Failure.h"
#include "platform/system/Log.h"
#include "platform/system/Memory.h"
#include "platform/system/Options.h"

namespace platform {
namespace {

// Looked at only at the head of the loop, so the frame that calls Quit still gets its trace line,
// sound and screenshot.
bool s_Quits = false;
bool s_IsPlaying = false;   // what ends the program now is a fault of the game

// --- folders ---------------------------------------------------------------------------------------------------

// Beside the program or in a folder above it, as in a checkout.
std::string FindDataFolder() {
  std::error_code ignored;
  // A failed read gives an empty path. The search then looks in the working directory only and
  // ends with "data".
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
  for (;;) {
    if (std::filesystem::is_directory(folder / "data" / "scenes", ignored)) return (folder / "data").string();
    // The root has no relative part, which ends the climb. From /opt/game/bin/program the folders
    // tried are /opt/game/bin, /opt/game and /opt.
    if (!folder.has_relative_path()) return "data";
    folder = folder.parent_path();
  }
}

std::string UserFolder(const std::string& name) {
  // A variable that is set but empty counts as missing.
  if (const char* shared = std::getenv("XDG_DATA_HOME"); shared && *shared) return std::string(shared) + "/" + name;
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/" + name;
}

// A headless run must not depend on what was played before, nor change it.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string pattern = (std::filesystem::temp_directory_path() / "saves-XXXXXX").string();
    // mkdtemp writes the name it chose over the six X, so it needs a buffer that it may change.
    if (!mkdtemp(pattern.data())) throw std::runtime_error("No temporary folder can be made at " + pattern);
    path = pattern;
  }
  ~TemporaryFolder() {
    std::error_code ignored;
    // The overload with an error code is used because an exception must not leave a destructor.
    std::filesystem::remove_all(path, ignored);
  }
  std::string path;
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

// Puts the frame number before the extension, with at least five digits: "shots/a.png" at frame 7
// becomes "shots/a_00007.png".
std::string Numbered(const std::string& path, int frame) {
  char number[16];
  std::snprintf(number, sizeof number, "_%05d", frame);
  std::filesystem::path p(path);
  return (p.parent_path() / (p.stem().string() + number + p.extension().string())).string();
}

void Play(const Program& program, const Options& options, std::optional<TemporaryFolder>& temporary, std::optional<Files::FolderLock>& lock) {
  Log::ShowInfo(options.log);
  std::string data = options.data.empty() ? FindDataFolder() : options.data;
  if (!std::filesystem::is_directory(data)) throw DataError("There is no data folder \"" + data + "\"");
  Scenes::SetDataFolder(data);

  // The player's own game is neither read nor changed by one that begins elsewhere.
  if ((options.headless || !options.chapter.empty()) && options.save.empty()) temporary.emplace();
  // A temporary folder exists only when no save folder was given, so putting it first never hides
  // the player's choice.
  std::string save = temporary ? temporary->path : options.save.empty() ? UserFolder(program.name) : options.save;
  if (!Files::CreateFolders(save)) throw std::runtime_error("The folder \"" + save + "\" cannot be made");
  // The lock is kept in the caller's optional, so it holds through the whole run and the reset of
  // the world after it.
  if (lock.emplace(save).IsOfOther()) {   // each would overwrite what the other one saves
    if (!options.headless) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, program.title.c_str(), program.runsAlready.c_str(), nullptr);
    throw std::runtime_error(program.runsAlready);
  }
  Files::SetPersistentFolder(save);

  Clock::g_IsRealTime = !options.headless;
  Screen::g_Width = options.width;
  Screen::g_Height = options.height;
  Random::Shared().Seed(static_cast<std::uint64_t>(options.seed));
  TouchScript touches;
  // The script is read and the trace opened before the window, so a wrong path ends the run before
  // anything is shown.
  if (!options.touches.empty()) touches = TouchScript::Load(options.touches);
  std::ofstream trace;
  if (!options.trace.empty()) {
    trace.open(options.trace);
    if (!trace) throw std::runtime_error("The trace \"" + options.trace + "\" cannot be written");
  }

  // Local to Play, so it ends before RunProgram closes the graphics, also when a frame throws.
  std::optional<WindowInput> window;
  if (!options.headless) {
    Graphics::OpenWindow(program.title, options.filler);
    window.emplace();
  }
  using enum SoundEngine::Output;
  // A windowed run plays through the speakers. A headless one renders when a sound file was asked
  // for, or else has no sound.
  SoundEngine::Open(!options.headless ? Speakers : options.sound.empty() ? None : Rendered);
  std::vector<float> heard;
  if (program.beginAt && !options.chapter.empty()) program.beginAt(options.chapter);
  Scenes::Load(options.scene.empty() ? program.firstScene : options.scene, Scenes::Mode::Additive, true);
  // Whoever names a chapter, a scene or a touch script wants to be in the game at once; an
  // explicit beginning still wins over that.
  const bool atOnce = !options.chapter.empty() || !options.scene.empty() || !options.touches.empty();
  if (program.begin) program.begin(options.beginning.value_or(atOnce ? Beginning::Game : Beginning::Start));

  using SystemClock = std::chrono::steady_clock;
  auto before = SystemClock::now();
  // Headless frames all last this long, 0.02 seconds at 50 frames per second, however long they
  // take to compute. With a window the measured time replaces it.
  float seconds = 1.0f / static_cast<float>(options.framesPerSecond);
  s_Quits = false;
  s_IsPlaying = true;
  // A limit of 0 means no limit; a limit of 3 runs the frames 0, 1 and 2.
  for (int frame = 0; !s_Quits && (!options.frames || frame < options.frames); ++frame) {
    if (window) {
      if (!window->Read()) break;
      SDL_ShowCursor(Screen::g_ShowsCursor ? SDL_ENABLE : SDL_DISABLE);
      // The wait counts from the start of the previous frame, so it covers only what that frame
      // left over: at a target of 60, the rest of 16666 microseconds. The time is measured after
      // it and thus includes the wait.
      if (!Graphics::SetsPace())
        std::this_thread::sleep_until(before + std::chrono::microseconds(1000000 / Screen::g_TargetFrameRate));
      auto now = SystemClock::now();
      seconds = std::chrono::duration<float>(now - before).count();
      before = now;
    }
    // Touches go by frame number and not by time, and come before the world's frame so that this
    // frame can see them.
    touches.Play(static_cast<std::uint64_t>(frame));
    World::Frame(seconds);
    if (trace.is_open()) WriteTrace(trace, program, frame);
    if (!options.sound.empty()) {
      // Asks for just as much sound as the frame lasted, so that the joined pieces keep step with
      // the frames.
      const std::vector<float> samples = SoundEngine::Render(seconds);
      heard.insert(heard.end(), samples.begin(), samples.end());
    }
    // With 10 this saves the frames 0, 10, 20 and so on; 0 turns it off and also keeps the
    // remainder from dividing by zero.
    if (options.screenshotEvery && frame % options.screenshotEvery == 0)
      Graphics::SaveScreenshot(Numbered(options.screenshot, frame));
  }
  // From here on a failure, such as a file that cannot be written, is no longer reported as a
  // fault of the game.
  s_IsPlaying = false;
  if (!options.screenshot.empty()) Graphics::SaveScreenshot(options.screenshot);
  if (!options.sound.empty() && !SoundEngine::Save(options.sound, heard))
    throw std::runtime_error("The sound \"" + options.sound + "\" cannot be written");
  // Lines may still wait in the stream's buffer. Flushing here brings out a write error that the
  // destructor would swallow.
  if (trace.is_open() && !trace.flush()) throw std::runtime_error("The trace \"" + options.trace + "\" cannot be written");
}

}  // namespace

void Quit() { s_Quits = true; }

int RunProgram(const Program& program, int argc, char** argv) {
  int result = 0;
  std::optional<TemporaryFolder> temporary;   // both outlive the world, which still saves as it ends
  std::optional<Files::FolderLock> lock;
  try {
    Options options = ReadOptions(argc, argv);
    if (options.help) {
      PrintHelp(program.name);
      return 0;
    }
    Play(program, options, temporary, lock);
  } catch (const UsageError& e) {
    std::fprintf(stderr, "%s: %s (--help shows all options)\n", program.name.c_str(), e.what());
    return 2;
  } catch (const std::exception& e) {
    // The exchange reads the flag and clears it. An exception from the frame loop goes to the log
    // and its listeners; one from the setup, such as a missing data folder, is only printed.
    if (std::exchange(s_IsPlaying, false)) Log::Error(Unhandled(e, "a frame"));   // crash reports follow the log
    else std::fprintf(stderr, "%s: %s\n", program.name.c_str(), e.what());
    result = 1;
  }
  // The world ends first, while sound and graphics are still open. On return the lock is released
  // before the temporary folder is deleted, as locals end in reverse order.
  World::Reset();
  SoundEngine::Close();
  Graphics::Close();
  return result;
}

}  // namespace platform
