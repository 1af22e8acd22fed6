// The making of the meshes and lines that show a WaterSimulation.

#include <limits>
#include <utility>

#include "core/GameLayers.h"
#include "core/lines/CustomEdgeCollider.h"
#include "platform/drawing/Screen.h"
#include "platform/physics/Physics.h"
#include "world/water/WaterSimulation.h"

namespace Talvo {

static constexpr float Gap = 0.01f;   // between a place and the line that it was found by

void WaterSimulation::OnCreate() {
  SpringWaterArea::OnCreate();
  const int count = SpringsFor(m_WaterSize.x, m_unitsPerSpring);
  const Vector3 topLeft{-m_WaterSize.x / 2, Top()}, across{m_WaterSize.x, 0}, down{0, -m_WaterSize.y};
  // The springs come before the depth planes, which take their columns and resting height from
  // them. In closed water the bottom row stays empty, and MakeDepthPlanes then returns no planes
  // for it.
  m_TopWaterSprings.Create(count, Top());
  if (m_twoSides) m_BottomWaterSprings.Create(count, -Top());
  ShowFront(Mesh::Sheet(count, 2, topLeft, across, down));
  m_Roofs.assign(static_cast<std::size_t>(count), std::numeric_limits<float>::max());
  m_Top.planes = MakeDepthPlanes(m_TopWaterSprings);
  m_Bottom.planes = MakeDepthPlanes(m_BottomWaterSprings);
  if (m_hasBackgroundPlane) {
    constexpr float Overhang = 1.3f;   // being farther away, it looks smaller
    auto mesh = std::make_shared<Mesh>(Mesh::Sheet(2, 2, topLeft, across, down));
    PaintSheet(*mesh, m_backgroundMaterial.get());
    SceneObject& sheet =
        AddSheet("Background", mesh, m_backgroundSortingLayer, m_backgroundSortingOrder - 1, m_backgroundMaterial).Object();
    // Scaling works from the middle, so the sheet is lowered to keep its upper edge on the
    // surface: with a top of 2, 2 * 1.3 - 0.6 is 2 again. The excess shows at the sides and below.
    sheet.SetLocalPosition({0, Top() * (1 - Overhang), m_depth});
    sheet.SetLocalScale({Overhang, Overhang, 1});
  }
}

void WaterSimulation::OnStart() {
  // Open water keeps its full rectangle, with one unbroken line on each surface. Closed water is
  // cut to the ground, and its lines are made along the way.
  if (m_twoSides) {
    AddLine(m_Top, 0, m_TopWaterSprings.Count() - 1);
    AddLine(m_Bottom, 0, m_BottomWaterSprings.Count() - 1);
  } else {
    FitToGround();   // that of the scene is there by now
  }
  FindWaterfall();
  // The new lines have their number of points but no places yet; this fills them in.
  ShowSurface();
}

// How far it is to the next line that parts air from rock. What she can pass through, and loose stones, do not count.
static float WayToRock(Vector2 from, Vector2 direction, float longest) {
  // After a line that does not count, the search goes on a Gap behind it, or the next ray would
  // meet the same line again: passing one at 1.0, it continues from 1.01. The result is `longest`
  // if nothing counts, which is why callers compare with >=.
  for (float way = 0; way < longest; way += Gap) {
    RaycastHit hit;
    if (!Physics::Raycast(from + direction * way, direction, longest - way, Layers::MaskOf(GroundLayer), {&hit, 1})) break;
    way += hit.distance;
    const auto* line = hit.object->GetComponent<CustomEdgeCollider>();
    if (line && !line->VertexAtPosition(hit.point).IsOneWay()) return way;
  }
  return longest;
}

static bool IsInRock(Vector2 place) {
  constexpr float Deepest = 100;
  int lines = 0;
  for (float way = 0; way < Deepest; way += Gap, ++lines) {
    way += WayToRock(place - Vector2(0, way), {0, -1}, Deepest - way);
    if (way >= Deepest) break;
  }
  // Looking down from open air onto solid ground crosses one line, but from inside rock above a
  // cave it crosses two, out and in again. So an even number means rock, and none at all means
  // that there is no ground below.
  return lines > 0 && lines % 2 == 0;
}

// From the middle to both sides, each line of the ground that is crossed leads into rock or out of it.
void WaterSimulation::FitToGround() {
  const int count = m_TopWaterSprings.Count(), middle = count / 2;
  auto inWorld = [&](float x, float y) { return Vector2(Object().TransformPoint({x, y})); };
  auto placeOf = [&](int column) -> float& { return m_FrontMesh->vertices[2 * static_cast<std::size_t>(column)].x; };
  std::vector<bool> isOpen(static_cast<std::size_t>(count), true), isBank(isOpen.size(), false);
  // The other columns are worked out from their neighbours, so the whole row depends on this one
  // answer.
  isOpen[static_cast<std::size_t>(middle)] = !IsInRock(inWorld(XOf(m_TopWaterSprings, middle), Top()));
  for (int side : {-1, 1}) {
    for (int i = middle; i + side >= 0 && i + side < count; i += side) {
      const float x = XOf(m_TopWaterSprings, i), step = std::fabs(XOf(m_TopWaterSprings, i + side) - x);
      const auto here = static_cast<std::size_t>(i), next = static_cast<std::size_t>(i + side);
      const float way = WayToRock(inWorld(x, Top()), {static_cast<float>(side), 0}, step);
      // If no line is met within the step, the next column is like this one; if one is met, it is
      // the opposite.
      isOpen[next] = isOpen[here] == (way >= step);
      if (isOpen[next] == isOpen[here]) continue;
      // The first column in the rock comes to its bank. What is beside it keeps clear of the bank, on its own side.
      const int intoRock = isOpen[here] ? side : -side, buried = isOpen[here] ? i + side : i;
      const float bank = x + static_cast<float>(side) * way, behind = static_cast<float>(intoRock) * Gap;
      isBank[static_cast<std::size_t>(buried)] = true;
      // With a bank at 3 and rock to its right, the buried column goes to 2.99 and the one behind
      // it to 3.01. A column on the open side that stood at 2.985 is moved to 2.98, so that the
      // columns keep their order.
      placeOf(buried) = bank - behind;
      if (buried + intoRock >= 0 && buried + intoRock < count) placeOf(buried + intoRock) = bank + behind;
      if (std::fabs(placeOf(buried - intoRock) - bank) < 2 * Gap) placeOf(buried - intoRock) = bank - 2 * behind;
    }
  }

  int first = -1;   // of the line that is being drawn
  // One round more than there are columns, so that a line reaching the last column is closed as
  // well. Bank columns count as air here, which takes the line right up to the rock.
  for (int i = 0; i <= count; ++i) {
    const auto column = static_cast<std::size_t>(i);
    const bool reachesAir = i < count && (isOpen[column] || isBank[column]);
    if (reachesAir && first < 0) first = i;
    if (!reachesAir && first >= 0) AddLine(m_Top, std::exchange(first, -1), i - 1);
    if (i == count) break;
    Vector3 &edge = m_FrontMesh->vertices[2 * column], &foot = m_FrontMesh->vertices[2 * column + 1];
    float top = Top();
    // Under rock the water starts at the ceiling of the cave below, less a Gap so that the search
    // for the floor begins in the open. With a top of 2 and a ceiling 1.5 down, it is 0.49. Move
    // keeps to this height through m_Roofs.
    if (!reachesAir) top = m_Roofs[column] = top - WayToRock(inWorld(edge.x, top), {0, -1}, m_WaterSize.y) - Gap;
    edge.y = top;
    // The foot goes down to the first rock, but not below -Top(). If the top is already lower than
    // that, the length is 0 and the column has no height.
    foot = {edge.x, top - WayToRock(inWorld(edge.x, top), {0, -1}, Max(0.0f, top + Top()))};
    // The texture is cut off at the floor instead of being squeezed into the shorter column.
    m_FrontMesh->uvs[2 * column + 1].y = foot.y / m_WaterSize.y + 0.5f;
  }
  PaintSheet(*m_FrontMesh, m_FrontMaterial.get());
}

void WaterSimulation::AddLine(Surface& surface, int firstSpring, int lastSpring) {
  auto& line = Object().AddComponent<LineRenderer>();
  // Both ends are included: springs 3 to 7 make 5 points.
  line.positions.resize(static_cast<std::size_t>(lastSpring - firstSpring + 1));
  line.useWorldSpace = false;
  // The width grows as the display gets coarser: 0.02 becomes 0.06 at a height of 1080. The Max
  // avoids dividing by a height of 0.
  line.startWidth = line.endWidth = m_lineWidth * 3240 / static_cast<float>(Max(1, Screen::g_DisplayHeight));
  line.startColor = line.endColor = m_lineColor;
  line.materials = {m_lineMaterial};
  line.sortingLayer = m_lineSortingLayer;
  constexpr int OverTheClouds = 210;
  line.sortingOrder = m_lineMaterial && m_lineMaterial->name == "SkyWaterLineMat" ? OverTheClouds : m_lineSortingOrder;
  surface.lines.push_back({&line, firstSpring});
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

std::vector<WaterSimulation::DepthPlane> WaterSimulation::MakeDepthPlanes(const SpringRow& springs) {
  std::vector<DepthPlane> planes;
  const float half = m_depth / 2;
  for (bool isFar : {false, true}) {
    if (!m_hasDepthPlanes || springs.Count() == 0) break;
    // Each plane is half the depth, and the offset shifts the far one: with a depth of 1 and an
    // offset of -0.05, the near plane covers 0 to 0.5 and the far one 0.45 to 0.95, so no gap
    // shows between them.
    const float near = isFar ? half + m_PlanesOverlapOffset : 0;
    DepthPlane plane;
    plane.mesh = std::make_shared<Mesh>(Mesh::Sheet(
        springs.Count(), 2, {-m_WaterSize.x / 2, springs.BasePosition(), near}, {m_WaterSize.x, 0}, {0, 0, half}));
    plane.farMovement = isFar ? m_backVerticesMulitiplier : 1;
    plane.renderer = &AddSheet(isFar ? "Far plane" : "Near plane", plane.mesh,
                               isFar ? m_backgroundSortingLayer : m_sortingLayer,
                               isFar ? m_backgroundSortingOrder : m_sortingOrder, m_topUpMaterial);
    planes.push_back(plane);
  }
  return planes;
}

}  // namespace Talvo
