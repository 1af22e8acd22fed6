#include "core/TransformExtensions.h"

namespace Talvo {

// Keeps its object between limits, or lets it move one way only. What it follows is read at the start alone.
class ClampPosition : public Component {
  COMPONENT(ClampPosition, Component);

 public:
  NESTED_ENUM_TABLE(VerticalClamp, none = 0, topToBottom = 1, bottomToTop = 2);
  NESTED_ENUM_TABLE(HorizontalClamp, none = 0, leftToRight = 1, rightToLeft = 2);

  void OnStart() override { ResetTargets(); }
  void ResetTargets() {
    const Vector3& own = Position();
    if (topTarget) topLimit = topTarget->Position().y;
    if (bottomTarget) bottomLimit = bottomTarget->Position().y;
    if (leftTarget) leftLimit = leftTarget->Position().x;
    if (rightTarget) rightLimit = rightTarget->Position().x;
    if (verticalClamp == VerticalClamp::topToBottom) topLimit = own.y;
    if (verticalClamp == VerticalClamp::bottomToTop) bottomLimit = own.y;
    if (horizontalClamp == HorizontalClamp::leftToRight) leftLimit = own.x;
    if (horizontalClamp == HorizontalClamp::rightToLeft) rightLimit = own.x;
  }

  void OnUpdate() override {
    const bool down = verticalClamp == VerticalClamp::topToBottom, up = verticalClamp == VerticalClamp::bottomToTop;
    const bool right = horizontalClamp == HorizontalClamp::leftToRight;
    const bool left = horizontalClamp == HorizontalClamp::rightToLeft;
    Vector3 position = Position();
    // The way that has been made is not given back.
    if (down) topLimit = Min(topLimit, position.y);
    if (up) bottomLimit = Max(bottomLimit, position.y);
    if (right) leftLimit = Max(leftLimit, position.x);
    if (left) rightLimit = Min(rightLimit, position.x);

    if (down || topTarget) position.y = Min(position.y, topLimit);
    if (up || bottomTarget) position.y = Max(position.y, bottomLimit);
    if (right || leftTarget) position.x = Max(position.x, leftLimit);
    if (left || rightTarget) position.x = Min(position.x, rightLimit);
    if (position != Position()) Object().SetPosition(position);
  }

 private:
  Ref<SceneObject> topTarget, bottomTarget, leftTarget, rightTarget;
  VerticalClamp verticalClamp = VerticalClamp::none;
  HorizontalClamp horizontalClamp = HorizontalClamp::none;
  float topLimit = 0, bottomLimit = 0, leftLimit = 0, rightLimit = 0;
};
FIELDS(ClampPosition, topTarget, bottomTarget, leftTarget, rightTarget, verticalClamp, horizontalClamp, topLimit,
       bottomLimit, leftLimit, rightLimit);
OPERATIONS(ClampPosition, ResetTargets);

}  // namespace Talvo
