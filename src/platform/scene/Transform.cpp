/*
 * Works out world poses when they are asked for. A setter stores the local value and marks the
 * object and those below it dirty; the next question for a world value runs Refresh, which first
 * brings the parent up to date. Setters of world values go the other way, through the inverse of
 * the parent's pose, and end in the local setters.
 */
#include "platform/scene/Transform.h"

#include "platform/physics/Physics.h"
#include "platform/scene/SceneObject.h"

namespace platform {
namespace {

// How a rotation looks in the mirror of a parent scale with these signs.
Quaternion Mirror(const Quaternion& q, const Vector3& scale) {
  float sx = Sign(scale.x), sy = Sign(scale.y), sz = Sign(scale.z);
  float turn = sx * sy * sz;
  // A parent scale of (-1, 1, 1) gives turn -1 and thus (x, -y, -z, w): a turn about z runs the
  // other way round.
  return {turn * sx * q.x, turn * sy * q.y, turn * sz * q.z, q.w};
}

float Reciprocal(float v) { return v == 0 ? 0 : 1 / v; }

}  // namespace

SceneObject& Transform::Self() const { return static_cast<SceneObject&>(const_cast<Transform&>(*this)); }

void Transform::Refresh() const {
  const SceneObject* parent = Self().Parent();
  m_Dirty = false;
  if (!parent) {
    m_World.position = m_Position;
    m_World.rotation = m_Rotation;
    m_World.scale = m_Scale;
    m_World.axisX = m_Rotation * Vector3(m_Scale.x, 0, 0);
    m_World.axisY = m_Rotation * Vector3(0, m_Scale.y, 0);
    m_World.axisZ = m_Rotation * Vector3(0, 0, m_Scale.z);
    return;
  }
  const WorldPose& p = parent->World();
  m_World.position = parent->TransformPoint(m_Position);
  m_World.rotation = p.rotation * Mirror(m_Rotation, p.scale);
  m_World.scale = Scale(p.scale, m_Scale);
  // The axes carry the scale of all ancestors, so a child turned under an unevenly scaled parent
  // may be skewed, which a rotation and a scale alone could not hold.
  m_World.axisX = parent->TransformVector(m_Rotation * Vector3(m_Scale.x, 0, 0));
  m_World.axisY = parent->TransformVector(m_Rotation * Vector3(0, m_Scale.y, 0));
  m_World.axisZ = parent->TransformVector(m_Rotation * Vector3(0, 0, m_Scale.z));
}

void Transform::MarkMoved() {
  SceneObject& self = Self();
  // Ahead of the dirty check, so that physics hears of an object that moves again before its pose
  // was asked for.
  if (self.m_Colliders > 0) Physics::OnMoved(self);
  if (m_Dirty) return;   // then everything below is dirty already: asking for a child's pose asks for its parent's
  m_Dirty = true;
  for (SceneObject* child : self.m_Children) child->MarkMoved();
}

void Transform::SetLocalPosition(const Vector3& position) {
  m_Position = position;
  MarkMoved();
}
void Transform::SetLocalRotation(const Quaternion& rotation) {
  m_Rotation = rotation;
  MarkMoved();
}
void Transform::SetLocalScale(const Vector3& scale) {
  m_Scale = scale;
  MarkMoved();
}

void Transform::SetPosition(const Vector3& position) {
  const SceneObject* parent = Self().Parent();
  SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
}
void Transform::SetRotation(const Quaternion& rotation) {
  const SceneObject* parent = Self().Parent();
  // Undoes Refresh: mirroring twice by the same signs gives the rotation back.
  SetLocalRotation(parent ? Mirror(Inverse(parent->Rotation()) * rotation, parent->WorldScale()) : rotation);
}

Vector3 Transform::TransformVector(const Vector3& v) const {
  const WorldPose& w = World();
  return w.axisX * v.x + w.axisY * v.y + w.axisZ * v.z;
}
Vector3 Transform::TransformPoint(const Vector3& p) const { return Position() + TransformVector(p); }

Vector3 Transform::InverseTransformVector(const Vector3& v) const {
  const WorldPose& w = World();
  Vector3 yz = Cross(w.axisY, w.axisZ), zx = Cross(w.axisZ, w.axisX), xy = Cross(w.axisX, w.axisY);
  // The cross products are the rows of the inverse times the determinant: upright axes of lengths
  // 2, 3 and 4 give yz a length of 12 and a determinant of 24, so x is halved.
  float inverse = Reciprocal(Dot(w.axisX, yz));   // a scale of 0 flattens everything onto the origin
  return {Dot(v, yz) * inverse, Dot(v, zx) * inverse, Dot(v, xy) * inverse};
}
Vector3 Transform::InverseTransformPoint(const Vector3& p) const { return InverseTransformVector(p - Position()); }

}  // namespace platform
