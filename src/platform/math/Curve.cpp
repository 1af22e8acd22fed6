/*
 * Finds the two keys around a time by binary search, which needs the keys sorted by time, and
 * blends their values and tangents.
 */
#include "platform/math/Curve.h"

#include <algorithm>

namespace platform {

FIELDS(CurveKey, time, value, inTangent, outTangent);
FIELDS(Curve, m_Keys);

float Curve::Evaluate(float time) const {
  auto next =
      std::upper_bound(m_Keys.begin(), m_Keys.end(), time, [](float t, const CurveKey& k) { return t < k.time; });
  if (m_Keys.empty()) return 0;
  if (next == m_Keys.begin()) return next->value;
  const CurveKey& a = next[-1];
  if (next == m_Keys.end()) return a.value;
  // Here a.time <= time < b.time, so the length is never 0; of keys with equal times the last one
  // counts, which makes a jump.
  const CurveKey& b = *next;
  // Tangents are slopes per unit of time, hence the factor length. With flat tangents, halfway
  // from 0 to 10 gives 5.
  float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outTangent + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.inTangent;
}

}  // namespace platform
