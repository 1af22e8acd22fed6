/*
 * Cycles an animal through Idle, Active and BackToIdle, with virtual hooks supplying the
 * conditions and actions. OnUpdate runs the current state's update hook first and then tests for
 * leaving, so a state makes at most one regular transition per frame.
 */
#include "creatures/animals/InteractiveAnimal.h"

namespace Talvo {

FIELDS(InteractiveAnimal, m_Animator);

void InteractiveAnimal::OnStart() {
  SpecificInitialize();
  EnterIdle();
}

void InteractiveAnimal::OnUpdate() {
  switch (m_CurrentState) {
    case CurrentState::Idle:
      SpecificUpdateIdle();
      if (TestTransitionToActive()) EnterActive();
      return;
    case CurrentState::Active:
      m_Animator->OnUpdate();
      SpecificUpdateActive();
      if (TestTransitionToBackToIdleIdle()) EnterBackToIdle();
      return;
    case CurrentState::BackToIdle:
      SpecificUpdateBackToIdle();
      if (TestTransitionToIdle()) EnterIdle();
      return;
  }
}

void InteractiveAnimal::EnterIdle() {
  // The state is set before the hook runs, so a transition made inside the hook is not
  // overwritten.
  InternalEnterState(CurrentState::Idle);
  SpecificEnterIdle();
}
void InteractiveAnimal::EnterActive() {
  InternalEnterState(CurrentState::Active);
  SpecificEnterActive();
}
void InteractiveAnimal::EnterBackToIdle() {
  InternalEnterState(CurrentState::BackToIdle);
  SpecificEnterBackToIdle();
}

// Unrolls once, and stays awake.
class TreeBugInteractiveAnimal : public InteractiveAnimal {
  COMPONENT(TreeBugInteractiveAnimal, InteractiveAnimal);

 protected:
  // Staying active keeps the unroll animation from being started a second time.
  bool SpecificCanGoBackToIdle() override { return false; }
  void SpecificEnterActive() override { m_Animator->PlayAnimation(1); }
};
FIELDS(TreeBugInteractiveAnimal);

}  // namespace Talvo
