#pragma once
// What the login screen is made of: a button for each channel, the box that the player ticks to accept the policies, links to
// those, and the popup that tells how the login went. The screen takes input only while canInteractWithLogin is set.

#include "core/Game.h"
#include "platform/scene/Routine.h"
#include "platform/ui/Button.h"
#include "publisher/services/TollaRecords.h"

namespace Talvo {

class MorvOstrelPolicyToggle;

// Its object has the tag LoginPopup. A success leaves the login screen.
class MorvOstrelPopup : public Component {
  COMPONENT(MorvOstrelPopup, Component);

 public:
  NESTED_ENUM_TABLE(PopupType, NOTHING = 0, SUCCESS = 1, FAILURE = 2, POLICY = 3);

  void ShowPopup(PopupType type);
  void HidePopup();                                      // not by the tap that opened it
  bool IsShowing() const { return showingPopup; }
  void FlushChakbox(bool isTicked);                      // the consent's tick
  void TapBox();                                         // which is seen beneath the notice that asks for it
  static void LeaveLoginScreen();                        // if there is one, wherever it was opened
  void OnUpdate() override;
  void OnDisable() override { Hide(); }

 private:
  void Hide();

  Ref<CanvasGroup> cg;
  Ref<platform::Text> popupText;
  Ref<Component> eventButton;                            // closes it
  Ref<MorvOstrelPolicyToggle> toggle;
  Ref<SceneObject> controllerHide;                       // chosen while it shows, for players with keys

  bool showingPopup = false;
  PopupType currentPopupType = PopupType::NOTHING;
  std::uint64_t frameShown = 0;
  RoutineHandle m_Closing;
};

// Decides each frame whether the login screen, on whose object it is, takes input, and whether a login can be cancelled.
class MorvLoginUIPriorityManager : public Component {
  COMPONENT(MorvLoginUIPriorityManager, Component);

 public:
  void CancelLogin();
  void OnUpdate() override;
  void OnDisable() override;

 private:
  Ref<CanvasGroup> cg;
  Ref<MorvOstrelPopup> popup;
  Ref<SceneObject> First;                                // chosen whenever nothing is, for players with keys
  Ref<SceneObject> Cancel;                               // a button, while a login takes long; chosen so too
};

class MorvOstrelLogin : public Component {
  COMPONENT(MorvOstrelLogin, Component);

 public:
  void OnStart() override;
  void TriggerLogin();

 private:
  ChannelType channel = ChannelType::Mewlo;
  Ref<MorvOstrelPopup> popup;
};

class MorvOstrelPolicyToggle : public Component {
  COMPONENT(MorvOstrelPolicyToggle, Component);

 public:
  void OnEnable() override { SetToggleEnable(false); }   // each login screen asks anew
  void SetToggleEnable(bool on);                         // the consent itself, and its tick
  void OnTogglePressed();
  void OnToggleChange(bool enabled);
  void OnZuviContract();
  void OnOstrelPolicy();
  void OnChildrenPolicy();
  void OnAddictionPolicy();
  void OnCustomerService();
  void OnBeian();

 private:
  Ref<SceneObject> toggle;                               // the tick
  Ref<MorvOstrelPopup> popup;
};

class MorvOstrelLimitAge : public Component {            // from which age on the game is meant for players
  COMPONENT(MorvOstrelLimitAge, Component);

 public:
  void ShowLimitInfo() { Show(true); }
  void HideLimitInfo() { Show(false); }
  void OnUpdate() override;
  static bool IsPointerOverUIObject(Vector2 pixel) { return EventSystem::ButtonAt(pixel) != nullptr; }

 private:
  void Show(bool shows);
  Ref<CanvasGroup> cg;
  Ref<SceneObject> controllerHide;                       // as in the popup
};

class MorvBgAlpha : public Component {                   // a background that fades with the screen
  COMPONENT(MorvBgAlpha, Component);

 public:
  void OnUpdate() override;

 private:
  Ref<CanvasGroup> login;
};

}  // namespace Talvo
