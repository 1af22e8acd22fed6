#pragma once
// An insect of a swarm: it circles its target, rolls its head over now and then, and digs itself into the ground.

#include "creatures/swarms/BaseBoid.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class SwarmBoid : public BaseBoid {
  COMPONENT(SwarmBoid, BaseBoid);

 public:
  NESTED_ENUM_TABLE(State, INAIR = 0, DIVING = 1, UNDERGROUNG = 2);

  void Initialize(SwarmPathPoint& startingPoint) override;
  void Dive(float seconds);              // is in the ground after that time
  // ... and in any case is moved to where it meets the floor, with more or less dust.
  void Dive(float seconds, float dustScale, const Quaternion& floorRotation, const Vector3& collisionPos);
  State CurrentState() const { return m_State; }

  void OnStart() override {}             // only an emitter begins it
  void OnEnable() override;
  void OnUpdate() override;

 protected:
  Vector3 Cohesion() const override;
  void OnParametersOverrided(const BoidOverridingParameters& op) override;

 private:
  void Reset();
  void Move();
  void UpdateHead();

  float m_InitialRotation = 0;           // degrees, of its picture
  float m_InitialMinSpeedScale = 0.9f, m_InitialMaxSpeedScale = 1.2f;
  float m_HeadRotationSpeed = 1;         // turns a second
  float m_HeadRotationProbability = 0.001f;   // a second
  std::vector<Ref<Renderer>> m_Trails;

  State m_State = State::INAIR;
  Ref<SceneObject> m_Body, m_Dust;
  Ref<SpriteRenderer> m_Head;
  float m_HeadCurrentAngle = 0;
  bool m_HeadIsRotating = false;
  float m_FloorTimer = 0;                // seconds until it is in the ground
};

}  // namespace Talvo
