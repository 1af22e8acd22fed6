#pragma once
// Plain water: she swims in it, and its surface never moves.

#include "world/water/WaterArea.h"

namespace Talvo {

class PrototypeWaterArea : public WaterArea {
  COMPONENT(PrototypeWaterArea, WaterArea);

 public:
  float GetDistanceToClosestSurface(const Vector3& worldPos) const override;
  float GetDistanceToTopSurface(const Vector3& worldPos) const override;
  void Splash(const Vector3&, const Vector3&, const Vector3&, float, SplashIntensity, SceneObject&,
              SplashType) override {}

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  bool Notices(const Collider& other) const;

  bool m_IsWaterfall = false;             // there for her only once she can dive
  Ref<Collider> m_Collider;               // left out: the one beside it
  bool m_GhostHackIsInside = false;       // her colliders count as one: the first that comes, the first that goes
  Vector2 m_TopCenter;                    // in its own space
};

}  // namespace Talvo
