// Feeds damaged answers of the account library to their records, and to the log that keeps secrets out. Built by hand:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc fuzz/VornRecords.cpp src/platform/data/JsonValue.cpp \
//     src/publisher/sdk/{JsonSerializable,VornLog}.cpp src/platform/system/{Failure,Log}.cpp -o vorn-fuzz
//   ./vorn-fuzz -max_total_time=300

#include <cstdlib>

#include "publisher/sdk/VornLog.h"
#include "publisher/sdk/VornRecords.h"

using namespace Talvo;

template <class T>
static void Read(const JsonValue& value) {
  T record;
  try {
    Fill(record, value);
  } catch (const std::logic_error&) {
    return;
  }
  const std::string text = ToString(record);
  if (!JsonValue::Parse(text).As<JsonObject>()) std::abort();
  ToJsonString(record);
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const std::string text(reinterpret_cast<const char*>(data), size);
  const JsonValue value = JsonValue::Parse(text);
  const std::string dumped = value.Dump();
  if (JsonValue::Parse(dumped).Dump() != dumped) std::abort();
  Read<VornLoginRet>(value);
  Read<VornNoticeRet>(value);
  Read<VornLBSRelationRet>(value);
  Read<VornToolsFreeFlowRet>(value);

  // A secret in sound JSON is found however deep it stands, whatever the text beside it is.
  std::string inner = JsonValue(JsonObject{{"a", text}, {"token", "SECRET"}}).Dump();
  for (std::size_t depth = size % 3; depth > 0; --depth) inner = JsonValue(JsonObject{{"extra", inner}}).Dump();
  if (VornLog::WithoutSecrets(inner).find("SECRET") != std::string::npos && text.find("SECRET") == std::string::npos) std::abort();
  VornLog::WithoutSecrets(text);
  return 0;
}
