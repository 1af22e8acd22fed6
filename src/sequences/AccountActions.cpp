// Graph actions for the publisher's account.

#include "publisher/services/MorvOstrelManager.h"
#include "sequences/Actions.h"

namespace Talvo {

// Whether the player has to sign in first. Without a session there is nothing to sign in to.
QUESTION(MorvCheckShowLoginAction, MorvOstrelManager::IsLoginNeeded());

// The same in the open menu, unless that is being left: the next one asks.
CONDITION(HasLoggedOutAction, MorvOstrelManager::IsLoginNeeded() && !MainManager::IsLeavingGame());

// Who has signed in before needs a moment, and should not see the login screen for it.
class WaitForLoginAction : public GraphAction {
  VARIANT(WaitForLoginAction, GraphAction);
  void OnUpdate() override {
    const MorvOstrelManager* session = MorvOstrelManager::Instance();
    if (!session || !session->IsSigningIn()) Finish();
  }
};
FIELDS(WaitForLoginAction);

// Where no game is under way, a login that succeeded late can take over.
class AcceptLateLoginAction : public GraphAction {
  VARIANT(AcceptLateLoginAction, GraphAction);
  void OnUpdate() override { MorvOstrelManager::AcceptLateLogin(); }
};
FIELDS(AcceptLateLoginAction);

}  // namespace Talvo
