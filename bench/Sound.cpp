// A second of 64 sounds at once may cost the mixer 30 ms (3 % of a core), and a frame of the game's thread no memory.

#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "platform/World.h"
#include "platform/data/Hash.h"
#include "platform/scene/Scene.h"
#include "platform/sound/SoundEngine.h"

using namespace platform;

namespace {

void Begin() {
  World::Reset();
  Scenes::SetDataFolder(DATA_FOLDER);
  SoundEngine::Open(SoundEngine::Output::Rendered);
  SoundEngine::Render(0.1f);
  for (int i = 0; i < 64; ++i) SoundEngine::Post(SoundHash("Play_F_Nav_Cloth_Roll_On_Wind"), World::Create("Girl"));
}

void SecondOf64Sounds(benchmark::State& state) {
  Begin();
  for (auto _ : state) benchmark::DoNotOptimize(SoundEngine::Render(1));
  SoundEngine::Close();
  World::Reset();
}
BENCHMARK(SecondOf64Sounds)->Unit(benchmark::kMillisecond);

void FrameOf64Sounds(benchmark::State& state) {
  Begin();
  for (int i = 0; i < 30; ++i) SoundEngine::Update(1 / 30.0f);
  const std::size_t before = g_Allocations;
  for (auto _ : state) SoundEngine::Update(1 / 30.0f);
  state.counters["allocations"] = benchmark::Counter(static_cast<double>(g_Allocations - before), benchmark::Counter::kAvgIterations);
  SoundEngine::Close();
  World::Reset();
}
BENCHMARK(FrameOf64Sounds)->Unit(benchmark::kMicrosecond);

}  // namespace
