/*
 * Advances a 64-bit counter, scrambles it and narrows the result to floats or ints, so each extra
 * draw shifts all later ones.
 */
#include "platform/math/Random.h"

namespace platform {

void Random::Seed(std::uint64_t seed) { m_State = seed; }

std::uint64_t Random::Next() {  // splitmix64
  std::uint64_t z = m_State += 0x9e3779b97f4a7c15u;
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
  z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
  return z ^ (z >> 31);
}

float Random::Value() { return static_cast<float>(Next() >> 40) / 0xffffff; }

float Random::Range(float a, float b) {
  float t = Value();
  return a * (1 - t) + b * t;  // exactly b at 1
}

int Random::Range(int a, int b) {
  if (b <= a) return a;
  std::uint64_t count = static_cast<std::uint64_t>(static_cast<std::int64_t>(b) - a);
  // For -2 to 3, count is 5; a top half of 0x80000000 yields 2, so the result is 0.
  return static_cast<int>(a + static_cast<std::int64_t>((Next() >> 32) * count >> 32));
}

Random& Random::Shared() {
  static Random random;
  return random;
}

}  // namespace platform
