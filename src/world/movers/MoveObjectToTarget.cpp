/*
 * Blends from the place noted at the start to wherever Target is now, then End marks the move
 * complete and disables the component.
 */
#include "world/movers/MoveObjectToTarget.h"

namespace Talvo {

FIELDS(MoveObjectToTarget, Self, Target, InterPolationTime, EasyType);
OPERATIONS(MoveObjectToTarget, End);

void MoveObjectToTarget::OnStart() {
  if (!Target || !Self) return End();
  m_InitialPosition = Self->Position();
  m_Timer.Start(Max(InterPolationTime, 0.0f));
  if (InterPolationTime <= 0) OnUpdate();
}

void MoveObjectToTarget::OnUpdate() {
  if (!Target || !Self) return End();
  Self->SetPosition(Lerp(m_InitialPosition, Target->Position(),
                         Utils::Easing::DoEase(EasyType, m_Timer.GetProgressRatio())));
  // Asked after the move, so the object is still placed in the frame in which the time runs out.
  if (m_Timer.IsElapsed()) End();
}

void MoveObjectToTarget::End() {
  m_IsCompleted = true;
  SetEnabled(false);
}

}  // namespace Talvo
