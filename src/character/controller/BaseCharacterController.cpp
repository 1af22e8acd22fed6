/*
 * Switches a movement variant's collider on and off, casts its rays and moves the actor's root.
 * Raycast2D() goes through the hits in order and stops at the first that is solid under the shared
 * state and the filter. It also writes to that state: a ray can carry ignored objects over and use
 * up the frame's one edge hit.
 */
#include "character/controller/BaseCharacterController.h"

namespace Talvo {

void BaseCharacterController::Activate(bool) {
  if (::platform::Collider* shape = Shape()) shape->SetEnabled(true);
}

void BaseCharacterController::Deactivate() {
  if (::platform::Collider* shape = Shape()) shape->SetEnabled(false);
}

std::span<const RaycastHit> BaseCharacterController::CastThroughAll(Vector2 origin, Vector2 direction,
                                                                    float distance) const {
  // One buffer of 16 hits serves all controllers, and the next cast overwrites it.
  static RaycastHit s_Hits[16];
  return {s_Hits, static_cast<std::size_t>(
                      Physics::Raycast(origin, direction, distance, m_CharacterState->PlatformMask, s_Hits))};
}

BaseCharacterController::Surface BaseCharacterController::Raycast2D(Vector2 origin, Vector2 direction,
                                                                    float distance) const {
  return Raycast2D(origin, direction, distance, {});
}

BaseCharacterController::Surface BaseCharacterController::Raycast2D(Vector2 origin, Vector2 direction, float distance,
                                                                    const RayFilter& filter) const {
  CharacterControllerState& state = *m_CharacterState;
  Surface solid;
  CustomEdgeCollider* struck = nullptr;   // told at the end: its listeners may cast rays of their own
  int struckIndex = 0;

  for (const RaycastHit& hit : CastThroughAll(origin, direction, distance)) {
    if (CharacterControllerState::Contains(state.IgnoredObjectsThisFrame, hit.object) ||
        (filter.ignoreParent && state.Parent() == hit.object)) {
      // A parent skipped by the filter is added too, not only what was ignored before.
      if (filter.keepIgnored) CharacterControllerState::Add(state.IgnoredObjects, hit.object);
      continue;
    }
    const CustomEdgeVertex* edge = nullptr;
    if (auto* line = hit.object->GetComponent<CustomEdgeCollider>()) {
      int index = line->GetVertexIndexAtPosition(hit.point);
      edge = &line->VertexAt(index);
      if (edge->IsBreakable) {
        // The ray passes through a broken edge to whatever lies behind it.
        if (edge->IsBroken()) continue;
        if (filter.canBreakEdges && state.Breaking && !state.HitAnEdgeThisFrame) {
          // Set at once, so that later rays in the frame strike no second edge.
          state.HitAnEdgeThisFrame = true;
          struck = line;
          struckIndex = index;
        }
      }
      // With Down (0, -1), an underside with normal (0, -1) gives 1 and is passed; a top (0, 1)
      // gives -1 and stays solid unless ignoreOneWay is set.
      if (edge->IsOneWay() && (filter.ignoreOneWay || Dot(hit.normal, state.Down()) > 0)) continue;
    }
    solid = {hit, edge};
    break;
  }
  if (struck) struck->HitAtIndex(struckIndex);
  return solid;
}

void BaseCharacterController::FilterDeltaMovement(Vector2& displacement) {
  // Each axis is cut on its own: (0.00005, -0.2) becomes (0, -0.2).
  if (std::abs(displacement.x) < ZeroMovementThreshold) displacement.x = 0;
  if (std::abs(displacement.y) < ZeroMovementThreshold) displacement.y = 0;
}

void BaseCharacterController::ApplyMovement(Vector2 displacement) const {
  if (displacement != Vector2()) m_CharacterState->Root->Translate(displacement);
}

}  // namespace Talvo
