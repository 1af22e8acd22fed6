/*
 * Swims an eel round a closed path, holding it behind the girl when her chase runs on the same
 * path. Each update may start a bite or a turn, then moves m_PathPercent, places the head, and
 * lets the bones follow by one of three algorithms. Place, speed and distance are reckoned as
 * parts of the path, 1 being a full round, so SetPath converts them anew for each path. The head
 * goes before the bones because two of the algorithms copy its pose of the same frame.
 */
#include "character/controller/ChaseCharacterController.h"
#include "core/time/Timer.h"
#include "creatures/eels/EelSwimming.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"

namespace Talvo {

// An eel that goes round a path, and stays behind the girl while she is chased along it. Now and then it bites or turns
// over, and the turn runs down its body.
class Eel3DComponent : public Component {
  COMPONENT(Eel3DComponent, Component);

 public:
  NESTED_ENUM_TABLE(Algorithm, Snake = 0, Bezier = 1, SnakeBezier = 2);   // how the bones follow the head

  // A null path halts the eel, as OnUpdate then returns early. On a path of 300 units a speed of 9
  // becomes 0.03 rounds a second. m_Path has to be set first, since OnCurve divides by its length.
  void SetPath(BezierCurve* newPath, float speed) {
    m_Path = newPath;
    if (!newPath) return;
    m_PathPercent = newPath->GetRatioFromPosition(Position());
    m_MinSpeedOnCurve = OnCurve(speed);
    m_AccelerationOnCurve = OnCurve(m_Acceleration);
    SetDistanceToPlayer(m_DistanceToPlayer);
  }
  void SetDistanceToPlayer(float distance) {
    // The distance in units is kept as well, so that SetPath can convert it for the next path.
    m_DistanceToPlayer = distance;
    m_DistanceToPlayerOnCurve = OnCurve(distance);
  }

  void OnCreate() override {
    m_TwistTimer.Start(m_TwistTime);
    m_Renderer = Object().GetInChildren<StripRenderer>(true);
    DressBody(m_Renderer, m_RootBone, m_SortingLayer, m_SortingOrder);
    const std::size_t bones = m_RootBone ? m_RootBone->Children().size() : 0;
    m_CurrentAngle.resize(bones);
    m_CurrentRotationOffset.resize(bones);
    SetPath(m_Path, m_Speed);
  }

  void OnUpdate() override {
    // A frame without time would move nothing, and a step of no length has no heading.
    if (Utils::DeltaTime == 0 || !m_Path) return;
    // The timer alone could cut off a bite or turn that lasts longer than m_TwistTime, so the head
    // must also be back in idle.
    if (m_TwistTimer.IsElapsed() && m_Head->CurrentState().IsName(m_IdleAnimation)) Decide();
    UpdatePathSpeed();
    // On this branch the head takes neither bite nor twist from its animation; the bones get their
    // turn from m_BezierTwistTimer.
    if (m_Type == Algorithm::Bezier) UpdateFromBezier(m_Head->Object(), m_PathPercent, m_HeadCurrentAngle, {});
    else UpdateSnakeHead();
    // With no bones only the head moves; the algorithms below rely on there being a first bone.
    if (m_CurrentAngle.empty()) return;
    // Snake bones take place and rotation from the bone before, Bezier bones take their place from
    // the path, and SnakeBezier takes the place from the path but passes the turn from bone to
    // bone.
    switch (m_Type) {
      case Algorithm::Snake: return UpdateSnake();
      case Algorithm::Bezier: return UpdateBezier();
      case Algorithm::SnakeBezier: return UpdateSnakeBezier();
    }
  }

 private:
  float OnCurve(float units) const { return m_Path && m_Path->Length() > 0 ? units / m_Path->Length() : 0; }
  SceneObject& Bone(std::size_t i) const { return *m_RootBone->Children()[i]; }
  static Quaternion TurnedOver(float degrees) { return Quaternion::AngleAxis(degrees, AlongTheBody); }

  // With both probabilities at 0.5, half of the decisions are bites, a quarter are turns and a
  // quarter do nothing.
  void Decide() {
    m_TwistTimer.Start(m_TwistTime);
    if (Random::Shared().Value() < m_BiteProbability) return m_Head->Play(m_BiteAnimation);
    if (Random::Shared().Value() >= m_TwistProbability) return;
    m_Head->Play(m_TwistAnimation);
    // Flipped as the turn begins, so from here on it names the side the eel is turning to.
    m_TwistRotation = !m_TwistRotation;
    m_BezierTwistTimer.Start(m_TimeToFullTwist);
  }

  void UpdatePathSpeed() {
    const ChaseCharacterController* chase = GirlsChase();
    // It brakes twice as hard as it gathers speed.
    const float faster = m_AccelerationOnCurve * Utils::DeltaTime, slower = -2 * faster;
    float change = 0;
    bool advances = true;
    if (chase && chase->Path() == m_Path) {
      // Above zero the eel is too near the girl. With a distance of 0.02, the eel at 0.95 and the
      // girl at 0.05, this gives 0.92, and the line below makes it -0.08: the eel is 0.08 behind
      // its place.
      float ahead = m_PathPercent + m_DistanceToPlayerOnCurve - chase->PositionOnCurve();
      if (ahead > 0.5f) ahead -= 1;   // the path is a ring
      // It gathers speed only when it is more than twice the wanted distance from her.
      change = ahead < -m_DistanceToPlayerOnCurve ? faster : slower;
      // Too near, it is put exactly on its place and does not advance in this frame. The result
      // may be below zero just after the start of the ring; UpdateFromBezier wraps it.
      if (ahead > 0) m_PathPercent = chase->PositionOnCurve() - m_DistanceToPlayerOnCurve;
      advances = ahead <= 0;
    } else if (!chase || m_CurrentSpeedOnCurve > OnCurve(chase->Speed())) {
      change = slower;
    }
    // The floor also lifts a new eel from zero to its least speed at the first update.
    m_CurrentSpeedOnCurve = Max(m_CurrentSpeedOnCurve + change, m_MinSpeedOnCurve);
    if (advances) m_PathPercent += m_CurrentSpeedOnCurve * Utils::DeltaTime;
    if (m_PathPercent > 1) m_PathPercent -= 1;
  }

  // The heading comes from the step just made, so the old place must be read before the new one is
  // set. At 360 degrees a second and a frame of 0.02 seconds the angle changes by at most 7.2
  // degrees. The offset stands on the right, so it rolls the object about its own axis before the
  // heading is applied.
  void UpdateFromBezier(SceneObject& object, float ratio, float& angle, const Quaternion& rotationOffset) const {
    const Vector3 before = object.Position();
    object.SetPosition(m_Path->GetPointAt(WrapOnPath(*m_Path, ratio)));
    angle = MoveTowardsAngle(angle, HeadingOf(object.Position() - before), m_RotationSpeed * Utils::DeltaTime);
    object.SetRotation(Quaternion::AroundZ(angle) * rotationOffset);
  }

  void UpdateSnakeHead() {
    const AnimatorStateInfo state = m_Head->CurrentState();
    float ahead = 0, shake = 0;
    // Outside this animation m_CurrentTwistRotation keeps its last value, so the eel stays on the
    // side it turned to. Both turns run the same way round: 0 to -180, then -180 to -359.
    if (state.IsName(m_TwistAnimation)) {
      const float t = m_TwistSyncronization.Evaluate(state.normalizedTime);
      m_CurrentTwistRotation = TurnedOver(m_TwistRotation ? -180 * t : -180 - 179 * t);   // a whole turn would be none
    } else if (state.IsName(m_BiteAnimation)) {
      // The lunge is added to the ratio for this frame only; m_PathPercent is untouched, so the
      // head falls back as the curve does.
      ahead = m_BiteAcceleration.Evaluate(state.normalizedTime) * m_BiteAccelerationScale;
      shake = m_BiteShake.Evaluate(state.normalizedTime) * m_BiteShakeScale;
    }
    SceneObject& head = m_Head->Object();
    UpdateFromBezier(head, m_PathPercent + ahead, m_HeadCurrentAngle, {});
    // The next frame sets the place from the path again, so shakes do not add up.
    if (shake != 0) head.SetLocalPosition(head.LocalPosition() + Vector3(0, shake));
  }
  void PutFirstBoneOnHead() {
    Bone(0).SetPosition(m_Head->Position());
    Bone(0).SetRotation(m_Head->Object().Rotation() * m_CurrentTwistRotation);
  }

  void UpdateSnake() {
    PutFirstBoneOnHead();
    for (std::size_t i = 1; i < m_CurrentAngle.size(); ++i) {
      SceneObject &bone = Bone(i), &before = Bone(i - 1);
      const float way = Distance(bone.Position(), before.Position()) * Utils::DeltaTime * m_BoneSpeed;
      // With a gap of 0.5, a frame of 0.02 seconds and the default fields, t is 0.01 / 0.1 = 0.1.
      // A wider gap gives a larger share, so stragglers catch up, and the cap keeps a bone from
      // landing on the one before it.
      const float t = m_MinDistance > 0 ? Min(way / m_MinDistance, 0.5f) : 0.5f;
      bone.SetPosition(Slerp(bone.Position(), before.Position(), t));
      bone.SetRotation(Slerp(bone.Rotation(), before.Rotation(), t));
    }
  }

  void UpdateBezier() {
    const float bones = static_cast<float>(m_CurrentAngle.size());
    // With 10 bones and a knot of 0.5 the front runs to 15 and the knot is 4.5 bones long.
    // Halfway, at 7.5, bone 3 is fully turned, bone 6 is a third of the way and bone 8 has not
    // begun. The extra length lets the last bone finish.
    float front = bones * (1 + m_KnotLength);   // how far the turn has come, in bones
    Quaternion from = TurnedOver(m_TwistRotation ? 180 : 0), to = from;
    if (m_BezierTwistTimer.IsStarted()) {
      // Decide has already flipped m_TwistRotation, so the turn starts from the opposite side.
      from = TurnedOver(m_TwistRotation ? 0 : 180);
      front *= m_BezierTwistTimer.GetProgressRatio();
      m_BezierTwistTimer.StopIfElapsed();
    }
    // The floor prevents a division by zero with a single bone or no knot.
    const float knot = Max(m_KnotLength * (bones - 1), 1e-4f);
    for (std::size_t i = 0; i < m_CurrentAngle.size(); ++i)
      PutOnPath(i, Slerp(from, to, Clamp01((front - static_cast<float>(i)) / knot)));
  }

  void UpdateSnakeBezier() {
    PutFirstBoneOnHead();
    m_CurrentRotationOffset[0] = m_CurrentTwistRotation;
    const float t = Min(Utils::DeltaTime * m_BoneRotationSpeed, 0.5f);
    for (std::size_t i = 1; i < m_CurrentAngle.size(); ++i) {
      // The bone before has already been renewed in this frame; the turn fades down the body, at a
      // frame of 0.02 seconds by a share of 0.2 per bone.
      m_CurrentRotationOffset[i] = Slerp(m_CurrentRotationOffset[i], m_CurrentRotationOffset[i - 1], t);
      PutOnPath(i, m_CurrentRotationOffset[i]);
    }
  }
  void PutOnPath(std::size_t i, const Quaternion& rotationOffset) {
    // With the head at 0.5 and the default offsets, bone 2 lies at 0.44. The gaps are parts of the
    // path, not units, so changing to a path of another length changes them.
    const float ratio = m_FirstBonePathOffset + m_PathPercent - static_cast<float>(i) * m_BonePathOffset;
    UpdateFromBezier(Bone(i), ratio, m_CurrentAngle[i], rotationOffset);
  }

  Algorithm m_Type = Algorithm::Bezier;
  Ref<BezierCurve> m_Path;
  Ref<Animator> m_Head;
  Ref<SceneObject> m_RootBone;             // its children are the bones, from the head on
  std::string m_SortingLayer;
  int m_SortingOrder = 0;

  // Units and seconds
  float m_Speed = 9, m_Acceleration = 1;   // the least speed
  float m_DistanceToPlayer = 5;
  float m_TwistTime = 1;                   // between two decisions
  float m_BiteProbability = 0.5f, m_TwistProbability = 0.5f;   // it turns over only where it does not bite
  std::string m_TwistAnimation = "Eel_FakeTurn_180", m_BiteAnimation = "Eel_Bite", m_IdleAnimation = "Eel_Idle";
  Curve m_TwistSyncronization{{0, 0, 1, 1}, {1, 1, 1, 1}};
  Curve m_BiteShake{{0, 0}, {1, 0}}, m_BiteAcceleration{{0, 0}, {1, 0}};
  float m_BiteShakeScale = 1, m_BiteAccelerationScale = 0.1f;   // the second is a part of the path
  float m_RotationSpeed = 360;             // degrees a second
  float m_MinDistance = 0.1f, m_BoneSpeed = 1;                  // of a snake's bones
  float m_FirstBonePathOffset = 0, m_BonePathOffset = 0.03f;    // of bones on the path, parts of it
  float m_TimeToFullTwist = 1, m_KnotLength = 0.5f;             // the turn on its way down; its length, a part of the body
  float m_BoneRotationSpeed = 10;

  float m_PathPercent = 0, m_MinSpeedOnCurve = 0.01f, m_AccelerationOnCurve = 0, m_CurrentSpeedOnCurve = 0;
  float m_DistanceToPlayerOnCurve = 0;
  Timer m_TwistTimer, m_BezierTwistTimer;
  bool m_TwistRotation = false;            // it lies on its back
  Ref<StripRenderer> m_Renderer;
  // Kept apart from m_CurrentAngle because the head is not one of the bones.
  float m_HeadCurrentAngle = 0;
  std::vector<float> m_CurrentAngle;       // of each bone, as the next
  std::vector<Quaternion> m_CurrentRotationOffset;
  Quaternion m_CurrentTwistRotation;
};
FIELDS(Eel3DComponent, m_Type, m_Path, m_Head, m_RootBone, m_TwistTime, m_TwistProbability, m_BiteProbability,
       m_SortingLayer, m_SortingOrder, m_Speed, m_Acceleration, m_TwistAnimation, m_BiteAnimation, m_IdleAnimation,
       m_TwistSyncronization, m_BiteShake, m_BiteShakeScale, m_BiteAcceleration, m_BiteAccelerationScale, m_MinDistance,
       m_BoneSpeed, m_BonePathOffset, m_RotationSpeed, m_TimeToFullTwist, m_KnotLength, m_FirstBonePathOffset,
       m_BoneRotationSpeed, m_DistanceToPlayer);
OPERATIONS(Eel3DComponent, SetDistanceToPlayer);

}  // namespace Talvo
