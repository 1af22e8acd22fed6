#pragma once
// The girl on a slide: faster and faster, until it ends or she jumps off.

#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"

namespace Talvo {

struct AgilitySlideSettings {
  float Gravity = 18;                          // units per second squared
  float Speed = 10;                            // the highest, units per second
  float TerminalVelocity = 14;                 // of a fall off the slide
  float Acceleration = 3;                      // units per second squared
  float WalkingTimeBeforeSlide = 0.4f;         // seconds that she stands on a slide before she slides
  float TopSpeedPercentage = 0.9f;             // part of the speed at which the animation runs at its full rate
  float NoJumpTime = 0.7f;                     // seconds after the start
  float JumpHeight = 1;                        // units
  float MinJumpHeight = 0.2f;                  // of a jump whose button was let go
  float DistanceToCheckForSlide = 10;          // below her, in the air
  ExternalVelocitySettings ExternalVelocity;   // in the air
  float CinematicSlideMinSpeed = 5;            // the lowest speed on any slide
  SpriteRotationSettings SpriteRotation;
  SpriteRotationSettings TrFromRunSpriteRotation;
  float MaxClothSoundSpeed = 7.5f;
  RECORD(AgilitySlideSettings);
};

ENUM_TABLE(AgilitySlideAnimationState, None = 0, Tr_FromAir = 10, Tr_FromRun = 15, Tr_FromRunSlopeAligned = 16,
           Loop = 20);

struct AgilitySlideCharacterContextParameters {
  std::optional<float> Speed;   // to go on with; none: the way and the speed follow from how she came
  bool SlideRight = false;
};

class AgilitySlideCharacterContext
    : public MainCharacterContext<CharacterStates::AgilitySlide, AgilitySlideAnimationState> {
 public:
  static inline EntryParameters<AgilitySlideCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void ResetParameters() override { Parameters.Reset(); }
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = AgilitySlideAnimationState;

  void UpdateAnimationState() override;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  void ReadSlope();

  bool m_SlideRight = false;
  bool m_IsCinematic = false;
  Vector2 m_SlopeDirection{1, 0};              // the way along the slide
  float m_SlideSpeed = 0;
  float m_EntrySpeed = 0;                      // sideways; a run goes on with it for some steps
  bool m_JumpStarted = false;                  // in this frame
  bool m_WasPauseMenuActive = false;
  Timer m_NoJumpTimer;
};

}  // namespace Talvo
