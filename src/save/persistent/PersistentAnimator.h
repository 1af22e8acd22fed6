#pragma once

#include "save/persistent/PersistentComponent.h"

namespace platform {
class Animator;
}

namespace Talvo {

// Remembers the state of its object's animator: loaded again, that stands at the end of it.
class PersistentAnimator : public PersistentComponent {
  COMPONENT(PersistentAnimator, PersistentComponent);

 public:
  void OnCreate() override;
  void OnLateUpdate() override;

 protected:
  void ListSaved(SavedFields& saved) override;

 private:
  Ref<Animator> m_Animator;
  int m_State = 0;            // the animator forgets its own before this is saved
};

}  // namespace Talvo
