#pragma once
// How the log tells of exceptions.

#include <exception>
#include <string>
#include <string_view>

namespace platform {

std::string KindOf(const std::exception& e);   // the name of its type

// One that the game did not catch, and what it ended: "Unhandled Exception: kind: text at where". Crash reports read that.
std::string Unhandled(const std::exception& e, std::string_view where);

}  // namespace platform
