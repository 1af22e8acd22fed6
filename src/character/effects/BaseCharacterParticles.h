#pragma once
// What an actor stirs up as it steps, jumps and lands, by the ground it is on: a particle system at its feet, and an
// animated effect out of a small pool.

#include <memory>
#include <vector>

#include "character/effects/CharacterAnimationParticlesSettings.h"
#include "core/lines/EdgeInformation.h"
#include "platform/drawing/ParticleSystem.h"
#include "save/progress/ColorManager.h"

namespace Talvo {

class CharacterController2D;
class ParticleAnimations;

class BaseCharacterParticles : public Component {
  COMPONENT(BaseCharacterParticles, Component);

 public:
  struct ParticleSettings {
    CustomMaterial Material = CustomMaterial::Undefined;
    ColorManager::ColorType ColorGroup = ColorManager::ColorType::None;   // until it is back, the locked colours count
    ::platform::Color Color = ::platform::Color::White, LockedColor = Color, BackColor = Color, BackLockedColor = Color;
    std::shared_ptr<CharacterAnimationParticlesSettings> AnimationParticles;   // or none
    Ref<ParticleSystem> Particles;                                             // or none
    bool LoopParticles = true;
    bool PlayParticlesChildren = true;
    bool StickParticleSystemToGround = true;
    Vector3 ParticleOffset;                // as she looks to the right
    RECORD(ParticleSettings);

    ::platform::Color CurrentColor() const { return IsLocked() ? LockedColor : Color; }
    ::platform::Color CurrentBackColor() const { return IsLocked() ? BackLockedColor : BackColor; }
    bool HasAnimation() const;

   private:
    bool IsLocked() const;
  };
  using SettingsList = std::vector<ParticleSettings>;   // one for each ground that has the effect

  void PlayLandFX(CustomMaterial material);
  void PlayStepFX(CustomMaterial material) { PlayParticleFX(m_StepSettings, material); }
  void PlayJumpFX(CustomMaterial material) { PlayParticleFX(m_JumpSettings, material); }
  void PlayHeavyStepFX(CustomMaterial material) { PlayParticleFX(m_HeavyStepSettings, material); }
  void PlayHeavyStompFX(CustomMaterial material) { PlayParticleFX(m_HeavyStompSettings, material); }

  void PlayParticleFX(const SettingsList& list, CustomMaterial material);
  void PlayParticleFX(const ParticleSettings& settings);

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 protected:
  static const ParticleSettings* FindSettingsForMaterial(const SettingsList& list, CustomMaterial material);
  ParticleAnimations* GetNexParticleAnimations(const ParticleSettings& settings);   // in its colours; may be none
  static void Play(const ParticleSettings& settings);                               // its particle system

  // Left out: those of its own object.
  Ref<SpriteRenderer> m_Sprite;            // mirrored as the actor looks to the left
  Ref<CharacterController2D> m_CharacterController;
  Ref<SceneObject> m_Pivot;                // where effects begin; upside down with gravity

 private:
  ParticleAnimations* NewParticleAnimations() const;
  void PlayAnimation(const ParticleSettings& settings);

  Ref<SceneObject> m_AnimationPrefab;
  int m_AnimationsBufferLength = 2;
  float m_MinHorizontalSpeedToMove = 1.25f;   // faster landings are those on the move
  SettingsList m_LandSettings, m_LandMovingSettings, m_StepSettings, m_JumpSettings, m_HeavyStompSettings,
      m_HeavyStepSettings;
  std::vector<Ref<ParticleAnimations>> m_AllRuntimeParticleAnimations;
  int m_NextParticleAnimationsIdx = 0;     // the one handed out last
};

}  // namespace Talvo
