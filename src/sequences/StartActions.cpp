// Graph actions of the way from the start of the program to the game, and the questions which edition this is: one for
// phones, whole, and no demo.

#include "core/Utils.h"
#include "platform/input/Input.h"
#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "sequences/Actions.h"

namespace Talvo {

class LateInitialize : public InstantAction {
  VARIANT(LateInitialize, InstantAction);
  void Act() override {
    Utils::InitLocalization();
    SaveGameManager& saves = Needed(MainManager::SaveGameManager());
    if (saves.HasValidConfiguration()) saves.LoadConfiguration();
    Needed(MainManager::AchievementManager()).Init();
  }
};
FIELDS(LateInitialize);

// --- other editions ------------------------------------------------------------------------------------------------

class InitPressDemoAction : public InstantAction {
  VARIANT(InitPressDemoAction, InstantAction);
  void Act() override {}
};
FIELDS(InitPressDemoAction);

class PlayMovieAction : public InstantAction {
  VARIANT(PlayMovieAction, InstantAction);
  void Act() override {}
};
FIELDS(PlayMovieAction);

class EnableAttractModeAction : public InstantAction {
  VARIANT(EnableAttractModeAction, InstantAction);
  void Act() override {}
  // Nothing reads these.
  bool Enable = true;
};
FIELDS(EnableAttractModeAction, Enable);

QUESTION(IsConsoleBuildAction, false);

class IsInTALVODemoAction : public GraphAction {   // goes on, so that its state does
  VARIANT(IsInTALVODemoAction, GraphAction);
  void OnEnter() override { Send(NotDemo); }
  std::string NotDemo;
  // Nothing reads these.
  std::string IsDemo;
};
FIELDS(IsInTALVODemoAction, IsDemo, NotDemo);

class IsInTALVOFinalAction : public InstantAction {
  VARIANT(IsInTALVOFinalAction, InstantAction);
  void Act() override { Send(IsFinal); }
  std::string IsFinal;
  // Nothing reads these.
  std::string NotFinal;
};
FIELDS(IsInTALVOFinalAction, IsFinal, NotFinal);

// A developer's key: nothing in what players get.
class NotFinalGetKeyDownAction : public GraphAction {
  VARIANT(NotFinalGetKeyDownAction, GraphAction);
  void OnUpdate() override { Finish(); }
  // Nothing reads these.
  Key key = Key::None;
  std::string sendEvent;
};
FIELDS(NotFinalGetKeyDownAction, key, sendEvent);

}  // namespace Talvo
