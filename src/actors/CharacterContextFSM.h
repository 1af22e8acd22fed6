#pragma once
// An actor that is driven by contexts: owns their machine, steps it, and is their way to the animator.
//
// `Class` is the concrete actor, `States` its enum of context ids, `AnimationEnum` that of its animations. The animator
// has one state for each animation, of the same name, and multiplies every state's speed by the parameter "TimeScale".

#include "actors/AnimationInfo.h"
#include "actors/BaseCharacterContextFSM.h"
#include "actors/FiniteStateMachine.h"
#include "core/Utils.h"
#include "platform/animation/Animator.h"
#include "platform/system/Clock.h"

namespace Talvo {

template <class Class, class States, class AnimationEnum>
class CharacterContextFSM : public BaseCharacterContextFSM {
 public:
  using ContextMachine = FiniteStateMachine<Class, States>;

  // --- contexts
  bool GoToContext(States stateId, bool useDefaultParameters) {   // false: there is no such context, nothing changes
    return m_FSM.GoTo(stateId, useDefaultParameters);
  }
  bool IsInContext(States stateId) const { return m_FSM.IsIn(stateId); }
  bool CameFrom(States stateId) const { return m_FSM.CameFrom(stateId); }
  States GetCurrentState() const { return m_FSM.CurrentState()->GetStateId(); }
  int GetCurrentCustomState() const { return m_FSM.CurrentState()->GetCurrentCustomState(); }
  int GetCurrentCustomStatePerState(States state) const {
    auto* context = m_FSM.Find(state);
    return context ? context->GetCurrentCustomState() : 0;
  }
  std::string GetCurrentCustomStateNamePerState(States state) const {
    auto* context = m_FSM.Find(state);
    return context ? context->GetCurrentCustomStateName() : "none";
  }
  // Told after each change of context, with the one left and the one entered; the id removes the listener.
  int AddStateChangeListener(typename Listeners<States, States>::Listener listener) {
    return m_FSM.StateChanged.Add(std::move(listener));
  }
  void RemoveStateChangeListener(int id) { m_FSM.StateChanged.Remove(id); }
  ContextMachine& Machine() { return m_FSM; }

  // --- playing: from the start, from a normalised time, or from a frame counted from 0
  void PlayAnimation(std::string_view animationName, float timeScale = 1) {
    Play(NameHash(animationName), 0, timeScale);
  }
  void PlayAnimation(AnimationEnum animation, float timeScale = 1) { Play(Info(animation).NameHash, 0, timeScale); }
  void PlayAnimationAtNormalizedTime(AnimationEnum animation, float normalizedTime, float timeScale) {
    Play(Info(animation).NameHash, normalizedTime, timeScale);
  }
  void PlayAnimationAtFrame(AnimationEnum animation, int frame, float timeScale) {
    Play(Info(animation).NameHash, GetNormalizedTimeForFrame(animation, frame), timeScale);
  }
  void PauseCurrentAnimation() { if (m_Animator) m_Animator->SetEnabled(false), m_IsAnimationPaused = true; }
  void ResumeCurrentAnimation() {                                                 // only what was paused here
    if (std::exchange(m_IsAnimationPaused, false) && m_Animator) m_Animator->SetEnabled(true);
  }
  void SetAnimatorSpeed(float speed) { if (m_Animator) m_Animator->SetSpeed(speed); }
  void SetAnimatorTimeScale(float timeScale) { if (m_Animator) m_Animator->SetFloat(TimeScaleParameter, timeScale); }

  // --- what is on the screen now: a play of this frame shows from the next one on
  bool IsPlayingAnimation(AnimationEnum animation) const { return Current().shortNameHash == Info(animation).NameHash; }
  bool HasValidAnimationInfo() const { return FindCurrentInfo() != nullptr; }
  AnimationEnum GetCurrentAnimation() const { return CurrentInfo().Animation; }   // an unknown one counts as the first
  float GetCurrentNormalizedTime() const;                                         // within the loop, or 0..1
  int GetCurrentFrameNumber() const { return CurrentInfo().GetFrameNumber(GetCurrentNormalizedTime()); }   // from 1
  int GetCurrentAnimationFrameCount() const { return CurrentInfo().TotalFrames; }
  int GetFrameCount(AnimationEnum animation) const { return Info(animation).TotalFrames; }
  float GetNormalizedTimeForFrame(AnimationEnum animation, int frame) const {
    return Info(animation).GetNormalizedTimeForFrame(frame);
  }
  bool IsShowing(AnimationEnum animation) const {                                 // and not about to begin anew
    return IsPlayingAnimation(animation) && !IsAskedFor(animation);
  }
  // Also while another one plays, but not before it has begun.
  bool IsAnimationFinished(AnimationEnum animation) const;
  bool IsPlayingAndFinishedAnimation(AnimationEnum animation) const {
    return IsPlayingAnimation(animation) && IsAnimationFinished(animation);
  }
  bool WillAnimationFinish() const;                                               // within the coming frame

  // --- the same for whoever does not know the actor's enums
  bool IsPlayingAnimation(std::string_view animation) const override { return Current().IsName(animation); }
  bool CurrentAnimationLoops() const override { return Current().loops; }
  float GetCurrentNonClampedNormalizedTime() const override { return Current().normalizedTime; }
  bool IsCurrentAnimationEnding() const override { return GetCurrentNormalizedTime() >= 1; }
  int GetCurrentStateInt() const override { return static_cast<int>(GetCurrentState()); }
  void GoToContextIdx(int stateIdx, bool useDefaultParameters) override {
    GoToContext(static_cast<States>(stateIdx), useDefaultParameters);
  }
  bool IsInContextIdx(int stateIdx) const override { return IsInContext(static_cast<States>(stateIdx)); }
  const EnumTable& ContextNames() const override { return GetEnumTable(States{}); }
  std::string GetCurrentCustomStateName() const override { return m_FSM.CurrentState()->GetCurrentCustomStateName(); }

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 protected:
  CharacterContextFSM() : m_FSM(static_cast<Class&>(*this)) {}

  // What a concrete actor does around the machine.
  virtual void SetAnimations(AnimationTable<AnimationEnum>& animations) = 0;
  virtual void SpecificAwake() = 0;             // adds the contexts, the initial one first
  virtual void SpecificStart() {}               // just before the initial context begins
  virtual void SpecificPlayAnimation() {}       // before every play
  virtual bool CanTestTransitions() const { return true; }
  virtual void SpecificPreUpdateIfEngineRunning() {}
  virtual void SpecificPostUpdateIfEngineRunning() {}

  ContextMachine m_FSM;
  Ref<Animator> m_Animator;

 private:
  static constexpr std::int32_t TimeScaleParameter = NameHash("TimeScale");
  using AnimationEntry = AnimationInfo<AnimationEnum>;

  AnimatorStateInfo Current() const { return m_Animator ? m_Animator->CurrentState() : AnimatorStateInfo{}; }
  const AnimationEntry& Info(AnimationEnum animation) const {
    return m_Animations[static_cast<std::size_t>(animation)];
  }
  bool IsAskedFor(AnimationEnum animation) const {
    return m_Animator && m_Animator->IsAskedFor({Info(animation).NameHash});
  }
  const AnimationEntry* FindCurrentInfo() const;
  const AnimationEntry& CurrentInfo() const {
    const AnimationEntry* info = FindCurrentInfo();
    return info ? *info : m_Animations.front();
  }
  void Play(std::int32_t nameHash, float normalizedTime, float timeScale);

  AnimationTable<AnimationEnum> m_Animations;
  bool m_IsAnimationPaused = false;
};

// ---------------------------------------------------------------------------------------------------------------

template <class Class, class States, class AnimationEnum>
void CharacterContextFSM<Class, States, AnimationEnum>::OnCreate() {
  SetAnimations(m_Animations);
  const auto& rows = EnumRows<AnimationEnum>();
  if (m_Animations.size() < rows.size()) {
    Log::Error(std::string(this->Type().name) + " has no complete table of its animations");
    for (std::size_t i = m_Animations.size(); i < rows.size(); ++i)   // known by name at least, one frame long
      m_Animations.push_back({{NameHash(rows[i].name)}, static_cast<AnimationEnum>(rows[i].value)});
  }
  if (!m_Animator) Log::Error(std::string(this->Type().name) + " has no animator");
  SpecificAwake();
}

template <class Class, class States, class AnimationEnum>
void CharacterContextFSM<Class, States, AnimationEnum>::OnStart() {
  SpecificStart();
  m_FSM.Start();
}

template <class Class, class States, class AnimationEnum>
void CharacterContextFSM<Class, States, AnimationEnum>::OnUpdate() {
  SpecificPreUpdateIfEngineRunning();
  if (Clock::Delta() > 0) m_FSM.Update(CanTestTransitions());   // a speed that is given while time stands still is lost
  SpecificPostUpdateIfEngineRunning();
}

template <class Class, class States, class AnimationEnum>
void CharacterContextFSM<Class, States, AnimationEnum>::Play(std::int32_t nameHash, float normalizedTime,
                                                             float timeScale) {
  SpecificPlayAnimation();
  SetAnimatorTimeScale(timeScale);
  if (m_Animator) m_Animator->Play(nameHash, normalizedTime);
}

template <class Class, class States, class AnimationEnum>
float CharacterContextFSM<Class, States, AnimationEnum>::GetCurrentNormalizedTime() const {
  AnimatorStateInfo current = Current();
  return current.loops ? std::fmod(current.normalizedTime, 1.0f) : Clamp01(current.normalizedTime);
}

template <class Class, class States, class AnimationEnum>
bool CharacterContextFSM<Class, States, AnimationEnum>::IsAnimationFinished(AnimationEnum animation) const {
  if (IsAskedFor(animation)) return false;
  AnimatorStateInfo current = Current();
  return current.shortNameHash != Info(animation).NameHash || (current.normalizedTime >= 1 && !current.loops);
}

template <class Class, class States, class AnimationEnum>
bool CharacterContextFSM<Class, States, AnimationEnum>::WillAnimationFinish() const {
  float length = CurrentInfo().Length;
  return length * Current().normalizedTime + Utils::DeltaTime >= length;
}

template <class Class, class States, class AnimationEnum>
auto CharacterContextFSM<Class, States, AnimationEnum>::FindCurrentInfo() const -> const AnimationEntry* {
  std::int32_t hash = Current().shortNameHash;
  for (const AnimationEntry& info : m_Animations)
    if (info.NameHash == hash) return &info;
  return nullptr;
}

}  // namespace Talvo
