#pragma once
// The pose of a scene object: its own position, rotation and scale under its parent, and what they amount to in the
// world.
//
// A mirrored parent mirrors its children's rotation, so that a z angle always reads the way it looks, and the axes of
// a pose (Up, Right) are those of its rotation alone, never turned round by a negative scale.

#include "platform/math/Math.h"

namespace platform {

class SceneObject;

inline constexpr float WorldEnd = 100000;   // nothing lies farther out
inline bool IsInWorld(const Vector3& p) {
  return std::abs(p.x) <= WorldEnd && std::abs(p.y) <= WorldEnd && std::abs(p.z) <= WorldEnd;
}

class Transform {
 public:
  const Vector3& LocalPosition() const { return m_Position; }
  const Quaternion& LocalRotation() const { return m_Rotation; }
  const Vector3& LocalScale() const { return m_Scale; }
  void SetLocalPosition(const Vector3& position);
  void SetLocalRotation(const Quaternion& rotation);
  void SetLocalScale(const Vector3& scale);

  const Vector3& Position() const { return World().position; }
  const Quaternion& Rotation() const { return World().rotation; }
  const Vector3& WorldScale() const { return World().scale; }   // with signs
  void SetPosition(const Vector3& position);
  void SetRotation(const Quaternion& rotation);
  void Translate(const Vector3& worldDelta) { SetPosition(Position() + worldDelta); }

  Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
  Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
  void SetRight(const Vector3& axis) { SetRotation(Quaternion::FromTo({1, 0, 0}, axis)); }
  void SetUp(const Vector3& axis) { SetRotation(Quaternion::FromTo({0, 1, 0}, axis)); }

  // Points use the whole pose, vectors leave out the position, directions use the rotation alone.
  Vector3 TransformPoint(const Vector3& local) const;
  Vector3 TransformVector(const Vector3& local) const;
  Vector3 TransformDirection(const Vector3& local) const { return Rotation() * local; }
  Vector3 InverseTransformPoint(const Vector3& world) const;
  Vector3 InverseTransformVector(const Vector3& world) const;
  Vector3 InverseTransformDirection(const Vector3& world) const { return Inverse(Rotation()) * world; }

 protected:
  Transform() = default;
  // Called by the owner when its parent changed, and here after every change: world values are made anew when asked.
  void MarkMoved();

 private:
  struct WorldPose {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};
    Vector3 axisX{1, 0, 0}, axisY{0, 1, 0}, axisZ{0, 0, 1};   // columns of the linear part
  };
  const WorldPose& World() const {
    if (m_Dirty) Refresh();
    return m_World;
  }
  void Refresh() const;
  SceneObject& Self() const;

  Vector3 m_Position;
  Quaternion m_Rotation;
  Vector3 m_Scale{1, 1, 1};
  mutable WorldPose m_World;
  mutable bool m_Dirty = true;
};

}  // namespace platform
