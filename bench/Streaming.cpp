// The girl is carried through the first level and back while its scenes stream.

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "character/CharacterComponent.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "platform/data/Files.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

using namespace Talvo;

static void WalkThroughTheLevel(benchmark::State& state) {
  World::Reset();
  Log::SetQuiet(true);
  NameGameLayers();
  Scenes::SetDataFolder(DATA_FOLDER);
  const auto saves = std::filesystem::temp_directory_path() / "talvo-bench";
  std::filesystem::remove_all(saves);   // a new game
  Files::SetPersistentFolder(saves.string());
  Scenes::Load("Boot");
  for (int i = 0; i < 100; ++i) World::Frame(0.02f);

  // Of the processor: what else this machine does must not count.
  auto now = [] {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
  };
  double longest = 0;
  float x = 0, step = 0.15f;
  for (auto _ : state) {
    if (x > 136 || x < 0) step = -step;
    x += step;
    MainManager::MainCharacter()->Teleport({x, 8});
    const double before = now();
    World::Frame(0.02f);
    longest = std::max(longest, now() - before);
  }
  state.counters["longest frame, ms"] = longest;
  World::Reset();
  Log::SetQuiet(false);
}
BENCHMARK(WalkThroughTheLevel)->Unit(benchmark::kMicrosecond)->MinTime(5);
