#pragma once
// A few sprites that are thrown one at a time: each flies straight, shrinks and fades. When all fly, a throw is lost.

#include <vector>

#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class SimpleParticleSystem : public Component {
  COMPONENT(SimpleParticleSystem, Component);

 public:
  struct SimpleParticleSettings {
    Ref<SceneObject> Prefab;
    float Speed = 1, SpeedDeviation = 0;   // units per second; deviations are the whole spread
    float Acceleration = 0;                // along its way
    float LifeSpan = 1;                    // seconds
    float FadeOutTime = 0;                 // the last of them
    float Scale = 1, ScaleDeviation = 0;
    RECORD(SimpleParticleSettings);
  };

  void ThrowParticle(const Vector3& position, const Vector3& direction);
  void Teleport(const Vector3& displacement);   // with whoever threw them

  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  struct SimpleParticle {
    Ref<SpriteRenderer> m_Sprite;          // enabled while it flies
    Vector3 m_InitialScale{1, 1, 1}, m_InstanceScale{1, 1, 1};
    Vector3 m_Direction;
    float m_CurrentSpeed = 0;
    Timer m_LifeTime;

    bool IsActive() const { return m_Sprite && m_Sprite->Enabled(); }
    void Start(const SimpleParticleSettings& settings, const Vector3& position, const Vector3& direction);
    void Update(const SimpleParticleSettings& settings);
    void SetOpacity(float opacity) { m_Sprite->color.a = opacity; }
    void Stop();
  };

  SimpleParticleSettings m_Settings;
  int m_MaxParticles = 5;
  std::vector<SimpleParticle> m_Particles;
};

}  // namespace Talvo
