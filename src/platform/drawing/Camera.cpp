/*
 * Keeps the list of enabled cameras and converts between world, viewport and pixel positions. The
 * conversions rest on HalfView, which gives the extent of the view at a distance, and on
 * PictureSize, which is the target's size or the screen's.
 */
#include "platform/drawing/Camera.h"

#include <algorithm>

#include "platform/drawing/Screen.h"

namespace platform {

FIELDS(Camera, orthographic, orthographicSize, fieldOfView, nearPlane, viewport, backgroundColor, clears, depth,
       cullingMask, eventMask);

namespace {
std::vector<Camera*>& Registered() {
  // Never destroyed, so a camera that dies during program exit can still take itself off the list.
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}
}  // namespace

Camera::~Camera() { std::erase(Registered(), this); }
void Camera::OnEnable() { Registered().push_back(this); }
void Camera::OnDisable() { std::erase(Registered(), this); }

const std::vector<Camera*>& Camera::All() {
  auto& cameras = Registered();
  auto before = [](const Camera* a, const Camera* b) { return a->depth < b->depth; };
  // Depth can change at any time, so the order is checked on each call. The stable sort leaves
  // cameras of equal depth in the order they had. The caller gets the live list, which changes
  // when a camera is enabled or disabled.
  if (!std::is_sorted(cameras.begin(), cameras.end(), before)) std::stable_sort(cameras.begin(), cameras.end(), before);
  return cameras;
}

Camera* Camera::Main() {
  for (Camera* camera : Registered())
    if (camera->Object().tag == "MainCamera" && !camera->Object().IsDoomed()) return camera;
  return nullptr;
}

Vector2 Camera::PictureSize() const {
  if (target) return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
  return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

float Camera::Aspect() const {
  const Vector2 picture = PictureSize();
  const float height = picture.y * viewport.height;
  // A picture without height counts as square, which avoids dividing by zero.
  return height > 0 ? picture.x * viewport.width / height : 1;
}

Vector2 Camera::HalfView(float distance) const {
  // An orthographic view is the same at every distance. With 60 degrees at distance 10 the half
  // height is tan(30°) * 10, about 5.77.
  float height = orthographic ? orthographicSize : std::tan(fieldOfView * 0.5f * DegToRad) * distance;
  return {height * Aspect(), height};
}

Vector3 Camera::WorldToViewport(const Vector3& world, const Vector3& cameraPosition) const {
  Vector3 offset = world - cameraPosition;
  Vector2 half = HalfView(offset.z);
  if (half.x == 0 || half.y == 0) return {0.5f, 0.5f, offset.z};   // in the plane of the camera itself
  // With an orthographicSize of 5, a point 2.5 above the camera gets y = 0.5 + 2.5 / 10 = 0.75.
  return {0.5f + offset.x / (2 * half.x), 0.5f + offset.y / (2 * half.y), offset.z};
}

Vector3 Camera::ViewportToWorld(Vector2 point, float worldZ) const {
  const Vector3& eye = Position();
  Vector2 half = HalfView(worldZ - eye.z);
  // The inverse of WorldToViewport at a given z: y = 0.75 gives (1.5 - 1) * 5 = 2.5 above the eye.
  return {eye.x + (point.x * 2 - 1) * half.x, eye.y + (point.y * 2 - 1) * half.y, worldZ};
}

Vector3 Camera::WorldToScreen(const Vector3& world) const {
  Vector3 p = WorldToViewport(world);
  const Vector2 picture = PictureSize();
  return {(viewport.x + p.x * viewport.width) * picture.x, (viewport.y + p.y * viewport.height) * picture.y, p.z};
}

// Undoes the steps of WorldToScreen in reverse; picture and viewport must have a width and height
// other than zero.
Vector3 Camera::ScreenToWorld(Vector2 pixel, float worldZ) const {
  const Vector2 picture = PictureSize();
  return ViewportToWorld({(pixel.x / picture.x - viewport.x) / viewport.width,
                          (pixel.y / picture.y - viewport.y) / viewport.height}, worldZ);
}

}  // namespace platform
