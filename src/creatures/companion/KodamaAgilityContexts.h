#pragma once
// The companion on the ground, where it follows, waits, waves and hides, and in the air.

#include "creatures/companion/KodamaContext.h"

namespace Talvo {

ENUM_TABLE(KodamaGroundState, None = 0, Idle = 1, Idle_ChangeDir = 2, Run = 3, Run_Tr_Idle = 4, Land = 5,
           Land_Tr_Run = 6, Tr_Hidden = 7, Hidden_Idle = 8, Hidden_Tr_Ground = 9, Heavy_Tr_Ground = 10, NoticeMe = 11,
           Flat_In = 12, Flat_Loop = 13, Flat_Out = 14, Hidden_Scared = 15);

class KodamaAgilityGroundContext : public KodamaContext<KodamaCharacterStates::Ground, KodamaGroundState> {
 public:
  using KodamaContext::KodamaContext;
  void Begin() override;
  void Update() override;
  void UpdateAnimationState() override;
  void TestTransitions() override;

 private:
  using State = KodamaGroundState;

  State EntryState() const;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  bool CanMove() const;
  bool IsFlat() const;

  float m_CurrentHorizontalSpeed = 0;              // signed part of the full speed
  bool m_SwitchDirection = false;                  // its target is behind it
  Timer m_NoticeMeRandomTimer;
};

ENUM_TABLE(KodamaInAirState, None = 0, Tr_In = 1, Arc = 2, Fall = 3);

class KodamaAgilityInAirContext : public KodamaContext<KodamaCharacterStates::InAir, KodamaInAirState> {
 public:
  using KodamaContext::KodamaContext;
  void Begin() override;
  void Update() override;
  void UpdateAnimationState() override;
  void TestTransitions() override;

 private:
  using State = KodamaInAirState;
  SubStateTable SubStates() const override;
  float JumpAfterTarget() const;

  float m_CurrentHorizontalSpeed = 0;
  float m_HorizontalInputAtEntry = 0;              // it steers no more once it is in the air
};

}  // namespace Talvo
