#pragma once
// Slides along the slide segments of a ground line and of those that follow it. Where they end it moves as on the
// ground, but does not fall.

#include "character/controller/GroundCharacterController.h"

namespace Talvo {

class SlideCharacterController : public GroundCharacterController {
 public:
  Vector2 Move(Vector2 displacement, bool jumping, float deltaTime) override;

 private:
  Vector2 CalculateSlidingPoint() const;
  Vector2 MoveAttachedToSlide(Vector2 start, float displacement, float& correction) const;
  Vector2 MoveOnGround(Vector2 displacement);
  void UpdateCharacterState(Vector2 displacement, float correction, float deltaTime) const;

  float m_CheckNextSlideRayDistance = 0.3f;   // around the end of a line, for the next one
  RECORD(SlideCharacterController, GroundCharacterController);
};

}  // namespace Talvo
