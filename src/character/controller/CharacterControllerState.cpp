#include "character/controller/CharacterControllerState.h"

#include <algorithm>

namespace Talvo {

void CharacterCollisionState::PrepareFrameUpdate() {
  bool wasGrounded = Below;
  *this = {};
  WasGroundedLastFrame = wasGrounded;
}

std::string CharacterCollisionState::ToString() const {
  auto text = [](bool value) { return value ? "True" : "False"; };
  char angle[32];
  std::snprintf(angle, sizeof angle, "%g", SlopeAngle);
  return std::string("[CharacterCollisionState] r: ") + text(Right) + ", l: " + text(Left) + ", a: " + text(Above) +
         ", b: " + text(Below) + ", movingDownSlope: " + text(MovingDownSlope) + ", angle: " + angle +
         ", wasGroundedLastFrame: " + text(WasGroundedLastFrame) + ", becameGroundedThisFrame: " +
         text(BecameGroundedThisFrame);
}

bool CharacterControllerState::Contains(const ObjectSet& set, const SceneObject* object) {
  return std::any_of(set.begin(), set.end(), [&](const Ref<SceneObject>& o) { return o.Get() == object; });
}

void CharacterControllerState::Add(ObjectSet& set, SceneObject* object) {
  if (!Contains(set, object)) set.push_back(object);
}

bool CharacterControllerState::HasHit(const SceneObject* object) const {
  return std::any_of(RaycastHitsThisFrame.begin(), RaycastHitsThisFrame.end(),
                     [&](const CharacterHit& hit) { return hit.Object() == object; });
}

// --- the frame --------------------------------------------------------------------------------------------------

void CharacterControllerState::PrepareMoveUpdate() {
  if (m_GroundParent || !m_KeepPreviousParenting) {
    m_PreviousGroundParent = m_GroundParent;
    m_PreviousCustomGroundParent = m_CustomGroundParent;
    m_KeepPreviousParenting = m_CustomGroundParent && m_CustomGroundParent->CharacterParenting();
  }
  SetParent(nullptr);
  PreviousGroundObject = GroundObject;
  GroundObject = nullptr;
  CustomGroundObject = nullptr;
  GroundEdgeInfo.reset();
  GroundEdgeIndex = -1;
  CollisionState.PrepareFrameUpdate();
  RaycastHitsThisFrame.clear();
  std::swap(IgnoredObjects, IgnoredObjectsThisFrame);
  IgnoredObjects.clear();
}

void CharacterControllerState::FinishFrameUpdate() {
  HitAnEdgeThisFrame = IsCarried = false;
  RememberParentPose();
}

// --- the ground -------------------------------------------------------------------------------------------------

void CharacterControllerState::SetGroundCollision(SceneObject* ground, Vector2 contactPoint) {
  SetParent(ground);
  CollisionState.Below = true;
  GroundObject = ground;
  CustomGroundObject = m_CustomGroundParent;
  GroundEdgeInfo.reset();
  GroundEdgeIndex = -1;
  if (!ground) return;
  GroundPosition = ground->Position();
  if (!CustomGroundObject) return;
  LastValidCustomGroundObject = CustomGroundObject;
  int index = CustomGroundObject->GetVertexIndexAtPosition(contactPoint);
  EdgeInformation edge;
  if (!CustomGroundObject->GetEdgeInformationAtIndex(index, edge)) return;
  GroundEdgeInfo = LastValidGroundEdgeInfo = edge;
  GroundEdgeIndex = LastValidGroundEdgeIndex = index;
}

void CharacterControllerState::ResetGroundCollision() {
  SetParent(nullptr);
  PreviousGroundObject = GroundObject = nullptr;
  CustomGroundObject = nullptr;
  GroundEdgeInfo.reset();
  GroundEdgeIndex = -1;
  CollisionState.Below = CollisionState.WasGroundedLastFrame = false;
}

void CharacterControllerState::IgnoreOneWayGround() {
  if (CustomGroundObject && CustomGroundObject->VertexAtPosition(Vector2(Root->Position())).IsIgnorableOneWay())
    Add(IgnoredObjects, GroundObject);
}

void CharacterControllerState::SetInversed(bool inversed) {
  if (inversed == m_Inversed) return;
  ResetGroundCollision();
  m_Inversed = inversed;
  OnGravityChanged.Raise();
}

// --- what carries the actor -------------------------------------------------------------------------------------

SceneObject* CharacterControllerState::Parent() const {
  return !m_GroundParent && m_KeepPreviousParenting ? m_PreviousGroundParent : m_GroundParent;
}

CustomEdgeCollider* CharacterControllerState::CustomParent() const {
  return !m_GroundParent && m_KeepPreviousParenting ? m_PreviousCustomGroundParent : m_CustomGroundParent;
}

void CharacterControllerState::SetParent(SceneObject* parent) {
  m_GroundParent = parent;
  m_CustomGroundParent = parent ? parent->GetComponent<CustomEdgeCollider>() : nullptr;
}

void CharacterControllerState::ForgetParents() {
  SetParent(nullptr);
  m_KeepPreviousParenting = false;
}

void CharacterControllerState::RememberParentPose() {
  SceneObject* parent = Parent();
  if (!parent) return;
  m_LastParentPosition = parent->Position();
  m_LastParentRotation = parent->Rotation();
}

Vector2 CharacterControllerState::ParentMovement() const {
  SceneObject* parent = Parent();
  CustomEdgeCollider* line = CustomParent();
  if (!parent || (line && line->SkipCharacterParenting())) return {};
  Quaternion turn = Inverse(m_LastParentRotation) * parent->Rotation();
  Vector3 arm = Root->Position() - parent->Position();
  return Vector2(parent->Position() - m_LastParentPosition + turn * arm - arm);
}

}  // namespace Talvo
