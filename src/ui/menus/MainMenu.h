#pragma once
// The first page of the game. What can be continued decides which entries it has.

#include "ui/menus/CallbackContainer.h"
#include "ui/menus/ChapterSelectionMenu.h"

namespace Talvo {

class MenuSelectionPlanet;

class MainMenu : public Component, public IChapterSelectionInterface {
  COMPONENT(MainMenu, Component);

 public:
  inline static bool refresh_entries = false;   // other entries may have to be shown
  inline static bool refresh_extras = false;    // a game was loaded: its chapters can be chosen

  void PrepareVisibleEntries();
  void PrepareExtras();
  void ShowFirstPage();                         // whichever was open
  void OpenChapterSelection();
  void Quit();
  void PlaySubmitInputSound();
  static bool IsSubmitInputJustPressed();
  static bool IsCancelInputJustPressed();

  void ShowChapterSelectionMenu() override {}
  void HideChapterSelectionMenu(const Quaternion& planetRotation) override;
  void SendEventToFSM() override {}
  MenuType GetMenuType() const override { return MenuType::Main; }

  void OnEnable() override;
  void OnUpdate() override;

 private:
  Ref<Button> InitiallySelectedButton, NewGameButton, ContinueButton;
  bool m_SetInitialEntry = true;
  Ref<SceneObject> m_ChapterSelectionEntry, m_ContinueEntry, m_TALVOLogo, m_QuitEntry, OptionsPanel;
  Ref<SceneObject> m_ChapterSelectionPrefab, m_ParentChapterSelection;
  Ref<SceneObject> m_MenuToHideOnChapterSelection;
  Ref<Button> m_ChapterSelectionButton;         // chosen when the chapters close
  Ref<ChapterSelectionMenu> m_ChapterSelectionComponent;
  Ref<Graph> m_FSMToSendEvent;
  Ref<::Talvo::MenuSelectionPlanet> MenuSelectionPlanet;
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
