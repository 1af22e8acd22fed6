#pragma once
// Larger plants that bend softly: each height of their mesh has springs of its own.

#include "core/Game.h"
#include "core/assets/MaterialPropertyBlockPool.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"
#include "platform/physics/Collider.h"

namespace Talvo {

class InteractivePlant : public Component {
  COMPONENT(InteractivePlant, Component);

 public:
  struct SpringLevel {
    std::vector<int> m_vertices;              // of the mesh
    float m_forceMultiplier = 1;
    RECORD(SpringLevel);

    std::vector<Vector3> m_initialPositions;
    std::vector<Vector2> m_velocities;
  };

  void AddForce(Vector2 force) { m_force += force; }   // for the next physics step

  void OnCreate() override;
  void OnPhysics() override;
  void OnTriggerEnter(Collider& other) override;
  void OnDestroy() override;

 private:
  void MakeMesh();
  bool PrepareSprite();
  void Simulate(SpringLevel& level, Vector2 acceleration);

  std::shared_ptr<Sprite> m_sprite;
  bool m_mirrorSprite = false;
  SortingLayer m_sortingLayer = SortingLayer::Default;
  int m_sortingOrder = 0;
  int m_numLevels = 5;                        // of the mesh that it makes for its sprite
  std::vector<SpringLevel> m_springs;         // of a mesh that data gives

  bool m_characterInteraction = true;
  float kSpringConstant = 0.02f, kDamping = 0.04f;
  float m_playerHorizontalForce = 0.02f, m_playerVerticalForce = 0.001f;
  float m_maxSpeed = 0.1f;
  float m_noiseMultiplier = 0.01f, m_noiseSpeed = 1;
  bool m_AffectsRain = false;
  float m_RainForce = 0.0005f, m_RainSpeed = 4;

  Ref<MeshRenderer> m_meshRenderer;
  std::shared_ptr<Mesh> m_mesh;
  Vector2 m_force;
  float m_randomOffset = 0;
  bool initDone = false;
  MaterialPropertyBlockPool::Block m_MaterialPropertyBlock;
};

// Gusts that sweep over the plants below its object, across its box.
class InteractivePlantWind : public Component {
  COMPONENT(InteractivePlantWind, Component);

 public:
  void Play();                                // a gust begins at once

  void OnCreate() override;
  void OnPhysics() override;

 private:
  Vector2 m_force{0.01f, -0.001f};            // against x it comes from the right
  Curve m_ForceDistribution;                  // by the distance from the front, in widths of the box
  float m_WindTime = 2, m_WaitTime = 2;       // seconds
  bool m_PlayOnAwake = true, m_Loop = true;
  Ref<BoxCollider> m_Collider;
  std::vector<Ref<InteractivePlant>> m_Plants;
  bool m_IsStarted = false;
  float m_WindProgress = 0;
  float m_WaitTimeLeft = 0;
};

}  // namespace Talvo
