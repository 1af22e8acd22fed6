#pragma once
// The looks that a tutorial popup can have: one for each gesture, and one for each colour of a pad's buttons.

#include "input/CustomInputManager.h"
#include "platform/ui/Graphic.h"
#include "save/progress/PopupId.h"

namespace Talvo {

struct PopupConfig;

// Shows one button of a pad or keyboard.
class PoupActionElementData : public VariantRecord {
  VARIANT(PoupActionElementData, VariantRecord);

 public:
  using InputAction = CustomInputManager::InputAction;
  virtual void SetupAction(InputAction action, PopupConfig& popup) const = 0;
  InputAction Action = InputAction::None;
};

// The buttons of one kind of pad.
struct PopupActionsData {
  NESTED_ENUM_TABLE(PlatformType, Keyboard = 0, Switch = 1, PS4 = 2, Xbox = 3, None = 4);
  using InputAction = CustomInputManager::InputAction;

  std::vector<std::shared_ptr<PoupActionElementData>> Actions;
  PlatformType Platform = PlatformType::None;
  RECORD(PopupActionsData);

  const PoupActionElementData* GetElementData(InputAction action) const;   // else the first
  void SetupAction(InputAction action, PopupConfig& popup) const;
};

struct PopupConfig {
  using PopupType = ::Talvo::PopupType;
  using InputAction = CustomInputManager::InputAction;

  Ref<SceneObject> Object;
  Ref<::platform::Text> Text;                        // the name of a key or button
  Ref<Image> Icon;                                   // or its picture
  PopupType Type = PopupType::White;
  std::vector<PopupActionsData> Data;
  Ref<SceneObject> HoldText, PressText;              // for buttons
  Ref<SceneObject> HoldSwipeText, PressSwipeText;    // for fingers
  std::vector<Ref<SceneObject>> ToDisableIfLongText;
  Ref<Image> Paper;                                  // what it lies on: light under black, dark under white
  RECORD(PopupConfig);

  void SetupPopup(InputAction action, PopupId popupId);
  static bool IsHoldPopup(PopupId popupId);          // or a short press
  const PopupActionsData* GetPlatformData() const;   // of the pad that is connected
  bool IsShortText() const;
};

// The dots that light up one after the other along a swipe.
class DotsArray : public Component {
  COMPONENT(DotsArray, Component);

 public:
  static constexpr std::size_t MostDots = 12;

  std::vector<Ref<Image>> swipeDotImages;
  std::vector<Ref<RectTransform>> swipeDotRectTransforms;
  std::size_t Count() const { return std::min({swipeDotImages.size(), swipeDotRectTransforms.size(), MostDots}); }

  // Nothing reads these.
  Ref<RectTransform> swipeDotParentRectTransform;
};

}  // namespace Talvo
