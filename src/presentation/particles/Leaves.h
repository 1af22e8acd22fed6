#pragma once
// Leaves that come down: objects of a pool, or the particles of a system.

#include "core/Game.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

// Lets go of a leaf now and then, somewhere between two points. Whatever a leaf does, it is free again once inactive.
class LeafEmitter : public Component {
  COMPONENT(LeafEmitter, Component);

 public:
  void UnList(SceneObject& leaf);              // comes after all others again

  void OnStart() override;
  void OnUpdate() override;

 private:
  void Release();
  SceneObject* FreeLeaf();

  Ref<SceneObject> m_BoidObject;               // copied when no leaf is free
  Ref<SceneObject> m_StartPointA, m_StartPointB;   // none: at A
  float m_Flow = 1;                            // leaves per second
  bool m_LimitBoids = false;
  int m_MaxBoids = -1;                         // with a limit, so many and then none
  bool m_UsePoolOnly = false;                  // no copies

  float m_T = 0;                               // since the last one
  int m_BoidsLeft = 0;
  std::vector<Ref<SceneObject>> m_PoolAvailable;   // the one that flew longest ago first
  Ref<SceneObject> m_PoolContainer;            // the child "Pool"
};

// On a particle system: leaves that have come to rest lie down flat and slowly fade.
class LeafParticleSystem : public Component {
  COMPONENT(LeafParticleSystem, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<ParticleSystem> m_particleSystem;
  Vector3 m_restingRotation{30, 40, 0};        // degrees
  float m_restingRotationSpeed = 12;
};

}  // namespace Talvo
