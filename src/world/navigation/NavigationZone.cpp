/*
 * Finds a way by depth-first search with a bound: once a way is known, branches whose cost plus
 * guess cannot beat it are cut off. FindPath resets the points, Search goes down from the start,
 * and GetPossibleNeighbours gives each candidate its parent. Whenever the end is reached more
 * cheaply, AddToFinalPath copies the chain of parents. The state lives in the points and in fixed
 * arrays of the zone, so one search must finish before another uses them.
 */
#include "world/navigation/NavigationZone.h"

#include <algorithm>

namespace Talvo {

FIELDS(NavigationPoint);
FIELDS(NavigationZone::NavigationPointNeighbours, A, B);
FIELDS(NavigationZone, Neighbours, Points, DebugStartPoint, DebugEndPoint);

// --- a point -----------------------------------------------------------------------------------------------------

void NavigationPoint::Init(const NavigationPoint& endPoint, int arrayId) {
  CurrentState = State::Untested;
  H = GetTraversalCost(*this, endPoint);
  Id = arrayId;
  parentPoint = nullptr;
  G = 0;
}

float NavigationPoint::GetTraversalCost(const NavigationPoint& from, const NavigationPoint& to) {
  // Squares favour many short links over one long: 3 units in one link cost 9, in three links of 1
  // only 3.
  return LengthSquared(to.Position() - from.Position());
}

void NavigationPoint::SetParentPoint(NavigationPoint& parent) {
  parentPoint = &parent;
  G = parent.G + GetTraversalCost(*this, parent);
}

NavigationPoint* NavigationZone::NavigationPointNeighbours::GetNeighbour(const NavigationPoint& point) const {
  return A == &point ? B.Get() : B == &point ? A.Get() : nullptr;
}

// --- the search --------------------------------------------------------------------------------------------------

void NavigationZone::FindPath(NavigationPoint& startPoint, NavigationPoint& endPoint) {
  m_PathCount = 0;
  m_PathTotalCost = std::numeric_limits<float>::max();
  for (std::size_t i = 0; i < Points.size(); ++i)
    if (Points[i]) Points[i]->Init(endPoint, static_cast<int>(i));
  // Contains relies on Id, which Init has just set, so this check has to follow the loop.
  if (!Contains(startPoint) || !Contains(endPoint)) return;

  const bool fits = Search(startPoint, endPoint, 0);
  // A full array has no room left for the start. When start and end are the same point, nothing is
  // added and the path stays empty.
  if (!fits || m_PathCount == 0 || m_PathCount == MAX_PATH_POINTS) {
    m_PathCount = 0;
    return;
  }
  m_Path[m_PathCount++] = startPoint.Id;
  // Stored backwards until here: end 2, then 7, then start 4 becomes 4, 7, 2.
  std::reverse(m_Path.begin(), m_Path.begin() + m_PathCount);
}

bool NavigationZone::Contains(const NavigationPoint& point) const {
  return point.Id < static_cast<int>(Points.size()) && Points[point.Id] == &point;
}

// Depth first, the most promising neighbour before the others. False when the zone is too large for it.
bool NavigationZone::Search(NavigationPoint& currentPoint, const NavigationPoint& endPoint, int stackPosition) {
  currentPoint.CurrentState = NavigationPoint::State::Open;
  const int count = GetPossibleNeighbours(currentPoint, stackPosition);
  if (count < 0) return false;
  for (int i = stackPosition; i < stackPosition + count; ++i) {
    NavigationPoint& next = *Points[m_PossibleNeighbours[i]];
    if (next.Id != endPoint.Id) {
      // Deeper runs begin behind this one in the shared array, so the candidates still to be tried
      // here are not overwritten.
      if (!Search(next, endPoint, stackPosition + count)) return false;
    } else if (m_PathTotalCost > next.F()) {
      m_PathTotalCost = next.F();
      if (!AddToFinalPath(next)) return false;
    }
  }
  return true;
}

// The number of neighbours that may lead to a better way; -1 when they do not fit.
int NavigationZone::GetPossibleNeighbours(NavigationPoint& point, int stackPosition) {
  int count = 0;
  for (const NavigationPointNeighbours& link : Neighbours) {
    NavigationPoint* next = link.GetNeighbour(point);
    if (!next || !Contains(*next) || next->CurrentState == NavigationPoint::State::Closed) continue;
    const bool isOpen = next->CurrentState == NavigationPoint::State::Open;
    // An open point is taken again only by a cheaper way: on a line at 0, 1 and 3, the direct G of
    // 9 yields to 1 + 4 = 5. The start has G 0, so it gets no parent, and that ends the walk in
    // AddToFinalPath.
    if (isOpen ? next->G <= NavigationPoint::GetTraversalCost(*next, point) + point.G : m_PathTotalCost <= next->F())
      continue;
    next->SetParentPoint(point);
    next->CurrentState = NavigationPoint::State::Open;
    if (!AddNeighbourSorted(*next, stackPosition, count++)) return -1;
  }
  return count;
}

bool NavigationZone::AddNeighbourSorted(const NavigationPoint& point, int stackPosition, int count) {
  int i = stackPosition + count;
  if (i >= MAX_NEIGHBOURS) return false;
  std::array<int, MAX_NEIGHBOURS>& ids = m_PossibleNeighbours;
  for (; i > stackPosition && Points[ids[i - 1]]->F() > point.F(); --i) ids[i] = ids[i - 1];
  ids[i] = point.Id;
  return true;
}

// From the end back to the point after the start.
bool NavigationZone::AddToFinalPath(const NavigationPoint& endPoint) {
  m_PathCount = 0;
  for (const NavigationPoint* p = &endPoint; p->ParentPoint(); p = p->ParentPoint()) {
    if (m_PathCount == MAX_PATH_POINTS) return false;
    m_Path[m_PathCount++] = p->Id;
  }
  return true;
}

}  // namespace Talvo
