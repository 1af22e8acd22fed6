/*
 * Declares the curves in two layers. MorvEasing holds the whole set as plain functions, and
 * Utils::Easing gives a Type and a short name to those that level data can choose. Callers use a
 * curve directly or pass a Type to DoEase. The circular, exponential, back and bounce families
 * have no Type.
 */
#pragma once
// Curves that turn a progress of 0..1 into an eased one. Nothing is clamped.

#include "core/Game.h"

namespace Talvo {

namespace MorvEasing {

using Ease = float(float);

// Ease is a function type, so each name in these lines declares a function that takes and returns
// a float.
Ease Linear;
Ease QuadraticEaseIn, QuadraticEaseOut, QuadraticEaseInOut;
Ease CubicEaseIn, CubicEaseOut, CubicEaseInOut;
Ease QuarticEaseIn, QuarticEaseOut, QuarticEaseInOut;
Ease QuinticEaseIn, QuinticEaseOut, QuinticEaseInOut;
Ease SineEaseIn, SineEaseOut, SineEaseInOut;
Ease CircularEaseIn, CircularEaseOut, CircularEaseInOut;
Ease ExponentialEaseIn, ExponentialEaseOut, ExponentialEaseInOut;
Ease ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut;
// Leaves 0..1 on the way: the ease-in at 0.5 is 0.125 - 0.5 = -0.375, and the ease-out there is
// 1.375.
Ease BackEaseIn, BackEaseOut, BackEaseInOut;
Ease BounceEaseIn, BounceEaseOut, BounceEaseInOut;

// `t` carried from one range to another.
float MoveRamp(float fromMin, float fromMax, float toMin, float toMax, float t);

}  // namespace MorvEasing

// The curves that level data chooses from.
namespace Utils::Easing {

// The numbers are positions in the table of DoEase, so a new curve needs the same place in both.
ENUM_TABLE(Type, Linear = 0, EaseInQuad = 1, EaseOutQuad = 2, EaseInOutQuad = 3, EaseInCubic = 4, EaseOutCubic = 5,
           EaseInOutCubic = 6, EaseInQuart = 7, EaseOutQuart = 8, EaseInOutQuart = 9, EaseInQuint = 10,
           EaseOutQuint = 11, EaseInOutQuint = 12, EaseInSine = 13, EaseOutSine = 14, EaseInOutSine = 15,
           ElasticEaseIn = 16, ElasticEaseOut = 17, ElasticEaseInOut = 18);

float DoEase(Type type, float t);   // t itself for an unknown type

using MorvEasing::Linear, MorvEasing::ElasticEaseIn, MorvEasing::ElasticEaseOut, MorvEasing::ElasticEaseInOut;
// References to the functions themselves, so they can be called or stored as function pointers.
inline constexpr MorvEasing::Ease
    &EaseInQuad = MorvEasing::QuadraticEaseIn, &EaseOutQuad = MorvEasing::QuadraticEaseOut,
    &EaseInOutQuad = MorvEasing::QuadraticEaseInOut, &EaseInCubic = MorvEasing::CubicEaseIn,
    &EaseOutCubic = MorvEasing::CubicEaseOut, &EaseInOutCubic = MorvEasing::CubicEaseInOut,
    &EaseInQuart = MorvEasing::QuarticEaseIn, &EaseOutQuart = MorvEasing::QuarticEaseOut,
    &EaseInOutQuart = MorvEasing::QuarticEaseInOut, &EaseInQuint = MorvEasing::QuinticEaseIn,
    &EaseOutQuint = MorvEasing::QuinticEaseOut, &EaseInOutQuint = MorvEasing::QuinticEaseInOut,
    &EaseInSine = MorvEasing::SineEaseIn, &EaseOutSine = MorvEasing::SineEaseOut,
    &EaseInOutSine = MorvEasing::SineEaseInOut;

}  // namespace Utils::Easing
}  // namespace Talvo
