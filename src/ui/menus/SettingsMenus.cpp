/*
 * Puts picture, sound and controller choices into effect as they are made, and shows on each page
 * what is set now. Pages reach the pause menu above them for navigation, sounds, saving and the
 * planet, and skip those steps when there is none. The two hubs ask it to save when they open,
 * which is also when a player returns from a page below. The list of resolutions and the index
 * into it are static, so UpdateAfterResolutionChange has to fill them before anything applies or
 * prints a mode. Brightness and volume turn a row entry into a value and back with matching
 * formulas.
 */
#include "ui/menus/SettingsMenus.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/ConfigurationManager.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "presentation/PostFX.h"
#include "save/SaveGameManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "ui/menus/PauseMenu.h"

namespace Talvo {

FIELDS(SettingsPage, MainPauseMenu);
OPERATIONS(SettingsPage, BackToMainMenu, PlaySubmitInputSound);
FIELDS(SettingsMenu, ConsoleBrightnessButton, GraphicsButton, KeyboardMenuEntry);
FIELDS(GraphicsMenu);
FIELDS(FullScreenMenu, FullScreenOnButton, fullScreenOffButton);
OPERATIONS(FullScreenMenu, TurnOnFullScreen, TurnOffFullScreen);
FIELDS(ResolutionsMenu, ResolutionEntries, ResolutionText);
OPERATIONS(ResolutionsMenu, SelectNextResolution, SelectPreviousResolution);
FIELDS(BrightnessMenu);
FIELDS(BrightnessPreview);
FIELDS(VolumeMenu);
FIELDS(PadMenu, VibrationOnButton, VibrationOffButton, HeavyObject, JumpObject, SingObject, PS4Object, XboxObject,
       SwitchObject, MobileObject);
OPERATIONS(PadMenu, TurnOnRumble, TurnOffRumble);

constexpr float HintWidth = 320, ModeWidth = 44;

// What is hidden leaves no gap.
static void CenterShown(const auto& row, float width) {
  const auto isShown = [](const SceneObject* entry) { return entry && entry->ActiveSelf(); };
  // Puts the middle of the row at 0: three shown entries 44 wide start at -44 and go on to 0 and
  // 44.
  float x = -width / 2 * static_cast<float>(std::ranges::count_if(row, isShown) - 1);
  for (SceneObject* entry : row)
    if (isShown(entry)) entry->GetComponent<RectTransform>()->anchoredPosition.x = std::exchange(x, x + width);
}

void SettingsPage::OnLoad() {
  // A link set in the level data wins. The search may find nothing, so each use of MainPauseMenu
  // tests it first.
  if (!MainPauseMenu) MainPauseMenu = Object().GetInParents<PauseMenu>();
}

// The highlight only shows what a key would choose.
static void MarkWhatIsSet(Button* on, Button* off, bool isOn) {
  if (on) SetActive(on->Object().Child("Set"), isOn);
  if (off) SetActive(off->Object().Child("Set"), !isOn);
}

void SettingsPage::BackToMainMenu() {
  if (MainPauseMenu) MainPauseMenu->BackToMainMenu();
}
void SettingsPage::PlaySubmitInputSound() {
  if (MainPauseMenu) MainPauseMenu->PlaySubmitInputSound();
}

void SettingsPage::ShowPlanet(bool show) {
  MenuSelectionPlanet* planet = MainPauseMenu ? MainPauseMenu->MenuSelectionPlanet.Get() : nullptr;
  if (!planet) return;
  if (show) planet->ShowSelectionPlanet();
  else planet->HideSelectionPlanet();
}

bool SettingsPage::HasPower(CharacterPower power) {
  if (Needed(MainManager::PlayerProgression()).IsPowerUnlocked(power)) return true;
  // With a pause menu active the running game has the last word, so a power found only in the save
  // stays hidden.
  if (PauseMenu::IsActive()) return false;
  const std::optional<Json> game = Needed(MainManager::SaveGameManager()).SavedSection(SectionType::Progress);
  const Json* isUnlocked = game ? game->Find("Unlock" + NameOf(power)) : nullptr;
  return isUnlocked && isUnlocked->ToBool();
}

// --- hubs ------------------------------------------------------------------------------------------------------------

void SettingsMenu::OnEnable() {
  if (MainPauseMenu) MainPauseMenu->SaveIfNeeded();
  ShowPlanet(true);
  PrepareVisibleMenuEntries();
}

void SettingsMenu::PrepareVisibleMenuEntries() {
  SetActive(ConsoleBrightnessButton, false);
  SetActive(GraphicsButton, true);
}

void GraphicsMenu::OnEnable() {
  if (MainPauseMenu) MainPauseMenu->SaveIfNeeded();
}

// --- the picture -----------------------------------------------------------------------------------------------------

void FullScreenMenu::OnEnable() {
  ShowPlanet(false);
  PrepareVisibility();
}

void FullScreenMenu::PrepareVisibility() {
  if (Button* button = IsFullScreenEnabled() ? FullScreenOnButton : fullScreenOffButton) button->Select();
}

void FullScreenMenu::OnUpdate() { MarkWhatIsSet(FullScreenOnButton, fullScreenOffButton, IsFullScreenEnabled()); }

void FullScreenMenu::Switch(bool on) {
  // Keeps the size and changes only the mode; choosing the mode already set does nothing to the
  // screen.
  if (IsFullScreenEnabled() != on) Screen::SetResolution(Screen::Width(), Screen::Height(), on);
}

bool ResolutionsMenu::IsCurrentResolution(const Screen::Mode& mode) {
  return mode.width == Screen::Width() && mode.height == Screen::Height();
}

void ResolutionsMenu::PrepareVisibleEntries() {
  // Taken before the first OnUpdate, which would otherwise see a change of mode and apply a
  // resolution nobody chose.
  m_WasFullScreen = Screen::g_IsFullScreen;
  UpdateAfterResolutionChange();
  LightEntries();
}

// The sizes of the display, from large to small, and the present one: a window can have any.
void ResolutionsMenu::UpdateAfterResolutionChange() {
  // The present size goes in first, so it is listed even if the display does not offer it or is
  // smaller.
  m_AvailableResolutions = {{Screen::Width(), Screen::Height(), 0}};
  for (const Screen::Mode& mode : Screen::g_Modes) {
    const auto sameSize = [&](const Screen::Mode& m) { return m.width == mode.width && m.height == mode.height; };
    const bool fits = mode.width <= Screen::g_DisplayWidth && mode.height <= Screen::g_DisplayHeight;
    if (fits && std::ranges::none_of(m_AvailableResolutions, sameSize)) m_AvailableResolutions.push_back(mode);
  }
  // Sorted by area: 1920 x 1080 has 2073600 pixels and comes before 1280 x 720 with 921600, so the
  // next resolution is never a larger one.
  std::ranges::stable_sort(m_AvailableResolutions, std::greater(), [](const Screen::Mode& m) { return m.width * m.height; });
  // The search finds an entry because the present size was added above, so the index stays in
  // range.
  m_SelectedResolution = static_cast<int>(std::ranges::find_if(m_AvailableResolutions, IsCurrentResolution) - m_AvailableResolutions.begin());
}

void ResolutionsMenu::Apply() {
  const Screen::Mode& mode = m_AvailableResolutions[static_cast<std::size_t>(m_SelectedResolution)];
  Screen::SetResolution(mode.width, mode.height, Screen::g_IsFullScreen);
}

void ResolutionsMenu::Select(int resolution) {
  // The ends do not wrap: with three modes, index 2 plus 1 is refused without a sound or a change
  // of screen.
  if (resolution < 0 || resolution >= static_cast<int>(m_AvailableResolutions.size())) return;
  m_SelectedResolution = resolution;
  AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_MOVEMENT_BUTTON);
  Apply();
  LightEntries();
}

void ResolutionsMenu::LightEntries() {
  for (std::size_t i = 0; i < ResolutionEntries.size(); ++i) {
    SceneObject* entry = ResolutionEntries[i];
    if (!entry) continue;
    // All modes get an entry or none does: with five entries, three modes light the first three,
    // while seven modes hide the whole row.
    entry->SetActive(i < m_AvailableResolutions.size() && m_AvailableResolutions.size() <= ResolutionEntries.size());
    if (MainPauseMenu) MainPauseMenu->SetEntryColor(entry->GetComponent<Graphic>(), static_cast<int>(i) == m_SelectedResolution);
  }
  // Comes after the loop, since only active entries are counted and placed.
  CenterShown(ResolutionEntries, ModeWidth);
}

std::string ResolutionsMenu::GetResolutionText() {
  auto size = [](int width, int height) { return std::to_string(width) + " x " + std::to_string(height); };
  const Screen::Mode& selected = m_AvailableResolutions[static_cast<std::size_t>(m_SelectedResolution)];
  const std::string text = size(selected.width, selected.height);
  // If the screen does not have the selected size, both are shown, as in 1920 x 1080 (1280 x 720).
  return IsCurrentResolution(selected) ? text : text + " (" + size(Screen::Width(), Screen::Height()) + ")";
}

void ResolutionsMenu::OnUpdate() {
  // The mode can also change outside this page. The exchange notices it once, and the selected
  // size is then set again in the new mode.
  if (std::exchange(m_WasFullScreen, Screen::g_IsFullScreen) != Screen::g_IsFullScreen) Apply();
  LightEntries();
  if (ResolutionText) ResolutionText->text = GetResolutionText();
}

// --- values in a row -------------------------------------------------------------------------------------------------

static int Nearest(float entry) { return static_cast<int>(std::nearbyint(Clamp(entry, -1000.0f, 1000.0f))); }   // a half: the even one

void BrightnessMenu::OnEntryUpdate() {
  if (Count() < 2) return;   // one entry says nothing
  // Spreads entries 1 to Count over -1 to 1: of five entries, the first gives -1, the third 0 and
  // the fifth 1. With one entry the divisor would be 0.
  Needed(MainManager::ConfigurationManager()).SetBrightness(static_cast<float>(m_SelectedEntry - 1) / static_cast<float>(Count() - 1) * 2 - 1);
}
int BrightnessMenu::GetSelectedEntry() {
  // The inverse of OnEntryUpdate: brightness 0 with five entries gives 0.5 * 4 + 1 = 3.
  return Nearest((Needed(MainManager::ConfigurationManager()).Brightness() + 1) * 0.5f * static_cast<float>(Count() - 1) + 1);
}

void BrightnessPreview::Draw(Painter& painter, const Rect&, const Color&) {
  PostFX::Brighten(painter, Needed(MainManager::ConfigurationManager()).Brightness());
}

void VolumeMenu::OnEntryUpdate() {
  // Entry 0 gives 0 and entry Count gives 1; entry 7 of 10 gives 0.7, and on reading back 0.7 * 10
  // is rounded to 7.
  Needed(MainManager::ConfigurationManager()).SetVolume(static_cast<float>(m_SelectedEntry) / static_cast<float>(Count()));
}
int VolumeMenu::GetSelectedEntry() { return Nearest(Needed(MainManager::ConfigurationManager()).Volume() * static_cast<float>(Count())); }

// --- the pad ---------------------------------------------------------------------------------------------------------

bool PadMenu::IsRumbleEnabled() { return Needed(MainManager::ConfigurationManager()).PadVibration; }

void PadMenu::OnEnable() {
  ShowPlanet(false);
  // Kept to compare on leaving: turning rumble off and on again leaves nothing to save.
  m_PreviousRumbleWasEnabled = IsRumbleEnabled();
  PrepareVisibility();
}

void PadMenu::OnDisable() {
  ShowPlanet(true);
  if (MainPauseMenu && m_PreviousRumbleWasEnabled != IsRumbleEnabled()) MainPauseMenu->SetDirty();
}

void PadMenu::OnUpdate() { MarkWhatIsSet(VibrationOnButton, VibrationOffButton, IsRumbleEnabled()); }

void PadMenu::TurnOnRumble() {
  constexpr int Level = 5;
  constexpr float Seconds = 0.5f;
  // The exchange stores the setting and tells what it was; if rumble was already on, no sample is
  // played again.
  if (std::exchange(Needed(MainManager::ConfigurationManager()).PadVibration, true)) return;
  Needed(MainManager::InputManager()).StartRumble(Level, Seconds, RumblePriority::Medium);
}
void PadMenu::TurnOffRumble() { Needed(MainManager::ConfigurationManager()).PadVibration = false; }

void PadMenu::PrepareVisibility() {
  const struct {
    const std::vector<Ref<SceneObject>>& objects;
    CharacterPower power;
  } hints[] = {{JumpObject, CharacterPower::Agility}, {HeavyObject, CharacterPower::Heavy}, {SingObject, CharacterPower::Sing}};
  for (const auto& hint : hints)
    for (SceneObject* object : hint.objects) SetActive(object, HasPower(hint.power));

  // Has to follow the loop above, which may have switched entries of this row. Two shown hints 320
  // wide land at -160 and 160.
  if (MobileObject) CenterShown(MobileObject->Children(), HintWidth);

  const ControllerType pad = Needed(MainManager::InputManager()).GetConnectedControllerType();
  SetActive(PS4Object, pad == ControllerType::PS4);
  SetActive(XboxObject, pad == ControllerType::Xbox);
  SetActive(SwitchObject, pad == ControllerType::Switch);
  SetActive(MobileObject, pad == ControllerType::None);
  if (Button* button = IsRumbleEnabled() ? VibrationOnButton : VibrationOffButton) button->Select();
}

}  // namespace Talvo
