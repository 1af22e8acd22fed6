/*
 * Times whole frames of a world full of creatures: a thousand birds, insects or animals, or twenty
 * eels. The first three describe their scene as JSON and pass it to Load, which writes it to a
 * file and reads it back through the scene loader. The eels are built from a template of the
 * game's data instead. Each benchmark then leaves the frames to MeasureFrames and empties the
 * world when it is done.
 */
#include <filesystem>
#include <fstream>

#include "Allocations.h"
#include "core/GameLayers.h"
#include "core/Utils.h"
#include "core/lines/BezierCurve.h"
#include "creatures/eels/EelBossComponent.h"
#include "creatures/flocks/FlockController.h"
#include "creatures/swarms/SwarmBoid.h"
#include "platform/scene/Scene.h"

using namespace Talvo;

namespace {

// Takes the objects as a list parted by commas, without the brackets around it. The world is
// emptied first, so nothing of an earlier benchmark is measured along.
void Load(const std::string& objects) {
  World::Reset();
  auto folder = std::filesystem::temp_directory_path() / "talvo-bench";
  std::filesystem::create_directories(folder / "scenes");
  // The stream is a temporary that closes at the end of this statement, so the file is complete
  // before Scenes::Load reads it.
  std::ofstream(folder / "scenes/Creatures.json") << "{\"objects\":[" << objects << "]}";
  Scenes::SetDataFolder(folder.string());
  Scenes::Load("Creatures");
  Utils::DeltaTime = 1.0f / 60;
}

// A thousand birds that keep apart, align and stay together on their way around four targets.
void Flock(benchmark::State& state) {
  std::string targets;
  const char* places[] = {"[0, 0]", "[40, 10]", "[80, 0]", "[40, -10]"};
  for (int i = 0; i < 4; ++i)
    targets += R"({"id": "t)" + std::to_string(i) + R"(", "position": )" + places[i] +
               R"(, "components": [{"type": "BoidTarget", "m_ReachDistance": 4}]},)";
  // Each target above ends in a comma, so the path can follow directly. It names the targets t0 to
  // t3 in a loop without end.
  Load(targets + R"(
    {"id": "path", "components": [{"type": "BoidPath", "m_LoopForever": true, "m_Targets": ["#t0", "#t1", "#t2", "#t3"]}]},
    {"id": "bird", "position": [0, 900], "components": [{"type": "FlockBoid"}]},
    {"components": [{"type": "FlockController", "FlocksPrefab": "#bird", "m_Path": "#path", "NumBoids": 1000,
                     "SpreadDistance": 30}]})");
  MeasureFrames(state);
  double neighbors = 0;
  // This has to come before the reset, while the birds still exist, and shows the flock as the
  // last measured frame left it.
  for (const FlockBoid* bird : World::FindAll<FlockBoid>()) neighbors += bird->CurrentNeighbors() - 1;
  state.counters["neighbors"] = neighbors / 1000;
  World::Reset();
}
BENCHMARK(Flock)->Unit(benchmark::kMicrosecond);

// A thousand insects that each chase a target of their own.
void Swarm(benchmark::State& state) {
  // A and B name each other as their target, so the path never ends.
  Load(R"({"name": "A", "id": "a", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#b"}]}]},
          {"name": "B", "id": "b", "position": [9, 3], "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#a"}]}]},
          {"id": "insect", "components": [{"type": "SwarmBoid", "m_Speed": 3}], "children": [{"name": "Body"}]})");
  SwarmBoid& insect = *World::Find<SwarmBoid>();
  SwarmPathPoint& start = *World::FindByName("A")->GetComponent<SwarmPathPoint>();
  // The loaded insect serves as the template, and every copy is started at point A.
  for (int i = 0; i < 1000; ++i) World::Instantiate(insect).Initialize(start);
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(Swarm)->Unit(benchmark::kMicrosecond);

// A thousand animals that stroll over hills.
void Strollers(benchmark::State& state) {
  std::string line;
  // Points lie 10 apart, at height 0 where x divides by 20 and at 3 in between: [0, 0], [10, 3],
  // [20, 0] and so on to [1000, 0].
  for (int x = 0; x <= 1000; x += 10) line += (x ? ", [" : "[") + std::to_string(x) + (x % 20 ? ", 3]" : ", 0]");
  Load(R"({"id": "line", "components": [{"type": "CustomEdgeCollider", "m_Curved": true, "m_Points": [)" + line + R"(]}]},
          {"id": "west"}, {"id": "east", "position": [1000, 0]},
          {"name": "Animal", "id": "animal", "components": [{"type": "Animator"}, {"type": "RoamingAnimal_Coward",
            "m_CustomEdgeCollider": "#line", "m_Pivot": "#animal", "m_Animator": "#animal",
            "m_Targets": [{"TargetObject": "#west"}, {"TargetObject": "#east"}]}]})");
  SceneObject& animal = *World::FindByName("Animal");
  // The loaded animal is the first of the thousand, so 999 copies follow, one unit apart from x =
  // 1 to 999.
  for (int i = 1; i < 1000; ++i) World::Instantiate(animal, Vector3(static_cast<float>(i), 3));
  Utils::MainCharacterPosition = {0, 900};
  Utils::Time = 0;
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(Strollers)->Unit(benchmark::kMicrosecond);

// Twenty eels of the cave's hunt, on a ring.
void Eels(benchmark::State& state) {
  NameGameLayers();
  Scenes::SetDataFolder(DATA_FOLDER);
  World::Reset();
  BezierCurve& ring = World::Create("Ring").AddComponent<BezierCurve>();
  // Twelve points 30 degrees apart make the full turn on a radius of 4000; the point after the
  // last would fall on the first, so the curve is closed instead.
  for (int i = 0; i < 12; ++i) ring.AddPointAt(Vector3(Rotate({4000, 0}, 30.0f * static_cast<float>(i))));
  ring.SetClosed(true);
  for (int i = 0; i < 20; ++i) {
    auto* each = World::Instantiate(World::LoadTemplate("templates/creatures/eels/GreatEel.json")).GetComponent<EelBossComponent>();
    // The starts are spread evenly from 0 to 0.95: eel 5 gets 5 / 20 = 0.25.
    each->StartChase(&ring, static_cast<float>(i) / 20, 8, EelBossComponent::MovementType::Default, false);
  }
  Utils::DeltaTime = 1.0f / 60;
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(Eels)->Unit(benchmark::kMicrosecond);

}  // namespace
