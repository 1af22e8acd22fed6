/*
 * Starts the library for the game, once, in a fixed order of log level, message center and crash
 * reports, and fills values into log lines.
 */
#include "publisher/sdk/Vorn.h"

#include "publisher/sdk/VornCrash.h"
#include "publisher/sdk/VornMessageCenter.h"
#include "publisher/sdk/VornOperation.h"

namespace Talvo {

void Vorn::Init() {
  if (!std::exchange(initialized, true)) Start(VornCrash::InitCrash);
}

void Vorn::Start(void (*initCrash)()) {
  VornLog::SetLevel(isDebug ? VornLog::Level::Log : VornLog::Level::Error);
  VornMessageCenter::Instance().Init();
  initCrash();
  VornLog::Log("Vorn initialed !");
}

std::string VornDetail::FormatLine(std::string_view line, std::span<const std::string> values) {
  std::string out;
  std::size_t next = 0;
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (line[i] != '{') {
      out += line[i];
      continue;
    }
    // A bare {} takes the next value; {2} takes values[2] and leaves next where it was. One digit
    // is read.
    const std::size_t value = line[i + 1] == '}' ? next++ : static_cast<std::size_t>(line[++i] - '0');
    ++i;
    out += values[value];
  }
  return out;
}

}  // namespace Talvo
