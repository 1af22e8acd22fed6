#pragma once
// The lines of everything that talks to the account library. No secret gets into them.

#include "platform/system/Failure.h"

namespace Talvo {

using platform::KindOf;
std::string StackText(const std::exception& e);   // what is known of where a failure came from: its kind and text

namespace VornLog {

enum class Level { None, Log, Warning, Error };
void SetLevel(Level level);   // the least that is written; None writes all

void Log(std::string_view message);
void LogWarning(std::string_view message);
void LogError(std::string_view message);
void FullLog(std::string_view message);   // at every level, in pieces that no log cuts off

// The text without the values of tokens, keys and codes, wherever JSON stands in it, JSON inside JSON and broken JSON too.
std::string WithoutSecrets(std::string_view text);

}  // namespace VornLog
}  // namespace Talvo
