#include "character/controller/SlideCharacterController.h"

#include "core/Utils.h"

namespace Talvo {

FIELDS(SlideCharacterController, m_CheckNextSlideRayDistance);

namespace {

constexpr int MostLinesInAStep = 8;   // lines that lead into each other in a ring would never end

// The point of a segment above or below another point.
float HeightAt(Vector2 start, Vector2 end, Vector2 point) {
  if (std::abs(end.x - start.x) < BaseCharacterController::ZeroMovementThreshold)
    return Clamp(point.y, Min(start.y, end.y), Max(start.y, end.y));
  return start.y + (point.x - start.x) * (end.y - start.y) / (end.x - start.x);
}

}  // namespace

// The middle of the side that rides the line.
Vector2 SlideCharacterController::CalculateSlidingPoint() const {
  Bounds box = m_BoxCollider->WorldBounds();
  return {box.Center().x, m_CharacterState->Inversed() ? box.max.y : box.min.y};
}

Vector2 SlideCharacterController::Move(Vector2 displacement, bool jumping, float deltaTime) {
  CharacterControllerState& state = *m_CharacterState;
  if (jumping) {
    state.AttachToSlide = false;
    return GroundCharacterController::Move(displacement, true, deltaTime);
  }

  // What it stood on carries it on, without a look.
  Vector2 slidingPoint = CalculateSlidingPoint();
  state.SetGroundCollision(state.PreviousGroundObject, slidingPoint);
  state.AttachToSlide = state.CustomGroundObject && state.LastValidGroundEdgeInfo.IsSlide();
  if (state.AttachToSlide) {
    float correction = 0;
    Vector2 movement = MoveAttachedToSlide(slidingPoint, displacement.x, correction);
    FilterDeltaMovement(movement);
    ApplyMovement(movement);
    if (state.AttachToSlide) {
      UpdateCharacterState(movement, correction, deltaTime);
      return movement;
    }
  }
  Vector2 movement = MoveOnGround({displacement.x, 0});
  UpdateCharacterState(movement, 0, deltaTime);
  return movement;
}

// Goes the length of the displacement along the line, and over to the next one. `correction` is the part of the way
// that only brought the point onto the lines.
Vector2 SlideCharacterController::MoveAttachedToSlide(Vector2 start, float displacement, float& correction) const {
  CharacterControllerState& state = *m_CharacterState;
  Vector2 at = start;
  float left = std::abs(displacement);
  for (int lines = 0; lines < MostLinesInAStep; ++lines) {
    const CustomEdgeCollider& line = *state.CustomGroundObject;
    int segment = line.GetVertexIndexAtPositionNoClamping(at);
    if (segment < 0) break;
    bool forward = displacement * Sign(line.Object().WorldScale().x) * (line.IsInverted() ? -1 : 1) >= 0;

    float height = HeightAt(line.GetWorldPositionAtIndex(segment), line.GetWorldPositionAtIndex(segment + 1), at);
    correction += height - at.y;
    at.y = height;

    Vector2 before = at;
    for (; segment >= 0 && segment + 1 < line.GetPointsCount(); segment += forward ? 1 : -1) {
      if (!line.VertexAt(segment).IsSlide()) {
        state.AttachToSlide = false;
        return at - start;
      }
      Vector2 end = line.GetWorldPositionAtIndex(forward ? segment + 1 : segment);
      float length = Distance(at, end);
      if (length >= left) {
        state.CollisionState.SlopeAngle = Utils::CalculateSlopeFromNormal(line.GetNormalAtIndex(segment), state.Up());
        return at + Normalize(end - at) * left - start;
      }
      left -= length;
      before = at;
      at = end;
    }

    // The line is over: another one may pass close to where this one would go on.
    Vector2 way = at - before;
    way = LengthSquared(way) > SqrZeroMovementThreshold ? Normalize(way) : Vector2(Sign(displacement), 0);
    Vector2 next = at + way * left;
    Surface surface = Raycast2D(next + state.Up() * (m_CheckNextSlideRayDistance / 2), state.Down(),
                                m_CheckNextSlideRayDistance);
    if (!surface || surface.object == &line.Object()) break;
    state.SetGroundCollision(surface.object, surface.point);
    if (!state.GroundEdgeInfo || !state.GroundEdgeInfo->IsSlide()) break;
  }
  state.AttachToSlide = false;
  return at - start;
}

Vector2 SlideCharacterController::MoveOnGround(Vector2 displacement) {
  CharacterControllerState& state = *m_CharacterState;
  state.ResetGroundCollision();
  state.CollisionState.WasGroundedLastFrame = true;   // so that the ray underfoot may find the ground again
  PrimeRaycastOrigins();
  state.CollisionState.SlopeAngle = ThrowVerticalSlopeRay(m_RaycastOrigins.BottomCenter(), displacement).value_or(0);
  MoveHorizontally(displacement, false);
  MoveVertically(displacement);
  FilterDeltaMovement(displacement);
  ApplyMovement(displacement);
  return displacement;
}

void SlideCharacterController::UpdateCharacterState(Vector2 displacement, float correction, float deltaTime) const {
  if (deltaTime > 0) m_CharacterState->Velocity = (displacement - Vector2(0, correction)) / deltaTime;
}

}  // namespace Talvo
