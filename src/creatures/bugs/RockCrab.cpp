/*
 * Her entering or leaving the trigger asks for a state, which OnUpdate starts once a delay has run
 * out. In the air the wind carries the crab; in TryWalking it drifts on in the same way until it
 * is close enough to the path, then snaps onto it and walks. From there its position comes from
 * m_PathRatio alone, and the sign of m_CurrentSpeedInPath says which way it goes along the path.
 */
#include "character/EnvironmentInteraction.h"
#include "core/lines/BezierCurve.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"
#include "presentation/animation/VisualNoise.h"
#include "world/wind/WindArea.h"

namespace Talvo {

// Drifts in the wind. While the girl is near it lands on its rock and walks away from her.
class RockCrab : public Component {
  COMPONENT(RockCrab, Component);

 public:
  NESTED_ENUM_TABLE(State, Flying = 0, TryWalking = 1, Walking = 2);

  void SetNextState(State state) {   // after a moment; the last one asked for holds
    m_NextState = state;
    m_Timer.Start(m_TimeForState);
  }

  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void StartFlying();
  void StartTryWalking();
  void StartWalking();
  void UpdateFlying();
  void UpdateTryWalking();
  void UpdateWalking();
  void CalculateSpeedDirection();

  Ref<BezierCurve> m_Path;                  // around the rock
  float m_SpeedInPath = 1;                  // parts of it per second
  float m_DistanceToPathForWalking = 0.1f;
  float WindSpeedMultiplier = 1;
  float m_RotationSpeed = 10;               // degrees per second
  float m_TimeForState = 1;                 // seconds until a state that was asked for
  State m_State = State::Flying, m_NextState = State::Flying;
  Ref<EnvironmentInteraction> m_Environment;
  Ref<VisualNoise> m_Visual;
  Ref<Animator> m_Animator;
  std::string m_FlyingParam = "Flying";
  float m_PathRatio = -1;                   // its place on the path, negative in the air
  float m_CurrentSpeedInPath = 0;
  Vector3 m_PrevPosition;
  Timer m_Timer;
  Quaternion m_TargetRotation;
  Vector3 m_CharacterPosition;              // where it last saw her
  bool m_UpdateCharacterPosition = false;   // it sees her
};
FIELDS(RockCrab, m_Path, m_SpeedInPath, m_DistanceToPathForWalking, WindSpeedMultiplier, m_RotationSpeed,
       m_TimeForState, m_FlyingParam);

void RockCrab::OnStart() {
  // This one may be missing, and then the crab does not drift. The visual and the animator must be
  // found among the children, as they are used unchecked.
  m_Environment = GetComponent<EnvironmentInteraction>();
  m_Visual = Object().GetInChildren<VisualNoise>();
  m_Animator = Object().GetInChildren<Animator>();
  m_Visual->SetAffectPosition(true);
  m_Visual->SetAffectRotation(false);
  m_PrevPosition = Position();
  m_CurrentSpeedInPath = m_SpeedInPath;
}

void RockCrab::OnTriggerEnter(Collider& other) {
  if (Utils::IsPlayer(other.Object())) SetNextState(State::TryWalking);
}
void RockCrab::OnTriggerExit(Collider& other) {
  if (!Utils::IsPlayer(other.Object())) return;
  // She is out of sight at once, but the crab walks on until the delay is over, still shunning the
  // place where it last saw her.
  m_UpdateCharacterPosition = false;
  SetNextState(State::Flying);
}

void RockCrab::OnUpdate() {
  if (m_Timer.IsElapsed()) {
    m_Timer.Stop();
    switch (m_NextState) {
      case State::Flying: StartFlying(); break;
      case State::TryWalking: StartTryWalking(); break;
      case State::Walking: StartWalking(); break;
    }
  }
  // A state started above gets its first update in the same frame.
  switch (m_State) {
    case State::Flying: return UpdateFlying();
    case State::TryWalking: return UpdateTryWalking();
    case State::Walking: return UpdateWalking();
  }
}

// --- in the air --------------------------------------------------------------------------------------------------

void RockCrab::StartFlying() {
  m_Animator->SetBool(m_FlyingParam, true);
  m_Visual->SetAffectPosition(true);
  m_State = State::Flying;
}

void RockCrab::StartTryWalking() {
  m_Animator->SetBool(m_FlyingParam, false);
  m_State = State::TryWalking;
}

void RockCrab::UpdateFlying() {
  if (!m_Environment || !m_Environment->IsInWind()) return;
  // The place on the path is given up once wind really carries it. Without wind it keeps its
  // place, so if she returns, TryWalking can resume the walk from there.
  m_PathRatio = -1;
  Object().Translate(Vector3(m_Environment->TriggeredWind()->Velocity()) * (WindSpeedMultiplier * Utils::DeltaTime));
}

void RockCrab::UpdateTryWalking() {
  if (m_PathRatio >= 0) return StartWalking();
  if (!m_Path->HasLinearSpeed()) return UpdateFlying();   // such a path does not tell where it is near
  const float ratio = Clamp01(m_Path->GetRatioFromPosition(Position()));
  const Vector3 place = m_Path->GetPointAt(ratio);
  // Both sides are squares: at a limit of 0.1, a crab 0.08 away has 0.0064 against 0.01 and lands.
  if (LengthSquared(place - Position()) >= m_DistanceToPathForWalking * m_DistanceToPathForWalking)
    return UpdateFlying();
  Object().SetPosition(place);
  // The last position dates from before the flight and says nothing about the walk. A point one
  // step back on the path stands in for it, so that the first walking frame has a direction to
  // judge.
  m_PrevPosition = m_Path->GetPointAt(ratio - m_CurrentSpeedInPath * Utils::DeltaTime);
  m_PathRatio = ratio;
  StartWalking();
}

// --- on the rock -------------------------------------------------------------------------------------------------

void RockCrab::StartWalking() {
  // The noise must not shift it now, or it would leave the path.
  m_Visual->SetAffectPosition(false);
  m_Visual->ResetRotation();
  m_UpdateCharacterPosition = true;
  m_State = State::Walking;
}

void RockCrab::CalculateSpeedDirection() {
  if (m_UpdateCharacterPosition) m_CharacterPosition = Utils::MainCharacterPosition;
  // The dot product is positive when the last step led towards her. From x 0 to 1 with her at 5 it
  // is 1 * 5, so the crab turns round; with her at -5 it is negative and the crab keeps on.
  const bool towardHer = Dot(Position() - m_PrevPosition, m_CharacterPosition - m_PrevPosition) > 0;
  if (towardHer) m_CurrentSpeedInPath = -m_CurrentSpeedInPath;
}

void RockCrab::UpdateWalking() {
  CalculateSpeedDirection();
  m_PathRatio += m_CurrentSpeedInPath * Utils::DeltaTime;
  if (m_PathRatio < 0 || m_PathRatio > 1)
    m_PathRatio = m_Path->IsClosed() ? m_PathRatio + (m_PathRatio > 1 ? -1.0f : 1.0f) : Clamp01(m_PathRatio);
  const Vector3 before = Position();
  Object().SetPosition(m_Path->GetPointAt(m_PathRatio));
  // Without a step there is no heading, so the last direction and target rotation are kept, as
  // when it stands at the end of an open path.
  if (const Vector2 step(Position() - before); step != Vector2()) {
    m_PrevPosition = before;
    const float angle = Angle(step, {1, 0});
    // The angle has no sign, so the step's y supplies it. Walking back along the path takes off
    // half a turn: a step to the left at negative speed gives 180 - 180 = 0, and the crab goes
    // backwards instead of turning over.
    m_TargetRotation = Quaternion::AroundZ((step.y < 0 ? -angle : angle) - (m_CurrentSpeedInPath < 0 ? 180.0f : 0.0f));
  }
  // At 10 degrees per second a right angle takes nine seconds.
  Object().SetRotation(RotateTowards(Object().Rotation(), m_TargetRotation, m_RotationSpeed * Utils::DeltaTime));
}

}  // namespace Talvo
