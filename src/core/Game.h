#pragma once
// The game's namespace, with the platform at hand. Every header of the game begins here.

#include "platform/World.h"
#include "platform/system/Log.h"

namespace Talvo {
using namespace platform;
}
