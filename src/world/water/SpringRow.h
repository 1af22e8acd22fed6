#pragma once
// A row of damped springs that stand side by side: one edge of water that moves. A row without springs just rests.

#include <span>
#include <vector>

#include "core/Game.h"

namespace Talvo {

class SpringRow {
 public:
  void Create(int count, float basePosition);

  int Count() const { return static_cast<int>(m_Positions.size()); }
  float BasePosition() const { return m_BasePosition; }
  std::span<const float> Positions() const { return m_Positions; }
  int IndexAt(float ratio) const;               // the nearest spring to a place from 0, the first one, to 1, the last
  float RatioOf(int index) const;

  // Speeds are for each physics step.
  void Push(int index, float speed) { m_Speeds[static_cast<std::size_t>(index)] += speed; }
  void Hold(int index, float speed) { m_Speeds[static_cast<std::size_t>(index)] = speed; }
  void Splash(int index, float speed);          // its neighbours get half of it

  void Step(float springConstant, float damping);
  void Propagate(float spread, int steps);      // hands the motion on to the neighbours; the ends are drawn to rest

 private:
  std::vector<float> m_Positions, m_Speeds;
  std::vector<float> m_Pulls;                   // of the neighbours, while the motion is handed on
  float m_BasePosition = 0;
};

}  // namespace Talvo
