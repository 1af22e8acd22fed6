#pragma once
// A variant of movement. It clips a displacement at what its rays meet, moves the actor's root, and leaves the flags
// and the velocity in the shared state.

#include <span>

#include "character/controller/CharacterControllerState.h"

namespace Talvo {

class BaseCharacterController {
 public:
  static constexpr float ZeroMovementThreshold = 0.0001f;
  static constexpr float SqrZeroMovementThreshold = 1e-8f;

  BaseCharacterController() = default;
  BaseCharacterController(const BaseCharacterController&) = delete;
  virtual ~BaseCharacterController() = default;

  virtual ::platform::Collider* GetCollider() const { return Shape(); }   // none for a variant that flies
  void Init(CharacterControllerState& state) { m_CharacterState = &state; }
  virtual void Activate(bool checkIntegrity);              // true: leaves what the new shape overlaps
  void Deactivate();
  virtual void PrepareMoveUpdate() {}
  virtual Vector2 CheckParentMovement(Vector2) { return {}; }   // how far the actor may follow what carries it
  virtual Vector2 Move(Vector2 displacement, bool jumping, float deltaTime) = 0;   // what was applied

 protected:
  virtual ::platform::Collider* Shape() const = 0;         // meets trigger volumes while the variant is active

  // What a ray met. `edge` is the segment of the ground line, none for other colliders.
  struct Surface : RaycastHit {
    const CustomEdgeVertex* edge = nullptr;
    bool IsSlide() const { return edge && edge->IsSlide(); }
    bool IsNotGroundable() const { return edge && edge->IsNotGroundable; }
  };

  // All that the solid layers hold on the way, the nearest first; valid until the next ray.
  std::span<const RaycastHit> CastThroughAll(Vector2 origin, Vector2 direction, float distance) const;

  // The first that is solid to this actor: not ignored, not broken, and not a one-way line from beneath.
  struct RayFilter {
    bool ignoreOneWay = false;
    bool ignoreParent = false;
    bool canBreakEdges = false;
    bool keepIgnored = true;                               // what is met stays ignored in the next step
  };
  Surface Raycast2D(Vector2 origin, Vector2 direction, float distance, const RayFilter& filter) const;
  Surface Raycast2D(Vector2 origin, Vector2 direction, float distance) const;

  // Parallel rays. onHit(surface, row) may shorten the reach of those that follow, or end the row with count 0.
  struct RayRow {
    Vector2 origin, step;
    int count;
    Vector2 direction;
    float reach;
  };
  template <class F>
  void CastRow(RayRow row, const RayFilter& filter, F&& onHit) const {
    for (; row.count > 0; --row.count, row.origin += row.step)
      if (Surface surface = Raycast2D(row.origin, row.direction, row.reach, filter)) onHit(surface, row);
  }

  static void FilterDeltaMovement(Vector2& displacement);  // components too small to matter become 0
  void ApplyMovement(Vector2 displacement) const;

  CharacterControllerState* m_CharacterState = nullptr;    // that of the component that owns the variant
};

}  // namespace Talvo
