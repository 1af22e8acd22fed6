/*
 * Compares Parameter with the state last sent, waits out Delay on a difference, and then sends the
 * value Parameter has at that moment.
 */
#include "world/movers/IntParameterAnimatorHandler.h"

namespace Talvo {

FIELDS(IntParameterAnimatorHandler, Parameter, Delay);

void IntParameterAnimatorHandler::OnStart() {
  m_Animator = Object().GetInChildren<Animator>();
  // Sent without delay, so a Parameter other than 0 still waits its time.
  SetState(0);
}

void IntParameterAnimatorHandler::OnUpdate() {
  if (m_CurrentState == Parameter) return;
  if (!m_DelayTimer.IsStarted()) return m_DelayTimer.Start(Delay);
  if (!m_DelayTimer.IsElapsed()) return;
  m_DelayTimer.Stop();
  SetState(Parameter);
}

void IntParameterAnimatorHandler::SetState(int state) {
  m_CurrentState = state;
  if (m_Animator) m_Animator->SetInteger("State", state);
}

}  // namespace Talvo
