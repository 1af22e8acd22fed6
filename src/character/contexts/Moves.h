#pragma once
// Moves that several of the girl's contexts share.

#include "character/contexts/CharacterContextRecords.h"
#include "platform/physics/Physics.h"

namespace Talvo {

class MainCharacterContextFSM;

// Speeds that the player steers are kept as a signed part of a full speed. With a push the part goes toward 1 on that
// side, from beyond it at a rate of its own, and without one toward 0. Rates are per second.
struct SteeringRates {
  float Push, Beyond, NoPush;
};
float Steer(float part, float push, const SteeringRates& rates);   // of the push only the sign counts, 0 is none

// Whether a push sideways can do anything: faster than `speed` she only brakes.
bool CanSteer(const MainCharacterContextFSM& girl, float push, float speed);

// A sideways speed that runs out by `rate` a second, at once before a wall. It is kept by who brakes: her velocity already
// holds what the slope makes of it.
float Brake(const MainCharacterContextFSM& girl, float speed, float rate);

// The speed at which a jump of that height begins.
inline float JumpSpeed(float height, float gravity) { return std::sqrt(2 * height * gravity); }

// One step through the air: wind, drag and gravity change her external velocity, her own speed comes on top.
void MoveThroughAir(MainCharacterContextFSM& girl, float ownSpeed, float gravity,
                    const ExternalVelocitySettings& settings, float terminalVelocity, bool jumping = false);

// What lies under the place that she reaches with a step to the side, down to `reach` below 0.1 above her feet.
RaycastHit GroundAhead(const MainCharacterContextFSM& girl, float step, float reach);

// Whether she moves against gravity; standing still counts as up.
bool IsGoingUp(const MainCharacterContextFSM& girl);

// Whether the ground there would lift a swimmer out of the water again.
bool IsInShallowWater(const MainCharacterContextFSM& girl);

// Water that lifts her until she floats shortly below its surface. From then on she keeps that height,
// and comes back to it when a shore has lifted her.
struct SurfaceSwim {
  bool IsFloating = false;

  void Begin(const MainCharacterContextFSM& girl, float floatingDepth);   // who came swimming may float at once
  // The vertical displacement of this frame.
  float Rise(const MainCharacterContextFSM& girl, float gravity, float terminalUpVelocity, float floatingDepth);
};

}  // namespace Talvo
