#pragma once
// What is grey until the girl's song covers enough of it at one time. Then it is revealed for good. It hears her only
// within a SingColorComponentCluster (templates/volumes/Song.json).

#include "audio/AudioEventRef.h"
#include "platform/physics/Collider.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

class BaseSingColorComponent : public PersistentComponent {
  COMPONENT(BaseSingColorComponent, PersistentComponent);

 public:
  bool IsDiscovered() const { return m_IsDiscovered; }

  void OnLoad() override;                          // spreads the points over the shape where level data has none

  // For the singer: each frame of a wave that comes near, and when she falls silent.
  bool IsInsideSingRadius(Vector2 center, float radius) const;
  void UpdateCoverage(Vector2 center, float sqrRadius);
  void ResetCoverage();
  float GetPercentageCovered(Vector2 center, float sqrRadius) const;   // 0..1; 1 once it is discovered

 protected:
  virtual void OnDiscovered() = 0;
  virtual void AfterDeserialize() = 0;             // whether it was discovered is known
  virtual void OnCoverageUpdate(float percentage) { (void)percentage; }

  void DeserializeObject(Json& objectJSON) override;
  void SerializeObject(Json& objectJSON) override;

 private:
  Ref<Collider> ShapeToCover;                      // from which these are made; in the world
  std::vector<Vector3> PointsToCover;
  Vector3 ShapeCenter;
  float ShapeRadius = 0;
  float PercentageNeededToDiscover = 0.8f;         // 0..1
  AudioEventRef AudioEventOnDiscovered;
  bool IsAchievementObject = false;
  bool m_IsDiscovered = false;
};

}  // namespace Talvo
