#pragma once
// Something that the girl breaks by landing on it while she is heavy.

#include "core/Game.h"

namespace Talvo {

class BaseBreakableComponent : public Component {
  COMPONENT(BaseBreakableComponent, Component);

 public:
  // Whether her own stomp effect plays as well for the hit that breaks it.
  bool GetPlayCharacterFXOnLastHit() const { return m_PlayCharacterFXOnLastHit; }

 private:
  bool m_PlayCharacterFXOnLastHit = false;
};

}  // namespace Talvo
