// Graph actions that choose a chapter and wait until the girl stands in it.

#include "core/scenes/ChapterManager.h"
#include "sequences/Actions.h"

namespace Talvo {

class SelectChapterAction : public InstantAction {
  VARIANT(SelectChapterAction, InstantAction);
  void Act() override { MainManager::ChapterManager()->SelectChapter(Get(m_SelectedChapter)); }
  GraphValue<std::string> m_SelectedChapter;
};
FIELDS(SelectChapterAction, m_SelectedChapter);

class LoadSelectedChapterAction : public GraphAction {
  VARIANT(LoadSelectedChapterAction, GraphAction);

 public:
  void OnEnter() override {
    ChapterManager& chapters = *MainManager::ChapterManager();
    if (chapters.GetLoadingChapterName() == "1_Lighthouse_Start") {   // a new game begins with the story's own graph
      chapters.ResetLoadingChapter();
      return Finish(m_LoadFirstChapter);
    }
    chapters.StartLoadingSelectedChapter();
    if (!m_WaitForCompletion) Finish();
  }
  void OnUpdate() override {
    if (!MainManager::ChapterManager()->IsLoadingChapter()) Finish();
  }

  bool m_WaitForCompletion = true;
  std::string m_LoadFirstChapter;   // the event for it
};
FIELDS(LoadSelectedChapterAction, m_WaitForCompletion, m_LoadFirstChapter);

}  // namespace Talvo
