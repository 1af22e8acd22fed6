#pragma once
// A view of the world. A camera looks along +z: with perspective, things at a greater z are smaller and pass more slowly.

#include <cstdint>

#include "platform/Component.h"
#include "platform/drawing/Texture.h"

namespace platform {

class Camera : public Component {
  COMPONENT(Camera, Component);

 public:
  static constexpr int StepOrder = -5000;   // the creation of any other component of its scene finds it

  bool orthographic = false;
  float orthographicSize = 5;            // half the height of the view in world units
  float fieldOfView = 60;                // from top to bottom, degrees
  float nearPlane = 0.3f;
  Rect viewport{0, 0, 1, 1};             // part of the screen
  Color backgroundColor{0.19f, 0.3f, 0.47f, 1};
  bool clears = true;                    // fills its part of the screen with the background colour first
  float depth = 0;                       // cameras with a greater one draw over the others
  std::int32_t cullingMask = -1;         // bits of the object layers that it shows
  std::shared_ptr<Texture> target;       // draws into it, not onto the screen; its pixels may stay on the graphics card
  // Nothing reads these.
  std::int32_t eventMask = -1;
  std::string replacementShader, replacementTag;

  static Camera* Main();                          // the first enabled one tagged "MainCamera"
  static const std::vector<Camera*>& All();       // the enabled ones in their order of drawing

  Vector2 PictureSize() const;                 // of the screen or the target, pixels
  float Aspect() const;
  Vector2 HalfView(float distance) const;      // half the view's size in world units at this distance
  // (0, 0) bottom left, (1, 1) top right; z is the distance from the camera.
  Vector3 WorldToViewport(const Vector3& world) const { return WorldToViewport(world, Position()); }
  Vector3 WorldToViewport(const Vector3& world, const Vector3& cameraPosition) const;
  Vector3 ViewportToWorld(Vector2 point, float worldZ = 0) const;
  Vector3 WorldToScreen(const Vector3& world) const;                 // pixels, of the target if there is one
  Vector3 ScreenToWorld(Vector2 pixel, float worldZ = 0) const;

  ~Camera() override;
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace platform
