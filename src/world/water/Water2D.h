#pragma once
// A body of water that moves on all four sides, and knows nobody but the girl.

#include "world/water/SpringWaterArea.h"

namespace Talvo {

class Water2D : public SpringWaterArea {
  COMPONENT(Water2D, SpringWaterArea);

 public:
  float GetDistanceToClosestSurface(const Vector3& worldPos) const override;   // to its top
  void Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal, float velocity,
              SplashIntensity intensity, SceneObject& obj, SplashType splashType) override;

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void PushSprings(Vector2 point, float velocity);
  void SplashAt(Collider& other, const CharacterController2D& girl, SplashIntensity intensity, SplashType splashType);
  void ShowSurface() override;
  Vector3 Rounded(const Vector3& vertex) const;

  bool m_SimulateSides = true;            // splashes reach the side that they are nearest to, not only top and bottom
  float m_SplashDetectionOffset = 0;      // without sides: how far above its middle the upper half begins
  float m_UnitsPerHorizontalSpring = 0.3f, m_UnitsPerVerticalSpring = 0.3f;
  float m_Roundness = 0;                  // how it is shown: from a rectangle, 0, to a drop, 1
  Ref<LineRenderer> m_Rim;                // optional
  std::vector<Vector3> m_Sheet;           // the vertices before they are rounded
};

}  // namespace Talvo
