#pragma once
// What fades the look of things: as the girl comes and goes, or when asked.

#include "core/time/ReversibleFade.h"
#include "presentation/effects/PropertyBlocks.h"

namespace Talvo {

// Sprites and lines between two tints, while she is in the volume. Whoever else asks for the tint takes it back again.
class TintFaderComponent : public Component {
  COMPONENT(TintFaderComponent, Component);

 public:
  void FadeInTint();
  void FadeOutTint();

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnUpdate() override;

 private:
  float m_FadeInTime = 0.5f, m_FadeOutTime = 0.5f;
  Color m_FadeInTint = Color::White, m_FadeOutTint = Color::Black;
  bool m_FadeOutOnExit = true;
  std::vector<Ref<SpriteRenderer>> m_Sprites;
  std::vector<float> m_AlphaTarget;            // times the tint's alpha, for each sprite
  std::vector<Ref<LineRenderer>> m_LineRenderers;
  std::vector<float> m_LineRendererAlphaTarget;
  int m_FadeInCounter = 0;                     // who wants the tint
  ReversibleFade m_Fade;
};

// The "_Alpha" of a material while she is in the volume.
class AlphaFadeArea : public Component {
  COMPONENT(AlphaFadeArea, Component);

 public:
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;                   // a begun change is finished at once, toward the target
  void OnTriggerEnter(Collider& other) override { OnCharacter(other, true); }
  void OnTriggerExit(Collider& other) override { OnCharacter(other, false); }

 private:
  void OnCharacter(const Collider& other, bool isInside);
  void SetRate(float rate);

  float m_TargetAlpha = 1;
  float m_FadeDuration = 1;
  Ref<Renderer> m_Renderer;
  int m_MaterialIndex = 0;
  float m_OriginalAlpha = 0;
  ReversibleFade m_Fade;
};

// The "_InstanceAlpha" of single renderers, from 0 to a target and back.
class BlendAlphaComponent : public Component {
  COMPONENT(BlendAlphaComponent, Component);

 public:
  void GoToAlpha() { StartTransition(true); }
  void BackFromAlpha() { StartTransition(false); }
  void StartTransition(bool toAlpha);

  void OnCreate() override;
  void OnUpdate() override;

 private:
  float m_TransitionDuration = 1;
  float m_TargetAlpha = 0;
  std::vector<Ref<Renderer>> m_Renderers;
  ReversibleFade m_Transparency;
  PropertyBlocks m_PropertyBlocks;
};

// Everything below its object. What has faded away cannot be touched either.
class MaterialFader : public Component {
  COMPONENT(MaterialFader, Component);

 public:
  NESTED_ENUM_TABLE(FadeState, Idle = 0, FadeIn = 1, FadeOut = 2);

  void FadeIn() { fadeState = FadeState::FadeIn; }
  void FadeOut() { fadeState = FadeState::FadeOut; }
  void FadeInTo(float alpha);
  void FadeOutTo(float alpha);
  void DelayedFadeIn();
  void DelayedFadeOut();
  void FadeStop();                             // a delayed one does not come

  void OnStart() override;
  void OnUpdate() override;

 private:
  void Step(float target, float time);
  void SetSpritesAlpha(float alpha);
  void SwitchCollisions(bool on);

  float maxAlpha = 1, minAlpha = 0;
  float fadeInTime = 1, fadeOutTime = 1, fadeInDelay = 0, fadeOutDelay = 0;   // seconds
  bool fadedOutAtStart = true;
  bool toggleCollisions = true;
  FadeState fadeState = FadeState::Idle;
  std::vector<Utils::MaterialHandler> m_AllMaterials;
  float initialAlpha = 0, updateAlpha = 0;     // where the running fade began; now
  bool collidersAreOn = true;
};

}  // namespace Talvo
