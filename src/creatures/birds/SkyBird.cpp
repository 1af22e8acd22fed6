/*
 * A repeating timer drives the head: when it runs out, a random draw decides whether the bird
 * turns, and the timer starts anew. Discovery opens the bird through an animator flag, with a
 * sound. A bird loaded as already discovered goes straight into its open animation, without the
 * sound.
 */
#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "world/sing/BaseSingColorComponent.h"

namespace Talvo {

// Perches and turns its head now and then. Her song opens its feathers.
class SkyBird : public BaseSingColorComponent {
  COMPONENT(SkyBird, BaseSingColorComponent);

 public:
  void OnStart() override { m_CheckTurnTimer.Start(m_TimeBetweenChecks); }
  void OnUpdate() override {
    if (!m_CheckTurnTimer.IsElapsed()) return;
    // At 0.5 and 3 seconds between checks it turns about once in 6 seconds.
    if (Random::Shared().Value() < TurnProbability) m_Animator->SetBool("Right", m_LookRight = !m_LookRight);
    m_CheckTurnTimer.Start(m_TimeBetweenChecks);
  }

 protected:
  void OnDiscovered() override {
    m_Animator->SetBool("Revealed", true);
    AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_SKY_FLEMISH, &Object());
  }
  void AfterDeserialize() override {
    if (IsDiscovered()) m_Animator->Play("SkyBirdBIdleRightOpenAnimation");
  }

 private:
  Ref<Animator> m_Animator;
  float TurnProbability = 0.5f;
  float m_TimeBetweenChecks = 3;           // seconds
  bool m_LookRight = false;
  Timer m_CheckTurnTimer;
};
FIELDS(SkyBird, m_Animator, TurnProbability, m_TimeBetweenChecks);

}  // namespace Talvo
