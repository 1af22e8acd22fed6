/*
 * Declares the companion's states and animations and the body its contexts act through. A context
 * reads its wishes from AIComponent, turns them into a part of full speed with Steer and moves the
 * Controller with Fall; facing is read from and written to the scale of m_Transform. These
 * references are used without a check, so mind, controller and transform have to be set before a
 * context begins.
 */
#pragma once
// The companion's body. Its contexts do what its mind (KodamaAIComponent) asks for. It looks to the right as long as
// its scale is positive.

#include "actors/CharacterContextFSM.h"
#include "creatures/companion/KodamaSettings.h"

namespace platform {
class SpriteRenderer;
}

namespace Talvo {

class CharacterController2D;
class KodamaAIComponent;

ENUM_TABLE(KodamaCharacterStates, Ground = 0, InAir = 50, Slide = 100, SlideInAir = 110, HeavyGround = 150,
           HeavyInAir = 200, PickupApple = 250, Acting = 1000);

ENUM_TABLE(KodamaCharacterAnimation, Kodama_Agility_Ground_Idle = 0, Kodama_Agility_Ground_Idle_ChangeDir = 1,
           Kodama_Agility_Ground_Run = 2, Kodama_Agility_Ground_Run_Tr_Idle = 3, Kodama_Agility_NoticeMe = 4,
           Kodama_Agility_Ground_Tr_Hidden = 5, Kodama_Agility_Hidden_Tr_Ground = 6, Kodama_Agility_Ground_Land = 7,
           Kodama_Agility_Ground_Land_Tr_Run = 8, Kodama_Agility_Ground_Flat_In = 9,
           Kodama_Agility_Ground_Flat_Out = 10, Kodama_Agility_InAir_In = 11, Kodama_Agility_InAir_Arc = 12,
           Kodama_Agility_InAir_Fall = 13, Kodama_Agility_EatApple_Pickup = 14, Kodama_Agility_EatApple_Action = 15,
           Kodama_Agility_Slide_Loop = 16, Kodama_Heavy_Ground_Idle = 17, Kodama_Heavy_Ground_Blink = 18,
           Kodama_Heavy_Ground_Transformation = 19, Kodama_Heavy_InAir_Transformation = 20,
           Kodama_Heavy_InAir_Landing = 21, Kodama_Heavy_InAir_Fall = 22, Kodama_Heavy_Tr_Ground = 23,
           Kodama_Heavy_Tr_Slide = 24, Kodama_Heavy_Slide_Loop = 25, Kodama_Heavy_Walk = 26,
           Kodama_Heavy_Walk_Tr_Agility = 27, Kodama_Heavy_Walk_Tr_Idle = 28, Kodama_Heavy_Tr_Walk = 29,
           Kodama_Agility_Ground_HiddenScared = 30);

class KodamaContextFSM : public CharacterContextFSM<KodamaContextFSM, KodamaCharacterStates, KodamaCharacterAnimation> {
  COMPONENT(KodamaContextFSM, BaseCharacterContextFSM);

 public:
  static constexpr int StepOrder = 11;           // does at once what its mind decides
  using CharacterStates = KodamaCharacterStates;

  KodamaSettings Settings;

  KodamaAIComponent& AIComponent() const { return *m_AIComponent; }
  CharacterController2D& Controller() const { return *m_Controller; }
  // Handed out as a pointer that may be null, while the two above are dereferenced at once.
  SpriteRenderer* Sprite() const { return m_Sprite; }
  // Keeps a transform that is already set, so calling it again changes nothing.
  void CacheTransform() { if (!m_Transform) m_Transform = &Object(); }

  bool IsLookingLeft() const { return m_Transform->LocalScale().x < 0; }
  bool IsLookingAtTarget() const;                // without one it does
  void SwitchSpriteHorizontalOrientation();
  // Turns only when it looks away, so calling it repeatedly does not flip it back and forth;
  // without a target it stays as it is.
  void LookAtTarget() { if (!IsLookingAtTarget()) SwitchSpriteHorizontalOrientation(); }
  bool IsMovingHorizontally() const;

  bool IsInHeavyGround() const { return IsInContext(CharacterStates::HeavyGround); }
  bool IsInHeavyAir() const { return IsInContext(CharacterStates::HeavyInAir); }
  bool IsInHeavy() const { return IsInHeavyGround() || IsInHeavyAir(); }
  bool IsInHeavyLanding() const;                 // comes down, or stamps as it grows heavy

  bool TryTransitionToSlide();                   // true when it stands on a slide

  // Steps that several contexts share. `part` is the signed part of a full speed.
  template <class MoveSettings>
  void Steer(float& part, float push, const MoveSettings& settings) const {
    // No push counts as going against the movement, so it brakes at the opposite rate.
    const bool goesOn = push != 0 && IsMovingTo(push);
    const float rate = goesOn ? settings.HorizontalAcceleration : settings.HorizontalOppositeAcceleration;
    // With a part of 0.5 and a step of 0.1, a push of 1 at a rate of 2 gives 0.7, and a push of -1
    // at a rate of 4 gives 0.1. It does not go past the push.
    part = MoveTowards(part, push, rate * Utils::DeltaTime);
  }
  // Speeds are per second and up is positive. Pass the controller's own vertical velocity to go on
  // falling, or a new one with `jumping` to leave the ground.
  void Fall(float horizontalSpeed, float verticalSpeed, float gravity, bool jumping = false);

  int GetActingStateInt() const override { return static_cast<int>(CharacterStates::Acting); }
  void SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) override;

 private:
  void SetAnimations(AnimationTable<KodamaCharacterAnimation>& animations) override;
  void SpecificAwake() override;
  bool IsMovingTo(float side) const;

  std::shared_ptr<AnimatorController> m_KodamaAnimations;   // whose clips the table is made from
  Ref<CharacterController2D> m_Controller;
  Ref<KodamaAIComponent> m_AIComponent;
  Ref<SpriteRenderer> m_Sprite;
  Ref<SceneObject> m_Transform;
};

}  // namespace Talvo
