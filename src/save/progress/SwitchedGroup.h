#pragma once

#include "core/Game.h"

namespace Talvo {

// Base of the components that show or hide an object with something that the player regains. Locked, until they are
// enabled and it is not.
class SwitchedGroup : public Component {
  COMPONENT(SwitchedGroup, Component);

 public:
  SceneObject* ObjectToToggle() const { return m_ObjectToSwitch; }
  bool Visible() const { return m_isVisible; }
  void SetVisible(bool visible);
  void SetLook(bool unlocked) { SetVisible(unlocked == ShowsUnlocked()); }

  void OnCreate() override { SetLook(false); }

 protected:
  virtual bool ShowsUnlocked() const = 0;   // or else while locked

 private:
  Ref<SceneObject> m_ObjectToSwitch;
  bool m_isVisible = false;
};

}  // namespace Talvo
