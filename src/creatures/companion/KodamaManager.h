#pragma once
// The companions of a level, and the apples that lie there for them. Everybody who does not know the companion finds it
// here; each answer is none in a level without one.

#include "core/GameplayManager.h"
#include "creatures/companion/KodamaAIComponent.h"

namespace platform {
class SpriteRenderer;
}

namespace Talvo {

class KodamaManager : public GameplayManager {
  COMPONENT(KodamaManager, GameplayManager);

 public:
  static KodamaAIComponent* GetKodamaComponent();       // the first one
  static KodamaContextFSM* GetKodamaContextFSM();
  static SpriteRenderer* GetKodamaSpriteRenderer();
  static SceneObject* GetKodamaObject();
  static Vector3 GetKodamaPosition();                   // the origin when there is none

  void RegisterKodama(KodamaAIComponent& kodama) { m_Kodamas.push_back(&kodama); }
  KodamaAIComponent* GetKodamaAIComponent() const;      // the first that is still there

  // --- apples that may be picked up
  void RegisterApple(AppleObject* apple);
  void RemoveApple(const AppleObject& apple);           // however often it was registered
  void ClearApples() { m_KodamaApples.clear(); }
  bool AvailableApplesToPickup() const { return GetClosestApple() != nullptr; }
  AppleObject* GetClosestApple() const;                 // to the first companion

  // --- sequences
  void ApplySettingsToAllKodamas(const KodamaAIComponent::KodamaAISettings& newKodamaSettings,
                                 SceneObject* initialPositionTarget = nullptr);
  void ApplyEndSettingsToAllKodamas(SceneObject* initialPositionTarget = nullptr);
  void DisableAllKodamasObject();
  void KodamaTutorialAppleFallen(const Vector3& position);   // the third one closes the way there
  void SetCinematicSafetyColliderEnabled(bool enabled);

 private:
  template <class F>
  void ForEachAt(SceneObject* place, F&& apply);

  std::vector<Ref<AppleObject>> m_KodamaApples;
  Ref<SceneObject> m_CinematicSafetyCollider;
  int m_KodamaTutorialApplesDrop = 0;
  std::vector<Ref<KodamaAIComponent>> m_Kodamas;
};

}  // namespace Talvo
