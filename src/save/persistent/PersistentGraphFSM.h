#pragma once

#include "platform/animation/Graph.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

// Remembers the checkpoint of a level graph: loaded again, the graph begins in that state. Its object is kept switched
// off until then.
class PersistentGraphFSM : public PersistentComponent {
  COMPONENT(PersistentGraphFSM, PersistentComponent);

 public:
  void SetCheckpoint(const std::string& checkpointStateName);
  bool HasBeenLoaded() const { return m_HasBeenLoaded; }   // a saved checkpoint was given to the graph
  bool IsAtLoadedCheckpoint() const { return m_IsAtLoadedCheckpoint; }   // and no other was reached since

  void OnCreate() override;
  void OnSectionActive(SectionType section) override;

 protected:
  void DeserializeObject(Json& objectJSON) override;
  void SerializeObject(Json& objectJSON) override;

 private:
  void ApplyState();

  Ref<Graph> m_FSM;
  bool m_DelayActivation = false;        // until the section is active
  std::string m_CheckpointStateName;
  bool m_FSMWasActive = true;
  bool m_HasBeenLoaded = false;
  bool m_IsAtLoadedCheckpoint = false;
  std::string m_DelaySavedState;
  bool m_HasBeenDeserialized = false;
};

}  // namespace Talvo
