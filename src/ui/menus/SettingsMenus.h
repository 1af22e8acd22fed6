#pragma once
// The pages of the settings. What is changed is used at once; the pause menu is told, so that it is kept.

#include "platform/drawing/Screen.h"
#include "save/progress/CharacterPower.h"
#include "ui/menus/HorizontalEntries.h"

namespace Talvo {

class PauseMenu;

// A page below a pause menu.
class SettingsPage : public Component {
  COMPONENT(SettingsPage, Component);

 public:
  void BackToMainMenu();
  void PlaySubmitInputSound();

  void OnLoad() override;

 protected:
  void ShowPlanet(bool show);
  // Whether the player has it: in the game under way, or else in the saved one.
  static bool HasPower(CharacterPower power);
  Ref<PauseMenu> MainPauseMenu;      // left out in level data: the one above it
};

// --- hubs: what was changed on their pages is kept when the player comes back to them -------------------------------

class SettingsMenu : public SettingsPage {
  COMPONENT(SettingsMenu, SettingsPage);

 public:
  void PrepareVisibleMenuEntries();
  void OnEnable() override;

 private:
  Ref<SceneObject> ConsoleBrightnessButton, GraphicsButton;
  // Nothing reads these.
  Ref<SceneObject> KeyboardMenuEntry;
};

class GraphicsMenu : public SettingsPage {
  COMPONENT(GraphicsMenu, SettingsPage);

 public:
  void OnEnable() override;
};

// --- the picture -----------------------------------------------------------------------------------------------------

class FullScreenMenu : public SettingsPage {
  COMPONENT(FullScreenMenu, SettingsPage);

 public:
  void TurnOnFullScreen() { Switch(true); }
  void TurnOffFullScreen() { Switch(false); }
  static bool IsFullScreenEnabled() { return Screen::g_IsFullScreen; }
  void PrepareVisibility();

  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override { ShowPlanet(true); }

 private:
  static void Switch(bool on);
  Ref<Button> FullScreenOnButton, fullScreenOffButton;
};

class ResolutionsMenu : public SettingsPage {
  COMPONENT(ResolutionsMenu, SettingsPage);

 public:
  void PrepareVisibleEntries();
  void SelectNextResolution() { Select(m_SelectedResolution + 1); }
  void SelectPreviousResolution() { Select(m_SelectedResolution - 1); }
  static void UpdateAfterResolutionChange();
  static bool IsCurrentResolution(const Screen::Mode& mode);
  static std::string GetResolutionText();

  void OnEnable() override { PrepareVisibleEntries(); }
  void OnUpdate() override;

 private:
  void Select(int resolution);
  static void Apply();
  void LightEntries();

  std::vector<Ref<SceneObject>> ResolutionEntries;   // one lit for each mode
  Ref<Text> ResolutionText;
  bool m_WasFullScreen = false;
  static inline int m_SelectedResolution = 0;
  static inline std::vector<Screen::Mode> m_AvailableResolutions;
};

class BrightnessMenu : public HorizontalEntriesMenu {
  COMPONENT(BrightnessMenu, HorizontalEntriesMenu);

 protected:
  void OnEntryUpdate() override;
  int GetSelectedEntry() override;
};

// Over that page, which becomes as light or dark as the game.
class BrightnessPreview : public Graphic {
  COMPONENT(BrightnessPreview, Graphic);

 public:
  void Draw(Painter& painter, const Rect& rect, const Color& tint) override;
};

// --- sound and pad ---------------------------------------------------------------------------------------------------

class VolumeMenu : public HorizontalEntriesMenu {
  COMPONENT(VolumeMenu, HorizontalEntriesMenu);

 protected:
  void OnEntryUpdate() override;
  int GetSelectedEntry() override;
};

class PadMenu : public SettingsPage {
  COMPONENT(PadMenu, SettingsPage);

 public:
  void TurnOnRumble();
  void TurnOffRumble();
  static bool IsRumbleEnabled();
  void PrepareVisibility();

  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  Ref<Button> VibrationOnButton, VibrationOffButton;
  std::vector<Ref<SceneObject>> HeavyObject, JumpObject, SingObject;   // hints about each power
  Ref<SceneObject> PS4Object, XboxObject, SwitchObject, MobileObject;  // pictures of the pad
  bool m_PreviousRumbleWasEnabled = false;
};

}  // namespace Talvo
