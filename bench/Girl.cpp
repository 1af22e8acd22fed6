// What a frame of the girl may cost: her context machine and her controller under 20 µs, and no memory in a steady
// frame.

#include <benchmark/benchmark.h>

#include <chrono>

#include "Allocations.h"
#include "BusyGround.h"
#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/GameLayers.h"
#include "core/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "save/PlayerProgressionManager.h"

using namespace Talvo;

namespace {

// She runs to and fro over hilly ground, and jumps now and then when asked to.
void StepOfTheGirl(benchmark::State& state, bool jumps) {
  Log::SetQuiet(true);
  World::Reset();
  NameGameLayers();
  Scenes::SetDataFolder(DATA_FOLDER);
  MakeBusyGround(100);
  World::Instantiate(World::LoadTemplate("templates/MainCamera.json"));
  SceneObject& girl = World::Instantiate(World::LoadTemplate("templates/Girl.json"), Vector3(500, 2));
  MainManager& main = World::Create("Main").AddComponent<MainManager>();
  MainManager::PlayerProgression()->UnlockPower(CharacterPower::Agility, false);
  CharacterComponent& character = *girl.GetComponent<CharacterComponent>();
  character.Animator()->SetController(AnimatorController::Load("animations/Girl_Controller.json"));
  for (int i = 0; i < 60; ++i) World::Frame(1 / 60.0f);

  MainCharacterContextFSM& machine = *character.ContextFSM();
  CustomInputManager& input = *MainManager::InputManager();
  std::size_t allocations = 0;
  int frame = 0;
  auto direction = CustomInputManager::InputJoystick::Right;
  auto step = [&] {
    if (girl.Position().x > 600) direction = CustomInputManager::InputJoystick::Left;
    if (girl.Position().x < 400) direction = CustomInputManager::InputJoystick::Right;
    input.OverrideJoystickInput(direction);
    if (jumps && ++frame % 60 == 0) input.OverrideInputAction(CustomInputManager::InputAction::Jump);
    Clock::BeginFrame(1 / 60.0f);
    main.OnUpdate();
    input.OnUpdate();
    std::size_t before = g_Allocations;
    auto start = std::chrono::steady_clock::now();
    machine.OnUpdate();
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    allocations += g_Allocations - before;
    character.Animator()->Step(1 / 60.0f);
    return seconds.count();
  };
  for (int i = 0; i < 600; ++i) step();
  allocations = 0;
  for (auto _ : state) state.SetIterationTime(step());
  state.counters["allocations/frame"] = static_cast<double>(allocations) / static_cast<double>(state.iterations());
  if (girl.Position().y < -2) state.SkipWithError("fell off the level");
  World::Reset();
  Log::SetQuiet(false);
}
BENCHMARK_CAPTURE(StepOfTheGirl, runs, false)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(StepOfTheGirl, jumps, true)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
