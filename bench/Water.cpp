// All that sways and ripples around the girl at once: ten waters of 200 springs in the rain, with two things floating on
// each, and 500 plants.

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Allocations.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Sprite.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

using namespace Talvo;

namespace {

// Writes a level with a camera, the manager and the given numbers of waters and plants, loads it
// and deletes it again.
void LoadWatersAndPlants(int waters, int plants) {
  // The process number keeps two runs at the same time out of each other's folder.
  const auto folder = std::filesystem::temp_directory_path() / ("talvo-bench-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder / "scenes");
  std::ofstream level(folder / "scenes/Bench.json");
  // The list is left open here and each further object brings its own leading comma, so it stays
  // valid JSON with no waters and no plants.
  level << R"({"objects": [{"name": "Eye", "position": [0, 0, -60], "components": [{"type": "Camera"}]},
                           {"name": "Main", "components": [{"type": "MainManager"}]})";
  // Waters lie 2 apart from y = -20 up. A width of 40 at 0.201 per spring gives about 199, so
  // springs 40 and 140 both exist. The number in the ids leads each water to its own boat and
  // buoy.
  for (int i = 0; i < waters; ++i)
    level << R"(,{"name": "Water", "position": [0, )" << i * 2 - 20 << R"(], "components": [{"type": "WaterSimulation",
        "m_WaterSize": [40, 1], "m_unitsPerSpring": 0.201, "m_hasDepthPlanes": true, "m_forceRain": true, "m_NumWaves": 3,
        "m_FloatingObjects": [{"Object": "#boat)" << i << R"(", "Speed": 5, "SpringIdx": 40},
                              {"Object": "#buoy)" << i << R"(", "Speed": 5, "SpringIdx": 140}]}],
        "children": [{"name": "Boat", "id": "boat)" << i << R"("}, {"name": "Buoy", "id": "buoy)" << i << R"("}]})";
  for (int i = 0; i < plants; ++i)
    level << R"(,{"name": "Plant", "position": [)" << i * 0.1 - 25 << R"(, 5], "components": [
        {"type": "SpriteRenderer", "sprite": "art/nature.json#reeds"}, {"type": "InteractiveSpritePlant", "m_AffectsRain": true}]})";
  level << "]}";
  // Closed by hand, since the stream lives until the end of the function and could still hold back
  // text when the level is loaded.
  level.close();
  // The data folder now points here, so the sprites' art has to be found here too.
  std::filesystem::create_directory_symlink(std::string(DATA_FOLDER) + "/art", folder / "art");
  Scenes::SetDataFolder(folder.string());
  Scenes::Load("Bench");
  // This removes the link to the art but does not follow it, so the game's own files stay.
  std::filesystem::remove_all(folder);
}

void WatersAndPlants(benchmark::State& state) {
  World::Reset();
  Log::SetQuiet(true);
  NameGameLayers();
  LoadWatersAndPlants(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
  MeasureFrames(state);
  World::Reset();
}
// Both together, the waters alone, the plants alone, and neither, which is the share of the frame
// itself in the other three.
BENCHMARK(WatersAndPlants)->Args({10, 500})->Args({10, 0})->Args({0, 500})->Args({0, 0})->Unit(benchmark::kMicrosecond);

}  // namespace
