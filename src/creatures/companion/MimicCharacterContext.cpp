/*
 * Moves a small creature with a state machine that sets a velocity and hands it to a
 * CharacterController2D. In each frame UpdateState lets the current state choose the velocity or
 * change the state; OnUpdate then adds gravity, moves, and reads the velocity back for animation
 * and facing. The checks for jumping, heaviness and following switch the state themselves and
 * report it, so callers stop at the first that succeeds. SetTarget decides what they look at, and
 * jumps and heaviness are copied only from the main character. Two helper components copy a sprite
 * and redirect mimics.
 */
#include "creatures/companion/MimicCharacterContext.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/Moves.h"
#include "character/contexts/agility/AgilityInAirCharacterContext.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"
#include "world/movers/ClampPosition.h"

namespace Talvo {

FIELDS(MimicCharacterContext, Speed, MinSpeed, MaxSpeed, MaxTargetOffset, MinIdleTime, IdleTime, Gravity, SlideSpeed,
       Jump, Deceleration, TerminalSpeed);

// Lies below the default MinSpeed of 0.2, so even the slowest walk that MoveTo asks for moves the
// feet.
constexpr float LeastWalk = 0.15f;   // units per second; slower, its feet rest

void MimicCharacterContext::OnCreate() {
  m_CharacterController = GetComponent<CharacterController2D>();
  m_Animator = Object().GetInChildren<Animator>();
  m_ProximityTrigger = Object().GetInChildren<ListenableTrigger>();
  m_CharacterState = {.m_WaitForCharacterState = true,
                      .m_SelectedState = CharacterStates::AgilityInAir,
                      .m_SelectedCustomState = static_cast<int>(AgilityInAirAnimationState::Tr_In) + 1};
  m_InitialPosition = Position();
  GoToIdle();
}

void MimicCharacterContext::OnEnable() {
  if (m_ProximityTrigger) m_ProximityTrigger->RegisterListener(*this);
}
void MimicCharacterContext::OnDisable() {
  if (m_ProximityTrigger) m_ProximityTrigger->UnregisterListener(*this);
}

void MimicCharacterContext::OnListenedTriggerEnter(ListenableTrigger&, Collider* culprit) {
  // Only while there is no target, so whoever is noticed first stays the target until SetTarget is
  // called from elsewhere.
  if (!m_Target && culprit && Utils::IsPlayer(culprit->Object())) SetTarget(&culprit->Object());
}

void MimicCharacterContext::SetTarget(SceneObject* target) {
  CharacterComponent* girl = MainManager::MainCharacter();
  const bool isGirl = target && girl && target->IsChildOf(girl->Object());
  m_TargetCharacter = isGirl ? girl : nullptr;
  m_Target = isGirl ? &girl->Object() : target;
  if (target) return GoToTarget();
  m_InitialPosition = Position();
  GoToWandering();
}

// --- the frame ---------------------------------------------------------------------------------------------------

void MimicCharacterContext::OnUpdate() {
  m_CharacterController->State().Breaking = false;
  // Read before UpdateState, which sets the jump speed and leaves Jumping in the same call. Read
  // after it, the flag would miss the frame that has the speed.
  const bool jumps = m_State == AnimalState::Jumping;
  UpdateState();

  const float dt = Utils::DeltaTime;
  // Gravity goes into this frame's move: with a dt of 0.02 it adds -0.36 to the vertical speed.
  // The velocity is then taken from the controller, so the next frame builds on what it reports
  // and not on what was asked.
  m_CharacterController->Move((m_Velocity + Vector2(0, Gravity * dt)) * dt, jumps);
  m_Velocity = m_CharacterController->Velocity();
  m_Velocity.y = Clamp(m_Velocity.y, -TerminalSpeed, TerminalSpeed);
  m_Animator->SetBool("Walks", std::fabs(m_Velocity.x) > LeastWalk);

  Vector3 scale = Object().LocalScale();
  scale.x = std::fabs(scale.x) * Sign(m_Velocity.x);
  Object().SetLocalScale(scale);
}

void MimicCharacterContext::UpdateState() {
  switch (m_State) {
    case AnimalState::Idle:
      Decelerate();
      if (!CheckJump() && !CheckHeavy() && !CheckFollow() && m_Timer.IsElapsed()) GoToWandering();
      return;
    case AnimalState::Wandering:
      if (CheckJump() || CheckHeavy() || CheckFollow()) return;
      if (MoveTo((m_Target ? m_Target->Position() : m_InitialPosition).x + m_WanderingTarget, Speed * 0.5f)) GoToIdle();
      return CheckSlide();
    case AnimalState::FollowingTarget:
      if (CheckJump() || CheckHeavy()) return;
      if (!m_Target || MoveTo(m_Target->Position().x + m_TargetOffset, Speed)) GoToIdle();
      return CheckSlide();
    case AnimalState::Jumping:
      // The speed needs ground, but the state moves on either way, so a jump that comes while it
      // is in the air is dropped.
      if (m_CharacterController->IsGrounded()) m_Velocity.y = JumpSpeed(Jump, -Gravity);
      m_State = AnimalState::FollowingTarget;
      m_Timer.Stop();
      return;
    case AnimalState::Heavy:
      m_Velocity.x = 0;
      // Set again in each heavy frame, because OnUpdate clears it before UpdateState.
      m_CharacterController->State().Breaking = true;
      if (IsTargetHeavy()) return;
      m_Animator->Play("Mimic_Idle");
      return GoToIdle();
    case AnimalState::Sliding:
      if (m_CharacterController->GroundEdgeInformation()) m_Velocity.x = m_SlideSpeed;
      if (IsOnSlide()) return;
      m_CharacterController->ActivateController(CharacterController2D::ControllerType::Ground, false);
      return GoToIdle();
  }
}

// --- from state to state -----------------------------------------------------------------------------------------

float MimicCharacterContext::GetRandomTime(float time) { return time * Random::Shared().Value(); }
float MimicCharacterContext::RandomOffset() const { return Random::Shared().Range(-MaxTargetOffset, MaxTargetOffset); }

void MimicCharacterContext::GoToIdle() {
  m_State = AnimalState::Idle;
  m_Timer.Start(MinIdleTime + GetRandomTime(IdleTime));
}

void MimicCharacterContext::GoToWandering() {
  m_State = AnimalState::Wandering;
  m_WanderingTarget = RandomOffset();
}

void MimicCharacterContext::GoToTarget() {
  m_State = AnimalState::FollowingTarget;
  m_TargetOffset = RandomOffset();
}

void MimicCharacterContext::GoToHeavy() {
  m_Animator->Play("Mimic_Heavy");
  m_State = AnimalState::Heavy;
  m_Velocity.y = -2;
}

bool MimicCharacterContext::CheckJump() {
  const bool jumps = m_TargetCharacter && m_CharacterState.IsValidated();
  if (jumps) GoToJump();
  return jumps;
}

bool MimicCharacterContext::IsTargetHeavy() const {
  const MainCharacterContextFSM* girl = m_TargetCharacter ? m_TargetCharacter->ContextFSM() : nullptr;
  return girl && (girl->IsInHeavyGround() || girl->IsInHeavyInAir());
}

bool MimicCharacterContext::CheckHeavy() {
  const bool heavy = IsTargetHeavy();
  if (heavy) GoToHeavy();
  return heavy;
}

bool MimicCharacterContext::CheckFollow() {
  // The gap keeps it from starting and stopping at one border: by default it aims for a point
  // within 1 of the target and sets off again only beyond 2.
  const bool follows = m_Target && std::fabs(m_Target->Position().x - Position().x) > 2 * MaxTargetOffset;
  if (follows) GoToTarget();
  return follows;
}

bool MimicCharacterContext::IsOnSlide() const {
  const std::optional<EdgeInformation>& ground = m_CharacterController->GroundEdgeInformation();
  return ground && ground->IsSlide();
}

void MimicCharacterContext::CheckSlide() {
  if (!IsOnSlide()) return;
  m_CharacterController->ActivateController(CharacterController2D::ControllerType::Slide, false);
  m_SlideSpeed = m_CharacterController->GroundEdgeInformation()->Normal.x >= 0 ? SlideSpeed : -SlideSpeed;
  m_State = AnimalState::Sliding;
}

// --- speed -------------------------------------------------------------------------------------------------------

bool MimicCharacterContext::MoveTo(float x, float speedFactor) {
  // A goal outside the limits is replaced by the closest one inside, so it can arrive there and
  // need not push on against the border.
  if (const auto* limits = GetComponent<ClampPosition>()) x = limits->ClosestX(x);
  const float way = x - Position().x, dt = Utils::DeltaTime;
  // The speed grows with the way and is then limited: with a factor of 1.5, 2 units give 3 per
  // second, 10 give 7 and not 15, and 0.1 gives 0.2 and not 0.15.
  const float speed = Clamp(std::fabs(way) * speedFactor, MinSpeed, MaxSpeed);
  const bool arrives = dt > 0 && std::fabs(way) < speed * dt;
  // The last step gets just the speed that ends on x. Arriving requires a dt above 0, which also
  // keeps the division valid.
  m_Velocity.x = arrives ? way / dt : speed * Sign(way);
  return arrives;
}

void MimicCharacterContext::Decelerate() {
  m_Velocity -= m_Velocity * (Deceleration * Utils::DeltaTime);
  // Taking off a share each frame only creeps towards 0, so below about 0.32 units per second, the
  // root of 0.1, it is stopped outright.
  if (LengthSquared(m_Velocity) < 0.1f) m_Velocity = {};
}

// --- what goes with it -------------------------------------------------------------------------------------------

// Looks like somebody else.
class MimicSpriteComponent : public Component {
  COMPONENT(MimicSpriteComponent, Component);

 public:
  void OnLateUpdate() override {
    // Done late, so that a sprite set during the frame's normal updates is copied in the same
    // frame.
    if (m_SelfSpriteRenderer && m_TargetSpriteRenderer) m_SelfSpriteRenderer->sprite = m_TargetSpriteRenderer->sprite;
  }

 private:
  Ref<SpriteRenderer> m_SelfSpriteRenderer, m_TargetSpriteRenderer;
};
FIELDS(MimicSpriteComponent, m_SelfSpriteRenderer, m_TargetSpriteRenderer);

// A mimic that comes here has something else to follow.
class ChangeMimicTargetTrigger : public Component {
  COMPONENT(ChangeMimicTargetTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    // Target may be none; the mimic then makes the place where it came in its home and wanders
    // there.
    if (auto* mimic = other.GetComponent<MimicCharacterContext>()) mimic->SetTarget(Target);
  }

 private:
  Ref<SceneObject> Target;
};
FIELDS(ChangeMimicTargetTrigger, Target);

}  // namespace Talvo
