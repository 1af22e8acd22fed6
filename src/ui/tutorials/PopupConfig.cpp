/*
 * Fits one popup to the way the player plays. Without a controller SetupPopup writes the name of
 * the key or button and picks the words for holding or pressing. With one, GetPlatformData finds
 * the entry for that kind of pad, and its element for the action puts in an icon or a text. Both
 * lookups fall back to the first entry when none matches.
 */
#include "ui/tutorials/PopupConfig.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(PoupActionElementData, Action);
FIELDS(PopupActionsData, Actions, Platform);
FIELDS(PopupConfig, Object, Text, Icon, Type, Data, HoldText, PressText, HoldSwipeText, PressSwipeText, ToDisableIfLongText,
       Paper);
FIELDS(DotsArray, swipeDotParentRectTransform, swipeDotImages, swipeDotRectTransforms);

constexpr float LongestShortText = 95;   // canvas units

// --- buttons -------------------------------------------------------------------------------------------------------

class PoupActionIconData : public PoupActionElementData {
  VARIANT(PoupActionIconData, PoupActionElementData);
  void SetupAction(InputAction, PopupConfig& popup) const override {
    if (!popup.Icon) return;
    popup.Icon->sprite = Sprite;
    SetActive(popup.Icon, true);
  }
  // The member bears the name of its type, so the type is written in full.
  std::shared_ptr<::platform::Sprite> Sprite;
};
FIELDS(PoupActionIconData, Sprite);

class PoupActionTextData : public PoupActionElementData {
  VARIANT(PoupActionTextData, PoupActionElementData);
  void SetupAction(InputAction action, PopupConfig& popup) const override {
    if (!popup.Text) return;
    popup.Text->text = MainManager::InputManager()->GetInputTextForAction(action);
    SetActive(popup.Text, true);
  }
};
FIELDS(PoupActionTextData);

const PoupActionElementData* PopupActionsData::GetElementData(InputAction action) const {
  // The search skips null elements, but the fallback to the first can still return one, which
  // SetupAction tests for.
  const auto found = std::ranges::find_if(Actions, [&](const auto& element) { return element && element->Action == action; });
  return found != Actions.end() ? found->get() : Actions.empty() ? nullptr : Actions.front().get();
}

void PopupActionsData::SetupAction(InputAction action, PopupConfig& popup) const {
  if (const PoupActionElementData* element = GetElementData(action)) element->SetupAction(action, popup);
}

const PopupActionsData* PopupConfig::GetPlatformData() const {
  using Platform = PopupActionsData::PlatformType;
  // Stays Keyboard for a controller of a kind not listed below.
  Platform platform = Platform::Keyboard;
  switch (MainManager::InputManager()->GetConnectedControllerType()) {
    case ControllerType::PS4: platform = Platform::PS4; break;
    case ControllerType::Switch: platform = Platform::Switch; break;
    case ControllerType::Xbox: platform = Platform::Xbox; break;
    default: break;
  }
  const auto found = std::ranges::find(Data, platform, &PopupActionsData::Platform);
  return found != Data.end() ? &*found : Data.empty() ? nullptr : &Data.front();
}

// --- wording -------------------------------------------------------------------------------------------------------

bool PopupConfig::IsHoldPopup(PopupId id) {
  // The four ids named here ask for a short press; a new PopupId counts as held until it is added.
  return id != PopupId::Flap && id != PopupId::Dive && id != PopupId::FlapAgain && id != PopupId::Jump;
}

bool PopupConfig::IsShortText() const {
  // With an icon in its place the Text is switched off and counts as short. Otherwise a width of
  // 94 is short and 95 is long.
  return !Text || !Text->Object().ActiveSelf() || Text->TextSize().x < LongestShortText;
}

void PopupConfig::SetupPopup(InputAction action, PopupId popupId) {
  const CustomInputManager& input = *MainManager::InputManager();
  const bool hold = IsHoldPopup(popupId);
  // Off first, for a text element would not touch an icon left from the last setup.
  SetActive(Icon, false);
  if (!input.HasControllerConnected()) {
    // Where there is no glass to touch, a key or a pad's button does what the finger would.
    const bool pad = Input::g_PlaysWithPad;
    // A Text that has a term keeps the words it has.
    if (Text && Text->term.empty())
      Text->text = pad ? input.GetInputButtonText(action) : input.GetInputTextForAction(action);
    SetActive(Text, pad || !Input::g_HasTouchScreen);
    SetActive(HoldSwipeText, hold);
    SetActive(PressSwipeText, !hold);
    return;
  }
  if (Text) Text->text.clear();
  SetActive(Text, false);
  SetActive(HoldText, hold);
  SetActive(PressText, !hold);
  if (const PopupActionsData* data = GetPlatformData()) data->SetupAction(action, *this);
  // Comes last, since it measures the text that SetupAction has just put in.
  for (SceneObject* part : ToDisableIfLongText) SetActive(part, IsShortText());
}

}  // namespace Talvo
