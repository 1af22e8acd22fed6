#pragma once
// A small creature that imitates the girl in the same moment: it strolls about its home until it notices her, then it
// follows her, jumps as she jumps, and is heavy while she is.

#include "character/MainCharacterStateSelection.h"
#include "core/time/Timer.h"
#include "core/triggers/ListenableTrigger.h"
#include "platform/animation/Animator.h"

namespace Talvo {

class CharacterComponent;
class CharacterController2D;

class MimicCharacterContext : public Component, public ITriggerListener {
  COMPONENT(MimicCharacterContext, Component);

 public:
  NESTED_ENUM_TABLE(AnimalState, Idle = 0, Wandering = 1, FollowingTarget = 2, Jumping = 3, Heavy = 4, Sliding = 5);

  void SetTarget(SceneObject* target);     // none: from now on its home is here. Only the girl is imitated

  void GoToIdle();
  void GoToWandering();
  void GoToTarget();
  void GoToJump() { m_State = AnimalState::Jumping; }
  void GoToHeavy();
  static float GetRandomTime(float time);  // 0..time
  AnimalState State() const { return m_State; }

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider* culprit) override;
  void OnListenedTriggerExit(ListenableTrigger&, Collider*) override {}

 private:
  void UpdateState();
  // Whether the state has changed.
  bool CheckJump();
  bool CheckHeavy();
  bool CheckFollow();
  void CheckSlide();
  bool IsOnSlide() const;
  bool IsTargetHeavy() const;
  bool MoveTo(float x, float speedFactor);   // whether it arrives in this frame
  void Decelerate();
  float RandomOffset() const;

  float Speed = 1.5f;                      // for each unit that it has to go
  float MinSpeed = 0.2f, MaxSpeed = 7;
  float MaxTargetOffset = 1;               // it follows from twice that distance
  float MinIdleTime = 1, IdleTime = 6;     // seconds; the second is the most that chance adds
  float Gravity = -18;
  float SlideSpeed = 3;
  float Jump = 0.8f;                       // height
  float Deceleration = 2;                  // part of its speed per second
  float TerminalSpeed = 10;

  Ref<Animator> m_Animator;
  Ref<CharacterController2D> m_CharacterController;
  Ref<ListenableTrigger> m_ProximityTrigger;   // may be none
  AnimalState m_State = AnimalState::Idle;
  Vector2 m_Velocity;
  float m_SlideSpeed = 0;
  Timer m_Timer;                           // of an idle
  Ref<SceneObject> m_Target;
  Ref<CharacterComponent> m_TargetCharacter;   // when that is the girl
  float m_WanderingTarget = 0;             // from its home or its target
  float m_TargetOffset = 0;
  Vector3 m_InitialPosition;               // home
  MainCharacterStateSelection m_CharacterState;   // in which it jumps
};

}  // namespace Talvo
