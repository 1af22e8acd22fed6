// Ground that gives way to a heavy landing.

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "core/lines/CustomEdgeCollider.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "world/breakables/BaseBreakableComponent.h"

namespace Talvo {

// Counts the hits on every breakable segment of a ground line.
class BreakableCustomEdgeComponent : public BaseBreakableComponent, public CustomEdgeCollider::IEdgeHitListener {
  COMPONENT(BreakableCustomEdgeComponent, BaseBreakableComponent);

 public:
  int GetHitsLeft() const override { return m_NumHits; }

  void OnCreate() override {
    // Copied before the base OnCreate, so that this already finds m_Save set.
    m_Save = m_SavePersistentObject;
    BaseBreakableComponent::OnCreate();
  }
  void OnEnable() override {
    if (m_ColliderToBreak) m_ColliderToBreak->ListenEdgeHit(*this);
    BaseBreakableComponent::OnEnable();
  }
  void OnDisable() override {
    if (m_ColliderToBreak) m_ColliderToBreak->ReleaseEdgeHit(*this);
    BaseBreakableComponent::OnDisable();
  }
  void OnEdgeHit(int, int) override {
    // The arguments make no difference: all hits on the line share one count. From 2, the first
    // hit leaves 1 and is only shown, the second leaves 0 and breaks it.
    --m_NumHits;
    DoHit(false);
  }

 protected:
  void OnBrokenObject(bool fromSerialization) override {
    // Runs for a loaded break too, which is how the line is gone again after loading.
    if (m_ColliderToBreak) m_ColliderToBreak->Disable();
    BaseBreakableComponent::OnBrokenObject(fromSerialization);
  }
  void ListSaved(SavedFields& saved) override {
    saved("NumHit", m_NumHits);
    // Only after the count was read, since DoHit goes by it. A saved 0 breaks the ground again,
    // silently.
    if (saved.IsReading()) DoHit(true);
  }

 private:
  bool m_SavePersistentObject = false;
  Ref<CustomEdgeCollider> m_ColliderToBreak;   // not saved by itself: it would be gone where this is whole again
  int m_NumHits = 1;                           // left
};
FIELDS(BreakableCustomEdgeComponent, m_SavePersistentObject, m_ColliderToBreak, m_NumHits);

// Plays an animation when a segment of a line breaks.
class PlayAnimationOnBreakEvent : public Component, public CustomEdgeCollider::IEdgeBrokenListener {
  COMPONENT(PlayAnimationOnBreakEvent, Component);

 public:
  void OnEnable() override {
    if (m_EventObject) m_EventObject->ListenEdgeBroken(*this);
  }
  void OnDisable() override {
    if (m_EventObject) m_EventObject->ReleaseEdgeBroken(*this);
  }
  // Whichever segment breaks, the same animation plays.
  void OnEdgeBroken(int) override {
    if (m_Animator) m_Animator->Play(NameHash(m_AnimationName));
  }

 private:
  Ref<CustomEdgeCollider> m_EventObject;
  std::string m_AnimationName;
  Ref<Animator> m_Animator;
};
FIELDS(PlayAnimationOnBreakEvent, m_EventObject, m_AnimationName, m_Animator);

// Fades with each heavy fall onto it, and is gone after the last.
class PlatformHeavyDestroyable : public Component {
  COMPONENT(PlatformHeavyDestroyable, Component);

 public:
  void OnCreate() override { m_Renderer = Object().GetInChildren<Renderer>(); }
  void OnTriggerEnter(Collider& other) override {
    // An animal's collider counts as well, but the state asked for next is the girl's.
    if (!Utils::IsPlayer(other.Object()) && !Utils::IsTagFromAnimal(other.Object())) return;
    MainCharacterContextFSM* girl = GirlMoves();
    if (!girl || !girl->IsInHeavyInAir()) return;
    // Counted once per entry. With TotalHits 3, hits 1 and 2 give the hint sound and hit 3 breaks
    // it.
    const bool breaks = ++m_NumHits >= TotalHits;
    AudioManager::Post(breaks ? m_BreakingSound : m_HintSound, &Object());
    if (breaks) {
      Object().SetActive(false);   // remembered where the level asks for it
      return World::Destroy(Object());
    }
    // Without a renderer the hits still count, only unseen.
    if (!m_Renderer) return;
    // Looked up once and then shared by all platforms of this kind.
    static const int ColorId = PropertyId("_Color");
    Material& material = m_Renderer->GetMaterial();
    const Color color = material.Has(ColorId) ? material.GetColor(ColorId) : Color::White;
    // Alpha follows the count, not the alpha before: with TotalHits 4 it is 0.75, 0.5, then 0.25.
    // In whole numbers 1 / 4 would be 0 and nothing would fade.
    material.SetColor(ColorId, color.WithAlpha(1 - static_cast<float>(m_NumHits) / static_cast<float>(TotalHits)));
  }

 private:
  int TotalHits = 1;
  AudioEventRef m_BreakingSound, m_HintSound;
  int m_NumHits = 0;
  Ref<Renderer> m_Renderer;
};
FIELDS(PlatformHeavyDestroyable, TotalHits, m_BreakingSound, m_HintSound);

}  // namespace Talvo
