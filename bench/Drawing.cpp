// A whole frame of each chapter's beginning, picture included: 30 a second on four cores without a graphics card.

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "core/GameLayers.h"
#include "core/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "platform/data/Files.h"
#include "platform/drawing/Graphics.h"
#include "platform/scene/Scene.h"

using namespace Talvo;

namespace {

void FrameOfChapter(benchmark::State& state) {
  std::string saves = std::filesystem::temp_directory_path() / ("bench-" + std::to_string(getpid()));
  Log::SetQuiet(true);
  World::Reset();
  NameGameLayers();
  Files::CreateFolders(saves);
  Files::SetPersistentFolder(saves);
  Scenes::SetDataFolder(DATA_FOLDER);
  Scenes::Load("Boot");
  for (int i = 0; i < 20; ++i) World::Frame(0.02f);
  ChapterManager& chapters = *MainManager::ChapterManager();
  std::vector<std::string> names = chapters.GetGameChapters();
  if (static_cast<std::size_t>(state.range(0)) >= names.size()) {
    state.SkipWithError("no such chapter");
  } else {
    chapters.SelectChapter(names[static_cast<std::size_t>(state.range(0))]);
    chapters.StartLoadingSelectedChapter();
    for (int i = 0; i < 300; ++i) World::Frame(0.02f);
    state.SetLabel(names[static_cast<std::size_t>(state.range(0))]);
  }
  for (auto _ : state) {
    World::Frame(0.02f);
    benchmark::DoNotOptimize(Graphics::Capture());
  }
  World::Reset();
  std::filesystem::remove_all(saves);
}
BENCHMARK(FrameOfChapter)->DenseRange(0, 1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
