/*
 * Throws out, moves and draws particles kept in one array whose first m_Count entries live.
 * OnUpdate ages and moves these, then lets EmitOverTime turn the passed time into a count for
 * Emit, so new particles are first drawn where they begin. Draw builds one quad for each live
 * particle and hands them over in one call. Play and Stop only switch the emission; OnUpdate goes
 * on until the last particle is gone.
 */
#include "platform/drawing/ParticleSystem.h"

#include <algorithm>

#include "platform/math/Random.h"
#include "platform/system/Clock.h"

namespace platform {

FIELDS(ParticleBurst, time, count);
FIELDS(ParticleSystem, duration, loop, playOnStart, simulationSpeed, rate, bursts, maxParticles, lifetime, speed, size,
       rotation, spin, tumble, mirrored, direction, spread, radius, box, length, shapeScale, gravity, drag, startColor,
       colorOverLife, sizeOverLife, localSpace, sprite);

void ParticleSystem::Play(bool withChildren) {
  // A looping system that already plays keeps its place in the cycle; a stopped or one-shot one
  // starts over.
  if (!m_Playing || !loop) m_Time = m_Due = 0;
  m_Playing = true;
  if (withChildren)
    for (SceneObject* child : Object().Children())
      child->VisitChildren<ParticleSystem>(true, [](ParticleSystem& p) { p.Play(false); });
}

void ParticleSystem::Stop(bool withChildren) {
  m_Playing = false;
  if (withChildren)
    for (SceneObject* child : Object().Children())
      child->VisitChildren<ParticleSystem>(true, [](ParticleSystem& p) { p.Stop(false); });
}

void ParticleSystem::Clear(bool withChildren) {
  m_Count = 0;
  if (withChildren)
    for (SceneObject* child : Object().Children())
      child->VisitChildren<ParticleSystem>(true, [](ParticleSystem& p) { p.m_Count = 0; });
}

void ParticleSystem::Emit(int count) {
  // A changed maxParticles takes effect here, at the next emission, and a smaller one drops the
  // particles at the end.
  if (m_Particles.size() != static_cast<std::size_t>(Max(maxParticles, 0))) {
    m_Particles.resize(static_cast<std::size_t>(Max(maxParticles, 0)));
    m_Count = Min(m_Count, maxParticles);
  }
  Random& random = Random::Shared();
  for (int i = 0; i < count && m_Count < maxParticles; ++i) {
    float angle = (direction + random.Range(-spread, spread)) * DegToRad;
    Vector2 way{std::cos(angle), std::sin(angle)};
    Vector2 start{random.Range(-box.x, box.x) / 2, random.Range(-box.y, box.y) / 2};
    // The root spreads the places evenly over the circle: a quarter of the values, those up to
    // 0.25, falls within half the radius, which holds a quarter of the area.
    if (radius > 0) start += Rotate({radius * std::sqrt(random.Value()), 0}, random.Range(0.0f, 360.0f));
    if (length > 0) start += way * random.Range(0.0f, length);
    Particle& p = m_Particles[static_cast<std::size_t>(m_Count++)];
    p = {};
    p.position = Scale(start, shapeScale);
    p.velocity = way * random.In(speed);
    if (!localSpace) {
      p.position = Object().TransformPoint(p.position);
      p.velocity = Object().TransformDirection(p.velocity);
    }
    p.lifetime = Max(random.In(lifetime), 1e-3f);
    p.size = random.In(size);
    p.rotation.z = random.In(rotation);
    p.spin = {random.In(tumble), random.In(tumble), random.In(spin)};
    p.color = startColor;
    // The first test keeps 0 from mirroring when the random value is itself 0.
    p.mirrored = mirrored > 0 && random.Value() <= mirrored;
  }
}

void ParticleSystem::EmitOverTime(float seconds) {
  float cycle = Max(duration, 1e-3f);
  int due = 0;
  // Time is cut at the end of the cycle: with a duration of 1, 0.3 seconds from 0.9 on count as
  // 0.9 to 1 and then 0 to 0.2, so the bursts of both cycles are found. A system that does not
  // loop stops at the cut.
  while (m_Playing && seconds > 0) {
    float step = Min(seconds, cycle - m_Time), until = m_Time + step;
    m_Due += Random::Shared().In(rate) * step;
    for (const ParticleBurst& b : bursts)
      if (b.time >= m_Time && b.time < until) due += b.count;
    seconds -= step;
    m_Time = until;
    if (m_Time < cycle) break;
    m_Time = 0;
    m_Playing = loop;
  }
  // Whole particles are emitted and the rest is kept: 0.9 + 0.2 emits one and keeps 0.1. The limit
  // comes before the conversion, so that a huge rate cannot overflow the int.
  due += static_cast<int>(Min(m_Due, static_cast<float>(Max(maxParticles, 0))));
  m_Due -= std::trunc(m_Due);
  if (due > 0) Emit(due);
}

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  if (playOnStart) Play(false);
}

void ParticleSystem::OnDisable() {
  Renderer::OnDisable();
  m_Playing = false;
  m_Count = 0;
}

void ParticleSystem::OnUpdate() {
  if (!m_Playing && m_Count == 0) return;
  float dt = Clock::Delta() * simulationSpeed;
  if (dt <= 0) return;
  for (int i = 0; i < m_Count;) {
    Particle& p = m_Particles[static_cast<std::size_t>(i)];
    p.age += dt;
    if (p.age >= p.lifetime) {
      // The last live particle fills the gap, and `i` stays, so that this one is updated too. The
      // order of the particles is not kept.
      p = m_Particles[static_cast<std::size_t>(--m_Count)];
      continue;
    }
    p.velocity += Vector3(gravity * dt);
    // Without the limit, strong drag in a long frame would turn the speed round: 1 - 3 * 0.5 is
    // -0.5.
    p.velocity *= Max(0.0f, 1 - drag * dt);
    p.position += p.velocity * dt;
    p.rotation += p.spin * dt;
    ++i;
  }
  if (m_Playing) EmitOverTime(dt);
}

Bounds3 ParticleSystem::WorldBounds() const {
  if (m_Count == 0) return {Position(), Position()};
  Bounds3 b{m_Particles[0].position, m_Particles[0].position};
  float largest = 0;
  for (int i = 0; i < m_Count; ++i) {
    const Particle& p = m_Particles[static_cast<std::size_t>(i)];
    b.Add(p.position);
    largest = Max(largest, p.size);
  }
  // A quad's corner lies at most 0.71 of its size from its place, however it is turned, which
  // leaves room for a sizeOverLife of up to about 1.4.
  b.min -= {largest, largest};
  b.max += {largest, largest};
  return localSpace ? BoundsInWorld(Object(), b) : b;
}

Color ParticleSystem::CurrentColor(const Particle& p) const {
  if (colorOverLife.empty()) return p.color;
  std::size_t last = colorOverLife.size() - 1;
  // With three colours, a quarter of the life gives 0.5, which is half way between the first and
  // the second.
  float at = p.age / p.lifetime * static_cast<float>(last);
  std::size_t k = std::min(static_cast<std::size_t>(at), last);
  return p.color * Lerp(colorOverLife[k], colorOverLife[std::min(k + 1, last)], at - static_cast<float>(k));
}

void ParticleSystem::Draw(Painter& painter) {
  if (m_Count == 0) return;
  const Texture* texture = &Texture::SoftDot();
  Vector2 shape{1, 1};   // the longer side has the particle's size
  Rect part{0, 0, 1, 1};
  if (sprite) {
    if (!sprite->Ready()) sprite->RequestAtlas();
    if (!sprite->Ready()) return;
    texture = sprite->texture.get();
    shape = Vector2(sprite->rect.width, sprite->rect.height) / Max(sprite->rect.width, sprite->rect.height);
    part = sprite->UvRect();
  }
  m_Quads.Clear();
  for (int i = 0; i < m_Count; ++i) {
    const Particle& p = m_Particles[static_cast<std::size_t>(i)];
    const Color color = CurrentColor(p);
    float scale = p.size * (sizeOverLife.Keys().empty() ? 1 : sizeOverLife.Evaluate(p.age / p.lifetime)) / 2;
    // A turn about x or y shows as a narrower picture.
    Vector2 half{shape.x * scale * std::cos(p.rotation.y * DegToRad), shape.y * scale * std::cos(p.rotation.x * DegToRad)};
    Vector2 right = Rotate({half.x, 0}, p.rotation.z), up = Rotate({0, half.y}, p.rotation.z);
    if (p.mirrored) right = -right;
    int v = static_cast<int>(m_Quads.vertices.size());
    for (Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(1, 1), Vector2(-1, 1)}) {
      m_Quads.vertices.push_back(p.position + Vector3(right * corner.x + up * corner.y));
      m_Quads.colors.push_back(color);
      m_Quads.uvs.push_back({part.x + part.width * (corner.x + 1) / 2, part.y + part.height * (corner.y + 1) / 2});
    }
    m_Quads.triangles.insert(m_Quads.triangles.end(), {v, v + 1, v + 2, v, v + 2, v + 3});
  }
  DrawWithMaterial(painter, {.vertices = m_Quads.vertices, .colors = m_Quads.colors, .uvs = m_Quads.uvs,
                             .indices = m_Quads.triangles, .texture = texture}, localSpace ? &Object() : nullptr);
}

}  // namespace platform
