#pragma once
// Points of a level joined by links, and the search for a short way between two of them.

#include <array>
#include <limits>

#include "core/Game.h"

namespace Talvo {

// Also keeps what the running search knows of it.
class NavigationPoint : public Component {
  COMPONENT(NavigationPoint, Component);

 public:
  enum class State { Untested = 0, Open = 1, Closed = 2 };

  void Init(const NavigationPoint& endPoint, int arrayId);
  static float GetTraversalCost(const NavigationPoint& from, const NavigationPoint& to);   // squared distance
  NavigationPoint* ParentPoint() const { return parentPoint; }
  void SetParentPoint(NavigationPoint& parent);   // the way comes from there
  float F() const { return G + H; }

  float G = 0;                                    // cost of the way from the start
  float H = 0;                                    // guess of the rest
  State CurrentState = State::Untested;
  int Id = 0;                                     // its index in the zone

 private:
  NavigationPoint* parentPoint = nullptr;         // of this search alone
};

class NavigationZone : public Component {
  COMPONENT(NavigationZone, Component);

 public:
  static constexpr int MAX_PATH_POINTS = 100, MAX_NEIGHBOURS = 100;

  struct NavigationPointNeighbours {              // leads both ways
    Ref<NavigationPoint> A, B;
    RECORD(NavigationPointNeighbours);
    NavigationPoint* GetNeighbour(const NavigationPoint& point) const;
  };

  // Afterwards Path() holds the way from start to end, as indices of Points: empty when there is none, or when it is
  // longer than the zone can hold. Allocates nothing.
  void FindPath(NavigationPoint& startPoint, NavigationPoint& endPoint);
  std::span<const int> Path() const { return {m_Path.data(), static_cast<std::size_t>(m_PathCount)}; }

  std::vector<Ref<NavigationPoint>> Points;

 private:
  bool Contains(const NavigationPoint& point) const;
  bool Search(NavigationPoint& currentPoint, const NavigationPoint& endPoint, int stackPosition);
  int GetPossibleNeighbours(NavigationPoint& point, int stackPosition);
  bool AddNeighbourSorted(const NavigationPoint& point, int stackPosition, int count);
  bool AddToFinalPath(const NavigationPoint& endPoint);

  std::vector<NavigationPointNeighbours> Neighbours;
  std::array<int, MAX_PATH_POINTS> m_Path{};
  int m_PathCount = 0;
  float m_PathTotalCost = std::numeric_limits<float>::max();
  std::array<int, MAX_NEIGHBOURS> m_PossibleNeighbours{};   // a run of candidates for each point on the way

  // Nothing reads these.
  Ref<NavigationPoint> DebugStartPoint, DebugEndPoint;
};

}  // namespace Talvo
