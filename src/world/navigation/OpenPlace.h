#pragma once

#include "core/Game.h"

namespace Talvo {

class CharacterComponent;

// Who was saved within rock, under a closed lid or outside the world goes on at a save point: the last one that she
// used, or else the nearest. Whoever stands, swims, rides or falls elsewhere stays there.
void LeadToOpenPlace(CharacterComponent& girl);

}  // namespace Talvo
