#pragma once
// Water whose surface never moves: only a waterfall splashes.

#include "world/water/SplashingWaterArea.h"

namespace Talvo {

class SimpleWaterArea : public SplashingWaterArea {
  COMPONENT(SimpleWaterArea, SplashingWaterArea);

 public:
  // Only above or below, with no way to tell how far: she never floats here.
  float GetDistanceToClosestSurface(const Vector3& worldPos) const override;
  float GetDistanceToTopSurface(const Vector3& worldPos) const override;
  void Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal, float velocity,
              SplashIntensity intensity, SceneObject& obj, SplashType splashType) override;

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;   // her two colliders count as one: the first that comes and goes
  void OnTriggerExit(Collider& other) override;

 protected:
  Bounds WaterBounds() const { return m_Collider->WorldBounds(); }

 private:
  EnvironmentInteraction* Notices(const Collider& other) const;
  void SplashAtWaterfall(const EnvironmentInteraction& girl, Collider& other, SplashType splashType);

  bool m_IsWaterfall = false;             // there for her only once she can dive
  Ref<Collider> m_Collider;               // left out: the one beside it
};

}  // namespace Talvo
