// The one end of every game, whichever way it is left: for the menu, another game or another chapter.

#include "core/boot/IGameListener.h"
#include "core/scenes/ChapterManager.h"
#include "platform/animation/Timeline.h"
#include "platform/ui/Canvas.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameManager.h"
#include "sequences/Actions.h"

namespace Talvo {

constexpr float CurtainTime = 0.5f;    // seconds of real time
constexpr float TimeToLeave = 0.05f;   // of game time: the areas see her go

// Finished when nothing of the game is left. It can be broken off and begun anew at any moment.
class EndGameAction : public GraphAction {
  VARIANT(EndGameAction, GraphAction);

 public:
  void OnEnter() override {
    m_IsOver = false;
    m_Choice = Saves().GamesToChooseFrom();
    MainManager::LeaveGame();
    if (!m_KeepsChapter) Chapters().ResetLoadingChapter();   // one that was chosen and not begun
    m_End = StartRoutine(Graph(), End());
  }
  void OnUpdate() override {
    if (!m_IsOver) return;
    if (m_Choice == Saves().GamesToChooseFrom() && !MorvOstrelManager::IsLoginNeeded()) return Finish();
    Chapters().ResetLoadingChapter();
    Finish(m_OutdatedEvent);
  }
  void OnExit() override { m_End.Stop(); }

 private:
  static SaveGameManager& Saves() { return Needed(MainManager::SaveGameManager()); }
  static ChapterManager& Chapters() { return Needed(MainManager::ChapterManager()); }

  Routine End() {
    for (; m_Curtain && m_Curtain->alpha < 1; co_await NextFrame())
      m_Curtain->alpha = Min(m_Curtain->alpha + Utils::UnscaledDeltaTime / CurtainTime, 1.0f);
    MainManager::CloseMenus();
    StopStories();
    Girl().Enable(false);
    Girl().Teleport(Utils::OutOfWorldPosition);
    co_await Seconds(TimeToLeave);
    Saves().EndGame();   // the levels go
    while (Saves().IsEndingGame()) co_await NextFrame();
    for (IGameListener* listener : World::FindAll<IGameListener>()) listener->OnGameEnded();
    m_IsOver = true;
  }

  // Each gives back what it took. None goes on when the films and sounds that it waits for end.
  void StopStories() {
    const auto stop = [](Component& story) { story.SetEnabled(false); };
    for (int i = 0; i < Scenes::Count(); ++i) {
      if (&Scenes::At(i) == Object().GetScene()) continue;
      for (SceneObject* root : std::vector(Scenes::At(i).Roots())) {
        root->VisitChildren<Timeline>(false, stop);
        root->VisitChildren<platform::Graph>(false, stop);
      }
    }
  }

  Ref<CanvasGroup> m_Curtain;
  std::string m_OutdatedEvent;   // instead of the end, when other games are there than the player chose from, or nobody
                                 // may play without a login
  bool m_KeepsChapter = false;   // it was chosen to begin next
  int m_Choice = 0;
  bool m_IsOver = false;
  RoutineHandle m_End;
};
FIELDS(EndGameAction, m_Curtain, m_OutdatedEvent, m_KeepsChapter);

}  // namespace Talvo
