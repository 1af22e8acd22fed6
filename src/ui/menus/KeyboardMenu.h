#pragma once
// The page on which the player gives the keys other tasks.

#include "platform/input/InputMapping.h"
#include "ui/menus/SettingsMenus.h"

namespace Talvo {

class KeyboardMenu : public SettingsPage {
  COMPONENT(KeyboardMenu, SettingsPage);

 public:
  void PrepareVisibleElements();
  void StartRemapping(Button* entry);            // the next key that is pressed becomes that entry's one
  void RemapSelected();
  void ResetKeyboardMappingToDefaults();
  void UpdateTexts();

  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  struct Row;                                    // an entry and what it changes
  static const std::array<Row, 7> Rows;
  using Keys = std::array<Key, 7>;
  static Keys ConfiguredKeys();
  void UpdateAfterKeyMapping();

  Ref<SceneObject> AgilityMenuEntry, HeavyMenuEntry, SingMenuEntry;
  Ref<Button> UpButton, DownButton, LeftButton, RightButton, JumpButton, HeavyButton, SingButton;
  Ref<Text> UpText, DownText, LeftText, RightText, JumpText, HeavyText, SingText;

  KeyCapture m_InputMapper;
  const Row* m_Remapped = nullptr;               // the entry that waits for its key
  Key m_InputMapperPreviousKey = Key::None;
  Key m_KeyToReleaseAfterMapping = Key::None;    // menus listen again when it is let go
  Keys m_PreviousKeys{};                         // when the page was opened
};

// Asks before all keys are as they were.
class ResetKeyboardMappingMenu : public SettingsPage {
  COMPONENT(ResetKeyboardMappingMenu, SettingsPage);

 public:
  void OnEnable() override { ShowPlanet(false); }
  void OnDisable() override { ShowPlanet(true); }
};

}  // namespace Talvo
