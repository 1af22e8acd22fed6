#pragma once

#include <string_view>

namespace platform {

class TypeInfo;

// The record or component type that level data calls by this name; none when there is no such type.
const TypeInfo* FindType(std::string_view name);

}  // namespace platform
