/*
 * Opens and closes the account popup and turns button presses into calls on MorvOstrelManager.
 * Opening and closing meet in Show, which writes showingPopup; ShowSetUpPopup and HideSetUpPopup
 * test that flag before they change the menu around the popup. OptionsPanel and CloudObject are
 * switched opposite to it, except on logout, which goes straight to Show and leaves both as they
 * were. Deleting the player's data also goes through the save manager, where the order of steps
 * counts.
 */
#include "publisher/services/AccountSettings.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "publisher/sdk/VornTools.h"
#include "publisher/services/LoginScreen.h"
#include "publisher/services/MorvOstrelManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(MorvOstrelSetUI, cg, eventButton, OptionsPanel, StartObject, CloudObject, Page, Question, confLink);
OPERATIONS(MorvOstrelSetUI, onLogout, OnClosePopup, OnNothingto, OnZuviContract, OnOstrelPolicy, OnChildrenPolicy,
           OnAddictionPolicy, OnInfoLink, OnDestroyUserInfo);
FIELDS(MorvOstrelLogset, m_Toggle, Instance);
OPERATIONS(MorvOstrelLogset, TriggerLogset);
FIELDS(MorvOstrelLogout, m_Toggle);
OPERATIONS(MorvOstrelLogout, TriggerLogout);
FIELDS(MorvOstrelCustCare, confLink);
OPERATIONS(MorvOstrelCustCare, TriggerCustCare);

namespace {

// The page is told which of the publisher's apps the player has.
void OpenCustomerCare(const std::string& page, const char* line) {
  const auto has = [](const char* app) { return std::string(VornTools::IsAppInstalled(app, "") ? "1" : "0"); };
  // The pieces are joined with "&", so page must already contain its question mark. With Zuvi
  // installed and Mewlo not, "&qi=1&wi=0" is added, then the fixed rest.
  const std::string address = page + "&qi=" + has(VornApp::Zuvi) + "&wi=" + has(VornApp::Mewlo) +
                              "&platid=1&z=0&zn=&role=&roleid=0";
  MorvDebugConsole::Log(line + address);
  MorvOstrelManager::OpenPage(address);
}

}  // namespace

// --- the popup -----------------------------------------------------------------------------------------------------

void MorvOstrelSetUI::Show(bool shows) {
  if (cg) cg->alpha = shows ? 1 : 0;
  Object().SetActive(shows);
  // Done on hiding too, so the popup starts at Page again even if Question was showing when it
  // went away.
  SetActive(eventButton, false);
  SetActive(Question, false);
  SetActive(Page, true);
  showingPopup = shows;
}

void MorvOstrelSetUI::ShowSetUpPopup() {
  MorvDebugConsole::Log("-------------->ShowSetUpPopup ");
  if (!showingPopup) {
    Show(true);
    SetActive(OptionsPanel, false);
    EventSystem::Select(StartObject);
  }
  // Outside the test, so CloudObject goes away even when the popup was already open.
  SetActive(CloudObject, false);
}
void MorvOstrelSetUI::HideSetUpPopup() {
  MorvDebugConsole::Log("--22222------------>ßHideSetUpPopup");
  // After onLogout the flag is false, so a late close ends here and does not bring OptionsPanel
  // and CloudObject back over the login screen.
  if (!showingPopup) return;
  Show(false);
  SetActive(OptionsPanel, true);
  SetActive(CloudObject, true);
}
void MorvOstrelSetUI::onLogout() { Show(false); }

void MorvOstrelSetUI::OnZuviContract() { MorvOstrelManager::OpenPage(&PublisherPages::ZuviContract); }
void MorvOstrelSetUI::OnOstrelPolicy() { MorvOstrelManager::OpenPage(&PublisherPages::OstrelPolicy); }
void MorvOstrelSetUI::OnChildrenPolicy() { MorvOstrelManager::OpenPage(&PublisherPages::ChildrenPolicy); }
void MorvOstrelSetUI::OnAddictionPolicy() { MorvOstrelManager::OpenPage(&PublisherPages::AddictionPolicy); }
void MorvOstrelSetUI::OnInfoLink() { OpenCustomerCare(confLink, "OnInfoLink---allLink----->"); }

void MorvOstrelSetUI::OnDestroyUserInfo() {
  // Closes by the normal way, which puts the menu's panels back, unlike onLogout.
  HideSetUpPopup();
  MorvOstrelManager::DeleteRemoteData();
  SaveGameManager::newGameAndNotSavedYet = false;
  SaveGameManager& saves = *MainManager::SaveGameManager();
  saves.ForgetCloudCopy();
  saves.DeleteGameProgress();
  saves.ResetGameProgress();
  saves.NewGame();
  saves.DeleteKeptCopies();   // that has set aside what was damaged
  MorvOstrelManager::BackToMainMenu();
  MorvDebugConsole::Log("-------------->OnDestroyUserInfo");
}

// --- buttons -------------------------------------------------------------------------------------------------------

void MorvOstrelLogset::TriggerLogset() {
  if (m_Toggle) m_Toggle->SetToggleEnable(false);
  MorvDebugConsole::Log("MorvOstrelLogset My-------->TriggerLogset");
  // Without an Instance the press still switches the toggle off and is logged, but nothing opens.
  if (Instance) Instance->ShowSetUpPopup();
}
void MorvOstrelLogout::TriggerLogout() {
  if (m_Toggle) m_Toggle->SetToggleEnable(false);
  MorvDebugConsole::Log("MorvOstrelLogout TriggerLogout");
  MorvOstrelManager::Logout(true);
}
void MorvOstrelCustCare::TriggerCustCare() { OpenCustomerCare(confLink, "TriggerCustCare---allLink----->"); }

}  // namespace Talvo
