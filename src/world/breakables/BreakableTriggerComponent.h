#pragma once

#include "platform/drawing/Sprite.h"
#include "world/breakables/BaseBreakableComponent.h"

namespace platform {
class SpriteRenderer;
}

namespace Talvo {

// Counts her heavy landings in its own volume. She has to leave it before the next one counts.
class BreakableTriggerComponent : public BaseBreakableComponent {
  COMPONENT(BreakableTriggerComponent, BaseBreakableComponent);

 public:
  int GetHitsLeft() const override { return Max(m_HitsToBreak - m_CurrentHits, 0); }
  void IncreaseHits() { ++m_CurrentHits; }

  void OnUpdate() override;
  void OnTriggerEnter(Collider&) override { m_InsideBreakTrigger = true; }
  void OnTriggerExit(Collider&) override { m_InsideBreakTrigger = false; }

 protected:
  virtual bool CanIncreaseHits() { return true; }   // this landing; it is seen and felt in any case
  void OnBrokenObject(bool fromSerialization) override;
  void ListSaved(SavedFields& saved) override;

  bool m_InsideBreakTrigger = false;

 private:
  int m_HitsToBreak = 1;
  int m_CurrentHits = 0;
};

// Leaves shards.
class BreakableJarComponent : public BreakableTriggerComponent {
  COMPONENT(BreakableJarComponent, BreakableTriggerComponent);

 protected:
  void OnBrokenObject(bool fromSerialization) override;

 private:
  std::vector<std::shared_ptr<Sprite>> m_BrokenSprites;   // any of them for each renderer
  std::vector<Ref<SpriteRenderer>> m_SpriteRenderers, SpritesToHide;
};

}  // namespace Talvo
