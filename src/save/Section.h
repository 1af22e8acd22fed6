#pragma once

#include <optional>

#include "platform/scene/LiveList.h"
#include "save/ISaveGameListener.h"

namespace Talvo {

// A part of the save game in memory: one tree of values, filled by its listeners.
struct Section {
  NESTED_ENUM_TABLE(ActivationState, Pending = 0, Activating = 1, Active = 2);

  SectionType Type = SectionType::Config;
  ActivationState Activation = ActivationState::Active;
  std::optional<Json> SerializedObject;
  bool IsLeft = false;   // the files hold another game, or another player's: nothing of this one is saved any more
  LiveList<Ref<ISaveGameListener>> Listeners;
};

}  // namespace Talvo
