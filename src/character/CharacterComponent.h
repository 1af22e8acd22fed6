#pragma once
// The root of the girl, and the way to all her parts.

#include "core/Game.h"
#include "platform/animation/Animator.h"

namespace platform {
class RigidBody;
class SpriteRenderer;
}

namespace Talvo {

class CharacterAudio;
class CharacterContextSettings;
class CharacterController2D;
class CharacterParticles;
class EnvironmentInteraction;
class FirefliesController;
class FishesController;
class GameplayEventHandler;
class MainCharacterContextFSM;

class CharacterComponent : public Component {
  COMPONENT(CharacterComponent, Component);

 public:
  static constexpr int StepOrder = -100;   // her other parts ask for it as they are created

  // What she lacks is logged where it is used, and ends the running callback only.
  const Ref<MainCharacterContextFSM>& ContextFSM() const { return m_ContextFSM; }
  const Ref<CharacterController2D>& Controller() const { return m_Controller; }
  const Ref<CharacterContextSettings>& ContextSettings() const { return m_ContextSettings; }
  const Ref<CharacterParticles>& Particles() const { return m_Particles; }
  const Ref<EnvironmentInteraction>& Environment() const { return m_Environment; }
  const Ref<::Talvo::GameplayEventHandler>& GameplayEventHandler() const { return m_GameplayEventHandler; }
  const Ref<CharacterAudio>& Audio() const { return m_Audio; }
  const Ref<SpriteRenderer>& Sprite() const { return m_Sprite; }
  const Ref<FirefliesController>& Fireflies() const { return m_Fireflies; }
  const Ref<FishesController>& Fishes() const { return m_Fishes; }
  const Ref<::platform::Animator>& Animator() const { return m_Animator; }
  const Ref<::platform::Animator>& RecordedAnimator() const { return m_RecordedAnimator; }   // of scripted scenes

  void Teleport(const Vector3& position);  // with the fireflies that she carries
  void Enable(bool enable);                // all of her that moves, shows or sounds
  void ResetRecorderAnimator();            // ends a recorded clip without moving her

  void OnCreate() override;

 private:
  Ref<MainCharacterContextFSM> m_ContextFSM;
  Ref<CharacterController2D> m_Controller;
  Ref<CharacterContextSettings> m_ContextSettings;
  Ref<CharacterParticles> m_Particles;
  Ref<EnvironmentInteraction> m_Environment;
  Ref<::Talvo::GameplayEventHandler> m_GameplayEventHandler;
  Ref<CharacterAudio> m_Audio;
  Ref<SpriteRenderer> m_Sprite;
  Ref<FirefliesController> m_Fireflies;
  Ref<FishesController> m_Fishes;
  Ref<RigidBody> m_RigidBody;
  Ref<::platform::Animator> m_RecordedAnimator;
  Ref<::platform::Animator> m_Animator;
};

}  // namespace Talvo
