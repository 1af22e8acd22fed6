/*
 * Words an exception for the log, with the readable name of its actual type, even when caught as a
 * base class.
 */
#include "platform/system/Failure.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace platform {

std::string KindOf(const std::exception& e) {
  // The demangled name is a malloc block, hence free; null means that demangling failed.
  const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(typeid(e).name(), nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : "exception";
}

std::string Unhandled(const std::exception& e, std::string_view where) {
  return "Unhandled Exception: " + KindOf(e) + ": " + e.what() + " at " + std::string(where);
}

}  // namespace platform
