#pragma once
// The swarm of little eels that the great one falls apart into.

#include "core/time/Timer.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"

namespace Talvo {

// Swims off in waves from where it is set free, and fades.
class LittleEel : public Component {
  COMPONENT(LittleEel, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Curve m_VerticalVelocity{{0, 0}, {1, 0}};                // height over the seconds since then
  float m_Speed = 0;                                       // units per second
  float m_RandomSpeedDeviation = 0, m_RandomAmplitudDeviation = 0, m_RandomFrequencyDeviation = 0;   // parts, 0..1
  float m_SinAmplitud = 0, m_SinFrequency = 0;
  Curve m_Rotation{{-1, -1, 1, 1}, {1, 1, 1, 1}};          // right angles over the slope of its wave
  float m_LifeDuration = 25, m_FadeOutDuration = 2;        // seconds
  Ref<SpriteRenderer> m_Sprite;
  Vector3 m_InitPos;
  float m_TimeStamp = 0, m_SinOffset = 0;
};

// Sets them free one after another. They wait, inactive, where they will begin.
class LittleEelsController : public Component {
  COMPONENT(LittleEelsController, Component);

 public:
  void Play() { m_SpawnTimer.Start(m_SpawnDuration); }
  void OnUpdate() override;

 private:
  float m_SpawnDuration = 2;                               // seconds
  Curve m_SpawnCurve{{0, 0}, {1, 1}};                      // the part of them that is free, over that time
  int m_NumEels = 100;
  std::vector<Ref<LittleEel>> m_Eels;
  Timer m_SpawnTimer;
  int m_NumSpawnedEels = 0;
};

}  // namespace Talvo
