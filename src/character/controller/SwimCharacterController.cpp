/*
 * Cuts a step short where the circle would enter something, then lets the lost part run on along
 * the surface met. Move hands the displacement to CheckCollisionsFromCenter, which sweeps the fan
 * of rays up to twice, and RayCast2D decides for each ray what is solid. What remains is filtered,
 * sets the velocity and is applied.
 */
#include "character/controller/SwimCharacterController.h"

namespace Talvo {

FIELDS(SwimCharacterController, m_CircleCollider, m_NumOfRays);

::platform::Collider* SwimCharacterController::Shape() const { return m_CircleCollider; }

void SwimCharacterController::Activate(bool checkIntegrity) {
  BaseCharacterController::Activate(checkIntegrity);
  m_CharacterState->ForgetParents();
  if (checkIntegrity) CheckColliderIntegrity();
}

Vector2 SwimCharacterController::Move(Vector2 displacement, bool, float deltaTime) {
  // So short a step has no useful direction to aim the fan by; it becomes exactly zero, and so
  // does the velocity.
  if (LengthSquared(displacement) <= SqrZeroMovementThreshold) {
    displacement = {};
  } else {
    CheckCollisionsFromCenter(displacement);
    FilterDeltaMovement(displacement);
  }
  if (deltaTime > 0) m_CharacterState->Velocity = displacement / deltaTime;
  ApplyMovement(displacement);
  return displacement;
}

void SwimCharacterController::CheckCollisionsFromCenter(Vector2& displacement) const {
  const SceneObject& root = *m_CharacterState->Root;
  Vector2 center(root.Position());
  float radius = m_CircleCollider->Radius() * std::abs(root.WorldScale().x);
  Vector2 asked = displacement, normal;
  if (!CheckCircleCollision(center, radius, displacement, normal)) return;

  // What the walls took away goes along them.
  Vector2 rest = asked - displacement;
  // Only the part along the wall stays. With (2, -1) asked, (1.2, -0.4) left and the normal (0,
  // 1), the rest (0.8, -0.6) becomes (0.8, 0).
  rest -= normal * Dot(rest, normal);
  if (LengthSquared(rest) <= SqrZeroMovementThreshold) return;
  displacement += rest;
  // The added way may lead into another wall; what is lost this time is not given back.
  CheckCircleCollision(center, radius, displacement, normal);
}

// Pulls the movement back wherever the rim would pass through something; `normal` is the mean of what was met.
bool SwimCharacterController::CheckCircleCollision(Vector2 center, float radius, Vector2& movement,
                                                   Vector2& normal) const {
  normal = {};
  int hits = 0;
  float turn = m_NumOfRays > 1 ? 180.0f / (m_NumOfRays - 1) : 0;
  // Seven rays stand 30 degrees apart and begin at -90 from the way ahead, as 7 / -2 is cut to -3.
  Vector2 rim = Rotate(Normalize(movement) * radius, m_NumOfRays / -2 * turn);
  for (int i = 0; i < m_NumOfRays && LengthSquared(movement) > SqrZeroMovementThreshold; ++i, rim = Rotate(rim, turn)) {
    Vector2 end = center + rim + movement;
    RaycastHit hit = RayCast2D(center, end - center, Distance(center, end));
    if (!hit) continue;
    // Puts this point of the rim back onto the hit. The rays after it start from the shortened
    // movement.
    movement -= end - hit.point;
    normal += hit.normal;
    ++hits;
  }
  if (hits > 0) normal = normal / static_cast<float>(hits);
  return hits > 0;
}

// Breakable edges are solid here, and nothing is broken.
RaycastHit SwimCharacterController::RayCast2D(Vector2 origin, Vector2 direction, float distance) const {
  CharacterControllerState& state = *m_CharacterState;
  for (const RaycastHit& hit : CastThroughAll(origin, direction, distance)) {
    if (state.Contains(state.IgnoredObjectsThisFrame, hit.object)) {
      state.Add(state.IgnoredObjects, hit.object);
      continue;
    }
    auto* line = hit.object->GetComponent<CustomEdgeCollider>();
    // Such a line is passed when the side that was hit faces down, and holds otherwise.
    if (line && Dot(hit.normal, state.Down()) > 0 && line->VertexAtPosition(hit.point).IsOneWay()) continue;
    return hit;
  }
  return {};
}

// The shape before may have been narrower or stood deeper: the circle rises until it lies on what is beneath.
void SwimCharacterController::CheckColliderIntegrity() const {
  const SceneObject& root = *m_CharacterState->Root;
  Vector2 up = m_CharacterState->Up();
  float radius = std::abs(m_CircleCollider->Radius() * root.WorldScale().y);
  float correction = 0;
  // Three rays go down from the height of the circle's top to that of its bottom, at its left,
  // middle and right. With a radius of 0.5, ground met after 0.8 lifts it by 0.2.
  RayRow row{Vector2(root.Position()) + up * radius - Vector2(radius, 0), {radius, 0}, 3, -up, 2 * radius};
  CastRow(row, {.ignoreOneWay = true, .keepIgnored = false}, [&](const Surface& ground, RayRow&) {
    correction = Max(correction, 2 * radius - ground.distance);
  });
  ApplyMovement(up * correction);
}

}  // namespace Talvo
