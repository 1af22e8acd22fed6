/*
 * Leads a head and its tail of segments along path markers in one of two ways. FollowPath flies
 * freely and hops whenever a segment's length is covered: the joins shift, the tail is laid anew
 * and a new direction is drawn. SnapToPath stays on the path and shifts the joins when a new
 * marker comes up. Both wait for Initialize, called from OnStart or from outside. It leaves one
 * more join than there are segments, and MoveSegments relies on that, since segment i lies between
 * joins i and i + 1.
 */
#include "creatures/constellations/ConstellationBoid.h"

#include "core/Utils.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(ConstellationBoid, m_InitialSpeedScale, m_SpeedScalePercentRnd, m_InitialRotation, BoidMaterial, m_HomePoint,
       m_TargetRadius, m_SegmentObject, m_SegmentLength, m_SegmentDeviation, m_MinDisalignment, m_MaxDisalignment,
       m_InitialSegments, m_InitialSegmentsDeviation, m_SmoothFollow, m_SnapToPath, m_Debug);
OPERATIONS(ConstellationBoid, SetHome, GoToTarget, AddSegment);
FIELDS(NewConstellationBoid, m_StartingPoint, m_SegmentLength, m_Speed, m_MinSteer, m_MaxSteer, m_SegmentObject,
       m_InitialSegments);

void ConstellationBoid::OnStart() {
  if (m_StartingPoint && !m_Initialized) Initialize(*m_StartingPoint);
  m_DebugObj = Object().Child("Debug");
  if (m_DebugObj && !m_Debug) World::Destroy(*m_DebugObj);
}

void ConstellationBoid::OnEnable() {
  // Enabled again, it starts over from its starting point; before Initialize there is nothing to
  // reset.
  if (m_Initialized && m_StartingPoint) Reset();
}

void ConstellationBoid::Initialize(SwarmPathPoint& startingPoint) {
  m_StartingPoint = &startingPoint;
  m_Speed = Utils::GetRandomPercentualReduction(m_Speed, m_SpeedPercentRnd);
  m_SpeedMultiplier = Utils::GetRandomPercentualReduction(m_InitialSpeedScale, m_SpeedScalePercentRnd);
  m_Head = Object().Child("Head");
  // Has to be true before the segments are added, since AddSegment refuses otherwise. Begin must
  // come before them as well, because it sets the m_Pos where joins and segments start.
  m_Initialized = true;
  Begin();
  m_Vel = {1, 0, 0};
  if (m_Head) m_InitialScale = m_Head->LocalScale();
  m_CurrentSegmentLength = m_SegmentLength;
  m_TailJoinsPositions = {m_Pos};
  const float more = static_cast<float>(m_InitialSegmentsDeviation) * Random::Shared().Value();
  // The fraction is cut off: 5 initial segments, a deviation of 3 and a draw of 0.9 give 5 + 2 =
  // 7.
  for (int i = m_InitialSegments + static_cast<int>(more); i > 0; --i) AddSegment();
}

void ConstellationBoid::Reset() {
  Begin();
  for (ConstellationBoidSegment& segment : m_TailSegments) segment.SetPosition(m_Pos, m_Pos);
  std::fill(m_TailJoinsPositions.begin(), m_TailJoinsPositions.end(), m_Pos);
}

void ConstellationBoid::Begin() {
  m_T = 0;
  m_Pos = m_StartingPoint->Position();
  m_Z = m_Pos.z;
  SetOut(m_HomePoint);
  if (m_Head) m_Head->SetPosition(m_Pos);
}

void ConstellationBoid::SetHome(SwarmPathPoint* marker) {
  m_HomePoint = marker;
  m_Target.SetDefaultTarget(marker);
}

void ConstellationBoid::GoToTarget(SwarmPathPoint& marker) { UpdateParams(m_Target.GotToTarget(marker).OverParams); }

// --- the frame ---------------------------------------------------------------------------------------------------

void ConstellationBoid::OnUpdate() {
  if (!m_Initialized) return;
  const SwarmPathPointNextTarget* next = m_Target.Update();
  if (next) UpdateParams(next->OverParams);
  if (m_SnapToPath) SnapToPath(next);
  else FollowPath();
  if (m_Debug && m_DebugObj) m_DebugObj->SetPosition(m_Target.Position());
}

void ConstellationBoid::FollowPath() {
  m_Pos += m_Vel * Utils::DeltaTime;
  m_Pos.z = m_Z;
  // Time since the last hop times speed is compared with the length: at a length of 1, a speed of
  // 2 and a multiplier of 1, it hops after half a second.
  if (m_CurrentSegmentLength < m_T * m_Speed * m_SpeedMultiplier) {
    m_TailJoinsPositions[0] = m_Pos;
    // Comes before NewVelocity, so the head faces the way it has just flown and not the one it
    // takes next.
    MoveHead();
    BlinkHead();
    MoveSegments();
    NewVelocity();
    m_T = 0;
    m_CurrentSegmentLength = m_SegmentLength + m_SegmentDeviation * Random::Shared().Value();
  }
  m_T += Utils::DeltaTime;
}

void ConstellationBoid::SnapToPath(bool newMarker) {
  m_Pos = m_TailJoinsPositions[0] = m_Target.Position();
  if (!m_TailSegments.empty()) m_TailSegments[0].SetPosition(m_TailJoinsPositions[0], m_TailJoinsPositions[1]);
  MoveHead();
  if (!newMarker) return;
  BlinkHead();
  MoveSegments();
}

void ConstellationBoid::NewVelocity() {
  Random& random = Random::Shared();
  auto aside = [&] { return random.Range(m_MinDisalignment, m_MaxDisalignment) * (random.Value() < 0.5f ? -1.0f : 1.0f); };
  if (const SceneObject* marker = m_Target.PathPoint().Obj) m_TargetVec = marker->Position() - m_Pos;
  const float x = aside(), y = aside();
  // The offsets are added to a direction of length 1: straight right with 0.5 on both axes gives
  // (1.5, 0.5), about 18 degrees aside. Normalizing the sum keeps the speed independent of the
  // draw.
  m_Vel = Normalize(Vector3(x, y) + Normalize(m_TargetVec)) * m_Speed * m_SpeedMultiplier;
  if (!m_SmoothFollow) return;
  // Farther markers make it faster: at 0.5 units the speed stays as it is, at 2 units it is four
  // times as high.
  const float hurry = 2 * Length(m_TargetVec);
  m_Vel *= hurry;
  m_Target.SetSpeed(m_Speed * hurry);
}

// --- head and tail -----------------------------------------------------------------------------------------------

void ConstellationBoid::MoveHead() {
  if (!m_Head) return;
  m_Head->SetPosition(m_Pos);
  m_Head->SetRotation(Quaternion::AroundZ(std::atan2(m_Vel.y, m_Vel.x) * RadToDeg + m_InitialRotation));
}

// One that was swollen shrinks back with every hop.
void ConstellationBoid::BlinkHead() {
  if (!m_Head) return;
  // From twice its size the head goes to 1.6, 1.28 and 1.024 times, and then, being under 1.2,
  // exactly to its initial scale.
  const bool large = Length(m_Head->LocalScale()) > 1.2f * Length(m_InitialScale);
  m_Head->SetLocalScale(large ? m_Head->LocalScale() * 0.8f : m_InitialScale);
}

void ConstellationBoid::MoveSegments() {
  const std::size_t count = m_TailSegments.size();
  if (count == 0) return;
  // Copies backward because the ranges overlap. The oldest join drops out, and joins 0 and 1 both
  // hold the present position afterwards.
  std::move_backward(m_TailJoinsPositions.begin(), m_TailJoinsPositions.end() - 1, m_TailJoinsPositions.end());
  m_TailSegments[0].SetPosition(m_Pos, m_Pos);
  if (SpriteRenderer* head = m_Head ? m_Head->GetComponent<SpriteRenderer>() : nullptr)
    m_TailSegments[0].SetOrderInLayer(head->sortingOrder);
  // Runs from the end forward, so each segment takes the order of the one before it while that is
  // still the old one. Run the other way, the head's order would reach the whole tail in a single
  // hop.
  for (std::size_t i = count - 1; i > 0; --i) {
    m_TailSegments[i].SetPosition(m_TailJoinsPositions[i], m_TailJoinsPositions[i + 1]);
    m_TailSegments[i].SetOpacity(i == count - 1 ? 0.2f : i == count - 2 ? 0.5f : 1);
    m_TailSegments[i].SetOrderInLayer(m_TailSegments[i - 1].GetOrderInLayer());   // travels down the tail
  }
}

void ConstellationBoid::AddSegment() {
  if (!m_SegmentObject || !m_Initialized) return;
  m_TailSegments.emplace_back(*m_SegmentObject, &Object(), m_Pos, m_Pos, BoidMaterial);
  m_TailJoinsPositions.push_back(m_Pos);
  // The flag is set on the last two, and all are told again because a new end turns the former
  // second to last into an ordinary one.
  for (std::size_t i = 0; i < m_TailSegments.size(); ++i) m_TailSegments[i].SetAsTail(i + 2 >= m_TailSegments.size());
}

// --- the numbers that markers change -----------------------------------------------------------------------------

float ConstellationBoid::Deviate(float value, float deviation) const {
  return Utils::GetRandomDeviation(value, deviation / 2);
}

void ConstellationBoid::OnParametersOverrided(const BoidOverridingParameters& op) {
  OverrideRadiusAndDepth(op);
  // The deviation only lowers the force: 5 with a deviation of 2 gives between 3 and 5.
  if (op.OverrideSteerForce) m_MaxSteerF = op.SteerForce - op.SteerForceDeviation * Random::Shared().Value();
  if (!op.OverrideOrderInLayer || !m_Head) return;
  // Only the head changes here; the tail picks the order up from it in MoveSegments.
  if (SpriteRenderer* head = m_Head->GetComponent<SpriteRenderer>()) head->sortingOrder = op.OrderInLayer;
}

// --- the simple one ----------------------------------------------------------------------------------------------

void NewConstellationBoid::OnStart() {
  if (!m_StartingPoint) return;
  m_Pos = m_StartingPoint->Position() + Vector3(Utils::RandomVector2(0, 0.2f));
  m_Head = Object().Child("Head");
  if (m_Head) m_Head->SetPosition(m_Pos);
  if (const SwarmPathPointNextTarget* next = m_StartingPoint->GetNextTarget()) m_Target = *next;
}

void NewConstellationBoid::OnUpdate() {
  const SceneObject* marker = m_Target.Obj;
  if (marker && Distance(marker->Position(), m_Pos) < 1.5f * m_SegmentLength) m_Pos = marker->Position();
}

}  // namespace Talvo
