#pragma once
// The first page of the game. What can be continued decides which entries it has.

#include "ui/menus/CallbackContainer.h"
#include "ui/menus/MenuWithChapters.h"

namespace Talvo {

class MainMenu : public MenuWithChapters {
  COMPONENT(MainMenu, MenuWithChapters);

 public:
  inline static bool refresh_entries = false;   // other entries may have to be shown
  inline static bool refresh_extras = false;    // a game was loaded

  void PrepareVisibleEntries();
  void PrepareExtras();                         // chapters can be chosen without a game too
  void ShowFirstPage();                         // whichever was open
  void Quit();
  MenuType GetMenuType() const override { return MenuType::Main; }

  void OnEnable() override;
  void OnUpdate() override;

 private:
  Ref<Button> NewGameButton, ContinueButton;
  Ref<SceneObject> m_ChapterSelectionEntry, m_ContinueEntry, m_TALVOLogo, OptionsPanel;
  // Nothing reads these.
  Ref<SceneObject> m_QuitEntry;
};

// Asks first when a new game would end an old one.
class NewGameCallbackContainer : public CallbackContainer {
  COMPONENT(NewGameCallbackContainer, CallbackContainer);

 public:
  void InvokeEvent() override;

 private:
  CallbackList m_NoSaveGameEvent;
};

}  // namespace Talvo
