#pragma once

#include "world/flaps/FlapArea.h"

namespace Talvo {

// A cluster of butterflies that carries one flap each time she comes.
class LightnessFlapComponent : public FlapArea {
  COMPONENT(LightnessFlapComponent, FlapArea);

 public:
  float FlapSpeed = 15;
  float FlapMaxAngle = 60;   // degrees

  bool IsUsed() const { return m_Used; }   // she has prepared a flap since she came

  float Speed() const override { return FlapSpeed; }
  Vector2 GetDirection(const Vector3&) const override { return Vector2(Object().Up()); }
  float GetMaxAngle(const Vector3&) const override { return FlapMaxAngle; }
  void Prepare() override;
  void Flap(const Vector3&) override {}

 protected:
  void OnExitTrigger(SceneObject& object) override;

 private:
  bool m_Used = false;
};

}  // namespace Talvo
