#pragma once
// Walks, jumps and falls as a box: a column of rays looks where it goes sideways, a row where it rises or falls. It
// climbs walkable slopes, stops at walls, passes one-way lines from beneath, and follows the ground that carries it.

#include "character/controller/BaseCharacterController.h"
#include "platform/math/Curve.h"

namespace Talvo {

class GroundCharacterController : public BaseCharacterController {
 public:
  void Activate(bool checkIntegrity) override;
  void PrepareMoveUpdate() override;
  Vector2 CheckParentMovement(Vector2 displacement) override;
  Vector2 Move(Vector2 displacement, bool jumping, float deltaTime) override;

 protected:
  ::platform::Collider* Shape() const override;

  void PrimeRaycastOrigins();
  std::optional<float> ThrowVerticalSlopeRay(Vector2 origin, Vector2 displacement) const;   // the slope of the ground
  void MoveHorizontally(Vector2& displacement, bool jumping);
  void MoveVertically(Vector2& displacement);

  // The corners of the box, inset by the skin. The bottom ones face gravity.
  struct CharacterRaycastOrigins {
    Vector2 TopLeft, TopRight, BottomRight, BottomLeft;
    Vector2 BottomCenter() const { return (BottomLeft + BottomRight) * 0.5f; }
  };
  CharacterRaycastOrigins m_RaycastOrigins;
  Ref<BoxCollider> m_BoxCollider;

 private:
  float SlopeOf(const Surface& surface) const;
  bool IsWalkable(const Surface& surface) const;
  void HandleVerticalSlope(Vector2 displacement) const;
  bool HandleHorizontalSlope(const Surface& surface, Vector2& displacement, bool jumping);
  bool StopBeforeWallOnSlope(const Surface& slope, Vector2& displacement) const;
  bool HandleOneWaySlopes(const Surface& surface) const;
  float RoomAbove(float aside, float height) const;
  void HandleTwoWayCross(Vector2 displacement) const;
  bool LeadsBeneath(const RaycastHit& line, const RaycastHit& ground, float side) const;

  struct Probe {
    Vector2 origin, direction;
    bool checkGround = false;
  };
  Vector2 CheckPenetration(std::initializer_list<Probe> probes, float reach, Vector2 displacement) const;
  void CheckHorizontalSides(Vector2& displacement);
  void CheckHorizontalColliderIntegrity(Vector2& displacement);
  void CheckVerticalColliderIntegrity(Vector2& displacement);
  void CheckFullVerticalIntegrity(Vector2& displacement) const;
  void CheckColliderIntegrityOnActivation() const;
  void CheckSimpleCollision(const RayRow& row, float skin, Vector2& movement) const;
  void UpdateCharacterState(Vector2 displacement, float deltaTime) const;

  Vector2 m_SkinWidth{0.15f, 0.18f};       // from the sides of the box to where its rays start
  int m_TotalHorizontalRays = 5;
  int m_TotalVerticalRays = 3;
  float m_SlopeLimit = 60;                 // degrees; what is steeper is a wall
  Curve m_SlopeSpeedMultiplier{{-90, 1.5f}, {0, 1}, {90, 0}};   // by degrees uphill
  float m_TwoWayRayDistance = 0.4f;        // how far below the box another line makes a crossing
  float m_SlopeCheckRayDistance = 0.15f;   // how far below the box the ground is kept

  float m_VerticalDistanceBetweenRays = 0, m_HorizontalDistanceBetweenRays = 0;
  Vector2 m_CollisionCorrection;           // what only leaves a penetration in this step: no speed
  bool m_IsGoingUpSlope = false;
  RECORD(GroundCharacterController);
};

}  // namespace Talvo
