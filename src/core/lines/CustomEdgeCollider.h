#pragma once
// A ground line: vertices in the space of its object, each with the properties of the segment that starts there. Rays
// and bodies hit the EdgeCollider of the same object, which is made to follow the vertices.
//
// Level data writes a vertex as [x, y] where its segment is like the others:
//   "m_Segments": {"Material": "Sand"}, "m_Points": [[0, 1], [4, 2], {"Position": [9, 2], "Material": "Rock"}, [12, 0]]

#include <vector>

#include "core/lines/EdgeInformation.h"
#include "platform/physics/Collider.h"
#include "platform/scene/LiveList.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

struct CustomEdgeVertex : EdgeInformation {   // Normal in the line's space; left out: the left side of the segment
  Vector2 Position;
  RECORD(CustomEdgeVertex, EdgeInformation);

  CustomEdgeVertex() = default;
  explicit CustomEdgeVertex(Vector2 position) : Position(position) {}
};

class CustomEdgeCollider : public PersistentComponent {   // remembers the hits left
  COMPONENT(CustomEdgeCollider, PersistentComponent);

 public:
  class IEdgeHitListener {
   public:
    virtual ~IEdgeHitListener() = default;
    virtual void OnEdgeHit(int vertexIdx, int numHitsLeft) = 0;
  };
  class IEdgeBrokenListener {
   public:
    virtual ~IEdgeBrokenListener() = default;
    virtual void OnEdgeBroken(int vertexIdx) = 0;
  };

  // --- the segment at an index, or under a world position ---

  int GetPointsCount() const { return static_cast<int>(m_Points.size()); }
  const CustomEdgeVertex& VertexAt(int index) const;               // one with default properties outside the line
  const CustomEdgeVertex& VertexAtPosition(Vector2 position) const { return VertexAt(GetVertexIndexAtPosition(position)); }
  int GetVertexIndexAtPosition(Vector2 position) const;            // beside the line: an end segment
  int GetVertexIndexAtPositionNoClamping(Vector2 position) const;  // beside the line: -1
  int GetVertexIndexAtLocalPosition(Vector2 local) const;          // likewise

  // The properties with the normal in the world. False, and the default properties, outside the line.
  bool GetEdgeInformationAtIndex(int index, EdgeInformation& edge) const;
  bool GetEdgeInformationAtPosition(Vector2 position, EdgeInformation& edge) const;

  // --- geometry, in the world ---

  Vector2 GetWorldPositionAtIndex(int index) const;
  Vector2 GetNormalAtIndex(int index) const;
  bool IsPositionWithinRange(Vector2 position) const;              // between the ends in x
  bool IsInverted() const;                                         // authored right to left
  Vector2 GetClosestPointOnEdge(Vector2 position) const;           // on the segment under the position
  Vector2 GetClosestPointOnEdge(Vector2 position, int edgeIdx) const;
  Vector2 DeepGetClosestPointOnEdge(Vector2 position) const;       // on any segment
  struct PointAndNormal {
    Vector3 point;
    Vector2 normal{0, 1};
  };
  PointAndNormal GetClosestPointAndNormalAtPosition(Vector2 position) const;   // the normal is that of the segment
  float GetClosestHorizontalDistanceToExtremes(Vector2 position) const;
  static Vector2 ComputeNormal(Vector2 src, Vector2 target);       // the left side of the way to the target

  // --- settings and state ---

  SlideDirection SlideDir() const { return m_SlideDirection; }
  bool SkipCharacterParenting() const { return m_SkipCharacterParenting; }   // who stands here is not carried along
  bool CharacterParenting() const { return m_CharacterParenting; }           // who leaves is carried until it lands
  void Enable() { Switch(true); }                                  // with the physics shape
  void Disable() { Switch(false); }

  void HitAtIndex(int index);                                      // nothing happens to a broken segment
  void ListenEdgeHit(IEdgeHitListener& listener) { m_EdgeHitListener.Add(&listener); }
  void ListenEdgeBroken(IEdgeBrokenListener& listener) { m_EdgeBrokenListener.Add(&listener); }
  void ReleaseEdgeHit(IEdgeHitListener& listener) { m_EdgeHitListener.Remove(&listener); }
  void ReleaseEdgeBroken(IEdgeBrokenListener& listener) { m_EdgeBrokenListener.Remove(&listener); }

  void OnLoad() override;
  void OnCreate() override;

 protected:
  void SerializeObject(Json& object) override;
  void DeserializeObject(Json& object) override;

 private:
  void CompletePoints();
  void RebuildEdgeCollider();
  void Switch(bool enabled);

  std::vector<CustomEdgeVertex> m_Points{CustomEdgeVertex({-5, 0}), CustomEdgeVertex({5, 0})};
  // What a point says nothing of; beside other words, only the material. Words that are all defaults say nothing:
  // "Collision": "Full" alone does not overrule this.
  EdgeInformation m_Segments;
  bool m_Curved = false;                    // through its points, save where it turns sharply
  Ref<EdgeCollider> m_EdgeCollider;
  bool m_SkipCharacterParenting = false;
  bool m_CharacterParenting = false;
  SlideDirection m_SlideDirection = SlideDirection::None;
  LiveList<Ref<IEdgeHitListener>> m_EdgeHitListener;
  LiveList<Ref<IEdgeBrokenListener>> m_EdgeBrokenListener;
};

}  // namespace Talvo
