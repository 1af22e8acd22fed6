/*
 * Counts heavy landings inside a trigger and tells the base class about them. OnUpdate spots the
 * landing, DoHit leads to OnBrokenObject at the last hit, and the jar swaps its sprites there
 * before it passes the break on. Loading reads the count and takes the same path silently.
 */
#include "world/breakables/BreakableTriggerComponent.h"

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(BreakableTriggerComponent, m_HitsToBreak);
FIELDS(BreakableJarComponent, m_BrokenSprites, m_SpriteRenderers, SpritesToHide);

void BreakableTriggerComponent::OnUpdate() {
  MainCharacterContextFSM* girl = GirlMoves();
  if (m_InsideBreakTrigger && girl && girl->IsHeavyLanding()) {
    if (CanIncreaseHits()) IncreaseHits();
    DoHit(false);
    // Keeps one landing from counting again in the next frame.
    m_InsideBreakTrigger = false;
  }
  BaseBreakableComponent::OnUpdate();
}

void BreakableTriggerComponent::OnBrokenObject(bool fromSerialization) {
  SetEnabled(false);
  BaseBreakableComponent::OnBrokenObject(fromSerialization);
}

void BreakableTriggerComponent::ListSaved(SavedFields& saved) {
  saved("CurrentHits", m_CurrentHits);
  if (!saved.IsReading()) return;
  // A negative saved count would ask for more hits than m_HitsToBreak.
  m_CurrentHits = Max(m_CurrentHits, 0);
  DoHit(true);
}

void BreakableJarComponent::OnBrokenObject(bool fromSerialization) {
  for (SpriteRenderer* renderer : m_SpriteRenderers)
    if (renderer && !m_BrokenSprites.empty())
      renderer->sprite = m_BrokenSprites[static_cast<std::size_t>(
          Random::Shared().Range(0, static_cast<int>(m_BrokenSprites.size())))];
  for (SpriteRenderer* renderer : SpritesToHide)
    if (renderer) renderer->SetEnabled(false);
  BreakableTriggerComponent::OnBrokenObject(fromSerialization);
}

}  // namespace Talvo
