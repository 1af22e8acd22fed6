/*
 * Steers a creature after a moving target and lets path markers change its numbers on the way.
 * SetOut puts a new target at the starting marker and applies the first parameters; after that
 * UpdateTarget advances the target and CalculateVelocity turns m_Vel towards it. Marker parameters
 * pass through UpdateParams, which overrides the current numbers, saves them in m_DefaultParams or
 * brings the saved ones back.
 */
#include "creatures/swarms/BaseBoid.h"

#include "core/time/PerFrame.h"
#include "creatures/swarms/SwarmSystem.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(BaseBoid, m_StartingPoint, m_Speed, m_SpeedPercentRnd, m_SpeedMultiplier, m_SpeedMultPercentRnd,
       m_SeparationMultiplier, m_CohesionMultiplier, m_AlignmentMultiplier, m_UpdateProbability, m_MaxSteerF);

void BaseBoid::OnStart() {
  Random& random = Random::Shared();
  // The spread is written back into the fields, so each creature keeps its own speed from here on.
  m_Speed = Utils::GetRandomPercentualDeviation(m_Speed, m_SpeedPercentRnd);
  m_SpeedMultiplier = Utils::GetRandomPercentualDeviation(m_SpeedMultiplier, m_SpeedMultPercentRnd);
  m_Z = Position().z;
  m_Pos = Position() + Vector3(0.1f * random.Value(), 0.1f * random.Value());
  Object().SetPosition(m_Pos);
  // Must come before CalculateVelocity, which reads the target's position and velocity.
  SetOut();
  CalculateVelocity();
}

void BaseBoid::Initialize(SwarmPathPoint& startingPoint) {
  m_StartingPoint = &startingPoint;
  m_Target = BoidMovingTarget(startingPoint, m_Speed, *this);
  m_Initialized = true;
}

void BaseBoid::SetOut(SwarmPathPoint* home) {
  if (m_StartingPoint) m_Target = BoidMovingTarget(*m_StartingPoint, m_Speed, *this, home);
  // True only on the first trip. Without this save, a first marker with RestoreDefaults would load
  // numbers that were never stored.
  if (!std::exchange(m_HasSetOut, true)) SetCurrentParamsAsDefault();   // for a first marker that restores them
  UpdateParams(m_Target.PathPoint().OverParams);
  // What the first marker has set becomes the state that later markers restore.
  SetCurrentParamsAsDefault();
}

void BaseBoid::SetEmitter(SwarmSystem* emitter) { m_Emitter = emitter; }

// Reached from MoveToNextTarget, which also runs in the constructor of BoidMovingTarget; a
// starting marker without a next target can thus bring it here before m_Target is assigned.
void BaseBoid::OnEndOfPath() {
  if (!m_Emitter) return World::Destroy(Object());
  m_Emitter->MakeAvailable(Object());
  Object().SetActive(false);
}

// --- steering ----------------------------------------------------------------------------------------------------

void BaseBoid::UpdateTarget() {
  // Update returns a target only in the frame in which it leaves a marker, so the parameters of
  // the marker ahead are applied once per leg.
  if (const SwarmPathPointNextTarget* next = m_Target.Update()) UpdateParams(next->OverParams);
}

void BaseBoid::CalculateVelocity() {
  // Vector and distance are stored first because Separation and Cohesion read them.
  m_TargetVec = m_Target.Position() - m_Pos;
  m_TargetDis = Length(m_TargetVec);
  m_Acc = Separation() * m_SeparationMultiplier + Cohesion() * m_CohesionMultiplier +
          m_Target.Velocity() * m_AlignmentMultiplier;
  // Shortens the steering without turning it: length 4 with a limit of 1 is scaled by 0.25.
  if (const float length = Length(m_Acc); length > m_MaxSteerF) m_Acc *= m_MaxSteerF / length;
  // Normalizing discards the length, so steering changes the direction while the speed stays
  // m_Speed * m_SpeedMultiplier.
  m_Vel = Normalize(m_Vel + m_Acc * PerFrame::Frames()) * m_Speed * m_SpeedMultiplier;
}

// What there is of its speed across the line to the target; more of it the nearer it is.
Vector3 BaseBoid::Separation() const {
  // The lower bound keeps the division by m_TargetDis below from blowing up.
  if (m_TargetDis >= m_TargetRadius || m_TargetDis < 1e-5f) return {};
  const Vector3 across = Vector3(m_TargetVec.y, -m_TargetVec.x);
  const float length = LengthSquared(across);
  if (length < 1e-10f) return {};
  // The projection of m_Vel on that line; `length` is already squared, so no root is needed. The
  // last factor grows as the target nears: radius 1 at distance 0.25 gives 4.
  return across * (Dot(m_Vel, across) / length) * (m_TargetRadius / m_TargetDis);
}

// --- the numbers that markers change -----------------------------------------------------------------------------

void BaseBoid::UpdateParams(const BoidOverridingParameters& op) {
  // UseCurrentSettings wins over RestoreDefaults, and both win over overriding. In this first case
  // OverrideParams means that the current numbers are saved, not that the marker's are applied.
  if (op.UseCurrentSettings) {
    if (op.OverrideParams) SetCurrentParamsAsDefault();
  } else if (op.RestoreDefaults) {
    RestoreDefaultParams();
  } else {
    if (op.OverrideParams) OverrideParams(op);
    // After the override, so that the saved defaults include it.
    if (op.OverrideDefaults) SetCurrentParamsAsDefault();
  }
}

float BaseBoid::Deviate(float value, float deviation) const { return Utils::GetRandomDeviation(value, deviation); }

void BaseBoid::OverrideParams(const BoidOverridingParameters& op) {
  if (op.OverrideTargetSpeed) {
    m_Speed = Deviate(op.MovingTargetSpeed, op.MovingTargetSpeedDeviation);
    // The target gets the number already drawn; a second draw would give the two different speeds.
    m_Target.SetNextSpeed(m_Speed);
  }
  if (op.OverrideBoidSpeed) m_SpeedMultiplier = Deviate(op.BoidSpeedScale, op.BoidSpeedScaleDeviation);
  if (op.OverrideOrderInLayer)
    if (SpriteRenderer* sprite = GetComponent<SpriteRenderer>()) sprite->sortingOrder = op.OrderInLayer;
  if (op.OverrideZ) m_Z = op.NewZ;
  if (op.OverrideSwarmParams) {
    m_SeparationMultiplier = op.SeparationMultiplier;
    m_CohesionMultiplier = op.CohesionMultiplier;
    m_AlignmentMultiplier = op.AlignmentMultiplier;
  }
  if (op.OverrideSteerForce) m_MaxSteerF = Deviate(op.SteerForce, op.SteerForceDeviation);
  OnParametersOverrided(op);
}

void BaseBoid::OverrideRadiusAndDepth(const BoidOverridingParameters& op) {
  if (op.OverrideTargetRadius) m_TargetRadius = Deviate(op.MovingTargetRadius, op.MovingTargetRadiusDeviation);
  // Replaces the exact depth set by OverrideParams, so creatures that pass the same marker are
  // spread over 2.5 units.
  if (op.OverrideZ) m_Z = op.NewZ + Random::Shared().Range(0.0f, 2.5f);
}

void BaseBoid::SetCurrentParamsAsDefault() {
  m_DefaultParams.MovingTargetSpeed = m_Target.Speed();
  m_DefaultParams.MovingTargetRadius = m_TargetRadius;
  m_DefaultParams.BoidSpeedScale = m_SpeedMultiplier;
  m_DefaultParams.SeparationMultiplier = m_SeparationMultiplier;
  m_DefaultParams.CohesionMultiplier = m_CohesionMultiplier;
  m_DefaultParams.AlignmentMultiplier = m_AlignmentMultiplier;
  m_DefaultParams.SteerForce = m_MaxSteerF;
}

// The stored numbers already contain their random deviation, so nothing is drawn again here.
void BaseBoid::RestoreDefaultParams() {
  m_Speed = m_DefaultParams.MovingTargetSpeed;
  m_Target.SetNextSpeed(m_Speed);
  m_TargetRadius = m_DefaultParams.MovingTargetRadius;
  m_SpeedMultiplier = m_DefaultParams.BoidSpeedScale;
  m_SeparationMultiplier = m_DefaultParams.SeparationMultiplier;
  m_CohesionMultiplier = m_DefaultParams.CohesionMultiplier;
  m_AlignmentMultiplier = m_DefaultParams.AlignmentMultiplier;
  m_MaxSteerF = m_DefaultParams.SteerForce;
}

}  // namespace Talvo
