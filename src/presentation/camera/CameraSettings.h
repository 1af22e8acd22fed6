#pragma once
// What the camera does while a record of this kind is on top of its stack: whom it follows, from where, how fast, and
// within which bounds. Zones, scripted actions and timeline clips share their records with the camera.

#include <memory>

#include "core/lines/BezierCurve.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// The view's shape, which follows the screen's.
struct CameraProjection {
  float AspectRatio = 16.0f / 9.0f;
  float TanHalfHorizontalFOV = 1.0264004f;
  static constexpr float TanHalfVerticalFOV = 0.57735026f;   // of 60 degrees

  static CameraProjection ForScreen();                       // wide screens see more at the sides
  // Where the screen is too high for it: the part of its height that the bar above takes, and the one below.
  float Bars() const;
  Vector2 HalfView(float distance) const { return Vector2(TanHalfHorizontalFOV, TanHalfVerticalFOV) * distance; }
};

class CameraSettings {
 public:
  NESTED_ENUM_TABLE(DynamicTargetType, MainCharacter = 0, Kodama = 1, Bird = 2, Eel = 3);
  NESTED_ENUM_TABLE(SpatialOffsetMode, None = 0, All = 1, TopToBottom = 2, LeftToRight = 3);

  static constexpr int LowestPriority = 100;   // the camera's own record has one more
  int Priority = 50;                           // the lowest wins, the newest among equals
  float InterpolationTime = 2;                 // seconds of the blend to this record
  std::string Name;

  // --- the target
  Ref<SceneObject> Target;                     // before the dynamic one
  DynamicTargetType DynamicTarget = DynamicTargetType::MainCharacter;
  bool SmashModeTarget = false;                // the middle between target and girl, from so far that both are seen
  float SmashModeMinZ = -4.5f;
  bool SpeedLimit = true;
  Vector3 Speed{30, 5, 10};                    // approach per second
  Ref<BezierCurve> Bezier;                     // runs along it, by her place in the collider's bounds
  float BottomLeftBezierValue = 0, BottomRightBezierValue = 1, TopLeftBezierValue = 0, TopRightBezierValue = 1;

  // --- where the camera stands
  Vector3 LocalOffset{0, 0, -4.5f};
  bool UseScreenOffset = true;                 // x and y in percent of the view
  SpatialOffsetMode SpatialOffset = SpatialOffsetMode::None;   // blends the corners' offsets by her place in the bounds
  Ref<::platform::Collider> Collider;
  Vector3 BottomLeftOffset{0, 0, -4.5f}, BottomRightOffset{0, 0, -4.5f}, TopLeftOffset{0, 0, -4.5f},
      TopRightOffset{0, 0, -4.5f};
  bool SmoothSpatialParameters = false;
  float SpatialParametersSharpness = 4;

  // --- limits
  bool CheckPlayerArea = true;                 // she never leaves the middle of the view
  bool LeftBoundary = false, RightBoundary = false, TopBoundary = false, BottomBoundary = false;
  Rect Boundaries{-2.5f, -2.5f, 5, 5};         // the view stays inside, on the sides that are on
  bool RelativeBoundaries = true;              // in the space of the collider's object

  // --- a height that is held while she jumps
  bool LockVerticalMovement = false;
  Rect CameraLockArea{0, 0.25f, 1, 0.5f};      // part of the view in which it is held
  float VerticalMovementUnlockSpeed = 1.5f;
  float VerticalLockSmoothTime = 0.2f;
  float LeavingLockAreaUpSpeed = 10, LeavingLockAreaDownSpeed = 50;

  // Nothing reads these.
  Vector2 ForwardFocus;
  float ForwardFocusSmoothTime = 1.5f, ForwardFocusRestTime = 1;
  float MinTargetScreenOffset = 0.001f, kVelToForwardFocus = 2;

  bool UseSpatialOffset() const { return SpatialOffset != SpatialOffsetMode::None; }
  bool NeedsSpatialWeights() const { return UseSpatialOffset() || Bezier; }
  Rect BoundariesInWS() const;

  RECORD(CameraSettings);
};

using SharedCameraSettings = std::shared_ptr<CameraSettings>;

}  // namespace Talvo
