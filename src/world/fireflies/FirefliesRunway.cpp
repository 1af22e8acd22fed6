// Stars that want a firefly each.

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Graph.h"
#include "platform/physics/Collider.h"
#include "save/progress/PlayerProgressionManager.h"
#include "world/fireflies/FirefliesController.h"
#include "world/fireflies/FirefliesRunwayTarget.h"
#include "world/triggers/ActivateDeactivateComponents.h"

namespace Talvo {

// While she is here, her fireflies fly to the stars. Then the stars are judged one by one; if some stay dark, all come
// back and try again.
class FirefliesRunwayController : public Component, public Boid::IBoidReachTargetListener {
  COMPONENT(FirefliesRunwayController, Component);

 public:
  // A try goes from WaitForFireflies through Evaluate to Success or Fail, and Fail leads through
  // Cooldown to the next try. Success has no branch in OnUpdate, so it does not end by itself.
  NESTED_ENUM_TABLE(State, Idle = 0, WaitForFireflies = 1, Evaluate = 2, Success = 3, Fail = 4, Cooldown = 5,
                    Completed = 6);

  void TriggerFail() { GoToEvaluate(); }

  void OnStart() override { m_OnActivation.DoActionInverted(); }
  void OnUpdate() override {
    if (m_State == State::Evaluate) UpdateEvaluate();
    else if (m_State == State::Fail && HasPassed(m_FailedTime)) Retreat(State::Cooldown);
    else if (m_State == State::Cooldown && HasPassed(m_CooldownTime)) {
      m_Timer.Stop();
      SendFireflies();
    }
  }
  void OnTriggerEnter(Collider& other) override {
    if (Utils::IsPlayer(other.Object()) && m_State != State::Completed) SendFireflies();
  }
  void OnTriggerExit(Collider& other) override {
    if (!Utils::IsPlayer(other.Object())) return;
    Retreat(State::Idle);
    OnLeave();
  }
  // Arrivals are counted against the fireflies sent, not against the stars: with 5 stars and 3
  // sent, the third arrival starts the judging and IsFull then ends the method. When all stars are
  // served, success takes effect here, before they are judged one by one.
  void OnBoidReachTarget() override {
    if (++m_FirefliesReachCount != static_cast<int>(m_Fireflies.size())) return;
    GoToEvaluate();
    if (!IsFull()) return;
    OnRunwaySucces();
    SetUnlocked(true);
  }
  void OnDestroy() override { ReleaseFireflies(); }

 protected:
  virtual void OnRunwaySucces() {                // at once, and again when the last one has arrived
    m_OnActivation.DoAction();
    PlayerProgressionManager* progression = MainManager::PlayerProgression();
    if (m_NextNeededFireflies != -1 && progression) progression->NextNeededFireflies = m_NextNeededFireflies;
  }
  virtual void OnLeave() {
    m_OnActivation.DoActionInverted();
    SetUnlocked(false);
  }

 private:
  // Counts those sent, arrived or not. An empty entry in m_Targets or a star already taken gets no
  // firefly but still counts, and so keeps this false.
  bool IsFull() const { return m_Fireflies.size() == m_Targets.size(); }
  // The first call starts the timer and later calls ask it. A timer that already runs keeps its
  // own length.
  bool HasPassed(float seconds) {
    if (!m_Timer.IsStarted()) m_Timer.Start(seconds);
    return m_Timer.IsElapsed();
  }
  void SetUnlocked(bool unlocked) {
    if (m_ConstellationAnimator) m_ConstellationAnimator->SetBool("IsUnlocked", unlocked);
  }

  void SendFireflies() {
    ReleaseFireflies();
    CharacterComponent* girl = MainManager::MainCharacter();
    FirefliesController* carried = girl ? girl->Fireflies() : nullptr;
    // With 5 stars and 3 fireflies, just the first 3 stars are tried. If one of them is taken it
    // is skipped and the fourth is not tried instead, so fewer than 3 may go.
    const std::size_t count =
        carried ? std::min(m_Targets.size(), static_cast<std::size_t>(carried->GetNumFireflies())) : 0;
    for (std::size_t i = 0; i < count; ++i) {
      if (!m_Targets[i] || !m_Targets[i]->IsAvailable) continue;
      FireflyBoid* firefly = carried->SendAvailableFireflyToPath(*m_Targets[i]);
      // It may have been called away from another star: all others are busy.
      if (!firefly || std::find(m_Fireflies.begin(), m_Fireflies.end(), firefly) != m_Fireflies.end()) continue;
      firefly->ListenReachTarget(*this);
      m_Fireflies.push_back(firefly);
    }
    // With none on the way, no arrival would start the judging.
    if (m_Fireflies.empty()) return GoToEvaluate();
    if (!m_WaitForFirefliesToArrive && IsFull()) OnRunwaySucces();
    m_State = State::WaitForFireflies;
  }

  // The timer is stopped so that the next update judges the first star at once instead of waiting
  // out an older delay.
  void GoToEvaluate() {
    SetFireflyCountSwitch(static_cast<int>(m_Fireflies.size()));
    m_State = State::Evaluate;
    m_EvaluationCount = 0;
    m_Timer.Stop();
  }

  void UpdateEvaluate() {
    // Between two stars the update just waits. The frame that stops the timer judges nothing; the
    // next one does.
    if (m_Timer.IsStarted()) return m_Timer.StopIfElapsed();
    m_Timer.Start(m_EvaluationTime);
    if (m_EvaluationCount < m_Targets.size()) {
      if (FirefliesRunwayTarget* target = m_Targets[m_EvaluationCount]) {
        if (target->IsAvailable) target->PlayFail();
        else target->PlaySuccess();
        AudioManager::Post(target->IsAvailable ? m_TargetFailSound : m_TargetSuccessSound);
      }
      ++m_EvaluationCount;
    }
    // The last star and the outcome share one update: 3 stars at 0.25 seconds are judged at about
    // 0, 0.25 and 0.5, and the state changes with the third.
    if (m_EvaluationCount < m_Targets.size()) return;
    m_State = IsFull() ? State::Success : State::Fail;
    if (IsFull()) AudioManager::Post(m_RunwaySuccessSound);
  }

  void Retreat(State next) {
    // Has to come before ReleaseFireflies, which sets the count to zero.
    if (m_FirefliesReachCount > 0) AudioManager::Post(m_FirefliesBackSound);
    ReleaseFireflies();
    m_Timer.Stop();
    m_State = next;
  }
  void ReleaseFireflies() {                      // they go home
    m_FirefliesReachCount = 0;
    // The member is emptied before the loop, so a callback out of FinishPath cannot disturb the
    // iteration. Listening ends before the path does, so that finishing is not counted as an
    // arrival.
    for (const Ref<Boid>& firefly : std::exchange(m_Fireflies, {})) {
      if (!firefly) continue;
      firefly->ReleaseReachTarget(*this);
      firefly->FinishPath();
    }
  }

  std::vector<Ref<FirefliesRunwayTarget>> m_Targets;   // judged in this order
  float m_EvaluationTime = 0.25f;                // seconds for each
  float m_FailedTime = 0.5f, m_CooldownTime = 3;
  ActivateDeactivateComponents m_OnActivation;   // while it has all of them
  AudioEventRef m_RunwaySuccessSound, m_FirefliesBackSound, m_TargetSuccessSound, m_TargetFailSound;
  Ref<Animator> m_ConstellationAnimator;
  int m_NextNeededFireflies = -1;                // from then on; -1: as before
  bool m_WaitForFirefliesToArrive = false;

  std::vector<Ref<Boid>> m_Fireflies;            // sent; still hers
  int m_FirefliesReachCount = 0;
  State m_State = State::Idle;
  Timer m_Timer;
  std::size_t m_EvaluationCount = 0;
};
FIELDS(FirefliesRunwayController, m_Targets, m_EvaluationTime, m_FailedTime, m_CooldownTime, m_OnActivation,
       m_RunwaySuccessSound, m_FirefliesBackSound, m_TargetSuccessSound, m_TargetFailSound, m_ConstellationAnimator,
       m_NextNeededFireflies, m_WaitForFirefliesToArrive);
OPERATIONS(FirefliesRunwayController, TriggerFail);

// Tells the story, and keeps what it has done.
class FirefliesTotemController : public FirefliesRunwayController {
  COMPONENT(FirefliesTotemController, FirefliesRunwayController);

  static constexpr std::string_view kEVENT_TO_START = "TRIGGER";

 protected:
  // One flight may call this twice, on sending and on the last arrival, so the graph may get the
  // event twice. It goes out before the activation actions.
  void OnRunwaySucces() override {
    if (m_FSMToSendEvent) m_FSMToSendEvent->SendEvent(kEVENT_TO_START);
    FirefliesRunwayController::OnRunwaySucces();
  }
  // Leaving neither reverts the activation nor locks the constellation again; the fireflies still
  // go home, through Retreat in OnTriggerExit.
  void OnLeave() override {}

 private:
  Ref<Graph> m_FSMToSendEvent;
};
FIELDS(FirefliesTotemController, m_FSMToSendEvent);

}  // namespace Talvo
