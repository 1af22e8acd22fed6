#pragma once
// The girl singing, as long as the button is held.

#include "character/contexts/MainCharacterContext.h"
#include "character/sing/SingManager.h"
#include "core/time/Timer.h"

namespace Talvo {

struct SingGroundSettings {
  float Gravity = 18;                             // units per second squared
  float SlowDownFactor = 5;                       // units per second squared
  float GoToInAirTime = 0.5f;                     // seconds between losing the ground and falling
  std::shared_ptr<SingActionSettings> SingSettings = std::make_shared<SingActionSettings>();
  std::shared_ptr<SingActionSettings> TapSingSettings = std::make_shared<SingActionSettings>();   // of a short press
  SpriteRotationSettings SpriteRotation;
  RECORD(SingGroundSettings);
};

struct SingInAirContextSettings {
  float Gravity = 10;
  float TerminalVelocity = 4;
  float TimeWithoutGravityOnStartSinging = 1;
  std::shared_ptr<SingActionSettings> SingSettings = std::make_shared<SingActionSettings>();
  SpriteRotationSettings SpriteRotation;
  RECORD(SingInAirContextSettings);
};

ENUM_TABLE(SingGroundAnimationState, None = 0, Tr_Idle = 10, Run_Tr_Idle = 20, Idle = 30, Idle_Turn = 80);

struct SingGroundCharacterContextParameters {
  float ElapsedSingTime = 0;
};

class SingGroundCharacterContext : public MainCharacterContext<CharacterStates::SingGround, SingGroundAnimationState> {
 public:
  static inline EntryParameters<SingGroundCharacterContextParameters> Parameters;

  using MainCharacterContext::MainCharacterContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;
  void Reset() override { m_CurrentSingVoice = 0; }

 private:
  using State = SingGroundAnimationState;
  static constexpr int MAX_SING_VOICES = 3;

  void StartSinging();
  void EndSinging();
  void LaunchSingEvent();
  void OnEndSingEvent();
  void IncreaseCurrentSingVoice();
  float SlideToAStop();                              // the sideways displacement of this frame
  bool ShouldChangeDirection() const;
  void UpdateAnimationState() override;
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  bool m_DidStartSinging = false;
  bool m_CanKeepSinging = true;                      // a song that is held, not a short call
  float m_SlideSpeed = 0;                            // sideways, out of a run
  int m_CurrentSingVoice = 0;                        // the next one, kept from song to song
  std::uint32_t m_CurrentSingVoicePlayingID = 0;
  Timer m_GoToInAirTimer;                            // she hovers where she lost the ground
};

}  // namespace Talvo
