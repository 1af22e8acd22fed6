#pragma once
// Grass, reeds, flowers: one picture on one spring, that bends as somebody passes, in the rain and the wind.

#include "core/assets/MaterialPropertyBlockPool.h"
#include "platform/drawing/Renderer.h"
#include "world/plants/ImpactableObject.h"

namespace Talvo {

class InteractiveSpritePlant : public ImpactableObject {
  COMPONENT(InteractiveSpritePlant, ImpactableObject);

 public:
  void AddForce(Vector2 force) override;
  void Impact(Vector2 force, const Vector3& position, bool fromHeavy) override;
  void InitSpriteProperties() { initSpriteDone = false; }   // after a change of its sprite

  void OnCreate() override;
  void OnPhysics() override;
  void OnDestroy() override;

 private:
  bool PrepareSprite();

  struct PlantSpring {
    float Position = 0, Speed = 0;
  };

  Ref<SpriteRenderer> m_SpriteRenderer;      // left out: the one beside it
  bool m_FlipVertically = false;             // it hangs
  float m_YMinOffset = 0;                    // part of its height that stands still
  float kSpringConstant = 0.02f, kDamping = 0.07f;
  float m_ForceMultiplier = 0.01f;
  float m_MaxSpeed = 0.1f, m_MaxDisplacement = 1;
  float m_UpdateMinSquareDistance = 1024;    // from the girl; beyond it the plant rests
  float m_NoiseAmplitude = 0.01f, m_NoiseSpeed = 10, m_NoiseRandomDeviation = 0.2f;
  bool m_AffectsRain = false;
  float m_RainForce = 0.05f, m_RainSpeed = 4;
  bool m_EnableSound = true;

  PlantSpring m_Springs;
  Vector2 m_Force;                           // since the last step
  float m_RandomOffset = 0;                  // radians
  Vector2 m_Position;                        // plants do not walk
  bool initSpriteDone = false;
  MaterialPropertyBlockPool::Block m_PropertyBlock;
};

}  // namespace Talvo
