/*
 * Turns requests for the character's sounds into events launched on her own object. A sound that
 * depends on the ground passes through UpdateSwitchMaterial, then the plain PlaySound, then
 * LaunchEvent, in that order, because the switch has to be set before the event starts. The switch
 * stays on the object between calls, and m_LastSwitchMaterial remembers the material it was last
 * chosen for. Separately, each update passes on how far she is from the camera.
 */
#include "character/effects/CharacterAudio.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Camera.h"

namespace Talvo {

FIELDS(CharacterAudio, m_InvalidSound, m_RunFootstepClip, m_WalkFootstepClip, m_LandClip, m_JumpClip, m_SlideClip,
       m_StopSlideClip, m_BreakClip, m_JumpClothRustle, m_LandClothRustle, m_MovementClothRustle, m_SlideClothRustle,
       m_StopSlideClothRustle, m_BreakClothRustle, m_HeavyTransformClothRustle, m_HeavyDeTransformClothRustle,
       m_FallingClothRustle, m_StopFallingClothRustle, m_FallTiredClothRustle, m_WakeUpClothRustle,
       m_DoubleJumpClothRustle, m_HeavyStomp, m_HeavyStompWater, m_HeavySmallStomp, m_HeavyStep, m_SwimStroke,
       m_SwimBoost, MinDistanceToCamera, MaxDistanceToCamera);

namespace {

using Surfaces = SoundIds::SWITCHES::F_FOOTSTEPS_SURFACES;

struct MaterialSwitch {
  CustomMaterial Material;
  std::uint32_t Switch;
};
// Several materials may share a switch, but a material should have one row: the search does not
// stop at a match, so a later duplicate would win. A material with no row sends nothing, and the
// object keeps the switch it had.
constexpr MaterialSwitch MaterialSwitches[] = {
    {CustomMaterial::Sand, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_SAND},
    {CustomMaterial::White_Sand, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_SAND},
    {CustomMaterial::Grass, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_GRASS},
    {CustomMaterial::Red_Grass, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_GRASS},
    {CustomMaterial::Concrete, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_CONCRETE},
    {CustomMaterial::Concrete_NoParticles, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_CONCRETE},
    {CustomMaterial::Constellation, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_CONSTELLATION},
    {CustomMaterial::Rock, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_ROCK},
    {CustomMaterial::Rock_Sand, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_ROCK},
    {CustomMaterial::InvisibleGrass, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_WATER},
    {CustomMaterial::Water, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_WATER},
    {CustomMaterial::Leaves, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_LEAVES},
    {CustomMaterial::Wood, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_WOOD},
    {CustomMaterial::Crystal, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_CRYSTAL},
    {CustomMaterial::LuminiscentGrass, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_MAGIC},
    {CustomMaterial::Pink_Flowers, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_MAGIC},
    {CustomMaterial::Metal, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_METAL},
    {CustomMaterial::Ice, Surfaces::SWITCH::F_FOOTSTEPS_SURFACES_ICE},
};

}  // namespace

// The stop events go out before the new ones; the other way round they could end the slide that
// has just begun. On silent ground the slide clip is skipped, but the cloth is still heard, since
// its event takes no material.
void CharacterAudio::PlaySlide(CustomMaterial material) {
  StopSlide();
  PlaySound(m_SlideClip, material);
  PlayClothRustle(ClothRustleSoundFX::Slide);
}

void CharacterAudio::StopSlide() {
  LaunchEvent(m_StopSlideClip.Id());
  StopSlideClothRustle();
}

void CharacterAudio::SetClothVelocity(float speed) {
  if (AudioManager* audio = MainManager::AudioManager())
    audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::GP_F_CLOTHVELOCITY_VOLUME, speed, Object());
}

// The switch is set by hand, because the swim events do not depend on the ground she last touched.
// Water then becomes the remembered material, so the next step on land sends its own switch again.
void CharacterAudio::PlayInWater(const AudioEventRef& audioEvent) {
  UpdateSwitchMaterial(CustomMaterial::Water);
  PlaySound(audioEvent);
}

const AudioEventRef& CharacterAudio::GetClothRustleEvent(ClothRustleSoundFX clothRustleAudio) const {
  // Static, because the function returns a reference that must outlive the call.
  static const AudioEventRef None;
  switch (clothRustleAudio) {
    case ClothRustleSoundFX::Jump: return m_JumpClothRustle;
    case ClothRustleSoundFX::Land: return m_LandClothRustle;
    case ClothRustleSoundFX::Movement: return m_MovementClothRustle;
    case ClothRustleSoundFX::Slide: return m_SlideClothRustle;
    case ClothRustleSoundFX::Break: return m_BreakClothRustle;
    case ClothRustleSoundFX::Heavy_Transform: return m_HeavyTransformClothRustle;
    case ClothRustleSoundFX::Heavy_DeTransform: return m_HeavyDeTransformClothRustle;
    case ClothRustleSoundFX::Falling: return m_FallingClothRustle;
    case ClothRustleSoundFX::Fall_Tired: return m_FallTiredClothRustle;
    case ClothRustleSoundFX::WakeUp: return m_WakeUpClothRustle;
    case ClothRustleSoundFX::DoubleJump: return m_DoubleJumpClothRustle;
    default: return None;
  }
}

bool CharacterAudio::PlaySound(const AudioEventRef& audioEvent, std::uint32_t* audioInstance) {
  std::uint32_t played = LaunchEvent(audioEvent.IsValid() ? audioEvent.Id() : m_InvalidSound.Id());
  if (!audioEvent.IsValid()) played = 0;
  if (audioInstance) *audioInstance = played;
  return played != 0;
}

bool CharacterAudio::PlaySound(const AudioEventRef& audioEvent, CustomMaterial material, std::uint32_t* audioInstance) {
  if (material == CustomMaterial::NoSound || material == CustomMaterial::Undefined) {
    if (audioInstance) *audioInstance = 0;
    return false;
  }
  UpdateSwitchMaterial(material);
  return PlaySound(audioEvent, audioInstance);
}

// Without an audio manager the callback is dropped uncalled and the answer is 0, which PlaySound
// reads as nothing playing.
std::uint32_t CharacterAudio::LaunchEvent(std::uint32_t eventId, SoundCallback callback) {
  AudioManager* audio = MainManager::AudioManager();
  return audio ? audio->LaunchEventIfValid(eventId, &Object(), std::move(callback)) : 0;
}

void CharacterAudio::StopSound(std::uint32_t& audioInstance, float fadeOut) {
  if (AudioManager* audio = MainManager::AudioManager()) audio->StopEventInstance(audioInstance, fadeOut);
}

void CharacterAudio::UpdateSwitchMaterial(CustomMaterial material) {
  // Steps repeat on the same ground, so an unchanged material costs nothing. The comparison is by
  // material, not by switch: going from Sand to White_Sand sends the same switch once more.
  if (material == m_LastSwitchMaterial) return;
  m_LastSwitchMaterial = material;
  AudioManager* audio = MainManager::AudioManager();
  for (const MaterialSwitch& row : MaterialSwitches)
    if (audio && row.Material == material) audio->SetSwitch(Surfaces::GROUP, row.Switch, Object());
}

void CharacterAudio::OnUpdate() {
  AudioManager* audio = MainManager::AudioManager();
  Camera* camera = Camera::Main();
  if (!audio || !camera) return;
  float distance = Length(camera->Position() - Position());
  // With the default limits of 5 and 30, a distance of 17.5 is halfway between them. The value is
  // set for her object alone.
  audio->SetRTPCValue(SoundIds::GAME_PARAMETERS::GP_F_CAMERA,
                      Utils::GetPercentageInRange(distance, MinDistanceToCamera, MaxDistanceToCamera), Object());
}

}  // namespace Talvo
