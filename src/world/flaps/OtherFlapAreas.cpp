/*
 * Adds two kinds of flap area. In the first, her place in a box decides the flap: between the
 * margins it goes straight up and the stick may turn it, while in a margin it is tilted back
 * towards the middle and can't be turned. The second is a cluster of butterflies that hooks into
 * SpecificFlap, so its lamps, sound and music come after the bursts and the trace of the common
 * flap. Both leave entering and leaving to their base classes.
 */
#include "audio/AudioManager.h"
#include "audio/MusicManager.h"
#include "core/boot/MainManager.h"
#include "platform/animation/Animator.h"
#include "platform/physics/Collider.h"
#include "presentation/lights/TimerLuminescentComponent.h"
#include "world/flaps/LightnessFlapComponent.h"

namespace Talvo {

// A wide place full of butterflies. Near its sides each flap leads back to the middle.
class ButterfliesFlapArea : public FlapArea {
  COMPONENT(ButterfliesFlapArea, FlapArea);

 public:
  float Speed() const override { return FlapSpeed; }
  // In a margin the stick has no say, so the tilt from GetDirection can't be steered away.
  float GetMaxAngle(const Vector3& position) const override { return Beyond(position) == 0 ? FlapMaxAngle : 0; }
  Vector2 GetDirection(const Vector3& position) const override {
    // Without margins a flap goes straight up; this also avoids dividing by 0 below.
    if (RecenterAreaWidth <= 0) return {0, 1};
    // The tilt grows evenly with the depth in the margin. With the defaults, 2.5 units into the
    // right one gives 2.5 / 5 * 60 = 30 degrees to the left; in the left margin the sign turns it
    // to the right.
    return Vector2(Quaternion::AroundZ(Beyond(position) / RecenterAreaWidth * RecenterMaxAngle) * Vector3(0, 1));
  }
  void Flap(const Vector3&) override {
    for (const Vector3& offset : {m_LeftBurstOffset, m_RightBurstOffset, m_TopBurstOffset})
      PlayBurst(Utils::MainCharacterPosition + offset);
    PlayTrace();
  }

 private:
  // How far into a margin; negative in the left one, 0 between them.
  float Beyond(const Vector3& position) const {
    if (!m_BoxArea || RecenterAreaWidth <= 0) return 0;
    const float x = Object().InverseTransformPoint(position).x + m_BoxArea->Offset().x;
    // Half the width between the margins: a box 30 wide with margins of 5 gives 15 - 5 = 10.
    const float middle = m_BoxArea->Size().x / 2 - RecenterAreaWidth;
    return x > middle ? x - middle : x < -middle ? x + middle : 0;
  }

  float FlapSpeed = 15;
  float FlapMaxAngle = 25;                       // degrees, between the margins; none in them
  float RecenterAreaWidth = 5;                   // of each margin
  float RecenterMaxAngle = 60;                   // degrees, at the very side
  Ref<BoxCollider> m_BoxArea;
  Vector3 m_LeftBurstOffset{-0.5f, -0.1f}, m_RightBurstOffset{0.5f, -0.1f}, m_TopBurstOffset{0, 0.3f};   // from her
};
FIELDS(ButterfliesFlapArea, FlapSpeed, FlapMaxAngle, RecenterAreaWidth, RecenterMaxAngle, m_BoxArea, m_LeftBurstOffset,
       m_RightBurstOffset, m_TopBurstOffset);

// Lights lamps at each flap.
class LuminescentLightnessFlapComponent : public LightnessFlapComponent {
  COMPONENT(LuminescentLightnessFlapComponent, LightnessFlapComponent);

 public:
  // Makes both the bursts and the trace yellow.
  bool IsRed() const override { return false; }

 protected:
  void SpecificFlap() override {
    for (TimerLuminescentComponent* light : m_LuminiscentComponents)
      if (light) light->TurnOn();
    if (LightAnimator) LightAnimator->Play("LightOn");
    if (ParticlesOnFlap) ParticlesOnFlap->Play();
    AudioManager::Post(AudioEvent, &Object());
    MusicManager* music = MainManager::MusicManager();
    // The flag is set at the first flap that finds a music manager, even if no state is chosen, so
    // later flaps leave the music alone.
    if (music && !std::exchange(m_MusicStateSet, true) && MusicStateOnFlap != MusicManager::MusicState::Count)
      music->SetMusicState(MusicStateOnFlap);
  }

 private:
  std::vector<Ref<TimerLuminescentComponent>> m_LuminiscentComponents;
  Ref<ParticleSystem> ParticlesOnFlap;
  AudioEventRef AudioEvent;
  Ref<Animator> LightAnimator;
  MusicManager::MusicState MusicStateOnFlap = MusicManager::MusicState::Count;   // of the first flap; Count: none
  bool m_MusicStateSet = false;
};
FIELDS(LuminescentLightnessFlapComponent, m_LuminiscentComponents, ParticlesOnFlap, AudioEvent, LightAnimator,
       MusicStateOnFlap);

}  // namespace Talvo
