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
      if (SpecificCanGoToActive()) EnterActive();
      return;
    case CurrentState::Active:
      m_Animator->OnUpdate();
      SpecificUpdateActive();
      if (SpecificCanGoBackToIdle()) EnterBackToIdle();
      return;
    case CurrentState::BackToIdle:
      SpecificUpdateBackToIdle();
      if (SpecificCanGoToIdle()) EnterIdle();
      return;
  }
}

void InteractiveAnimal::EnterIdle() {
  m_CurrentState = CurrentState::Idle;
  SpecificEnterIdle();
}
void InteractiveAnimal::EnterActive() {
  m_CurrentState = CurrentState::Active;
  SpecificEnterActive();
}
void InteractiveAnimal::EnterBackToIdle() {
  m_CurrentState = CurrentState::BackToIdle;
  SpecificEnterBackToIdle();
}

// Unrolls once, and stays awake.
class TreeBugInteractiveAnimal : public InteractiveAnimal {
  COMPONENT(TreeBugInteractiveAnimal, InteractiveAnimal);

 protected:
  bool SpecificCanGoBackToIdle() override { return false; }
  void SpecificEnterActive() override { m_Animator->PlayAnimation(1); }
};
FIELDS(TreeBugInteractiveAnimal);

}  // namespace Talvo
