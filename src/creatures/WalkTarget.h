#pragma once
// A place that a creature walks to.

#include "core/Game.h"
#include "platform/math/Random.h"

namespace Talvo {

struct WalkTarget {
  Ref<SceneObject> TargetObject;
  float ReachDistance = 1;
  Range WaitTimeRandomRange;                     // seconds that it stays there
  RECORD(WalkTarget);
};

// One of `count` at random, another than the current one if there is one.
inline int AnotherIndex(int current, int count) {
  return count > 0 ? (current + Random::Shared().Range(1, count)) % count : 0;
}

}  // namespace Talvo
