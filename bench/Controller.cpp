/*
 * Times single calls of the controller's Move while an actor walks to and fro over the same hills,
 * cut into lines of 20, 100 or 2,000 segments.
 */
#include <benchmark/benchmark.h>

#include "BusyGround.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"

using namespace Talvo;

namespace {

// Every reference leads to the actor.
struct Fields : ReadContext {
  explicit Fields(SceneObject& actor) : actor(actor) {}
  SceneObject* FindObject(const std::string&) override { return &actor; }
  SceneObject& actor;
};

// An actor walks over a level of 2,000 segments, in lines of the given length.
void MoveOnABusyLevel(benchmark::State& state) {
  World::Reset();
  SceneObject& actor = World::Create("Actor");
  Fields context(actor);
  MakeBusyGround(static_cast<int>(state.range(0)));

  actor.SetActive(false);
  actor.SetLayer(1);
  actor.AddComponent<BoxCollider>().SetSize({0.45f, 1});
  auto& controller = actor.AddComponent<CharacterController2D>();
  controller.Type().Read(&controller, Json::Parse(R"({"m_InitialPlatformMask": 1,
      "m_GroundCharacterController": {"m_BoxCollider": "#actor"}})"), context);
  actor.SetPosition({500, 2});
  actor.SetActive(true);

  Utils::DeltaTime = 1 / 60.0f;
  float side = 1;
  for (auto _ : state) {
    // Within 100 of x = 500 the side is kept, beyond that it points back to the middle. The actor
    // so stays near 400 to 600, on ground that runs from 0 to 1000.
    if (std::abs(actor.Position().x - 500) > 100) side = actor.Position().x > 500 ? -1 : 1;
    // Move gets a distance, hence the last factor. The fall goes on from the velocity the previous
    // Move left, less 18 / 60 = 0.3.
    controller.Move(Vector2(3.2f * side, controller.Velocity().y - 18 * Utils::DeltaTime) * Utils::DeltaTime, false);
  }
  if (actor.Position().y < -2) state.SkipWithError("fell off the level");
  World::Reset();
}
BENCHMARK(MoveOnABusyLevel)->Arg(20)->Arg(100)->Arg(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
