// Level graphs: what a frame of one costs that tests its conditions, and what those at rest cost.

#include "Allocations.h"
#include "platform/World.h"
#include "platform/animation/Graph.h"

using namespace platform;

namespace {

// The graphs below refer to no objects, so null is a sufficient answer.
struct NoReferences : ReadContext {
  SceneObject* FindObject(const std::string&) override { return nullptr; }
};

// Makes a graph of 50 states named 0 to 49 that share the same actions. Each has one transition,
// to state 0 on an event of its own: state 7 waits for E7. The object is inactive until the graph
// has been read.
void AddGraph(const std::string& actions) {
  std::string states;
  for (int i = 0; i < 50; ++i) {
    std::string name = std::to_string(i);
    states += (i ? "," : "") + ("{\"name\":\"" + name) + "\",\"actions\":[" + actions + "],\"transitions\":[{\"event\":\"E" +
              name + "\",\"to\":\"0\"}]}";
  }
  SceneObject& object = World::Create("logic");
  object.SetActive(false);
  Graph& graph = object.AddComponent<Graph>();
  NoReferences context;
  Graph::StaticType().Read(&graph, Json::Parse("{\"variables\":[{\"name\":\"Lamps\",\"int\":1}],\"states\":[" + states + "]}"), context);
  object.SetActive(true);
}

void GraphWithTenConditions(benchmark::State& state) {
  World::Reset();
  std::string actions;
  // Lamps is 1 and is compared with 2, so the test fails and sends NONE. No transition waits for
  // that, so the graph stays where it is.
  for (int i = 0; i < 10; ++i)
    actions += (i ? "," : "") + std::string(R"({"type":"CompareVariableAction","with":{"name":"Lamps","int":2},"falseEvent":"NONE"})");
  AddGraph(actions);
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(GraphWithTenConditions)->Unit(benchmark::kMicrosecond);

// Taking the result for 0 from that for 100 leaves the cost of 100 graphs without actions.
void GraphsAtRest(benchmark::State& state) {   // 0 is the frame itself
  World::Reset();
  for (int i = 0; i < state.range(0); ++i) AddGraph("");
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(GraphsAtRest)->Arg(0)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
