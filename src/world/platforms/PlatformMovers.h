#pragma once
// Platforms that turn, tip and rise, led by callbacks of the level. Angles are in degrees, speeds in degrees or units a
// second. All stand still with the game's clock.

#include "core/triggers/ActivableComponent.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Turns without end: a wheel, with its platforms kept level.
class PlatformRotator : public ActivableComponent {
  COMPONENT(PlatformRotator, ActivableComponent);

 public:
  void ToggleRotation();                 // the other way round
  void MillSlowdown(bool slow);          // or back to the speed and direction of the start

  void OnStart() override;
  void OnUpdate() override;

 private:
  float speed = 10;
  float slowdownSpeed = 5;
  float startOffset = 0;
  bool antiClockwise = false;
  bool keepChildrenRotation = true;
  bool dontRotateParent = false;         // its children turn, each about itself
  Ref<SceneObject> rotateAnotherObject;
  float rotateSpeed = 0;                 // signed, in use
};

// A trunk that is tipped to one side or the other.
class PlatformSwinger : public Component {
  COMPONENT(PlatformSwinger, Component);

 public:
  void SwingLeft() { swingingLeft = true; }
  void SwingRight() { swingingRight = true; }
  void StopSwingLeft() { swingingLeft = false; }
  void StopSwingRight() { swingingRight = false; }
  void IncreaseBrokenCount() { ++breakablePiecesCounter; }
  bool IsSwinging() const { return swingingLeft || swingingRight; }
  float Angle() const { return angle; }

  float swingLeftAngle = 0, swingRightAngle = 0;

  void OnUpdate() override;

 private:
  float speed = 20;
  int breakablePieces = 0;               // that hold it until they are broken
  bool swingingLeft = false, swingingRight = false;
  float angle = 0;
  int breakablePiecesCounter = 0;
};

// Tips between two angles and rests at each; solid only while it rests.
class PlatformToggler : public ActivableComponent {
  COMPONENT(PlatformToggler, ActivableComponent);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  float toggleTime = 2;                  // seconds of rest
  float rotationClockwise = 0, rotationAnticlockwise = 0;
  float speed = 200;
  bool movingClockwise = false;
  float lastToggleTime = 0;
  float angle = 0;
  Ref<PolygonCollider> polygonCollider;
};

// Bobs along its own up axis.
class PlatformTranslatorY : public Component {
  COMPONENT(PlatformTranslatorY, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  float speed = 1;
  float moveDistance = 0;
  float initialOffset = 0;
  float initialYpos = 0;
  bool movingUp = true;
};

// Rises and sinks on command.
class PlatformWeight : public Component {
  COMPONENT(PlatformWeight, Component);

 public:
  void MoveUp() { movingUp = true; }
  void MoveDown() { movingDown = true; }
  void StopMoveUp() { movingUp = false; }
  void StopMoveDown() { movingDown = false; }
  void IncreaseBrokenCount() { ++breakablePiecesCounter; }

  void OnStart() override;
  void OnUpdate() override;

 private:
  float upDistance = 0, downDistance = 0;
  float upSpeed = 1, downSpeed = 1;
  int breakablePieces = 0;               // that hold it until they are broken
  bool movingUp = false, movingDown = false;
  int breakablePiecesCounter = 0;
  float startY = 0;
};

}  // namespace Talvo
