// Feeds damaged answers of the game service to their records. Built by hand:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc fuzz/VerelRecords.cpp src/platform/data/Enum.cpp \
//     -o verel-fuzz
//   ./verel-fuzz -rss_limit_mb=256 -runs=2000000

#include <cstdlib>

#include "publisher/services/TollaRecords.h"

using namespace Talvo;

template <class T>
static void Read(std::span<const std::uint8_t> bytes) {
  T record;
  if (!Decode(record, bytes)) return;
  const auto written = Encode(record);
  T again;
  if (!Decode(again, written) || Encode(again) != written) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  const std::span bytes(data + 1, size - 1);
  switch (data[0] % 6) {
    case 0: Read<KevaResponse>(bytes); break;
    case 1: Read<WakeupRet>(bytes); break;
    case 2: Read<TollaLoginRet>(bytes); break;
    case 3: Read<LoadDataResponseInfo>(bytes); break;
    case 4: Read<GetProfilesResponse>(bytes); break;
    case 5: Read<GetVoteResultResponse>(bytes); break;
  }
  return 0;
}
