#include "audio/AudioManager.h"
#include "core/time/Timer.h"
#include "creatures/companion/KodamaContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "world/breakables/BreakableTriggerComponent.h"

namespace Talvo {

// Too strong for one: it takes a hit only when she and her companion land on it at nearly the same moment.
class KodamaAndCharacterBreakableArc : public BreakableTriggerComponent {
  COMPONENT(KodamaAndCharacterBreakableArc, BreakableTriggerComponent);

 public:
  void OnEnable() override {
    BreakableTriggerComponent::OnEnable();
    if (m_KodamaTrigger) m_KodamaTrigger->RegisterListener(*this);
  }
  void OnDisable() override {
    BreakableTriggerComponent::OnDisable();
    if (m_KodamaTrigger) m_KodamaTrigger->UnregisterListener(*this);
  }
  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider* culprit) override {
    if (&trigger != m_KodamaTrigger) BreakableTriggerComponent::OnListenedTriggerEnter(trigger, culprit);
    else if (IsKodama(culprit)) m_KodamaInsideTrigger = true;
  }
  void OnListenedTriggerExit(ListenableTrigger& trigger, Collider* culprit) override {
    if (&trigger != m_KodamaTrigger) BreakableTriggerComponent::OnListenedTriggerExit(trigger, culprit);
    else if (!culprit || IsKodama(culprit)) m_KodamaInsideTrigger = false;
  }

  void OnUpdate() override {
    if (m_KodamaInsideTrigger) UpdateKodama();
    if (!IsBroken()) BreakableTriggerComponent::OnUpdate();
  }

 protected:
  bool CanIncreaseHits() override { return TriggerHit(); }

 private:
  static bool IsKodama(const Collider* culprit) {   // the girl comes there too
    const SceneObject* kodama = KodamaManager::GetKodamaObject();
    return culprit && kodama && culprit->Object().IsChildOf(*kodama);
  }

  void UpdateKodama() {
    const KodamaContextFSM* kodama = KodamaManager::GetKodamaContextFSM();
    if (!kodama) return;
    if (!m_WaitForKodamaNoHeavy && kodama->IsInHeavyLanding()) {
      m_WaitForKodamaNoHeavy = true;
      if (TriggerHit()) {
        IncreaseHits();
        DoHit(false);
      }
    }
    m_WaitForKodamaNoHeavy = m_WaitForKodamaNoHeavy && kodama->IsInHeavy();
  }

  // Somebody lands: whether that is the second of the two.
  bool TriggerHit() {
    if (m_KodamaInsideTrigger && m_HitCheckTimer.IsStarted() && !m_HitCheckTimer.IsElapsed()) return true;
    if (m_Animator) m_Animator->Play("Forest_Breakable_Arcs_10_Shake_Heavy");
    AudioManager::Post(m_SingleHitEvent, &Object());
    if (m_InsideBreakTrigger) m_HitCheckTimer.Start(TimeToHitAgain);
    return false;
  }

  float TimeToHitAgain = 0.5f;                   // seconds between the two at most
  AudioEventRef m_SingleHitEvent;
  Ref<ListenableTrigger> m_KodamaTrigger;        // where the companion has to land
  Timer m_HitCheckTimer;
  bool m_KodamaInsideTrigger = false;
  bool m_WaitForKodamaNoHeavy = false;           // this landing of it was seen
};
FIELDS(KodamaAndCharacterBreakableArc, TimeToHitAgain, m_SingleHitEvent, m_KodamaTrigger);

}  // namespace Talvo
