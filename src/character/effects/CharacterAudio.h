#pragma once
// Everything that is heard of the girl. The sounds of her steps follow the ground.

#include "audio/AudioEventRef.h"
#include "character/effects/GameplayEventHandler.h"
#include "platform/sound/SoundEngine.h"

namespace Talvo {

class CharacterAudio : public Component {
  COMPONENT(CharacterAudio, Component);

 public:
  using ClothRustleSoundFX = GameplayEventHandler::ClothRustleSoundFX;

  // --- on the ground: silent on ground without a sound of its own
  void PlayRunFootstep(CustomMaterial material) { PlaySound(m_RunFootstepClip, material); }
  void PlayWalkFootstep(CustomMaterial material) { PlaySound(m_WalkFootstepClip, material); }
  void PlayLand(CustomMaterial material) { PlaySound(m_LandClip, material); }
  void PlayJump(CustomMaterial material) { PlaySound(m_JumpClip, material); }
  void PlayBreak(CustomMaterial material) { PlaySound(m_BreakClip, material); }
  void PlayHeavyStep(CustomMaterial material) { PlaySound(m_HeavyStep, material); }
  void PlayHeavyStomp(CustomMaterial material) { PlaySound(m_HeavyStomp, material); }
  void PlayHeavyStompWater(CustomMaterial material) { PlaySound(m_HeavyStompWater, material); }
  void PlayHeavySmallStomp(CustomMaterial material) { PlaySound(m_HeavySmallStomp, material); }
  void PlaySlide(CustomMaterial material);
  void StopSlide();

  // --- in the water
  void PlaySwimStroke() { PlayInWater(m_SwimStroke); }
  void PlaySwimBoost() { PlayInWater(m_SwimBoost); }

  // --- her dress
  const AudioEventRef& GetClothRustleEvent(ClothRustleSoundFX clothRustleAudio) const;   // unset for no such sound
  void PlayClothRustle(ClothRustleSoundFX clothRustleAudio) { PlaySound(GetClothRustleEvent(clothRustleAudio)); }
  void StopSlideClothRustle() { LaunchEvent(m_StopSlideClothRustle.Id()); }
  void StopFallingClothRustle() { LaunchEvent(m_StopFallingClothRustle.Id()); }
  void SetClothVelocity(float speed);                                      // how loudly it flutters

  // --- any sound. Where an event is not set, the stand-in is heard, and the answer is false. `audioInstance` takes the
  // id of what plays, 0 when nothing does.
  bool PlaySound(const AudioEventRef& audioEvent, std::uint32_t* audioInstance = nullptr);
  bool PlaySound(const AudioEventRef& audioEvent, CustomMaterial material, std::uint32_t* audioInstance = nullptr);
  std::uint32_t LaunchEvent(std::uint32_t eventId, SoundCallback callback = {});
  void StopSound(std::uint32_t& audioInstance, float fadeOut);
  void UpdateSwitchMaterial(CustomMaterial material);   // what her steps sound like

  void OnUpdate() override;

 private:
  void PlayInWater(const AudioEventRef& audioEvent);

  AudioEventRef m_InvalidSound;                         // the stand-in for sounds that are not set
  AudioEventRef m_RunFootstepClip, m_WalkFootstepClip, m_LandClip, m_JumpClip, m_SlideClip, m_StopSlideClip,
      m_BreakClip;
  AudioEventRef m_JumpClothRustle, m_LandClothRustle, m_MovementClothRustle, m_SlideClothRustle, m_StopSlideClothRustle,
      m_BreakClothRustle, m_HeavyTransformClothRustle, m_HeavyDeTransformClothRustle, m_FallingClothRustle,
      m_StopFallingClothRustle, m_FallTiredClothRustle, m_WakeUpClothRustle, m_DoubleJumpClothRustle;
  AudioEventRef m_HeavyStomp, m_HeavyStompWater, m_HeavySmallStomp, m_HeavyStep, m_SwimStroke, m_SwimBoost;
  CustomMaterial m_LastSwitchMaterial = CustomMaterial::Undefined;
  float MinDistanceToCamera = 5, MaxDistanceToCamera = 30;   // between them her sounds grow distant
};

}  // namespace Talvo
