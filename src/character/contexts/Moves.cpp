/*
 * Turns speeds, gravity and the state of the controller into the steps that the contexts make.
 * MoveThroughAir moves her itself; the others return a part, a speed, a displacement or an answer,
 * and leave the moving to the caller. SurfaceSwim keeps one flag from frame to frame, so Begin has
 * to set it before the first Rise.
 */
#include "character/contexts/Moves.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "platform/drawing/Renderer.h"
#include "world/water/WaterArea.h"

namespace Talvo {

// With part 1.5, a push to the right, Beyond 2 and a frame of 0.1 s the result is 1.3. A part of
// -1.5 under the same push goes by Push, since part * side is negative.
float Steer(float part, float push, const SteeringRates& rates) {
  const float dt = Utils::DeltaTime;
  if (push == 0) return MoveTowards(part, 0, rates.NoPush * dt);
  const float side = Sign(push);
  return MoveTowards(part, side, (part * side > 1 ? rates.Beyond : rates.Push) * dt);
}

bool CanSteer(const MainCharacterContextFSM& girl, float push, float speed) {
  constexpr float Rounding = 0.01f;   // of a speed that was measured
  const float velocity = girl.Controller().Velocity().x;
  return std::fabs(velocity) <= speed + Rounding || Sign(push) != Sign(velocity);
}

float Brake(const MainCharacterContextFSM& girl, float speed, float rate) {
  if (speed < 0 ? girl.HasCollisionOnLeftSide() : girl.HasCollisionOnRightSide()) return 0;
  return MoveTowards(speed, 0, rate * Utils::DeltaTime);
}

void MoveThroughAir(MainCharacterContextFSM& girl, float ownSpeed, float gravity,
                    const ExternalVelocitySettings& settings, float terminalVelocity, bool jumping) {
  Vector2& external = girl.ExternalVelocity;
  girl.UpdateExternalVelocity(external, gravity, settings);
  // Clamped before her own speed is added, so the sum may exceed terminalVelocity. The clamped
  // value stays in ExternalVelocity for the next frame.
  external = ClampLength(external, terminalVelocity);
  girl.Controller().Move(Vector2(ownSpeed + external.x, external.y) * Utils::DeltaTime, jumping);
}

RaycastHit GroundAhead(const MainCharacterContextFSM& girl, float step, float reach) {
  constexpr float Above = 0.1f;
  const CharacterControllerState& state = girl.Controller().State();
  const Vector2 right(girl.Character().Sprite()->Object().Right());
  RaycastHit hit;
  // The ray starts a little over her feet, so that ground level with them lies on its way. When it
  // meets nothing, the hit comes back as constructed.
  Physics::Raycast(Vector2(girl.Position()) + right * step + state.Up() * Above, state.Down(), reach,
                   state.PlatformMask, {&hit, 1});
  return hit;
}

// --- water -------------------------------------------------------------------------------------------------------

bool IsGoingUp(const MainCharacterContextFSM& girl) {
  const CharacterControllerState& state = girl.Controller().State();
  return Sign(state.Velocity.y) == state.Up().y;
}

bool IsInShallowWater(const MainCharacterContextFSM& girl) {
  constexpr float Shallow = 0.7f;   // units over her feet; a steep shore lifts her by 0.6
  const WaterArea* water = girl.Environment().TriggeredWater();
  return water && water->GetDistanceToTopSurface(girl.Position()) < Shallow;
}

namespace {
constexpr float SinkSpeed = 1.5f;   // units per second, where a shore has lifted her
constexpr float LastStep = 0.12f;   // units; so much higher than told she may float

bool FloatsAt(const MainCharacterContextFSM& girl, float floatingDepth) {
  const WaterArea* water = girl.Environment().TriggeredWater();
  return water && IsGoingUp(girl) && water->GetDistanceToTopSurface(girl.Position()) < floatingDepth;
}
}  // namespace

void SurfaceSwim::Begin(const MainCharacterContextFSM& girl, float floatingDepth) {
  IsFloating = girl.CameFromSwimState() && FloatsAt(girl, floatingDepth);
}

float SurfaceSwim::Rise(const MainCharacterContextFSM& girl, float gravity, float terminalUpVelocity,
                        float floatingDepth) {
  const float dt = Utils::DeltaTime, up = girl.Controller().State().Up().y;
  if (IsFloating) {
    const WaterArea* water = girl.Environment().TriggeredWater();
    // With a floatingDepth of 1 and her position 0.6 under the surface, lifted is 0.4. The 0.28
    // beyond LastStep is more than SinkSpeed allows, so in a frame of 0.02 s she sinks by 0.03.
    const float lifted = water ? floatingDepth - water->GetDistanceToTopSurface(girl.Position()) : 0;
    return lifted > LastStep ? -up * Min(lifted - LastStep, SinkSpeed * dt) : 0;
  }
  // Reckoned along her own up, so that the cap holds upside down as well; up then turns the result
  // back into world direction.
  const float speed = Min(up * girl.Controller().Velocity().y - gravity * dt, terminalUpVelocity);
  IsFloating = FloatsAt(girl, floatingDepth);   // still makes this last step
  return up * speed * dt;
}

}  // namespace Talvo
