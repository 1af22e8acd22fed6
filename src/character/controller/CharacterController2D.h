#pragma once
// The kinematic body of an actor. Its context computes a displacement and calls Move once a frame; the body follows the
// ground that carries it, cuts long frames into steps, and hands each to the variant of movement that is active.

#include "character/controller/ChaseCharacterController.h"
#include "character/controller/FlyCharacterController.h"
#include "character/controller/GroundCharacterController.h"
#include "character/controller/SlideCharacterController.h"
#include "character/controller/SwimCharacterController.h"

namespace Talvo {

class CharacterController2D : public Component {
  COMPONENT(CharacterController2D, Component);

 public:
  NESTED_ENUM_TABLE(ControllerType, Ground = 0, Swim = 1, Fly = 2, Slide = 3, Chase = 4);
  static constexpr float kMaxSimulationStep = 0.05f;   // seconds
  static constexpr float kMinSimulationStep = 0.01f;

  void Move(Vector2 displacement, bool jumping);       // of this frame, in world units
  void ActivateController(ControllerType type, bool checkIntegrity);
  void IgnoreOneWayGroundThisFrame() { m_CharacterControllerState.IgnoreOneWayGround(); }
  void SetIgnoreOneWaySlopes(bool ignore) { m_CharacterControllerState.IgnoreOneWaySlopes = ignore; }
  bool SkipSimulation = false;                         // Move does nothing, and she stands still

  Listeners<const CharacterHit&> OnControllerCollidedEvent;   // for each ray that hit in a step

  CharacterControllerState& State() { return m_CharacterControllerState; }
  const CharacterControllerState& State() const { return m_CharacterControllerState; }
  bool IsGrounded() const { return State().CollisionState.Below; }
  Vector2 Velocity() const { return State().Velocity; }
  void SetVelocity(Vector2 velocity) { State().Velocity = velocity; }
  Vector2 LandingVelocity() const { return State().LandingVelocity; }
  const std::optional<EdgeInformation>& GroundEdgeInformation() const { return State().GroundEdgeInfo; }
  const EdgeInformation& LastValidGroundEdgeInformartion() const { return State().LastValidGroundEdgeInfo; }
  float Mass() const;
  ::platform::Collider* Collider() const { return m_CurrentController->GetCollider(); }
  ::Talvo::ChaseCharacterController& ChaseCharacterController() { return m_ChaseCharacterController; }

  void OnCreate() override;
  void OnLateUpdate() override;   // the ground may have moved after her
  void OnDisable() override;

 private:
  void FollowParent();
  void MoveUpdate(Vector2 displacement, bool jumping, float deltaTime);
  BaseCharacterController& VariantOf(ControllerType type);

  std::uint32_t m_InitialPlatformMask = 0;             // layers that are solid to this actor
  std::uint32_t m_TriggerMask = 0;                     // layers whose trigger volumes notice it
  GroundCharacterController m_GroundCharacterController;
  SwimCharacterController m_SwimCharacterController;
  FlyCharacterController m_FlyCharacterController;
  SlideCharacterController m_SlideCharacterController;
  ::Talvo::ChaseCharacterController m_ChaseCharacterController;
  CharacterControllerState m_CharacterControllerState;
  BaseCharacterController* m_CurrentController = &m_GroundCharacterController;
  bool m_MovedThisFrame = false;
  Ref<RigidBody> m_RigidBody;
};

}  // namespace Talvo
