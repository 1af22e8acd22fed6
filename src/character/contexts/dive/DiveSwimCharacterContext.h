#pragma once
// The girl diving: free in every direction, with a boost.

#include "character/contexts/dive/DiveContext.h"
#include "platform/physics/Physics.h"
#include "world/water/WaterArea.h"

namespace Talvo {

struct DiveSwimSettings {
  float AbsorbCharacterForce = 3;                 // lowest speed into the water as she enters
  float AbsorbCharacterTime = 0.5f;               // seconds in which she cannot steer out again
  float InputAcceleration = 13.64f;               // units per second squared
  float DragFactor = 2.5f;                        // part of the velocity lost per second
  float EnterWaterDecelerationPercentage = 0.65f; // factor of her velocity as she enters
  float MaxSpeed = 5;                             // units per second
  float MinInputToMove = 0.35f;
  float BoostInputAcceleration = 36;
  float BoostSpeedMultiplier = 10;                // of the velocity, in each frame
  float BoostCooldown = 1.5f;                     // seconds from one boost to the next
  float BoostMaxSpeed = 13;
  float BoostDuration = 0.5f;
  float BoostInertiaDuration = 0.8f;              // seconds until the highest speed is the usual one again
  SpriteRotationSettings SpriteRotation;
  SpriteRotationSettings InterpolatedTurnSpriteRotation;
  float MinAngleToSmallTurn = 10;                 // degrees from where she looks to the stick
  float AngleToEndSmallTurn = 30;
  float MinAngleTo135Turn = 120;
  float MinAngleTo180Turn = 160;
  float TurnDragFactor = 12.5f;                   // per second, as a big turn begins
  float TurnStopNormalizedTime = 0.3f;            // of the turn, until when that drag acts
  float MaxDistanceFromDiveable = 0.2f;           // units outside the diveable water
  float StayInWaterForceMultiplier = 30;          // pull back for each unit outside
  float StayInWaterMaxForce = 12.5f;
  float ExitWaterMinInputValue = 0.45f;           // a push out of the water that counts
  float ExitWaterMinVelocity = 3;
  float MinAngleToFlip = 95;                      // degrees from upright at which she is upside down
  Vector2 TimerRangeToFlip{0.35f, 1.5f};          // seconds until she rights herself
  float ProbabilityOfIdleTrSwimAnimation = 0.3f;
  RECORD(DiveSwimSettings);
};

ENUM_TABLE(DiveSwimAnimationState, None = 0, WaitForEntryBoostEnd = 10, Transform = 20, Transform_From_Heavy = 25,
           Idle = 30, Idle_Tr_Swim = 40, Swim = 50, Swim_Tr_Idle = 60, Boost = 70, Turn = 80, SmallTurnUpIn = 90,
           SmallTurnUpLoop = 100, SmallTurnUpOut = 110, SmallTurnDownIn = 120, SmallTurnDownLoop = 130,
           SmallTurnDownOut = 140, Flip = 150);

class DiveSwimCharacterContext : public DiveContext<CharacterStates::DiveSwim, DiveSwimAnimationState> {
 public:
  using DiveContext::DiveContext;
  void Begin() override;
  void Update() override;
  void TestTransitions() override;
  void End(CharacterStates nextStateID) override;

 private:
  using State = DiveSwimAnimationState;
  enum class TurnType { None, SmallTurnUp, SmallTurnDown, Turn135, TurnMinus135, Turn180 };

  // --- movement
  ColliderDistance DistanceToDiveable() const;       // not valid where she may dive everywhere
  void Accelerate(const ColliderDistance& diveable);
  float CalculateMaxSpeed();
  Vector2 CheckDiveableArea(Vector2 velocity, const ColliderDistance& diveable) const;
  void KeepHeadOutOfRock() const;
  bool HasEnoughInputToMove() const;
  bool WantsToGoToIdle() const { return !Owner.IsMoving() || !HasEnoughInputToMove(); }

  // --- turns
  void UpdateTurnType();
  bool WantsToBigTurn() const { return m_TurnType >= TurnType::Turn135; }
  bool WantsToTurn(TurnType type) const { return m_TurnType == type; }
  bool IsUpsideDown() const;                         // as gravity goes
  void TurnLevel();                                  // at rest

  // --- sub-states
  void UpdateAnimationState() override;
  void ContinueState();                              // what the current one does by itself
  void ContinueTransform();
  void ContinueTurn();
  bool ReactsInTurn() const;
  State NextState() const;                           // None: the current one goes on
  State EntryState() const;
  State NextStateOfTransform() const;
  State NextStateOfTurn() const;
  State Settle() const;                              // after a turn or a flip
  State SmallTurn(State otherwise) const;
  void EnterState(State state) override;
  void ExitState(State state) override;
  bool ComesHeadFirst() const;                       // into the water
  void EnterTransform();
  void LookAhead();                                  // out of a transformation
  void EnterTurn();
  void EndTurn();
  void EnterBoost();
  SubStateTable SubStates() const override;
  SynchTable Synchs() const override;
  int TrySynchAnimations(Animation nextAnimation) override;

  Vector2 m_Velocity;
  bool m_Boosts = false;                             // the next step is one of a boost
  Timer m_BoostTimer, m_BoostInertiaTimer;
  Timer m_AbsorbingTimer;                            // while it runs she cannot steer out of the water
  Ref<WaterArea> m_TriggeredWater;                   // that she is in, or was in last
  TurnType m_TurnType = TurnType::None;              // that the stick asks for
  Vector2 m_TurnDirection;                           // of the current big turn
};

}  // namespace Talvo
