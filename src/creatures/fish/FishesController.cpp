/*
 * Holds at most one school for the girl: the first one stays, and others are ignored, until
 * ResetFishes sends it home. Each frame its own object sinks as far as the water surface demands.
 * The school then gets the swimming or the default path by her speed, unless it is in butterfly
 * mode.
 */
#include "creatures/fish/FishesController.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "creatures/fish/FishPickUpTrigger.h"
#include "world/water/WaterArea.h"

namespace Talvo {

FIELDS(FishesController, m_DefaultPath, m_SwimmingPath, m_ButterflyPath, m_SwimSpeed, m_Height);

bool FishesController::HasFishes() const { return static_cast<bool>(m_Fishes); }

void FishesController::PickUpFishes(FishPickUpTrigger& school) {
  if (m_Fishes) return;
  m_Fishes = &school;
  school.SetFishesPath(m_DefaultPath, false);
}

void FishesController::TransformToButterflies() {
  if (m_Fishes) m_Fishes->TransformToButterflies(m_ButterflyPath);
}

void FishesController::ResetFishes() {
  if (m_Fishes) m_Fishes->Respawn();
  m_Fishes = nullptr;
}

void FishesController::OnUpdate() {
  if (!m_Fishes) return;
  const CharacterComponent* girl = Object().GetInParents<CharacterComponent>();
  const WaterArea* water = girl && girl->Environment() ? girl->Environment()->TriggeredWater() : nullptr;
  // With a height of 1.4, a girl 1 below the surface gives -0.4, and this object sinks by that
  // much; 3 below gives 1.6, which Min turns into 0.
  const float room = water ? water->GetDistanceToTopSurface(girl->Position()) - m_Height : 0;
  Object().SetLocalPosition({0, Min(0.0f, room), 0});
  if (m_Fishes->InButterflyMode()) return;
  const bool swims = girl && girl->Controller() && Length(girl->Controller()->Velocity()) > m_SwimSpeed;
  BoidPath* path = swims ? m_SwimmingPath : m_DefaultPath;
  if (m_Fishes->GetFishesPath() != path) m_Fishes->SetFishesPath(path, swims);
}

}  // namespace Talvo
