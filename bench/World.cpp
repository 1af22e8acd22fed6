// Build with: cmake --preset release && cmake --build --preset release --target bench && build/release/bench

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "Allocations.h"
#include "platform/World.h"
#include "platform/physics/Collider.h"
#include "platform/physics/RigidBody.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

using namespace platform;

namespace {

// Does next to nothing, so that a frame full of these shows what it costs to call a component at
// all.
class Spinner : public Component {
  COMPONENT(Spinner, Component);

 public:
  void OnUpdate() override { m_Angle += 0.5f; }

 private:
  float m_Angle = 0;
};
FIELDS(Spinner);

// Circles about (m_Home, 0) with a radius of 1. At 0.03 a frame, one turn takes about 209 frames.
class Drifter : public Component {
  COMPONENT(Drifter, Component);

 public:
  void OnUpdate() override {
    m_Turn += 0.03f;
    Object().SetLocalPosition({m_Home + std::sin(m_Turn), std::cos(m_Turn)});
  }
  // Has to be set after the component is added, or it circles about x = 0.
  float m_Home = 0;

 private:
  float m_Turn = 0;
};
FIELDS(Drifter);

// 5,000 components with a step, 500 moving trigger volumes among 500 that stand still.
void BusyFrame(benchmark::State& state) {
  World::Reset();
  // Together with the 500 drifters below these make the 5,000 components with a step.
  for (int i = 0; i < 4500; ++i) World::Create("spinner").AddComponent<Spinner>();
  for (int i = 0; i < 1000; ++i) {
    SceneObject& object = World::Create("volume");
    // i / 2 drops the remainder, so an even volume and the odd one after it share a place: 6 and 7
    // both get 3 * 1.5 = 4.5.
    object.SetLocalPosition({static_cast<float>(i / 2) * 1.5f, 0});
    object.AddComponent<BoxCollider>().SetTrigger(true);
    // The even volume of each pair is done here and stands still; the odd one gets a body and
    // drifts around it.
    if (i % 2 == 0) continue;
    object.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);
    object.AddComponent<Drifter>().m_Home = static_cast<float>(i / 2) * 1.5f;
  }
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(BusyFrame)->Unit(benchmark::kMicrosecond);

// Times reading a scene file and building its objects. The file is written once, before the timing
// starts.
void LoadSceneOf2000Objects(benchmark::State& state) {
  World::Reset();
  auto folder = std::filesystem::temp_directory_path() / "talvo-bench";
  std::filesystem::create_directories(folder / "scenes");
  {
    // The braces around this end the stream's life, so the file is closed before the first load.
    std::ofstream file(folder / "scenes/Big.json");
    file << "{\"objects\":[";
    for (int i = 0; i < 2000; ++i)
      file << (i ? "," : "") << "{\"name\":\"Thing " << i << "\",\"position\":[" << i
           << ",0,0],\"components\":[{\"type\":\"BoxCollider\",\"m_Size\":[1,2]},{\"type\":\"Spinner\"}]}";
    file << "]}";
  }
  Scenes::SetDataFolder(folder.string());
  for (auto _ : state) {
    Scenes::Load("Big");
    // Emptying the world is not part of loading and stays out of the time, but each load has to
    // start from an empty world.
    state.PauseTiming();
    World::Reset();
    state.ResumeTiming();
  }
}
BENCHMARK(LoadSceneOf2000Objects)->Unit(benchmark::kMillisecond);

}  // namespace
