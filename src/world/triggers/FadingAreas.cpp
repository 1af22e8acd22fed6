// Areas that show or hide sprites while somebody is there, or from then on.

#include "core/time/ReversibleFade.h"
#include "core/triggers/CharacterTrigger.h"
#include "save/persistent/PersistentComponent.h"
#include "world/triggers/SpriteAlphas.h"

namespace Talvo {

// To and fro.
class FadeSpritesArea : public CharacterTrigger {
  COMPONENT(FadeSpritesArea, CharacterTrigger);

 public:
  void OnUpdate() override {
    if (!m_Fade.Update()) return;
    for (std::size_t i = 0; i < m_Sprites.size(); ++i) {
      // A sprite without an entry in the list counts as fully opaque.
      const float original = i < m_OriginalAlphas.size() ? m_OriginalAlphas[i] : 1;
      // From an original alpha of 0.8 to a target of 0, a fade value of 0.25 gives 0.6.
      if (m_Sprites[i]) m_Sprites[i]->color.a = Lerp(original, TargetAlpha, m_Fade.Value());
    }
  }

 protected:
  void OnEnterTrigger(SceneObject&) override {
    // A further visitor does not start the fade again while it is already on.
    if (!m_Fade.IsOn()) m_Fade.StartByTime(true, FadeInTime);
  }
  void OnExitTrigger(SceneObject&) override { m_Fade.StartByTime(false, FadeOutTime); }

 private:
  float FadeInTime = 1, FadeOutTime = 1;   // seconds
  float TargetAlpha = 0;                   // while somebody is inside
  std::vector<Ref<SpriteRenderer>> m_Sprites;
  std::vector<float> m_OriginalAlphas;
  ReversibleFade m_Fade;
};
FIELDS(FadeSpritesArea, FadeInTime, FadeOutTime, TargetAlpha, m_Sprites, m_OriginalAlphas);

// Once for good.
class PersistentSpriteFadeTrigger : public PersistentComponent {
  COMPONENT(PersistentSpriteFadeTrigger, PersistentComponent);

 public:
  void OnTriggerEnter(Collider&) override {
    if (!m_Triggered) Show(0);
  }
  void OnUpdate() override {
    if (!m_Timer.IsStarted()) return;
    // Written before the timer may be stopped, so the frame that ends the fade still sets its
    // alphas.
    SetAlphas(m_Sprites, m_SpritesAlphaTarget, m_Timer.GetProgressRatio());
    m_Timer.StopIfElapsed();
  }

 protected:
  void ListSaved(SavedFields& saved) override {
    // One number holds the whole state: -1 for not triggered, the elapsed time during the fade,
    // the full time after it. With a fade of 2 seconds, a save halfway resumes at 1, and a
    // finished one loads as 2 and ends at once.
    float elapsed = !m_Triggered ? -1 : m_Timer.IsStarted() ? m_Timer.GetElapsedTime() : m_FadeInTime;
    saved("ElapsedFadeTime", elapsed);
    if (saved.IsReading() && elapsed >= 0) Show(elapsed);
  }

 private:
  void Show(float elapsed) {
    m_Triggered = true;
    m_Timer.Start(m_FadeInTime, elapsed);
    for (SpriteRenderer* sprite : m_Sprites) {
      if (!sprite) continue;
      // White clears any tint from level data but also makes the sprite opaque, so the alphas are
      // set below in the same call rather than at the next update.
      sprite->color = Color::White;
      sprite->Object().SetActive(true);
    }
    SetAlphas(m_Sprites, m_SpritesAlphaTarget, m_Timer.GetProgressRatio());
    m_Timer.StopIfElapsed();
  }

  float m_FadeInTime = 1;                  // seconds
  std::vector<Ref<SpriteRenderer>> m_Sprites;
  std::vector<float> m_SpritesAlphaTarget;
  bool m_Triggered = false;
  Timer m_Timer;
};
FIELDS(PersistentSpriteFadeTrigger, m_FadeInTime, m_Sprites, m_SpritesAlphaTarget);

}  // namespace Talvo
