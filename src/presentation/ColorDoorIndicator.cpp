/*
 * Listens to the colour manager while enabled and, at each lock or unlock, sets the mark's alpha,
 * its particles and a further object from one test: whether its colour is the last one unlocked.
 */
#include "presentation/ColorDoorIndicator.h"

#include "core/boot/MainManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(ColorDoorIndicator, m_SelfRenderer, m_ParticleSystem, m_LastUnlockedColor, m_LockedAlpha, m_ObjectToActivate);

void ColorDoorIndicator::OnEnable() {
  if (ColorManager* colors = MainManager::ColorManager()) colors->AddObjectToNotify(*this);
  // Changes made while it was disabled were not reported to it, so the state is worked out anew.
  Refresh();
}

void ColorDoorIndicator::OnDisable() {
  if (ColorManager* colors = MainManager::ColorManager()) colors->RemoveObjectToNotify(*this);
}

void ColorDoorIndicator::Refresh() {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  bool lit = progression && progression->IsLastColorUnlocked(m_LastUnlockedColor);
  if (m_SelfRenderer) m_SelfRenderer->color.a = lit ? 1 : m_LockedAlpha;
  if (m_ParticleSystem && lit) m_ParticleSystem->Play();
  if (m_ParticleSystem && !lit) m_ParticleSystem->Stop();
  if (m_ObjectToActivate) m_ObjectToActivate->SetActive(lit);
}

}  // namespace Talvo
