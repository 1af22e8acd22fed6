/*
 * Moves a firefly in short hops and draws its trail through the places it has been. One timer
 * paces both: while it moves, each expiry flies a hop with the velocity chosen at the previous
 * one, picks the next velocity and shifts the trail; while it idles or waits, each expiry hides
 * one more segment. Segment i lies between joints i and i + 1, so there must be one joint more
 * than segments. Between hops, visual noise can still pull the head of the trail along.
 */
#include "world/fireflies/FireflyBoid.h"

#include <limits>
#include <utility>

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/boids/StarLine.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "presentation/animation/VisualNoise.h"
#include "presentation/particles/SimpleParticleSystem.h"

namespace Talvo {

FIELDS(FireflyBoid, m_InitialSegments, m_InitialSegmentsDeviation, m_SegmentLinePrefab, m_SegmentJointPrefab,
       m_MinSpeedForParticle, m_ExcitedWaveObject, m_MinSpeedPercent, m_DisalignmentAngle, m_SegmentTime,
       m_SegmentTimeDeviation);

constexpr float ParticleProbability = 0.2f;      // of a fast hop

void FireflyBoid::OnCreate() {
  CruisingBoid::OnCreate();
  m_Particles = GetComponent<SimpleParticleSystem>();
  m_VisualNoise = Object().GetInChildren<VisualNoise>(true);
  DrawSpeed();
  // The cast drops the fraction: a deviation of 3 and a draw of 0.5 add 1.
  m_InitialSegments += static_cast<int>(static_cast<float>(m_InitialSegmentsDeviation) * Random::Shared().Value());
  m_InitialSegments = Max(1, m_InitialSegments);
  const int count = m_InitialSegments;
  // The last two segments get no joint: of 4, the first two have one.
  for (int i = 0; i < count && m_SegmentLinePrefab; ++i) MakeSegment(i < count - 2);
  if (m_Segments.size() >= 2) m_Segments.end()[-1].SetOpacity(0.2f);
  if (m_Segments.size() >= 3) m_Segments.end()[-2].SetOpacity(0.5f);
  m_JointsPositions.assign(m_Segments.size() + 1, m_Position);
  m_NextMovementTimer.Start(0);
}

// --- hops --------------------------------------------------------------------------------------------------------

void FireflyBoid::UpdateMovement() {
  if (!m_NextMovementTimer.IsElapsed()) return;
  if (m_HiddenSegments > 0) {
    // Unfolds from the head outwards: of 4 segments with 2 hidden, index 2 is shown and index 3
    // stays hidden until the next hop.
    const std::size_t next = m_Segments.size() - static_cast<std::size_t>(m_HiddenSegments--);
    m_Segments[next].SetEnabled(true);
  }
  const Vector3 goal = CurrentTarget()->Position();
  // Fly comes before VelocityTo because it completes the hop just timed, with the old velocity;
  // the new one is for the next hop.
  const float remaining = Fly(goal, m_NextMovementTimer.GetDuration());
  m_Velocity = VelocityTo(goal);
  UpdateTrail();
  Random& random = Random::Shared();
  if (m_Particles && LengthSquared(m_Velocity) >= m_MinSpeedForParticle * m_MinSpeedForParticle &&
      random.Value() < ParticleProbability) {
    const int joint = random.Range(0, static_cast<int>(m_JointsPositions.size()));
    m_Particles->ThrowParticle(m_JointsPositions[static_cast<std::size_t>(joint)], Normalize(m_Velocity));
  }
  StartNextHop(remaining);
}

float FireflyBoid::Fly(const Vector3& goal, float time) {
  const float speed = Length(m_Velocity), distance = Distance(goal, m_Position);
  if (speed < std::numeric_limits<float>::epsilon()) return 0;
  // Distance alone decides, so a hop that points off the goal still lands on it. At speed 2 a hop
  // of 0.05 seconds reaches 0.1; a goal 0.06 away takes 0.03 of them and leaves 0.02.
  const bool arrives = distance <= speed * time;
  SetPosition(arrives ? goal : m_Position + m_Velocity * time);
  return arrives ? time - distance / speed : 0;
}

Vector3 FireflyBoid::VelocityTo(const Vector3& goal) const {
  const Vector3 way = goal - m_Position, direction = Normalize(way);
  const float distance = Length(way);
  if (distance <= m_InstanceSpeed * m_SegmentTime * 0.001f) return direction * m_InstanceSpeed;
  // Without randomness the swerve is the full angle to the same side each time, so a flight can be
  // repeated.
  const float off = IsRandomEnabled() ? Random::Shared().Range(-m_DisalignmentAngle, m_DisalignmentAngle) : m_DisalignmentAngle;
  // At the default 0.9, a goal 1 away gives 2.9 times m_InstanceSpeed and one 0.05 away gives 1
  // times.
  return Quaternion::AroundZ(off) * direction * (m_InstanceSpeed * (2 * distance + m_MinSpeedPercent));   // far ones hurry
}

void FireflyBoid::StartNextHop(float remainingTime) {
  const float time = m_SegmentTime + (IsRandomEnabled() ? m_SegmentTimeDeviation * Random::Shared().Value() : 0);
  // Read before Start replaces the old timing. The delay and the time left over from Fly go into
  // the next timer: 0.01 late and 0.02 left make 0.03. The clamp limits this to one hop, so a long
  // stall is not made up.
  const float late = m_NextMovementTimer.GetElapsedTime() - m_NextMovementTimer.GetDuration();
  m_NextMovementTimer.Start(time, Clamp(late + remainingTime, 0.0f, time));
}

void FireflyBoid::FoldTrail() {
  if (!m_NextMovementTimer.IsElapsed()) return;
  // The reverse of the unfolding in UpdateMovement: of 4 segments, index 3 goes first.
  if (m_HiddenSegments < static_cast<int>(m_Segments.size()))
    m_Segments[m_Segments.size() - static_cast<std::size_t>(++m_HiddenSegments)].SetEnabled(false);
  // The joints keep shifting at rest, so they gather where the firefly sits.
  UpdateTrail();
  StartNextHop(0);
}

// --- its path ----------------------------------------------------------------------------------------------------

void FireflyBoid::OnNewTargetPathIdx() {
  m_InstanceSpeed = SpeedToTarget();
  if (!TargetPath() || !TargetPath()->PlaySoundOnChangingTarget()) return;
  if (AudioManager* audio = MainManager::AudioManager())
    audio->LaunchEventIfValid(SoundIds::EVENTS::PLAY_SFX_FIREFLY_GIRL_FOLLOW_IN, &Object());
}

// Moving turns the noise on. In other states it goes off if the target asks for that, and
// otherwise stays as it was.
void FireflyBoid::OnStateChange(State, State next) {
  if (!m_VisualNoise) return;
  const IBoidTarget* target = CurrentTarget();
  if (next == State::Moving) {
    m_VisualNoise->SetAffectPosition(true);
  } else if (target && target->DisableVisualNoise()) {
    m_VisualNoise->SetAffectPosition(false);
    m_VisualNoise->ResetPosition();
  }
}

void FireflyBoid::InstantMoveToTarget() {
  CruisingBoid::InstantMoveToTarget();
  FollowVisual();
}

void FireflyBoid::ResetFirefly(const Vector3& position) {
  SetPosition(position);
  Reset();
}

// The position must be set beforehand, as all joints collapse onto it.
void FireflyBoid::Reset() {
  m_NextMovementTimer.Start(0);
  std::fill(m_JointsPositions.begin(), m_JointsPositions.end(), m_Position);
  SpanTrail();
}

// Shifts the joints by the same amount instead of collapsing them, so the trail keeps its shape.
void FireflyBoid::Teleport(const Vector3& displacement) {
  SetPosition(m_Position + displacement);
  for (Vector3& joint : m_JointsPositions) joint += displacement;
  SpanTrail();
  if (m_Particles) m_Particles->Teleport(displacement);
}

// --- the trail ---------------------------------------------------------------------------------------------------

void FireflyBoid::MakeSegment(bool hasJoint) {
  FireflySegment segment;
  segment.m_LineRenderer = World::Instantiate(*m_SegmentLinePrefab, &Object()).GetComponent<LineRenderer>();
  // A segment without a line is not stored, so the other methods use m_LineRenderer unchecked. The
  // joint is optional and is checked at each use.
  if (!segment.m_LineRenderer) return;
  if (hasJoint && m_SegmentJointPrefab) {
    SceneObject& joint = World::Instantiate(*m_SegmentJointPrefab, &Object());
    joint.SetLocalScale(joint.LocalScale() * Random::Shared().Range(0.75f, 1.25f));
    segment.m_JointRenderer = joint.GetComponent<SpriteRenderer>();
  }
  segment.Span(m_Position, m_Position);
  m_Segments.push_back(segment);
}

// Every joint moves up by one place, and with them the sorting, so that a change of it travels down the trail.
void FireflyBoid::UpdateTrail() {
  if (m_JointsPositions.empty()) return;
  // Copies from the back because the ranges overlap: A, B, C becomes A, A, B, and the front then
  // takes the new place.
  std::move_backward(m_JointsPositions.begin(), m_JointsPositions.end() - 1, m_JointsPositions.end());
  m_JointsPositions.front() = m_Visual ? m_Visual->Position() : m_Position;
  SpanTrail();
  if (!VisualRender()) return;
  SortingLayer layer = VisualRender()->sortingLayer;
  int order = VisualRender()->sortingOrder;
  for (FireflySegment& segment : m_Segments) {
    // Each exchange passes the old value on to the next segment, so a new layer reaches the third
    // segment at the third update.
    layer = std::exchange(segment.m_LineRenderer->sortingLayer, layer);
    order = std::exchange(segment.m_LineRenderer->sortingOrder, order);
    if (!segment.m_JointRenderer) continue;
    segment.m_JointRenderer->sortingLayer = segment.m_LineRenderer->sortingLayer;
    segment.m_JointRenderer->sortingOrder = segment.m_LineRenderer->sortingOrder;
  }
}

void FireflyBoid::SpanTrail() {
  for (std::size_t i = 0; i < m_Segments.size(); ++i) m_Segments[i].Span(m_JointsPositions[i], m_JointsPositions[i + 1]);
}

void FireflyBoid::UpdateVisual() {
  if (m_VisualNoise && m_VisualNoise->AffectPosition()) FollowVisual();
}

void FireflyBoid::FollowVisual() {
  // Without segments there is no second joint to span to.
  if (m_Segments.empty()) return;
  m_JointsPositions[0] = m_Visual ? m_Visual->Position() : m_Position;
  m_Segments[0].Span(m_JointsPositions[0], m_JointsPositions[1]);
}

void FireflyBoid::FireflySegment::SetEnabled(bool enabled) {
  m_LineRenderer->SetEnabled(enabled);
  if (m_JointRenderer) m_JointRenderer->SetEnabled(enabled);
}

void FireflyBoid::FireflySegment::SetOpacity(float alpha) {
  // The line turns white, while the joint keeps its colour and changes its alpha alone.
  m_LineRenderer->startColor = m_LineRenderer->endColor = Color::White.WithAlpha(alpha);
  if (m_JointRenderer) m_JointRenderer->color.a = alpha;
}

void FireflyBoid::FireflySegment::Span(const Vector3& head, const Vector3& tail) {
  SpanStarLine(*m_LineRenderer, head, tail);
  if (m_JointRenderer) m_JointRenderer->Object().SetPosition(tail);
}

// --- looks -------------------------------------------------------------------------------------------------------

void FireflyBoid::SetSortingLayerAndOrder(SortingLayer layer, int order) {
  if (SpriteRenderer* wave = m_ExcitedWaveObject ? m_ExcitedWaveObject->GetComponent<SpriteRenderer>() : nullptr) {
    wave->sortingLayer = layer;
    // One higher than the firefly, so that the wave is drawn over it within the same layer.
    wave->sortingOrder = order + 1;
  }
  CruisingBoid::SetSortingLayerAndOrder(layer, order);
}

void FireflyBoid::Excite() {
  if (m_ExcitedWaveObject) m_ExcitedWaveObject->SetActive(true);
}
void FireflyBoid::Chill() {
  if (m_ExcitedWaveObject) m_ExcitedWaveObject->SetActive(false);
}

}  // namespace Talvo
