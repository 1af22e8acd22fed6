#pragma once
// The girl in the air off a cinematic slide: she keeps its direction and speed, and lands on the next one.

#include "character/contexts/agility/AgilityInAirCharacterContext.h"

namespace Talvo {

struct AgilitySlideInAirCharacterContextParameters {
  float Speed = 0;   // of the slide
  bool SlideRight = false;
  bool AlreadyJumped = false;
};

class AgilitySlideInAirCharacterContext : public PlainMainCharacterContext<CharacterStates::AgilitySlideInAir> {
 public:
  static inline EntryParameters<AgilitySlideInAirCharacterContextParameters> Parameters;

  using PlainMainCharacterContext::PlainMainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  // How steep the slide below her is, as the cosine of its slope; none without one.
  std::optional<float> FindSlideBelow() const;
  void UpdateJump();
  bool MayStillJump() const { return m_LateJumpTimer.IsStarted() && !m_LateJumpTimer.IsElapsed(); }

  AgilityInAirCharacterContext m_InAirAnimationHandler{StateMachine, Owner};   // she looks as in any fall
  bool m_GoingRight = false;
  float m_SpeedOnSlide = 0;   // for the next slide
  Timer m_LateJumpTimer;      // while it runs, a jump is still one from the slide
};

}  // namespace Talvo
