#pragma once

#include "platform/animation/Animator.h"

namespace Talvo {

// Where an animation that is turned back in its middle goes on in the one that shows the opposite way.
inline float MirroredTime(const platform::Animator& animator) {
  return platform::Clamp01(1 - animator.CurrentState().normalizedTime);
}
inline void PlayMirrored(platform::Animator& animator, platform::NameId opposite) {
  animator.Play(opposite, MirroredTime(animator));
}

}  // namespace Talvo
