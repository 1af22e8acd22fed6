#pragma once
// Swims as a circle: a fan of rays sweeps the side it moves to, and what a wall takes from a movement goes along the
// wall. It never stands on anything.

#include "character/controller/BaseCharacterController.h"

namespace Talvo {

class SwimCharacterController : public BaseCharacterController {
 public:
  void Activate(bool checkIntegrity) override;
  Vector2 Move(Vector2 displacement, bool jumping, float deltaTime) override;

 protected:
  ::platform::Collider* Shape() const override;

 private:
  void CheckCollisionsFromCenter(Vector2& displacement) const;
  bool CheckCircleCollision(Vector2 center, float radius, Vector2& movement, Vector2& normal) const;
  RaycastHit RayCast2D(Vector2 origin, Vector2 direction, float distance) const;
  void CheckColliderIntegrity() const;

  Ref<CircleCollider> m_CircleCollider;
  int m_NumOfRays = 7;
  RECORD(SwimCharacterController);
};

}  // namespace Talvo
