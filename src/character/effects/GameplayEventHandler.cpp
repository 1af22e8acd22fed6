/*
 * Turns one gameplay event into a sound, particles and a vibration, as set out in the Effects
 * table. TriggerFX runs the three triggers in turn, and each can be called alone; each finds the
 * event's row for itself and does nothing where the row or its entry is missing. Sound and
 * particles take their material from the last valid ground, with flooded edges counted as water,
 * while the vibration depends on the landing velocity instead.
 */
#include "character/effects/GameplayEventHandler.h"

#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterAudio.h"
#include "character/effects/CharacterParticles.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(GameplayEventHandler);
OPERATIONS(GameplayEventHandler, TriggerFX, TriggerParticleFX, TriggerRumbleFX, TriggerClothRustleSoundFX, StopSoundFX,
           DisableContextMovement, EnableContextMovement);
OPERATION(GameplayEventHandler, TriggerSoundFX, GameplayEventHandler::FXType);

namespace {

using FXType = GameplayEventHandler::FXType;
using Audio = CharacterAudio;
using Particles = CharacterParticles;

// How hard she came down makes a vibration longer and stronger.
struct RumbleRequest {
  // Without a Hardness function the hardness is 0 and the Hardest values have no effect, so rows
  // of constant strength simply repeat the first ones.
  float Level = -1, HardestLevel = -1;         // rounded down; -1 is none
  float Duration = 0, HardestDuration = 0;     // seconds; 0 lasts until it is stopped
  RumblePriority Priority = RumblePriority::Medium;
  float (*Hardness)(Vector2 landingVelocity) = nullptr;   // 0..1; those that have one wait for the delay of the pad
};

// Squares are compared with squares, so hardness grows with the square of the speed: a speed of 10
// gives (100 - 49) / (196 - 49), about 0.35, and not the 0.43 of a straight scale.
float LandHardness(Vector2 v) { return Utils::GetPercentageInRange(LengthSquared(v), 7 * 7, 14 * 14); }
// Only the vertical part counts, and without its sign, so a stomp feels the same whichever way
// gravity points.
float StompHardness(Vector2 v) { return Utils::GetPercentageInRange(std::fabs(v.y), 10, 25); }

// Lets the table name operations with and without a material.
template <auto Play, class T>
void On(T& part, CustomMaterial material) {
  // Decided while compiling, so operations that take no material, such as PlaySwimStroke and
  // PlayWaterDashFX, fit the same column of the table.
  if constexpr (std::is_invocable_v<decltype(Play), T&, CustomMaterial>) (part.*Play)(material);
  else (part.*Play)();
}

// Sliding on Rock_Sand sounds like sand, whereas steps on it keep the switch for rock.
void Slide(Audio& audio, CustomMaterial material) {
  audio.PlaySlide(material == CustomMaterial::Rock_Sand ? CustomMaterial::Sand : material);
}
void HeavyStomp(Audio& audio, CustomMaterial material) {
  material == CustomMaterial::Water ? audio.PlayHeavyStompWater(material) : audio.PlayHeavyStomp(material);
}

struct Effect {
  FXType Type;
  void (*Sound)(Audio&, CustomMaterial);
  void (*Particle)(Particles&, CustomMaterial);
  RumbleRequest Rumble;
};
// A row that leaves out its vibration gets level -1, which is none. Slide gives a level but no
// duration, so it vibrates until StopSoundFX; it has no particles here because its wake is run by
// CharacterParticles::StartSlide.
const Effect Effects[] = {
    {FXType::Run_Step, On<&Audio::PlayRunFootstep>, On<&Particles::PlayStepFX>},
    {FXType::Walk_Step, On<&Audio::PlayWalkFootstep>, On<&Particles::PlayWalkStepFX>},
    {FXType::Sad_Step, On<&Audio::PlayWalkFootstep>, On<&Particles::PlaySadStepFX>},
    {FXType::Run_ChangeDirection, On<&Audio::PlayRunFootstep>, On<&Particles::PlayRunChangeDirectionFX>},
    {FXType::Break, On<&Audio::PlayBreak>, On<&Particles::PlayBreakFX>},
    {FXType::Jump, On<&Audio::PlayJump>, On<&Particles::PlayJumpFX>},
    {FXType::Land, On<&Audio::PlayLand>, On<&Particles::PlayLandFX>,
     {0, 2.5f, 0.2f, 0.35f, RumblePriority::Low, LandHardness}},
    {FXType::Slide, Slide, nullptr, {2, 2}},
    {FXType::Slide_Jump, On<&Audio::PlayJump>, On<&Particles::PlaySlideJumpFX>},
    {FXType::Heavy_Step, On<&Audio::PlayHeavyStep>, On<&Particles::PlayHeavyStepFX>, {4, 4, 0.1f, 0.1f}},
    {FXType::Heavy_Stomp, HeavyStomp, On<&Particles::PlayHeavyStompFX>,
     {3, 6, 0.2f, 0.35f, RumblePriority::Medium, StompHardness}},
    {FXType::Heavy_SmallStomp, On<&Audio::PlayHeavySmallStomp>, On<&Particles::PlayHeavySmallStomp>,
     {2, 2, 0.3f, 0.3f}},
    {FXType::Swim_Stroke, On<&Audio::PlaySwimStroke>, nullptr},
    {FXType::Swim_Boost, On<&Audio::PlaySwimBoost>, On<&Particles::PlayWaterDashFX>},
};

const Effect* Find(FXType type) {
  for (const Effect& effect : Effects)
    if (effect.Type == type) return &effect;
  return nullptr;
}

}  // namespace

void GameplayEventHandler::OnCreate() {
  SetEnabled(false);   // animation events and calls are all it needs
  // The sounds are searched for from the parent downwards, so they may sit on a sibling; an object
  // without a parent searches from itself. The particles and the controller are looked for
  // upwards.
  const SceneObject* parent = Object().Parent();
  m_CharacterAudio = (parent ? *parent : Object()).GetInChildren<CharacterAudio>();
  m_CharacterParticles = Object().GetInParents<CharacterParticles>();
  m_CC2D = Object().GetInParents<CharacterController2D>();
}

void GameplayEventHandler::TriggerFX(FXType fxType) {
  TriggerSoundFX(fxType);
  TriggerParticleFX(fxType);
  TriggerRumbleFX(fxType);
}

void GameplayEventHandler::TriggerSoundFX(FXType soundType) { TriggerSoundFX(soundType, GroundMaterial()); }

// The material given here replaces the ground's for the sound alone; TriggerParticleFX still asks
// for the ground itself.
void GameplayEventHandler::TriggerSoundFX(FXType soundType, CustomMaterial material) {
  const Effect* effect = Find(soundType);
  if (effect && effect->Sound) effect->Sound(*m_CharacterAudio, material);
}

void GameplayEventHandler::TriggerParticleFX(FXType fxType) {
  const Effect* effect = Find(fxType);
  if (effect && effect->Particle) effect->Particle(*m_CharacterParticles, GroundMaterial());
}

RumbleSettings GameplayEventHandler::GetRumble(FXType fxType, Vector2 landingVelocity) {
  const Effect* effect = Find(fxType);
  // TriggerRumbleFX relies on a default RumbleSettings having a negative intensity: that is what
  // makes it return before it dereferences the missing row.
  if (!effect) return {};
  const RumbleRequest& rumble = effect->Rumble;
  const float hardness = rumble.Hardness ? rumble.Hardness(landingVelocity) : 0;
  // The cast cuts the level down to a whole number. A stomp at a vertical speed of 17.5 has
  // hardness 0.5, so level 4.5 becomes 4 and the duration is 0.275 seconds. A landing tops out at
  // 2.5, which lets level 2 begin at hardness 0.8 instead of only at the very hardest.
  return {Lerp(rumble.Duration, rumble.HardestDuration, hardness),
          static_cast<int>(Lerp(rumble.Level, rumble.HardestLevel, hardness)), rumble.Priority};
}

void GameplayEventHandler::TriggerRumbleFX(FXType fxType) {
  const RumbleSettings rumble = GetRumble(fxType, m_CC2D->LandingVelocity());
  CustomInputManager* input = MainManager::InputManager();
  if (rumble.Intensity < 0 || !input) return;
  if (Find(fxType)->Rumble.Hardness)
    input->StartRumbleWithDelay(rumble.Intensity, rumble.Duration, rumble.RumblePriority);
  else input->StartRumble(rumble.Intensity, rumble.Duration, rumble.RumblePriority);
}

void GameplayEventHandler::TriggerClothRustleSoundFX(ClothRustleSoundFX soundType) {
  m_CharacterAudio->PlayClothRustle(soundType);
}

void GameplayEventHandler::StopSoundFX(FXType soundType) {
  // Of the effects in the table, Slide is the one whose vibration has no end of its own; the rest
  // need no stopping here.
  if (soundType != FXType::Slide) return;
  if (CustomInputManager* input = MainManager::InputManager()) input->StopRumble();
  m_CharacterAudio->StopSlide();
}

// Nothing here gives movement back by itself, so each call needs a later EnableContextMovement.
// Both expect a MainCharacterContextFSM on the object or above it.
void GameplayEventHandler::DisableContextMovement() {
  Object().GetInParents<MainCharacterContextFSM>()->SetMovementEnabled(false);
}
void GameplayEventHandler::EnableContextMovement() {
  Object().GetInParents<MainCharacterContextFSM>()->SetMovementEnabled(true);
}

CustomMaterial GameplayEventHandler::GetCustomMaterial(const EdgeInformation& edge) {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  // A floodable edge counts as water once blue is unlocked. Until then, or without a progression
  // manager, it keeps its own material.
  const bool flooded = edge.IsFloodable && progression && progression->IsColorUnlocked(ColorManager::ColorType::Blue);
  return flooded ? CustomMaterial::Water : edge.Material;
}

CustomMaterial GameplayEventHandler::GroundMaterial() const {
  // The last valid edge is used, not the present one, so a jump still finds its material after she
  // has left the ground.
  return GetCustomMaterial(m_CC2D->LastValidGroundEdgeInformartion());
}

}  // namespace Talvo
