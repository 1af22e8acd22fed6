#include "world/water/PrototypeWaterArea.h"

#include "character/EnvironmentInteraction.h"
#include "core/MainManager.h"
#include "core/Utils.h"
#include "save/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(PrototypeWaterArea, m_IsWaterfall, m_Collider);

void PrototypeWaterArea::OnCreate() {
  SetEnabled(false);   // contacts are all it needs
  if (!m_Collider) m_Collider = GetComponent<Collider>();
  const Bounds bounds = m_Collider->WorldBounds();
  m_TopCenter = Vector2(Object().InverseTransformPoint({bounds.Center().x, bounds.max.y}));
}

bool PrototypeWaterArea::Notices(const Collider& other) const {
  const EnvironmentInteraction* girl = other.Object().GetInParents<EnvironmentInteraction>();
  if (!girl) return false;
  if (m_IsWaterfall) {
    PlayerProgressionManager* progression = MainManager::PlayerProgression();
    if (!progression || !progression->IsPowerUnlocked(PlayerProgressionManager::CharacterPower::Dive)) return false;
  }
  return Utils::IsPlayer(other.Object()) ||
         (other.Object().tag == Utils::PlayerStayInWaterTag && !girl->IsInIgnoreWater());
}

void PrototypeWaterArea::OnTriggerEnter(Collider& other) {
  if (m_GhostHackIsInside || !Notices(other)) return;
  m_GhostHackIsInside = true;
  other.Object().GetInParents<EnvironmentInteraction>()->EnterWater(*this);
}

void PrototypeWaterArea::OnTriggerExit(Collider& other) {
  if (!m_GhostHackIsInside || !Notices(other)) return;
  m_GhostHackIsInside = false;
  other.Object().GetInParents<EnvironmentInteraction>()->LeaveWater(*this);
}

float PrototypeWaterArea::GetDistanceToClosestSurface(const Vector3& worldPos) const {
  const Bounds bounds = m_Collider->WorldBounds();
  return worldPos.y < bounds.Center().y ? worldPos.y - bounds.min.y : bounds.max.y - worldPos.y;
}

float PrototypeWaterArea::GetDistanceToTopSurface(const Vector3& worldPos) const {
  return (m_TopCenter.y - Object().InverseTransformPoint(worldPos).y) / std::fabs(Object().WorldScale().y);
}

}  // namespace Talvo
