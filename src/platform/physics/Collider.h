#pragma once
// The shapes of scene objects in the plane. Depth is ignored; rotation, uneven and mirrored scale are followed.
//
// A trigger volume reports contacts (Component.h) and lets everything pass; the others are solid to rays and bodies.
// Of two that touch, at least one belongs to a RigidBody that is not static: what stands still does not meet its like.
// A collider that is disabled, on an inactive object, or under a RigidBody that is not simulated touches nothing.

#include <span>
#include <vector>

#include "platform/Component.h"
#include "platform/physics/Shapes.h"

namespace platform {

class RigidBody;

class Collider : public Component {
  COMPONENT(Collider, Component);

 public:
  static constexpr int StepOrder = -10000;   // so that the creation of any other component finds the colliders there

  bool IsTrigger() const { return m_IsTrigger; }
  void SetTrigger(bool trigger);
  Vector2 Offset() const { return m_Offset; }   // from the object's origin, in its own space
  void SetOffset(Vector2 offset);

  Bounds WorldBounds() const;                // also of a disabled one
  bool Contains(Vector2 worldPoint) const;   // never true for an edge, nor for one that touches nothing
  RigidBody* AttachedBody() const;           // of its object or the nearest one above; none without

  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override { MarkReshaped(); }

 protected:
  // The convex pieces of this shape in the object's space, without the offset.
  virtual void Build(std::vector<ConvexShape>& pieces) const = 0;
  void MarkReshaped();   // after every change of what Build reads

 private:
  friend class PhysicsSpace;
  const std::vector<ConvexShape>& Pieces() const;

  bool m_IsTrigger = false;
  Vector2 m_Offset;

  mutable std::vector<ConvexShape> m_Pieces;
  mutable bool m_Reshaped = true;
  // Kept by PhysicsSpace.
  bool m_IsOn = false;
  std::uint64_t m_Presence = 0;              // a new number each time it begins to touch things; 0: it touches nothing
  std::size_t m_Index = 0;                   // among those present
  std::vector<int> m_Leaves;                 // its pieces in the search tree
  Bounds m_Bounds;
  RigidBody* m_Body = nullptr;
  std::uint64_t m_Search = 0;                // the last search that found it
  bool m_IsMoved = false;                    // since the last query
  bool m_IsChanged = false;                  // since the last physics step
};

// A line through points, without an inside.
class EdgeCollider : public Collider {
  COMPONENT(EdgeCollider, Collider);

 public:
  const std::vector<Vector2>& Points() const { return m_Points; }
  void SetPoints(std::vector<Vector2> points);

 private:
  void Build(std::vector<ConvexShape>& pieces) const override;
  std::vector<Vector2> m_Points;
};

class BoxCollider : public Collider {
  COMPONENT(BoxCollider, Collider);

 public:
  Vector2 Size() const { return m_Size; }
  void SetSize(Vector2 size);

 private:
  void Build(std::vector<ConvexShape>& pieces) const override;
  Vector2 m_Size{1, 1};
};

// Stays a circle under uneven scale: the larger side counts.
class CircleCollider : public Collider {
  COMPONENT(CircleCollider, Collider);

 public:
  float Radius() const { return m_Radius; }

 private:
  void Build(std::vector<ConvexShape>& pieces) const override;
  float m_Radius = 0.5f;
};

// One or more closed outlines, each filled; they may be concave.
class PolygonCollider : public Collider {
  COMPONENT(PolygonCollider, Collider);

 public:
  const std::vector<std::vector<Vector2>>& Paths() const { return m_Paths; }
  void SetPaths(std::vector<std::vector<Vector2>> paths);

 private:
  void Build(std::vector<ConvexShape>& pieces) const override;
  std::vector<std::vector<Vector2>> m_Paths;
};

}  // namespace platform
