#pragma once
// A place of the fight: how the bird shows itself there, what its screams shake, and where the girl stands.

#include "core/boids/BoidPath.h"
#include "core/triggers/ListenableTrigger.h"
#include "creatures/birdboss/BirdBossContextFSM.h"

namespace platform {
class ParticleSystem;
}

namespace Talvo {

class ImpactableRigidBody;
class InteractiveSpritePlant;
class WindArea;

class BirdBossSituation : public Component, public ITriggerListener {
  COMPONENT(BirdBossSituation, Component);

 public:
  NESTED_ENUM_TABLE(Facing, Left = 0, Right = 1);
  NESTED_ENUM_TABLE(ScreamType, None = 0, Scream = 1, SuperScream = 2);

  float AttackTime = 3;                        // seconds of a scream
  float CooldownTime = 0.5f;                   // seconds after it
  float AnimationTimeScale = 1;
  int NumBoidsToUse = -1;                      // of the flock; below 0: all
  std::vector<Ref<BoidPath>> BoidsArrivalPaths;   // the first is the main one, and that of the particles
  int NumArrivedBoidsToAppear = 10;
  float SpawnBoidOnProgress = 0.3f;            // of the flying bird's disappearing

  BirdBossCharacterStates Stance() const { return m_Stance; }
  Vector3 TargetPosition() const { return (m_TargetObject ? *m_TargetObject : Object()).Position(); }
  bool IsFacingLeft() const { return m_Facing == Facing::Left; }
  bool InstantAppear() const { return m_InstantAppear; }   // does not wait for the flock
  float ScreamDelay() const { return m_ScreamDelay; }      // seconds that she has before it screams
  WindArea* Wind() const { return m_WindArea; }

  bool IsInScreamTrigger() const { return m_IsInScreamTrigger; }
  bool IsInSuperScreamTrigger() const { return m_IsInSuperScreamTrigger; }
  bool IsInStopScreamTrigger() const { return m_IsInStopScreamTrigger; }
  void OnScreamTriggerEnter2D() { m_IsInScreamTrigger = true; }
  void OnScreamTriggerExit2D() { m_IsInScreamTrigger = false; }
  void OnSuperScreamTriggerEnter2D() { m_IsInSuperScreamTrigger = true; }
  void OnSuperScreamTriggerExit2D() { m_IsInSuperScreamTrigger = false; }
  void OnStopScreamTriggerEnter2D() { m_IsInStopScreamTrigger = true; }
  void OnStopScreamTriggerExit2D() { m_IsInStopScreamTrigger = false; }

  void OnStartScreaming(bool isSuperScream);
  void OnStopScreaming(bool isSuperScream);

  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider*) override { FlagOf(trigger) = true; }
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider*) override { FlagOf(trigger) = false; }
  void OnEnable() override;
  void OnStart() override;
  void OnPhysics() override;
  void OnDisable() override;

 private:
  static constexpr float kPlantNoiseSpeed = 2;

  bool& FlagOf(const ListenableTrigger& trigger);
  void PlayMovementSounds();

  Facing m_Facing = Facing::Left;
  BirdBossCharacterStates m_Stance = BirdBossCharacterStates::Invisible;
  bool m_InstantAppear = false;
  float m_ScreamDelay = 2;
  Ref<ListenableTrigger> m_ScreamTrigger, m_SuperScreamTrigger, m_StopScreamTrigger;
  Ref<WindArea> m_WindArea;                    // blows while it screams
  Ref<SceneObject> m_TargetObject;             // where the bird is; left out: here
  std::vector<Ref<ParticleSystem>> m_ScreamParticles;
  Vector2 m_PlantsForce{0.01f, 0}, m_PlantsSuperForce{0.02f, 0};
  std::vector<Ref<InteractiveSpritePlant>> m_Plants;
  Vector2 m_RigidBodyForce{15, 0}, m_RigidBodySuperForce{20, 0};
  std::vector<Ref<ImpactableRigidBody>> m_ImpactRigidBodies;

  bool m_IsInScreamTrigger = false, m_IsInSuperScreamTrigger = false, m_IsInStopScreamTrigger = false;
  ScreamType m_Screaming = ScreamType::None;
};

}  // namespace Talvo
