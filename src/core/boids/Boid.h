#pragma once
// A small creature that follows a path of targets: it moves to one, may wait there, and goes on to the next. When it
// does so is decided here; how it moves and looks, by its kind. One that only steers is a BaseBoid.
//
//   class Moth : public Boid {
//     COMPONENT(Moth, Boid);
//     void UpdateMovement() override { SetPosition(MoveTowards(m_Position, CurrentTarget()->Position(), Step())); }
//   };
//
// A boid steps itself while it is enabled; one that its keeper steps with UpdateBoid is disabled in the level data.
// Without a path it does nothing.

#include "core/boids/BoidPath.h"
#include "core/time/Timer.h"
#include "platform/scene/LiveList.h"

namespace Talvo {

class Boid;

// Whoever holds a boid; it has one holder at most.
class IBoidOwner {
 public:
  virtual ~IBoidOwner() = default;
  virtual void AcquireBoid(Boid& boid) = 0;
  virtual void ReleaseBoid(Boid& boid) = 0;
};

class Boid : public Component {
  COMPONENT(Boid, Component);

 public:
  NESTED_ENUM_TABLE(State, Idle = 0, Moving = 1, Waiting = 2);

  // Listeners are components, or other entities.
  struct IBoidFinishPathListener {
    virtual ~IBoidFinishPathListener() = default;
    virtual void OnBoidFinishPath(Boid& boid, IBoidPath* path) = 0;   // it is on its next path already
  };
  struct IBoidReachTargetListener {
    virtual ~IBoidReachTargetListener() = default;
    virtual void OnBoidReachTarget() = 0;
  };
  struct IBoidInterruptListener {
    virtual ~IBoidInterruptListener() = default;
    virtual void OnBoidInterruptPath() = 0;                           // it was called away from an unfinished path
  };
  struct IBoidDestroyListener {
    virtual ~IBoidDestroyListener() = default;
    virtual void OnBoidDestroy(Boid& boid) = 0;
  };

  // --- the path
  IBoidPath* TargetPath() const { return m_TargetPath; }
  void SetTargetPath(IBoidPath* path);
  void SetSpecificTarget(IBoidPath* path, int targetIdx);
  int TargetPathIdx() const { return m_TargetPathIdx; }   // goes on past the number of targets, round after round
  void SetTargetPathIdx(int targetIdx);
  IBoidTarget* CurrentTarget() const;                     // none without a path
  void SelectNextTarget();
  void FinishPath();                                      // as if it had come to the end
  bool DidFinishPath() const;
  State CurrentState() const { return m_State; }
  void SetCurrentState(State state);

  void ListenFinishPath(IBoidFinishPathListener& listener) { m_FinishPathListeners.Add(&listener); }
  void ReleaseFinishPath(IBoidFinishPathListener& listener) { m_FinishPathListeners.Remove(&listener); }
  void ListenReachTarget(IBoidReachTargetListener& listener) { m_ReachTargetListeners.Add(&listener); }
  void ReleaseReachTarget(IBoidReachTargetListener& listener) { m_ReachTargetListeners.Remove(&listener); }
  void ListenInterrupt(IBoidInterruptListener& listener) { m_InterruptPathListener = &listener; }   // one at a time
  void ReleaseInterrupt(IBoidInterruptListener& listener);
  void ListenDestroy(IBoidDestroyListener& listener) { m_DestroyBoidListener = &listener; }         // one at a time
  void ReleaseDestroy(IBoidDestroyListener& listener);

  // --- the holder
  IBoidOwner* Owner() const { return m_Owner; }           // none: free
  void RequestOwnership(IBoidOwner* newOwner);            // the old owner lets it go first

  // --- place and looks
  void SetPosition(const Vector3& position);
  void SetRotation(const Quaternion& rotation);
  void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);
  void UpdateFromTransform();                             // after something else has moved it
  Renderer* VisualRender() const { return m_VisualRender; }
  void Show(float time);                                  // grows to full size; 0: at once
  void Hide(float time);                                  // shrinks, then its object is inactive
  bool IsVisible() const;                                 // not while it shrinks

  // --- steps
  void UpdateBoid();
  void OnCreate() override { ExternalAwake(); }
  void OnUpdate() override;

  // --- what a kind may change
  virtual void ExternalAwake() { Init(); }                // its creation; keepers may call it before
  virtual void Reset() {}                                 // before it is used again
  virtual void InstantMoveToTarget();
  virtual void SetSortingLayerAndOrder(SortingLayer layer, int order);

 protected:
  void Init();                                            // once, however often it is called
  virtual SceneObject* GetVisual();                       // the first child
  virtual void OnNewTargetPathIdx() {}                    // also after each change of the path
  virtual void OnStateChange(State previous, State next) { (void)previous, (void)next; }
  virtual void UpdateIdle() {}
  virtual void UpdateMovement() = 0;                      // a frame of the way to the current target
  virtual void UpdateWaitting() {}
  virtual void UpdateVisual() {}                          // there may be no path any more

  Ref<SceneObject> m_Visual;                              // the drawn part
  Vector3 m_Position;
  Quaternion m_Rotation;
  bool m_Initialized = false;

 private:
  void UpdateScale();
  void ReachTarget();

  Ref<BoidPath> InitialPath;
  int InitialPathIdx = -1;                                // the target to begin with
  Ref<Renderer> m_VisualRender;
  LiveList<Ref<IBoidReachTargetListener>> m_ReachTargetListeners;
  LiveList<Ref<IBoidFinishPathListener>> m_FinishPathListeners;
  Ref<IBoidInterruptListener> m_InterruptPathListener;
  Ref<IBoidDestroyListener> m_DestroyBoidListener;
  State m_State = State::Moving;
  Ref<IBoidOwner> m_Owner;
  int m_OriginalSortingOrder = 0;
  SortingLayer m_OriginalSortingLayer = SortingLayer::Default;
  Ref<IBoidPath> m_TargetPath;
  int m_TargetPathIdx = 0;
  Timer m_WaitTimer;
  Timer m_ScaleTimer;                                     // while it grows or shrinks
  Vector3 m_FromScale, m_ToScale{1, 1, 1};
};

}  // namespace Talvo
