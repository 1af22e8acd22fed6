#pragma once
// Numbers that were tuned by the frame, at 30 frames a second: they give the same movement at any other rate.

#include "core/Utils.h"
#include "platform/math/Random.h"

namespace Talvo::PerFrame {

inline constexpr float FramesPerSecond = 30;

// Per second, of what changes by `change` in each frame.
constexpr float Rate(float change) { return change * FramesPerSecond; }

// How many of those frames this one is worth.
inline float Frames() { return Utils::DeltaTime * FramesPerSecond; }

// For this frame, of what is multiplied by `factor` in each.
inline float Factor(float factor) { return std::pow(Max(factor, 0.0f), Frames()); }

// What this frame leaves of a value that loses `rate` times itself a second.
inline float Drag(float rate) { return Factor(1 - rate / FramesPerSecond); }

// Whether something happens in this frame that has this chance in each.
inline bool Happens(float chance) { return Random::Shared().Value() < 1 - Factor(1 - chance); }

}  // namespace Talvo::PerFrame
