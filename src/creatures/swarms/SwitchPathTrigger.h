#pragma once
// Volumes that lead a swarm elsewhere while the girl is inside.

#include "creatures/swarms/SwarmPathPoint.h"

namespace Talvo {

// A marker whose branches are exchanged for a single one, and given back.
class MarkerDetour {
 public:
  void Prepare(SwarmPathPoint& marker, SceneObject& destination);
  void Take();
  void Restore();

 private:
  Ref<SwarmPathPoint> m_Marker;
  std::vector<SwarmPathPointNextTarget> m_BackupTargets, m_OverridingTargets;
  bool m_Taken = false;
};

class SwitchPathTrigger : public Component {
  COMPONENT(SwitchPathTrigger, Component);

 public:
  void OnStart() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  Ref<SwarmPathPoint> m_PathPoint, m_SwtichPoint;
  bool m_RestoreOnExit = false;
  MarkerDetour m_Detour;
};

// Leads the swarm into a loop of markers that travels with the girl.
class SwarmLoopController : public Component {
  COMPONENT(SwarmLoopController, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  Ref<SceneObject> m_LoopPath;
  Ref<SwarmPathPoint> m_ExternalPoint;
  Ref<SceneObject> m_InputPoint;       // where the loop is entered
  bool m_DoTraking = true;
  bool m_Tracking = false;             // she is inside
  Ref<SceneObject> m_Player;
  MarkerDetour m_Detour;
};

}  // namespace Talvo
