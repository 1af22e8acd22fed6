#pragma once

#include "save/progress/ColorManager.h"
#include "save/progress/SwitchedGroup.h"

namespace Talvo {

// Shows or hides its object with a colour; an exclusive one only while that colour is the newest.
class ColorGroup : public SwitchedGroup {
  COMPONENT(ColorGroup, SwitchedGroup);

 public:
  NESTED_ENUM_TABLE(Action, ShowWithColor = 0, HideWithColor = 1);
  ColorManager::ColorType ColorType() const { return m_colorType; }
  Action GroupAction() const { return m_Action; }
  bool GetIsExclusiveColor() const { return IsExclusiveColor; }

  void OnEnable() override;
  void OnDisable() override;

 protected:
  bool ShowsUnlocked() const override { return m_Action == Action::ShowWithColor; }

 private:
  ColorManager::ColorType m_colorType = ColorManager::ColorType::None;
  Action m_Action = Action::ShowWithColor;
  bool IsExclusiveColor = false;
};

}  // namespace Talvo
