#pragma once
// Random numbers from one seedable generator, so that the same input gives the same game.

#include <cstdint>

#include "platform/math/Math.h"

namespace platform {

class Random {
 public:
  explicit Random(std::uint64_t seed = 1) { Seed(seed); }
  void Seed(std::uint64_t seed);

  float Value();                         // 0..1, both ends included
  float Range(float a, float b);         // both ends included
  float In(const platform::Range& range) { return Range(range.min, range.max); }
  int Range(int a, int b);               // a <= result < b; a when there is none

  static Random& Shared();               // the game's generator

 private:
  std::uint64_t Next();
  std::uint64_t m_State = 0;
};

}  // namespace platform
