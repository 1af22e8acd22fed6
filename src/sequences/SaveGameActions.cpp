// What level graphs do with the save game.

#include "platform/physics/Collider.h"
#include "save/SaveGameManager.h"
#include "save/persistent/PersistentGraphFSM.h"
#include "save/progress/PlayerProgressionManager.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"
#include "sequences/SaveGameActionWrapper.h"

namespace Talvo {

class SaveGameActionGraph : public BaseActionGraph<SaveGameActionWrapper> {
  VARIANT(SaveGameActionGraph, BaseActionGraph<SaveGameActionWrapper>);

 public:
  void OnEnter() override {
    bool isMissing = Action.Action == SaveGameActionWrapper::SaveAction::LoadProgress &&
                     !MainManager::SaveGameManager()->HasValidProgress();
    if (!isMissing) return BaseActionGraph::OnEnter();
    Finish(m_ErrorEvent);
  }

 private:
  std::string m_ErrorEvent;   // there is no progress to load
};
FIELDS(SaveGameActionGraph, m_ErrorEvent);

// A save point. Walking in again saves only when another one has saved since.
class SaveGameActionTrigger : public PersistentComponent {
  COMPONENT(SaveGameActionTrigger, PersistentComponent);

 public:
  void OnTriggerEnter(Collider& other) override {
    std::string& last = MainManager::PlayerProgression()->LastSaveGameTriggeredID;
    if (m_Triggered || last == ComponentID || !Utils::IsPlayer(other.Object())) return;
    last = ComponentID;
    Action.DoAction();
    m_Triggered = TriggerOnce;
  }

 protected:
  void ListSaved(SavedFields& saved) override { saved("Triggered", m_Triggered); }

 private:
  SaveGameActionWrapper Action;
  bool TriggerOnce = false, m_Triggered = false;
};
FIELDS(SaveGameActionTrigger, Action, TriggerOnce);

QUESTION(HasValidSaveGameAction, MainManager::SaveGameManager()->HasValidPersitent());

// A loaded game goes on.
class ActivateLoadedGameAction : public LastingAction {
  VARIANT(ActivateLoadedGameAction, LastingAction);

 public:
  void OnEnter() override {
    MainManager::SaveGameManager()->ActivateLoadedGameProgress();
    if (!m_WaitForCompletion) End();
  }
  void OnUpdate() override {
    if (MainManager::SaveGameManager()->IsLoadedGameProgressActive()) End();
  }

 private:
  bool m_WaitForCompletion = false;
  // Nothing reads these.
  std::vector<std::string> m_PendingScenes;
};
FIELDS(ActivateLoadedGameAction, m_WaitForCompletion, m_PendingScenes);

// The graph will begin in this state when the game is loaded. While it is being loaded nothing is remembered.
class SetFSMCheckpointAction : public GraphAction {
  VARIANT(SetFSMCheckpointAction, GraphAction);

 public:
  void OnEnter() override {
    Finish();
    SaveGameManager* saves = MainManager::SaveGameManager();
    PersistentGraphFSM* memory = Object().GetComponent<PersistentGraphFSM>();
    if (!memory || !saves->IsLoadedGameProgressActive()) return;
    memory->SetCheckpoint(m_CheckpointStateName.empty() ? Graph().ActiveStateName() : m_CheckpointStateName);
    if (!Get(m_Save) || (memory->IsAtLoadedCheckpoint() && !m_SaveLoadingCheckpoint)) return;
    if (Get(m_SavePersistentInfo)) saves->SavePersistentInfo();
    saves->SaveGameProgression();
  }

 private:
  std::string m_CheckpointStateName;   // "": the state that it stands in
  GraphValue<bool> m_Save{true}, m_SavePersistentInfo{false};
  bool m_SaveLoadingCheckpoint = false;
};
FIELDS(SetFSMCheckpointAction, m_CheckpointStateName, m_Save, m_SavePersistentInfo, m_SaveLoadingCheckpoint);

}  // namespace Talvo
