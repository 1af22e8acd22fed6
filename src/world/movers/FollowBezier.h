#pragma once
// Moves its object along a curve, round and round or from end to end. Triggers on the way may change its speed.

#include "core/lines/BezierCurve.h"
#include "core/triggers/ListenableTrigger.h"

namespace Talvo {

class FollowBezier : public Component, public ITriggerListener {
  COMPONENT(FollowBezier, Component);

 public:
  struct ChangeSpeedTrigger {
    Ref<ListenableTrigger> trigger;
    float speed = 0.1f;
    RECORD(ChangeSpeedTrigger);
  };

  // Who adds one while the game runs sets these before its first frame.
  Ref<BezierCurve> m_Bezier;
  bool m_SpeedIsCurveRelative = true;      // parts of the curve a second, or else units
  float m_Speed = 0.1f;
  bool m_Orientate = false;                // it looks along its way
  float m_InitialAngle = 0;                // degrees

  bool IsMasterTrigger(int index) const { return index == MasterTriggerIdx; }
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider* culprit) override;
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider* culprit) override;

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  int IndexOf(const ListenableTrigger& trigger) const;   // -1: none of its own
  void UpdateSpeed();

  float m_InitialProgress = 0;             // 0..1
  float m_RotationSpeed = 180;             // degrees a second
  Vector3 m_Offset;                        // from the curve
  Ref<SceneObject> m_DeactivateObjectWhenFinished;
  std::vector<ChangeSpeedTrigger> ChangeSpeedTriggers;
  int MasterTriggerIdx = -1;               // while somebody is in that one, none changes the speed
  float m_Progress = 0, m_CurrentAngle = 0, m_SpeedOnCurve = 0;
  bool m_IsInMasterTrigger = false;
};

}  // namespace Talvo
