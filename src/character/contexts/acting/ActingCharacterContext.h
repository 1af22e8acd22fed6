#pragma once
// The girl in a scripted scene: she stands where the scene puts her and plays what it names, until it lets her go.

#include "actors/ActingContext.h"
#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct ActingContextSetting {
  SpriteRotationSettings SpriteRotation;
  RECORD(ActingContextSetting);
};

class ActingCharacterContext : public ActingContext<MainCharacterContextFSM, CharacterStates::Acting> {
 public:
  using ActingContext::ActingContext;
  void Begin() override;
  void Update() override;
  void End(CharacterStates nextStateID) override;

 private:
  float TimeScale() const override { return Parameters->TimeScale; }
  void StopWhereSheIs();

  bool m_UpdateVelocity = false;
  Vector3 m_LastPosition;
};

}  // namespace Talvo
