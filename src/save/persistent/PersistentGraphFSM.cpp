/*
 * Holds back a level graph until its saved checkpoint is known, then starts it there. OnCreate
 * switches the graph's object off while the loaded progress is not yet active, and ApplyState
 * switches it on again, at once or, with m_DelayActivation, in OnSectionActive.
 */
#include "save/persistent/PersistentGraphFSM.h"

#include "core/boot/MainManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(PersistentGraphFSM, m_FSM, m_DelayActivation);

void PersistentGraphFSM::OnCreate() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (m_FSM && saves && !saves->IsLoadedGameProgressActive()) {
    m_FSMWasActive = m_FSM->Object().ActiveSelf();
    m_FSM->Object().SetActive(false);
  }
  PersistentComponent::OnCreate();
  // With no saved state there is nothing to wait for, so the graph runs from its normal start.
  if (m_FSM && !m_HasBeenDeserialized && m_FSMWasActive) m_FSM->Object().SetActive(true);
}

void PersistentGraphFSM::DeserializeObject(Json& objectJSON) {
  if (!m_FSM) return;
  m_HasBeenDeserialized = true;
  m_DelaySavedState = objectJSON.AsString("ActiveStateName");
  if (!m_DelayActivation) ApplyState();
}

void PersistentGraphFSM::OnSectionActive(SectionType) {
  if (m_DelayActivation) ApplyState();
}

void PersistentGraphFSM::ApplyState() {
  if (!m_FSM) return;
  if (!m_DelaySavedState.empty()) {
    m_HasBeenLoaded = m_IsAtLoadedCheckpoint = true;
    // Without this, a save before the next checkpoint would not write the loaded one again.
    m_CheckpointStateName = m_DelaySavedState;
    m_FSM->SetStartState(m_DelaySavedState);
    m_FSM->GoTo(m_DelaySavedState);
  }
  // Comes after the state is set, so that the object wakes with its checkpoint in place.
  if (m_FSMWasActive) m_FSM->Object().SetActive(true);
}

void PersistentGraphFSM::SetCheckpoint(const std::string& checkpointStateName) {
  // Loaded at "B", setting "B" again keeps the flag; "C" clears it, and a return to "B" does not
  // bring it back.
  if (checkpointStateName != m_CheckpointStateName) m_IsAtLoadedCheckpoint = false;
  m_CheckpointStateName = checkpointStateName;
}

void PersistentGraphFSM::SerializeObject(Json& objectJSON) {
  if (m_FSM && !m_CheckpointStateName.empty()) objectJSON.Set("ActiveStateName", m_CheckpointStateName);
}

}  // namespace Talvo
