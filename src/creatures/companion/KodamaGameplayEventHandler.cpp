// What the companion's animations let hear, and stir up from the ground.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/BaseCharacterParticles.h"

namespace Talvo {

// Plays a sound and, for some types, particles. TriggerFX does both; the two other triggers each
// look the type up in the same table, so the sound and particles of a type are set in one row.
// m_CC2D has to be set, as particles and the Roll sound ask it about the ground.
class KodamaGameplayEventHandler : public BaseCharacterParticles {
  COMPONENT(KodamaGameplayEventHandler, BaseCharacterParticles);

 public:
  NESTED_ENUM_TABLE(FXType, None = 0, Step = 1, Jump = 2, Dancing = 3, AppleBranches = 4, Eat = 6, Hide = 7, Impact = 8,
                    Roll = 9, Show = 10, Stomp = 11, WakeUp = 12, Appear = 13, Heavy = 14, Land = 15, Heavy_Step = 16,
                    Cry = 17);

  void TriggerFX(FXType type) {
    TriggerSoundFX(type);
    TriggerParticleFX(type);
  }
  void TriggerSoundFX(FXType type) {
    const Effect* effect = Find(type);
    // Rolling is heard only while it touches the ground; its particles are not held back by this.
    if (effect && (type != FXType::Roll || m_CC2D->IsGrounded())) AudioManager::Post(effect->Sound, &Object());
  }
  void TriggerParticleFX(FXType type) {
    const Effect* effect = Find(type);
    // A row without a particle method has a sound only.
    if (effect && effect->Particles) (this->*effect->Particles)(GetLastValidMaterial());
  }
  // The last valid ground is used, so a jump that has already left it still has a material.
  CustomMaterial GetLastValidMaterial() const { return m_CC2D->LastValidGroundEdgeInformartion().Material; }

 private:
  struct Effect {
    FXType Type;
    std::uint32_t Sound;
    void (BaseCharacterParticles::*Particles)(CustomMaterial) = nullptr;
  };
  // Searches the rows in order and returns null for None or a number without a row, which both
  // triggers take as nothing to do.
  static const Effect* Find(FXType type) {
    using E = SoundIds::EVENTS;
    using B = BaseCharacterParticles;
    // Land shares its sound with Step, and Heavy_Step with Stomp; these pairs differ only in their
    // particles.
    static const Effect Effects[] = {
        {FXType::Step, E::PLAY_SFX_FOREST_KODAMA_FOOTSTEPS, &B::PlayStepFX},
        {FXType::Jump, E::PLAY_SFX_FOREST_KODAMA_JUMP, &B::PlayJumpFX},
        {FXType::Dancing, E::PLAY_SFX_FOREST_KODAMA_DANCING},
        {FXType::AppleBranches, E::PLAY_SFX_FOREST_KODAMA_APPLE_BRANCHES},
        {FXType::Eat, E::PLAY_SFX_FOREST_KODAMA_EATING},
        {FXType::Hide, E::PLAY_SFX_FOREST_KODAMA_HIDDEN, &B::PlayHeavyStompFX},
        {FXType::Impact, E::PLAY_SFX_FOREST_KODAMA_IMPACT, &B::PlayLandFX},
        {FXType::Roll, E::PLAY_SFX_FOREST_KODAMA_ROLLING_SLIDE, &B::PlayLandFX},
        {FXType::Show, E::PLAY_SFX_FOREST_KODAMA_SHOW, &B::PlayHeavyStompFX},
        {FXType::Stomp, E::PLAY_SFX_FOREST_KODAMA_STOMP, &B::PlayHeavyStompFX},
        {FXType::WakeUp, E::PLAY_SFX_FOREST_KODAMA_WAKEUP},
        {FXType::Appear, E::PLAY_SFX_FOREST_KODAMA_APPEAR},
        {FXType::Heavy, E::PLAY_SFX_FOREST_KODAMA_HEAVY_STOMP},
        {FXType::Land, E::PLAY_SFX_FOREST_KODAMA_FOOTSTEPS, &B::PlayLandFX},
        {FXType::Heavy_Step, E::PLAY_SFX_FOREST_KODAMA_STOMP, &B::PlayHeavyStepFX},
        {FXType::Cry, E::PLAY_SFX_FOREST_KODAMA_CRY},
    };
    for (const Effect& effect : Effects)
      if (effect.Type == type) return &effect;
    return nullptr;
  }

  Ref<CharacterController2D> m_CC2D;
};
FIELDS(KodamaGameplayEventHandler, m_CC2D);
OPERATIONS(KodamaGameplayEventHandler, TriggerFX, TriggerSoundFX, TriggerParticleFX);

}  // namespace Talvo
