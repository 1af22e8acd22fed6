#pragma once
// Trees that carry the girl in one of two shapes. Their animations change the shape; events in them switch the lines
// that she stands on. A change that is turned back in its middle goes on from there.

#include "audio/AudioEventRef.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/physics/Collider.h"
#include "world/platforms/SyncedActorComponent.h"

namespace Talvo {

ENUM_TABLE(DisappearingTreeState, Visible = 0, NotVisible = 1);
ENUM_TABLE(RotatingSwingTreeState, Triangle = 0, Square = 1);

class DisappearingTreeComponent : public SyncedActorComponent<DisappearingTreeState> {
  COMPONENT(DisappearingTreeComponent, SyncedActorComponentBase);

 public:
  using State = DisappearingTreeState;
  void SetState(State state) override;
  void OnStateMissed(int previous, int current) override;

  void PlayParticles();
  void EnableCollider();
  void DisableCollider();

 private:
  Ref<Animator> m_Animator;
  Ref<EdgeCollider> m_EdgeCollider;
  Ref<ParticleSystem> m_Particles;
  AudioEventRef m_TransformationSound;
};

class RotatingSwingTreeComponent : public SyncedActorComponent<RotatingSwingTreeState> {
  COMPONENT(RotatingSwingTreeComponent, SyncedActorComponentBase);

 public:
  using State = RotatingSwingTreeState;
  void SetState(State state) override;
  void OnStateMissed(int previous, int current) override;

  void PlayParticles();
  void EnableCollider(State shape);
  void DisableCollider(State shape);   // and enables the other one

 private:
  Ref<Animator> m_Animators;
  Ref<EdgeCollider> m_TriangleCollider, m_SquareCollider;
  Ref<ParticleSystem> m_Particles;
  AudioEventRef m_TransformationSound;
};

// Changes its trees whenever the girl jumps.
class PlatformTreeSwitchOnJump : public Component {
  COMPONENT(PlatformTreeSwitchOnJump, Component);

 public:
  bool IsActive() const { return m_CurrentIsActive; }

  void OnEnable() override { Apply(InitialStateIsActive); }
  void OnUpdate() override;

 private:
  void Apply(bool active);

  Ref<DisappearingTreeComponent> m_DisappearingTree;
  Ref<RotatingSwingTreeComponent> m_RotatingSwingTree;
  bool InitialStateIsActive = true;
  bool m_CurrentIsActive = false;
};

// Changes the animator beside it to and fro: each animation calls for the next one by an event.
class PlatformTreeSwitchTimed : public Component {
  COMPONENT(PlatformTreeSwitchTimed, Component);

 public:
  NESTED_ENUM_TABLE(TreeType, Triangular = 0, Disappearing = 1);
  bool IsActive() const { return m_CurrentAnimState; }
  void PlayTheAnimation();

  void OnStart() override;

 private:
  TreeType Type_ = TreeType::Disappearing;
  bool InitialStateIsActive = true;
  bool m_CurrentAnimState = false;
};

}  // namespace Talvo
