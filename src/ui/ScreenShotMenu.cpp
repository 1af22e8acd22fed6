/*
 * Shows the latest screenshot and hands it to a messenger chosen by the login channel. OnEnable
 * settles the channel, the picture to share and which apps are installed; these stay fixed while
 * the menu is open. OnUpdate then waits for ScreenShotUtil to raise shotFinish, loads the picture
 * from disk, and keeps the buttons in line with the channel. The share methods use what those
 * steps stored, and put up a popup instead if the app is missing.
 */
#include "ui/ScreenShotMenu.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/data/Files.h"
#include "platform/system/Log.h"
#include "publisher/sdk/VornFriend.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/sdk/VornTools.h"
#include "ui/GUICamera.h"
#include "ui/ScreenShotUtil.h"
#include "ui/touch/PollingScreenShotButton.h"

namespace Talvo {

constexpr const char* ShareTitle = "塔尔沃的旅程";

FIELDS(ScreenShotMenu, m_ShootScreenImage, m_ZuviFriendButton, m_ZuviZoneButton, m_MewloFriendButton, m_MewloZoneButton,
       m_Popup, popupText, m_SetButtonEntry, m_ZuviLink, m_MewloLink, m_PlainPictureChannels);
OPERATIONS(ScreenShotMenu, ShareToFriend, ShareToZone, HidePopup, HideScreenShotMenu);

// --- opening and closing -----------------------------------------------------------------------------------------------

void ScreenShotMenu::OnEnable() {
  if (!MainManager::InputManager()) return;
  PrepareVisibleEntries();
  if (m_ShootScreenImage) m_ShootScreenImage->SetEnabled(false);   // until the new picture is there
  TakeOver();
  const std::optional<VornLoginRet> login = VornLogin::GetLoginRet();
  // No login and a login without a channel both end as an empty string, which matches neither
  // messenger.
  m_Channel = login ? login->Channel.value_or("") : "";
  const std::string shop = VornTools::GetConfigChannel().value_or("");
  // Players from the listed shops share the plain picture, others the one with the code.
  shareUrl = std::ranges::count(m_PlainPictureChannels, shop) ? ScreenShotUtil::GetPicturePath() : ScreenShotUtil::GetPicturePath1();
  isZuviInstalled = VornTools::IsAppInstalled(VornApp::Zuvi, "");
  isMewloInstalled = VornTools::IsAppInstalled(VornApp::Mewlo, "");
}

void ScreenShotMenu::OnUpdate() {
  // The flag stays raised until LoadByIo has read a file, so a picture that isn't on disk yet is
  // tried again in the next frame.
  if (ScreenShotUtil::shotFinish) LoadByIo(ScreenShotUtil::GetPicturePath());
  if (!m_SetInitialEntry || !m_SetButtonEntry) return;
  // With any other channel the buttons stay as they are. This has to run before
  // UpdateInitialEntry, since ShowButtons picks the button to be selected first.
  if (m_Channel == VornChannel::Mewlo) ShowButtons(false);
  else if (m_Channel == VornChannel::Zuvi) ShowButtons(true);
  if (!ScreenShotUtil::IsAboutToShoot()) UpdateInitialEntry(0);
}

void ScreenShotMenu::ShowButtons(bool zuvi) {
  SetActive(m_ZuviFriendButton, zuvi);
  SetActive(m_ZuviZoneButton, zuvi);
  SetActive(m_MewloFriendButton, !zuvi);
  SetActive(m_MewloZoneButton, !zuvi);
  linkStr = zuvi ? m_ZuviLink : m_MewloLink;
  InitiallySelectedButton = zuvi ? m_ZuviFriendButton : m_MewloFriendButton;
}

// The object is switched off before the button is told, so the button checks its state with the
// menu already closed.
void ScreenShotMenu::HideScreenShotMenu() {
  PrepareVisibleEntries();
  Object().SetActive(false);
  if (auto* button = GUICamera::ScreenShotButton()) button->checkStateByClose();
}

void ScreenShotMenu::OnDisable() {
  // The same condition as in OnEnable, so GiveBack is skipped where TakeOver was skipped for want
  // of an input manager.
  if (CustomInputManager* input = MainManager::InputManager()) {
    input->SetScreenShotPress(false);   // or it would open again, whoever closed it
    GiveBack();
  }
}

// --- the picture -------------------------------------------------------------------------------------------------------

void ScreenShotMenu::LoadByIo(const std::string& path) {
  const auto file = Files::ReadBytes(path);
  if (!file) return Log::Info("当前路径没有截图资源");   // it comes in one of the next frames
  // Lowered before decoding; otherwise a file that can't be decoded would be read again in each
  // frame.
  ScreenShotUtil::shotFinish = false;
  auto sprite = std::make_shared<Sprite>();
  sprite->texture = Texture::FromPng(*file);
  if (!sprite->texture) {
    Log::Warning("The picture \"" + path + "\" is none that can be shown");
    return ScreenShotUtil::ForgetPhonePicture();   // the game's own one is on its way
  }
  sprite->rect = {0, 0, static_cast<float>(sprite->texture->Width()), static_cast<float>(sprite->texture->Height())};
  if (!m_ShootScreenImage) return;
  m_ShootScreenImage->sprite = std::move(sprite);
  m_ShootScreenImage->SetEnabled(true);
}

// --- sharing -----------------------------------------------------------------------------------------------------------

bool ScreenShotMenu::IsInstalled() {
  // Any channel but Zuvi counts as Mewlo here, the empty one included.
  const bool zuvi = m_Channel == VornChannel::Zuvi, installed = zuvi ? isZuviInstalled : isMewloInstalled;
  if (!installed) ShowPopup(zuvi ? PopupType::ZuviIsMissing : PopupType::MewloIsMissing);
  return installed;
}

static VornFriendReqInfo PictureRequest(const std::string& picture, const std::string& link) {
  VornFriendReqInfo request;
  request.Type = static_cast<int32_t>(FriendReqType::Friend_REQ_IMG);
  request.Title = ShareTitle;
  request.ImagePath = picture;
  request.Link = link;
  return request;
}

void ScreenShotMenu::ShareToFriend() {
  // The order matters: a hidden menu returns before IsInstalled could open the popup.
  if (Object().ActiveInHierarchy() && IsInstalled()) VornFriend::SendMessage(PictureRequest(shareUrl, linkStr), "");
}

void ScreenShotMenu::ShareToZone() {
  if (!Object().ActiveInHierarchy() || !IsInstalled()) return;
  // Zuvi gets the picture chosen in OnEnable. Other channels get the one on display, which may be
  // the phone's, and an empty channel name.
  if (m_Channel == VornChannel::Zuvi) VornFriend::Share(PictureRequest(shareUrl, linkStr), VornChannel::Zuvi);
  else VornFriend::Share(PictureRequest(ScreenShotUtil::GetPicturePath(), linkStr), "");
}

std::string ScreenShotMenu::MessageToType(PopupType type) {
  return type == PopupType::ZuviIsMissing ? "未安装zuvi" : type == PopupType::MewloIsMissing ? "未安装Mewlo" : "";
}

void ScreenShotMenu::ShowPopup(PopupType type) {
  SetActive(m_Popup, true);
  if (popupText) popupText->text = MessageToType(type);
}
void ScreenShotMenu::HidePopup() { SetActive(m_Popup, false); }

}  // namespace Talvo
