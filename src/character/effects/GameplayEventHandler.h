#pragma once
// Turns what happens in the girl's animations (a step, a landing, a stomp) into its sound, particles and vibration, by
// the ground she stands on.

#include "core/lines/EdgeInformation.h"
#include "input/Rumble.h"

namespace Talvo {

class CharacterAudio;
class CharacterController2D;
class CharacterParticles;

class GameplayEventHandler : public Component {
  COMPONENT(GameplayEventHandler, Component);

 public:
  NESTED_ENUM_TABLE(FXType, None = 0, Run_Step = 1, Land = 2, Jump = 3, Idle = 4, Slide = 5, Slide_Jump = 6,
                    Walk_Step = 7, Break = 8, Heavy_Step = 9, Heavy_Stomp = 11, Swim_Stroke = 12, Swim_Boost = 13,
                    Run_ChangeDirection = 14, Sad_Step = 15, Heavy_SmallStomp = 16);
  NESTED_ENUM_TABLE(ClothRustleSoundFX, Jump = 0, Land = 1, Movement = 2, Slide = 3, Break = 4, Heavy_Transform = 5,
                    Heavy_DeTransform = 6, Falling = 7, Fall_Tired = 8, WakeUp = 9, DoubleJump = 10, Count = 11);

  void TriggerFX(FXType fxType);                     // all three
  void TriggerSoundFX(FXType soundType);
  void TriggerSoundFX(FXType soundType, CustomMaterial material);
  void TriggerParticleFX(FXType fxType);
  void TriggerRumbleFX(FXType fxType);
  void TriggerClothRustleSoundFX(ClothRustleSoundFX soundType);
  void StopSoundFX(FXType soundType);                // only the slide goes on until it is stopped

  void DisableContextMovement();
  void EnableContextMovement();

  static RumbleSettings GetRumble(FXType fxType, Vector2 landingVelocity);   // intensity -1: none
  static CustomMaterial GetCustomMaterial(const EdgeInformation& edge);   // floodable ground is water once blue is back

  void OnCreate() override;

 private:
  CustomMaterial GroundMaterial() const;

  Ref<CharacterAudio> m_CharacterAudio;
  Ref<CharacterParticles> m_CharacterParticles;
  Ref<CharacterController2D> m_CC2D;
};

}  // namespace Talvo
