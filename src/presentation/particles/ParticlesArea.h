#pragma once
// Particles around the girl without hundreds of systems: as she comes into an area, a few that stand ready are placed as
// the area lists them.

#include "core/Game.h"
#include "presentation/particles/PreAllocatedParticlesPool.h"

namespace Talvo {

class ParticlesAreaManager;

class ParticlesArea : public Component {       // with a trigger volume
  COMPONENT(ParticlesArea, Component);

 public:
  struct ParticlesData {
    int TypeIdx = -1;                          // the manager's pool
    Vector3 Position, Scale{1, 1, 1};          // in the world; level data places it as the area itself
    Quaternion Rotation;
    Range StartLifeTime, StartSize{1, 1};
    Vector3 ShapeScale{1, 1, 1};
    Color StartColor = Color::White;
    float GravityModifier = 1;
    float Angle = 0, Radius = 0, Length = 0;
    Range RateOverTime;
    platform::SortingLayer SortingLayer = platform::SortingLayer::Default;
    int SortingOrder = 0;
    RECORD(ParticlesData);
  };
  const std::vector<ParticlesData>& GetParticles() const { return Particles; }

  void OnLoad() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  std::vector<ParticlesData> Particles;
  Ref<ParticlesAreaManager> Manager;
};

class ParticlesAreaManager : public Component {
  COMPONENT(ParticlesAreaManager, Component);

 public:
  static constexpr int kMaxPrefabsNumber = 12;

  void Activate(ParticlesArea& area);          // the area that is active already stays as it is
  void ActivateParticles(const std::vector<ParticlesArea::ParticlesData>& particles);
  void PlaceParticle(const ParticlesArea::ParticlesData& data);

 private:
  std::vector<PreAllocatedParticlesPool> m_PrefabPools;
  Ref<ParticlesArea> m_ActiveParticleArea;

  // Nothing reads these.
  std::vector<Ref<ParticlesArea>> AllParticleAreas;
};

// Marks of the level's author.
class ParticlesAreaSpot : public Component {
  COMPONENT(ParticlesAreaSpot, Component);
  // Nothing reads these.
  int TypeIdx = -1;
};
class ParticlesAreaGenerator : public Component {
  COMPONENT(ParticlesAreaGenerator, Component);
  // Nothing reads these.
  Ref<ParticlesAreaManager> Manager;
};

}  // namespace Talvo
