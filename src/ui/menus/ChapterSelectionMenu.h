#pragma once
// The chapters of the story, over the main menu and over the pause menu. Whoever opened it is told when it closes.

#include "ui/menus/MenuWidgets.h"

namespace platform {
class Graph;
}

namespace Talvo {

ENUM_TABLE(MenuType, Pause = 0, Main = 1);

class IChapterSelectionInterface {
 public:
  virtual ~IChapterSelectionInterface() = default;
  virtual void ShowChapterSelectionMenu() = 0;
  virtual void HideChapterSelectionMenu(const Quaternion& planetRotation) = 0;
  virtual void SendEventToFSM() = 0;     // a chapter was chosen
  virtual MenuType GetMenuType() const = 0;
};

class ChapterSelectionMenu : public Component {
  COMPONENT(ChapterSelectionMenu, Component);

 public:
  // Makes the page when `page` is none yet.
  static void ShowChapterSelectionMenu(Ref<ChapterSelectionMenu>& page, SceneObject* prefab,
                                       IChapterSelectionInterface& previousMenu, SceneObject* menuToHide,
                                       SceneObject* parent, const Quaternion& planetRotation, bool fromPauseMenu);
  void HideChapterSelectionMenu(SceneObject* menuToShow, Button* buttonToSelect);
  static void SendEventToFSM(Graph& fsm);

  void SetPreviousMenu(IChapterSelectionInterface& previousMenu) { m_PreviousMenu = &previousMenu; }
  void PrepareVisibleEntries();
  int GetSelectedChapter() const;        // 0 when none is
  void SetSelectedChapter(int idx);

  void SelectChapter();                  // begins the chosen one
  void ExitChapterSelectionMenu();

 private:
  std::vector<Ref<Button>> ChapterEntries;
  Ref<SceneObject> SelectionPlanet;
  Ref<::Talvo::BackButton> BackButton, BackButtonPause;
  Ref<SceneObject> BackgroundObject;     // these only over the pause menu
  std::vector<Ref<SceneObject>> ExtraObjectsToHideOnMainMenu;
  Ref<IChapterSelectionInterface> m_PreviousMenu;
  std::vector<std::string> m_GameChapters;
};

}  // namespace Talvo
