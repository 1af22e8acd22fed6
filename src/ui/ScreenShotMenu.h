#pragma once
// Shows the picture that was just taken, and shares it through the messenger with which the player has signed in.

#include "ui/menus/MenuPage.h"

namespace Talvo {

class ScreenShotMenu : public MenuPage {
  COMPONENT(ScreenShotMenu, MenuPage);

 public:
  NESTED_ENUM_TABLE(PopupType, ZuviIsMissing = 0, MewloIsMissing = 1);

  void ShareToFriend();
  void ShareToZone();               // for all to see
  void ShowPopup(PopupType type);   // a note that the messenger is missing
  void HidePopup();
  static std::string MessageToType(PopupType type);
  void HideScreenShotMenu();

  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  bool IsInstalled();               // the messenger of the login; else says so
  void ShowButtons(bool zuvi);
  void LoadByIo(const std::string& path);

  Ref<Image> m_ShootScreenImage;
  Ref<Button> m_ZuviFriendButton, m_ZuviZoneButton, m_MewloFriendButton, m_MewloZoneButton;
  Ref<SceneObject> m_Popup;
  Ref<::platform::Text> popupText;
  bool m_SetButtonEntry = true;
  std::string m_ZuviLink, m_MewloLink;                   // to the game's page there
  std::vector<std::string> m_PlainPictureChannels;       // shops whose players share the picture without the code

  std::string linkStr, shareUrl;    // what a share sends
  std::string m_Channel;            // of the login
  bool isZuviInstalled = false, isMewloInstalled = false;
};

}  // namespace Talvo
