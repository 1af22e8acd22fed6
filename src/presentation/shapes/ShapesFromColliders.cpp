/*
 * Turns the shape of a collider into a line or a filled mesh when the component starts. The base
 * classes find the renderer, set the sorting and hand the shape over, while the subclasses supply
 * it through Points or CreateMesh. For meshes, Initialise must have found the filter and the
 * renderer before Show, which uses both unchecked. A collider that changes later isn't followed.
 */
#include "presentation/shapes/ShapesFromColliders.h"

#include "platform/system/Log.h"

namespace Talvo {

FIELDS(LineFromCollider, lineRenderer, SortingLayer, SortingOrder);
FIELDS(LineFromCircleCollider2D, numberOfPoints, circleCollider2D);
FIELDS(LineFromEdgeCollider2D, edgeCollider2D);
FIELDS(LineFromPolygonCollider2D, polygonCollider2D);
FIELDS(MeshFromCollider, interior, meshFilter, meshRenderer, SortingLayer, SortingOrder);
FIELDS(MeshFromBoxCollider2D, isWorldSpaceUV, boxCollider2D);
FIELDS(MeshFromCircleCollider2D, numberOfPoints, circleCollider2D);
FIELDS(MeshFromPolygonCollider2D, isWorldSpaceUV, polygonCollider2D);

namespace {

// A reference that is already set wins; otherwise the component on the same object is looked up
// and kept. When there is neither, the result is null and the next call looks again.
template <class T>
T* FindBeside(const Component& component, Ref<T>& reference) {
  if (!reference) reference = component.GetComponent<T>();
  return reference.Get();
}

// `count` steps once around, back to the first point.
void AddRing(std::vector<Vector2>& points, Vector2 first, int count, Vector2 offset) {
  // Gives count + 1 points: 4 steps turn by 0, 90, 180, 270 and 360 degrees. The angle is divided
  // by count, so it must be above 0; both callers check that.
  for (int i = 0; i <= count; ++i)
    points.push_back(offset + Rotate(first, 360 * static_cast<float>(i) / static_cast<float>(count)));
}

std::vector<Vector2> OutlineOf(const PolygonCollider* polygon) {
  // Only the first path counts; further ones, such as holes, are left out.
  return polygon && !polygon->Paths().empty() ? polygon->Paths().front() : std::vector<Vector2>();
}

}  // namespace

// --- outlines ----------------------------------------------------------------------------------------------------

void LineFromCollider::CreateLine() {
  const std::vector<Vector2> points = Points();
  LineRenderer* line = FindBeside(*this, lineRenderer);
  if (!line || points.empty()) return;
  line->SetEnabled(true);
  // Collider points are in the object's own space, so the line must be too.
  line->useWorldSpace = false;
  // Can only turn the loop on, so one set on the renderer beforehand stays.
  line->loop |= IsLoop();
  line->positions.assign(points.begin(), points.end());
  line->sortingLayer = SortingLayerNamed(SortingLayer);
  line->sortingOrder = SortingOrder;
}

std::vector<Vector2> LineFromCircleCollider2D::Points() {
  std::vector<Vector2> points;
  if (const CircleCollider* circle = FindBeside(*this, circleCollider2D); circle && numberOfPoints > 0)
    AddRing(points, {circle->Radius(), 0}, numberOfPoints, circle->Offset());
  return points;
}

std::vector<Vector2> LineFromEdgeCollider2D::Points() {
  const EdgeCollider* edge = FindBeside(*this, edgeCollider2D);
  return edge ? edge->Points() : std::vector<Vector2>();
}

std::vector<Vector2> LineFromPolygonCollider2D::Points() {
  std::vector<Vector2> points = OutlineOf(FindBeside(*this, polygonCollider2D));
  if (!points.empty()) points.push_back(points.front());
  return points;
}

// --- filled shapes -----------------------------------------------------------------------------------------------

void MeshFromCollider::OnStart() {
  if (Initialise()) CreateMesh();
}

bool MeshFromCollider::Initialise() {
  auto missing = [this](const char* what) {
    // With Interior::None nothing would be seen anyway, so a missing part isn't logged; Initialise
    // still fails.
    if (interior != Interior::None) Log::Error(Object().name + " (" + Type().name + ") has null " + what);
    return false;
  };
  if (!FindBeside(*this, meshFilter)) return missing("meshFilter");
  if (!FindBeside(*this, meshRenderer)) return missing("meshRenderer");
  DisplayMesh(interior == Interior::Filled);
  return true;
}

void MeshFromCollider::DisplayMesh(bool display) {
  if (meshRenderer) meshRenderer->SetEnabled(display);
}

void MeshFromCollider::Show(const std::vector<Vector2>& outline, std::vector<Vector2> uvs) {
  auto mesh = std::make_shared<Mesh>();
  mesh->vertices.assign(outline.begin(), outline.end());
  mesh->uvs = std::move(uvs);
  mesh->triangles = Triangulate(outline);
  meshFilter->mesh = std::move(mesh);
  meshRenderer->sortingLayer = SortingLayerNamed(SortingLayer);
  meshRenderer->sortingOrder = SortingOrder;
}

void MeshFromCollider::Show(const std::vector<Vector2>& outline, const Collider& collider, bool isWorldSpaceUV) {
  std::vector<Vector2> uvs = outline;
  const Vector2 size = collider.WorldBounds().Size();
  // An unscaled, unturned box 2 wide around the origin has x from -1 to 1 and gets -0.5 to 0.5. A
  // collider without width or height keeps the plain points, which avoids a division by zero.
  if (!isWorldSpaceUV && size.x > 0 && size.y > 0)
    for (Vector2& uv : uvs) uv = {uv.x / size.x, uv.y / size.y};
  Show(outline, std::move(uvs));
}

void MeshFromBoxCollider2D::CreateMesh() {
  const BoxCollider* box = FindBeside(*this, boxCollider2D);
  if (!box) return;
  const Vector2 o = box->Offset(), half = box->Size() * 0.5f;
  // Counter-clockwise from the upper right corner.
  Show({o + half, o + Vector2(-half.x, half.y), o - half, o + Vector2(half.x, -half.y)}, *box, isWorldSpaceUV);
}

void MeshFromPolygonCollider2D::CreateMesh() {
  const PolygonCollider* polygon = FindBeside(*this, polygonCollider2D);
  // OutlineOf gives an empty outline for a null polygon, so this one test covers both.
  if (const auto outline = OutlineOf(polygon); !outline.empty()) Show(outline, *polygon, isWorldSpaceUV);
}

void MeshFromCircleCollider2D::DrawCircle(int points) {
  const CircleCollider* circle = FindBeside(*this, circleCollider2D);
  if (!circle || points <= 0) return;
  // The centre comes first, then the ring from the top and back to it, so 16 steps make 18
  // vertices. The outline leaves and rejoins the centre along the same radius and so encloses the
  // whole disc.
  std::vector<Vector2> outline{circle->Offset()};
  AddRing(outline, {0, circle->Radius()}, points, circle->Offset());
  Show(outline);
}

}  // namespace Talvo
