#include "core/GameplayManager.h"

#include "core/boot/MainManager.h"

namespace Talvo {

// A manager is told of its registration only if MainManager accepts it.
FIELDS(GameplayManager);

void GameplayManager::OnCreate() {
  m_Registered = MainManager::RegisterGameplayManager(*this);
  if (m_Registered) OnRegister();
  else SetEnabled(false);
}

void GameplayManager::OnDestroy() {
  // A refused duplicate was never registered, so it has nothing to withdraw.
  if (!m_Registered) return;
  MainManager::UnregisterGameplayManager(*this);
  OnUnregister();
}

}  // namespace Talvo
