#pragma once
// What a signed-in player can do in the main menu: read the policies, ask for help, log out, have all data deleted.

#include "core/Game.h"
#include "platform/ui/Button.h"

namespace Talvo {

class MorvOstrelPolicyToggle;

class MorvOstrelSetUI : public Component {
  COMPONENT(MorvOstrelSetUI, Component);

 public:
  void ShowSetUpPopup();
  void HideSetUpPopup();
  void onLogout();                                       // hides it; the page behind it stays away, for the login screen comes
  void OnClosePopup() { HideSetUpPopup(); }
  void OnNothingto() { HideSetUpPopup(); }
  void OnZuviContract();
  void OnOstrelPolicy();
  void OnChildrenPolicy();
  void OnAddictionPolicy();
  void OnInfoLink();
  void OnDestroyUserInfo();
  void OnDisable() override { showingPopup = false; }

 private:
  void Show(bool shows);

  Ref<CanvasGroup> cg;
  Ref<SceneObject> eventButton, OptionsPanel, StartObject, CloudObject;
  Ref<SceneObject> Page, Question;                       // one of them is shown
  std::string confLink;                                  // the customer-care page
  bool showingPopup = false;
};

class MorvOstrelLogset : public Component {              // the button that opens it
  COMPONENT(MorvOstrelLogset, Component);

 public:
  void TriggerLogset();

 private:
  Ref<MorvOstrelPolicyToggle> m_Toggle;
  Ref<MorvOstrelSetUI> Instance;
};

class MorvOstrelLogout : public Component {
  COMPONENT(MorvOstrelLogout, Component);

 public:
  void TriggerLogout();

 private:
  Ref<MorvOstrelPolicyToggle> m_Toggle;
};

class MorvOstrelCustCare : public Component {
  COMPONENT(MorvOstrelCustCare, Component);

 public:
  void TriggerCustCare();

 private:
  std::string confLink;
};

}  // namespace Talvo
