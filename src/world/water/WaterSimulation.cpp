/*
 * Runs water with a springy top and, if m_twoSides is set, a springy bottom. Contacts are sorted
 * into the girl and other things, and both end in Splash, which pushes the nearest spring and
 * plays the effects. PushMore adds the waterfall's pushes, and ShowSurface carries the spring
 * heights over to the front mesh, the depth planes, the edge lines and the floating objects.
 * Surface vertices come in pairs, so column i of a two-row mesh is at 2 * i and 2 * i + 1, and the
 * code here depends on that layout.
 */
#include "world/water/WaterSimulation.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Camera.h"
#include "platform/math/Random.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {

FIELDS(WaterSimulation::FloatingObjectAttributes, Speed, Object, SpringIdx, Bottom, LocalOffset);
FIELDS(WaterSimulation, m_FloatingObjects, m_twoSides, m_forceRain, m_UseWaterLargeSplashDown, m_Waterfall,
       m_WaterfallWidth, m_WaterfallForce, m_WaterfallForceProbability, m_unitsPerSpring, m_modifyFrontUV,
       m_lineMaterial, m_lineColor, m_lineWidth, m_lineZOffset, m_bottomLineZOffset, m_lineSortingLayer,
       m_lineSortingOrder, m_hasDepthPlanes, m_hasBackgroundPlane, m_depth, m_PlanesOverlapOffset,
       m_backVerticesMulitiplier, m_topUpMaterial, m_topDownMaterial, m_backgroundMaterial, m_sortingLayer,
       m_backgroundSortingLayer, m_sortingOrder, m_backgroundSortingOrder);

void WaterSimulation::FindWaterfall() {
  // Without a waterfall the indices stay at -1, which is how PushMore knows that there is none.
  if (!m_Waterfall) return;
  const Vector3 middle = m_Waterfall->Position(), half{m_WaterfallWidth / 2, 0};
  m_WaterfallFromSpringIdx = FindClosesSpring(m_TopWaterSprings, middle - half);
  m_WaterfallToSpringIdx = FindClosesSpring(m_TopWaterSprings, middle + half);
}

// --- the step ----------------------------------------------------------------------------------------------------

bool WaterSimulation::IsSeen() const {
  return SpringWaterArea::IsSeen() || (!m_Bottom.lines.empty() && m_Bottom.lines[0].renderer->IsVisible());
}

void WaterSimulation::PushMore() {
  Random& random = Random::Shared();
  // A push comes when the random value exceeds the probability, so a higher setting means fewer
  // pushes: 0.6 lets about 4 steps in 10 push. One spring in the waterfall's range is hit, with a
  // random share of the force, and a negative force presses it down.
  if (m_WaterfallFromSpringIdx >= 0 && random.Value() > m_WaterfallForceProbability)
    m_TopWaterSprings.Push(random.Range(m_WaterfallFromSpringIdx, m_WaterfallToSpringIdx + 1),
                           m_WaterfallForce * random.Value());
}

void WaterSimulation::ShowSurface() {
  Move(m_Top, m_TopWaterSprings);
  if (m_twoSides) Move(m_Bottom, m_BottomWaterSprings);
  CarryFloatingObjects();
}

void WaterSimulation::Move(Surface& surface, const SpringRow& springs) {
  const bool isBottom = &surface == &m_Bottom;
  const Camera* camera = surface.planes.empty() ? nullptr : Camera::Main();
  // The camera is compared with the resting height in the water's own space, so waves do not make
  // the material flip. Without planes the result is not used, and no camera is looked up.
  const bool fromAbove = !camera || Object().InverseTransformPoint(camera->Position()).y >= springs.BasePosition();
  for (DepthPlane& plane : surface.planes)
    if (plane.renderer) plane.renderer->materials[0] = fromAbove ? m_topUpMaterial : m_topDownMaterial;

  const std::span<const float> heights = springs.Positions();
  for (std::size_t i = 0; i < heights.size(); ++i) {
    // The front mesh has the top edge at even indices and the bottom edge at odd ones: spring 3
    // moves vertex 6 for the top and 7 for the bottom.
    const std::size_t front = 2 * i + (isBottom ? 1 : 0);
    // Under rock the top may rise no higher than the roof found by FitToGround. Elsewhere the roof
    // is the largest float and has no effect.
    m_FrontMesh->vertices[front].y = isBottom ? heights[i] : Min(heights[i], m_Roofs[i]);
    // The texture coordinate follows the height, with local 0 at 0.5 and half the water's height
    // at 1, so the picture is uncovered by a wave rather than stretched.
    if (m_modifyFrontUV) m_FrontMesh->uvs[front].y = heights[i] / m_WaterSize.y + 0.5f;
    for (DepthPlane& plane : surface.planes) {
      plane.mesh->vertices[2 * i].y = heights[i];
      // The far side takes a share of the movement: at a resting height of 2, a spring at 2.4 and
      // a share of 0.5 give 2.2.
      plane.mesh->vertices[2 * i + 1].y = LerpUnclamped(springs.BasePosition(), heights[i], plane.farMovement);
    }
  }
  const Vector3& lineOffset = isBottom ? m_bottomLineZOffset : m_lineZOffset;
  for (const Line& line : surface.lines) {
    if (!line.renderer) continue;
    std::size_t i = static_cast<std::size_t>(line.firstSpring);
    for (Vector3& position : line.renderer->positions) {
      // The x comes from the front mesh and not from the spring, because FitToGround may have
      // moved the column to a bank. The line's first point belongs to firstSpring, hence the
      // running index.
      position = Vector3(m_FrontMesh->vertices[2 * i].x, heights[i]) + lineOffset;
      ++i;
    }
  }
}

void WaterSimulation::CarryFloatingObjects() {
  for (const FloatingObjectAttributes& floating : m_FloatingObjects) {
    const SpringRow& springs = floating.Bottom ? m_BottomWaterSprings : m_TopWaterSprings;
    // An object set to ride on the bottom finds an empty row when the water is closed below. This
    // has to be checked before the clamp, whose upper limit would be -1.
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
  // In open water the lower half measures to the bottom: with bounds from 0 to 4, a point at 1 is
  // 1 away, but 3 away if the water is closed below. The collider's bounds are used, so waves do
  // not count.
  return m_twoSides && worldPos.y < bounds.Center().y ? worldPos.y - bounds.min.y : bounds.max.y - worldPos.y;
}

void WaterSimulation::Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal,
                             float velocity, SplashIntensity intensity, SceneObject& obj, SplashType splashType) {
  const Vector2 point(Object().InverseTransformPoint(position));
  const bool bottom = point.y < 0;
  // Closed water has no bottom springs, so a contact in its lower half has no effect at all.
  if (bottom && !m_twoSides) return;
  const float up = bottom ? -1.0f : 1.0f;
  SpringRow& springs = bottom ? m_BottomWaterSprings : m_TopWaterSprings;
  const int spring = FindClosesSpring(springs, point.x);
  // On the bottom the sign is turned round, so a negative velocity, which means entering, presses
  // either surface into the water.
  springs.Splash(spring, velocity * up);

  // The effects start from the spring's own place, read after the push, and not from the position
  // passed in.
  const Vector2 place{XOf(springs, spring), springs.Positions()[static_cast<std::size_t>(spring)]};
  PlaySmallSplash(place, Vector2(Object().Up() * up), velocity * up);
  // Unlike the rest, the small splash is played for a puddle too.
  if (intensity == SplashIntensity::Puddle) return;
  const Vector2 direction(Object().InverseTransformDirection(splashDirection));
  const Vector2 normal(Object().InverseTransformDirection(waterNormal) * up);
  // The offset leads into the water from either surface: 0.5 puts the splash at 1.5 below a top at
  // 2, and at -1.5 above a bottom at -2.
  const Vector2 sunk = place - Vector2(0, up * GetWaterEffect(splashType).VerticalOffstet);
  PlayLargeSplash(sunk, direction, normal, intensity, obj, splashType);
  if (splashType == SplashType::EnterWater && m_UseWaterLargeSplashDown)
    PlaySplashDown(sunk, direction, normal, splashType, m_FrontSortingLayer, m_FrontSortingOrder);
}

// --- contacts ----------------------------------------------------------------------------------------------------

// What presses the surface while this collider is inside.
static SceneObject& FloaterOf(Collider& other, EnvironmentInteraction& girl) {
  // Her main collider stands for her whole object, another one for itself. Enter and exit both ask
  // here, so that what was added to the surface is what gets removed.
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
  // Taken before LetIn, which may change it. If she was in water already, this one takes her in
  // without a splash.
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
  // This comes before GirlOf, which can refuse a collider on the way out that it accepted on the
  // way in, since its answer depends on whether she is in a dry place. Removing afterwards could
  // leave a floater behind.
  RemoveFromSurface(FloaterOf(other, *sensing));
  EnvironmentInteraction* girl = GirlOf(other);
  if (!girl) return;
  const bool wasInWater = girl->IsInWater();
  const auto* controller = girl->GetComponent<CharacterController2D>();
  LetOut();
  // If she is still in water after LetOut, she has not come out into the air, and no splash is
  // due.
  if (girl->IsInWater() || !controller) return;
  SplashAt(other, Normalize(controller->Velocity()), ImpactOf(*controller),
           wasInWater ? SplashIntensity::Exit : SplashIntensity::Puddle, SplashType::ExitWater);
}

void WaterSimulation::SplashOfThing(Collider& other, SplashType splashType) {
  const CharacterComponent* girl = MainManager::MainCharacter();
  const bool isSheInWater = girl && girl->Environment() && girl->Environment()->IsInWater();
  const RigidBody* body = other.Object().GetComponent<RigidBody>();
  const bool bottom = m_twoSides && Object().InverseTransformPoint(other.Position()).y < 0;
  // Into the top means down and out of it up; for the bottom it is the other way round. Entering
  // from below, for example, makes both sides of the comparison true, so the direction is up.
  const bool up = bottom == (splashType == SplashType::EnterWater);
  // While she swims, and only then, an animal enters quietly; it leaves quietly while she does not.
  const bool quiet = isSheInWater == (splashType == SplashType::EnterWater);
  // The thing's own speed is not used: its mass counts as if it moved at 1, and without a body the
  // impact is 0.
  SplashAt(other, Vector2(up ? Object().Up() : -Object().Up()), body ? ImpactOf(body->Mass(), 1) : 0,
           Utils::IsTagFromAnimal(other.Object()) && !quiet ? SplashIntensity::Huge : SplashIntensity::Puddle, splashType);
}

void WaterSimulation::SplashAt(Collider& other, Vector2 direction, float impact, SplashIntensity intensity,
                               SplashType splashType) {
  const float velocity = SplashVelocity(impact);
  // The sign of the scale turns the normal round for water that is mirrored vertically. Splash
  // makes the further turn for the bottom.
  Splash(other.Position(), Vector3(direction), Object().Up() * Sign(Object().WorldScale().y),
         splashType == SplashType::EnterWater ? -velocity : velocity, intensity, other.Object(), splashType);
}

}  // namespace Talvo
