#pragma once
// An animal that wakes while something is in its area. Kinds change when it does so, and what it does then; with the
// hooks below it goes back to sleep as soon as it is alone.

#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

class InteractiveAnimal : public Component {
  COMPONENT(InteractiveAnimal, Component);

 public:
  NESTED_ENUM_TABLE(CurrentState, Idle = 0, Active = 1, BackToIdle = 2);

  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider&) override { m_IsTargetInside = true; }
  void OnTriggerExit(Collider&) override { m_IsTargetInside = false; }

 protected:
  virtual void SpecificInitialize() {}
  virtual bool SpecificCanGoToActive() { return m_IsTargetInside; }
  virtual void SpecificEnterIdle() {}
  virtual void SpecificUpdateIdle() {}
  virtual bool SpecificCanGoBackToIdle() { return !m_IsTargetInside; }
  virtual void SpecificEnterActive() {}
  virtual void SpecificUpdateActive() {}
  virtual bool SpecificCanGoToIdle() { return true; }
  virtual void SpecificEnterBackToIdle() {}
  virtual void SpecificUpdateBackToIdle() {}

  void EnterIdle();
  void EnterActive();
  void EnterBackToIdle();
  void InternalEnterState(CurrentState state) { m_CurrentState = state; }   // without its hook
  bool TestTransitionToActive() { return SpecificCanGoToActive(); }
  bool TestTransitionToBackToIdleIdle() { return SpecificCanGoBackToIdle(); }
  bool TestTransitionToIdle() { return SpecificCanGoToIdle(); }
  bool IsAnimationOver() const { return !m_Animator->IsPlaying() || m_Animator->GetCurrentNormalizedTime() >= 1; }

  Ref<SimpleSpriteAnimator> m_Animator;   // moves only while it is active
  bool m_IsTargetInside = false;

 private:
  CurrentState m_CurrentState = CurrentState::Idle;
};

}  // namespace Talvo
