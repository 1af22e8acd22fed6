#pragma once
// A star that hops from point to point and draws a constellation behind itself.
//
// Between two joints only its place is reckoned; head and tail are drawn anew when one is laid.

#include "creatures/constellations/ConstellationBoidSegment.h"
#include "creatures/swarms/BaseBoid.h"

namespace Talvo {

class ConstellationBoid : public BaseBoid {
  COMPONENT(ConstellationBoid, BaseBoid);

 public:
  void Initialize(SwarmPathPoint& startingPoint) override;
  void SetHome(SwarmPathPoint* marker);          // where it goes from the end of its path
  void GoToTarget(SwarmPathPoint& marker);
  void AddSegment();
  int NumSegments() const { return static_cast<int>(m_TailSegments.size()); }

  void OnStart() override;
  void OnEnable() override;
  void OnUpdate() override;

 protected:
  void OnParametersOverrided(const BoidOverridingParameters& op) override;
  float Deviate(float value, float deviation) const override;

  Ref<SceneObject> m_Head;                       // the child of that name
  Vector3 m_InitialScale{1, 1, 1};               // of the head
  std::vector<Vector3> m_TailJoinsPositions;     // one more than segments; the first is at the head
  Ref<SwarmPathPoint> m_HomePoint;

 private:
  void Reset();
  void Begin();
  void FollowPath();
  void SnapToPath(bool newMarker);
  void MoveHead();
  void BlinkHead();
  void MoveSegments();
  void NewVelocity();

  float m_InitialSpeedScale = 1, m_SpeedScalePercentRnd = 0;
  float m_InitialRotation = 0;                   // degrees, of the head's picture
  std::shared_ptr<Material> BoidMaterial;        // of the lines
  Ref<SceneObject> m_SegmentObject;
  float m_SegmentLength = 0.5f, m_SegmentDeviation = 0;
  float m_MinDisalignment = 0.2f, m_MaxDisalignment = 0.5f;   // how far off its way a hop may lead, to each side
  int m_InitialSegments = 1, m_InitialSegmentsDeviation = 1;
  bool m_SmoothFollow = false;                   // the farther the marker, the faster
  bool m_SnapToPath = false;                     // the head stays on the path, with a joint at each marker
  bool m_Debug = false;                          // its child "Debug" shows where its target is

  float m_CurrentSegmentLength = 0.5f;           // until the next joint
  float m_T = 0;                                 // since the last one
  std::vector<ConstellationBoidSegment> m_TailSegments;
  Ref<SceneObject> m_DebugObj;
};

// Has a head and nothing that moves.
class NewConstellationBoid : public Component {
  COMPONENT(NewConstellationBoid, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Ref<SwarmPathPoint> m_StartingPoint;
  float m_SegmentLength = 0.5f;
  Ref<SceneObject> m_Head;
  SwarmPathPointNextTarget m_Target;
  Vector3 m_Pos;

  // Nothing reads these.
  float m_Speed = 0, m_MinSteer = 0, m_MaxSteer = 0;
  Ref<SceneObject> m_SegmentObject;
  int m_InitialSegments = 1;
};

}  // namespace Talvo
