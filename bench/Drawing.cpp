// What may be seen at once, and what it costs.

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "Allocations.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "platform/data/Files.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Graphics.h"
#include "platform/drawing/GraphicsDevice.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/Window.h"
#include "platform/scene/Scene.h"
#include "presentation/lights/PaperLights.h"

using namespace Talvo;

namespace {

// What each chapter's beginning costs the main thread at 1920 x 1080: with a card it notes the triangles down and hands
// them over, under 2 ms; without one it fills them together with the other cores. Here the card may be Mesa's software,
// whose own work GALLIUM_NOOP=1 leaves out.
void PictureOfChapter(benchmark::State& state) {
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
    state.SetLabel(names[static_cast<std::size_t>(state.range(0))] + (state.range(1) ? ", card" : ", processor"));
  }
  Screen::g_Width = 1920, Screen::g_Height = 1080;
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window window("", Graphics::Filler::Card);
  GraphicsCard card;
  std::vector<std::uint32_t> pixels;
  auto draw = [&] { GraphicsDevice::Get().DrawAll(state.range(1) ? &card : nullptr, true, pixels); };
  draw();   // the first picture prepares the textures
  const std::size_t before = g_Allocations;
  for (auto _ : state) draw();
  state.counters["allocations/frame"] =
      static_cast<double>(g_Allocations - before) / static_cast<double>(state.iterations());
  World::Reset();
  std::filesystem::remove_all(saves);
  Screen::g_Width = 1280, Screen::g_Height = 720;
}
BENCHMARK(PictureOfChapter)->ArgsProduct({benchmark::CreateDenseRange(0, 5, 1), {0, 1}})->Unit(benchmark::kMillisecond);

// 2,000 particles and 50 lights: half a millisecond, and no memory.
void ParticlesAndLights(benchmark::State& state) {
  World::Reset();
  Log::SetQuiet(true);
  Scenes::SetDataFolder(DATA_FOLDER);
  World::Instantiate(World::LoadTemplate("templates/MainCamera.json"));
  World::Create("Main").AddComponent<MainManager>();
  for (int i = 0; i < 20; ++i) {
    auto& system = World::Create("Leaves").AddComponent<ParticleSystem>();
    system.lifetime = {1e6f, 1e6f};
    system.sprite = Sprite::Load("art/nature.json#leaf");
    system.spin = system.tumble = {-70, 70};
    system.Emit(100);
  }
  for (int i = 0; i < 50; ++i) {
    SceneObject& lantern = World::Create("Lantern");
    lantern.SetPosition(Vector2(static_cast<float>(i), 0));
    lantern.AddComponent<SmallPaperLight>().TurnLight(true);
  }
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(ParticlesAndLights)->Unit(benchmark::kMicrosecond);

// 20 bodies of 12 bones that bend in every frame: under a millisecond. The picture is too small to count.
void Strips(benchmark::State& state) {
  World::Reset();
  Screen::g_Width = Screen::g_Height = 16;
  SceneObject& view = World::Create("View");
  view.AddComponent<Camera>().orthographic = true;
  view.SetPosition({0, 0, -10});
  std::vector<SceneObject*> bones;
  for (int i = 0; i < 20; ++i) {
    auto& body = World::Create("Eel").AddComponent<StripRenderer>();
    for (int k = 0; k < 12; ++k) {
      bones.push_back(&World::Create("Bone", &body.Object()));
      body.bones.push_back(bones.back());
    }
  }
  float time = 0;
  for (auto _ : state) {
    time += 0.02f;
    for (std::size_t i = 0; i < bones.size(); ++i)
      bones[i]->SetLocalPosition({static_cast<float>(i % 12) * 0.3f, std::sin(time + static_cast<float>(i))});
    benchmark::DoNotOptimize(Graphics::Capture());
  }
  World::Reset();
  Screen::g_Width = 1280, Screen::g_Height = 720;
}
BENCHMARK(Strips)->Unit(benchmark::kMicrosecond);

}  // namespace
