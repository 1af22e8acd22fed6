#pragma once
// What lies over the whole picture: colour filter, brightness, and the bars of cinematic scenes.

#include "core/Timer.h"
#include "platform/Material.h"

namespace Talvo {

class PostFX : public Component {
  COMPONENT(PostFX, Component);

 public:
  bool IsCinematicModeEnabled() const { return m_cinematicMode; }
  bool IsCinematicModeInTransition() const { return m_cinematicModeTimer.IsStarted(); }

  void FadeColorFilter(const Color& color, float duration);   // from the present filter; duration 0: at once
  void SetBrightness(float brightness);                       // -1..1, 0 is neutral
  const Material& PassMaterial() const { return m_material; }

  void OnUpdate() override;

 private:
  Material m_material{"FullScreen"};
  BlendColor m_fadeColorFilter;
  bool m_cinematicMode = false;
  Timer m_cinematicModeTimer;
};

}  // namespace Talvo
