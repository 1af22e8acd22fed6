#pragma once
// The great eel of the cave, and each of the eels that it splits into.
//
// It swims along a path and obeys commands one after another, in the order in which the level's triggers queue them.
// While the girl is chased along the same path it is her pursuer: a bite then closes in on her first. She escapes a strong
// bite with a boost that begins while the eel draws back for it.

#include <deque>

#include "core/time/Timer.h"
#include "creatures/eels/LittleEels.h"
#include "creatures/eels/LongEelsEmitter.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

class BezierCurve;
class ChaseCharacterController;

class EelBossComponent : public Component {
  COMPONENT(EelBossComponent, Component);

 public:
  NESTED_ENUM_TABLE(Action, None = 0, Reorientate = 1, Twist = 2, StrongBite = 3, SmallBite = 4, Split = 5, Die = 6,
                    Disappear = 7);
  NESTED_ENUM_TABLE(ActionParams, None = 0, DisableLongEels = 1, LongEelsTop = 2, LongEelsBottom = 4, FewFishes = 8);
  NESTED_ENUM_TABLE(MovementType, Default = 0, CatchUp = 1, KeepDistance = 2, SwimAlong = 3);
  NESTED_ENUM_TABLE(AnimationContext, Appear = 0, Idle = 1, IdleMouth = 2, Catch = 3, Threat = 4, PrepareForBite = 5,
                    StrongBite = 6, MissedStrongBite = 7, SmallBite = 8, Reorientate = 9, Twist = 10, WaitForSplit = 11,
                    Split = 12, PrepareToDie = 13, PrepareToDieThreating = 14, Die = 15, Deactivated = 16,
                    Disappear = 17);
  struct EelAction {
    EelBossComponent::Action Action;
    int Params;                                        // ActionParams, added up
  };
  static constexpr EelAction NoAction{};

  static inline Ref<EelBossComponent> PlayerPursuer;   // the one that is after the girl on her own path

  bool OpenMouthAfterBite = false;
  float m_CatchUpDistance = 11;                        // farther behind, it swims faster than she does...
  float m_CatchUpMultiplier = 1.2f;                    // ...by this factor

  void SetNextAction(Action action, int actionParams = 0);
  // Speeds in units per second, positions as a part of the path.
  void StartChase(BezierCurve* newPath, float positionOnPath, float speed, MovementType movementType, bool appear);
  // Without a path it stays on its own. The change takes so many seconds.
  void SetMovementParameters(BezierCurve* newPath, float speed, float interpolationDuration, MovementType movementType);
  void SetOnPath(BezierCurve* newPath, float positionOnPath, float speed);
  void PrepareToDie();                                 // from now on it only obeys the command to disappear

  bool IsPursuer() const { return PlayerPursuer == this; }
  float CurrentSpeed() const;                          // units per second
  SceneObject* Head() const { return m_Head ? &m_Head->Object() : nullptr; }
  AnimationContext CurrentContext() const { return m_AnimationContext; }
  Action CurrentAction() const { return m_CurrentAction.Action; }

  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  // --- commands and what the head does (EelBossComponent.cpp) ---
  void UpdatePlayerInfo();
  void UpdateActions();
  void SetAction(EelAction action);
  void ApplyParams(int params);
  void SetAnimationContext(AnimationContext context);
  void UpdateAnimationContext();
  void UpdateStrongBite();
  void UpdateSmallBite();
  void UpdateTwist(NameId animation, float from, float to, const Curve& synchronization);
  void UpdateDeath();
  void EndBite() { SetAnimationContext(OpenMouthAfterBite ? AnimationContext::IdleMouth : AnimationContext::Idle); }
  bool IsPlaying(NameId animation) const { return m_Head->CurrentState().shortNameHash == animation.hash; }
  bool IsFinished(NameId animation) const { return IsPlaying(animation) && NormalizedTime() >= 1; }
  float NormalizedTime() const { return m_Head->CurrentState().normalizedTime; }
  void HoldGirl(bool steering, bool boost);            // what she may not do
  void StartRumble(int level, float duration);
  void StopThreat();

  // --- how it swims (EelBossMovement.cpp) ---
  struct Pace {
    float target;                                      // part of the path in a second
    float smoothTime;
  };
  float OnCurve(float speed) const;                    // units, as a part of the path
  void UpdateSpeed();
  void FollowGirl(Pace& pace);
  void SwimFreely(Pace& pace);
  void ApproachGirl(Pace& pace);
  void BiteFreely(Pace& pace);
  void LungeForward(Pace& pace, float from);
  float DistanceToGirl() const;                        // along her path, whatever she steers
  void UpdateMovement();
  void MoveBones(const Vector3& headPosition);

  // --- its parts ---
  Ref<Animator> m_Head;
  Ref<SpriteRenderer> m_HeadFrontSprite;
  Ref<SceneObject> m_RootBone;                         // its children are the bones, from the head on
  Ref<StripRenderer> m_BodyRenderer;
  std::string m_SortingLayer = "Character";
  int m_SortingOrder = 100;
  Ref<LittleEelsController> m_LittleEelsController;    // set free as it splits
  Ref<LongEelsEmitter> m_LongEelsEmitter;
  Ref<SceneObject> m_DeathCamera, m_DeathZoomOutCamera;
  std::vector<Ref<ParticleSystem>> m_FewFishesParticles, m_LoadFishesParticles;
  Ref<ParticleSystem> m_TurtleSwimParticles;
  Ref<EelBossComponent> m_EelToSync;                   // they split together

  // --- pace: units and seconds ---
  float m_SpeedSmoothTime = 0.6f;
  float m_SpeedAfterStrongBite = 6, m_SpeedAfterSmallBite = 14;
  float m_SmoothTimeAfterBite = 0.1f;
  float m_FastSmoothTime = 0.1f;                       // while it keeps its distance
  float m_ThreatSpeed = 16;
  float m_DisappearSmoothTime = 2;
  float m_SplitDeceleration = 11;
  float m_ThreatDistance = 9, m_BiteDistance = 6.1f, m_SmallBiteDistance = 7, m_DeathDistance = 4;
  float m_PrepareToDieDuration = 4;
  float m_MaxMissedStrongBiteDelay = 0.5f;

  // --- head and body ---
  Vector3 m_HeadSwingDirection{0, 1, 0};
  float m_HeadSwingAmplitude = 1, m_HeadSwingFrequency = 1, m_HeadSwingSmoothTime = 1;
  Curve m_HalfTwistSyncronization{{0, 0, 1, 1}, {1, 1, 1, 1}}, m_FullTwistSyncronization{{0, 0, 1, 1}, {1, 1, 1, 1}};
  Curve m_BiteAcceleration{{0, 0}, {1, 0}};            // how far a small bite surges ahead
  float m_BiteAccelerationScale = 1.4f;
  float m_BoneRotationSpeed = 240;                     // degrees a second
  float m_BonePropagationSpeed = 16;                   // of a twist, down the body
  float m_BoneLength = 2;
  int m_BoneMovementResolution = 4;                    // samples of the head's way in the length of a bone

  // --- state ---
  Ref<BezierCurve> m_Path;                             // none: it does nothing
  MovementType m_MovementType = MovementType::Default;
  float m_PositionOnPath = 0, m_SpeedOnCurve = 0.01f, m_CurrentSpeedOnCurve = 0, m_CurrentAcceleration = 0;
  Timer m_InterpolationTimer;                          // onto another path, or to another speed
  bool m_InterpolatePosition = false;
  Vector2 m_InitialPosition, m_InitialVelocity;
  float m_InitialSpeedOnCurve = 0;

  AnimationContext m_AnimationContext = AnimationContext::Idle;
  EelAction m_CurrentAction = NoAction;
  std::deque<EelAction> m_Actions;
  bool m_RejectNonPrioritaryActions = false;
  Timer m_MissedStrongBiteTimer, m_PrepareToDieTimer;
  bool m_CharacterStun = false;                        // by this bite
  bool m_WasPlayerInBoost = false, m_PlayerJustStartedBoost = false;
  bool m_IdleSoundLaunched = false;
  bool m_HoldsGirl = false, m_ThreatRumbles = false;   // to be given back, whatever ends the bite

  struct Sample {
    Vector3 position;
    Quaternion rotation;
  };
  std::vector<Sample> m_Samples;                       // where the head has been, in a ring
  int m_CurrentBufferIdx = 0;                          // the next to write
  std::vector<Quaternion> m_CurrentRotationOffset;     // the twist of each bone
  Quaternion m_CurrentTwistRotation, m_FromTwistRotation;
  bool m_BodyMovementEnabled = true;
  float m_HeadCurrentAngle = 0;
  bool m_HeadSwingEnable = false;
  float m_HeadSwingWeight = 0, m_HeadSwingSpeed = 0;
  float m_AnimationPathOffset = 0;                     // of the head, ahead on the path
  Vector3 m_LastPosNoOffset, m_Direction{1, 0, 0};
};

}  // namespace Talvo
