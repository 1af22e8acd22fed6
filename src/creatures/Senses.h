#pragma once
// How the small creatures perceive the girl, and what else most of them do alike.

#include "core/Utils.h"
#include "platform/math/Random.h"

namespace Talvo {

inline float SqrDistanceToGirl(const Vector3& from) { return LengthSquared(Utils::MainCharacterPosition - from); }
inline bool IsGirlWithin(float radius, const Vector3& from) { return SqrDistanceToGirl(from) < radius * radius; }
bool IsGirlHeavy();                              // she presses with all her weight
bool IsGirlInDiveBoost(float normalizedTime);    // which has not come that far yet

// A place that a creature walks to.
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
