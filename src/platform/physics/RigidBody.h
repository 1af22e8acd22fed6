#pragma once
// Objects that forces move, and the hinges between them. The colliders of the object and of those below it belong to
// the body and do not touch each other.
//
// Only dynamic bodies are moved by the physics; the others go where their transform is put, and push dynamic ones.

#include <optional>

#include "platform/Component.h"
#include "platform/data/Enum.h"

class b2Body;
class b2Joint;

namespace platform {

ENUM_TABLE(BodyType, Dynamic = 0, Kinematic = 1, Static = 2);

class RigidBody : public Component {
  COMPONENT(RigidBody, Component);

 public:
  static constexpr int StepOrder = -10001;   // before the colliders that belong to it

  BodyType GetBodyType() const { return m_BodyType; }
  void SetBodyType(BodyType type);
  bool Simulated() const { return m_Simulated; }
  void SetSimulated(bool simulated);   // off: its colliders touch nothing, and it stays where it is
  float Mass() const { return m_Mass; }
  void SetMass(float mass);
  float GravityScale() const { return m_GravityScale; }
  void SetGravityScale(float scale);

  // Of a dynamic body that is simulated; otherwise 0, and setting or pushing does nothing.
  Vector2 Velocity() const;
  void SetVelocity(Vector2 velocity);
  float AngularVelocity() const;             // degrees a second, counter-clockwise
  void SetAngularVelocity(float degrees);
  void AddForce(Vector2 force);              // for the next physics step
  void AddImpulse(Vector2 impulse);
  void AddImpulseAt(Vector2 impulse, Vector2 worldPoint);

  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend class BodySimulation;
  b2Body* Moving() const;   // none when forces do not move it
  void Reattach();          // the colliders that belong to it, or did

  BodyType m_BodyType = BodyType::Dynamic;
  bool m_Simulated = true;
  float m_Mass = 1;
  float m_GravityScale = 1;
  float m_LinearDrag = 0;
  float m_AngularDrag = 0.05f;

  b2Body* m_Body = nullptr;
  bool m_IsChanged = false;       // its settings
  std::uint64_t m_PlacedAt = 0;   // the step that last moved the object
};

// Ties the body of its object to another one, or to the world, at a point about which it turns.
class HingeJoint : public Component {
  COMPONENT(HingeJoint, Component);

 public:
  void SetConnectedBody(RigidBody* body);
  Vector2 Anchor() const { return m_Anchor; }                      // in the object's space
  void SetAnchor(Vector2 anchor);
  void SetLimits(bool use, float minAngle = 0, float maxAngle = 0);   // degrees from the pose in which it was tied

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override { Untie(); }
  void Check(ReadContext& context) const;

 private:
  friend class BodySimulation;
  Ref<RigidBody> m_ConnectedBody;
  Vector2 m_Anchor;
  bool m_UseLimits = false;
  float m_MinAngle = 0, m_MaxAngle = 0;
  bool m_UseMotor = false;
  float m_MotorSpeed = 0, m_MaxMotorTorque = 0;

  void Untie();             // the next step ties it anew

  b2Joint* m_Joint = nullptr;
  bool m_HoldsWorld = false;   // there was no other body from the start
  std::optional<float> m_RestAngle;
};

}  // namespace platform
