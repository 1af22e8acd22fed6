#include "world/water/WaterSimulation.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/MainManager.h"
#include "core/Utils.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Screen.h"
#include "platform/math/Random.h"
#include "platform/physics/Physics.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {

FIELDS(WaterSimulation::FloatingObjectAttributes, Speed, Object, SpringIdx, Bottom, LocalOffset);
FIELDS(WaterSimulation, m_FloatingObjects, m_twoSides, m_forceRain, m_UseWaterLargeSplashDown, m_Waterfall,
       m_WaterfallWidth, m_WaterfallForce, m_WaterfallForceProbability, m_unitsPerSpring, m_modifyFrontUV,
       m_lineMaterial, m_lineColor, m_lineWidth, m_lineZOffset, m_bottomLineZOffset, m_lineSortingLayer,
       m_lineSortingOrder, m_hasDepthPlanes, m_hasBackgroundPlane, m_depth, m_PlanesOverlapOffset,
       m_backVerticesMulitiplier, m_topUpMaterial, m_topDownMaterial, m_backgroundMaterial, m_sortingLayer,
       m_backgroundSortingLayer, m_sortingOrder, m_backgroundSortingOrder);

// --- the making --------------------------------------------------------------------------------------------------

void WaterSimulation::OnCreate() {
  SpringWaterArea::OnCreate();
  const int count = SpringsFor(m_WaterSize.x, m_unitsPerSpring);
  const Vector3 topLeft{-m_WaterSize.x / 2, Top()}, across{m_WaterSize.x, 0}, down{0, -m_WaterSize.y};
  m_TopWaterSprings.Create(count, Top());
  if (m_twoSides) m_BottomWaterSprings.Create(count, -Top());
  ShowFront(Mesh::Sheet(count, 2, topLeft, across, down));
  m_Top = MakeSurface(m_TopWaterSprings);
  if (m_twoSides) m_Bottom = MakeSurface(m_BottomWaterSprings);
  if (m_hasBackgroundPlane) {
    constexpr float Overhang = 1.3f;   // being farther away, it looks smaller
    auto mesh = std::make_shared<Mesh>(Mesh::Sheet(2, 2, topLeft, across, down));
    PaintSheet(*mesh, m_backgroundMaterial.get());
    SceneObject& sheet =
        AddSheet("Background", mesh, m_backgroundSortingLayer, m_backgroundSortingOrder - 1, m_backgroundMaterial).Object();
    sheet.SetLocalPosition({0, Top() * (1 - Overhang), m_depth});
    sheet.SetLocalScale({Overhang, Overhang, 1});
  }
}

void WaterSimulation::OnStart() {
  if (!m_twoSides) FitToGround();   // that of the scene is there by now
  FindWaterfall();
}

void WaterSimulation::FitToGround() {
  auto wayToGround = [&](float x, Vector2 direction, float longest) {
    RaycastHit hit;
    const Vector2 from(Object().TransformPoint({x, Top()}));
    return Physics::Raycast(from, direction, longest, Layers::MaskOf(GroundLayer), {&hit, 1}) ? hit.distance : longest;
  };
  m_Left = -wayToGround(0, {-1, 0}, -m_Left);
  m_Right = wayToGround(0, {1, 0}, m_Right);
  for (int i = 0; i < m_TopWaterSprings.Count(); ++i) {
    const float x = XOf(m_TopWaterSprings, i);
    const auto edge = static_cast<std::size_t>(2 * i);
    m_FrontMesh->vertices[edge].x = m_FrontMesh->vertices[edge + 1].x = x;
    m_FrontMesh->vertices[edge + 1].y = Top() - wayToGround(x, {0, -1}, m_WaterSize.y);
    m_FrontMesh->uvs[edge + 1].y = m_FrontMesh->vertices[edge + 1].y / m_WaterSize.y + 0.5f;
    for (DepthPlane& plane : m_Top.planes) plane.mesh->vertices[edge].x = plane.mesh->vertices[edge + 1].x = x;
  }
  PaintSheet(*m_FrontMesh, m_FrontMaterial.get());
}

MeshRenderer& WaterSimulation::AddSheet(const char* name, std::shared_ptr<Mesh> mesh, SortingLayer layer, int order,
                                        const std::shared_ptr<Material>& material) {
  SceneObject& sheet = World::Create(name, &Object());
  sheet.AddComponent<MeshFilter>().mesh = std::move(mesh);
  auto& renderer = sheet.AddComponent<MeshRenderer>();
  renderer.sortingLayer = layer;
  renderer.sortingOrder = order;
  renderer.materials = {material};
  return renderer;
}

WaterSimulation::Surface WaterSimulation::MakeSurface(const SpringRow& springs) {
  Surface surface;
  surface.line = &Object().AddComponent<LineRenderer>();
  LineRenderer& line = *surface.line;
  line.positions.resize(static_cast<std::size_t>(springs.Count()));
  line.useWorldSpace = false;
  line.startWidth = line.endWidth = m_lineWidth * 3240 / static_cast<float>(Max(1, Screen::g_DisplayHeight));
  line.startColor = line.endColor = m_lineColor;
  line.materials = {m_lineMaterial};
  line.sortingLayer = m_lineSortingLayer;
  line.sortingOrder = m_lineSortingOrder;
  if (!m_hasDepthPlanes) return surface;

  const float half = m_depth / 2;
  for (bool isFar : {false, true}) {
    const float near = isFar ? half + m_PlanesOverlapOffset : 0;
    DepthPlane plane;
    plane.mesh = std::make_shared<Mesh>(Mesh::Sheet(
        springs.Count(), 2, {-m_WaterSize.x / 2, springs.BasePosition(), near}, {m_WaterSize.x, 0}, {0, 0, half}));
    plane.farMovement = isFar ? m_backVerticesMulitiplier : 1;
    plane.renderer = &AddSheet(isFar ? "Far plane" : "Near plane", plane.mesh,
                               isFar ? m_backgroundSortingLayer : m_sortingLayer,
                               isFar ? m_backgroundSortingOrder : m_sortingOrder, m_topUpMaterial);
    surface.planes.push_back(plane);
  }
  return surface;
}

void WaterSimulation::FindWaterfall() {
  if (!m_Waterfall) return;
  const Vector3 middle = m_Waterfall->Position(), half{m_WaterfallWidth / 2, 0};
  m_WaterfallFromSpringIdx = FindClosesSpring(m_TopWaterSprings, middle - half);
  m_WaterfallToSpringIdx = FindClosesSpring(m_TopWaterSprings, middle + half);
}

// --- the step ----------------------------------------------------------------------------------------------------

bool WaterSimulation::IsSeen() const {
  return SpringWaterArea::IsSeen() || (m_Bottom.line && m_Bottom.line->IsVisible());
}

void WaterSimulation::PushMore() {
  Random& random = Random::Shared();
  if (m_WaterfallFromSpringIdx >= 0 && random.Value() > m_WaterfallForceProbability)
    m_TopWaterSprings.Push(random.Range(m_WaterfallFromSpringIdx, m_WaterfallToSpringIdx + 1),
                           m_WaterfallForce * random.Value());
}

void WaterSimulation::ShowSurface() {
  Move(m_Top, m_TopWaterSprings, m_lineZOffset, 0);
  if (m_twoSides) Move(m_Bottom, m_BottomWaterSprings, m_bottomLineZOffset, 1);
  CarryFloatingObjects();
}

void WaterSimulation::Move(Surface& surface, const SpringRow& springs, const Vector3& lineOffset, int frontRow) {
  const Camera* camera = surface.planes.empty() ? nullptr : Camera::Main();
  const bool fromAbove = !camera || Object().InverseTransformPoint(camera->Position()).y >= springs.BasePosition();
  for (DepthPlane& plane : surface.planes)
    if (plane.renderer) plane.renderer->materials[0] = fromAbove ? m_topUpMaterial : m_topDownMaterial;

  for (int i = 0; i < springs.Count(); ++i) {
    const float y = springs.Positions()[static_cast<std::size_t>(i)];
    const auto edge = static_cast<std::size_t>(2 * i);
    const std::size_t front = edge + static_cast<std::size_t>(frontRow);
    m_FrontMesh->vertices[front].y = y;
    if (m_modifyFrontUV) m_FrontMesh->uvs[front].y = y / m_WaterSize.y + 0.5f;
    if (surface.line)
      surface.line->positions[static_cast<std::size_t>(i)] = Vector3(XOf(springs, i), y) + lineOffset;
    for (DepthPlane& plane : surface.planes) {
      plane.mesh->vertices[edge].y = y;
      plane.mesh->vertices[edge + 1].y = LerpUnclamped(springs.BasePosition(), y, plane.farMovement);
    }
  }
}

void WaterSimulation::CarryFloatingObjects() {
  for (const FloatingObjectAttributes& floating : m_FloatingObjects) {
    const SpringRow& springs = floating.Bottom ? m_BottomWaterSprings : m_TopWaterSprings;
    if (!floating.Object || springs.Count() == 0) continue;
    const int spring = Clamp(floating.SpringIdx, 0, springs.Count() - 1);
    const Vector2 target{XOf(springs, spring) + floating.LocalOffset.x,
                         springs.Positions()[static_cast<std::size_t>(spring)] + floating.LocalOffset.y};
    const Vector2 position(floating.Object->LocalPosition());
    floating.Object->SetLocalPosition(Vector3(Utils::SmoothApproach(position, target, floating.Speed, Utils::DeltaTime)));
  }
}

// --- splashes ----------------------------------------------------------------------------------------------------

float WaterSimulation::GetDistanceToClosestSurface(const Vector3& worldPos) const {
  const Bounds bounds = m_Collider->WorldBounds();
  return m_twoSides && worldPos.y < bounds.Center().y ? worldPos.y - bounds.min.y : bounds.max.y - worldPos.y;
}

void WaterSimulation::Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal,
                             float velocity, SplashIntensity intensity, SceneObject& obj, SplashType splashType) {
  const Vector2 point(Object().InverseTransformPoint(position));
  const bool bottom = point.y < 0;
  if (bottom && !m_twoSides) return;
  const float up = bottom ? -1.0f : 1.0f;
  SpringRow& springs = bottom ? m_BottomWaterSprings : m_TopWaterSprings;
  const int spring = FindClosesSpring(springs, point.x);
  springs.Splash(spring, velocity * up);

  const Vector2 place{XOf(springs, spring), springs.Positions()[static_cast<std::size_t>(spring)]};
  PlaySmallSplash(place, Vector2(Object().Up() * up), velocity * up);
  if (intensity == SplashIntensity::Puddle) return;
  const Vector2 direction(Object().InverseTransformDirection(splashDirection));
  const Vector2 normal(Object().InverseTransformDirection(waterNormal) * up);
  const Vector2 sunk = place - Vector2(0, up * GetWaterEffect(splashType).VerticalOffstet);
  PlayLargeSplash(sunk, direction, normal, intensity, obj, splashType);
  if (splashType == SplashType::EnterWater && m_UseWaterLargeSplashDown)
    PlaySplashDown(sunk, direction, normal, splashType, m_FrontSortingLayer, m_FrontSortingOrder);
}

// --- contacts ----------------------------------------------------------------------------------------------------

// What presses the surface while this collider is inside.
static SceneObject& FloaterOf(Collider& other, EnvironmentInteraction& girl) {
  return Utils::IsPlayer(other.Object()) ? girl.Object() : other.Object();
}

void WaterSimulation::OnTriggerEnter(Collider& other) {
  if (!other.Object().GetInParents<EnvironmentInteraction>()) {
    AddToSurface(other.Object());
    return SplashOfThing(other, SplashType::EnterWater);
  }
  EnvironmentInteraction* girl = GirlOf(other);
  if (!girl) return;
  AddToSurface(FloaterOf(other, *girl));
  const bool wasInWater = girl->IsInWater();
  const auto* controller = girl->GetComponent<CharacterController2D>();
  LetIn(*girl);
  if (wasInWater || !controller) return;
  const float impact = ImpactOf(*controller);
  SplashAt(other, Normalize(controller->Velocity()), impact,
           girl->IsInIgnoreWater() ? SplashIntensity::Puddle : IntensityOf(impact), SplashType::EnterWater);
}

void WaterSimulation::OnTriggerExit(Collider& other) {
  auto* sensing = other.Object().GetInParents<EnvironmentInteraction>();
  if (!sensing) {
    RemoveFromSurface(other.Object());
    return SplashOfThing(other, SplashType::ExitWater);
  }
  RemoveFromSurface(FloaterOf(other, *sensing));
  EnvironmentInteraction* girl = GirlOf(other);
  if (!girl) return;
  const bool wasInWater = girl->IsInWater();
  const auto* controller = girl->GetComponent<CharacterController2D>();
  LetOut();
  if (girl->IsInWater() || !controller) return;
  SplashAt(other, Normalize(controller->Velocity()), ImpactOf(*controller),
           wasInWater ? SplashIntensity::Exit : SplashIntensity::Puddle, SplashType::ExitWater);
}

void WaterSimulation::SplashOfThing(Collider& other, SplashType splashType) {
  const CharacterComponent* girl = MainManager::MainCharacter();
  const bool isSheInWater = girl && girl->Environment() && girl->Environment()->IsInWater();
  const RigidBody* body = other.Object().GetComponent<RigidBody>();
  const bool bottom = m_twoSides && Object().InverseTransformPoint(other.Position()).y < 0;
  const bool up = bottom == (splashType == SplashType::EnterWater);
  // While she swims, and only then, an animal enters quietly; it leaves quietly while she does not.
  const bool quiet = isSheInWater == (splashType == SplashType::EnterWater);
  SplashAt(other, Vector2(up ? Object().Up() : -Object().Up()), body ? ImpactOf(body->Mass(), 1) : 0,
           Utils::IsTagFromAnimal(other.Object()) && !quiet ? SplashIntensity::Huge : SplashIntensity::Puddle, splashType);
}

void WaterSimulation::SplashAt(Collider& other, Vector2 direction, float impact, SplashIntensity intensity,
                               SplashType splashType) {
  const float velocity = SplashVelocity(impact);
  Splash(other.Position(), Vector3(direction), Object().Up() * Sign(Object().WorldScale().y),
         splashType == SplashType::EnterWater ? -velocity : velocity, intensity, other.Object(), splashType);
}

}  // namespace Talvo
