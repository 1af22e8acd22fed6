#pragma once
// Plain water: she swims in it, and it never splashes.

#include "world/water/SimpleWaterArea.h"

namespace Talvo {

class PrototypeWaterArea : public SimpleWaterArea {
  COMPONENT(PrototypeWaterArea, SimpleWaterArea);

 public:
  float GetDistanceToClosestSurface(const Vector3& worldPos) const override;
  float GetDistanceToTopSurface(const Vector3& worldPos) const override;
  void Splash(const Vector3&, const Vector3&, const Vector3&, float, SplashIntensity, SceneObject&,
              SplashType) override {}

  void OnCreate() override;

 private:
  Vector2 m_TopCenter;                    // in its own space
};

}  // namespace Talvo
