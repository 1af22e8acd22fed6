// Graph actions for the publisher's account.

#include "publisher/services/MorvOstrelManager.h"
#include "sequences/Actions.h"

namespace Talvo {

// Whether the player has to sign in first. Without a session there is nothing to sign in to.
class MorvCheckShowLoginAction : public InstantAction {
  VARIANT(MorvCheckShowLoginAction, InstantAction);
  void Act() override {
    const bool isNeeded = MorvOstrelManager::Instance() && !MorvOstrelManager::Flags.loginSuccedded;
    Send(isNeeded ? trueEvent : falseEvent);
  }
  std::string trueEvent, falseEvent;
};
FIELDS(MorvCheckShowLoginAction, trueEvent, falseEvent);

// Who has signed in before needs a moment, and should not see the login screen for it.
class WaitForLoginAction : public GraphAction {
  VARIANT(WaitForLoginAction, GraphAction);
  void OnUpdate() override {
    const MorvOstrelManager* session = MorvOstrelManager::Instance();
    if (!session || !session->IsSigningIn()) Finish();
  }
};
FIELDS(WaitForLoginAction);

}  // namespace Talvo
