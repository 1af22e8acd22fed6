#include "character/controller/FlyCharacterController.h"

namespace Talvo {

FIELDS(FlyCharacterController, m_BoxCollider);

::platform::Collider* FlyCharacterController::Shape() const { return m_BoxCollider; }

Vector2 FlyCharacterController::Move(Vector2 displacement, bool, float deltaTime) {
  if (deltaTime > 0) m_CharacterState->Velocity = displacement / deltaTime;
  ApplyMovement(displacement);
  return displacement;
}

}  // namespace Talvo
