#pragma once

#include "save/persistent/PersistentComponent.h"
#include "sequences/SaveGameActionWrapper.h"

namespace Talvo {

// A save point: once the girl is inside, it saves as soon as she stands or swims.
class SafeSaveGameActionInsideTrigger : public PersistentComponent {
  COMPONENT(SafeSaveGameActionInsideTrigger, PersistentComponent);

 public:
  void OnCreate() override;
  void OnUpdate() override;   // while she is inside
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 protected:
  void ListSaved(SavedFields& saved) override { saved("Triggered", m_Triggered); }

 private:
  SaveGameActionWrapper Action;
  bool TriggerOnce = false;
  bool m_Triggered = false;
  bool m_InsideTrigger = false;
};

}  // namespace Talvo
