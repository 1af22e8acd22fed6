/*
 * Flies an insect around its target until it dives into the ground. Initialize finds its parts and
 * draws its personal numbers, then Reset starts a trip; enabling the object again starts another,
 * so one object can serve many trips. It goes from INAIR through Dive to DIVING, still moving, and
 * when the timer runs out to UNDERGROUNG, where the body gives way to the dust and movement stops.
 */
#include "creatures/swarms/SwarmBoid.h"

#include "core/Utils.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(SwarmBoid, m_InitialRotation, m_InitialMinSpeedScale, m_InitialMaxSpeedScale, m_Trails, m_TargetRadius,
       m_HeadRotationSpeed, m_HeadRotationProbability);

void SwarmBoid::Initialize(SwarmPathPoint& startingPoint) {
  m_StartingPoint = &startingPoint;
  m_SpeedMultiplier = Random::Shared().Range(m_InitialMinSpeedScale, m_InitialMaxSpeedScale);
  m_Body = Object().Child("Body");
  m_Dust = Object().Child("Dust");
  if (SceneObject* head = m_Body ? m_Body->Child("Head") : nullptr) m_Head = head->GetComponent<SpriteRenderer>();
  m_HeadCurrentAngle = 0;
  m_HeadIsRotating = false;
  m_HeadRotationSpeed = Utils::GetRandomPercentualDeviation(m_HeadRotationSpeed, 0.4f);
  m_HeadRotationProbability = Utils::GetRandomPercentualDeviation(m_HeadRotationProbability, 0.2f);
  // Until this is set, OnEnable and OnUpdate do nothing.
  m_Initialized = true;
  Reset();
}

void SwarmBoid::OnEnable() {
  if (m_Initialized) Reset();
}

void SwarmBoid::Reset() {
  Random& random = Random::Shared();
  if (!m_StartingPoint) return;
  const Vector3& start = m_StartingPoint->Position();
  m_Z = 0.001f * random.Value();
  m_State = State::INAIR;
  if (m_Dust) m_Dust->SetActive(false);
  if (m_Body) m_Body->SetActive(true);
  m_Pos = {start.x + 0.5f * random.Value(), start.y + 0.5f * random.Value(), m_Z};
  Object().SetPosition(m_Pos);
  // Comes after m_Z is drawn, because the first marker may replace that depth.
  SetOut();
}

void SwarmBoid::OnUpdate() {
  if (!m_Initialized) return;
  // The timer runs only while diving, as the state is tested first. Even Dive(0) takes effect in
  // the next update, when the time falls below 0.
  if (m_State == State::DIVING && (m_FloorTimer -= Utils::DeltaTime) < 0) {
    m_State = State::UNDERGROUNG;
    if (m_Body) m_Body->SetActive(false);
    if (m_Dust) m_Dust->SetActive(true);
  }
  // Tests the state anew, so it no longer moves in the frame in which it goes under.
  if (m_State != State::UNDERGROUNG) Move();
}

void SwarmBoid::Move() {
  UpdateTarget();
  // When the draw fails it flies straight on with the old m_Vel; a probability of 0.25 steers in
  // about one frame of four.
  if (Random::Shared().Value() < m_UpdateProbability) CalculateVelocity();
  m_Pos += m_Vel * Utils::DeltaTime;
  // Steering also works on z, so the depth is put back after each step.
  m_Pos.z = m_Z;
  Object().SetPosition(m_Pos);
  Object().SetRotation(Quaternion::AroundZ(std::atan2(m_Vel.y, m_Vel.x) * RadToDeg + m_InitialRotation));
  UpdateHead();
}

// Inside its circle it lets itself drift; the farther outside, the more it wants back.
Vector3 SwarmBoid::Cohesion() const {
  // The pull has length distance² / radius: with radius 1 it is 4 at distance 2 and 9 at distance
  // 3, until m_MaxSteerF caps the sum. Max avoids a division by 0.
  return m_TargetDis > m_TargetRadius ? m_TargetVec * (m_TargetDis / Max(m_TargetRadius, 1e-3f)) : Vector3();
}

void SwarmBoid::UpdateHead() {
  // Turns a chance per second into one per frame: 0.5 a second is 0.01 in a frame of 0.02 seconds.
  auto happens = [](float probability) { return Random::Shared().Value() <= probability * Utils::DeltaTime; };
  if (!m_HeadIsRotating && !happens(m_HeadRotationProbability)) return;
  m_HeadIsRotating = true;
  m_HeadCurrentAngle += m_HeadRotationSpeed * 360 * Utils::DeltaTime;
  if (m_HeadCurrentAngle >= 360) {
    // Drops what goes beyond 360, so the roll ends upright.
    m_HeadCurrentAngle = 0;
    m_HeadIsRotating = happens(10 * m_HeadRotationProbability);   // one turn seldom comes alone
  }
  if (m_Body) m_Body->SetLocalRotation(Quaternion::AngleAxis(m_HeadCurrentAngle, {1, 0, 0}));
}

void SwarmBoid::Dive(float seconds) {
  // A second call while diving or underground does not restart the timer.
  if (m_State != State::INAIR) return;
  m_FloorTimer = seconds;
  m_State = State::DIVING;
}

void SwarmBoid::Dive(float seconds, float dustScale, const Quaternion& floorRotation, const Vector3& collisionPos) {
  Dive(seconds);
  if (m_Dust) {
    m_Dust->SetRotation(floorRotation);
    m_Dust->SetLocalScale(m_Dust->LocalScale() * dustScale);
  }
  Object().SetPosition(collisionPos);
}

void SwarmBoid::OnParametersOverrided(const BoidOverridingParameters& op) {
  // Stands before the return below, since radius and depth do not depend on the sorting order.
  OverrideRadiusAndDepth(op);
  if (!op.OverrideOrderInLayer) return;
  if (m_Head) m_Head->sortingOrder = op.OrderInLayer;
  if (SpriteRenderer* dust = m_Dust ? m_Dust->GetComponent<SpriteRenderer>() : nullptr)
    dust->sortingOrder = op.OrderInLayer;
  for (Renderer* trail : m_Trails) {
    if (!trail) continue;
    trail->sortingLayer = SortingLayer::Character;
    trail->sortingOrder = op.OrderInLayer;
  }
}

}  // namespace Talvo
