#include "character/controller/CharacterController2D.h"

#include "core/Utils.h"
#include "platform/physics/Layers.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {

FIELDS(CharacterController2D, m_InitialPlatformMask, m_TriggerMask, m_GroundCharacterController,
       m_SwimCharacterController, m_FlyCharacterController, m_SlideCharacterController, m_ChaseCharacterController);

void CharacterController2D::OnCreate() {
  m_RigidBody = GetComponent<RigidBody>();
  m_CharacterControllerState.Root = &Object();
  m_CharacterControllerState.PlatformMask = m_InitialPlatformMask;
  for (const EnumTable::Row& type : EnumRows<ControllerType>())
    VariantOf(static_cast<ControllerType>(type.value)).Init(m_CharacterControllerState);
  for (int layer = 0; layer < Layers::Count; ++layer)
    if (!(m_TriggerMask & Layers::MaskOf(layer))) Layers::IgnoreCollision(Object().Layer(), layer);
}

// Whatever moved meanwhile does not drag the actor along when it comes back.
void CharacterController2D::OnDisable() {
  m_CharacterControllerState.ForgetParents();
  m_CharacterControllerState.Velocity = {};
}

float CharacterController2D::Mass() const { return m_RigidBody->Mass(); }

BaseCharacterController& CharacterController2D::VariantOf(ControllerType type) {
  switch (type) {
    case ControllerType::Ground: return m_GroundCharacterController;
    case ControllerType::Swim: return m_SwimCharacterController;
    case ControllerType::Fly: return m_FlyCharacterController;
    case ControllerType::Slide: return m_SlideCharacterController;
    case ControllerType::Chase: return m_ChaseCharacterController;
  }
  return *m_CurrentController;
}

void CharacterController2D::ActivateController(ControllerType type, bool checkIntegrity) {
  BaseCharacterController& next = VariantOf(type);
  if (&next == m_CurrentController) return;
  m_CurrentController->Deactivate();
  m_CurrentController = &next;
  next.Activate(checkIntegrity);
}

// --- the frame --------------------------------------------------------------------------------------------------

void CharacterController2D::Move(Vector2 displacement, bool jumping) {
  if (SkipSimulation) {
    m_CharacterControllerState.Velocity = {};
    m_CharacterControllerState.RememberParentPose();
    return;
  }
  FollowParent();
  m_MovedThisFrame = true;

  float deltaTime = Utils::DeltaTime;
  if (deltaTime > kMaxSimulationStep) {
    // The last step takes the remainder; the full ones leave it a length worth a step.
    int steps = static_cast<int>(deltaTime / kMaxSimulationStep);
    float step = kMaxSimulationStep;
    if (deltaTime - steps * step < kMinSimulationStep) step -= kMinSimulationStep / steps;
    Vector2 part = displacement * (step / deltaTime);
    for (int i = 0; i < steps; ++i) MoveUpdate(part, jumping, step);
    displacement -= part * steps;
    deltaTime -= step * steps;
  }
  if (deltaTime > 0) MoveUpdate(displacement, jumping, deltaTime);
  m_CharacterControllerState.FinishFrameUpdate();
}

void CharacterController2D::OnLateUpdate() {
  if (!std::exchange(m_MovedThisFrame, false)) return;
  FollowParent();
  m_CharacterControllerState.RememberParentPose();
}

void CharacterController2D::FollowParent() {
  const Vector2 movement = m_CharacterControllerState.ParentMovement();
  if (movement == Vector2()) return;
  Object().Translate(m_CurrentController->CheckParentMovement(movement));
  m_CharacterControllerState.IsCarried = true;
}

void CharacterController2D::MoveUpdate(Vector2 displacement, bool jumping, float deltaTime) {
  m_CharacterControllerState.PrepareMoveUpdate();
  m_CurrentController->PrepareMoveUpdate();
  m_CurrentController->Move(displacement, jumping, deltaTime);
  for (const CharacterHit& hit : m_CharacterControllerState.RaycastHitsThisFrame) OnControllerCollidedEvent.Raise(hit);
  m_CharacterControllerState.IgnoreOneWaySlopes = false;
}

}  // namespace Talvo
