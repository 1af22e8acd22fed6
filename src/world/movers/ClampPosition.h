#pragma once

#include "core/Game.h"

namespace Talvo {

// Keeps its object between limits, or lets it move one way only. What it follows is read at the start alone.
class ClampPosition : public Component {
  COMPONENT(ClampPosition, Component);

 public:
  NESTED_ENUM_TABLE(VerticalClamp, none = 0, topToBottom = 1, bottomToTop = 2);
  NESTED_ENUM_TABLE(HorizontalClamp, none = 0, leftToRight = 1, rightToLeft = 2);

  void OnStart() override { ResetTargets(); }
  void ResetTargets();
  // As near to a place as it may go.
  float ClosestX(float x) const;

  void OnUpdate() override;

 private:
  Ref<SceneObject> topTarget, bottomTarget, leftTarget, rightTarget;
  VerticalClamp verticalClamp = VerticalClamp::none;
  HorizontalClamp horizontalClamp = HorizontalClamp::none;
  float topLimit = 0, bottomLimit = 0, leftLimit = 0, rightLimit = 0;
};

}  // namespace Talvo
