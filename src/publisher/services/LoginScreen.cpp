/*
 * Takes the player from consent to the game. A channel button asks for the policies if they are
 * not accepted, and otherwise starts the login. The popup shows a result, closes by itself or by a
 * press, and then sends the flow graph to its fade-out if the player may go on. Consent and
 * progress live in MorvOstrelManager::Flags, and the priority manager works out
 * canInteractWithLogin from them each frame, which the buttons, the tick and the links check
 * before they act.
 */
#include "publisher/services/LoginScreen.h"

#include "core/Needed.h"
#include "core/device/MorvDebugConsole.h"
#include "platform/animation/Graph.h"
#include "platform/system/Clock.h"
#include "publisher/sdk/VornTools.h"
#include "publisher/services/MorvOstrelManager.h"

namespace Talvo {

constexpr float ResultTime = 2;        // seconds of game time
// Input waits until the fade is nearly over: an alpha of exactly 0.9 is still too little.
constexpr float VisibleAlpha = 0.9f;

FIELDS(MorvOstrelPopup, cg, popupText, eventButton, toggle, controllerHide);
OPERATIONS(MorvOstrelPopup, HidePopup, TapBox);
FIELDS(MorvLoginUIPriorityManager, cg, popup, First, Cancel);
OPERATIONS(MorvLoginUIPriorityManager, CancelLogin);
FIELDS(MorvOstrelLogin, channel, popup);
OPERATIONS(MorvOstrelLogin, TriggerLogin);
FIELDS(MorvOstrelPolicyToggle, toggle, popup);
OPERATIONS(MorvOstrelPolicyToggle, OnTogglePressed, OnZuviContract, OnOstrelPolicy, OnChildrenPolicy, OnAddictionPolicy,
           OnCustomerService, OnBeian);
FIELDS(MorvOstrelLimitAge, cg, controllerHide);
OPERATIONS(MorvOstrelLimitAge, ShowLimitInfo, HideLimitInfo);
FIELDS(MorvBgAlpha, login);

// --- the result ----------------------------------------------------------------------------------------------------

static const char* MessageToType(MorvOstrelPopup::PopupType type) {
  // There is no default, so a compiler can warn when a new type has no text here.
  switch (type) {
    case MorvOstrelPopup::PopupType::NOTHING: break;
    case MorvOstrelPopup::PopupType::SUCCESS: return "授权成功";
    case MorvOstrelPopup::PopupType::FAILURE: return "授权失败";
    case MorvOstrelPopup::PopupType::POLICY: return "请勾选同意下方的<color=blue>协议和指引</color=blue>，即可进入游戏哦";
  }
  return "";
}

void MorvOstrelPopup::ShowPopup(PopupType type) {
  MorvDebugConsole::Log("ShowPopup - type: " + NameOf(type));
  currentPopupType = type;
  if (popupText) popupText->text = MessageToType(type);
  if (cg) cg->alpha = 1;
  showingPopup = true;
  if (eventButton) eventButton->SetEnabled(true);
  // HidePopup compares this with the current frame, so that one press cannot both open and close
  // it.
  frameShown = Clock::FrameCount();
  if (controllerHide) controllerHide->SetActive(true);
  EventSystem::Select(controllerHide);
  // A timer left from an earlier result would cut this one short: a success at 0 s and a failure
  // at 1.5 s would close at 2 s instead of 3.5 s.
  m_Closing.Stop();
  // A request for consent has no timer and stays until the player reacts.
  if (type == PopupType::POLICY) return;
  // The popup is a parameter, not a capture: captures live in the lambda, which is gone when the
  // routine resumes.
  auto close = [](MorvOstrelPopup& popup) -> Routine {
    co_await Seconds(ResultTime);
    // Cleared first because HidePopup leads to Hide, which stops m_Closing, and that would be the
    // very routine now running.
    popup.m_Closing = {};
    popup.HidePopup();
  };
  m_Closing = StartRoutine(*this, close(*this));
}

void MorvOstrelPopup::HidePopup() {
  if (!showingPopup || frameShown == Clock::FrameCount()) return;
  MorvDebugConsole::Log("HidePopup");
  // Read before Hide, which resets it to NOTHING.
  const PopupType type = currentPopupType;
  Hide();
  // Closing a result may lead on to the game, while closing the request for consent returns to the
  // buttons.
  if (type != PopupType::POLICY) LeaveLoginScreen();
}

// Keys do not reach what lies beneath it.
static void KeepChosen(SceneObject* object) {
  if (EventSystem::Selected() != object) EventSystem::Select(object);
}

void MorvOstrelPopup::OnUpdate() {
  if (showingPopup) KeepChosen(controllerHide);
}

// Used by OnDisable as well, so it just clears the popup and does not leave the screen. Calling it
// twice does no harm.
void MorvOstrelPopup::Hide() {
  m_Closing.Stop();
  currentPopupType = PopupType::NOTHING;
  if (popupText) popupText->text.clear();
  if (cg) cg->alpha = 0;
  showingPopup = false;
  if (eventButton) eventButton->SetEnabled(false);
  if (controllerHide) controllerHide->SetActive(false);   // nor do keys find it
}

void MorvOstrelPopup::FlushChakbox(bool isTicked) {
  if (toggle) toggle->SetToggleEnable(isTicked);
}

void MorvOstrelPopup::TapBox() {
  // HidePopup clears the type, so it is looked at first.
  const bool asksForIt = currentPopupType == PopupType::POLICY;
  HidePopup();
  // HidePopup may refuse. If unticking opened the notice in frame 100, a tap in frame 100 leaves
  // it open and the box empty; one in frame 101 closes it and ticks the box.
  if (asksForIt && !showingPopup) FlushChakbox(true);
}

// Who cannot be signed in plays without it; who thought better of it, or was sent away, may choose again.
void MorvOstrelPopup::LeaveLoginScreen() {
  auto& flags = MorvOstrelManager::Flags;
  const bool mayLeave = flags.loginSuccedded || MorvOstrelManager::MayPlayWithoutLogin();
  // The popup can also show where there is no login screen, and then neither the flags nor the
  // graph are touched.
  if (!mayLeave || !World::Find<MorvLoginUIPriorityManager>()) return;
  // Must come before the reset below, after which loginSuccedded would be false even for a player
  // who has signed in.
  if (!flags.loginSuccedded) MorvOstrelManager::PlayWithoutLogin();
  // The cast limits the reset to the flags of the login screen; what else Flags holds is kept.
  static_cast<LoginScreenFlags&>(flags) = {};
  SceneObject* menu = World::FindByName("MainMenu FSM");
  // The main menu's object is preferred, and the tag serves scenes that have none of that name.
  SceneObject* flow = menu ? menu : World::FindByTag("LogosFSM");
  Graph* graph = flow ? flow->GetComponent<Graph>() : nullptr;
  if (!graph) return;
  MorvDebugConsole::Log("LoginSucceeded - " + flow->name + ".SetState - FadeOut Login");
  graph->GoTo("FadeOut Login");
}

// --- the screen ----------------------------------------------------------------------------------------------------

void MorvLoginUIPriorityManager::OnUpdate() {
  const auto& flags = MorvOstrelManager::Flags;
  // The screen must be faded in, no popup may be open, and no login may have succeeded or be under
  // way.
  MorvOstrelManager::canInteractWithLogin = cg && cg->alpha > VisibleAlpha && !(popup && popup->IsShowing()) &&
                                            !flags.loginSuccedded && !flags.loginRequestOngoing;
  const bool isSlow = MorvOstrelManager::IsLoginSlow();
  SetActive(Cancel, isSlow);
  // A choice the player has made is left alone; the lines below fill the gap when there is none.
  if (EventSystem::Selected()) return;
  if (MorvOstrelManager::canInteractWithLogin) EventSystem::Select(First);
  else if (isSlow) EventSystem::Select(Cancel);
}
void MorvLoginUIPriorityManager::CancelLogin() { MorvOstrelManager::CancelLogin(); }
// OnUpdate no longer runs once this is disabled, so a value of true would otherwise remain.
void MorvLoginUIPriorityManager::OnDisable() { MorvOstrelManager::canInteractWithLogin = false; }

void MorvBgAlpha::OnUpdate() {
  auto* group = GetComponent<CanvasGroup>();
  if (group && login) group->alpha = login->alpha;
}

void MorvOstrelLogin::OnStart() {
  // The answer goes to the log alone and does not decide whether the button shows.
  const bool isInstalled = VornTools::IsAppInstalled(MorvOstrelManager::AppInstall_Android, "");
  MorvDebugConsole::Log("MorvOstrelLogin isInstalled: " + std::to_string(isInstalled));
  if (channel == ChannelType::AppleSign) return Object().SetActive(false);
  auto* rect = GetComponent<RectTransform>();
  if (channel == ChannelType::Mewlo) Object().SetActive(true);
  // The two buttons stand 300 to either side of their anchor. Other channels keep their place.
  if (rect && channel == ChannelType::Mewlo) rect->anchoredPosition = {-300, 0};
  if (rect && channel == ChannelType::Zuvi) rect->anchoredPosition = {300, 0};
}

void MorvOstrelLogin::TriggerLogin() {
  if (!MorvOstrelManager::canInteractWithLogin) return;
  // With nothing chosen, the priority manager can move the choice to Cancel if the login turns
  // slow.
  EventSystem::Select(nullptr);
  if (!MorvOstrelManager::Flags.policyAccepted) {
    if (popup) popup->ShowPopup(MorvOstrelPopup::PopupType::POLICY);
    return;
  }
  MorvDebugConsole::Log("MorvOstrelLogin TriggerLogin: " + NameOf(channel));
  MorvOstrelManager::Login(channel);
}

// --- consent -------------------------------------------------------------------------------------------------------

void MorvOstrelPolicyToggle::SetToggleEnable(bool on) {
  MorvOstrelManager::Flags.policyAccepted = on;
  SetActive(toggle, on);
}
void MorvOstrelPolicyToggle::OnTogglePressed() {
  // While a popup shows this is false, so a tap on the box then has to come through TapBox.
  if (!MorvOstrelManager::canInteractWithLogin) return;
  OnToggleChange(!MorvOstrelManager::Flags.policyAccepted);
}
void MorvOstrelPolicyToggle::OnToggleChange(bool enabled) {
  SetToggleEnable(enabled);
  // Unticking brings up the request at once; ticking needs no reply.
  if (!enabled && popup) popup->ShowPopup(MorvOstrelPopup::PopupType::POLICY);
}

// The pointer to member names which address is wanted, so the links share one check.
static void OpenFromLogin(std::string PublisherPages::*page) {
  if (MorvOstrelManager::canInteractWithLogin) MorvOstrelManager::OpenPage(page);
}
void MorvOstrelPolicyToggle::OnZuviContract() { OpenFromLogin(&PublisherPages::ZuviContract); }
void MorvOstrelPolicyToggle::OnOstrelPolicy() { OpenFromLogin(&PublisherPages::OstrelPolicy); }
void MorvOstrelPolicyToggle::OnChildrenPolicy() { OpenFromLogin(&PublisherPages::ChildrenPolicy); }
void MorvOstrelPolicyToggle::OnAddictionPolicy() { OpenFromLogin(&PublisherPages::AddictionPolicy); }
void MorvOstrelPolicyToggle::OnCustomerService() { OpenFromLogin(&PublisherPages::CustomerService); }
void MorvOstrelPolicyToggle::OnBeian() { OpenFromLogin(&PublisherPages::Beian); }

void MorvOstrelLimitAge::Show(bool shows) {
  MorvDebugConsole::Log(shows ? "============11111111111====MorvOstrelLimitAge. ShowLimitInfo: "
                              : "============11111111111====MorvOstrelLimitAge. HideLimitInfo: ");
  if (cg) cg->alpha = shows ? 1 : 0;
  Object().SetActive(shows);
}
// Runs while the object is active, so keys stay on this panel until Show(false) switches it off.
void MorvOstrelLimitAge::OnUpdate() { KeepChosen(controllerHide); }

}  // namespace Talvo
