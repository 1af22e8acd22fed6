#pragma once
// Questions about the colliders of the world, answered from transforms and enabled flags as they are at this moment.
// Answers go into the caller's buffer; what does not fit is left out. Each collider appears once.

#include <cstdint>
#include <span>

#include "platform/math/Math.h"
#include "platform/physics/Layers.h"

namespace platform {

class Collider;
class SceneObject;

struct RaycastHit {
  Vector2 point, normal;
  float distance = 0;
  Collider* collider = nullptr;
  SceneObject* object = nullptr;

  explicit operator bool() const { return collider != nullptr; }
};

struct ColliderDistance {
  bool valid = false;        // both colliders can touch things
  bool overlapped = false;
  float separation = 0;      // negative when overlapped: how deep
  Vector2 normal;            // unit, from the second toward the first
  Vector2 pointOnFirst, pointOnSecond;
};

namespace Physics {

inline constexpr Vector2 Gravity{0, -9.81f};

// Solid colliders on the masked layers, the nearest first; the number found. Edges are hit from either side and their
// normals face the ray. A start inside a solid is a hit at distance 0 with the normal against the ray.
int Raycast(Vector2 origin, Vector2 direction, float distance, std::uint32_t layerMask, std::span<RaycastHit> hits);

// Trigger volumes included.
int OverlapPoint(Vector2 point, std::uint32_t layerMask, std::span<Collider*> found);
int OverlapCircle(Vector2 center, float radius, std::uint32_t layerMask, std::span<Collider*> found);

ColliderDistance Distance(const Collider& first, const Collider& second);

// --- the runtime's side -----------------------------------------------------------------------------------------

// One fixed step, after every OnPhysics: moves the dynamic bodies, then compares the contacts and reports them, all
// exits before all enters before all stays. A collider destroyed since the last step must still be readable here.
void Step();
void OnMoved(SceneObject& object);   // its pose, parent or layer changed; only for objects that have colliders
void Reset();                        // forgets everything; before the objects themselves go

}  // namespace Physics
}  // namespace platform
