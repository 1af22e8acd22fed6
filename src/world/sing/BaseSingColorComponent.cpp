/*
 * Measures what share of a shape's sample points lies inside one circle of song, and reveals the
 * object once that share reaches a threshold. Nothing adds up between updates: each one counts
 * afresh, and the discovered flag alone is saved. Subclasses give this its look through
 * OnCoverageUpdate, OnDiscovered and AfterDeserialize.
 */
#include "world/sing/BaseSingColorComponent.h"

#include "audio/AudioManager.h"
#include "core/boot/MainManager.h"
#include "save/progress/AchievementManager.h"

namespace Talvo {

FIELDS(BaseSingColorComponent, ShapeToCover, PointsToCover, ShapeCenter, ShapeRadius, PercentageNeededToDiscover,
       AudioEventOnDiscovered, IsAchievementObject, m_IsDiscovered);

void BaseSingColorComponent::OnLoad() {
  // Where level data has points, the centre and radius are not worked out either and must come
  // from there too.
  if (!PointsToCover.empty() || !ShapeToCover) return;
  const Bounds shape = ShapeToCover->WorldBounds();
  const Vector2 size = shape.max - shape.min;
  // Five columns by two rows, inset from the edges. With these ten points the share moves in steps
  // of 0.1, so the default threshold of 0.8 needs eight.
  for (float x : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f})
    for (float y : {0.2f, 0.8f}) PointsToCover.emplace_back(shape.min + Vector2(size.x * x, size.y * y));
  ShapeCenter = Vector3(shape.min + size * 0.5f);
  ShapeRadius = Length(size) / 2;
}

bool BaseSingColorComponent::IsInsideSingRadius(Vector2 center, float radius) const {
  const float reach = ShapeRadius + radius;
  return LengthSquared(center - Vector2(ShapeCenter)) < reach * reach;
}

float BaseSingColorComponent::GetPercentageCovered(Vector2 center, float sqrRadius) const {
  if (m_IsDiscovered) return 1;
  if (PointsToCover.empty()) return 0;
  const auto covered = std::count_if(PointsToCover.begin(), PointsToCover.end(), [&](const Vector3& point) {
    return LengthSquared(Vector2(point) - center) < sqrRadius;
  });
  return static_cast<float>(covered) / static_cast<float>(PointsToCover.size());
}

void BaseSingColorComponent::UpdateCoverage(Vector2 center, float sqrRadius) {
  if (m_IsDiscovered) return;
  const float covered = GetPercentageCovered(center, sqrRadius);
  if (covered < PercentageNeededToDiscover) return OnCoverageUpdate(covered);
  // Set before the hook runs, so IsDiscovered() already holds inside OnDiscovered and later
  // updates return at the top.
  m_IsDiscovered = true;
  AudioManager::Post(AudioEventOnDiscovered, &Object());
  if (AchievementManager* achievements = IsAchievementObject ? MainManager::AchievementManager() : nullptr)
    achievements->IncreaseAchivement(AchievementManager::AchivementType::Z5_SING_SPECIAL);
  OnDiscovered();
}

void BaseSingColorComponent::ResetCoverage() {
  if (!m_IsDiscovered) OnCoverageUpdate(0);
}

void BaseSingColorComponent::DeserializeObject(Json& objectJSON) {
  SavedFields(objectJSON, SavedFields::Way::Read)("IsDiscovered", m_IsDiscovered);
  AfterDeserialize();
}
void BaseSingColorComponent::SerializeObject(Json& objectJSON) {
  SavedFields(objectJSON, SavedFields::Way::Write)("IsDiscovered", m_IsDiscovered);
}

}  // namespace Talvo
