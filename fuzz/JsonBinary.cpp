// Feeds damaged save files and cloud texts to their readers. Built by hand:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc fuzz/JsonBinary.cpp \
//     src/platform/data/{Json,JsonValue,Base64}.cpp src/platform/math/Math.cpp -o json-fuzz
//   ./json-fuzz -max_total_time=300

#include <cstdlib>

#include "platform/data/Base64.h"
#include "platform/data/Json.h"
#include "platform/system/Log.h"

using platform::Json;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  std::string_view text(reinterpret_cast<const char*>(data), size);
  try {
    // What was read must be written in a form that reads as the same. Compared as bytes, because NaN equals nothing.
    auto written = Json::ReadBinary({data, size}).WriteBinary();
    if (Json::ReadBinary(written).WriteBinary() != written) std::abort();
  } catch (const platform::DataError&) {
  }
  try {
    std::string dumped = Json::Parse(text).Dump();
    if (Json::Parse(dumped).Dump() != dumped) std::abort();
  } catch (const platform::DataError&) {
  }
  if (auto bytes = platform::Base64::Decode(text); bytes && platform::Base64::Encode(*bytes) != text) std::abort();
  return 0;
}
