// How the great eel swims: its speed, the way of its head, and the bones that follow.

#include <limits>

#include "character/controller/ChaseCharacterController.h"
#include "creatures/eels/EelBossComponent.h"
#include "creatures/eels/EelSwimming.h"

namespace Talvo {

namespace {
constexpr float Infinity = std::numeric_limits<float>::infinity();
constexpr float BehindOthers = 0.98f;                // of her speed: an eel on another path falls back
constexpr float LungeBegins = 0.15f, LungeEnds = 0.75f;   // of a bite
constexpr float LeastMove = 0.001f;                  // squared: below, the head does not turn

// C++'s % keeps the sign of a negative index, so count is added before the second %: Wrap(-1, 8)
// goes from -1 to 7 and stays 7. The count must not be zero.
int Wrap(int i, int count) { return (i % count + count) % count; }
}  // namespace

// Speeds are kept as a share of the path per second, so that they add straight onto
// m_PositionOnPath: 15 units per second on a path 300 long is 0.05. No path, or one without
// length, gives 0 instead of a division by zero.
float EelBossComponent::OnCurve(float speed) const {
  const float length = m_Path ? m_Path->Length() : 0;
  return length > 0 ? speed / length : 0;
}

float EelBossComponent::CurrentSpeed() const { return m_Path ? m_CurrentSpeedOnCurve * m_Path->Length() : 0; }

// --- onto a path -------------------------------------------------------------------------------------------------

void EelBossComponent::SetOnPath(BezierCurve* newPath, float positionOnPath, float speed) {
  m_Path = newPath;
  if (!newPath) return;
  m_PositionOnPath = positionOnPath;
  // OnCurve measures against m_Path, so the new path must already be in place. Target and current
  // speed start out equal, so it need not speed up first.
  m_SpeedOnCurve = m_CurrentSpeedOnCurve = OnCurve(speed);
  m_LastPosNoOffset = newPath->GetPointAt(positionOnPath);
  m_Direction = Normalize(newPath->GetPointAt(positionOnPath + m_SpeedOnCurve / 60) - m_LastPosNoOffset);
  m_HeadCurrentAngle = Angle(Vector2(m_Direction), {1, 0});
  const Quaternion rotation = Quaternion::AroundZ(m_HeadCurrentAngle);
  Head()->SetPosition(m_LastPosNoOffset);
  Head()->SetRotation(rotation);
  // The whole ring gets the head's place, so the body starts gathered in one point and draws out
  // as the head swims off. Both lists keep their size, and as all samples are alike, the write
  // index may stay where it is.
  m_Samples.assign(m_Samples.size(), {m_LastPosNoOffset, rotation});
  m_CurrentRotationOffset.assign(m_CurrentRotationOffset.size(), {});
}

void EelBossComponent::SetMovementParameters(BezierCurve* newPath, float speed, float interpolationDuration,
                                             MovementType movementType) {
  const bool blends = interpolationDuration > 0;
  const bool changes = newPath && m_Path != newPath;
  // An eel that had no path yet has nothing to blend from, so its first path takes effect at once.
  // On an unchanged path only the speed blends.
  if (blends && (m_Path || !changes)) {
    m_InterpolationTimer.Start(interpolationDuration);
    m_InterpolatePosition = changes;
    m_InitialSpeedOnCurve = m_SpeedOnCurve;
  }
  if (changes) {
    if (m_Path && newPath->Length() > 0) {
      // The same speed is a different share of a path of another length: 0.05 on 300 units becomes
      // 0.1 on 150, both 15 units per second. CurrentSpeed() must be read before the scaling and
      // before m_Path changes, or the drift would get a wrong velocity.
      const float scale = m_Path->Length() / newPath->Length();
      m_InitialPosition = Vector2(Head()->Position());
      m_InitialVelocity = Vector2(Head()->Right()) * CurrentSpeed();
      m_InitialSpeedOnCurve = m_SpeedOnCurve * scale;
      m_CurrentSpeedOnCurve *= scale;
    }
    m_Path = newPath;
    m_PositionOnPath = newPath->GetRatioFromPosition(Head()->Position());
  }
  m_MovementType = movementType;
  // This comes last because OnCurve needs the new path, and because the old target speed was saved
  // above as the start of the blend.
  m_SpeedOnCurve = OnCurve(speed);
}

// --- speed -------------------------------------------------------------------------------------------------------

void EelBossComponent::UpdateSpeed() {
  Pace pace{m_SpeedOnCurve, m_SpeedSmoothTime};
  if (m_InterpolationTimer.IsStarted())
    pace.target = Lerp(m_InitialSpeedOnCurve, m_SpeedOnCurve, m_InterpolationTimer.GetProgressRatio());
  // Picks a pace by command and by whether she is on its path. ApproachGirl and BiteFreely also
  // move the animation context on, so this switch drives the course of a bite and not just the
  // speed.
  switch (m_CurrentAction.Action) {
    case Action::None:
    case Action::Reorientate:
    case Action::Twist: IsPursuer() ? FollowGirl(pace) : SwimFreely(pace); break;
    case Action::StrongBite:
    case Action::SmallBite: IsPursuer() ? ApproachGirl(pace) : BiteFreely(pace); break;
    case Action::Die: m_AnimationContext == AnimationContext::Die ? FollowGirl(pace) : ApproachGirl(pace); break;
    case Action::Disappear: pace = {0, m_DisappearSmoothTime}; break;
    case Action::Split: break;
  }
  // A split brakes evenly and ignores the pace: at 11 units per second squared, 15 units per
  // second are gone in about 1.4 seconds. Max keeps it from swimming backwards.
  if (m_CurrentAction.Action == Action::Split)
    m_CurrentSpeedOnCurve = Max(m_CurrentSpeedOnCurve - OnCurve(m_SplitDeceleration) * Utils::DeltaTime, 0.0f);
  else
    m_CurrentSpeedOnCurve = SmoothDamp(m_CurrentSpeedOnCurve, pace.target, m_CurrentAcceleration, pace.smoothTime,
                                       Infinity, Utils::DeltaTime);
  m_PositionOnPath += m_CurrentSpeedOnCurve * Utils::DeltaTime;
  // The path's end holds it: the position never stays above 1, and the speed is dropped there.
  if (m_PositionOnPath <= 1) return;
  m_PositionOnPath = 1;
  m_CurrentSpeedOnCurve = 0;
}

float EelBossComponent::DistanceToGirl() const {
  // A straight line from the head to her point on m_Path, so it only means something while both
  // follow the same path. Without a chase it is infinite, and no bite distance is ever reached.
  const ChaseCharacterController* chase = GirlsChase();
  return chase ? Distance(Head()->Position(), m_Path->GetPointAt(chase->PositionOnCurve())) : Infinity;
}

void EelBossComponent::FollowGirl(Pace& pace) {
  const ChaseCharacterController* chase = GirlsChase();
  const float girl = chase ? OnCurve(chase->Speed()) : 0;
  // Keeping distance copies her speed with the short smooth time. Catching up changes the target
  // only beyond the catch-up distance: if she does 15, it aims for 18. Nearer than that, the
  // target from UpdateSpeed stands. Without a chase both aim for 0.
  if (m_MovementType == MovementType::KeepDistance) pace = {girl, m_FastSmoothTime};
  else if (m_MovementType == MovementType::CatchUp && DistanceToGirl() > m_CatchUpDistance)
    pace.target = girl * m_CatchUpMultiplier;
}

void EelBossComponent::SwimFreely(Pace& pace) {
  const ChaseCharacterController* chase = GirlsChase();
  pace.target = chase && chase->Path() ? OnCurve(chase->Speed()) : m_SpeedOnCurve;
  // Positive while she lies ahead along its last heading. Paths differ here, so their positions on
  // them can't be compared.
  const float ahead = Dot(Utils::MainCharacterPosition - Head()->Position(), m_Direction);
  // Otherwise it takes the lower of 98% of her speed and its own: with her at 15 and its own at 18
  // it aims for 14.7, with its own at 12 for 12.
  if (m_MovementType == MovementType::CatchUp && ahead > m_CatchUpDistance) pace.target *= m_CatchUpMultiplier;
  else pace.target = Min(pace.target * BehindOthers, m_SpeedOnCurve);
}

void EelBossComponent::ApproachGirl(Pace& pace) {
  const ChaseCharacterController* chase = GirlsChase();
  const float distance = DistanceToGirl(), girl = chase ? chase->SpeedOncurve() : 0;
  const bool dies = m_CurrentAction.Action == Action::Die;
  // A strong bite goes from Catch to Threat within 9 units and to PrepareForBite below 6.1; a
  // small one snaps straight from Catch within 7. Dying shares Catch and Threat but leaves Threat
  // by its timer alone.
  switch (m_AnimationContext) {
    case AnimationContext::Catch:
      pace.target = chase ? OnCurve(chase->Speed() * m_CatchUpMultiplier) : 0;
      if (m_CurrentAction.Action == Action::SmallBite) {
        if (distance <= m_SmallBiteDistance) SetAnimationContext(AnimationContext::SmallBite);
      } else if (distance <= m_ThreatDistance) {
        SetAnimationContext(AnimationContext::Threat);
      }
      break;
    case AnimationContext::Threat:
      pace.target = OnCurve(m_ThreatSpeed);
      if (!dies) {
        if (distance < m_BiteDistance) SetAnimationContext(AnimationContext::PrepareForBite);
        break;
      }
      // Close enough, it matches her speed so as not to overrun her while the timer still runs.
      if (distance < m_DeathDistance) pace.target = girl;
      if (!m_PrepareToDieTimer.IsElapsed()) break;
      m_PrepareToDieTimer.Stop();
      SetAnimationContext(AnimationContext::Die);
      break;
    case AnimationContext::PrepareForBite:
      // It holds the gap while it draws back. A boost that starts now turns the bite into a miss.
      pace.target = girl;
      if (m_PlayerJustStartedBoost) SetAnimationContext(AnimationContext::MissedStrongBite);
      break;
    default: LungeForward(pace, LungeBegins); break;
  }
}

// She is not on its path: it bites at nothing.
void EelBossComponent::BiteFreely(Pace& pace) {
  SwimFreely(pace);
  // There is no distance to wait for, so the approach is cut short. The context changes before
  // LungeForward reads it.
  if (m_AnimationContext == AnimationContext::Catch || m_AnimationContext == AnimationContext::Threat)
    SetAnimationContext(AnimationContext::MissedStrongBite);
  LungeForward(pace, -Infinity);
}

void EelBossComponent::LungeForward(Pace& pace, float from) {
  const bool small = m_AnimationContext == AnimationContext::SmallBite;
  if (!small && m_AnimationContext != AnimationContext::StrongBite &&
      m_AnimationContext != AnimationContext::MissedStrongBite)
    return;
  const float time = NormalizedTime();
  // Only between the two moments of the animation does the bite set the pace; outside them the
  // caller's pace stands. ApproachGirl opens this window at 0.15, BiteFreely with no lower limit.
  if (time > from && time < LungeEnds)
    pace = {OnCurve(small ? m_SpeedAfterSmallBite : m_SpeedAfterStrongBite), m_SmoothTimeAfterBite};
}

// --- head and body -----------------------------------------------------------------------------------------------

void EelBossComponent::UpdateMovement() {
  const Vector3 base = m_Path->GetPointAt(WrapOnPath(*m_Path, m_PositionOnPath));
  Vector3 ahead = m_Path->GetPointAt(WrapOnPath(*m_Path, m_PositionOnPath + m_AnimationPathOffset));
  if (m_InterpolatePosition && m_InterpolationTimer.IsStarted()) {   // it drifts on as it is drawn to the new path
    m_InitialPosition += m_InitialVelocity * Utils::DeltaTime;
    ahead = Vector3(Lerp(m_InitialPosition, Vector2(ahead), m_InterpolationTimer.GetProgressRatio()));
  }
  m_HeadSwingWeight = SmoothDamp(m_HeadSwingWeight, m_HeadSwingEnable ? 1.0f : 0.0f, m_HeadSwingSpeed,
                                 m_HeadSwingSmoothTime, Infinity, Utils::DeltaTime);
  const Vector3 swing = m_HeadSwingDirection *
                        (m_HeadSwingWeight * m_HeadSwingAmplitude * std::sin(Utils::Time * m_HeadSwingFrequency));

  // The heading comes from the path and the swing alone. The animation offset and the blend onto a
  // new path are left out, so they move the head without turning it.
  const Vector3 move = base + swing - m_LastPosNoOffset;
  // The limit is about 0.03 units in one step, so at 60 steps a second it keeps its angle below
  // roughly 1.9 units per second. Above that it turns at most 4 degrees a step.
  if (LengthSquared(move) > LeastMove) {
    m_HeadCurrentAngle = MoveTowardsAngle(m_HeadCurrentAngle, HeadingOf(move), m_BoneRotationSpeed * Utils::DeltaTime);
    Head()->SetRotation(Quaternion::AroundZ(m_HeadCurrentAngle));
  }
  m_Direction = Normalize(move);
  m_LastPosNoOffset = base + swing;
  Head()->SetPosition(ahead + swing);
  if (m_BodyMovementEnabled) MoveBones(ahead + swing);
}

// Each bone is where the head was that much earlier.
void EelBossComponent::MoveBones(const Vector3& headPosition) {
  const int count = static_cast<int>(m_CurrentRotationOffset.size()), samples = static_cast<int>(m_Samples.size());
  if (count == 0) return;
  const std::vector<SceneObject*>& bones = m_RootBone->Children();
  const Quaternion rotation = Head()->Rotation();
  Vector3 neck = headPosition;
  if (m_AnimationContext == AnimationContext::Die && m_HeadFrontSprite && m_Head->CurrentState().IsName("Eel_Die"))
    neck.y += m_HeadFrontSprite->Object().LocalPosition().x;
  bones[0]->SetPosition(neck);
  bones[0]->SetRotation(rotation * m_CurrentTwistRotation);
  m_CurrentRotationOffset[0] = m_CurrentTwistRotation;

  // With the defaults a sample is due every 2 / 4 = 0.5 units. The ring must hold (count - 2) * 4
  // + 2 of them, 34 for ten bones, or the tail would read places the head has only just passed.
  const float spacing = m_BoneLength / static_cast<float>(m_BoneMovementResolution);
  const Sample& newest = m_Samples[static_cast<std::size_t>(Wrap(m_CurrentBufferIdx - 1, samples))];
  float part = spacing > 0 ? Distance(Vector2(newest.position), Vector2(headPosition)) / spacing : 1;
  // At most one sample is written in a step. Until the next is due, part slides the bones between
  // two samples: 0.3 units past the newest gives 0.6. At 1 the ring moves on and part returns to
  // 0, so the bones don't jump.
  if (part >= 1) {
    m_Samples[static_cast<std::size_t>(m_CurrentBufferIdx)] = {headPosition, rotation};
    m_CurrentBufferIdx = Wrap(m_CurrentBufferIdx + 1, samples);
    part = 0;
  }
  // The cap keeps a long step from passing a twist on too abruptly: 1/60 of a second gives 0.27,
  // 1/30 would give 0.53 and is held at 0.5.
  const float propagation = Min(Utils::DeltaTime * m_BonePropagationSpeed, 0.5f);
  for (int i = 1; i < count && i < static_cast<int>(bones.size()); ++i) {
    const int at = m_CurrentBufferIdx - 1 - (i - 1) * m_BoneMovementResolution;
    const Sample& older = m_Samples[static_cast<std::size_t>(Wrap(at - 1, samples))];
    const Sample& newer = m_Samples[static_cast<std::size_t>(Wrap(at, samples))];
    Quaternion& twist = m_CurrentRotationOffset[static_cast<std::size_t>(i)];
    // The bone ahead has already been updated in this step, so the loop must run from head to
    // tail.
    twist = Slerp(twist, m_CurrentRotationOffset[static_cast<std::size_t>(i - 1)], propagation);
    SceneObject& bone = *bones[static_cast<std::size_t>(i)];
    bone.SetPosition(Lerp(older.position, newer.position, part));
    bone.SetRotation(Slerp(older.rotation, newer.rotation, part) * twist);
  }
}

}  // namespace Talvo
