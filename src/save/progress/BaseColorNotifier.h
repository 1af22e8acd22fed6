#pragma once

#include "save/progress/ColorManager.h"

namespace Talvo {

// Base of the components that are told of each change of a colour, once they joined the ColorManager.
class BaseColorNotifier : public Component {
  COMPONENT(BaseColorNotifier, Component);

 public:
  virtual void OnColorLocked(ColorManager::ColorType) {}
  virtual void OnColorUnlocked(ColorManager::ColorType) {}
};

}  // namespace Talvo
