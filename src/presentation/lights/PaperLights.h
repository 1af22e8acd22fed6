#pragma once
// Paper lanterns.

#include "audio/AudioEventRef.h"
#include "core/time/ReversibleFade.h"
#include "platform/drawing/Renderer.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace platform {
class CircleCollider;
}

namespace Talvo {

// Lights up while the girl is near. One that is a light source takes one of the game's four lights, the farthest one
// when none is free. Whoever loses its light to another one, as to the glowing bird that always shines in the first, goes
// on in a free one, or shares it while there is none.
class SmallPaperLight : public Component {     // with a trigger volume
  COMPONENT(SmallPaperLight, Component);

 public:
  static constexpr int StepOrder = 10;         // after the creatures that glow
  void TurnLight(bool isActive);
  void UpdateLightSource(float ratio);         // 0..1 of its full size

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  static constexpr float kRadioMultiplier = 1.5f;   // how much farther than the collider it shines
  static constexpr int REST_ANIMID = 0, TURN_ON_ANIMID = 1, TURN_OFF_ANIMID = 2, FLIP_ANIMID = 4;

  void ClaimLightSource();
  void KeepLightSource();
  void ReleaseLightSource();

  Ref<SimpleSpriteAnimator> m_Animator;
  Range m_FlipRatio{1, 1};                     // seconds from one chance of a flip to the next
  float m_ChanceToFlip = 0.2f;
  bool m_IsLightSource = true;
  Ref<CircleCollider> m_CircleCollider;
  float m_FadeInDuration = 1, m_FadeOutDuration = 1;
  AudioEventRef TurnOnAudioEvent;

  Timer m_FlipTimer;
  ReversibleFade m_Fade;
  int m_LightSourceID = 0;                     // 0: none
  Vector4 m_LightSourceParam;                  // as it was written there last
};

// Only flutters now and then, while it is seen.
class SimpleSmallPaperLight : public Component, public VisibilityListener {
  COMPONENT(SimpleSmallPaperLight, Component);

 public:
  void PlayAnimation();
  void UpdateAnimation();

  void OnBecameVisible() override;
  void OnUpdate() override;

 private:
  Ref<SpriteRenderer> m_Renderer;
  std::vector<std::shared_ptr<Sprite>> m_AnimationSprites;
  float m_AnimationDuration = 0.833f;
  Range m_FlipRatio{1, 1};
  float m_ChanceToFlip = 0.9f;
  Timer m_FlipTimer, m_AnimationTimer;
};

}  // namespace Talvo
