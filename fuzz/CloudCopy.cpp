// Feeds damaged cloud copies to their reader, and sections that came through one to the lists that read saved values.
// Built by hand:
//   clang++ -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -Isrc fuzz/CloudCopy.cpp src/save/files/CloudCopy.cpp \
//     src/save/SavedFields.cpp src/platform/data/{Json,JsonValue,Base64,Enum}.cpp src/platform/math/Math.cpp src/platform/system/Log.cpp -o cloud-fuzz
//   ./cloud-fuzz -max_total_time=300

#include "save/files/CloudCopy.h"

#include <cstdlib>

#include "platform/data/Base64.h"
#include "platform/system/Log.h"
#include "save/SavedFields.h"

using namespace Talvo;

static void ReadEverything(Json& object) {
  SavedFields saved(object, SavedFields::Way::Read);
  std::vector<std::string> keys{"a"};
  for (const Json::Pair& pair : object.Pairs()) keys.push_back(pair.first);
  for (const std::string& key : keys) {
    bool flag;
    int number;
    float real;
    std::string text;
    SectionType section;
    saved(key, flag);
    saved(key, number);
    saved(key, real);
    saved(key, text);
    saved(key, section);
    if (Json* inner = object.AsObject(key)) ReadEverything(*inner);
  }
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  Log::SetQuiet(true);
  std::string text(reinterpret_cast<const char*>(data), size);
  // As it comes, and as the body of a copy that is otherwise sound.
  std::string body = Base64::Encode({data, size});
  for (const std::string& copy : {text, "0$" + std::to_string(body.size()) + "$0$" + body}) {
    auto parts = CloudCopy::Split(copy);
    if (!parts) continue;
    for (int length : parts->Lengths) {
      auto section = CloudCopy::Decode(parts->TakeText(length));
      if (!section) continue;
      if (!CloudCopy::Decode(CloudCopy::Encode(*section))) std::abort();
      ReadEverything(*section);
    }
  }
  return 0;
}
