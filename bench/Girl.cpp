// What a frame of the girl may cost: her context machine and her controller under 20 µs, and no memory in a steady
// frame.

#include <benchmark/benchmark.h>

#include <chrono>

#include "Allocations.h"
#include "BusyGround.h"
#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/dive/DiveSwimChaseCharacterContext.h"
#include "character/contexts/lightness/LightnessChaseCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/physics/Collider.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/water/PrototypeWaterArea.h"
#include "world/wind/WindArea.h"

using namespace Talvo;

namespace {

using Action = CustomInputManager::InputAction;
using Contexts = CharacterStates;

// Puts one trigger box with the given area component into the world. The object stays inactive
// until its layer, size and trigger flag are set, so the area does not become active half made.
template <class Area>
void Fill() {   // the whole level
  SceneObject& area = World::Create("Area");
  area.SetActive(false);
  area.SetLayer(VolumeLayer);
  auto& box = area.AddComponent<BoxCollider>();
  box.SetSize({4000, 4000});
  box.SetTrigger(true);
  area.AddComponent<Area>();
  area.SetActive(true);
}

// Gives both chase contexts the same closed curve. Their Parameters are static while the curve
// belongs to the world, so they are set anew for each run that needs them.
void MakePath() {   // to and fro above the level
  auto& path = World::Create("Path").AddComponent<BezierCurve>();
  // Steps of 10 are exact in a float, so x does reach 600 and there are 21 points, between 37 and
  // 43 high.
  for (float x = 400; x <= 600; x += 10) path.AddPointAt({x, 40 + 3 * std::sin(x)});
  path.SetClosed(true);
  DiveSwimChaseCharacterContext::Parameters.Path = &path;
  DiveSwimChaseCharacterContext::Parameters.Speed = 8;
  LightnessChaseCharacterContext::Parameters.Path = &path;
  LightnessChaseCharacterContext::Parameters.Speed = 8;
}

// What keeps her in a context. Whenever she leaves it she is put back, which does not count.
struct Situation {
  Contexts context;
  Action action = Action::None;   // held all the time
  // Where she is put back, at x = 500. The hills reach up to 1, so 2 is just above them and 40 is
  // high in the air.
  float height = 2;
  // Goes to MakeBusyGround, which writes it into every point of the ground.
  const char* slide = "None";
  // Adds an area or a path once the ground is there and before the girl is made; null leaves the
  // bare hills.
  void (*fill)() = nullptr;
};

// She goes to and fro over hilly ground.
void StepOfTheGirl(benchmark::State& state, const Situation& situation) {
  Log::SetQuiet(true);
  World::Reset();
  NameGameLayers();
  Scenes::SetDataFolder(DATA_FOLDER);
  MakeBusyGround(100, situation.slide);
  if (situation.fill) situation.fill();
  World::Instantiate(World::LoadTemplate("templates/MainCamera.json"));
  SceneObject& girl = World::Instantiate(World::LoadTemplate("templates/Girl.json"), Vector3(500, 2));
  MainManager& main = World::Create("Main").AddComponent<MainManager>();
  // The sad context is the one measured without Agility. The manager has to exist by now, since
  // the progression is reached through it.
  if (situation.context != Contexts::SadGround)
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Agility, false);
  CharacterComponent& character = *girl.GetComponent<CharacterComponent>();
  character.Animator()->SetController(AnimatorController::Load("animations/Girl_Controller.json"));
  for (int i = 0; i < 60; ++i) World::Frame(1 / 60.0f);

  MainCharacterContextFSM& machine = *character.ContextFSM();
  CustomInputManager& input = *MainManager::InputManager();
  std::size_t allocations = 0;
  auto direction = CustomInputManager::InputJoystick::Right;
  // Plays one frame by hand in place of World::Frame, so that the context machine can be timed
  // apart from the rest. Returns the seconds its update took and adds its allocations to the sum.
  auto step = [&] {
    const float x = girl.Position().x;
    // Between 400 and 600 the last direction stays, which makes her turn only at the ends.
    if (x > 600) direction = CustomInputManager::InputJoystick::Left;
    if (x < 400) direction = CustomInputManager::InputJoystick::Right;
    // The second test catches her beyond 300 or 700, which is 100 past the turning points. All of
    // this happens before the counter and the clock are read.
    if (!machine.IsInContext(situation.context) || std::fabs(x - 500) > 200) {
      girl.SetPosition({500, situation.height});
      // Twenty moves of 0.2 lower her by 4 at most: from 2 she meets the hills, from 40 she is
      // still at 36 or above and remains in the air.
      for (int i = 0; i < 20; ++i) character.Controller()->Move({0, -0.2f}, false);   // onto ground that is near
      machine.GoToContext(situation.context, true);
    }
    // Set before the input is updated, so that the machine already meets them in this frame.
    input.OverrideJoystickInput(direction);
    input.OverrideInputAction(situation.action);
    Clock::BeginFrame(1 / 60.0f);
    main.OnUpdate();
    input.OnUpdate();
    // The counter is read outside the timed stretch, and the animator steps after it, so neither
    // adds to the time.
    std::size_t before = g_Allocations;
    auto start = std::chrono::steady_clock::now();
    machine.OnUpdate();
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    allocations += g_Allocations - before;
    character.Animator()->Step(1 / 60.0f);
    return seconds.count();
  };
  // Ten seconds of play at 60 frames a second go by unmeasured.
  for (int i = 0; i < 600; ++i) step();
  // The steps above have added to this sum as well; without the zero their allocations would be
  // shared out among the measured frames.
  allocations = 0;
  // The iteration lasts as long as step says, which needs the UseManualTime in STEP. The wall
  // clock would include the input, the animator and the putting back.
  for (auto _ : state) state.SetIterationTime(step());
  state.counters["allocations/frame"] = static_cast<double>(allocations) / static_cast<double>(state.iterations());
  // The hills go down to -1, so below -2 she is under them. Runs with a fill are exempt.
  if (girl.Position().y < -2 && !situation.fill) state.SkipWithError("fell off the level");
  World::Reset();
  Log::SetQuiet(false);
}

// The arguments after the name fill Situation in the order of its fields, so one in the middle
// cannot be left out: to give a height of 40, falls has to state Action::None first.
#define STEP(name, ...) \
  BENCHMARK_CAPTURE(StepOfTheGirl, name, Situation{__VA_ARGS__})->UseManualTime()->Unit(benchmark::kMicrosecond)
STEP(runs, Contexts::AgilityGround);
STEP(falls, Contexts::AgilityInAir, Action::None, 40);
STEP(slides, Contexts::AgilitySlide, Action::None, 2, "Gameplay");
STEP(slides_in_air, Contexts::AgilitySlideInAir, Action::None, 40);
STEP(in_wind, Contexts::AgilityGroundWind, Action::None, 2, "None", Fill<WindArea>);
STEP(drifts_in_wind, Contexts::AgilityInAirWind, Action::None, 40, "None", Fill<WindArea>);
STEP(hops_out_of_wind, Contexts::AgilityExitWind);
STEP(swims, Contexts::AgilitySwim, Action::None, 40, "None", Fill<PrototypeWaterArea>);
STEP(jumps_out_of_water, Contexts::AgilitySwimInAir, Action::None, 40);
STEP(glides, Contexts::LightnessGlide, Action::Lightness, 40);
STEP(flaps, Contexts::LightnessFlap, Action::None, 40);
STEP(lands_softly, Contexts::LightnessLanding, Action::None, 40);
STEP(sings, Contexts::SingGround, Action::Sing);
STEP(heavy, Contexts::HeavyGround, Action::Heavy);
STEP(heavy_falls, Contexts::HeavyInAir, Action::Heavy, 40);
STEP(heavy_sinks, Contexts::HeavySwim, Action::Heavy, 40, "None", Fill<PrototypeWaterArea>);
STEP(flies_along_a_path, Contexts::LightnessChase, Action::None, 40, "None", MakePath);
STEP(dives, Contexts::DiveSwim, Action::None, 40, "None", Fill<PrototypeWaterArea>);
STEP(leaps_out_of_water, Contexts::DiveSwimInAir, Action::None, 40);
STEP(dives_along_a_path, Contexts::DiveSwimChase, Action::None, 40, "None", MakePath);
STEP(acts, Contexts::Acting);
STEP(sad, Contexts::SadGround);

}  // namespace
