/*
 * Bends a mesh by moving its vertices on springs, and sends gusts through groups of such plants.
 * Touches, rain and InteractivePlantWind all go through AddForce, which sums them until the
 * plant's physics step applies the sum to its levels and clears it. Nothing moves before
 * PrepareSprite has succeeded, since it fits the mesh to the atlas and records the rest positions
 * that the springs pull back to. The wind moves a front across its box and pushes each plant
 * according to its distance from that front.
 */
#include "world/plants/InteractivePlant.h"

#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "platform/system/Clock.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

FIELDS(InteractivePlant::SpringLevel, m_vertices, m_forceMultiplier);
FIELDS(InteractivePlant, m_sprite, m_mirrorSprite, m_sortingLayer, m_sortingOrder, m_numLevels, m_springs,
       m_characterInteraction, kSpringConstant, kDamping, m_playerHorizontalForce, m_playerVerticalForce, m_maxSpeed,
       m_noiseMultiplier, m_noiseSpeed, m_AffectsRain, m_RainForce, m_RainSpeed);
FIELDS(InteractivePlantWind, m_force, m_ForceDistribution, m_WindTime, m_WaitTime, m_PlayOnAwake, m_Loop);
OPERATIONS(InteractivePlantWind, Play);

// --- the plant ---------------------------------------------------------------------------------------------------

void InteractivePlant::OnCreate() {
  auto* filter = GetComponent<MeshFilter>();
  if (!filter) filter = &Object().AddComponent<MeshFilter>();
  // A copy of its own, since Simulate moves the vertices and would otherwise bend the other users
  // of a shared mesh too.
  m_mesh = filter->mesh = filter->mesh ? std::make_shared<Mesh>(*filter->mesh) : std::make_shared<Mesh>();
  m_meshRenderer = GetComponent<MeshRenderer>();
  if (!m_meshRenderer) m_meshRenderer = &Object().AddComponent<MeshRenderer>();
  m_meshRenderer->sortingLayer = m_sortingLayer;
  m_meshRenderer->sortingOrder = m_sortingOrder;
  m_randomOffset = 2 * Pi * Random::Shared().Value();
}

void InteractivePlant::OnDestroy() {
  if (m_MaterialPropertyBlock) MainManager::ReleaseMaterialPropertyBlock(m_MaterialPropertyBlock);
}

// The sprite in slices, of which the higher ones give way more.
void InteractivePlant::MakeMesh() {
  const Vector2 size = m_sprite->Size(), pivot = Scale(m_sprite->pivot, size);
  const int rows = Max(1, m_numLevels) + 1;
  *m_mesh = Mesh::Sheet(2, rows, {-pivot.x, size.y - pivot.y}, {size.x, 0}, {0, -size.y});
  // The bottom row gets no spring and so stays fixed. With 5 levels the multipliers from the top
  // are 1, 0.64, 0.36, 0.16 and 0.04.
  for (int row = 0; row + 1 < rows; ++row) {
    const float height = 1 - static_cast<float>(row) / static_cast<float>(rows - 1);
    m_springs.push_back({{row, rows + row}, height * height});
  }
}

// Once its atlas is there.
bool InteractivePlant::PrepareSprite() {
  if (!m_sprite) return false;
  if (!m_sprite->Ready()) m_sprite->RequestAtlas();
  if (!m_sprite->Ready()) return false;
  const Rect part = m_sprite->UvRect();
  if (part == Rect{0, 0, 1, 1}) return false;   // a picture without an atlas stands still

  // Keeps OnPhysics from coming back here: a second pass would squeeze the uvs into the atlas part
  // twice.
  initDone = true;
  if (m_mesh->vertices.empty()) MakeMesh();
  m_MaterialPropertyBlock = MainManager::AcquireMaterialPropertyBlock();
  m_meshRenderer->GetBlock(*m_MaterialPropertyBlock);
  m_MaterialPropertyBlock->SetTexture(PropertyId("_MainTex"), m_sprite->texture);
  m_meshRenderer->SetBlock(*m_MaterialPropertyBlock);
  for (Vector2& uv : m_mesh->uvs) {
    // In a part that begins at 0.5 and is 0.25 wide, uv 1 becomes 0.75, or 0.5 when mirrored.
    const Vector2 place = m_mirrorSprite ? Vector2(1 - uv.x, 1 - uv.y) : uv;
    uv = {part.x + part.width * place.x, part.y + part.height * place.y};
  }
  for (SpringLevel& level : m_springs) {
    level.m_initialPositions.clear();
    for (int vertex : level.m_vertices) level.m_initialPositions.push_back(m_mesh->vertices.at(static_cast<std::size_t>(vertex)));
    level.m_velocities.assign(level.m_vertices.size(), {});
  }
  return true;
}

void InteractivePlant::OnTriggerEnter(Collider& other) {
  if (!m_characterInteraction || !Utils::IsPlayer(other.Object())) return;
  const bool fromRight = Object().InverseTransformPoint(other.Position()).x > 0;
  AddForce({fromRight ? -m_playerHorizontalForce : m_playerHorizontalForce, -m_playerVerticalForce});
}

void InteractivePlant::OnPhysics() {
  if (!initDone && !PrepareSprite()) return;
  const EnvironmentManager* weather = m_AffectsRain ? MainManager::EnvironmentManager() : nullptr;
  if (weather && weather->IsRaining())
    AddForce({m_RainForce * std::sin(m_randomOffset + m_RainSpeed * Clock::Time()), 0});
  for (SpringLevel& level : m_springs) Simulate(level, m_force * level.m_forceMultiplier);
  m_force = {};
}

// Counts in physics steps, not seconds, so the spring constants depend on the step length. A
// lasting acceleration of 0.01 against a spring constant of 0.02 settles around an offset of 0.5.
void InteractivePlant::Simulate(SpringLevel& level, Vector2 acceleration) {
  const float phase = m_noiseSpeed * Clock::Time() + m_randomOffset;
  for (std::size_t i = 0; i < level.m_vertices.size(); ++i) {
    const int vertex = level.m_vertices[i];
    Vector3& position = m_mesh->vertices[static_cast<std::size_t>(vertex)];
    Vector2& velocity = level.m_velocities[i];
    const Vector2 pull = Vector2(position - level.m_initialPositions[i]) * kSpringConstant + velocity * kDamping;
    const float angle = phase + static_cast<float>(vertex);
    // The limit cuts the move alone; the stored velocity may be larger. The vertex number shifts
    // the noise, so that neighbours do not drift in step.
    position += Vector3(ClampLength(velocity, m_maxSpeed) + Vector2(std::sin(angle), std::cos(angle)) * m_noiseMultiplier);
    velocity += acceleration - pull;
  }
}

// --- the gusts ---------------------------------------------------------------------------------------------------

void InteractivePlantWind::OnCreate() {
  m_Collider = GetComponent<BoxCollider>();
  for (InteractivePlant* plant : Object().GetAllInChildren<InteractivePlant>()) m_Plants.push_back(plant);
  m_IsStarted = m_PlayOnAwake;
}

void InteractivePlantWind::Play() {
  // A gust that does not loop leaves its wait behind, which would delay this one.
  m_WindProgress = m_WaitTimeLeft = 0;
  m_IsStarted = true;
}

void InteractivePlantWind::OnPhysics() {
  if (!m_IsStarted || !m_Collider) return;
  if (m_WaitTimeLeft > 0) {
    m_WaitTimeLeft -= Clock::FixedStep;
    return;
  }
  // The share of the sweep that is done; a wind time of 0 finishes it in one step.
  m_WindProgress = m_WindTime > 0 ? Min(m_WindProgress + Clock::FixedStep / m_WindTime, 1.0f) : 1;
  // From the right the front runs from 1 down to 0: at progress 0.25 it stands at 0.75, and a
  // plant in the middle of the box is 0.25 away.
  const float front = m_force.x < 0 ? 1 - m_WindProgress : m_WindProgress;
  const Bounds box = m_Collider->WorldBounds();
  for (InteractivePlant* plant : m_Plants) {
    if (!plant) continue;
    const float place = box.Size().x > 0 ? (plant->Position().x - box.min.x) / box.Size().x : 0;
    plant->AddForce(m_force * m_ForceDistribution.Evaluate(std::fabs(front - place)));
  }
  if (m_WindProgress < 1) return;
  m_WindProgress = 0;
  m_WaitTimeLeft = m_WaitTime;
  m_IsStarted = m_Loop;
}

}  // namespace Talvo
