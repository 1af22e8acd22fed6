/*
 * Moves or turns objects frame by frame, mostly in answer to where the girl is. The components
 * work independently and share no state of their own; they read her position from Utils or fetch
 * her from MainManager. Most of them move by a speed times the frame's time, while the instant
 * mode and the area trigger simply put the object in place.
 */
#include "world/movers/Followers.h"

#include "character/CharacterComponent.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(FollowCharacter, objectToMove, followMode, lockAxis, speed, offset);
FIELDS(FollowCharacterRotation, rotateChildren);

void FollowCharacter::OnUpdate() {
  SceneObject& object = objectToMove ? *objectToMove : Object();
  if (followMode == FollowMode::Instant) return object.SetPosition(Utils::MainCharacterPosition);
  Vector3 way = Utils::MainCharacterPosition + offset - object.Position();
  if (lockAxis == LockAxis::LockX) way.x = 0;
  if (lockAxis == LockAxis::LockY) way.y = 0;
  // Closes a part of the gap that is left, so the object slows as it gets near: speed 0.5 and a
  // frame of 0.02 seconds close a hundredth of it. The limit of 1 keeps a long frame from throwing
  // it past its goal.
  object.Translate(way * Min(speed * Clock::Delta(), 1.0f));
}

// The sprite is looked up once. If she or her sprite is not there at this moment, playerSprite
// stays empty and OnUpdate does nothing.
void FollowCharacterRotation::OnStart() {
  CharacterComponent* girl = MainManager::MainCharacter();
  if (SpriteRenderer* sprite = girl ? girl->Object().GetInChildren<SpriteRenderer>() : nullptr)
    playerSprite = &sprite->Object();
}

namespace {

// Visits an object before its children and turns back at an inactive one, so whatever hangs below
// that is left out as well.
template <class F>
void VisitActive(SceneObject& object, F&& visit) {
  if (!object.ActiveInHierarchy()) return;
  visit(object);
  for (SceneObject* child : object.Children()) VisitActive(*child, visit);
}

}  // namespace

void FollowCharacterRotation::OnUpdate() {
  if (!playerSprite || Position() == previousPosition) return;
  const Quaternion rotation = Quaternion::FromTo({1, 0}, playerSprite->Position() - previousPosition);
  if (!rotateChildren) Object().SetRotation(rotation);
  else VisitActive(Object(), [&](SceneObject& o) { if (o.Children().empty()) o.SetRotation(rotation); });
  previousPosition = playerSprite->Position();
}

// Inactive objects keep their rotation, with all that is below them, because VisitActive does not
// enter them.
void FollowCharacterRotation::ResetRotations() {
  VisitActive(Object(), [](SceneObject& o) { o.SetRotation({}); });
}

// Flees from her, straight away.
class MoveAwayFromCharacter : public Component {
  COMPONENT(MoveAwayFromCharacter, Component);

 public:
  void OnUpdate() override {
    CharacterComponent* girl = MainManager::MainCharacter();
    if (!girl) return;
    SceneObject& object = objectToMove ? *objectToMove : Object();
    // Only the direction is kept, so it flees at the same pace whether she is near or far.
    const Vector3 away = Normalize(object.Position() - girl->Position());
    object.Translate(object.TransformDirection(away) * (speed * Clock::Delta()));
  }

 private:
  Ref<SceneObject> objectToMove;         // none: its own
  float speed = 10;                      // units a second
};
FIELDS(MoveAwayFromCharacter, objectToMove, speed);

// Lets one object stay with another while somebody is in the area.
class FollowFollowTrigger : public Component {
  COMPONENT(FollowFollowTrigger, Component);

 public:
  void OnTriggerEnter(Collider&) override {
    SetActive(m_FollowingObject, true);
    m_Following = true;
  }
  // The follower is neither hidden nor sent back; it stays active at the place where it was last
  // put.
  void OnTriggerExit(Collider&) override { m_Following = false; }
  void OnUpdate() override {
    if (m_Following && m_FollowedObject && m_FollowingObject)
      m_FollowingObject->SetPosition(m_FollowedObject->Position());
  }

 private:
  Ref<SceneObject> m_FollowingObject, m_FollowedObject;
  bool m_Following = false;
};
FIELDS(FollowFollowTrigger, m_FollowingObject, m_FollowedObject);

// A turtle of stone that swims on as she comes near or below it, and rests when she is left behind.
class TurtleTotem : public Component {
  COMPONENT(TurtleTotem, Component);

 public:
  void OnStart() override { ShowSwimming(false); }
  void OnUpdate() override {
    // Two distances keep it from flickering between swimming and resting at one border. With 7.5
    // and 15, a girl 10 away does not wake a resting turtle, but one that swims goes on.
    if (m_IsSwimming != ShouldSwim(m_IsSwimming ? DistanceToStop : DistanceToStart)) {
      ShowSwimming(!m_IsSwimming);
      if (!m_SwimParticles) return;
      if (m_IsSwimming) m_SwimParticles->Play();
      else m_SwimParticles->Stop();
      // The frame of a change moves nothing. The speed is kept, so a turtle told to rest glides on
      // from the next frame and slows down.
      return;
    }
    // The animator may not be in its swim state yet although the flag is set. Until it is, the
    // speed falls as it does at rest.
    const AnimatorStateInfo state = m_Animator->CurrentState();
    const float dt = Utils::DeltaTime;
    // The animation's time counts on over its loops, and Repeat leaves the part within the present
    // stroke: 2.25 becomes 0.25. The curve's value there, times m_Speed, is the speed aimed at.
    if (m_IsSwimming && state.IsName("Swim"))   // pushed on by each stroke
      m_CurrentSpeed = MoveTowards(m_CurrentSpeed, m_Speed * Curve.Evaluate(Repeat(state.normalizedTime, 1)),
                                   m_Acceleration * dt);
    else m_CurrentSpeed = Max(m_CurrentSpeed - m_StopAcceleration * dt, 0.0f);
    // It swims along its own up axis, so its rotation in the level sets its course.
    Object().Translate(Object().Up() * (m_CurrentSpeed * dt));
  }

 private:
  bool ShouldSwim(float distance) const {
    // Squares are compared, which spares a root. Being below it counts at any distance, so it does
    // not rest while she is lower than it is.
    const Vector3& girl = Utils::MainCharacterPosition;
    return LengthSquared(Position() - girl) < distance * distance || girl.y < Position().y;
  }
  // Both flags are written together, so the animator never sees the two set alike.
  void ShowSwimming(bool swims) {
    m_IsSwimming = swims;
    m_Animator->SetBool("Idle", !swims);
    m_Animator->SetBool("Swim", swims);
  }

  Ref<Animator> m_Animator;
  float DistanceToStart = 7.5f, DistanceToStop = 15;
  ::platform::Curve Curve;               // the speed over a stroke
  float m_Speed = 10;                    // units a second
  float m_Acceleration = 1.5f, m_StopAcceleration = 1;
  Ref<ParticleSystem> m_SwimParticles;
  bool m_IsSwimming = false;
  float m_CurrentSpeed = 0;
};
FIELDS(TurtleTotem, m_Animator, DistanceToStop, DistanceToStart, Curve, m_Speed, m_Acceleration, m_StopAcceleration,
       m_SwimParticles);

}  // namespace Talvo
