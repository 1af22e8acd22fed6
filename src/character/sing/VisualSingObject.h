#pragma once
// Shows the wave of the girl's voice: a circle, a ring of particles, and echoes that stay behind and fade. Its place is
// the middle of every wave.

#include "core/time/Timer.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/math/Curve.h"

namespace Talvo {

class VisualSingObject : public Component {
  COMPONENT(VisualSingObject, Component);

 public:
  struct SingEchoVisuals {
    Ref<Renderer> SelfRenderer;          // the echo lives while its object is active
    float PercentageToSpawn = 0;         // part of the largest radius at which it stays behind
    Timer m_FadeTimer;

    bool IsActive() const { return SelfRenderer && SelfRenderer->Object().ActiveSelf(); }
    void Start(float fadeTime, float radius);
    void Update();
    void OnStartShrinking(float fadeTime);   // goes on fading, faster
    void End();
    RECORD(SingEchoVisuals);
  };

  // Radii are in units.
  void StartSinging();
  void UpdateVisual(float radius);
  void StartShrinking(float radius);
  void StopSinging();
  static void SetParticleEmissionRadius(ParticleSystem* particles, float radius);

  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<Renderer> RadiusRenderer;
  std::string SortingLayer = "Foreground";   // of the circle and the echoes
  int SortingOrder = 999;
  float MaxRadius = 9;                       // at which the circle stops growing
  float TimeToFadeEcho = 3, TimeToFadeOnShrink = 0.5f;   // seconds
  Ref<ParticleSystem> LoopParticles, StopParticle;
  std::vector<SingEchoVisuals> EchoVisuals;
  bool m_IsShrinking = false;
};

// Keeps the picture of the old mask hidden, and the bent view at rest.
class SingMaskComponent : public Component {
  COMPONENT(SingMaskComponent, Component);

 public:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<SpriteRenderer> m_Sprite;
  Ref<ParticleSystem> m_Particles;
  Ref<Camera> m_Camera;                      // for developers: cleared to nothing while R is held
  bool m_IsKeyHeld = false;

  // Nothing reads these.
  float m_Scale = 0, m_ScaleTime = 0, m_ScaleTransitionSpeed = 0;
  Curve m_Curve, m_KeepSingingCurve;
  float m_KeepSingingTime = 0, m_KeepSingingExtra = 0;
  float m_NoiseFrequencyX = 0, m_NoiseFrequencyY = 0, m_NoiseOffsetX = 0, m_NoiseOffsetY = 0, m_NoiseAmplitude = 0;
};

}  // namespace Talvo
