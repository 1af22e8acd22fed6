#pragma once
// What the movement variants of an actor share: where it stands, what it touches, which way is down.

#include <optional>
#include <vector>

#include "core/lines/CustomEdgeCollider.h"
#include "platform/physics/Physics.h"
#include "platform/scene/Listeners.h"

namespace Talvo {

// What the last step touched.
struct CharacterCollisionState {
  bool Right = false, Left = false, Above = false, Below = false;
  bool BecameGroundedThisFrame = false, WasGroundedLastFrame = false;
  bool MovingDownSlope = false;
  float SlopeAngle = 0;            // degrees, positive where the ground rises to the right

  bool HasCollision() const { return Below || Right || Left || Above; }
  bool HasHorizontalCollision() const { return Right || Left; }
  void PrepareFrameUpdate();
  std::string ToString() const;
};

// What a ray of the last step ran into.
struct CharacterHit {
  Vector2 point, normal;
  float distance = 0;
  Ref<Collider> collider;

  SceneObject* Object() const { return collider ? &collider->Object() : nullptr; }
};

class CharacterControllerState {
 public:
  using ObjectSet = std::vector<Ref<SceneObject>>;
  static bool Contains(const ObjectSet& set, const SceneObject* object);
  static void Add(ObjectSet& set, SceneObject* object);   // once

  std::uint32_t PlatformMask = 0;  // the layers that are solid to this actor
  Ref<SceneObject> Root;

  Vector2 Velocity, LandingVelocity;   // units per second; the second is that of the last landing
  CharacterCollisionState CollisionState;
  std::vector<CharacterHit> RaycastHitsThisFrame;   // in the order found
  void AddHit(const RaycastHit& hit) { RaycastHitsThisFrame.push_back({hit.point, hit.normal, hit.distance, hit.collider}); }
  bool HasHit(const SceneObject* object) const;

  // --- the ground: this step's, and the last one, which stays known in the air
  Ref<SceneObject> GroundObject, PreviousGroundObject;
  Ref<CustomEdgeCollider> CustomGroundObject, LastValidCustomGroundObject;
  int GroundEdgeIndex = -1, LastValidGroundEdgeIndex = -1;
  std::optional<EdgeInformation> GroundEdgeInfo;
  EdgeInformation LastValidGroundEdgeInfo;
  Vector3 GroundPosition;
  void SetGroundCollision(SceneObject* ground, Vector2 contactPoint);
  void ResetGroundCollision();

  // --- the moving object that carries the actor
  SceneObject* Parent() const;
  CustomEdgeCollider* CustomParent() const;
  void SetParent(SceneObject* parent);
  void ForgetParents();            // the one kept in the air too
  void RememberParentPose();
  Vector2 ParentMovement() const;  // where the parent's motion since then takes the actor, turning included
  bool IsCarried = false;          // the parent has moved since the last step

  // --- gravity
  bool Inversed() const { return m_Inversed; }
  void SetInversed(bool inversed); // a change forgets the ground
  Vector2 Up() const { return {0, m_Inversed ? -1.0f : 1.0f}; }
  Vector2 Down() const { return -Up(); }
  bool IsUpwardMovement(Vector2 displacement) const { return displacement.y != 0 && Sign(displacement.y) == Up().y; }
  bool IsDownwardMovement(Vector2 displacement) const { return IsUpwardMovement(-displacement); }
  Listeners<> OnGravityChanged;

  // --- what rays pass through: an object stays ignored for as long as they keep meeting it
  ObjectSet IgnoredObjects, IgnoredObjectsThisFrame;   // collected by this step, and read by it
  void IgnoreOneWayGround();       // drops through the line underfoot, where that allows it

  bool AttachToSlide = false;
  bool Breaking = false;           // breakable edges are hit, one a move
  bool HitAnEdgeThisFrame = false;
  bool IgnoreOneWaySlopes = false; // for one step

  void PrepareMoveUpdate();        // before each step
  void FinishFrameUpdate();        // after the frame's last one

 private:
  bool m_Inversed = false;
  Ref<SceneObject> m_GroundParent, m_PreviousGroundParent;
  Ref<CustomEdgeCollider> m_CustomGroundParent, m_PreviousCustomGroundParent;
  bool m_KeepPreviousParenting = false;
  Vector3 m_LastParentPosition;
  Quaternion m_LastParentRotation;
};

}  // namespace Talvo
