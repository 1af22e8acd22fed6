#pragma once
// The menu of an interrupted game. Its settings pages use it for their colours and tell it what the player has changed.

#include "ui/menus/MenuWithChapters.h"

namespace Talvo {

class AchievementsMenu;
class PauseMenu;

// Its first page.
class MainPauseMenu : public Component {
  COMPONENT(MainPauseMenu, Component);

 public:
  void PrepareVisibleEntries();
  void OnUpdate() override;

 private:
  Ref<::Talvo::PauseMenu> PauseMenu;
  Ref<SceneObject> AchievementButton;
};

class PauseMenu : public MenuWithChapters {
  COMPONENT(PauseMenu, MenuWithChapters);

 public:
  static bool IsActive() { return Utils::IsPauseMenuActive; }

  void SetEntryColor(Graphic* entry, bool isActive) const;
  void SetDirty() { IsDirty = true; }     // a setting of the player has changed
  void SaveIfNeeded();
  void BackToMainMenu();                  // from a page to the first one
  void Quit();                            // to the main menu
  void ShowAchievements();
  MenuType GetMenuType() const override { return MenuType::Pause; }

  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  Color ActivatedColor = Color::White, DeactivatedColor = Color::Black;
  Ref<SceneObject> Options, ExitConfirmation, PauseMenuPanel, SettingsMenu, PadMenu;
  Ref<::Talvo::MainPauseMenu> MainPauseMenu;
  Ref<SceneObject> m_AchievementMenuPrefab;
  Ref<::Talvo::AchievementsMenu> AchievementsMenu;   // only where the game shows its achievements itself

  bool m_CancelInputWasReleased = false;
  bool isQiut = false;
  bool IsDirty = false;
  // Nothing reads these.
  Ref<SceneObject> Resolution, Brightness, Volume, FullScreen, ResetDefaults, GraphicsMenu, KeyboardMenu;
};

}  // namespace Talvo
