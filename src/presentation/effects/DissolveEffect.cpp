/*
 * Lets a group of renderers appear behind a mask, by stepping through ink pictures or by raising a
 * dissolve value, and can fade them out again. A request may come before the sprites are loaded:
 * m_Wish keeps it until the waiting routine is through. From then on the enabled component
 * advances with each update and passes its values on through the property block. It switches
 * itself off when the appearing is done, or after the fade if there is one. The distortion wave at
 * the end runs apart from this, on a timer of its own.
 */
#include "presentation/effects/DissolveEffect.h"

#include "core/assets/MorvSpriteAtlasManager.h"
#include "save/progress/ColorManager.h"

namespace Talvo {

FIELDS(DissolveEffect, AllRenderers, m_Type, m_DelayTime, m_FadeOffDuration, m_FadeOffDelay, m_Duration,
       m_UseOwnDissolveCurve, m_DissolveCurve, m_MaskTextures, m_MaskSprites, m_FPS);
FIELDS(DistortionWaveEffect, m_InitialScale, m_FinalScale, m_Duration, m_Magnitude, Object_, Root, m_Renderer);

namespace {

const int AlphaId = PropertyId("_SrcBlend"), MaskId = PropertyId("_MaskTex"), MaskPlaceId = PropertyId("_MaskTex_ST"),
          MainPlaceId = PropertyId("_MainTex_ST"), StartId = PropertyId("_DissolveStartPos"),
          ValueId = PropertyId("_DissolveValue"), WaveId = PropertyId("_WaveR"), MagnitudeId = PropertyId("_Magnitude");

// The atlases of the ink are large: each goes with the effect that used it, known by its second frame.
struct InkAtlas {
  std::string_view sprites, tag;
};
constexpr InkAtlas InkAtlases[] = {
    {"Ink_Varu", "InkGirlAtlas"}, {"InkMushroom", "InkMushroomAtlas"}, {"InkTop", "InkTopAtlas"}};

}  // namespace

// --- the beginning ---------------------------------------------------------------------------------------------

void DissolveEffect::OnCreate() {
  if (AllRenderers.empty())
    for (Renderer* renderer : Object().GetAllInChildren<Renderer>(true)) AllRenderers.push_back(renderer);
  m_PropertyBlock.Take(AllRenderers);
  // Mask sprites go before mask textures; ListInkFrames makes the same choice, so the count fits
  // the frames.
  m_NumTextures = static_cast<int>(m_MaskSprites.empty() ? m_MaskTextures.size() : m_MaskSprites.size());
  if (m_FPS > 0) m_FrameDuration = 1 / static_cast<float>(m_FPS);
  m_Waiting = StartRoutine(*this, WaitForSprites());
}

void DissolveEffect::OnEnable() {   // the wait ended when its object was switched off
  if (!m_IsReady && !m_Waiting) m_Waiting = StartRoutine(*this, WaitForSprites());
}

// Takes the pointer by value, so the sprite stays alive while the routine is suspended. An empty
// one ends the wait at once.
static Routine WaitFor(std::shared_ptr<Sprite> sprite) {
  if (sprite) sprite->RequestAtlas();
  while (sprite && !sprite->Ready()) co_await NextFrame();
}

Routine DissolveEffect::WaitForSprites() {
  for (std::size_t i = 0; i < AllRenderers.size(); ++i)
    if (auto* renderer = dynamic_cast<SpriteRenderer*>(AllRenderers[i].Get())) co_await WaitFor(renderer->sprite);
  for (std::size_t i = 0; i < m_MaskSprites.size(); ++i) co_await WaitFor(m_MaskSprites[i]);
  // Existing properties are read before the frames are listed, as listing already writes into the
  // block. The places in the atlases are asked for only now that the sprites are ready.
  m_PropertyBlock.Read();
  ListInkFrames();
  m_IsReady = true;
  // Copied because Reset clears the wish. To show at once, Reset first brings the effect to its
  // start and switches it off, then the final state is written.
  const Wish wish = m_Wish;
  if (wish == Wish::Appear) Begin();
  else Reset();
  if (wish == Wish::Show) InstantShow();
}

void DissolveEffect::ListInkFrames() {
  Rect shown{0, 0, 1, 1};   // the first picture's place in its texture
  for (std::size_t i = 0; i < AllRenderers.size(); ++i) {
    auto* renderer = dynamic_cast<SpriteRenderer*>(AllRenderers[i].Get());
    const Rect uv = renderer && renderer->sprite ? renderer->sprite->UvRect() : Rect{0, 0, 1, 1};
    if (i == 0) shown = uv;
    m_PropertyBlock[i].SetVector(MainPlaceId, {uv.width, uv.height, uv.x, uv.y});
  }
  m_InkFrames.clear();
  for (const auto& sprite : m_MaskSprites) {
    if (!sprite) {
      // An empty frame keeps the later ones at their index.
      m_InkFrames.emplace_back();
      continue;
    }
    const Rect uv = sprite->UvRect();
    const float x = uv.width / shown.width, y = uv.height / shown.height;
    // Scale and shift that carry the first picture's part of its texture onto the mask's part. If
    // the picture begins at 0.5 with width 0.25 and the mask at 0 with width 0.5, the scale is 2
    // and the shift -1: 0.5 goes to 0, and 0.75 to 0.5.
    m_InkFrames.push_back({sprite->texture, {x, y, uv.x - x * shown.x, uv.y - y * shown.y}});
  }
  if (m_MaskSprites.empty())
    for (const auto& texture : m_MaskTextures) m_InkFrames.push_back({texture});
}

void DissolveEffect::OnDestroy() {
  if (m_MaskSprites.size() < 2 || !m_MaskSprites[1] || !MorvSpriteAtlasManager::Instance()) return;
  for (const InkAtlas& atlas : InkAtlases)
    if (m_MaskSprites[1]->name.starts_with(atlas.sprites))
      return MorvSpriteAtlasManager::Instance()->ClearSpriteAtlasReference(std::string(atlas.tag));
}

// --- what is asked for -----------------------------------------------------------------------------------------

void DissolveEffect::TimeLineStart(float initialTime, float duration, const Vector3& position, float fadeStart,
                                   float fadeDuration) {
  m_FadeOffDelay = fadeStart;
  m_FadeOffDuration = fadeDuration;
  m_Duration = duration;
  m_DelayTime = 0;
  // One step fewer than there are pictures, as the first is shown at once: 31 pictures in 2
  // seconds make 15 a second. Fractions are cut off.
  if (m_Type == AppearType::Ink && duration > 0) SetFPS(static_cast<int>(static_cast<float>(m_NumTextures - 1) / duration));
  Appear(position);
  // Set last, because Appear puts the time back to zero.
  m_ElapsedTime = initialTime;
}

void DissolveEffect::Appear(const Vector3& position) {
  m_Start = position;
  m_ElapsedTime = 0;
  m_Wish = Wish::Appear;
  SetEnabled(true);
  // If the sprites are still loading, the waiting routine calls Begin later; the elapsed time
  // stands still until then.
  if (m_IsReady) Begin();
}

void DissolveEffect::Begin() {
  SetEnabled(true);
  // An earlier fade leaves the renderers off and their alpha at zero, so both are restored here.
  SetRenderersEnabled(true);
  m_FadeOffTimer.Stop();
  // Counted from the start of the appearing and not from its end: a fade delay of 1 and a start
  // delay of 0.5 begin the fade after 1.5 seconds.
  m_FadeOffTotalDelay = m_FadeOffDelay + m_DelayTime;
  m_PropertyBlock.SetFloat(AlphaId, 1);
  if (m_Type == AppearType::Ink) {
    // The first picture is shown during the delay. With a delay of 0.5 and 0.1 for each frame, the
    // second comes at 0.5 and the third at 0.6.
    m_NextFrameTime = m_DelayTime;
    UpdateInkIndex(m_Duration > 0 ? 0 : m_NumTextures - 1);
  } else if (m_Type == AppearType::Dissolve) {
    m_PropertyBlock.SetVector(StartId, {m_Start.x, m_Start.y, 0, 0});
    m_PropertyBlock.SetFloat(ValueId, 0);
  }
  m_PropertyBlock.Write();
}

void DissolveEffect::InstantShow() {
  m_Wish = Wish::Show;
  if (!m_IsReady) return;
  if (m_Type == AppearType::Ink) UpdateInkIndex(m_NumTextures - 1);
  if (m_Type == AppearType::Dissolve) m_PropertyBlock.SetFloat(ValueId, 1);
  m_PropertyBlock.Write();
}

void DissolveEffect::Reset() {
  m_Wish = Wish::None;
  m_ElapsedTime = m_NextFrameTime = 0;
  if (m_Type == AppearType::Ink) UpdateInkIndex(0);
  if (m_Type == AppearType::Dissolve) m_PropertyBlock.SetFloat(ValueId, 0);
  m_PropertyBlock.Write();
  SetEnabled(false);
}

void DissolveEffect::SetFPS(int fps) {
  if (m_Type != AppearType::Ink) return;
  m_FPS = fps;
  if (fps > 0) m_FrameDuration = 1 / static_cast<float>(fps);
}

void DissolveEffect::AppearingDone() {
  // With a fade to come the component stays on, since the update also counts the fade.
  if (!HasFadeOff()) SetEnabled(false);
}

// The effect's own curve counts only if it has keys. Next comes the shared one, and a straight
// line while there is no color manager.
const Curve& DissolveEffect::GetDissolveAnimationCurve() const {
  static const Curve Straight{{0, 0, 1, 1}, {1, 1, 1, 1}};
  if (m_UseOwnDissolveCurve && !m_DissolveCurve.Keys().empty()) return m_DissolveCurve;
  return MainManager::ColorManager() ? MainManager::ColorManager()->m_dissolveCurve : Straight;
}

// --- each frame ------------------------------------------------------------------------------------------------

void DissolveEffect::OnUpdate() {
  if (!m_IsReady) return;
  if (HasFadeOff()) UpdateFadeOff();
  m_ElapsedTime += Utils::DeltaTime;
  if (m_Type == AppearType::Dissolve) UpdateDissolve();
  // Advances by one picture per update at most, so an effect started at a later time catches up
  // over several frames.
  if (m_Type == AppearType::Ink && m_NextFrameTime <= m_ElapsedTime) {
    m_NextFrameTime += m_FrameDuration;
    UpdateInkIndex(m_CurrentTextureIdx + 1);
  }
  m_PropertyBlock.Write();
}

void DissolveEffect::UpdateFadeOff() {
  if (!m_FadeOffTimer.IsStarted()) {
    // First the delay runs down, then the timer takes over. Stopping the timer at the end makes a
    // new run begin with the delay again.
    m_FadeOffTotalDelay -= Utils::DeltaTime;
    if (m_FadeOffTotalDelay <= 0) m_FadeOffTimer.Start(m_FadeOffDuration);
    return;
  }
  m_PropertyBlock.SetFloat(AlphaId, m_FadeOffTimer.GetInverseProgressRatio());
  if (m_FadeOffTimer.GetProgressRatio() < 1) return;
  SetRenderersEnabled(false);
  m_FadeOffTimer.Stop();
  SetEnabled(false);
}

void DissolveEffect::UpdateDissolve() {
  const float time = m_ElapsedTime - m_DelayTime;
  if (time <= 0) return;
  // With a delay of 0.5 and a duration of 2, an elapsed time of 1.5 gives 0.5. Without a duration
  // the effect is complete as soon as the delay is over.
  const float progress = m_Duration > 0 ? time / m_Duration : 1;
  m_PropertyBlock.SetFloat(ValueId, Clamp01(GetDissolveAnimationCurve().Evaluate(progress)));
  if (progress >= 1) AppearingDone();
}

void DissolveEffect::UpdateInkIndex(int index) {
  m_CurrentTextureIdx = Max(0, index);
  // Past the end the last mask stays in place. Without pictures the index becomes 0, which is
  // already past the end.
  if (m_CurrentTextureIdx >= m_NumTextures) return AppearingDone();
  // A reset can come before the frames are listed.
  if (m_InkFrames.empty()) return;
  const InkFrame& frame = m_InkFrames[static_cast<std::size_t>(m_CurrentTextureIdx)];
  m_PropertyBlock.SetTexture(MaskId, frame.texture);
  m_PropertyBlock.SetVector(MaskPlaceId, frame.place);
}

void DissolveEffect::SetRenderersEnabled(bool enabled) {
  for (const Ref<Renderer>& renderer : AllRenderers)
    if (renderer) renderer->SetEnabled(enabled);
}

// --- the wave --------------------------------------------------------------------------------------------------

void DistortionWaveEffect::Play() {
  // Starts from nothing, so the size left by the last run is not seen before the first update.
  if (Root) Root->SetLocalScale({});
  m_Timer.Start(m_Duration);
}

void DistortionWaveEffect::OnUpdate() {
  const float progress = m_Timer.GetProgressRatio(), scale = LerpUnclamped(m_InitialScale, m_FinalScale, progress);
  if (Root) Root->SetLocalScale({scale, scale, scale});
  if (m_Renderer) {
    // Both values fall to zero while the wave grows: at a quarter of the time three quarters of
    // the magnitude are left.
    m_Renderer->GetMaterial().SetFloat(WaveId, 1 - progress);
    m_Renderer->GetMaterial().SetFloat(MagnitudeId, (1 - progress) * m_Magnitude);
  }
  // Play does not switch the object on again, so whoever replays the wave has to.
  if (IsFinished()) (Object_ ? *Object_ : Object()).SetActive(false);
}

}  // namespace Talvo
