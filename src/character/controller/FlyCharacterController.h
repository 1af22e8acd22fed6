#pragma once
// Flies through everything.

#include "character/controller/BaseCharacterController.h"

namespace Talvo {

class FlyCharacterController : public BaseCharacterController {
 public:
  ::platform::Collider* GetCollider() const override { return nullptr; }
  Vector2 Move(Vector2 displacement, bool jumping, float deltaTime) override;

 protected:
  ::platform::Collider* Shape() const override;

 private:
  Ref<BoxCollider> m_BoxCollider;
  RECORD(FlyCharacterController);
};

}  // namespace Talvo
