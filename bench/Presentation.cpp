/*
 * Times whole frames with the girl, the main camera and the manager while a camera blend, two
 * fades of the picture and a change of background colour are all under way.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"
#include "presentation/PostFX.h"
#include "presentation/camera/CameraController.h"

using namespace Talvo;

namespace {

// The camera blends for ever between two records that use all that there is, under a picture that changes all over.
void CameraAndPicture(benchmark::State& state) {
  World::Reset();
  Log::SetQuiet(true);
  NameGameLayers();
  Scenes::SetDataFolder(DATA_FOLDER);
  SceneObject& girl = World::Instantiate(World::LoadTemplate("templates/Girl.json"));
  World::Instantiate(World::LoadTemplate("templates/MainCamera.json"));
  World::Create("Main").AddComponent<MainManager>();
  // The second record is activated over the first, which gives the camera two to blend between. At
  // 0.02 a frame, 2e6 would take 100 million frames, so the blend does not settle while it is
  // measured.
  for (float time : {1e6f, 2e6f}) {
    auto settings = std::make_shared<CameraSettings>();
    settings->InterpolationTime = time;
    settings->Collider = &girl.AddComponent<BoxCollider>();
    settings->SpatialOffset = CameraSettings::SpatialOffsetMode::All;
    settings->SmoothSpatialParameters = settings->LockVerticalMovement = true;
    settings->LeftBoundary = settings->TopBoundary = true;
    MainManager::MainCamera()->ActivateSettings(settings);
  }
  // These fades get 1e6 for the same reason: one that had finished would no longer cost what it
  // should show.
  MainManager::PostFX()->FadeColorFilter({1, 0.5f, 0.5f, 0.5f}, 1e6f);
  MainManager::PostFX()->FadeToColor({1, 0.5f, 0.5f, 0.5f}, 1e6f);
  MainManager::SetBackgroundColor({1, 0, 0}, 1e6f);
  MeasureFrames(state);
  World::Reset();
}
BENCHMARK(CameraAndPicture)->Unit(benchmark::kMicrosecond);

}  // namespace
