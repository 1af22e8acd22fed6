// What her song reveals.

#include "character/CharacterComponent.h"
#include "character/contexts/CharacterContextSettings.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/ParticleSystem.h"
#include "presentation/animation/SimpleSpriteAnimator.h"
#include "world/sing/BaseSingColorComponent.h"

namespace Talvo {

// One sprite that appears.
class SimpleSingColorObject : public BaseSingColorComponent {
  COMPONENT(SimpleSingColorObject, BaseSingColorComponent);

 protected:
  void OnCoverageUpdate(float percentage) override {
    // The share is used as the alpha directly, so at 0.4 covered the sprite is 0.4 opaque, and it
    // sinks back to 0 when she falls silent.
    if (m_Sprite) m_Sprite->color.a = percentage;
  }
  void OnDiscovered() override { OnCoverageUpdate(1); }
  void AfterDeserialize() override {
    if (IsDiscovered()) OnDiscovered();
  }

 private:
  Ref<SpriteRenderer> m_Sprite;
};
FIELDS(SimpleSingColorObject, m_Sprite);

// A grey sprite that gives way to a coloured one.
class SimpleSingColorComponent : public BaseSingColorComponent {
  COMPONENT(SimpleSingColorComponent, BaseSingColorComponent);

 protected:
  void OnCoverageUpdate(float percentage) override {
    // The two sprites cross over: at 0.3 covered the grey one has an alpha of 0.7 and the coloured
    // one 0.3.
    if (DeactiveSprite) DeactiveSprite->color.a = 1 - percentage;
    ShowRevealed(percentage);
  }
  void OnDiscovered() override {
    if (DeactiveSprite) DeactiveSprite->SetEnabled(false);
    ShowRevealed(1);
  }
  void AfterDeserialize() override {
    // Named with its class to bypass the virtual call, so an override of OnDiscovered further down
    // is not run by a load.
    if (IsDiscovered()) SimpleSingColorComponent::OnDiscovered();
  }

 private:
  void ShowRevealed(float alpha) {
    if (!RevealedSprite) return;
    RevealedSprite->color.a = alpha;
    // At 0 the sprite is switched off as well, which also happens when ResetCoverage reports 0.
    RevealedSprite->SetEnabled(alpha > 0);
  }

  Ref<SpriteRenderer> DeactiveSprite, RevealedSprite;
};
FIELDS(SimpleSingColorComponent, DeactiveSprite, RevealedSprite);

// Unfolds, and switches something on or off as it does: ground to stand on, for one.
class AnimatorSingColorComponent : public SimpleSingColorComponent {
  COMPONENT(AnimatorSingColorComponent, SimpleSingColorComponent);

  static constexpr int REVEAL_ANIM = 0, REVEALED_ANIM = 1;   // the first leads to the second

 public:
  void OnUpdate() override {
    // The first animator is the clock for the toggle, so without it the others are not stepped
    // either.
    if (!IsDiscovered() || Animators.empty() || !Animators.front()) return;
    for (SimpleSpriteAnimator* animator : Animators)
      if (animator) animator->OnUpdate();
    const SimpleSpriteAnimator& first = *Animators.front();
    const bool isRevealed = first.CurrentAnimationIndex() == REVEALED_ANIM;
    // One long frame can pass from below the threshold straight into the second animation, so
    // arriving there toggles too.
    if (isRevealed || first.GetCurrentNormalizedTime() >= PercentageAnimToToggle) Toggle();
    if (isRevealed) SetEnabled(false);
  }

 protected:
  void OnDiscovered() override {
    Reveal(REVEAL_ANIM);
    SetEnabled(true);
  }
  void AfterDeserialize() override {
    if (!IsDiscovered()) return;
    // A load skips the unfolding: it starts in the end animation, toggles at once and needs no
    // updates.
    Reveal(REVEALED_ANIM);
    Toggle();
    SetEnabled(false);
  }

 private:
  void Reveal(int animation) {
    SimpleSingColorComponent::OnDiscovered();
    if (ParticlesToStopOnReveal) ParticlesToStopOnReveal->Stop();
    for (SimpleSpriteAnimator* animator : Animators)
      if (animator) animator->PlayAnimation(animation);
  }
  void Toggle() {
    // OnUpdate asks for this in each frame past the threshold. The exchange lets only the first
    // request through; without it the object would flip back and forth.
    if (ObjectToToggleOnReveal && !std::exchange(m_AlreadyToggled, true))
      ObjectToToggleOnReveal->SetActive(!ObjectToToggleOnReveal->ActiveSelf());
  }

  std::vector<Ref<SimpleSpriteAnimator>> Animators;   // stepped here; the first sets the time
  float PercentageAnimToToggle = 0;                   // 0..1 of its unfolding
  Ref<SceneObject> ObjectToToggleOnReveal;
  Ref<ParticleSystem> ParticlesToStopOnReveal;
  bool m_AlreadyToggled = false;
};
FIELDS(AnimatorSingColorComponent, Animators, PercentageAnimToToggle, ObjectToToggleOnReveal, ParticlesToStopOnReveal);

// From here on her song reaches another distance.
class SingSettingsChanger : public Component {
  COMPONENT(SingSettingsChanger, Component);

 public:
  void OnTriggerEnter(Collider&) override {
    CharacterComponent* girl = MainManager::MainCharacter();
    if (!girl) return;
    // This is a reference into the girl's own context settings, so the new values outlast her stay
    // here: leaving the trigger restores nothing.
    SingActionSettings& settings = *girl->ContextSettings()->Sing.Ground.SingSettings;
    settings.RadiusCurve = RadiusCurve;
    settings.TimeToReachRadius = TimeToReachRadius;
    settings.Radius = Radius;
  }

 private:
  Curve RadiusCurve;
  float TimeToReachRadius = 0.2f;                     // seconds
  float Radius = 5;
};
FIELDS(SingSettingsChanger, RadiusCurve, TimeToReachRadius, Radius);

}  // namespace Talvo
