#pragma once
// The level's companion.

#include "core/GameplayManager.h"

namespace Talvo {

class KodamaManager : public GameplayManager {
  COMPONENT(KodamaManager, GameplayManager);

 public:
  static Vector3 GetKodamaPosition();   // the origin when the level has none
};

}  // namespace Talvo
