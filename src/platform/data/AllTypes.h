#pragma once
// Every component and record that data may name.

#include <vector>

#include "platform/data/Fields.h"

namespace platform {

std::vector<const TypeInfo*> AllTypes();   // by name

}  // namespace platform
