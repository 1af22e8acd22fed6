/*
 * Gives other code one way to reach the companion, and lets sequences command all registered
 * companions at once. The static getters build on one another, so a missing manager or companion
 * passes through them as null and becomes the origin when a position is asked for. References in
 * both lists may have died, so loops over them skip the empty ones. The calls that hand out
 * settings go through ForEachAt, which wakes and places a companion before it gets them.
 */
#include "creatures/companion/KodamaManager.h"

#include <limits>

#include "core/boot/MainManager.h"
#include "creatures/companion/Apples.h"
#include "creatures/companion/KodamaContextFSM.h"

namespace Talvo {

FIELDS(KodamaManager, m_CinematicSafetyCollider);

// --- the companion, for everybody else ---------------------------------------------------------------------------

KodamaAIComponent* KodamaManager::GetKodamaComponent() {
  const KodamaManager* manager = MainManager::GetGameplayManager<KodamaManager>();
  return manager ? manager->GetKodamaAIComponent() : nullptr;
}
KodamaContextFSM* KodamaManager::GetKodamaContextFSM() {
  const KodamaAIComponent* kodama = GetKodamaComponent();
  return kodama ? kodama->ContextFSM() : nullptr;
}
SpriteRenderer* KodamaManager::GetKodamaSpriteRenderer() {
  const KodamaContextFSM* body = GetKodamaContextFSM();
  return body ? body->Sprite() : nullptr;
}
SceneObject* KodamaManager::GetKodamaObject() {
  const KodamaAIComponent* kodama = GetKodamaComponent();
  return kodama ? &kodama->Object() : nullptr;
}
Vector3 KodamaManager::GetKodamaPosition() {
  const SceneObject* object = GetKodamaObject();
  return object ? object->Position() : Vector3();
}

KodamaAIComponent* KodamaManager::GetKodamaAIComponent() const {
  for (KodamaAIComponent* kodama : m_Kodamas)
    if (kodama) return kodama;
  return nullptr;
}

// --- apples ------------------------------------------------------------------------------------------------------

void KodamaManager::RegisterApple(AppleObject* apple) {
  if (apple) m_KodamaApples.push_back(apple);
}

void KodamaManager::RemoveApple(const AppleObject& apple) {
  // Dead references are swept out along with this apple. It can be in the list several times,
  // because ApplySettingsToAllKodamas registers it once for each companion.
  std::erase_if(m_KodamaApples, [&](const Ref<AppleObject>& one) { return !one || one.Get() == &apple; });
}

AppleObject* KodamaManager::GetClosestApple() const {
  const KodamaAIComponent* kodama = GetKodamaAIComponent();
  AppleObject* closest = nullptr;
  float least = std::numeric_limits<float>::infinity();
  for (AppleObject* apple : m_KodamaApples) {
    if (!apple) continue;
    // Squares are enough for comparing. Without a companion each distance is 0, and as 0 is not
    // less than 0, the first living apple wins.
    const float distance = kodama ? LengthSquared(apple->Position() - kodama->Position()) : 0;
    if (distance < least) closest = apple, least = distance;
  }
  return closest;
}

// --- sequences ---------------------------------------------------------------------------------------------------

template <class F>
void KodamaManager::ForEachAt(SceneObject* place, F&& apply) {
  // Goes by index and reads the size anew, because a push_back during the loop could invalidate
  // iterators. A newcomer lands at the end and still gets its turn.
  for (std::size_t i = 0; i < m_Kodamas.size(); ++i) {   // one that wakes may register
    KodamaAIComponent* kodama = m_Kodamas[i];
    if (!kodama) continue;
    kodama->Object().SetActive(true);
    if (place) kodama->Object().SetPosition(place->Position());
    apply(*kodama);
  }
}

void KodamaManager::ApplySettingsToAllKodamas(const KodamaAIComponent::KodamaAISettings& newKodamaSettings,
                                              SceneObject* initialPositionTarget) {
  ForEachAt(initialPositionTarget, [&](KodamaAIComponent& kodama) {
    if (newKodamaSettings.ActionOnTargetReach == KodamaAIComponent::Action::PickupApple)
      RegisterApple(newKodamaSettings.TargetApple);
    kodama.SetCurrentSettings(newKodamaSettings);
  });
}

void KodamaManager::ApplyEndSettingsToAllKodamas(SceneObject* initialPositionTarget) {
  ForEachAt(initialPositionTarget, [](KodamaAIComponent& kodama) { kodama.SetEndSettings(); });
}

void KodamaManager::DisableAllKodamasObject() {
  for (KodamaAIComponent* kodama : m_Kodamas)
    if (kodama) kodama->Object().SetActive(false);
}

void KodamaManager::KodamaTutorialAppleFallen(const Vector3& position) {
  // Counts even without a collider. The first two calls return, the third places and enables it,
  // and from the fourth on the count is past 3, so it is not moved again from here.
  if (++m_KodamaTutorialApplesDrop != 3 || !m_CinematicSafetyCollider) return;
  m_CinematicSafetyCollider->SetPosition(position);
  SetCinematicSafetyColliderEnabled(true);
}

void KodamaManager::SetCinematicSafetyColliderEnabled(bool enabled) {
  if (m_CinematicSafetyCollider) m_CinematicSafetyCollider->SetActive(enabled);
}

}  // namespace Talvo
