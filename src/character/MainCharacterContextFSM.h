#pragma once
// The girl as her contexts and everybody else see her: which way she moves, what she does, how she is turned.

#include "actors/CharacterContextFSM.h"
#include "character/CharacterStates.h"
#include "character/MainCharacterAnimations.h"
#include "character/contexts/CharacterContextHelper.h"
#include "character/contexts/CharacterContextRecords.h"
#include "save/progress/CharacterPower.h"

namespace Talvo {

class CharacterComponent;
class CharacterContextSettings;
class CharacterController2D;
class CustomInputManager;
class EnvironmentInteraction;
class GameplayEventHandler;
class VisualSingObject;

class MainCharacterContextFSM
    : public CharacterContextFSM<MainCharacterContextFSM, CharacterStates, MainCharacterAnimations> {
  COMPONENT(MainCharacterContextFSM, BaseCharacterContextFSM);

 public:
  using CharacterStates = ::Talvo::CharacterStates;

  MainCharacterContextFSM();

  // --- her parts
  CharacterComponent& Character() const { return *m_Character; }
  CharacterController2D& Controller() const { return *m_Controller; }
  const CharacterContextSettings& Settings() const { return *m_Settings; }
  EnvironmentInteraction& Environment() const { return *m_Environment; }
  ::Talvo::GameplayEventHandler& GameplayEventHandler() const { return *m_GameplayEventHandler; }
  ::Talvo::CharacterContextHelper& CharacterContextHelper() { return m_CharacterContextHelper; }
  CustomInputManager& Input() const;
  bool HasPower(CharacterPower power) const;

  // --- what she is doing
  bool IsInLightnessGlide() const { return IsInContext(CharacterStates::LightnessGlide); }
  bool IsInLightnessFlap() const { return IsInContext(CharacterStates::LightnessFlap); }
  bool IsInGroundWind() const { return IsInContext(CharacterStates::AgilityGroundWind); }
  bool IsInGroundWindWalk() const;
  bool IsInSing() const { return IsInContext(CharacterStates::SingGround); }
  bool IsInDive() const { return IsInContext(CharacterStates::DiveSwim); }
  bool IsInDiveBoost() const;
  bool IsInAgilityIdle() const;
  bool IsAgilityLanding() const;
  bool IsInHeavyGround() const { return IsInContext(CharacterStates::HeavyGround); }
  bool IsInHeavyInAir() const { return IsInContext(CharacterStates::HeavyInAir); }
  bool IsInHeavyDetransform() const;
  bool IsHeavyLanding() const;
  bool IsInHeavyLanding(float normalizedTime) const;         // and past that time of it
  bool IsInHeavyGroundTransformationLand() const;
  bool ShouldApplyHeavyWeight(float normalizedTime = 0.75f) const;
  bool IsAgilitySwimFloating() const;
  bool IsInSlideState() const;
  bool IsInSwimState() const;
  bool CameFromSwimState() const;
  bool IsGrounded() const;
  bool IsMoving() const;
  bool IsMovingHorizontally() const;
  bool CanGoToSlide() const;                                 // stands on a slide
  bool HasCollisionOnLeftSide() const;
  bool HasCollisionOnRightSide() const;
  bool NeedsToChangeGravity() const;                         // gravity flipped, and she has not yet

  // --- the stick; `canMove` is the caller's own condition
  bool HasHorizontalInput(float threshold, bool canMove = true) const;
  float HorizontalPush(float threshold) const;               // -1..1; 0 up to the threshold
  bool WantsToGoLeft(float threshold, bool canMove = true) const;
  bool WantsToGoRight(float threshold, bool canMove = true) const;
  bool CanMove(float threshold, bool canMove = true) const;  // and no wall is in the way

  // Goes there with these entry parameters; what is left out keeps its default.
  template <class Context>
  bool GoWith(const typename decltype(Context::Parameters)::Values& parameters) {
    static_cast<typename decltype(Context::Parameters)::Values&>(Context::Parameters) = parameters;
    return GoToContext(Context::StateId, false);
  }

  // --- transitions that several contexts test; true when made
  bool TryTransitionToSwim();
  bool TryTransitionToAgilitySlide();
  bool TryTransitionToSingGround();
  bool TryTransitionToAgilityGround(bool needToAutoJump = false);   // she lands

  // --- what chasers ask of her; only in a chase of that kind
  void TryGoToLightnessLoopRoll();
  void TryGoToDiveStunt();
  void SetDiveChaseAnimationSpeed(float speed);

  // --- how she is turned: the root's vertical scale follows gravity, the sprite's horizontal scale where she looks
  Vector3 Up() const;
  Vector3 Forward() const;
  bool IsLookingLeft() const;
  bool IsFlippedVertically() const;
  bool IsFlipped(float angle) const;                         // tilted by at least that many degrees
  void SwitchSpriteHorizontalOrientation();
  void SwitchSpriteVerticalOrientation();
  void SetSpriteRotationMode(const SpriteRotationSettings& settings);
  void SetSpriteRotationMode(const SpriteRotationSettings& settings, Vector2 initialForward);
  void DisableSpriteRotationMode();
  void InstantResetSpriteRotation();
  void ResetSpriteOrientation(Vector2 forward);
  void CenterChangeGravityCollider(bool centered);           // on her origin, while she turns about it
  void TurnForwardTowards(Vector2 direction, float radiansPerSecond, const SpriteRotationSettings& settings);
  void TurnSpriteOver();                                     // half a turn, about its middle
  void LetSpriteFollowFrom(const Vector3& place);            // she was moved from there at once; it takes a moment

  // --- the point that the camera follows: the middle of the sprite's square, which lies around a pivot
  static constexpr Vector2 VERCAMERAPIVOT_015{0.5f, 0.15f}, HORCAMERAPIVOT_015{0.15f, 0.5f}, CAMERAPIVOT_05{0.5f, 0.5f};
  Vector3 SpriteCenter;
  void SetCameraPivot(Vector2 pivot) { m_TargetCameraPivot = pivot; }   // for this frame
  void FlipCameraPivot();
  void FlipCameraPivotVertically();
  void NotifyTeleport();

  // --- pushes from outside: wind, and gravity while she is in the air
  Vector2 ExternalVelocity;
  void ResetExternalVelocity() { ExternalVelocity = {}; }
  void UpdateExternalVelocity(Vector2& velocity, float gravity, const ExternalVelocitySettings& settings);
  float GetSignedGravity(float gravity) const;               // negative while gravity is inverted

  bool IsMovementEnabled() const { return m_IsMovementEnabled; }
  void SetMovementEnabled(bool enabled) { m_IsMovementEnabled = enabled; }
  std::uint32_t LaunchAudioEvent(std::uint32_t eventId);

  // --- singing
  Ref<::Talvo::VisualSingObject> VisualSingObject;
  bool CanSingNextVoice = true, IsDoneSingingVoice = false, AlwaysUseFirstSingVoice = false;

  // --- saving
  void OnDeserializeGame();
  void OnResetGame();

  int GetActingStateInt() const override { return static_cast<int>(CharacterStates::Acting); }
  void SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) override;
  void OnPhysics() override { m_KnowsHerPlace = true; }      // its contacts are told before the next update
  void OnDisable() override;

 private:
  void SetAnimations(AnimationTable<MainCharacterAnimations>& animations) override;
  void SpecificAwake() override;
  void SpecificStart() override;
  void SpecificPlayAnimation() override { m_IsMovementEnabled = true; }
  bool CanTestTransitions() const override { return m_KnowsHerPlace; }
  void SpecificPreUpdateIfEngineRunning() override;
  void SpecificPostUpdateIfEngineRunning() override;

  template <class... Contexts>
  void AddContexts();
  template <class SubState>
  bool IsInSubState(CharacterStates context, SubState subState) const;   // one of that context's own enum
  SceneObject& SpriteObject() const;
  void UpdateGravityChanged();
  void UpdateSpriteRotation();
  void UpdateSpritePlace();
  void UpdateSpriteCenter();
  void UpdateCameraPivot();

  Ref<CharacterComponent> m_Character;
  Ref<CharacterController2D> m_Controller;
  Ref<CharacterContextSettings> m_Settings;
  Ref<EnvironmentInteraction> m_Environment;
  Ref<::Talvo::GameplayEventHandler> m_GameplayEventHandler;
  ::Talvo::CharacterContextHelper m_CharacterContextHelper;
  Ref<Collider> ChangeGravityCollider;                       // moves with her as gravity flips
  std::shared_ptr<AnimatorController> m_MainCharacterAnimations;   // whose clips the table is made from

  const SpriteRotationSettings* m_SpriteRotationSettings = nullptr;   // of her settings
  float m_SpriteAngleTarget = 0, m_LastSpriteAngleTarget = 0;
  Vector2 m_LastVelocity;
  Quaternion m_SpriteRotation, m_CameraPivotRotation;
  Vector2 m_CameraPivot = VERCAMERAPIVOT_015, m_TargetCameraPivot = VERCAMERAPIVOT_015;
  float m_SpriteTextureUnits = 1;                            // side of the sprite's square in the world
  bool m_IsMovementEnabled = false;
  bool m_KnowsHerPlace = false;                              // not before the areas there have noticed her
};

}  // namespace Talvo
