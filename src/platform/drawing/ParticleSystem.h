#pragma once
// Many small sprites that are thrown out, fly and fade.

#include <span>

#include "platform/drawing/Renderer.h"
#include "platform/math/Curve.h"

namespace platform {

struct Particle {
  Vector3 position;              // in the world, or in the system's space when it is local
  Vector3 velocity;
  Vector3 rotation;              // degrees
  float spin = 0;                // degrees a second, about z
  float size = 1;
  Color color = Color::White;
  float age = 0, lifetime = 1;
};

struct ParticleBurst {
  float time = 0;                // seconds after the start of the cycle
  int count = 10;
  RECORD(ParticleBurst);
};

class ParticleSystem : public Renderer {
  COMPONENT(ParticleSystem, Renderer);

 public:
  // Pairs are ranges that each particle takes a random value from.
  float duration = 1;                        // of one cycle of emission
  bool loop = true;
  bool playOnStart = true;
  float rate = 10;                           // particles a second
  std::vector<ParticleBurst> bursts;
  int maxParticles = 100;
  Vector2 lifetime{1, 1};
  Vector2 speed{1, 1};
  Vector2 size{0.1f, 0.1f};
  Vector2 rotation{0, 0};
  Vector2 spin{0, 0};
  float direction = 90;                      // degrees, turned with the object
  float spread = 30;                         // to each side of it
  float radius = 0;                          // particles begin anywhere in this circle
  Vector2 box;                               // or in this box
  Vector2 gravity;                           // units per second squared
  float drag = 0;                            // part of the speed lost in a second
  Color startColor = Color::White;
  std::vector<Color> colorOverLife;          // evenly spaced, times the start colour
  Curve sizeOverLife;                        // none: constant
  bool localSpace = false;                   // particles move with the object
  std::shared_ptr<Sprite> sprite;   // none: a soft dot

  void Play(bool withChildren = true);
  void Stop(bool withChildren = true);       // ends the emission; what flies goes on
  void Clear(bool withChildren = true);
  void Emit(int count);
  bool IsPlaying() const { return m_Playing; }                        // emits
  bool IsAlive() const { return m_Playing || m_Count > 0; }
  std::span<Particle> Particles() { return {m_Particles.data(), static_cast<std::size_t>(m_Count)}; }

  void OnEnable() override;
  void OnUpdate() override;
  Bounds WorldBounds() const override;
  void Draw(Painter& painter) override;

 private:
  void EmitOverTime(float seconds);
  std::vector<Particle> m_Particles;         // the first m_Count live
  int m_Count = 0;
  float m_Time = 0;                          // in the cycle
  float m_Due = 0;                           // parts of particles owed by the rate
  bool m_Playing = false;
  Mesh m_Quads;
};

}  // namespace platform
