/*
 * Shows one notice at a time over the game. ShowPopup gives a plain notice that a press closes and
 * that may log the player out, and ShowMessagePanel gives one with two buttons that must be
 * answered. Both go through Show, which lays out the text and turns the input map off; Hide undoes
 * that and carries out the logout. A logout notice that arrives meanwhile waits in m_Next until
 * HidePopup has closed the current one.
 */
#include "publisher/services/MorvKEVAPopup.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "input/CustomInputManager.h"
#include "platform/input/Input.h"
#include "platform/system/Clock.h"
#include "platform/ui/Button.h"
#include "publisher/sdk/VornLogin.h"
#include "publisher/services/MorvOstrelManager.h"

namespace Talvo {

FIELDS(MorvKEVAPopup, cg, popupTitle, popupMessage, popupRect, titleRect, messageRect, confirmBtn, cancelBtn);
OPERATIONS(MorvKEVAPopup, HidePopup, OnClickConfirmBtn, OnClickCancelBtn);

namespace {

// Distances inward from the edges of the anchors; a negative one reaches beyond its edge.
struct Insets {
  float left, right, top, bottom;
};
struct Layout {
  Vector2 size;
  Insets title, message;
  float room;                            // for the message below the title
};
// Exactly 100 still gets the small layout.
constexpr std::size_t LongMessage = 100;   // characters; a longer one has the larger layout
constexpr float MessageSize = 40, SmallestSize = 16, SizeStep = 2;   // of its letters
constexpr Layout Small{{863, 472}, {20, 20, -178, 178}, {20, 20, -200, 0}, 250}, Large{{920, 650}, {20, 20, -288, 288}, {20, 20, -18, 18}, 440};

void Place(RectTransform* rect, const Insets& insets) {
  if (!rect) return;
  // Right and top count inward, against the axes, hence the minus signs.
  const Vector2 low(insets.left, insets.bottom), high(-insets.right, -insets.top);
  // For the small message, low is (20, 0) and high is (-20, 200), so sizeDelta is (-40, 200). With
  // a pivot in the middle, the position becomes (0, 100).
  rect->sizeDelta = high - low;
  rect->anchoredPosition = {low.x + rect->sizeDelta.x * rect->pivot.x, low.y + rect->sizeDelta.y * rect->pivot.y};
}
void Fit(platform::Text& text, float room) {
  // Starts from full size again, or a short notice would keep the small letters of a long one
  // before it. The loop ends at 16 even if the text is still too high.
  text.fontSize = MessageSize;
  while (text.TextSize().y > room && text.fontSize > SmallestSize) text.fontSize -= SizeStep;
}
std::size_t CountCharacters(const std::string& text) {
  // In UTF-8 the bytes after a character's first have the form 10xxxxxx and are skipped. Forty
  // Chinese characters of three bytes count as 40, not 120, and so get the small layout.
  return static_cast<std::size_t>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xc0) != 0x80; }));
}

}  // namespace

// While something shows, a plain notice is dropped, but one that logs out is kept. There is one
// place for it, so a later one replaces an earlier.
void MorvKEVAPopup::ShowPopup(const std::string& title, const std::string& msg, bool willLogout) {
  const Notice notice{title, msg, willLogout};
  if (!showingPopup) Show(notice);
  else if (willLogout) m_Next = notice;
}

void MorvKEVAPopup::ShowMessagePanel(const std::string& title, const std::string& msg, MessageType type) {
  // The notice being replaced still carries out its logout. One waiting in m_Next stays there and
  // comes after the panel.
  if (showingPopup) Hide();
  Show({title, msg, false, type});
}

void MorvKEVAPopup::Show(const Notice& notice) {
  // Taken before the object becomes active, so that Hide can give the choice back.
  m_ChosenBefore = EventSystem::Selected();
  Object().SetActive(true);
  MorvDebugConsole::Log("ShowPopup - title: " + notice.title + " msg:" + notice.msg + " willLogout" +
                        std::to_string(notice.willLogoutAfterDismiss));
  const Layout& layout = CountCharacters(notice.msg) > LongMessage ? Large : Small;
  if (popupRect) popupRect->SetSize(layout.size);
  Place(titleRect, layout.title);
  Place(messageRect, layout.message);
  if (popupTitle) popupTitle->text = notice.title;
  if (popupMessage) {
    popupMessage->text = notice.msg;
    Fit(*popupMessage, layout.room);
  }
  const bool isPanel = notice.m_MessageType != MessageType::NOTHING;
  for (SceneObject* button : {confirmBtn.Get(), cancelBtn.Get()})
    SetActive(button, isPanel);
  if (cg) cg->alpha = 1;
  m_Shown = notice;
  showingPopup = true;
  frameShown = Clock::FrameCount();
  // Paired with RevertInputMap in Hide, which is why both callers make sure that nothing is
  // showing before they come here.
  if (CustomInputManager* input = MainManager::InputManager()) input->DisableInputMapButStoreChanges();
}

void MorvKEVAPopup::HidePopup(bool isForceHide) {
  MorvDebugConsole::Log("=====HidePopup - isForceHide: " + std::to_string(isForceHide));
  // A panel asks a question, so keys and plain taps do not close it; its buttons force it.
  const bool isPanel = m_Shown.m_MessageType != MessageType::NOTHING;
  // The tap that opened it must not close it.
  if (!showingPopup || (isPanel && !isForceHide) || frameShown == Clock::FrameCount()) return;
  Hide();
  // m_Next is emptied before Show runs, so the notice appears once. Show also notes the new frame,
  // and the same press cannot close this one too.
  if (m_Next) Show(*std::exchange(m_Next, {}));
}

void MorvKEVAPopup::Hide() {
  // Read here because m_Shown is reset further down.
  const bool logsOut = m_Shown.willLogoutAfterDismiss;
  MorvDebugConsole::Log("HidePopup - willLogoutAfterDismiss: " + std::to_string(logsOut));
  if (logsOut) {
    MorvOstrelManager::Logout(false);
    MorvOstrelManager::BackToMainMenu();
  }
  if (CustomInputManager* input = MainManager::InputManager()) input->RevertInputMap();
  m_Shown = {};
  showingPopup = false;
  if (cg) cg->alpha = 0;
  Object().SetActive(false);
  if (!EventSystem::Selected()) EventSystem::Select(m_ChosenBefore);   // the tap that closed it had chosen the notice
}

void MorvKEVAPopup::OnUpdate() {   // the menus' own keys rest meanwhile
  if (Input::KeyPressed(Key::Return) || Input::KeyPressed(Key::Escape)) HidePopup(false);
}

void MorvKEVAPopup::OnClickConfirmBtn() {
  // The answer goes out before HidePopup, which clears the type that is tested here.
  if (m_Shown.m_MessageType == MessageType::SWITCH_USER) MorvOstrelManager::SwitchUser(true);
  HidePopup(true);
}
void MorvKEVAPopup::OnClickCancelBtn() {
  // Declining is an answer too and is passed on as false.
  if (m_Shown.m_MessageType == MessageType::SWITCH_USER) MorvOstrelManager::SwitchUser(false);
  HidePopup(true);
}

}  // namespace Talvo
