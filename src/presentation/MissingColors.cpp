/*
 * Turns the progression's colour flags into lookup textures and drains the camera's picture with
 * them. Refresh builds the texture for the whole picture and ShowAround the one that holds the
 * near colour back outside its reach; OnCameraRendered applies both and then lays a pale veil over
 * them while black is missing. Enabled sources enter themselves in a shared list, which is
 * searched for the nearest one in each update unless an unlocked colour is spreading.
 */
#include "presentation/MissingColors.h"

#include <algorithm>

#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "core/time/Easing.h"
#include "core/time/PerFrame.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(ColorSource, m_Color);
FIELDS(MissingColors, m_SpreadDuration, m_SourceReach, m_SpreadReach, m_Pale);

namespace {

using ColorType = ColorManager::ColorType;

// Where the colours lie on the circle of hues, in degrees. Between two of them a hue belongs to both.
struct Hue {
  ColorType color;
  float angle;
};
// Red stands at both 8 and 368 so that the hues after lilac lead back to it. The angles have to
// ascend, because Without takes the first one above a hue.
constexpr std::array Hues{Hue{ColorType::Red, 8},    Hue{ColorType::Yellow, 48}, Hue{ColorType::Green, 110},
                          Hue{ColorType::Blue, 205}, Hue{ColorType::Lilac, 290}, Hue{ColorType::Red, 368}};
constexpr float LeastLeft = 0.14f;   // a memory of what was there

LiveList<Ref<ColorSource>>& Sources() {
  static LiveList<Ref<ColorSource>> sources;
  return sources;
}

bool IsInPlay() {   // not while a game or a chapter is being set up
  const SaveGameManager* save = MainManager::SaveGameManager();
  const ChapterManager* chapters = MainManager::ChapterManager();
  return save && save->IsLoadedGameProgressActive() && !(chapters && chapters->IsLoadingChapter());
}

}  // namespace

void ColorSource::OnEnable() { Sources().Add(this); }
void ColorSource::OnDisable() { Sources().Remove(this); }

void MissingColors::OnStart() {
  if (ColorManager* colors = MainManager::ColorManager()) colors->AddObjectToNotify(*this);
  Refresh();
}
void MissingColors::OnDestroy() {
  if (ColorManager* colors = MainManager::ColorManager()) colors->RemoveObjectToNotify(*this);
}

void MissingColors::OnColorLocked(ColorType) {
  m_Spreading.Stop();
  Refresh();
}

// The spread starts only if m_Missing still lists the colour, so the Refresh that strikes it off
// comes last. A second unlock of the same colour therefore starts nothing.
void MissingColors::OnColorUnlocked(ColorType color) {
  const auto index = static_cast<std::size_t>(color);
  if (index < m_Missing.size() && m_Missing[index] && IsInPlay()) {
    // If its source is already shown, the spread goes out from there; otherwise it begins at the
    // girl.
    if (m_Near != color) ShowAround(color, Utils::MainCharacterPosition);
    m_Spreading.Start(m_SpreadDuration);
  }
  Refresh();
}

void MissingColors::OnUpdate() {
  // Ended first, so that the search for a source resumes in the same update.
  m_Spreading.StopIfElapsed();
  // It goes with her, so that she never outruns it.
  if (m_Spreading.IsStarted()) m_Origin = Lerp(m_Origin, Utils::MainCharacterPosition, 1 - PerFrame::Factor(0.85f));
  else LookForSource();
}

void MissingColors::LookForSource() {
  const ColorSource* nearest = nullptr;
  // Sources 40 units away or more do not count. Each one accepted lowers the limit, so the nearest
  // wins, and of two equally near the first.
  float distance = 40;
  Sources().ForEach([&](ColorSource* source) {
    if (!source) return;   // it went with its world
    const float away = Length(Vector2(source->Position() - Utils::MainCharacterPosition));
    if (away >= distance) return;
    distance = away;
    nearest = source;
  });
  if (nearest) ShowAround(nearest->Kind(), nearest->Position());
  else ShowAround(ColorType::None, m_Origin);
}

void MissingColors::ShowAround(ColorType color, const Vector3& place) {
  m_Origin = place;
  // This runs in each update without a spread, so the origin always follows but the textures are
  // built again only for another colour.
  if (color == m_Near) return;
  m_Near = color;
  if (color != ColorType::None) {
    Flags onlyThis{};
    onlyThis.at(static_cast<std::size_t>(color)) = true;
    m_LeftAhead = Without(onlyThis);
  }
  // Makes Refresh go past its early return: the missing colours may be the same as before, but the
  // one to be spared has changed.
  m_Left = nullptr;
  Refresh();
}

void MissingColors::Refresh() {
  const PlayerProgressionManager* progression = MainManager::PlayerProgression();
  if (!progression) return;
  Flags missing;
  for (std::size_t i = 0; i < missing.size(); ++i) missing[i] = !progression->IsColorUnlocked(static_cast<ColorType>(i));
  if (m_Left && missing == m_Missing) return;
  m_Missing = missing;
  // Spared in the texture only; m_Missing has been stored already and still lists it. Outside its
  // reach m_LeftAhead drains it instead.
  if (m_Near != ColorType::None) missing[static_cast<std::size_t>(m_Near)] = false;
  m_Left = Without(missing);
}

// Builds one row of pixels with the share that is left of each hue in the alpha byte, so 0.14 is
// stored as 36. One more pixel at the end holds the average of all shares.
std::shared_ptr<Texture> MissingColors::Without(const Flags& missing) {
  auto left = [&](const Hue& hue) { return missing[static_cast<std::size_t>(hue.color)] ? LeastLeft : 1.0f; };
  auto alpha = [](float share) { return static_cast<std::uint32_t>(share * 255 + 0.5f) << 24; };
  std::vector<std::uint32_t> pixels;
  pixels.reserve(Painter::HueCount + 1);
  float sum = 0;
  for (int i = 0; i < Painter::HueCount; ++i) {
    float hue = 360 * static_cast<float>(i) / Painter::HueCount;
    // Hues below the first entry go up by a full turn: 4 becomes 364 and lies between lilac at 290
    // and red at 368.
    if (hue < Hues.front().angle) hue += 360;
    const auto next = std::ranges::find_if(Hues, [hue](const Hue& h) { return hue < h.angle; });
    float share = 0;
    if (next != Hues.end()) {
      const Hue& before = *std::prev(next);
      const float t = (hue - before.angle) / (next->angle - before.angle);
      // Eases from one colour to the next. Hue 28 is half way from red at 8 to yellow at 48, so
      // with only yellow missing its share is 0.57, between 1 and 0.14.
      share = Lerp(left(before), left(*next), t * t * (3 - 2 * t));
    } else {
      share = left(Hues.back());
    }
    sum += share;
    pixels.push_back(alpha(share));
  }
  pixels.push_back(alpha(sum / Painter::HueCount));
  return std::make_shared<Texture>(Painter::HueCount + 1, 1, std::move(pixels));
}

void MissingColors::OnCameraRendered(Painter& painter) {
  const auto black = m_Missing.begin() + static_cast<std::size_t>(ColorType::Black);
  const float progress = m_Spreading.IsStarted() ? m_Spreading.GetProgressRatio() : 0;
  // The search stops short of black, which has no hue to drain and is handled by the veil below.
  // m_Left is still null if there has been no progression to read.
  if (m_Left && std::find(m_Missing.begin(), black, true) != black) painter.Drain(*m_Left);
  if (m_Near != ColorType::None && m_Near != ColorType::Black) {
    Cutout around;
    // Rises from a half to full strength, slowly at first: half way through the spread it is
    // 0.625.
    around.shown = 0.5f + 0.5f * progress * progress;
    around.origin = m_Origin;
    around.reach = Lerp(m_SourceReach, m_SpreadReach, Utils::Easing::EaseInCubic(progress));
    around.fromOrigin = true;
    // ShowAround makes m_LeftAhead whenever it sets a near colour, so it exists here.
    painter.Drain(*m_LeftAhead, &around);
  }
  // Full while black is missing, then fading out as black spreads, and gone after that.
  const float pale = *black ? 1 : m_Near == ColorType::Black && m_Spreading.IsStarted() ? 1 - progress : 0;
  if (pale > 0) painter.Fill(m_Pale.WithAlpha(m_Pale.a * pale));
}

}  // namespace Talvo
