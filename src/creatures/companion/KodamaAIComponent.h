#pragma once
// The companion's mind. It follows the girl, or whatever else its settings name, goes to apples first, and copies her
// jumps and her weight a moment later. Its body asks for `HorizontalInput` and `TargetAction`, and consumes an action
// when it does it.

#include <array>

#include "core/time/Timer.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

class AppleObject;
class KodamaContextFSM;
class KodamaManager;

class KodamaAIComponent : public PersistentComponent {
  COMPONENT(KodamaAIComponent, PersistentComponent);

 public:
  static constexpr int StepOrder = 10;           // after the girl, before its own body

  NESTED_ENUM_TABLE(AIState, None = 0, Following = 1);
  NESTED_ENUM_TABLE(Action, None = 0, Jump = 1, Heavy = 2, PickupApple = 3, NoticeMe = 4, Friendship = 5, Clear = 6,
                    Hide = 7);

  struct KodamaAISettings {
    bool FollowPlayer = false;
    bool FollowTargetNotMoving = false;          // has a target, but never walks there
    Ref<SceneObject> TargetObject;               // when it is not the girl
    float DistanceToTarget = 2;                  // from which it follows
    float MinDelay = 0.45f, MaxDelay = 0.75f;    // seconds until it reacts
    bool CanJump = false, CanHeavy = false;      // copies her
    bool HideOnPlayerApproach = false;
    float DistanceToHide = 1;                    // to each side; twice as far up and down
    Action ActionOnTargetReach = Action::None;
    bool LoopActionForever = false;
    Ref<AppleObject> TargetApple;                // lies there from the moment on when these settings are applied
    Color Tint = Color::White;
    bool ChangeSortingLayer = false;
    std::string SortingLayer = "Character";
    int SortingOrder = -20;
    bool CanDoNoticeMe = false;                  // waves when it has nothing to do
    float SizeMultiplier = 0;                    // 0: the usual size
    bool ClearAvailableApples = false;           // for the sequence that applies these settings
    RECORD(KodamaAISettings);
  };
  static KodamaAISettings DefaultFollowPlayerSettings, EndingSettings;

  void SetCurrentSettings(const KodamaAISettings& settings);
  void SetEndSettings();                         // its story is over, for good
  void EatApple(AppleObject& apple);             // goes on to the settings after one more apple
  void Reset();                                  // somebody has put it elsewhere

  // --- what it wants to do. An action stays current until the time of the next one has come.
  struct KodamaActions {
    KodamaAIComponent::Action Action = Action::None;
    float m_ActionTime = 0;                      // from when on it may become current
    float Position = 0;                          // of a jump: where the target was
    void SetAction(KodamaAIComponent::Action action, float delay);
    bool IsDelayElapsed() const { return Action != Action::None && m_ActionTime <= Utils::Time; }
    void Reset() { Action = Action::None; }
  };
  const KodamaActions& CurrentAction() const { return m_Actions[static_cast<std::size_t>(m_CurrentActionIdx)]; }
  Action TargetAction() const { return CurrentAction().Action; }
  float TargetActionPosition() const { return CurrentAction().Position; }
  void ConsumeCurrentAction(Action action);      // nothing happens when it is another one
  void ResetAllActions(bool keepPickupApple);
  void AddNewAction(Action targetAction);        // ignored when it is the last one already
  float HorizontalInput() const { return m_HorizontalInput; }   // -1, 0 or 1

  // --- what it knows
  KodamaContextFSM* ContextFSM() const { return m_KodamaContextFSM; }
  SceneObject* GetTargetObject() const;          // or none
  float GetTargetPosition() const;               // its x; 0 without a target
  float GetDistanceToTarget(float xPosition) const { return GetTargetPosition() - xPosition; }
  AppleObject* GetTargetApple() const;
  bool AppleIsAvailable(const SceneObject*) const { return true; }
  bool ShouldFollowTarget() const;
  bool ShouldHideFromPlayer() const;
  bool IsInsideScaredBox() const;
  bool CanDoNoticeMe() const;
  float GetDistanceToStartFollowing() const;
  Action GetTargetAction() const;                // what she does that it copies
  float GetDelay() const;
  Vector3 GetPlayerPosition() const { return Utils::MainCharacterPosition; }
  float GetSqrDistanceToPlayer() const;

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void SerializeObject(Json& object) override;
  void DeserializeObject(Json& object) override;

 private:
  void UpdateAI();
  void UpdateHorizontalInput();
  void UpdateTargetActions();
  void UpdateCurrentAction();
  void DoOnly(Action action);
  bool HasApples() const;
  KodamaActions& ActionAt(int index) { return m_Actions[static_cast<std::size_t>(index)]; }
  int GetNextCurrentActionIdx() const { return (m_CurrentActionIdx + 1) % static_cast<int>(m_Actions.size()); }
  const KodamaAISettings& SettingsAfterApples() const;

  std::vector<KodamaAISettings> m_KodamaSettingsPerApplesEaten;
  int m_ApplesEatenCounter = 0;
  bool m_KodamaSequenceEnded = false;
  Ref<KodamaContextFSM> m_KodamaContextFSM;
  Ref<SceneObject> m_Transform;
  KodamaAISettings m_DefaultSettings, m_CurrentSettings;
  Ref<KodamaManager> m_KodamaManager;
  float m_HorizontalInput = 0;
  AIState m_AIState = AIState::None;
  Timer m_FollowDelayTimer;
  std::array<KodamaActions, 10> m_Actions;
  int m_CurrentActionIdx = 0, m_NewActionIdx = 1;
};

}  // namespace Talvo
