/*
 * Update samples the owner's state and time first, and the steps after it build on that sample: a
 * waiting save is written, counters are refilled, timers run or stop. Between updates, callers
 * leave requests here, such as a save, a used gravity change or the start of a fall, and read back
 * what is allowed. Gravity, water and rumble are compared with a remembered flag, so they are
 * passed on at a change and not in each frame.
 */
#include "character/contexts/CharacterContextHelper.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/contexts/Moves.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "save/SaveGameManager.h"
#include "world/breakables/BaseBreakableComponent.h"

namespace Talvo {

namespace {
constexpr float RTPC_FALL_MAXTIME = 2;          // seconds until the wind of a fall is at its loudest
constexpr float LowPassChangeMs = 50;
constexpr float FarthestCeiling = 20;           // units above her, upside down
constexpr float LongestFallIntoTheSky = 1;      // seconds; water may hang there
constexpr int ButterflyRumbleLevel = 2;
// Sub-states are plain ints whose meaning depends on the context, so these are compared only
// together with the matching state.
constexpr int HeavyInAirTransform = static_cast<int>(HeavyInAirAnimationState::Transform);
constexpr int HeavyGroundLanding = static_cast<int>(HeavyGroundAnimationState::Landing);
}  // namespace

void CharacterContextHelper::Update() {
  m_CurrentState = m_Owner.GetCurrentState();
  m_CurrentNormalizedTime = m_Owner.GetCurrentNormalizedTime();
  UpdateSafeSave();

  // Flapping refills the double jumps too, but the flap count goes back to 0 only on the ground or
  // in water, so IsFirstFlap stays false for the rest of that time in the air.
  if (CanResetDoubleJump()) m_DoubleJumpCounter = m_Owner.Settings().Lightness.Glide.AllowedDoubleJumps;
  if (CanDoSafeSaveGame()) m_FlapCounter = 0;

  UpdateHeavyInAirTimer();
  UpdateButterflies();
  // A forced exit lapses once she is in neither slide state, so that it cannot end her next slide.
  if (m_CurrentState != CharacterStates::AgilitySlide && m_CurrentState != CharacterStates::AgilitySlideInAir)
    ForceExitSlideInAIr = false;
  UpdateGravity();
  UpdateAudioRTPCs();
  m_IsInDiveBoost = m_Owner.IsInDiveBoost();

  // Leaving the wind stops the timer, so each entry counts from the beginning.
  if (!m_Owner.Environment().IsInWind()) m_WindWalkTimer.Stop();
  else if (!m_WindWalkTimer.IsStarted())
    m_WindWalkTimer.Start(m_Owner.Settings().Agility.GroundWind.MoveForwardDuration);
}

// A save still waiting is dropped, not written. Gravity and water go through the Tell methods so
// that the sound engine returns to the regular state as well.
void CharacterContextHelper::Reset() {
  LastBrokenObject = nullptr;
  m_SavingType = None;
  m_InButterflies = false;
  StopFalling();
  TellGravity(false);
  TellUnderWater(false);
}

bool CharacterContextHelper::CanDoSafeSaveGame() const { return m_Owner.IsGrounded() || m_Owner.IsInSwimState(); }

bool CharacterContextHelper::CanResetDoubleJump() const {
  return CanDoSafeSaveGame() || m_CurrentState == CharacterStates::LightnessFlap;
}

void CharacterContextHelper::UpdateSafeSave() {
  SaveGameManager* save = MainManager::SaveGameManager();
  // The request stays until she stands or swims and there is a save manager; requests made
  // meanwhile are joined as flags, so Progression and Persistent together write both.
  if (m_SavingType == None || !CanDoSafeSaveGame() || !save) return;
  if (m_SavingType & Persistent) save->SavePersistentInfo();
  if (m_SavingType & Progression) save->SaveGameProgression();
  m_SavingType = None;
}

void CharacterContextHelper::UpdateHeavyInAirTimer() {
  int subState = m_Owner.GetCurrentCustomState();
  if (m_CurrentState == CharacterStates::HeavyInAir && subState != HeavyInAirTransform) {
    // Started once, the timer runs on through the landing: there neither branch applies, and the
    // time of the fall can still be read. The transformation in the air does not count.
    if (!m_HeavyInAirTimer.IsStarted()) m_HeavyInAirTimer.Start();
  } else if (m_CurrentState != CharacterStates::HeavyGround || subState != HeavyGroundLanding) {
    m_HeavyInAirTimer.Stop();
  }
}

void CharacterContextHelper::UpdateButterflies() {
  bool inButterflies = m_Owner.Environment().IsInLightnessFlap() && !m_Owner.IsGrounded() && !m_Owner.IsInDive();
  // Going on only at a change gives one start and one stop of the rumble for each stay.
  if (inButterflies == m_InButterflies) return;
  m_InButterflies = inButterflies;
  if (inButterflies) m_Owner.Input().StartRumble(ButterflyRumbleLevel, 0, RumblePriority::Medium);
  else m_Owner.Input().StopRumble();
}

void CharacterContextHelper::UpdateGravity() {
  CharacterControllerState& state = m_Owner.Controller().State();
  // Once used up, the permission returns only on the ground, in water or while flapping.
  if (!m_CanChangeGravity) m_CanChangeGravity = CanResetChangeGravity();
  // The search for a ceiling comes last, so it runs only while she is upside down in the air.
  const bool fallsIntoTheSky =
      state.Inversed() && !CanResetChangeGravity() && !GroundAhead(m_Owner, 0, FarthestCeiling);
  if (!fallsIntoTheSky) m_SkyTimer.Stop();
  else if (!m_SkyTimer.IsStarted()) m_SkyTimer.Start(LongestFallIntoTheSky);
  // After a second with nothing above her, gravity turns back. This comes before TellGravity, so
  // the sound follows in the same update.
  if (m_SkyTimer.IsElapsed()) state.SetInversed(false);
  TellGravity(state.Inversed());
}

void CharacterContextHelper::TellGravity(bool inversed) {
  if (inversed == m_IsInInversedGravity) return;
  m_IsInInversedGravity = inversed;
  using Gravity = SoundIds::STATES::ST_GRAVITY_STATE;
  if (AudioManager* audio = MainManager::AudioManager())
    audio->SetState(Gravity::GROUP, inversed ? Gravity::STATE::ST_GRAVITY_STATE_INVERSED
                                             : Gravity::STATE::ST_GRAVITY_STATE_REGULAR);
}

void CharacterContextHelper::UpdateAudioRTPCs() {
  AudioManager* audio = MainManager::AudioManager();
  CharacterAudio* emitter = m_Owner.Character().Audio();
  if (!audio || !emitter) return;
  // The ratio becomes a percentage: 1 s into a fall, with a maximum of 2 s, sends 50.
  if (m_FallTimer.IsStarted())
    audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::GP_SYS_WINDFALLING, m_FallTimer.GetProgressRatio() * 100,
                        emitter->Object());

  // Floating at the surface counts as being above water, so the sound is not muffled there.
  TellUnderWater(IsInWater && !m_Owner.IsAgilitySwimFloating());
}

void CharacterContextHelper::TellUnderWater(bool underWater) {
  AudioManager* audio = MainManager::AudioManager();
  CharacterAudio* emitter = m_Owner.Character().Audio();
  // The flag changes only when the sound can be told, so a change that finds no audio manager or
  // emitter is tried again at the next update.
  if (underWater == m_WaterRTPC || !audio || !emitter) return;
  m_WaterRTPC = underWater;
  using Water = SoundIds::STATES::ST_UNDERWATER;
  audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::GP_F_SWIM_LOWPASS, underWater ? 1.0f : 0.0f, emitter->Object(),
                      LowPassChangeMs);
  audio->SetState(Water::GROUP, underWater ? Water::STATE::ST_UNDERWATER_ON : Water::STATE::ST_UNDERWATER_OFF);
}

void CharacterContextHelper::StartFalling() {
  m_FallTimer.Start(RTPC_FALL_MAXTIME);
  UpdateAudioRTPCs();   // or the flutter begins as loud as the last fall ended
  if (CharacterAudio* audio = m_Owner.Character().Audio())
    audio->PlaySound(audio->GetClothRustleEvent(GameplayEventHandler::ClothRustleSoundFX::Falling));
}

void CharacterContextHelper::StopFalling() {
  if (CharacterAudio* audio = m_Owner.Character().Audio()) audio->StopFallingClothRustle();
  m_FallTimer.Stop();
}

}  // namespace Talvo
