#pragma once
// The companion rolls down slides, and flies off their ends.

#include "creatures/companion/KodamaContext.h"

namespace Talvo {

ENUM_TABLE(KodamaSlideState, None = 0, Tr_Loop = 1, Loop = 2, Loop_Variation = 3);

class KodamaAgilitySlideContext : public KodamaContext<KodamaCharacterStates::Slide, KodamaSlideState> {
 public:
  using KodamaContext::KodamaContext;
  void Begin() override;
  void Update() override;
  void UpdateAnimationState() override;
  void TestTransitions() override;

 private:
  using State = KodamaSlideState;
  void EnterState(State) override { PlaySubState(m_SlideRight ? -1.0f : 1.0f); }   // it rolls the way it goes
  SubStateTable SubStates() const override;

  bool m_SlideRight = true;
};

class KodamaAgilitySlideInAirContext : public PlainKodamaContext<KodamaCharacterStates::SlideInAir> {
 public:
  using PlainKodamaContext::PlainKodamaContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;

 private:
  float m_CurrentHorizontalSpeed = 0;              // signed part of the full speed
};

}  // namespace Talvo
