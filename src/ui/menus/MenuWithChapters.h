#pragma once
// What the main menu and the pause menu have in common: a planet with four entries, one of which leads to the chapters.

#include "ui/menus/ChapterSelectionMenu.h"
#include "ui/menus/MenuPage.h"
#include "ui/menus/MenuSelectionPlanet.h"

namespace Talvo {

class MenuWithChapters : public MenuPage, public IChapterSelectionInterface {
  COMPONENT(MenuWithChapters, MenuPage);

 public:
  void OpenChapterSelection();
  void ShowChapterSelectionMenu() override {}
  void HideChapterSelectionMenu(const Quaternion& planetRotation) override;
  void SendEventToFSM() override;

  static bool IsSubmitInputJustPressed();
  static bool IsCancelInputJustPressed();
  void PlaySubmitInputSound();

  Ref<::Talvo::MenuSelectionPlanet> MenuSelectionPlanet;

 protected:
  Ref<SceneObject> m_ParentChapterSelection;     // of all pages
  Ref<SceneObject> m_MenuToHideOnChapterSelection;   // the first one
  Ref<Graph> m_FSMToSendEvent;

 private:
  Ref<SceneObject> m_ChapterSelectionPrefab;
  Ref<Button> m_ChapterSelectionButton;          // chosen when the chapters close
  Ref<ChapterSelectionMenu> m_ChapterSelectionComponent;
};

}  // namespace Talvo
