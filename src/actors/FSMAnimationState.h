#pragma once
// A context that runs through sub-states, each with its animation. It implements the step of the current sub-state
// (UpdateAnimationState) and lists the animations that continue inside one another (Synchs).

#include <limits>
#include <span>

#include "actors/CharacterContextFSM.h"

namespace Talvo {

// `next` starts at frame `start` (from 0) while `current` shows a frame (from 1) between `first` and `last`.
template <class AnimationEnum>
struct AnimationSynch {
  AnimationEnum next, current;
  int start;
  int first = 1, last = std::numeric_limits<int>::max();
};

// `OwnerType` is the actor, `CustomStateEnum` the context's own enum of sub-states, with None = 0.
template <class OwnerType, class OwnerStates, class OwnerAnimEnum, class CustomStateEnum>
class FSMAnimationState : public FSMState<OwnerType, OwnerStates> {
 public:
  using FSMState<OwnerType, OwnerStates>::FSMState;

  void Update() override { UpdateAnimationState(); }
  virtual void UpdateAnimationState() = 0;

  const EnumTable* CustomStates() const override { return &GetEnumTable(CustomStateEnum{}); }
  int GetCurrentCustomState() const override { return static_cast<int>(m_CustomState); }

 protected:
  using SynchTable = std::span<const AnimationSynch<OwnerAnimEnum>>;
  virtual SynchTable Synchs() const { return {}; }          // the first row that fits counts

  // The frame at which `nextAnimation` starts, given the one on the screen; 0 without a row for the pair.
  virtual int TrySynchAnimations(OwnerAnimEnum nextAnimation);

  void PlayAnimation(OwnerAnimEnum animation, float timeScale = 1);   // -1 plays it backwards

  CustomStateEnum m_CustomState{};
  OwnerAnimEnum m_Animation{};                              // that this context asked for last
  int m_StartFrame = 0;                                     // at which it was to begin
};

template <class OwnerType, class OwnerStates, class OwnerAnimEnum, class CustomStateEnum>
int FSMAnimationState<OwnerType, OwnerStates, OwnerAnimEnum, CustomStateEnum>::TrySynchAnimations(OwnerAnimEnum next) {
  SynchTable synchs = Synchs();
  if (synchs.empty()) return 0;
  OwnerAnimEnum current = this->Owner.GetCurrentAnimation();
  int frame = this->Owner.GetCurrentFrameNumber();
  for (const auto& row : synchs)
    if (row.next == next && row.current == current && frame >= row.first && frame <= row.last) return row.start;
  return 0;
}

template <class OwnerType, class OwnerStates, class OwnerAnimEnum, class CustomStateEnum>
void FSMAnimationState<OwnerType, OwnerStates, OwnerAnimEnum, CustomStateEnum>::PlayAnimation(OwnerAnimEnum animation,
                                                                                              float timeScale) {
  m_StartFrame = this->Owner.HasValidAnimationInfo() ? TrySynchAnimations(animation) : 0;
  m_Animation = animation;
  this->Owner.PlayAnimationAtFrame(animation, m_StartFrame, timeScale);
}

}  // namespace Talvo
