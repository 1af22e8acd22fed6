#pragma once
// A firefly: it does not glide but hops towards its target, many times a second and never quite straight, and drags a
// trail of light behind it. While it rests the trail folds in.

#include "core/boids/CruisingBoid.h"

namespace Talvo {

class SimpleParticleSystem;
class VisualNoise;

class FireflyBoid : public CruisingBoid {
  COMPONENT(FireflyBoid, CruisingBoid);

 public:
  void Excite();                                 // shows its wave
  void Chill();
  void ResetFirefly(const Vector3& position);
  void Teleport(const Vector3& displacement);    // with its trail and its sparks

  void OnCreate() override;
  void Reset() override;
  void InstantMoveToTarget() override;
  void SetSortingLayerAndOrder(SortingLayer layer, int order) override;

 protected:
  void OnNewTargetPathIdx() override;
  void OnStateChange(State previous, State next) override;
  void UpdateIdle() override { FoldTrail(); }
  void UpdateMovement() override;
  void UpdateWaitting() override { FoldTrail(); }
  void UpdateVisual() override;

 private:
  // From one joint of the trail to the next.
  struct FireflySegment {
    Ref<LineRenderer> m_LineRenderer;
    Ref<SpriteRenderer> m_JointRenderer;         // none near the end
    void SetEnabled(bool enabled);
    void SetOpacity(float alpha);
    void Span(const Vector3& head, const Vector3& tail);
  };

  void MakeSegment(bool hasJoint);
  float Fly(const Vector3& goal, float time);    // the time that is left when it arrives
  Vector3 VelocityTo(const Vector3& goal) const;
  void StartNextHop(float remainingTime);
  void FoldTrail();
  void UpdateTrail();
  void SpanTrail();
  void FollowVisual();

  float m_MinSpeedPercent = 0.9f;                // of its speed near the target; it grows with the distance
  float m_DisalignmentAngle = 30;                // degrees that a hop may be off
  float m_SegmentTime = 0.05f, m_SegmentTimeDeviation = 0.03f;   // of a hop
  int m_InitialSegments = 2, m_InitialSegmentsDeviation = 1;
  float m_MinSpeedForParticle = 0.7f;            // slower ones shed no sparks
  Ref<SceneObject> m_SegmentLinePrefab, m_SegmentJointPrefab;
  Ref<SceneObject> m_ExcitedWaveObject;

  Vector3 m_Velocity;                            // of the next hop
  Timer m_NextMovementTimer;
  std::vector<FireflySegment> m_Segments;        // the first begins at the firefly
  std::vector<Vector3> m_JointsPositions;        // one more
  int m_HiddenSegments = 0;                      // from the end
  Ref<SimpleParticleSystem> m_Particles;
  Ref<VisualNoise> m_VisualNoise;
};

}  // namespace Talvo
