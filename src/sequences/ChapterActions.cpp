// Graph actions that choose a chapter and wait until the girl stands in it.

#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "platform/animation/Graph.h"

namespace Talvo {

class SelectChapterAction : public GraphAction {
  VARIANT(SelectChapterAction, GraphAction);

 public:
  void OnEnter() override {
    MainManager::ChapterManager()->SelectChapter(Get(m_SelectedChapter));
    Finish();
  }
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
      Send(m_LoadFirstChapter);
      return Finish();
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
