/*
 * Runs the physics of water with moving edges, and leaves drawing them to the derived class
 * through ShowSurface. In each physics step while the water is seen, rain, waves and floating
 * objects push the top springs, external forces hold single springs at a speed, and then all four
 * rows advance. World positions are turned into local ones and then into the nearest spring. The
 * collider and the front mesh are sized or coloured from m_WaterSize, with the object at the
 * middle.
 */
#include "world/water/SpringWaterArea.h"

#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/math/Random.h"
#include "platform/system/Clock.h"
#include "world/weather/EnvironmentManager.h"

namespace Talvo {

FIELDS(SpringWaterArea, m_WaterSize, m_FrontSortingLayer, m_FrontSortingOrder, m_FrontMaterial, m_NumPropagationSteps,
       kSpringConstant, kDamping, kSpread, m_FloatingDepth, m_FloatingForce, m_SimulateRain, m_MaxRainForce,
       m_NumRainCollisionsPerFrame, m_NumWaves, m_WavesSpeed, m_WaveMaxForce, m_WaterLargeSplashMinVelocity,
       m_WaterHugeSplashMinVelocity);
OPERATION(SpringWaterArea, AddExternalForce, const SceneObject&, float, float);

// --- the making --------------------------------------------------------------------------------------------------

void SpringWaterArea::OnCreate() {
  m_Collider = GetComponent<BoxCollider>();
  // An existing box is reused, but its size and trigger state are overwritten either way.
  if (!m_Collider) m_Collider = &Object().AddComponent<BoxCollider>();
  m_Collider->SetSize(m_WaterSize);
  m_Collider->SetTrigger(true);
}

void SpringWaterArea::PaintSheet(Mesh& sheet, const Material* material) const {
  static const int TopColorId = PropertyId("_TopColor"), BottomColorId = PropertyId("_BottomColor");
  // A material without a top colour leaves the sheet's vertex colours as they are.
  if (!material || !material->Has(TopColorId)) return;
  const Color top = material->GetColor(TopColorId), bottom = material->GetColor(BottomColorId);
  sheet.colors.clear();
  // Local height runs from half the size down to minus half, so the blend runs from 0 to 1. With a
  // height of 4, y = 2 gives the top colour, 0 the middle and -2 the bottom colour.
  for (const Vector3& vertex : sheet.vertices) sheet.colors.push_back(Lerp(top, bottom, 0.5f - vertex.y / m_WaterSize.y));
}

void SpringWaterArea::ShowFront(Mesh mesh) {
  // The filter gets this same mesh, so the member remains a handle on what is drawn.
  m_FrontMesh = std::make_shared<Mesh>(std::move(mesh));
  PaintSheet(*m_FrontMesh, m_FrontMaterial.get());
  auto* filter = GetComponent<MeshFilter>();
  if (!filter) filter = &Object().AddComponent<MeshFilter>();
  filter->mesh = m_FrontMesh;
  // The default IsSeen() needs this renderer; until it is set, OnPhysics does nothing.
  m_FrontRenderer = GetComponent<MeshRenderer>();
  if (!m_FrontRenderer) m_FrontRenderer = &Object().AddComponent<MeshRenderer>();
  m_FrontRenderer->sortingLayer = m_FrontSortingLayer;
  m_FrontRenderer->sortingOrder = m_FrontSortingOrder;
  m_FrontRenderer->materials = {m_FrontMaterial};
}

// --- answers -----------------------------------------------------------------------------------------------------

float SpringWaterArea::GetDistanceToTopSurface(const Vector3& worldPos) const {
  // Measured from the resting top, not from the springs as they stand, so waves don't change the
  // answer. It is positive below the surface.
  return (Top() - Object().InverseTransformPoint(worldPos).y) / std::fabs(Object().WorldScale().y);
}

int SpringWaterArea::FindClosesSpring(const SpringRow& springs, float localX) const {
  // Local x runs from minus half the width to plus half. With a width of 10, x = -2.5 gives 0.25,
  // which is spring 1 of five. Water without width uses the first spring.
  return springs.IndexAt(m_WaterSize.x > 0 ? localX / m_WaterSize.x + 0.5f : 0);
}
int SpringWaterArea::FindClosesSpring(const SpringRow& springs, const Vector3& worldPos) const {
  return FindClosesSpring(springs, Object().InverseTransformPoint(worldPos).x);
}

SpringWaterArea::SplashIntensity SpringWaterArea::IntensityOf(float impact) const {
  impact = std::fabs(impact);
  // The higher limit is tested first, and a value equal to a limit reaches it. With the defaults,
  // 0.2 or -0.2 is Large and 0.4 is Huge.
  return impact >= m_WaterHugeSplashMinVelocity    ? SplashIntensity::Huge
         : impact >= m_WaterLargeSplashMinVelocity ? SplashIntensity::Large
                                                   : SplashIntensity::Small;
}

// --- what pushes the springs -------------------------------------------------------------------------------------

void SpringWaterArea::OnPhysics() {
  // Unseen water stands still altogether: the springs keep their state and external forces don't
  // use up their duration.
  if (!IsSeen()) return;
  if (IsRainedOn()) FallAsRain();
  MakeWaves();
  PushMore();
  PressSurface();
  // Hold replaces a speed where Push adds to it, so forces come after all the pushes, and before
  // Step uses the speeds.
  HoldByForces(m_TopWaterSprings, m_ExternalForces);
  HoldByForces(m_BottomWaterSprings, m_BottomExternalForces);
  for (SpringRow* springs : {&m_TopWaterSprings, &m_BottomWaterSprings, &m_LeftWaterSprings, &m_RightWaterSprings}) {
    springs->Step(kSpringConstant, kDamping);
    springs->Propagate(kSpread, m_NumPropagationSteps);
  }
  ShowSurface();
}

bool SpringWaterArea::IsRainedOn() const {
  const EnvironmentManager* weather = m_SimulateRain ? MainManager::EnvironmentManager() : nullptr;
  return weather && weather->IsRaining();
}

void SpringWaterArea::FallAsRain() {
  Random& random = Random::Shared();
  for (int i = 0; i < m_NumRainCollisionsPerFrame; ++i)
    m_TopWaterSprings.Push(random.Range(0, m_TopWaterSprings.Count()), m_MaxRainForce * random.Value());
}

void SpringWaterArea::MakeWaves() {
  if (m_NumWaves < 1) return;
  // The position wraps round at 1, so waves that leave at the right come back at the left.
  m_WavePosition = Repeat(m_WavePosition + Utils::DeltaTime * m_WavesSpeed, 1);
  const int count = m_TopWaterSprings.Count();
  for (int i = 0; i < m_NumWaves; ++i) {
    const float x = m_WavePosition + static_cast<float>(i) / static_cast<float>(m_NumWaves);
    // x can pass 1, and the remainder brings it back into the row, which must have springs. With
    // the first wave at 0.75, two waves and eight springs, x is 0.75 and 1.25: springs 6 and 10 %
    // 8 = 2.
    m_TopWaterSprings.Push(ToIntSaturated(x * static_cast<float>(count)) % count, m_WaveMaxForce);
  }
}

void SpringWaterArea::RemoveFromSurface(SceneObject& object) {
  // Only the first match goes. An object added twice keeps pressing until it is removed twice, and
  // one that isn't listed is ignored.
  auto found = std::find(m_WaterLineObjects.begin(), m_WaterLineObjects.end(), &object);
  if (found != m_WaterLineObjects.end()) m_WaterLineObjects.erase(found);
}

void SpringWaterArea::PressSurface() {
  // Must come first, since the loop uses each entry without a check.
  std::erase(m_WaterLineObjects, nullptr);   // what ended inside
  for (const SceneObject* object : m_WaterLineObjects) {
    const Vector3 position = Object().InverseTransformPoint(object->Position());
    // Anything above the top passes too. With Top() at 2 and a depth of 0.5, whatever is higher
    // than 1.5 pushes its nearest spring down.
    if (Top() - position.y < m_FloatingDepth)
      m_TopWaterSprings.Push(FindClosesSpring(m_TopWaterSprings, position.x), -m_FloatingForce);
  }
}

void SpringWaterArea::AddExternalForce(const Vector3& pos, float force, float duration) {
  // A place at or below the object's height goes to the bottom edge, but only if that has springs;
  // otherwise the top takes it.
  const bool bottom = pos.y <= Position().y && m_BottomWaterSprings.Count() > 0;
  (bottom ? m_BottomExternalForces : m_ExternalForces).push_back({pos, force, duration});
}

void SpringWaterArea::HoldByForces(SpringRow& springs, std::vector<ExternalForce>& forces) {
  // Goes backwards so that erasing an entry doesn't skip another. If two forces meet at one
  // spring, the one added first is applied last and wins.
  for (std::size_t i = forces.size(); i-- > 0;) {
    springs.Hold(FindClosesSpring(springs, forces[i].position), forces[i].force);
    forces[i].duration -= Clock::FixedStep;
    // The hold comes before the countdown, so even a duration of zero lasts one step. If a step
    // were 0.02, a duration of 0.05 would last three.
    if (forces[i].duration < 0) forces.erase(forces.begin() + static_cast<std::ptrdiff_t>(i));
  }
}

}  // namespace Talvo
