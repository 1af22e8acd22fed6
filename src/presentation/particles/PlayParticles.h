#pragma once
// Particles that wait for her: points that burst as she comes near, and volumes that play a system now and then.

#include "character/MainCharacterStateSelection.h"
#include "core/time/Timer.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

// Looks after many points, a few of them in each frame. All points of a type share one system.
class PlayParticlesOnEnterManager : public Component {
  COMPONENT(PlayParticlesOnEnterManager, Component);

 public:
  NESTED_ENUM_TABLE(ParticleType, None = -1, RedPetal = 0, BlackPetal = 3, SmallYellowLights = 5, CaveBluePetal = 50,
                    CaveGreenLights = 55, SkyBluePetal = 100, SkyGreenPetal = 105, SkyRedPetal = 110,
                    SkyYellowPetal = 115);

  struct PlayParticlesOnEnterSettings {
    ParticleType Type = ParticleType::None;
    Ref<platform::ParticleSystem> ParticleSystem;
    RECORD(PlayParticlesOnEnterSettings);
  };
  struct PlayParticlesOnEnterData {            // places in the world; level data gives them as the manager's own
    float ZRotation = 0;                       // degrees
    Vector3 ColliderPosition;                  // the middle of the circle that she comes into
    Vector3 EmissionPosition;
    Vector3 ShapeScale{1, 1, 1};
    float SqrDistance = 0;                     // the circle's radius, squared
    ParticleType Type = ParticleType::None;
    platform::SortingLayer SortingLayer = platform::SortingLayer::Default;
    int SortingOrder = 0;
    bool m_Emitted = false;                    // she was inside at the last look
    RECORD(PlayParticlesOnEnterData);
  };

  const PlayParticlesOnEnterSettings* FindSettings(ParticleType type) const;
  void PlayParticle(const PlayParticlesOnEnterData& data);

  void OnLoad() override;
  void OnUpdate() override;

 private:
  std::vector<PlayParticlesOnEnterSettings> Settings;
  std::vector<PlayParticlesOnEnterData> Particles;
  int CheckPerFrame = 25;
  float CharacterExtraUp = 0.18f;
  int m_CurrentCheck = 0;
};

class PlayParticlesOnEnterSpot : public Component {   // a mark of the level's author
  COMPONENT(PlayParticlesOnEnterSpot, Component);
  // Nothing reads these.
  PlayParticlesOnEnterManager::ParticleType Type_ = PlayParticlesOnEnterManager::ParticleType::None;
};

class PlayParticlesTrigger : public Component {       // with a trigger volume
  COMPONENT(PlayParticlesTrigger, Component);

 public:
  void PlayParticles();
  void TryPlayParticles();                     // when its condition, the chance and the pause after the last time let it

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;

 private:
  Ref<ParticleSystem> Particles;
  bool PlayChildren = true;
  bool IsOneShot = true;                       // then it disables itself
  float CoolDown = 0;                          // seconds
  float PlayRandomPercentage = 1;              // 0..1
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;
  bool OnlyOnEnter = false;                    // else as long as anything stays inside
  Timer m_Timer;
};

}  // namespace Talvo
