#pragma once
// What the contexts know of an animation: its frames, counted from 0 when one is asked to start there, and from 1 when
// they ask which one is on the screen.

#include <vector>

#include "core/Game.h"
#include "platform/animation/AnimatorController.h"

namespace Talvo {

struct AnimationFrames {
  std::int32_t NameHash = 0;     // of the animator's state, which bears the name of the enum member
  int TotalFrames = 1;
  float Length = 0;              // seconds

  int GetFrameNumber(float normalizedTime) const {
    return Min(static_cast<int>(std::floor(std::fabs(normalizedTime) * static_cast<float>(TotalFrames))) + 1,
               TotalFrames);
  }
  float GetNormalizedTimeForFrame(int frameNumber) const {   // a little past its start, so that it is surely reached
    return static_cast<float>(frameNumber) / static_cast<float>(TotalFrames) + 0.001f;
  }
};

// T is the actor's enum of animations, dense from 0; a table has one entry for each, at its value.
template <class T>
struct AnimationInfo : AnimationFrames {
  T Animation{};
};
template <class T>
using AnimationTable = std::vector<AnimationInfo<T>>;

// From the clip of the controller's state; one that is missing is logged.
AnimationFrames DescribeAnimation(const AnimatorController& controller, const std::string& name);

template <class T>
AnimationTable<T> DescribeAnimations(const AnimatorController& controller) {
  AnimationTable<T> table;
  for (const EnumTable::Row& row : EnumRows<T>())
    table.push_back({DescribeAnimation(controller, row.name), static_cast<T>(row.value)});
  return table;
}

}  // namespace Talvo
