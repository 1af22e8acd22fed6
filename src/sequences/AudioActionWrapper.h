#pragma once
// One request to the sound engine as level data writes it.

#include <memory>

#include "sequences/BaseActionWrapper.h"

namespace Talvo {

struct AudioActionWrapper : BaseActionWrapper {
  NESTED_ENUM_TABLE(Action, LaunchEvent = 0, StopSound = 1, LoadBank = 2, UnloadBank = 3, SetRTPCValue = 4, SetState = 5,
                    ActivateEnvironment = 6, DeactivateEnvironment = 7);   // environments have their own areas

  Action m_Action = Action::LaunchEvent;
  Ref<SceneObject> m_TargetObject;           // of LaunchEvent alone
  std::string m_Name;                        // of the event, bank, parameter or state
  std::string m_GroupName;                   // of the state
  float m_StopEventFadeOut = 0.25f;
  bool m_LoadBankAsync = false;              // finished once the bank is there
  float m_RTPCValue = 0;
  RECORD(AudioActionWrapper);

  void DoAction() override;
  bool CanFinishAction() override { return !m_BankLoaded || *m_BankLoaded; }

 private:
  std::shared_ptr<bool> m_BankLoaded;        // shared with the load, which may outlive this
};

}  // namespace Talvo
