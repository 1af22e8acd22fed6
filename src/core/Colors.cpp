/*
 * Reads hexadecimal digits and turns numbers into debug colours.
 */
#include "core/Colors.h"

namespace Talvo::Colors {

int HexToInt(char c) { return c >= '0' && c <= '9' ? c - '0' : c >= 'A' && c <= 'F' ? c - 'A' + 10 : 0; }

Color ColorMap(float value) {
  // 0.5 gives n = 0x800000: blue 128 / 255, no red or green.
  int n = ToIntSaturated(std::fmod(value, 1.0f) * 0x1000000);
  if (n < 0) n = 0;
  return {(n & 255) / 255.0f, (n >> 8 & 255) / 255.0f, (n >> 16 & 255) / 255.0f};
}

}  // namespace Talvo::Colors
