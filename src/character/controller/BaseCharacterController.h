#pragma once
// A variant of movement. It clips a displacement at what its rays meet, moves the actor's root, and leaves the flags and
// the velocity in the shared state.

#include "character/controller/CharacterControllerState.h"

namespace Talvo {

class BaseCharacterController {
 public:
  static constexpr float ZeroMovementThreshold = 0.0001f;
  static constexpr float SqrZeroMovementThreshold = 1e-8f;

  virtual ~BaseCharacterController() = default;

  virtual ::platform::Collider* GetCollider() const = 0;   // none for a variant without one
  virtual void Init(CharacterControllerState& state) { m_CharacterState = &state; }
  virtual void Activate(bool checkIntegrity) = 0;
  virtual void Deactivate() = 0;
  virtual void PrepareMoveUpdate() {}
  virtual Vector2 CheckParentMovement(Vector2) { return {}; }   // how far the actor may follow what carries it
  virtual Vector2 Move(Vector2 displacement, bool jumping, float deltaTime) = 0;   // what was applied

 protected:
  // One ray against the solid layers; ground lines let some through. The segment that was hit goes into `edge`.
  struct RayFilter {
    const CharacterControllerState::ObjectSet* ignored = nullptr;   // passed through...
    CharacterControllerState::ObjectSet* collect = nullptr;         // ...and remembered here
    bool ignoreOneWay = false;
    bool ignoreParent = false;
    bool canBreakEdges = false;
  };
  RaycastHit Raycast2D(Vector2 origin, Vector2 direction, float distance, const RayFilter& filter,
                       std::optional<EdgeInformation>* edge = nullptr);
  RaycastHit Raycast2D(Vector2 origin, Vector2 direction, float distance, bool ignoreOneWay, bool canBreakEdges,
                       std::optional<EdgeInformation>* edge = nullptr);

  static void FilterDeltaMovement(Vector2& displacement);   // components too small to matter become 0
  void ApplyMovement(Vector2 displacement);

  CharacterControllerState* m_CharacterState = nullptr;     // that of the component that owns the variant
};

}  // namespace Talvo
