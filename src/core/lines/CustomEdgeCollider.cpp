/*
 * Turns the vertices of a ground line into the shape of its physics collider, and tells which
 * segment belongs to a position, which point on it is nearest and which way it faces. Loading
 * first fills in what vertices leave out and adds the points of curves, then hands the positions
 * to the collider, so later indices count the completed line. Index i names the segment from
 * vertex i to vertex i + 1; the last vertex starts none. Hits are counted for each segment, told
 * to listeners and saved by index.
 */
#include "core/lines/CustomEdgeCollider.h"

#include <algorithm>
#include <limits>

#include "core/Utils.h"

namespace Talvo {

FIELDS(EdgeInformation, Collision, Slide, IsFloodable, IsBreakable, IsNotGroundable, NumHitsLeft, Normal, Material);
FIELDS(CustomEdgeVertex, Position);
FIELDS(CustomEdgeCollider, m_Points, m_Segments, m_Curved, m_EdgeCollider, m_SkipCharacterParenting, m_CharacterParenting,
       m_SlideDirection);

std::string EdgeInformation::GetDebugText() const {
  auto text = [](bool value) { return value ? "True" : "False"; };
  std::string result = "Collision: " + NameOf(Collision) + "\nSlide: " + NameOf(Slide) + "\nMaterial: " +
                       NameOf(Material) + "\nIsBreakable: " + text(IsBreakable) + "\nIsNotGroundable: " +
                       text(IsNotGroundable) + "\n";
  if (IsBreakable) result += "  NumHitsLeeft: " + std::to_string(NumHitsLeft) + "\n";
  return result + "IsFloodable: " + text(IsFloodable) + "\n";
}

// --- the points -------------------------------------------------------------------------------------------------

namespace {

constexpr float SharpTurn = 40 * DegToRad;
constexpr float CurveStep = 0.8f;   // length of a curve's segments

// The way of the line at each point: along the arriving segment and along the leaving one, or one way for both where it
// goes on smoothly.
struct Way {
  Vector2 in, out;
};

std::vector<Way> WaysOf(const std::vector<CustomEdgeVertex>& line) {
  std::vector<Way> ways(line.size());
  for (std::size_t i = 0; i + 1 < line.size(); ++i)
    ways[i].out = ways[i + 1].in = Normalize(line[i + 1].Position - line[i].Position);
  std::vector<Way> smooth = ways;
  for (std::size_t i = 1; i + 1 < line.size(); ++i) {
    // The dot product of unit vectors is the cosine of the turn. At 45 degrees 0.707 is below cos
    // 40 = 0.766 and the corner keeps its two ways; at 30 degrees 0.866 is above it and they are
    // joined.
    if (Dot(ways[i].in, ways[i].out) < std::cos(SharpTurn)) continue;
    float before = Distance(line[i - 1].Position, line[i].Position), after = Distance(line[i].Position, line[i + 1].Position);
    // The weights are crossed: with 1 unit before and 3 after, the arriving way counts three times
    // and the leaving way once.
    smooth[i].in = smooth[i].out = Normalize(ways[i].in * after + ways[i].out * before);   // nearer to the shorter one's
  }
  return smooth;
}

}  // namespace

// Properties are completed before the curve is made, because each extra point copies those of the
// vertex it follows.
void CustomEdgeCollider::CompletePoints() {
  for (CustomEdgeVertex& vertex : m_Points) {
    EdgeInformation& segment = vertex;
    // Comparison and assignment see only the EdgeInformation part, so Position neither counts nor
    // is overwritten.
    if (segment == EdgeInformation()) segment = m_Segments;
    else if (segment.Material == CustomMaterial::Undefined) segment.Material = m_Segments.Material;
  }
  if (!m_Curved) return;
  m_Curved = false;   // done
  const std::vector<Way> ways = WaysOf(m_Points);
  std::vector<CustomEdgeVertex> curve;
  for (std::size_t i = 0; i < m_Points.size(); ++i) {
    curve.push_back(m_Points[i]);
    if (i + 1 == m_Points.size()) break;
    const Vector2 a = m_Points[i].Position, b = m_Points[i + 1].Position;
    const float length = Distance(a, b);
    const Vector2 leave = ways[i].out * length, arrive = ways[i + 1].in * length;
    if (LengthSquared(leave - arrive) < 1e-6f) continue;   // straight
    // A segment 2 units long gives 2 / 0.8 = 2.5, so 3 steps and two new points, at t = 1/3 and
    // 2/3. A single step adds none.
    const int steps = static_cast<int>(std::ceil(length / CurveStep));
    for (int k = 1; k < steps; ++k) {
      float t = static_cast<float>(k) / static_cast<float>(steps), u = 1 - t;
      // Each piece becomes a segment of its own with the same properties, so it also counts its
      // own hits.
      curve.push_back(m_Points[i]);
      // A cubic Hermite curve through a and b. At t = 0.5 both weigh 1/2, leave weighs 1/8 and
      // arrive -1/8.
      curve.back().Position = a * (u * u * (1 + 2 * t)) + b * (t * t * (1 + 2 * u)) + leave * (u * u * t) - arrive * (t * t * u);
    }
  }
  m_Points = std::move(curve);
}

// --- the physics shape ------------------------------------------------------------------------------------------

void CustomEdgeCollider::OnLoad() {
  if (!m_EdgeCollider) m_EdgeCollider = GetComponent<EdgeCollider>();
  if (!m_EdgeCollider) m_EdgeCollider = &Object().AddComponent<EdgeCollider>();
  CompletePoints();
  RebuildEdgeCollider();
}

void CustomEdgeCollider::OnCreate() {
  // A nameless line that nothing can break has nothing to remember.
  bool isBreakable = std::any_of(m_Points.begin(), m_Points.end(), [](const CustomEdgeVertex& v) { return v.IsBreakable; });
  if (isBreakable || ComponentID != InvalidComponentID) PersistentComponent::OnCreate();
}

void CustomEdgeCollider::RebuildEdgeCollider() {
  std::vector<Vector2> points;
  for (const CustomEdgeVertex& vertex : m_Points) points.push_back(vertex.Position);
  // A zero Normal stands for one left out. The last vertex starts no segment and takes the normal
  // before it, which the rising loop has already filled. A single point has no neighbour, and
  // without last > 0 it would read m_Points[-1].
  for (int i = 0, last = GetPointsCount() - 1; i <= last && last > 0; ++i)
    if (m_Points[i].Normal == Vector2())
      m_Points[i].Normal = i < last ? ComputeNormal(points[i], points[i + 1]) : m_Points[i - 1].Normal;
  m_EdgeCollider->SetPoints(std::move(points));
}

void CustomEdgeCollider::Switch(bool enabled) {
  if (m_EdgeCollider) m_EdgeCollider->SetEnabled(enabled);
  SetEnabled(enabled);
}

// --- which segment ----------------------------------------------------------------------------------------------

const CustomEdgeVertex& CustomEdgeCollider::VertexAt(int index) const {
  static const CustomEdgeVertex none;
  return index >= 0 && index < GetPointsCount() ? m_Points[index] : none;
}

// Of the segments whose span in x holds the position, takes the nearest, above or below alike.
// Where two are equally near, the earlier wins: straight over a joint of a flat line both fit, and
// the left one of a line running rightwards is returned.
int CustomEdgeCollider::GetVertexIndexAtLocalPosition(Vector2 local) const {
  int nearest = -1;
  float best = std::numeric_limits<float>::max();
  for (int i = 0; i + 1 < GetPointsCount(); ++i) {
    Vector2 start = m_Points[i].Position, end = m_Points[i + 1].Position;
    if (local.x < Min(start.x, end.x) || local.x > Max(start.x, end.x)) continue;
    float distance = std::abs(Utils::SignedDistanceToFiniteLine(start, end, local));
    if (distance >= best) continue;
    best = distance;
    nearest = i;
  }
  return nearest;
}

int CustomEdgeCollider::GetVertexIndexAtPositionNoClamping(Vector2 position) const {
  return GetVertexIndexAtLocalPosition(Vector2(Object().InverseTransformPoint(position)));
}

int CustomEdgeCollider::GetVertexIndexAtPosition(Vector2 position) const {
  Vector2 local(Object().InverseTransformPoint(position));
  int index = GetVertexIndexAtLocalPosition(local);
  if (index >= 0 || GetPointsCount() < 2) return index;
  return local.x < m_Points.front().Position.x ? 0 : GetPointsCount() - 2;
}

bool CustomEdgeCollider::GetEdgeInformationAtIndex(int index, EdgeInformation& edge) const {
  // Written before the test, so a failed call leaves default properties in edge, not old ones.
  edge = VertexAt(index);
  if (index < 0 || index >= GetPointsCount()) return false;
  edge.Normal = GetNormalAtIndex(index);
  return true;
}

bool CustomEdgeCollider::GetEdgeInformationAtPosition(Vector2 position, EdgeInformation& edge) const {
  return GetEdgeInformationAtIndex(GetVertexIndexAtPosition(position), edge);
}

// --- geometry ---------------------------------------------------------------------------------------------------

Vector2 CustomEdgeCollider::GetWorldPositionAtIndex(int index) const {
  return Vector2(Object().TransformPoint(VertexAt(index).Position));
}

Vector2 CustomEdgeCollider::GetNormalAtIndex(int index) const {
  // Crosswise scaling keeps the normal perpendicular to its segment.
  Vector3 scale = Object().WorldScale();
  Vector2 normal = VertexAt(index).Normal;
  normal = Normalize(Vector2(Object().TransformDirection({scale.y * normal.x, scale.x * normal.y})));
  // Mirroring flips the sign as well: scale (-1, 1) makes (0, 1) into (0, -1), and the minus
  // brings it back up.
  return scale.x * scale.y < 0 ? -normal : normal;
}

bool CustomEdgeCollider::IsInverted() const {
  return VertexAt(0).Position.x > VertexAt(GetPointsCount() - 1).Position.x;
}

bool CustomEdgeCollider::IsPositionWithinRange(Vector2 position) const {
  float first = GetWorldPositionAtIndex(0).x, last = GetWorldPositionAtIndex(GetPointsCount() - 1).x;
  return IsInverted() ? position.x >= last && position.x <= first : position.x >= first && position.x <= last;
}

Vector2 CustomEdgeCollider::GetClosestPointOnEdge(Vector2 position) const {
  int index = GetVertexIndexAtPosition(position);
  return index < GetPointsCount() - 1 ? GetClosestPointOnEdge(position, index) : Vector2();
}

Vector2 CustomEdgeCollider::GetClosestPointOnEdge(Vector2 position, int edgeIdx) const {
  // Zero is also an ordinary place, so the result alone does not tell a wrong index.
  if (edgeIdx < 0 || edgeIdx >= GetPointsCount()) return {};
  Vector2 start = GetWorldPositionAtIndex(edgeIdx);
  if (edgeIdx == GetPointsCount() - 1) return start;
  return Vector2(Utils::NearestPointOnFiniteLine(start, GetWorldPositionAtIndex(edgeIdx + 1), position));
}

Vector2 CustomEdgeCollider::DeepGetClosestPointOnEdge(Vector2 position) const {
  if (GetPointsCount() < 2) return position;
  Vector2 local(Object().InverseTransformPoint(position));
  Vector2 nearest;
  float best = std::numeric_limits<float>::infinity();
  for (int i = 0; i + 1 < GetPointsCount(); ++i) {
    Vector2 point(Utils::NearestPointOnFiniteLine(m_Points[i].Position, m_Points[i + 1].Position, local));
    float distance = LengthSquared(point - local);
    if (distance >= best) continue;
    best = distance;
    nearest = point;
  }
  return Vector2(Object().TransformPoint(nearest));
}

CustomEdgeCollider::PointAndNormal CustomEdgeCollider::GetClosestPointAndNormalAtPosition(Vector2 position) const {
  int index = GetVertexIndexAtPosition(position);
  if (index < 0) return {};
  // The normal comes from the ends as they stand in the world, not from the Normal that the vertex
  // may carry.
  return {GetClosestPointOnEdge(position, index),
          ComputeNormal(GetWorldPositionAtIndex(index), GetWorldPositionAtIndex(index + 1))};
}

float CustomEdgeCollider::GetClosestHorizontalDistanceToExtremes(Vector2 position) const {
  return Min(std::abs(position.x - GetWorldPositionAtIndex(0).x),
             std::abs(position.x - GetWorldPositionAtIndex(GetPointsCount() - 1).x));
}

// Turns the way a quarter to the left: going right, (1, 0), gives (0, 1), which is up; going left
// gives down.
Vector2 CustomEdgeCollider::ComputeNormal(Vector2 src, Vector2 target) {
  Vector2 direction = Normalize(target - src);
  return {-direction.y, direction.x};
}

// --- hits -------------------------------------------------------------------------------------------------------

void CustomEdgeCollider::HitAtIndex(int index) {
  if (index < 0 || index >= GetPointsCount() || m_Points[index].IsBroken()) return;
  // With 2 hits left, the first call reports 1; the second reports 0 and then the break. Later
  // calls stop at the test above, so the break is not told again.
  int left = --m_Points[index].NumHitsLeft;
  m_EdgeHitListener.ForEach([&](Ref<IEdgeHitListener> listener) { if (listener) listener->OnEdgeHit(index, left); });
  if (left > 0) return;
  m_EdgeBrokenListener.ForEach([&](Ref<IEdgeBrokenListener> listener) { if (listener) listener->OnEdgeBroken(index); });
}

// Entries are matched by index in the completed line, so another CurveStep or other points would
// give saved hits to other segments. Entries already there keep their other values, and missing
// ones are added as i reaches the size.
void CustomEdgeCollider::SerializeObject(Json& object) {
  Json* points = object.AsArray("Points");
  if (!points) return;
  for (std::size_t i = 0; i < m_Points.size(); ++i) {
    if (i == points->Size()) points->Add(Json::Object());
    (*points)[i].Set("NumHitsLeft", m_Points[i].NumHitsLeft);
  }
}

void CustomEdgeCollider::DeserializeObject(Json& object) {
  Json* points = object.AsArray("Points");
  if (!points) return;
  // Points beyond the saved ones keep their own count. A saved 0 makes a segment broken at once,
  // without a word to the listeners.
  for (std::size_t i = 0; i < m_Points.size() && i < points->Size(); ++i)
    if ((*points)[i].IsObject()) m_Points[i].NumHitsLeft = (*points)[i].AsInt("NumHitsLeft");
}

}  // namespace Talvo
