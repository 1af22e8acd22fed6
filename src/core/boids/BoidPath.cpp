/*
 * Decides which target of a path comes next. On a path with a fixed number of rounds the index
 * simply keeps counting up, and GetTarget wraps it onto the list, so the index alone tells how
 * many rounds are done.
 */
#include "core/boids/BoidPath.h"

#include "platform/math/Random.h"

namespace Talvo {

FIELDS(BoidTarget, m_ChangeRenderSorting, m_SortingLayerId, m_SortingOrder, m_WaitTime, m_WaitForever,
       m_DisableVisualNoise, m_Accurate, m_ReachDistance, m_ChangeSpeed, m_Speed, m_DisableRandomness, m_Transform);
FIELDS(BoidPath, m_LoopCount, m_LoopForever, m_StartsOnRandomTarget, m_RandomNextTarget, m_RestoreRenderSortingOnFinish,
       m_DestroyBoidOnFinish, m_DeactivateBoidOnFinish, m_AddTargetMovement, m_Priority, m_Targets, m_NextPath,
       m_PlaySoundOnChangingTarget);
FIELDS(BoidPathCollection, Paths);

int IBoidPath::GetNextTargetIdx(int currentTargetIdx) const {
  const int next = currentTargetIdx + 1;
  if (m_LoopForever) return next < NumTargets() ? next : 0;
  // With 3 targets and a LoopCount of 1, the indices 0 to 5 are valid and 5 leads to -1.
  return next < NumTargets() * (m_LoopCount + 1) ? next : -1;
}

void BoidPath::OnLoad() {
  if (!m_Targets.empty()) return;
  for (SceneObject* child : Object().Children())
    if (BoidTarget* target = child->GetComponent<BoidTarget>()) m_Targets.push_back(target);
}

IBoidTarget* BoidPath::GetTarget(int targetIdx) const {
  // Callers must catch -1 first: cast to unsigned it becomes a huge number and would still pick a
  // target.
  return m_Targets.empty() ? nullptr : m_Targets[static_cast<std::size_t>(targetIdx) % m_Targets.size()].Get();
}

int BoidPath::GetNextTargetIdx(int currentTargetIdx) const {
  if (!m_RandomNextTarget || m_Targets.empty()) return IBoidPath::GetNextTargetIdx(currentTargetIdx);
  const int next = Random::Shared().Range(0, NumTargets());
  // Drawing the current index again moves on by one instead, so a lone target follows itself.
  return next != currentTargetIdx ? next : (currentTargetIdx + 1) % NumTargets();
}

IBoidTarget* DynamicBoidPath::GetTarget(int targetIdx) const {
  if (Targets.empty()) return nullptr;
  return const_cast<DynamicBoidTarget*>(&Targets[static_cast<std::size_t>(targetIdx) % Targets.size()]);
}

}  // namespace Talvo
