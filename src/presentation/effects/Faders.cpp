/*
 * Changes tints, alphas and material colours over time, when the player enters or leaves a volume
 * or when other code asks. A request just sets a direction; OnUpdate then moves the value frame by
 * frame and writes it to the renderers. Three of the components leave the timing to a
 * ReversibleFade and write nothing in frames in which its Update returns false. MaterialFader does
 * its own stepping, collects its materials once at start and switches colliders to match the alpha
 * it has reached.
 */
#include "presentation/effects/Faders.h"

#include "core/lines/CustomEdgeCollider.h"
#include "platform/physics/Collider.h"
#include "platform/system/Clock.h"

namespace Talvo {

FIELDS(TintFaderComponent, m_FadeInTime, m_FadeOutTime, m_FadeInTint, m_FadeOutTint, m_FadeOutOnExit, m_Sprites,
       m_AlphaTarget, m_LineRenderers, m_LineRendererAlphaTarget);
OPERATIONS(TintFaderComponent, FadeInTint, FadeOutTint);
FIELDS(AlphaFadeArea, m_TargetAlpha, m_FadeDuration, m_Renderer, m_MaterialIndex);
FIELDS(BlendAlphaComponent, m_TransitionDuration, m_TargetAlpha, m_Renderers);
OPERATIONS(BlendAlphaComponent, GoToAlpha, BackFromAlpha, StartTransition);
FIELDS(MaterialFader, maxAlpha, minAlpha, fadeInTime, fadeOutTime, fadeInDelay, fadeOutDelay, fadedOutAtStart,
       toggleCollisions, fadeState);
OPERATIONS(MaterialFader, FadeIn, FadeOut, FadeInTo, FadeOutTo, DelayedFadeIn, DelayedFadeOut, FadeStop);

static const int ColorId = PropertyId("_Color"), AlphaId = PropertyId("_Alpha"), InstanceAlphaId = PropertyId("_InstanceAlpha");

// --- tints -----------------------------------------------------------------------------------------------------

void TintFaderComponent::OnTriggerEnter(Collider& other) {
  if (Utils::IsPlayer(other.Object())) FadeInTint();
}
void TintFaderComponent::OnTriggerExit(Collider& other) {
  if (m_FadeOutOnExit && Utils::IsPlayer(other.Object())) FadeOutTint();
}

// Requests are counted, so that several askers can overlap. With two of them the count goes 1, 2
// and the fade starts once; the first to take it back leaves 1 and the tint stays, the second
// reaches 0 and starts the way out.
void TintFaderComponent::FadeInTint() {
  if (m_FadeInCounter++ == 0) m_Fade.Start(true, m_FadeInTime);
}
void TintFaderComponent::FadeOutTint() {
  // Without this the count would fall below zero, and the next request would no longer start from
  // 0 and begin a fade.
  if (m_FadeInCounter == 0) return;   // nobody has asked for it
  if (--m_FadeInCounter == 0) m_Fade.Start(false, m_FadeOutTime);
}

void TintFaderComponent::OnUpdate() {
  if (!m_Fade.Update()) return;
  const Color tint = Lerp(m_FadeOutTint, m_FadeInTint, m_Fade.Value());
  auto tintOf = [&](const std::vector<float>& alphas, std::size_t i) {
    // A sprite or line without an entry of its own counts as 1 and gets the tint's alpha
    // unchanged, so the lists may be shorter than those of the renderers.
    return tint.WithAlpha(tint.a * (i < alphas.size() ? alphas[i] : 1));
  };
  for (std::size_t i = 0; i < m_Sprites.size(); ++i)
    if (m_Sprites[i]) m_Sprites[i]->color = tintOf(m_AlphaTarget, i);
  for (std::size_t i = 0; i < m_LineRenderers.size(); ++i)
    if (LineRenderer* line = m_LineRenderers[i]) line->startColor = line->endColor = tintOf(m_LineRendererAlphaTarget, i);
}

// --- one material ----------------------------------------------------------------------------------------------

void AlphaFadeArea::OnStart() {
  if (m_Renderer) m_OriginalAlpha = m_Renderer->GetMaterial(m_MaterialIndex).GetFloat(AlphaId);
}

void AlphaFadeArea::OnCharacter(const Collider& other, bool isInside) {
  // A repeated enter or exit in the direction already taken does not start the fade again.
  if (Utils::IsPlayer(other.Object()) && isInside != m_Fade.IsOn()) m_Fade.Start(isInside, m_FadeDuration);
}

void AlphaFadeArea::SetRate(float rate) {
  if (m_Renderer) m_Renderer->GetMaterial(m_MaterialIndex).SetFloat(AlphaId, Lerp(m_OriginalAlpha, m_TargetAlpha, rate));
}

void AlphaFadeArea::OnUpdate() {
  if (m_Fade.Update()) SetRate(m_Fade.Value());
}

void AlphaFadeArea::OnDisable() {
  if (m_Fade.IsOn() || m_Fade.IsFading()) SetRate(1);
}

// --- single renderers ------------------------------------------------------------------------------------------

void BlendAlphaComponent::OnCreate() { m_PropertyBlocks.Take(m_Renderers); }

void BlendAlphaComponent::StartTransition(bool toAlpha) { m_Transparency.Start(toAlpha, m_TransitionDuration); }

void BlendAlphaComponent::OnUpdate() {
  if (!m_Transparency.Update()) return;
  // The value runs from 0 to the target: with a target of 0.8, half of the way gives 0.4.
  m_PropertyBlocks.SetFloat(InstanceAlphaId, m_TargetAlpha * m_Transparency.Value());
  m_PropertyBlocks.Write();
}

// --- everything below an object --------------------------------------------------------------------------------

void MaterialFader::OnStart() {
  Object().VisitChildren<Renderer>(true, [this](Renderer& renderer) {
    // A renderer without a first material gets one through GetMaterial and starts out white. One
    // whose material has no "_Color" is passed over, as there is no alpha to change.
    const bool isBare = renderer.materials.empty() || !renderer.materials[0];
    if (!isBare && !renderer.materials[0]->Has(ColorId)) return;
    Material& material = renderer.GetMaterial();
    if (isBare) material.SetColor(ColorId, Color::White);
    // Read after GetMaterial, since for a bare renderer there is no entry 0 before that call.
    m_AllMaterials.push_back({renderer.materials[0], material.GetColor(ColorId).a});
  });
  initialAlpha = updateAlpha = fadedOutAtStart ? minAlpha : maxAlpha;
  SetSpritesAlpha(updateAlpha);
}

// Materials are capped at the alpha they had at start: one that began with 0.4 stays at 0.4 while
// the fade runs from 1 down to 0.4, and then follows it. Sprites of direct children take the value
// uncapped.
void MaterialFader::SetSpritesAlpha(float alpha) {
  for (const Utils::MaterialHandler& m : m_AllMaterials)   // none gets more than it was given
    m.material->SetColor(ColorId, m.material->GetColor(ColorId).WithAlpha(Min(alpha, m.initialAlpha)));
  for (SceneObject* child : Object().Children())
    if (auto* sprite = child->GetComponent<SpriteRenderer>()) sprite->color.a = alpha;
}

// The new limit stays: a later plain FadeIn goes to it as well.
void MaterialFader::FadeInTo(float alpha) {
  maxAlpha = alpha;
  FadeIn();
}
void MaterialFader::FadeOutTo(float alpha) {
  minAlpha = alpha;
  FadeOut();
}
void MaterialFader::DelayedFadeIn() {
  // At most one delayed fade is pending, so a new request replaces an earlier one in either
  // direction.
  World::CancelDelayed(*this);
  World::Delay(*this, fadeInDelay, [this] { FadeIn(); });
}
void MaterialFader::DelayedFadeOut() {
  World::CancelDelayed(*this);
  World::Delay(*this, fadeOutDelay, [this] { FadeOut(); });
}
void MaterialFader::FadeStop() {
  World::CancelDelayed(*this);
  fadeState = FadeState::Idle;
}

void MaterialFader::OnUpdate() {
  if (fadeState == FadeState::FadeIn) Step(maxAlpha, fadeInTime);
  else if (fadeState == FadeState::FadeOut) Step(minAlpha, fadeOutTime);
  // Compared each frame, whatever changed the alpha. An object that starts at alpha 0 thus loses
  // its collisions at the first update, as collidersAreOn begins as true.
  if (collidersAreOn != (updateAlpha > 0)) SwitchCollisions(updateAlpha > 0);
}

// A fade takes its whole time from wherever it begins.
void MaterialFader::Step(float target, float time) {
  const float way = fadeState == FadeState::FadeIn ? 1 : -1;
  // Sets the beginning anew when a fade starts or turns round. If a fade out from 1 is turned at
  // 0.4, then 1 - 0.4 is positive, the beginning becomes 0.4, and the remaining 0.6 is spread over
  // the full time. During a running fade the sign is the other way and the beginning stays.
  if ((initialAlpha - updateAlpha) * way >= 0) initialAlpha = updateAlpha;
  updateAlpha = time > 0 ? updateAlpha + (target - initialAlpha) / time * Clock::Delta() : target;
  // Catches the overshoot of the last frame. A target that already lies behind is also taken at
  // once: fading in to 0.5 from 0.8 ends in the first step.
  if ((updateAlpha - target) * way >= 0) {
    initialAlpha = updateAlpha = target;
    fadeState = FadeState::Idle;
  }
  SetSpritesAlpha(updateAlpha);
}

void MaterialFader::SwitchCollisions(bool on) {
  constexpr int UntouchedLayer = 3;
  // Noted even when collisions are not toggled; otherwise OnUpdate would call this again every
  // frame.
  collidersAreOn = on;
  if (!toggleCollisions) return;
  Object().VisitChildren<Collider>(true, [on](Collider& collider) {
    if (collider.Object().Layer() == UntouchedLayer) return;
    if (auto* line = collider.GetComponent<CustomEdgeCollider>()) on ? line->Enable() : line->Disable();
    else collider.SetEnabled(on);
  });
}

}  // namespace Talvo
