#include "character/controller/ChaseCharacterController.h"

#include "core/lines/BezierCurve.h"

namespace Talvo {

FIELDS(ChaseCharacterController, m_CircleCollider, m_NormalToPathSmooth, m_Deceleration, m_BoostMomentumDuration,
       m_OffsetSpringForce, m_DisableOffsetSpringForce, m_OffsetSpeed);

namespace {

Vector2 GetPathNormal(Vector2 displacement) {   // the right side of the way
  Vector2 direction = Normalize(displacement);
  return {direction.y, -direction.x};
}

}  // namespace

::platform::Collider* ChaseCharacterController::Shape() const { return m_CircleCollider; }

float ChaseCharacterController::Speed() const { return m_Path ? m_SpeedOnCurve * m_Path->Length() : 0; }

void ChaseCharacterController::Activate(bool checkIntegrity) {
  BaseCharacterController::Activate(checkIntegrity);
  m_NormalToPath = {};   // the next path gives its own at once
}

void ChaseCharacterController::SetPath(BezierCurve* path, float interpolationTime, float boostSpeed, float minSpeed,
                                       float pathWidth) {
  m_Path = path && path->Length() > 0 ? path : nullptr;
  if (!m_Path) return;
  Vector2 position(m_CharacterState->Root->Position()), velocity = m_CharacterState->Velocity;
  float length = path->Length();
  m_PathWidth = pathWidth;
  m_BoostSpeedOnCurve = boostSpeed / length;
  m_MinSpeedOnCurve = minSpeed / length;

  // The direction is that of a frame just before this point, or of one just after the start of the path->
  m_PointOnCurve = Clamp01(path->GetRatioFromPosition(position));
  float frame = m_MinSpeedOnCurve / 60, before = Max(m_PointOnCurve - frame, 0.0f);
  m_LastPositionOnCurve = Vector2(path->GetPointAt(before));
  Vector2 ahead = Vector2(path->GetPointAt(before + frame)) - m_LastPositionOnCurve;
  Vector2 normal = GetPathNormal(ahead);
  if (m_NormalToPath == Vector2()) m_NormalToPath = normal;
  m_Offset = Dot(position - Vector2(path->GetPointAt(m_PointOnCurve)), normal);
  m_SpeedOnCurve = Clamp(Dot(velocity, Normalize(ahead)) / length, m_MinSpeedOnCurve, m_BoostSpeedOnCurve);

  if (interpolationTime <= 0) return;
  m_InterpolationTimer.Start(interpolationTime);
  m_StartPosition = position;
  m_StartVelocity = velocity;
}

Vector2 ChaseCharacterController::Move(Vector2 steering, bool boost, float deltaTime) {
  if (!m_Path) {
    m_CharacterState->Velocity = {};
    return {};
  }
  Vector2 target = MoveAlongBezier(steering, boost, deltaTime);
  if (m_InterpolationTimer.IsStarted()) target = UpdateInterpolation(target, deltaTime);
  Vector2 movement = target - Vector2(m_CharacterState->Root->Position());
  if (deltaTime > 0) m_CharacterState->Velocity = movement / deltaTime;
  ApplyMovement(movement);
  return movement;
}

Vector2 ChaseCharacterController::MoveAlongBezier(Vector2 steering, bool boost, float deltaTime) {
  m_PointOnCurve += m_SpeedOnCurve * deltaTime;
  if (!m_Path->IsClosed()) m_PointOnCurve = Clamp01(m_PointOnCurve);
  else if (m_PointOnCurve > 1) m_PointOnCurve -= 1;

  Vector2 point(m_Path->GetPointAt(m_PointOnCurve));
  Vector2 normal = GetPathNormal(point - m_LastPositionOnCurve);
  m_LastPositionOnCurve = point;
  UpdateSpeed(boost, deltaTime);
  m_NormalToPath = Lerp(m_NormalToPath, normal, m_NormalToPathSmooth * deltaTime);
  UpdateOffset(steering, deltaTime);
  return point + m_NormalToPath * m_Offset;
}

void ChaseCharacterController::UpdateSpeed(bool boost, float deltaTime) {
  if (boost && BoostEnabled) {
    m_SpeedOnCurve = m_BoostSpeedOnCurve;
    m_BoostMomentumTimer.Start(m_BoostMomentumDuration);
    return;
  }
  if (!m_BoostMomentumTimer.IsStarted()) m_SpeedOnCurve -= m_Deceleration * deltaTime / m_Path->Length();
  m_BoostMomentumTimer.StopIfElapsed();
  m_SpeedOnCurve = Max(m_SpeedOnCurve, m_MinSpeedOnCurve);
}

void ChaseCharacterController::UpdateOffset(Vector2 steering, float deltaTime) {
  if (!(m_PathWidth > 0)) {
    m_Offset = 0;
    return;
  }
  float spring = m_DisableOffsetSpringForce;
  if (VerticalOffsetEnabled) {
    m_Offset += Dot(steering, m_NormalToPath) * m_OffsetSpeed * deltaTime;
    spring = steering == Vector2() ? m_OffsetSpringForce : 0;
  }
  m_Offset -= spring * deltaTime * m_Offset / m_PathWidth;
  m_Offset = Clamp(m_Offset, -m_PathWidth, m_PathWidth);
}

// The start of the blend drifts on with the velocity that the actor had.
Vector2 ChaseCharacterController::UpdateInterpolation(Vector2 target, float deltaTime) {
  m_StartPosition += m_StartVelocity * deltaTime;
  Vector2 position(Utils::SmoothStepVector3(m_StartPosition, target, m_InterpolationTimer.GetProgressRatio()));
  m_InterpolationTimer.StopIfElapsed();
  return position;
}

}  // namespace Talvo
