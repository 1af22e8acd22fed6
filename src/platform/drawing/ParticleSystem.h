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
  Vector3 spin;                  // degrees a second
  float size = 1;
  Color color = Color::White;    // at the start
  float age = 0, lifetime = 1;
  bool mirrored = false;
};

struct ParticleBurst {
  float time = 0;                // seconds after the start of the cycle
  int count = 10;
  RECORD(ParticleBurst);
};

class ParticleSystem : public Renderer {
  COMPONENT(ParticleSystem, Renderer);

 public:
  // Each particle takes a random value from a range.
  float duration = 1;                        // of one cycle of emission
  bool loop = true;
  bool playOnStart = true;
  float simulationSpeed = 1;
  Range rate{10, 10};                        // particles a second
  std::vector<ParticleBurst> bursts;
  int maxParticles = 100;
  Range lifetime{1, 1};
  Range speed{1, 1};
  Range size{0.1f, 0.1f};
  Range rotation;                            // about z
  Range spin;                                // about z
  Range tumble;                              // spin about x and y: the picture turns over
  float mirrored = 0;                        // part of the particles whose picture is mirrored

  float direction = 90;                      // degrees, turned with the object
  float spread = 30;                         // to each side of it
  float radius = 0;                          // particles begin anywhere in this circle
  Vector2 box;                               // or in this box
  float length = 0;                          // up to so far on their way
  Vector3 shapeScale{1, 1, 1};               // of all places where they begin

  Vector2 gravity;                           // units per second squared
  float drag = 0;                            // part of the speed lost in a second
  Color startColor = Color::White;
  std::vector<Color> colorOverLife;          // evenly spaced, times the start colour
  Curve sizeOverLife;                        // none: constant
  bool localSpace = false;                   // particles move with the object
  std::shared_ptr<Sprite> sprite;            // none: a soft dot

  void Play(bool withChildren = true);
  void Stop(bool withChildren = true);       // ends the emission; what flies goes on
  void Clear(bool withChildren = true);
  void Emit(int count);
  bool IsPlaying() const { return m_Playing; }                        // emits
  bool IsAlive() const { return m_Playing || m_Count > 0; }
  Color CurrentColor(const Particle& particle) const;
  std::span<Particle> Particles() { return {m_Particles.data(), static_cast<std::size_t>(m_Count)}; }

  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;                 // its particles are gone
  Bounds3 WorldBounds() const override;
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
