/*
 * Takes a boid along the targets of its path: it moves until the target is within reach, waits
 * there if it is a stop, then goes on to the next or finishes the path. UpdateBoid drives this and
 * calls the hooks of the derived kind for movement and looks. The path changes only in
 * SetTargetPath, which frees the old one, takes the new one and sets the index. Listeners are
 * called in the midst of this and may choose another path or target.
 */
#include "core/boids/Boid.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(Boid, InitialPath, InitialPathIdx, m_Visual, m_VisualRender);

void Boid::Init() {
  if (m_Initialized) return;
  m_Initialized = true;
  // Comes before SetTargetPath, whose hook OnNewTargetPathIdx may already read the position.
  UpdateFromTransform();
  if (!m_Visual) m_Visual = GetVisual();
  if (!m_VisualRender && m_Visual) m_VisualRender = m_Visual->GetComponent<Renderer>();
  SetTargetPath(InitialPath);
  // A negative index keeps the start that SetTargetPath chose, the first target or a random one.
  if (InitialPathIdx >= 0) SetTargetPathIdx(InitialPathIdx);
  if (!m_VisualRender) return;
  m_OriginalSortingOrder = m_VisualRender->sortingOrder;
  m_OriginalSortingLayer = m_VisualRender->sortingLayer;
}

SceneObject* Boid::GetVisual() { return Object().Children().empty() ? nullptr : Object().Children().front(); }

// --- the step ----------------------------------------------------------------------------------------------------

void Boid::OnUpdate() {
  // While no time passes, nothing moves and no wait ends. A keeper that calls UpdateBoid itself
  // goes round this check.
  if (Utils::DeltaTime > 0) UpdateBoid();
}

void Boid::UpdateBoid() {
  // Stands before the check for a target, so that a boid without a path can still grow or shrink.
  UpdateScale();
  const IBoidTarget* target = CurrentTarget();
  if (!target) return;
  const Vector3 goal = target->Position();
  // Squared to be compared with a squared length: a reach of 0.5 becomes 0.25.
  const float reach = target->ReachDistance() * target->ReachDistance();
  auto reached = [&](const Vector3& position) { return LengthSquared(goal - position) <= reach; };

  switch (m_State) {
    // A target that moves out of reach breaks the wait off; reaching it again starts the wait time
    // anew.
    case State::Waiting:
      UpdateWaitting();
      if (!reached(Position())) SetCurrentState(State::Moving);   // it has moved away
      else if (!target->WaitForever() && m_WaitTimer.IsElapsed()) SelectNextTarget();
      return UpdateVisual();
    case State::Idle:
      UpdateIdle();
      // Out of reach, an idle boid starts to move in this same step, hence the fall through.
      if (reached(m_Position)) return UpdateVisual();
      SetCurrentState(State::Moving);
      [[fallthrough]];
    case State::Moving:
      UpdateMovement();
      if (reached(m_Position)) ReachTarget();
      else UpdateVisual();
  }
}

void Boid::ReachTarget() {
  // Snaps into place before the listeners are told, so they find the boid exactly on the target.
  if (const IBoidTarget* target = CurrentTarget(); target && target->Accurate()) InstantMoveToTarget();
  m_ReachTargetListeners.ForEach([](IBoidReachTargetListener* l) { if (l) l->OnBoidReachTarget(); });

  const IBoidTarget* target = CurrentTarget();   // a listener may have chosen another one
  if (!target) return;
  // Done before the next target is chosen: if that ends the path, the sorting restored by
  // SetTargetPath has the last word.
  if (target->ChangeRenderSorting()) SetSortingLayerAndOrder(target->SortingLayerId(), target->SortingOrder());
  if (target->IsStop()) {
    if (!target->WaitForever()) m_WaitTimer.Start(target->WaitTime());
    SetCurrentState(State::Waiting);
  } else {
    SelectNextTarget();
  }
  UpdateVisual();
}

// --- the path ----------------------------------------------------------------------------------------------------

void Boid::SetTargetPath(IBoidPath* path) {
  if (m_TargetPath) {
    // Asked while the old path and state still stand. SelectNextTarget goes idle before it
    // finishes a path, so one that ran to its end is not reported as interrupted.
    if (!DidFinishPath() && m_InterruptPathListener) m_InterruptPathListener->OnBoidInterruptPath();
    if (m_TargetPath->RestoreRenderSortingOnFinish())
      SetSortingLayerAndOrder(m_OriginalSortingLayer, m_OriginalSortingOrder);
    m_TargetPath->IsAvailable = true;
  }
  m_TargetPath = path;
  int idx = 0;
  if (path) {
    SetCurrentState(State::Moving);
    // The old path was freed above, so setting the same path again leaves it taken.
    path->IsAvailable = false;
    if (path->StartsOnRandomTarget()) idx = Random::Shared().Range(0, path->NumTargets());
  }
  SetTargetPathIdx(idx);
}

void Boid::SetSpecificTarget(IBoidPath* path, int targetIdx) {
  // Calls OnNewTargetPathIdx once for the path's own start, before the wanted index calls it
  // again.
  SetTargetPath(path);
  SetTargetPathIdx(targetIdx);
}

void Boid::SetTargetPathIdx(int targetIdx) {
  m_TargetPathIdx = targetIdx;
  OnNewTargetPathIdx();
}

IBoidTarget* Boid::CurrentTarget() const { return m_TargetPath ? m_TargetPath->GetTarget(m_TargetPathIdx) : nullptr; }

bool Boid::DidFinishPath() const {
  return m_State == State::Idle && m_TargetPath && m_TargetPath->GetNextTargetIdx(m_TargetPathIdx) == -1;
}

void Boid::SetCurrentState(State state) {
  if (state == m_State) return;
  // Within the hook, CurrentState still gives the previous state.
  OnStateChange(m_State, state);
  m_State = state;
}

void Boid::SelectNextTarget() {
  if (!m_TargetPath) return;
  const int next = m_TargetPath->GetNextTargetIdx(m_TargetPathIdx);
  if (next >= 0) return SetTargetPathIdx(next);
  SetCurrentState(State::Idle);
  FinishPath();
}

void Boid::FinishPath() {
  const Ref<IBoidPath> old = m_TargetPath;
  if (!old) return;
  // Stays null when the boid is destroyed or deactivated, which leaves it without a path.
  IBoidPath* next = nullptr;
  if (old->DestroyBoidOnFinish()) {
    if (m_DestroyBoidListener) m_DestroyBoidListener->OnBoidDestroy(*this);
    World::Destroy(Object());
  } else if (old->DactivateBoidOnFinish()) {
    Reset();
    Object().SetActive(false);
  } else {
    next = old->NextPath();
  }
  // Comes before the listeners, so that a path chosen by one of them is not overwritten.
  SetTargetPath(next);
  m_FinishPathListeners.ForEach([&](IBoidFinishPathListener* l) { if (l) l->OnBoidFinishPath(*this, old); });
}

void Boid::ReleaseInterrupt(IBoidInterruptListener& listener) {
  // A listener that has been replaced meanwhile must not remove its successor.
  if (m_InterruptPathListener == &listener) m_InterruptPathListener = nullptr;
}
void Boid::ReleaseDestroy(IBoidDestroyListener& listener) {
  if (m_DestroyBoidListener == &listener) m_DestroyBoidListener = nullptr;
}

void Boid::RequestOwnership(IBoidOwner* newOwner) {
  // During ReleaseBoid, Owner still gives the old owner; during AcquireBoid, the new one. Null
  // just frees the boid.
  if (m_Owner) m_Owner->ReleaseBoid(*this);
  m_Owner = newOwner;
  if (m_Owner) m_Owner->AcquireBoid(*this);
}

// --- place and looks ---------------------------------------------------------------------------------------------

void Boid::SetPosition(const Vector3& position) {
  m_Position = position;
  Object().SetPosition(position);
}
void Boid::SetRotation(const Quaternion& rotation) {
  m_Rotation = rotation;
  Object().SetRotation(rotation);
}
void Boid::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation) {
  SetPosition(position);
  SetRotation(rotation);
}
void Boid::UpdateFromTransform() {
  m_Position = Position();
  m_Rotation = Object().LocalRotation();
}
void Boid::InstantMoveToTarget() {
  if (const IBoidTarget* target = CurrentTarget()) SetPosition(target->Position());
}

void Boid::SetSortingLayerAndOrder(SortingLayer layer, int order) {
  if (!m_VisualRender) return;
  m_VisualRender->sortingLayer = layer;
  m_VisualRender->sortingOrder = order;
}

void Boid::Show(float time) {
  m_ScaleTimer.Stop();
  if (time > 0) {
    m_FromScale = {};
    m_ToScale = {1, 1, 1};
    m_ScaleTimer.Start(time);
  }
  if (m_VisualRender) {
    // Set to nothing at once, else it would show at its old size until the first UpdateScale.
    m_VisualRender->Object().SetLocalScale(time > 0 ? Vector3() : Vector3(1, 1, 1));
    m_VisualRender->SetEnabled(true);
  }
  if (!Object().ActiveInHierarchy()) Object().SetActive(true);
}

void Boid::Hide(float time) {
  m_ScaleTimer.Stop();
  if (time > 0) {
    // Shrinks from the present size, so hiding a boid that is still growing makes no jump.
    m_FromScale = m_VisualRender ? m_VisualRender->Object().LocalScale() : Vector3(1, 1, 1);
    m_ToScale = {};
    // The object stays active meanwhile, and UpdateScale ends the shrinking with Hide(0).
    return m_ScaleTimer.Start(time);
  }
  if (m_VisualRender) {
    m_VisualRender->Object().SetLocalScale({});
    m_VisualRender->SetEnabled(false);
  }
  Object().SetActive(false);
}

void Boid::UpdateScale() {
  if (!m_ScaleTimer.IsStarted()) return;
  if (m_Visual) m_Visual->SetLocalScale(Utils::SmoothStepVector3(m_FromScale, m_ToScale, m_ScaleTimer.GetProgressRatio()));
  if (!m_ScaleTimer.IsElapsed()) return;
  m_ScaleTimer.Stop();
  // A target scale of zero is what tells hiding from showing.
  if (m_ToScale == Vector3()) Hide(0);
}

bool Boid::IsVisible() const {
  if (m_VisualRender && !m_VisualRender->Enabled()) return false;
  return !m_ScaleTimer.IsStarted() || m_ToScale != Vector3();
}

}  // namespace Talvo
