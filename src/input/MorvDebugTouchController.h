#pragma once
// Tells which corners of the picture are touched. The bars above and below it belong to them.

#include <array>

#include "core/Game.h"

namespace Talvo {

class MorvDebugTouchController : public Component {
  COMPONENT(MorvDebugTouchController, Component);

 public:
  static constexpr int StepOrder = -800;   // before those who ask

  bool IsTopLeft() const { return m_Touched[TopLeft]; }
  bool IsTopRight() const { return m_Touched[TopRight]; }
  bool IsBottomLeft() const { return m_Touched[BottomLeft]; }
  bool IsBottomRight() const { return m_Touched[BottomRight]; }
  bool IsTopLeftDown() const { return IsDown(TopLeft); }   // since this frame
  bool IsTopRightDown() const { return IsDown(TopRight); }
  bool IsBottomLeftDown() const { return IsDown(BottomLeft); }
  bool IsBottomRightDown() const { return IsDown(BottomRight); }

  static bool CheckTopLeft(Vector2 position);      // pixels
  static bool CheckTopRight(Vector2 position);
  static bool CheckBottomLeft(Vector2 position);
  static bool CheckBottomRight(Vector2 position);

  void OnUpdate() override;

 private:
  enum Corner { TopLeft, TopRight, BottomLeft, BottomRight, Corners };
  bool IsDown(Corner corner) const { return m_Touched[corner] && !m_WasTouched[corner]; }
  std::array<bool, Corners> m_Touched{}, m_WasTouched{};
};

}  // namespace Talvo
