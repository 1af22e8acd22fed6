#pragma once
// What the rest of the world asks about the girl. All of it answers "no" before she is there.

#include "core/Utils.h"

namespace Talvo {

class MainCharacterContextFSM;

MainCharacterContextFSM* GirlMoves();            // how she moves and what she does; none before she is there

inline float SqrDistanceToGirl(const Vector3& from) { return LengthSquared(Utils::MainCharacterPosition - from); }
inline bool IsGirlWithin(float radius, const Vector3& from) { return SqrDistanceToGirl(from) < radius * radius; }
bool IsGirlHeavy();                              // she presses with all her weight
bool IsGirlGrounded();
bool IsGirlInDiveBoost(float normalizedTime);    // which has not come that far yet

}  // namespace Talvo
