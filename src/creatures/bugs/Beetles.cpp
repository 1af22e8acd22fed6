/*
 * Two state machines work together here. A beetle waits to be revealed, then for its animator to
 * reach Idle, and after that makes single trips between its two targets when told to. The
 * controller polls the states of a pair, sends them off with MoveToNextTarget, waits until neither
 * is moving and lets a cooldown pass. A beetle flips IsOnTop on arrival, and the controller reads
 * that flag to tell whether the two are level.
 */
#include "character/Girl.h"
#include "core/boot/MainManager.h"
#include "core/lines/CustomEdgeCollider.h"
#include "core/time/Easing.h"
#include "core/time/Timer.h"
#include "creatures/ProximityLoop.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"
#include "world/sing/BaseSingColorComponent.h"

namespace Talvo {

// A big beetle that becomes a lift. Revealed, it opens its wings and lets her stand on its back.
class BeetleBehaviour : public BaseSingColorComponent {
  COMPONENT(BeetleBehaviour, BaseSingColorComponent);

 public:
  NESTED_ENUM_TABLE(State, Deactivated = 0, Waiting = 1, Moving = 2);

  bool IsOnTop = false;                    // of its way
  State CurrentState() const { return m_CurrentState; }
  void MoveToNextTarget(float duration) {
    // The state changes at once, though the trip may begin up to half a second later, so the
    // controller counts the delay as part of the trip. A pair sent together draws two delays and
    // so need not set off in step.
    m_CurrentState = State::Moving;
    m_MovementTimer.StartWithDelay(duration, Random::Shared().Range(0.0f, 0.5f));
  }

  void OnStart() override {
    for (CustomEdgeCollider* line : m_Colliders)
      if (line) line->Disable();
  }
  void OnUpdate() override {
    if (m_CurrentState == State::Deactivated) Settle();
    else if (m_CurrentState == State::Moving) Move();
    const bool near = SqrDistanceToGirl(Position()) <= AudioRadius * AudioRadius;
    m_MoveSound.Update(near && m_CurrentState != State::Deactivated, PlayMoveSound, StopMoveSound);
  }
  // Updates cease while it is disabled, so the move loop is told here that it is no longer wanted.
  void OnDisable() override { m_MoveSound.Update(false, PlayMoveSound, StopMoveSound); }

 protected:
  void OnCoverageUpdate(float percentage) override { m_SingableSpriteOn->color.a = percentage; }
  void OnDiscovered() override {
    Wake("Activate");
    if (CustomInputManager* input = MainManager::InputManager())
      input->StartRumble(2, 1, CustomInputManager::RumblePriority::Medium);
  }
  void AfterDeserialize() override {
    if (IsDiscovered()) Wake("Idle");
  }

 private:
  void Wake(const char* animation) {
    m_Animator->Play(animation);
    m_SingableSpriteOn->Object().SetActive(false);
  }
  void Settle() {
    // Until the animator is in Idle the lines stay off and the state stays Deactivated, so the
    // controller does not send off a beetle that is still opening.
    if (!m_Animator->CurrentState().IsName("Idle")) return;
    m_CurrentState = State::Waiting;
    for (CustomEdgeCollider* line : m_Colliders)
      if (line) line->Enable();
  }
  void Move() {
    const Vector3& top = m_TopTarget->Position();
    const Vector3& bottom = m_BottomTarget->Position();
    // A quarter of the way through the time the easing gives 2 * 0.25 * 0.25 = 0.125, an eighth of
    // the distance.
    const float progress = Utils::Easing::EaseInOutQuad(m_MovementTimer.GetProgressRatio());
    // IsOnTop still names the end the trip started from; it flips below, on arrival.
    Object().SetPosition(IsOnTop ? Lerp(top, bottom, progress) : Lerp(bottom, top, progress));
    if (!m_MovementTimer.IsElapsed()) return;
    m_MovementTimer.Stop();
    IsOnTop = !IsOnTop;
    m_CurrentState = State::Waiting;
    m_Animator->Play("Idle");
  }

  Ref<SceneObject> m_TopTarget, m_BottomTarget;
  Ref<Animator> m_Animator;
  Ref<SpriteRenderer> m_SingableSpriteOn;  // its colours, which the song brings out
  std::vector<Ref<CustomEdgeCollider>> m_Colliders;
  AudioEventRef PlayMoveSound, StopMoveSound;
  float AudioRadius = 20;
  ProximityLoop m_MoveSound;
  State m_CurrentState = State::Deactivated;
  Timer m_MovementTimer;
};
FIELDS(BeetleBehaviour, IsOnTop, m_TopTarget, m_BottomTarget, m_Animator, m_SingableSpriteOn, m_Colliders,
       PlayMoveSound, StopMoveSound, AudioRadius);

// Sends two of them up and down. The bottom one leads; the top one falls in step once they are level.
class BeetlesController : public Component {
  COMPONENT(BeetlesController, Component);

 public:
  NESTED_ENUM_TABLE(State, Cooldown = 0, Move = 1);

  void OnUpdate() override {
    using Beetle = BeetleBehaviour::State;
    if (m_CurrentState == State::Move) {
      if (m_BottomBeetle->CurrentState() == Beetle::Moving || m_TopBeetle->CurrentState() == Beetle::Moving) return;
      m_CurrentState = State::Cooldown;
      return m_CooldownTimer.Start(CooldownTime);
    }
    // A timer that was not started does not cool, so the first trip waits for the bottom beetle
    // alone.
    const bool cools = m_CooldownTimer.IsStarted() && !m_CooldownTimer.IsElapsed();
    if (cools || m_BottomBeetle->CurrentState() != Beetle::Waiting) return;
    // Say the bottom one is down and the top one up: the bottom one rises alone, both are then on
    // top, and from the next trip on they go together.
    if (m_TopBeetle->CurrentState() == Beetle::Waiting && m_TopBeetle->IsOnTop == m_BottomBeetle->IsOnTop)
      m_TopBeetle->MoveToNextTarget(MovementDuration);
    m_BottomBeetle->MoveToNextTarget(MovementDuration);
    m_CurrentState = State::Move;
  }

 private:
  float MovementDuration = 2, CooldownTime = 2;   // seconds
  Ref<BeetleBehaviour> m_TopBeetle, m_BottomBeetle;
  State m_CurrentState = State::Cooldown;
  Timer m_CooldownTimer;
};
FIELDS(BeetlesController, MovementDuration, CooldownTime, m_TopBeetle, m_BottomBeetle);

}  // namespace Talvo
