#pragma once
// The game's namespace, with the platform at hand. Every header of the game begins here.

#include "platform/Log.h"
#include "platform/World.h"

namespace Talvo {
using namespace platform;
}
