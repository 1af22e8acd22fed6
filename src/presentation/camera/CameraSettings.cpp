/*
 * Gives the camera the shape of the view for the present screen and the bounds of a record in
 * world space. The projection is a plain value that has to be made anew when the screen changes,
 * while the bounds are worked out on each call and so follow a collider that moves.
 */
#include "presentation/camera/CameraSettings.h"

#include "core/device/MorvDeviceUtils.h"
#include "platform/drawing/Screen.h"

namespace Talvo {

FIELDS(CameraSettings, Priority, InterpolationTime, SpeedLimit, Speed, CheckPlayerArea, Target, DynamicTarget,
       SmashModeTarget, SmashModeMinZ, ForwardFocus, ForwardFocusSmoothTime, ForwardFocusRestTime, RelativeBoundaries,
       LeftBoundary, RightBoundary, TopBoundary, BottomBoundary, Boundaries, UseScreenOffset, LocalOffset, Collider,
       SpatialOffset, BottomLeftOffset, BottomRightOffset, TopLeftOffset, TopRightOffset, Bezier, BottomLeftBezierValue,
       BottomRightBezierValue, TopLeftBezierValue, TopRightBezierValue, LockVerticalMovement, CameraLockArea,
       VerticalMovementUnlockSpeed, VerticalLockSmoothTime, LeavingLockAreaUpSpeed, LeavingLockAreaDownSpeed,
       SmoothSpatialParameters, SpatialParametersSharpness, MinTargetScreenOffset, kVelToForwardFocus);

CameraProjection CameraProjection::ForScreen() {
  // The tangent is the vertical one times the aspect ratio: 0.57735 * 19.5 / 9 = 1.2509.
  return MorvDeviceUtils::IsWide() ? CameraProjection{19.5f / 9.0f, 1.250926f} : CameraProjection{};
}

float CameraProjection::Bars() const {
  const Vector2 screen = Screen::Size();
  // A 4:3 screen under a 16:9 view gives 1.333 / 1.778 = 0.75, so 0.125 for each bar. Wider
  // screens are cut to 1 and get none.
  return (1 - Min(screen.x / screen.y / AspectRatio, 1.0f)) / 2;
}

Rect CameraSettings::BoundariesInWS() const {
  // Without a collider there is no space to be relative to, and the rectangle is taken as it
  // stands.
  if (!RelativeBoundaries || !Collider) return Boundaries;
  Vector3 corner = Collider->Object().TransformPoint({Boundaries.x, Boundaries.y});
  Vector3 size = Collider->Object().TransformVector({Boundaries.width, Boundaries.height});
  return {corner.x, corner.y, size.x, size.y};
}

}  // namespace Talvo
