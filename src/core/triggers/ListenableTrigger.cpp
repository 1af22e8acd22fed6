/*
 * Passes the comings and goings in a trigger volume on to registered listeners. The volume's own
 * exit and OnDisable share DoExitTrigger, so listeners hear of one exit for each stay.
 */
#include "core/triggers/ListenableTrigger.h"

#include "core/Utils.h"

namespace Talvo {

FIELDS(ListenableTrigger);
FIELDS(MainCharacterListenableTrigger);

void ListenableTrigger::DoExitTrigger(Collider* culprit) {
  if (!Triggered) return;
  Triggered = false;
  m_Listeners.ForEach([&](Ref<ITriggerListener> l) { if (l) l->OnListenedTriggerExit(*this, culprit); });
}

void ListenableTrigger::OnTriggerEnter(Collider& other) {
  if (!IsDesiredCharacter(other.Object())) return;
  // Kept for OnDisable, which gets no collider of its own to name as the culprit.
  m_EnteredCollider2D = &other;
  Triggered = true;
  m_Listeners.ForEach([&](Ref<ITriggerListener> l) { if (l) l->OnListenedTriggerEnter(*this, &other); });
}

void ListenableTrigger::OnTriggerExit(Collider& other) {
  if (IsDesiredCharacter(other.Object())) DoExitTrigger(&other);
}

void ListenableTrigger::OnDisable() { DoExitTrigger(m_EnteredCollider2D); }

bool MainCharacterListenableTrigger::IsDesiredCharacter(SceneObject& object) { return Utils::IsPlayer(object); }

}  // namespace Talvo
