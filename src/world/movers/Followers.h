#pragma once
// Objects that go where the girl goes, or away from her.

#include "core/Game.h"

namespace Talvo {

// Stays with her, or lags behind.
class FollowCharacter : public Component {
  COMPONENT(FollowCharacter, Component);

 public:
  NESTED_ENUM_TABLE(FollowMode, Smooth = 0, Instant = 1);
  NESTED_ENUM_TABLE(LockAxis, None = 0, LockX = 1, LockY = 2);

  void OnUpdate() override;

 private:
  Ref<SceneObject> objectToMove;         // none: its own
  FollowMode followMode = FollowMode::Smooth;
  LockAxis lockAxis = LockAxis::None;
  float speed = 0.5f;                    // part of the gap that closes in a second
  Vector3 offset;                        // from her; these three count for the smooth mode alone
};

// Turns the way she moves.
class FollowCharacterRotation : public Component {
  COMPONENT(FollowCharacterRotation, Component);

 public:
  void ResetRotations();                 // it and all below it

  void OnStart() override;
  void OnUpdate() override;

 private:
  bool rotateChildren = false;           // the objects at the ends of its hierarchy, not itself
  Ref<SceneObject> playerSprite;
  Vector3 previousPosition;
};

}  // namespace Talvo
