/*
 * Keeps the look of the picture as properties of one material and paints them over what the camera
 * has rendered. Fades, paper changes and bar transitions are advanced in OnUpdate, while
 * OnCameraRendered only reads the results, in a fixed order: paper, filter, brightness, solid
 * colour, bars. The target of the filter is saved with the progress. The end of a game sets the
 * filter back and takes away the solid colour and the bars.
 */
#include "presentation/PostFX.h"

#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/math/Random.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(PostFX, m_shader, m_colorFilter, m_paperSprites, MinPaperDurationRange, MaxPaperDurationRange);

namespace {
const int FilterColor = PropertyId("_FilterColor");
const int BrightnessCorrection = PropertyId("_BrightnessCorrection");
const int MultiplyTex = PropertyId("_MultiplyTex");
const int MultiplyTexST = PropertyId("_MultiplyTex_ST");
const int MultiplyScale = PropertyId("_MultiplyScale");
const int SolidColor = PropertyId("_SolidColor");
const int CinematicBarHeight = PropertyId("_CinematicBarHeight");
}  // namespace

void PostFX::OnCreate() {
  m_material.shader = m_shader;
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->RegisterSaveGameListener(SectionType::Progress, *this, false);
}

void PostFX::OnStart() {
  SelectNextPaperSprite();
  FadeColorFilter(m_colorFilter, 0);
}

void PostFX::OnDestroy() {
  if (SaveGameManager* save = MainManager::SaveGameManager())
    save->UnregisterSaveGameListener(SectionType::Progress, *this, false);
}

void PostFX::OnUpdate() {
  if (m_paperTimer.IsElapsed()) SelectNextPaperSprite();
  if (m_fadeColorFilter.Update()) {
    m_material.SetColor(FilterColor, m_fadeColorFilter.CurrentColor());
    if (CustomInputManager* input = MainManager::InputManager())
      input->SetControllerLight(m_fadeColorFilter.CurrentColor());
  }
  if (m_fadeSolidColor.Update()) m_material.SetColor(SolidColor, m_fadeSolidColor.CurrentColor());
  // UpdateCinematicBars stops this timer itself at the end, so the bar height is left alone
  // between transitions.
  if (m_cinematicModeTimer.IsStarted()) UpdateCinematicBars();
}

// --- fades and filter --------------------------------------------------------------------------------------------

void PostFX::FadeToColor(const Color& color, float duration) {
  // Both ends have the same colour and differ only in alpha, so the cover changes its opacity but
  // not its tone. The target keeps its alpha afterwards, by which PrepareSection knows that a
  // cover is up.
  m_fadeSolidColor.Start(color.WithAlpha(0), color, duration);
}
void PostFX::FadeFromColor(const Color& color, float duration) {
  m_fadeSolidColor.Start(color, color.WithAlpha(0), duration);
}

void PostFX::FadeColorFilter(const Color& color, float duration) {
  // Starts from the filter in the material, so a new fade can replace a running one without a
  // jump.
  m_fadeColorFilter.Start(m_material.GetColor(FilterColor), color, duration);
  // Puts the colour into the material now instead of at the next update, so a frame rendered
  // before that already has it.
  if (duration == 0) m_material.SetColor(FilterColor, color);
}

void PostFX::Brighten(Painter& painter, float brightness) {
  constexpr float MostDarkness = 0.4f, MostLight = 0.25f;     // the game can be played at both ends
  // The two directions have different limits: -0.5 darkens by 0.2, while 0.5 lightens by 0.125.
  painter.Brighten(Clamp(brightness, -1.0f, 1.0f) * (brightness < 0 ? MostDarkness : MostLight));
}
void PostFX::SetBrightness(float brightness) {
  m_material.SetFloat(BrightnessCorrection, Clamp(brightness, -1.0f, 1.0f));
}

// --- paper -------------------------------------------------------------------------------------------------------

void PostFX::SelectNextPaperSprite() {
  Random& random = Random::Shared();
  // Started ahead of the early returns below, so another attempt follows even when no paper can be
  // shown this time.
  m_paperTimer.Start(random.Range(MinPaperDurationRange, MaxPaperDurationRange));
  int count = static_cast<int>(m_paperSprites.size());
  if (count == 0) return;
  int next = random.Range(0, count);
  // Avoids showing the same paper twice running by taking the one after it: of four, a repeated 3
  // becomes 0. A single paper does follow itself.
  if (next == m_lastPaperIdx) next = (next + 1) % count;
  m_lastPaperIdx = next;
  Sprite* paper = m_paperSprites[static_cast<std::size_t>(next)].get();
  if (!paper) return;
  if (!paper->Ready()) return paper->RequestAtlas();   // the paper shown so far stays

  const Rect uv = paper->UvRect();
  m_material.SetTexture(MultiplyTex, paper->texture);
  m_material.SetVector(MultiplyTexST, {uv.width, uv.height, uv.x, uv.y});
  auto flip = [&] { return random.Value() > 0.5f ? -1.0f : 1.0f; };
  float x = flip(), y = flip();
  m_material.SetVector(MultiplyScale, {x, y, 1, 0});
}

// --- cinematic bars ----------------------------------------------------------------------------------------------

void PostFX::SetCinematicMode(bool enable, float duration, bool ignoreInput) {
  m_cinematicModeTimer.Start(duration);
  // The transition begins at the present height, so bars that are called back while half open
  // close from there.
  m_barHeightBefore = m_material.GetFloat(CinematicBarHeight);
  m_cinematicMode = enable;
  m_cinematicModeIgnoreInput = ignoreInput;
  CustomInputManager* input = MainManager::InputManager();
  // Control is taken away as soon as the bars start to come, but given back only in
  // UpdateCinematicBars once they are gone. What counts there is the ignoreInput of the latest
  // call.
  if (enable && !ignoreInput && input) input->IsGameplayInputEnabled = false;
}

void PostFX::UpdateCinematicBars() {
  float progress = m_cinematicModeTimer.GetProgressRatio();
  if (m_cinematicModeTimer.IsElapsed()) {
    // Sets the height exactly to its end value, and stopping the timer makes this last step happen
    // once per transition.
    progress = 1;
    m_cinematicModeTimer.Stop();
    CustomInputManager* input = MainManager::InputManager();
    if (!m_cinematicMode && !m_cinematicModeIgnoreInput && input) input->IsGameplayInputEnabled = true;
  }
  m_material.SetFloat(CinematicBarHeight,
                      Lerp(m_barHeightBefore, m_cinematicMode ? m_cinematicModeHeight : 0, progress));
}

// --- the pass over the picture -----------------------------------------------------------------------------------

void PostFX::OnCameraRendered(Painter& painter) {
  if (auto paper = m_material.GetTexture(MultiplyTex)) {
    Vector4 st = m_material.GetVector(MultiplyTexST), flip = m_material.GetVector(MultiplyScale);
    // A mirrored axis starts at the far edge and has a negative size: a part 0.25 wide at 0.5
    // becomes one that starts at 0.75 with a width of -0.25.
    Rect part{flip.x < 0 ? st.z + st.x : st.z, flip.y < 0 ? st.w + st.y : st.w, st.x * flip.x, st.y * flip.y};
    painter.DrawTexture(*paper, part, Color::White, Blend::Multiply);
  }
  if (Color filter = m_material.GetColor(FilterColor); filter.a > 0) painter.Fill(filter, Blend::Multiply);
  if (float brightness = m_material.GetFloat(BrightnessCorrection)) Brighten(painter, brightness);
  // Painted after the paper, filter and brightness, so a full fade hides them; the bars still come
  // on top of it.
  if (Color solid = m_material.GetColor(SolidColor); solid.a > 0) painter.Fill(solid);
  if (float height = m_material.GetFloat(CinematicBarHeight); height > 0) {
    painter.Fill(Color::Black, Blend::Alpha, {0, 0, 1, height});
    // Positions are parts of the picture, so at the full height of 0.075 this bar starts at 0.925.
    painter.Fill(Color::Black, Blend::Alpha, {0, 1 - height, 1, height});
  }
}

// --- saving ------------------------------------------------------------------------------------------------------

void PostFX::ListSaved(SavedFields& saved) {
  Color filter = m_fadeColorFilter.TargetColor();   // where a running blend ends
  saved("PostFX_FilterColor", filter);
  // The same listing serves saving and loading. On loading, the line above has put the saved
  // colour into the variable, and it is shown without a blend.
  if (saved.IsReading()) FadeColorFilter(filter, 0);
}

// A game that is left in the middle of a scene does not go on in it.
void PostFX::PrepareSection(SectionType section) {
  if (section != SectionType::Progress) return;
  if (m_cinematicMode) ResetCinematicMode();
  // The alpha of the target tells a cover that is up or still coming from one that is fading away,
  // whose target is transparent and needs nothing more.
  if (const Color& cover = m_fadeSolidColor.TargetColor(); cover.a > 0) FadeFromColor(cover, 0);
}

// This is also the filter that OnGameEnded goes back to, so after a reset that is a default colour
// and no longer the one set in the fields.
void PostFX::ResetSection(SectionType) { m_colorFilter = {}; }

void PostFX::OnGameEnded() {
  FadeColorFilter(m_colorFilter, 0);
  FadeFromColor(Color::White, 0);
  SetCinematicMode(false, 0, true);
}

}  // namespace Talvo
