/*
 * Gives a jar its hint at random intervals, by default 3 to 5 seconds apart.
 */
#include "core/time/Timer.h"
#include "platform/math/Random.h"
#include "world/breakables/BreakableTriggerComponent.h"

namespace Talvo {

// Something in this jar wants out: it shakes now and then.
class JarButterfliesComponent : public BreakableJarComponent {
  COMPONENT(JarButterfliesComponent, BreakableJarComponent);

 public:
  void OnUpdate() override {
    // A timer never started counts as due, so the first update asks for a shake.
    if (!m_ShakeCooldownTimer.IsStarted() || m_ShakeCooldownTimer.IsElapsed()) {
      TriggerHint();
      m_ShakeCooldownTimer.Start(Random::Shared().Range(MinShakeCooldownTime, MaxShakeCooldownTime));
    }
    // Comes after the request, so that the base can show the hint in this same frame.
    BreakableJarComponent::OnUpdate();
  }

 private:
  float MinShakeCooldownTime = 3, MaxShakeCooldownTime = 5;   // seconds
  Timer m_ShakeCooldownTimer;
};
FIELDS(JarButterfliesComponent, MinShakeCooldownTime, MaxShakeCooldownTime);

}  // namespace Talvo
