#pragma once
// What the girl's contexts have to remember beyond themselves: counters of the air, the save that waits for safe
// ground, and the sounds that follow her situation. Updated at the end of her frame.

#include "character/CharacterStates.h"
#include "core/time/Timer.h"

namespace Talvo {

class MainCharacterContextFSM;
class BaseBreakableComponent;

class CharacterContextHelper {
 public:
  enum SaveGameType { None = 0, Progression = 1, Persistent = 2 };   // flags

  explicit CharacterContextHelper(MainCharacterContextFSM& owner) : m_Owner(owner) {}
  void Update();
  void Reset();                                  // her game has ended: nothing outside follows her any longer

  void SafeSaveGame(int saveGameTypes) { m_SavingType |= saveGameTypes; }   // as soon as she stands or swims
  bool CanDoSafeSaveGame() const;

  bool OneFrameIsJumping = false;                // a jump began in this frame
  bool IsInWater = false;
  bool ForceExitSlideInAIr = false;
  Ref<BaseBreakableComponent> LastBrokenObject;  // what she broke last
  void ResetLastBrokenObject() { LastBrokenObject = nullptr; }

  bool CanDoubleJump() const { return m_DoubleJumpCounter > 0; }
  void DecreaseDoubleJump() { m_DoubleJumpCounter = Max(m_DoubleJumpCounter - 1, 0); }
  bool IsFirstFlap() const { return m_FlapCounter == 0; }
  void IncreaseFlap() { ++m_FlapCounter; }
  bool CanResetDoubleJump() const;
  bool CanResetChangeGravity() const { return CanResetDoubleJump(); }
  bool IsGliding() const { return m_CurrentState == CharacterStates::LightnessGlide; }

  float GetHeavyInAirTime() const { return m_HeavyInAirTimer.GetElapsedTime(); }   // of the fall, also while it lands
  bool IsAtDiveBoost() const { return m_IsInDiveBoost; }
  bool IsAtDiveBoostTime(float normalizedTime) const {
    return m_IsInDiveBoost && m_CurrentNormalizedTime < normalizedTime;
  }

  bool CanChangeGravity() const { return m_CanChangeGravity; }   // once in the air, until she lands, swims or flaps
  void TriggerGravityChange() { m_CanChangeGravity = false; }

  void StartFalling();
  void StopFalling();

  float GetWindWalkTimerRatio() const { return m_WindWalkTimer.GetProgressRatio(); }
  bool IsWindWalkTimerIsElapsed() const { return m_WindWalkTimer.IsElapsed(); }

 private:
  void UpdateSafeSave();
  void UpdateHeavyInAirTimer();
  void UpdateButterflies();
  void UpdateGravity();
  void UpdateAudioRTPCs();
  void TellGravity(bool inversed);
  void TellUnderWater(bool underWater);

  MainCharacterContextFSM& m_Owner;
  CharacterStates m_CurrentState = CharacterStates::AgilityGround;
  float m_CurrentNormalizedTime = 0;
  int m_SavingType = None;
  Timer m_HeavyInAirTimer, m_FallTimer, m_WindWalkTimer;
  Timer m_SkyTimer;                              // of a fall upwards with nothing above her
  int m_DoubleJumpCounter = 0, m_FlapCounter = 0;
  bool m_IsInDiveBoost = false;
  bool m_InButterflies = false;
  bool m_CanChangeGravity = true;
  bool m_IsInInversedGravity = false;            // as last told to the sound engine
  bool m_WaterRTPC = false;                      // likewise: she is under water
};

}  // namespace Talvo
