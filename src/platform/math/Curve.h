#pragma once
// A keyframe curve: cubic Hermite between its keys, the end values held outside, 0 without keys.

#include <initializer_list>
#include <vector>

#include "platform/data/Fields.h"

namespace platform {

struct CurveKey {
  float time = 0, value = 0, inTangent = 0, outTangent = 0;
  RECORD(CurveKey);
};

class Curve {
 public:
  Curve() = default;
  Curve(std::initializer_list<CurveKey> keys) : m_Keys(keys) {}

  float Evaluate(float time) const;
  const std::vector<CurveKey>& Keys() const { return m_Keys; }   // by time
  float EndTime() const { return m_Keys.empty() ? 0 : m_Keys.back().time; }

 private:
  std::vector<CurveKey> m_Keys;
  RECORD(Curve);
};

}  // namespace platform
