#pragma once
// The chapters of the story, over the main menu and over the pause menu. Whoever opened it is told when it closes. A new
// chapter has its card in templates/menus/Chapters.json.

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

// On the button of a chapter.
class ChapterCard : public Component {
  COMPONENT(ChapterCard, Component);

 public:
  const std::string& Chapter() const { return m_Chapter; }
  void Choose();

 private:
  std::string m_Chapter;                 // its name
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

  void ChooseChapter();                  // asks first when something of the present game would be lost
  void SelectChapter();                  // begins the chosen one
  void ExitChapterSelectionMenu();

  void OnLoad() override;

 private:
  const std::string& ChapterOf(std::size_t entry) const;
  void PlaceEntries();

  std::vector<Ref<Button>> ChapterEntries;   // left out in level data: all cards, in their order
  Ref<SceneObject> Cards, Question;          // one of them is shown
  Ref<SceneObject> SelectionPlanet;
  Ref<::Talvo::BackButton> BackButton, BackButtonPause;
  Ref<SceneObject> BackgroundObject;     // these only over the pause menu
  std::vector<Ref<SceneObject>> ExtraObjectsToHideOnMainMenu;
  Ref<IChapterSelectionInterface> m_PreviousMenu;
  std::vector<std::string> m_GameChapters;
  std::string m_ChosenChapter;
};

}  // namespace Talvo
