#pragma once
// Markers that steering creatures wander between: a graph whose branches are chosen by weight. Creatures do not run
// along it themselves, they chase an invisible target that does.

#include <vector>

#include "core/Game.h"

namespace Talvo {

class SwarmSystem;

// What a marker changes about the creatures that set out for it.
struct BoidOverridingParameters {
  bool UseCurrentSettings = true;      // change nothing; with OverrideParams, take what it has now as its defaults
  bool RestoreDefaults = false;        // else back to the defaults
  bool OverrideParams = false;         // else the values below
  bool OverrideDefaults = false;       // ... and what it then has becomes its defaults

  bool OverrideTargetSpeed = false;
  float MovingTargetSpeed = 0, MovingTargetSpeedDeviation = 0;
  bool OverrideTargetRadius = false;
  float MovingTargetRadius = 0, MovingTargetRadiusDeviation = 0;
  bool OverrideBoidSpeed = false;
  float BoidSpeedScale = 0, BoidSpeedScaleDeviation = 0;
  bool OverrideSwarmParams = false;
  float SeparationMultiplier = 0, CohesionMultiplier = 0, AlignmentMultiplier = 0;
  bool OverrideSteerForce = false;
  float SteerForce = 0, SteerForceDeviation = 0;
  bool OverrideOrderInLayer = false;
  int OrderInLayer = 0;
  bool OverrideZ = false;
  float NewZ = 0;
  RECORD(BoidOverridingParameters);
};

// A branch from one marker to the next. All but the first two describe the marker ahead.
struct SwarmPathPointNextTarget {
  Ref<SceneObject> Obj;
  float Probability = 1;               // beside those of the other branches
  float Distance = 0;
  Vector3 Direction;                   // in the plane
  float MinPauseTime = 0, MaxPauseTime = 0;
  bool IsMoving = false;
  int OrderInLayer = -999;
  BoidOverridingParameters OverParams;

  SwarmPathPointNextTarget() = default;
  SwarmPathPointNextTarget(SceneObject* obj, const Vector3& srcPos) : Obj(obj) { Init(srcPos); }
  void Init(const Vector3& srcPos);    // from there to Obj
  RECORD(SwarmPathPointNextTarget);
};

class SwarmPathPoint : public Component {
  COMPONENT(SwarmPathPoint, Component);

 public:
  const SwarmPathPointNextTarget* GetNextTarget();   // none: the graph ends here

  const std::vector<SwarmPathPointNextTarget>& Targets();
  void SetTargets(std::vector<SwarmPathPointNextTarget> targets);

  void OnStart() override { Prepare(); }

 private:
  friend struct SwarmPathPointNextTarget;
  void Prepare();
  void UpdateProbabilities();

  float m_MinPauseTime = 0, m_MaxPauseTime = 1;      // of a target that arrives
  bool m_MovingObject = false;                       // targets chase it where it is
  int m_OrderInLayer = -999;
  std::vector<SwarmPathPointNextTarget> m_Targets;
  BoidOverridingParameters m_BoidOverrideingParams;
  float m_NextTargetsTotalProbability = 0;
  bool m_Prepared = false;                           // creatures may ask before its start
};

// A steering creature, for its emitter and for the target that it chases.
class BoidInterface {
 public:
  virtual ~BoidInterface() = default;
  virtual void Initialize(SwarmPathPoint& startingPoint) = 0;
  virtual bool IsInitialized() const = 0;
  virtual void SetEmitter(SwarmSystem* emitter) = 0;
  virtual void OnEndOfPath() = 0;                    // its target can go nowhere from here
};

// The invisible target that a creature chases. It walks from marker to marker and pauses at each.
class BoidMovingTarget {
 public:
  NESTED_ENUM_TABLE(State, MOVING = 0, WAITING = 1);

  BoidMovingTarget() = default;
  BoidMovingTarget(SwarmPathPoint& startingPoint, float speed, BoidInterface& boid,
                   SwarmPathPoint* defaultTarget = nullptr);

  const SwarmPathPointNextTarget* Update();          // a frame; the new branch when it has just taken one
  const SwarmPathPointNextTarget& GotToTarget(SwarmPathPoint& marker);   // straight there from where it is
  void SetDefaultTarget(SwarmPathPoint* marker) { m_DefaultTarget = marker; }   // where to go from an end
  void DisplacePosition(const Vector3& v) { m_Position += v; }

  const Vector3& Position() const { return m_Position; }
  const Vector3& Velocity() const { return m_Velocity; }
  const SwarmPathPointNextTarget& PathPoint() const { return m_CurrentTarget; }
  float Speed() const { return m_Speed; }
  float GetInitialSpeed() const { return m_InitialSpeed; }
  void SetSpeed(float speed);                        // at once, but never slower than it began
  void SetNextSpeed(float speed) { m_Speed = speed; }   // from the next marker on

 private:
  bool MoveToNextTarget(const SwarmPathPointNextTarget* next);
  void SetWaitState();
  void Chase();

  float m_Speed = 0, m_InitialSpeed = 0;
  Vector3 m_Position, m_Velocity;
  State m_State = State::MOVING;
  float m_TimeToTarget = 1, m_TimeToLeaveTarget = 0;
  SwarmPathPointNextTarget m_CurrentTarget;
  Ref<SwarmPathPoint> m_DefaultTarget;
  Ref<BoidInterface> m_boid;
};

}  // namespace Talvo
