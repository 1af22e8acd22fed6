#pragma once
// The one popup for notices about healthy play, for logins elsewhere, and for the question which account is meant. While it
// shows, the game gets no input.

#include "platform/ui/Graphic.h"
#include "publisher/sdk/JsonSerializable.h"

namespace Talvo {

class MorvKEVAPopup : public Component {
  COMPONENT(MorvKEVAPopup, Component);

 public:
  NESTED_ENUM_TABLE(MessageType, NOTHING = 0, SWITCH_USER = 1);

  void ShowPopup(const std::string& title, const std::string& msg, bool willLogout);   // closed by a tap or a key
  void ShowMessagePanel(const std::string& title, const std::string& msg, MessageType type);   // its buttons do; replaces any other
  void HidePopup(bool isForceHide);
  void OnClickConfirmBtn();
  void OnClickCancelBtn();

  void OnUpdate() override;

 private:
  struct Notice {
    std::string title, msg;
    bool willLogoutAfterDismiss = false;
    MessageType m_MessageType = MessageType::NOTHING;   // of a panel
  };
  void Show(const Notice& notice);
  void Hide();

  Ref<CanvasGroup> cg;
  Ref<platform::Text> popupTitle, popupMessage;
  Ref<RectTransform> popupRect, titleRect, messageRect;
  Ref<SceneObject> confirmBtn, cancelBtn;

  bool showingPopup = false;
  Notice m_Shown;
  Ref<SceneObject> m_ChosenBefore;                       // for players with keys
  std::optional<Notice> m_Next;                          // a forced logout that came while another notice showed
  std::uint64_t frameShown = 0;
};

}  // namespace Talvo
