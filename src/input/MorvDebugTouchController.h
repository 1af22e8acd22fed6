#pragma once
// Tells which corners of the screen are touched.

#include "core/Game.h"

namespace Talvo {

class MorvDebugTouchController : public Component {
  COMPONENT(MorvDebugTouchController, Component);

 public:
  static constexpr int StepOrder = -800;   // before those who ask

  bool isTopLeftTouched = false, isTopRightTouched = false;
  bool isBottomLeftTouched = false, isBottomRightTouched = false;

  static bool CheckTopLeft(Vector2 position);      // pixels
  static bool CheckTopRight(Vector2 position);
  static bool CheckBottomLeft(Vector2 position);
  static bool CheckBottomRight(Vector2 position);

  void OnUpdate() override;
};

}  // namespace Talvo
