/*
 * Holds the settings of bodies and hinges and passes pushes and velocities on to Box2D. Setters
 * store a value and raise m_IsChanged, and Moving calls BodySimulation::Follow when that flag is
 * up or no Box2D body exists yet. What concerns the colliders goes to PhysicsSpace instead. Hinges
 * are not adjusted in place: a change destroys the Box2D joint, to be tied anew later.
 */
#include "platform/physics/RigidBody.h"

#include <unordered_map>

#include <box2d/box2d.h>

#include "platform/physics/Layers.h"
#include "platform/physics/Physics.h"
#include "platform/physics/PhysicsSpace.h"
#include "platform/system/Clock.h"

namespace platform {

FIELDS(RigidBody, m_BodyType, m_Simulated, m_Mass, m_GravityScale, m_LinearDrag, m_AngularDrag);
FIELDS(HingeJoint, m_ConnectedBody, m_Anchor, m_UseLimits, m_MinAngle, m_MaxAngle, m_UseMotor, m_MotorSpeed,
       m_MaxMotorTorque);

static b2Vec2 ToB2(Vector2 v) { return {v.x, v.y}; }
static Vector2 FromB2(b2Vec2 v) { return {v.x, v.y}; }

// --- rigid bodies -----------------------------------------------------------------------------------------------

void RigidBody::OnEnable() {
  BodySimulation::Add(*this);
  Reattach();
}

void RigidBody::OnDisable() {
  // Comes before Reattach, whose colliders ask FindBody anew and should no longer be given this
  // body.
  BodySimulation::Remove(*this);
  Reattach();
}

// Also those that are about to be destroyed: they must not keep a body that is gone.
template <class F>
static void ForEachCollider(const SceneObject& object, const F& f) {
  for (const ComponentPtr& component : object.Components())
    if (component->Type().IsA(Collider::StaticType())) f(static_cast<Collider&>(*component));
  for (const SceneObject* child : object.Children()) ForEachCollider(*child, f);
}

// Visits colliders below a nested body too; Update looks up the nearest body for each, so those
// keep their own.
void RigidBody::Reattach() { ForEachCollider(Object(), PhysicsSpace::Update); }

void RigidBody::SetBodyType(BodyType type) {
  m_BodyType = type;
  m_IsChanged = true;
  // The type decides which pairs may touch, so contacts must be searched again even though nothing
  // has moved.
  ForEachCollider(Object(), PhysicsSpace::MarkMoved);
}

void RigidBody::SetSimulated(bool simulated) {
  if (simulated == m_Simulated) return;
  m_Simulated = simulated;
  // Presence depends on this setting, so Update takes the colliders out of the trees or brings
  // them back.
  Reattach();
}

void RigidBody::OnFieldsChanged() { m_IsChanged = true; }

void RigidBody::SetMass(float mass) {
  m_Mass = mass;
  m_IsChanged = true;
}

void RigidBody::SetGravityScale(float scale) {
  m_GravityScale = scale;
  m_IsChanged = true;
}

b2Body* RigidBody::Moving() const {
  if (!m_Simulated || m_BodyType != BodyType::Dynamic || !IsActiveAndEnabled()) return nullptr;
  // Lets a push right after enabling or SetMass find a body that Follow has dealt with first.
  if (!m_Body || m_IsChanged) BodySimulation::Follow();
  return m_Body;
}

Vector2 RigidBody::Velocity() const {
  b2Body* body = Moving();
  return body ? FromB2(body->GetLinearVelocity()) : Vector2();
}

void RigidBody::SetVelocity(Vector2 velocity) {
  if (b2Body* body = Moving()) body->SetLinearVelocity(ToB2(velocity));
}

float RigidBody::AngularVelocity() const {
  b2Body* body = Moving();
  // Box2D counts in radians: 90 degrees a second is about 1.571 there.
  return body ? body->GetAngularVelocity() * RadToDeg : 0;
}

void RigidBody::SetAngularVelocity(float degrees) {
  if (b2Body* body = Moving()) body->SetAngularVelocity(degrees * DegToRad);
}

void RigidBody::AddForce(Vector2 force) {
  // The true wakes a sleeping body, which would otherwise ignore the force.
  if (b2Body* body = Moving()) body->ApplyForceToCenter(ToB2(force), true);
}

void RigidBody::AddImpulse(Vector2 impulse) {
  if (b2Body* body = Moving()) body->ApplyLinearImpulseToCenter(ToB2(impulse), true);
}

void RigidBody::AddImpulseAt(Vector2 impulse, Vector2 worldPoint) {
  if (b2Body* body = Moving()) body->ApplyLinearImpulse(ToB2(impulse), ToB2(worldPoint), true);
}

// --- hinges -----------------------------------------------------------------------------------------------------

void HingeJoint::Check(ReadContext& context) const {
  if (m_ConnectedBody && &m_ConnectedBody->Object() == &Object())
    context.Fail("m_ConnectedBody: a joint cannot tie a body to itself");
}

void HingeJoint::OnCreate() { m_HoldsWorld = !m_ConnectedBody; }
void HingeJoint::OnEnable() { BodySimulation::Add(*this); }
void HingeJoint::OnDisable() { BodySimulation::Remove(*this); }

void HingeJoint::SetConnectedBody(RigidBody* body) {
  m_ConnectedBody = body;
  m_HoldsWorld = !body;
  // The rest angle is relative to the other body, so a new one needs a new angle. SetAnchor and
  // SetLimits keep it, and limits go on counting from the same pose.
  m_RestAngle.reset();
  Untie();
}

void HingeJoint::SetAnchor(Vector2 anchor) {
  m_Anchor = anchor;
  Untie();
}

void HingeJoint::SetLimits(bool use, float minAngle, float maxAngle) {
  m_UseLimits = use;
  m_MinAngle = minAngle;
  m_MaxAngle = maxAngle;
  Untie();
}

void HingeJoint::Untie() {
  // The world is reached through the joint's body, so this must run while both exist. Clearing the
  // pointer makes a second call harmless.
  if (m_Joint) m_Joint->GetBodyA()->GetWorld()->DestroyJoint(m_Joint);
  m_Joint = nullptr;
}

}  // namespace platform
