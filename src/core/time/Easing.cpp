/*
 * Computes the easing curves and lets level data pick one by number. A family supplies its
 * ease-in, and the macro derives the ease-out and in-out from it, so changing an ease-in changes
 * all three. DoEase finds the curve for a Type in a table of function pointers.
 */
#include "core/time/Easing.h"

namespace Talvo {

namespace MorvEasing {

float Linear(float p) { return p; }

// A family is its way in; the way out is the same curve turned round, and in-out is half of each.
#define EASING_FAMILY(Name)                                                  \
  float Name##EaseOut(float p) { return 1 - Name##EaseIn(1 - p); }           \
  float Name##EaseInOut(float p) {                                           \
    return p < 0.5f ? Name##EaseIn(2 * p) / 2 : 1 - Name##EaseIn(2 - 2 * p) / 2; \
  }

float QuadraticEaseIn(float p) { return p * p; }
// At 0.75 the ease-out gives 1 - 0.25 * 0.25 = 0.9375 and the in-out 1 - 0.5 * 0.5 / 2 = 0.875.
EASING_FAMILY(Quadratic)

float CubicEaseIn(float p) { return p * p * p; }
EASING_FAMILY(Cubic)

float QuarticEaseIn(float p) { return p * p * p * p; }
EASING_FAMILY(Quartic)

float QuinticEaseIn(float p) { return p * p * p * p * p; }
EASING_FAMILY(Quintic)

float SineEaseIn(float p) { return std::sin((p - 1) * Pi / 2) + 1; }
EASING_FAMILY(Sine)

float CircularEaseIn(float p) { return 1 - std::sqrt(1 - p * p); }
EASING_FAMILY(Circular)

float ExponentialEaseIn(float p) { return p == 0 ? 0 : std::exp2(10 * (p - 1)); }
// Without the case for 0 the curve would start at 1/1024.
EASING_FAMILY(Exponential)

float ElasticEaseIn(float p) { return std::sin(6.5f * Pi * p) * std::exp2(10 * (p - 1)); }
EASING_FAMILY(Elastic)

float BackEaseIn(float p) { return p * p * p - p * std::sin(p * Pi); }
EASING_FAMILY(Back)

static float Bounce(float p) {
  // The arcs meet at 1: this one ends at 121 * (16 / 121) / 16 = 1 for p = 4/11, and the next dips
  // to 0.7 at 6/11 and is back at 1 at 8/11.
  if (p < 4 / 11.0f) return 121 * p * p / 16;
  if (p < 8 / 11.0f) return 363 / 40.0f * p * p - 99 / 10.0f * p + 17 / 5.0f;
  if (p < 9 / 10.0f) return 4356 / 361.0f * p * p - 35442 / 1805.0f * p + 16061 / 1805.0f;
  return 54 / 5.0f * p * p - 513 / 25.0f * p + 268 / 25.0f;
}
// Bounce is the way out, so it is turned round here and the macro turns it back.
float BounceEaseIn(float p) { return 1 - Bounce(1 - p); }
EASING_FAMILY(Bounce)

#undef EASING_FAMILY

float MoveRamp(float fromMin, float fromMax, float toMin, float toMax, float t) {
  // fromMin and fromMax must differ. A t of 2.5 taken from 0..10 to 100..200 gives 125.
  return (t - fromMin) / (fromMax - fromMin) * (toMax - toMin) + toMin;
}

}  // namespace MorvEasing

float Utils::Easing::DoEase(Type type, float t) {
  // The order must match the values of Type, which serve as the index.
  static constexpr MorvEasing::Ease* Eases[] = {   // by Type
      Linear, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseInCubic, EaseOutCubic, EaseInOutCubic,
      EaseInQuart, EaseOutQuart, EaseInOutQuart, EaseInQuint, EaseOutQuint, EaseInOutQuint,
      EaseInSine, EaseOutSine, EaseInOutSine, ElasticEaseIn, ElasticEaseOut, ElasticEaseInOut};
  // A negative value becomes a huge unsigned one, so a single comparison catches both ends.
  auto index = static_cast<std::uint32_t>(type);
  return index < std::size(Eases) ? Eases[index](t) : t;
}

}  // namespace Talvo
