/*
 * Turns the clip of an animator state into the frame count and length that contexts reckon with.
 */
#include "actors/AnimationInfo.h"

namespace Talvo {

AnimationFrames DescribeAnimation(const AnimatorController& controller, const std::string& name) {
  AnimationFrames frames;
  frames.NameHash = NameHash(name);
  const AnimatorState* state = controller.FindState(frames.NameHash);
  if (!state || !state->clip) {
    Log::Error("The animator has no state " + name);
    return frames;
  }
  // At least 1, because GetNormalizedTimeForFrame divides by it.
  frames.TotalFrames = Max(1, state->clip->frames);
  frames.Length = state->clip->length;
  return frames;
}

}  // namespace Talvo
