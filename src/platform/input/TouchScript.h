#pragma once
// Recorded touches, for runs without a player. A line a touch: frame, finger, down|move|up, x, y in pixels from the
// bottom left, in the order of the frames. "#" begins a comment.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/math/Math.h"

namespace platform {

class TouchScript {
 public:
  static TouchScript Load(const std::string& path);                        // throws DataError naming file and line
  static TouchScript Parse(std::string_view text, const std::string& name);

  void Play(std::uint64_t frame);   // hands what is due by this frame to the input

 private:
  enum class Kind { Down, Move, Up };
  struct Step {
    std::uint64_t frame;
    int finger;
    Kind kind;
    Vector2 position;
  };
  std::vector<Step> m_Steps;
  std::size_t m_Next = 0;
};

}  // namespace platform
