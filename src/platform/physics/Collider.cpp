/*
 * Turns the settings of a collider into convex pieces in its object's space and tells PhysicsSpace
 * when something about it changes. A new shape only marks the pieces as stale; Pieces builds them
 * when they are next asked for. Questions about the world, such as bounds and containment, are
 * passed on to PhysicsSpace.
 */
#include "platform/physics/Collider.h"

#include "platform/physics/PhysicsSpace.h"

namespace platform {

FIELDS(Collider, m_IsTrigger, m_Offset);
FIELDS(EdgeCollider, m_Points);
FIELDS(BoxCollider, m_Size);
FIELDS(CircleCollider, m_Radius);
FIELDS(PolygonCollider, m_Paths);

void Collider::OnEnable() { PhysicsSpace::Switch(*this, true); }
void Collider::OnDisable() { PhysicsSpace::Switch(*this, false); }

void Collider::SetTrigger(bool trigger) {
  if (trigger == m_IsTrigger) return;
  // Before the assignment, so that it is withdrawn as what it was until now.
  PhysicsSpace::Withdraw(*this);
  m_IsTrigger = trigger;
}

void Collider::SetOffset(Vector2 offset) {
  m_Offset = offset;
  PhysicsSpace::MarkMoved(*this);
}

Bounds Collider::WorldBounds() const { return PhysicsSpace::GetBounds(*this); }

bool Collider::Contains(Vector2 worldPoint) const { return PhysicsSpace::Contains(*this, worldPoint); }

RigidBody* Collider::AttachedBody() const { return BodySimulation::FindBody(&Object()); }

void Collider::MarkReshaped() {
  PhysicsSpace::Withdraw(*this);
  m_Reshaped = true;
}

const std::vector<ConvexShape>& Collider::Pieces() const {
  if (m_Reshaped) {
    // Build only appends, so the old pieces must go first.
    m_Pieces.clear();
    Build(m_Pieces);
    m_Reshaped = false;
  }
  return m_Pieces;
}

void EdgeCollider::SetPoints(std::vector<Vector2> points) {
  m_Points = std::move(points);
  MarkReshaped();
}

void EdgeCollider::Build(std::vector<ConvexShape>& pieces) const {
  // n points give n - 1 segments; none or one give nothing.
  for (std::size_t i = 1; i < m_Points.size(); ++i) pieces.push_back({{m_Points[i - 1], m_Points[i]}, 2});
}

void BoxCollider::SetSize(Vector2 size) {
  m_Size = size;
  MarkReshaped();
}

void BoxCollider::Build(std::vector<ConvexShape>& pieces) const {
  // With a negative size the corners would still have to run counter-clockwise for the area test
  // in CreateFixture, hence the absolute values.
  Vector2 half(std::abs(m_Size.x) / 2, std::abs(m_Size.y) / 2);
  pieces.push_back({{-half, {half.x, -half.y}, half, {-half.x, half.y}}, 4});
}

void CircleCollider::Build(std::vector<ConvexShape>& pieces) const { pieces.push_back({{{}}, 1, std::abs(m_Radius)}); }

void PolygonCollider::SetPaths(std::vector<std::vector<Vector2>> paths) {
  m_Paths = std::move(paths);
  MarkReshaped();
}

void PolygonCollider::Build(std::vector<ConvexShape>& pieces) const {
  for (const std::vector<Vector2>& path : m_Paths) FillOutline(path, pieces);
}

}  // namespace platform
