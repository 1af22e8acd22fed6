/*
 * Takes the girl from where she enters a trigger to a target over a set time. OnTriggerEnter notes
 * her place and starts the timer, OnUpdate sets her position and velocity while it runs, and
 * Finish ends the way and hands control back. The running timer is the only sign that a way is
 * under way, so OnUpdate and OnDisable both ask it first.
 */
#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Leads the girl to a spot as she enters, with the player's hands off.
class MoveCharacterToPosition : public Component {
  COMPONENT(MoveCharacterToPosition, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    CharacterComponent* girl = MainManager::MainCharacter();
    if (!girl || !m_Target || !Utils::IsPlayer(other.Object()) || Utils::IsPlayerInGhostMode()) return;
    if (m_DisableInput) EnableInput(false);
    m_PlayerController = girl->Controller();
    m_From = m_PlayerController->Position();
    // A negative time counts as none. With no time to spend, the first step is made at once
    // instead of in the next frame.
    m_Timer.Start(Max(m_InterpolationTime, 0.0f));
    if (m_InterpolationTime <= 0) OnUpdate();
  }

  void OnUpdate() override {
    if (!m_Timer.IsStarted()) return;
    // If she or the target is gone the way ends through Finish, or the input would stay off.
    if (!m_PlayerController || !m_Target) return Finish();
    const float ratio = m_Timer.GetProgressRatio();
    const float way = m_SmoothInterpolator ? Utils::SmoothStep(0, 1, ratio) : ratio;
    // Starts from her present values, so an axis that is not interpolated keeps the position and
    // speed it has.
    Vector3 position = m_PlayerController->Position();
    Vector2 velocity = m_PlayerController->Velocity();
    if (m_InterpolateX) {
      // The start is fixed but the target is read anew each frame, so a moving target is still
      // met: from 2 to 6, halfway is 4.
      position.x = Lerp(m_From.x, m_Target->Position().x, way);
      // Runs from the initial velocity down to 0 as the time passes, so she arrives at rest.
      velocity.x = Utils::SmoothStep(m_InitialVelocity.x, 0, ratio);
    }
    if (m_InterpolateY) {
      position.y = Lerp(m_From.y, m_Target->Position().y, way);
      velocity.y = Utils::SmoothStep(m_InitialVelocity.y, 0, ratio);
    }
    m_PlayerController->Object().SetPosition(position);
    if (m_AffectVelocity) m_PlayerController->SetVelocity(velocity);
    if (m_Timer.IsElapsed()) Finish();
  }

  // Her player does not stay without hands when the way is cut short.
  void OnDisable() override {
    if (m_Timer.IsStarted()) Finish();
  }

 private:
  void Finish() {
    m_Timer.Stop();
    // Does not ask whether this component switched the input off: with the flag set, gameplay
    // input is on afterwards in either case.
    if (m_EnableInputWhenFinished) EnableInput(true);
  }
  static void EnableInput(bool enabled) {
    if (CustomInputManager* input = MainManager::InputManager()) input->IsGameplayInputEnabled = enabled;
  }

  float m_InterpolationTime = 1;          // seconds
  Ref<SceneObject> m_Target;
  bool m_InterpolateX = true, m_InterpolateY = true;
  bool m_DisableInput = true, m_EnableInputWhenFinished = true;
  bool m_SmoothInterpolator = true;
  bool m_AffectVelocity = true;
  Vector2 m_InitialVelocity;
  Ref<CharacterController2D> m_PlayerController;
  Vector3 m_From;
  Timer m_Timer;
};
FIELDS(MoveCharacterToPosition, m_InterpolationTime, m_Target, m_InterpolateX, m_InterpolateY, m_DisableInput,
       m_EnableInputWhenFinished, m_SmoothInterpolator, m_AffectVelocity, m_InitialVelocity);

}  // namespace Talvo
