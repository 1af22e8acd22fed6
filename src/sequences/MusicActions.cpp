// Music that begins with what she does.

#include "audio/MusicManager.h"
#include "character/MainCharacterContextFSM.h"
#include "character/MainCharacterStateSelection.h"
#include "character/contexts/CharacterContextHelper.h"
#include "platform/physics/Collider.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

struct SetMusicStateWrapper : BaseActionWrapper {
  void DoAction() override {
    m_IsFinished = false;
    UpdateAction();
  }
  void UpdateAction() override {
    MainCharacterContextFSM& girl = *Girl().ContextFSM();
    if (StartOnGrounded && !girl.IsGrounded()) return;
    if (StartOnWater && !girl.CharacterContextHelper().IsInWater) return;
    if (!MainCharacterStateSelection.IsValidated()) return;
    m_IsFinished = true;
    Needed(MainManager::MusicManager()).SetMusicState(State);
  }
  bool CanFinishAction() override { return m_IsFinished; }

  MusicManager::MusicState State = MusicManager::MusicState::Silence;
  ::Talvo::MainCharacterStateSelection MainCharacterStateSelection;   // all that is asked for must hold
  bool StartOnGrounded = false, StartOnWater = false;
  RECORD(SetMusicStateWrapper);

 private:
  bool m_IsFinished = false;
};
FIELDS(SetMusicStateWrapper, State, MainCharacterStateSelection, StartOnGrounded, StartOnWater);
ACTION_GRAPH(SetMusicStateGraph, SetMusicStateWrapper);

// Enabled while it waits.
class SetMusicStateTrigger : public Component {
  COMPONENT(SetMusicStateTrigger, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    if (!Utils::IsPlayer(other.Object())) return;
    m_IsInsideTrigger = true;
    if (!OnlyCheckInsideTrigger) {
      Action.DoAction();
      if (Action.CanFinishAction()) return End();
    }
    SetEnabled(true);
  }
  void OnTriggerExit(Collider& other) override {
    if (Utils::IsPlayer(other.Object())) m_IsInsideTrigger = false;
  }
  void OnUpdate() override {
    if (OnlyCheckInsideTrigger && !m_IsInsideTrigger) return;
    Action.UpdateAction();
    if (!Action.CanFinishAction()) return;
    SetEnabled(false);
    End();
  }

 private:
  void End() {
    if (TriggerOnce) Object().SetActive(false);
  }
  SetMusicStateWrapper Action;
  bool OnlyCheckInsideTrigger = false;     // else it goes on waiting when she has left
  bool TriggerOnce = false;
  bool m_IsInsideTrigger = false;
};
FIELDS(SetMusicStateTrigger, Action, OnlyCheckInsideTrigger, TriggerOnce);

}  // namespace Talvo
