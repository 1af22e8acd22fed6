#pragma once
// Carries the actor along a path, past everything. A boost raises the speed for a while, and steering shifts the actor
// sideways within the width of the path.

#include "character/controller/BaseCharacterController.h"
#include "core/time/Timer.h"

namespace Talvo {

class BezierCurve;

class ChaseCharacterController : public BaseCharacterController {
 public:
  bool VerticalOffsetEnabled = true;   // steering counts
  bool BoostEnabled = true;

  // Speeds in units per second. The actor gets onto the path within the interpolation time. Without a path, or on one
  // without length, it stays where it is.
  void SetPath(BezierCurve* path, float interpolationTime, float boostSpeed, float minSpeed, float pathWidth);
  BezierCurve* Path() const { return m_Path; }
  float PositionOnCurve() const { return m_PointOnCurve; }   // 0..1
  float SpeedOncurve() const { return m_SpeedOnCurve; }      // of the whole path, a second
  float Speed() const;                                       // units per second

  void Activate(bool checkIntegrity) override;
  Vector2 Move(Vector2 steering, bool boost, float deltaTime) override;

 protected:
  ::platform::Collider* Shape() const override;

 private:
  Vector2 MoveAlongBezier(Vector2 steering, bool boost, float deltaTime);
  void UpdateSpeed(bool boost, float deltaTime);
  void UpdateOffset(Vector2 steering, float deltaTime);
  Vector2 UpdateInterpolation(Vector2 target, float deltaTime);

  Ref<CircleCollider> m_CircleCollider;
  float m_NormalToPathSmooth = 20;         // how fast the side direction follows the path
  float m_Deceleration = 5;                // units per second, each second
  float m_BoostMomentumDuration = 0.5f;    // seconds before a boost wears off
  float m_OffsetSpringForce = 2;           // back to the path without steering...
  float m_DisableOffsetSpringForce = 4;    // ...and while steering does not count
  float m_OffsetSpeed = 2;

  Ref<BezierCurve> m_Path;
  float m_PathWidth = 0;
  float m_PointOnCurve = 0;
  float m_SpeedOnCurve = 0, m_BoostSpeedOnCurve = 0, m_MinSpeedOnCurve = 0;
  float m_Offset = 0;                      // from the path, to its right
  Vector2 m_NormalToPath{1, 0};
  Vector2 m_LastPositionOnCurve;
  Timer m_InterpolationTimer;
  Vector2 m_StartPosition, m_StartVelocity;
  Timer m_BoostMomentumTimer;
  RECORD(ChaseCharacterController);
};

}  // namespace Talvo
