// What the physics of a busy level may cost: 500 moving trigger volumes against 500 still ones well under 0.5 ms a
// step, 1,000 rays against 5,000 pieces of ground under 1 ms, and no memory taken in a steady frame.

#include "platform/physics/Physics.h"

#include <benchmark/benchmark.h>

#include <cmath>

#include "Allocations.h"
#include "platform/World.h"
#include "platform/physics/Collider.h"
#include "platform/physics/RigidBody.h"

using namespace platform;

namespace {

constexpr int Volumes = 500, Rays = 1000, GroundPieces = 5000;

class Visitor : public Component {
  COMPONENT(Visitor, Component);

 public:
  void OnTriggerStay(Collider&) override { ++stays; }
  static inline std::int64_t stays = 0;
};
FIELDS(Visitor);

// Each moving volume swings about a still one, in and out of it.
void MovingVolumes(benchmark::State& state) {
  std::vector<SceneObject*> moving;
  for (int i = 0; i < Volumes; ++i) {
    for (bool moves : {false, true}) {
      SceneObject& object = World::Create("volume");
      object.SetPosition({static_cast<float>(i % 50) * 3, static_cast<float>(i / 50) * 3});
      object.AddComponent<BoxCollider>().SetTrigger(true);
      object.AddComponent<Visitor>();
      if (!moves) continue;
      object.AddComponent<RigidBody>().SetBodyType(BodyType::Kinematic);   // without a body it meets nothing
      moving.push_back(&object);
    }
  }
  int step = 0;
  auto frame = [&] {
    float x = std::sin(static_cast<float>(++step) * 0.05f) * 2;
    for (int i = 0; i < Volumes; ++i)
      moving[i]->SetPosition({static_cast<float>(i % 50) * 3 + x, static_cast<float>(i / 50) * 3});
    Physics::Step();
  };
  for (int i = 0; i < 200; ++i) frame();
  std::size_t before = g_Allocations;
  for (auto _ : state) frame();
  state.counters["allocations"] = static_cast<double>(g_Allocations - before);
  state.counters["stays a step"] = static_cast<double>(Visitor::stays) / step;
  Visitor::stays = 0;
  World::Reset();
}
BENCHMARK(MovingVolumes)->Unit(benchmark::kMicrosecond);

void RaysOnGround(benchmark::State& state) {
  auto height = [](float x) { return std::sin(x * 0.3f) * 3 + std::sin(x * 1.7f) * 0.4f; };
  constexpr int Lines = 50;
  for (int line = 0; line < Lines; ++line) {
    std::vector<Vector2> points;
    for (int i = 0; i <= GroundPieces / Lines; ++i) {
      float x = static_cast<float>(line * (GroundPieces / Lines) + i) * 0.5f;
      points.push_back({x, height(x)});
    }
    World::Create("ground").AddComponent<EdgeCollider>().SetPoints(std::move(points));
  }
  RaycastHit hits[16];
  int found = 0;
  Physics::Raycast({0, 9}, {0, -1}, 20, Layers::Everything, hits);   // the first question takes the ground in
  std::size_t before = g_Allocations;
  for (auto _ : state) {
    for (int i = 0; i < Rays; ++i) {
      float x = static_cast<float>(i) * 2.4f + 0.1f;
      found += Physics::Raycast({x, height(x) + 1}, {0, -1}, 3, Layers::Everything, hits);
    }
  }
  state.counters["allocations"] = static_cast<double>(g_Allocations - before);
  state.counters["hits"] = static_cast<double>(found) / static_cast<double>(state.iterations());
  World::Reset();
}
BENCHMARK(RaysOnGround)->Unit(benchmark::kMicrosecond);

}  // namespace
