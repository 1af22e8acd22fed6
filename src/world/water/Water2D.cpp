/*
 * Simulates a box of water whose four edges are rows of springs, and shows it as a grid that can
 * be drawn in towards a drop. A contact with the girl goes through SplashAt, which finds where her
 * collider meets the water, and Splash, which turns that into local space, to PushSprings, which
 * picks a side and pushes one spring there. ShowSurface copies the spring positions into m_Sheet,
 * whose places are not rounded, and makes the mesh and the rim from it. OnCreate has to run first,
 * because it sizes the rows, the sheet and the rim to fit each other.
 */
#include "world/water/Water2D.h"

#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "platform/physics/Physics.h"

namespace Talvo {

FIELDS(Water2D, m_SimulateSides, m_SplashDetectionOffset, m_UnitsPerHorizontalSpring, m_UnitsPerVerticalSpring, m_Roundness,
       m_Rim);

void Water2D::OnCreate() {
  SpringWaterArea::OnCreate();
  // Each side moves two lines of vertices, and those of opposite sides must not be the same.
  const int columns = Max(4, SpringsFor(m_WaterSize.x, m_UnitsPerHorizontalSpring));
  const int rows = Max(4, SpringsFor(m_WaterSize.y, m_UnitsPerVerticalSpring));
  const Vector2 half = m_WaterSize / 2;
  m_TopWaterSprings.Create(columns, half.y);
  m_BottomWaterSprings.Create(columns, -half.y);
  m_LeftWaterSprings.Create(rows, -half.x);
  m_RightWaterSprings.Create(rows, half.x);
  // The sheet starts at the top left and runs right and down, so row 0 is the top edge and the
  // side springs count downwards too. PushSprings relies on that order.
  ShowFront(Mesh::Sheet(columns, rows, {-half.x, half.y}, {m_WaterSize.x, 0}, {0, -m_WaterSize.y}));
  m_Sheet = m_FrontMesh->vertices;
  // The four corners belong to two edges each but are stored once: 4 columns and 4 rows give 2 * 8
  // - 4 = 12 points. ShowSurface writes exactly this many.
  if (m_Rim) m_Rim->positions.resize(static_cast<std::size_t>(2 * (columns + rows) - 4));
  ShowSurface();
}

// The height difference is taken in local space and then scaled to world units: with the top at 2,
// a point at local height 0.5 and a vertical scale of 2, the result is 3. The resting top is used,
// not the moving springs.
float Water2D::GetDistanceToClosestSurface(const Vector3& worldPos) const {
  return (Top() - Object().InverseTransformPoint(worldPos).y) * Object().WorldScale().y;
}

// --- contacts ----------------------------------------------------------------------------------------------------

static float ImpactFromAnySide(const CharacterController2D& girl) {
  // The length of her velocity is used, so coming in from the side or from below counts as much as
  // falling in.
  return SplashingWaterArea::ImpactOf(girl.Mass(), Length(girl.Velocity()));
}

void Water2D::OnTriggerEnter(Collider& other) {
  auto* girl = other.Object().GetInParents<EnvironmentInteraction>();
  const auto* controller = girl ? girl->GetComponent<CharacterController2D>() : nullptr;
  if (!controller) return;
  // This has to be read before LetIn, which reports her to this water and so can change the
  // answer.
  const bool wasInWater = girl->IsInWater();
  LetIn(*girl);
  AddToSurface(girl->Object());
  SplashAt(other, *controller,
           wasInWater                ? SplashIntensity::Puddle
           : girl->IsInIgnoreWater() ? SplashIntensity::Small
                                     : IntensityOf(ImpactFromAnySide(*controller)),
           SplashType::EnterWater);
}

void Water2D::OnTriggerExit(Collider& other) {
  auto* girl = other.Object().GetInParents<EnvironmentInteraction>();
  const auto* controller = girl ? girl->GetComponent<CharacterController2D>() : nullptr;
  if (!controller) return;
  const bool wasInWater = girl->IsInWater();
  // She is taken off the surface even when her collider was merely switched off. LetOut is held
  // back in that case, so m_Girl stays set and she still counts as inside.
  RemoveFromSurface(girl->Object());
  if (!other.Enabled()) return;   // she is still there, in another shape
  LetOut();
  // The full exit splash needs her to have been in water before LetOut and in none after it. If
  // she is still in water then, the springs move but no spray is shown.
  SplashAt(other, *controller, wasInWater && !girl->IsInWater() ? SplashIntensity::Exit : SplashIntensity::Puddle,
           SplashType::ExitWater);
}

void Water2D::SplashAt(Collider& other, const CharacterController2D& girl, SplashIntensity intensity,
                       SplashType splashType) {
  const ColliderDistance contact = Physics::Distance(other, *m_Collider);
  if (!contact.valid) return;   // it went because it was switched off
  const float velocity = SplashVelocity(ImpactFromAnySide(girl));
  // Entering gives a negative velocity and leaving a positive one. PushSprings reads the sign as
  // inwards or outwards, whichever side is hit.
  Splash(Vector3(contact.pointOnSecond), Vector3(Normalize(girl.Velocity())), Vector3(contact.normal),
         splashType == SplashType::EnterWater ? -velocity : velocity, intensity, other.Object(), splashType);
}

void Water2D::Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal,
                     float velocity, SplashIntensity intensity, SceneObject& obj, SplashType splashType) {
  const Vector2 point(Object().InverseTransformPoint(position));
  const Vector2 direction(Object().InverseTransformDirection(splashDirection));
  const Vector2 normal(Object().InverseTransformDirection(waterNormal));
  PushSprings(point, velocity);
  // A puddle splash has already moved the springs, and it ends here without any spray.
  if (intensity == SplashIntensity::Puddle) return;
  PlaySmallSplash(point, SprayOfHer(splashType), velocity);
  const Vector2 place = point + direction * GetWaterEffect(splashType).VerticalOffstet;
  PlayLargeSplash(place, direction, normal, intensity, obj, splashType);
  if (splashType == SplashType::EnterWater)
    PlaySplashDown(place, direction, normal, splashType, m_FrontSortingLayer, m_FrontSortingOrder);
}

// The diagonals part the water into four sides.
void Water2D::PushSprings(Vector2 point, float velocity) {
  const Vector2 half = m_WaterSize / 2;
  // A point above both diagonals belongs to the top and one below both to the bottom. Above the
  // rising one alone is the left, above the falling one alone the right. A point halfway up the
  // left edge, for instance, is above the rising and below the falling diagonal.
  const bool aboveRising = Utils::IsPointOnPositiveNormalSide(Vector3(point), Vector3(-half), Vector3(half));
  const bool aboveFalling =
      Utils::IsPointOnPositiveNormalSide(Vector3(point), {-half.x, half.y}, {half.x, -half.y});
  const int column = FindClosesSpring(m_TopWaterSprings, point.x);
  // Rows count from the top, so the fraction is turned round: in water 4 high, a point at height 1
  // gives 0.5 - 0.25 = 0.25.
  const int row = m_LeftWaterSprings.IndexAt(0.5f - point.y / m_WaterSize.y);
  if (m_SimulateSides && aboveRising != aboveFalling) {
    // Both side rows hold x positions, so inwards is positive on the left and negative on the
    // right. A velocity of -2 pushes the left edge by +2 and the right one by -2. The bottom is
    // turned round against the top in the same way.
    if (aboveRising) m_LeftWaterSprings.Splash(row, -velocity);
    else m_RightWaterSprings.Splash(row, velocity);
  } else if (m_SimulateSides ? aboveRising : point.y > m_SplashDetectionOffset) {
    m_TopWaterSprings.Splash(column, velocity);
  } else {
    m_BottomWaterSprings.Splash(column, -velocity);
  }
}

// --- the mesh ----------------------------------------------------------------------------------------------------

void Water2D::ShowSurface() {
  const int columns = m_TopWaterSprings.Count(), rows = m_LeftWaterSprings.Count();
  // There is one strip fewer than there are columns: 4 columns over a width of 3 are 1 apart. The
  // minimum of four in OnCreate also keeps this from dividing by zero.
  const float stripWidth = m_WaterSize.x / static_cast<float>(columns - 1);
  const float stripHeight = m_WaterSize.y / static_cast<float>(rows - 1);
  auto at = [&](int column, int row) -> Vector3& { return m_Sheet[static_cast<std::size_t>(column * rows + row)]; };
  for (int i = 0; i < columns; ++i) {
    const float top = m_TopWaterSprings.Positions()[static_cast<std::size_t>(i)];
    const float bottom = m_BottomWaterSprings.Positions()[static_cast<std::size_t>(i)];
    at(i, 0).y = top;
    at(i, rows - 1).y = bottom;
    if (!m_SimulateSides) continue;
    // The second line of vertices follows the edge one strip away, so the outermost strip keeps
    // its thickness and the next one inwards is stretched or squeezed instead.
    at(i, 1).y = top - stripHeight;
    at(i, rows - 2).y = bottom + stripHeight;
  }
  for (int i = 0; i < rows; ++i) {
    const float left = m_LeftWaterSprings.Positions()[static_cast<std::size_t>(i)];
    const float right = m_RightWaterSprings.Positions()[static_cast<std::size_t>(i)];
    at(0, i).x = left;
    at(1, i).x = left + stripWidth;
    at(columns - 1, i).x = right;
    at(columns - 2, i).x = right - stripWidth;
  }
  // Rounding reads m_Sheet and writes elsewhere. Inner vertices are not set anew on each call, so
  // rounding them in place would draw them in further every time.
  std::transform(m_Sheet.begin(), m_Sheet.end(), m_FrontMesh->vertices.begin(), [&](auto& v) { return Rounded(v); });
  if (!m_Rim) return;
  // The rim runs clockwise from the top left. Each loop leaves its last corner to the next one, so
  // no point is written twice and the count matches the size set in OnCreate.
  auto rim = m_Rim->positions.begin();
  for (int i = 0; i < columns - 1; ++i) *rim++ = Rounded(at(i, 0));
  for (int i = 0; i < rows - 1; ++i) *rim++ = Rounded(at(columns - 1, i));
  for (int i = columns - 1; i > 0; --i) *rim++ = Rounded(at(i, rows - 1));
  for (int i = rows - 1; i > 0; --i) *rim++ = Rounded(at(0, i));
}

// The middles of the edges stay where they are, and the corners draw in.
Vector3 Water2D::Rounded(const Vector3& vertex) const {
  const Vector2 half = m_WaterSize / 2;
  // Waves can carry a vertex beyond the resting edge. The clamp stops u and v at 1, so for a
  // roundness from 0 to 1 the roots below are taken of at least 0.5.
  const float u = Clamp(vertex.x / half.x, -1.0f, 1.0f), v = Clamp(vertex.y / half.y, -1.0f, 1.0f);
  // Each coordinate shrinks by how far out the other one is. With half sizes of 1 and a roundness
  // of 1, the corner (1, 1) goes to about (0.71, 0.71), on the unit circle, while (1, 0) stays.
  return {vertex.x * std::sqrt(1 - m_Roundness * v * v / 2), vertex.y * std::sqrt(1 - m_Roundness * u * u / 2),
          vertex.z};
}

}  // namespace Talvo
