/*
 * Simulates one edge of water as springs that each have a height and a speed. Pushes and holds
 * change only speeds; Step then moves each spring and pulls it back towards the base, and
 * Propagate spreads the differences between neighbours. All three arrays have the same length, set
 * by Create.
 */
#include "world/water/SpringRow.h"

namespace Talvo {

void SpringRow::Create(int count, float basePosition) {
  const auto size = static_cast<std::size_t>(count);
  m_BasePosition = basePosition;
  m_Positions.assign(size, basePosition);
  m_Speeds.assign(size, 0);
  m_Pulls.assign(size, 0);
}

int SpringRow::IndexAt(float ratio) const {
  const int last = Count() - 1;
  // The row needs at least one spring. With five, a ratio of 0.5 gives index 2, and 1.2 is held to
  // 4.
  return Clamp(RoundToInt(ratio * static_cast<float>(last)), 0, last);
}
float SpringRow::RatioOf(int index) const {
  // A lone spring sits at 0, which avoids dividing by zero.
  return Count() > 1 ? static_cast<float>(index) / static_cast<float>(Count() - 1) : 0;
}

void SpringRow::Splash(int index, float speed) {
  Push(index, speed);
  if (index > 0) Push(index - 1, speed / 2);
  if (index + 1 < Count()) Push(index + 1, speed / 2);
}

void SpringRow::Step(float springConstant, float damping) {
  float* position = m_Positions.data();
  float* speed = m_Speeds.data();
  for (int i = 0, n = Count(); i < n; ++i) {
    // The pull is taken from the old speed, before anything moves. At 1 above base and at rest,
    // with constants 0.02 and 0.04, the first step leaves the height at 1 and makes the speed
    // -0.02; the second gives 0.98 and -0.0392.
    const float pull = springConstant * (position[i] - m_BasePosition) + damping * speed[i];
    position[i] += speed[i];
    speed[i] -= pull;
  }
}

void SpringRow::Propagate(float spread, int steps) {
  const int last = Count() - 1;
  if (last < 1) return;
  float* position = m_Positions.data();
  float* speed = m_Speeds.data();
  float* pull = m_Pulls.data();
  for (int step = 0; step < steps; ++step) {
    // All pulls are worked out before any is applied, so the order of the springs doesn't matter.
    // With a spread of 0.05, heights 0, 1, 0 get pulls of 0.05, -0.1, 0.05 and become 0.05, 0.9,
    // 0.05.
    pull[0] = spread * (position[1] - position[0]);
    for (int i = 1; i < last; ++i) pull[i] = spread * (position[i - 1] - 2 * position[i] + position[i + 1]);
    pull[last] = spread * (position[last - 1] - position[last]);
    for (int i = 0; i <= last; ++i) {
      position[i] += pull[i];
      speed[i] += pull[i];
    }
    // The ends are then drawn towards the base: in that example 0.05 becomes 0.0475.
    for (int end : {0, last}) {
      const float rest = spread * (m_BasePosition - position[end]);
      position[end] += rest;
      speed[end] += rest;
    }
  }
}

}  // namespace Talvo
