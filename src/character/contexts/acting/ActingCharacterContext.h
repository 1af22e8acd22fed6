#pragma once
// The girl in a scripted scene: she stands where the scene puts her and plays what it names, until it lets her go.

#include "character/contexts/MainCharacterContext.h"

namespace Talvo {

struct ActingContextSetting {
  SpriteRotationSettings SpriteRotation;
  RECORD(ActingContextSetting);
};

class ActingCharacterContext : public PlainMainCharacterContext<CharacterStates::Acting> {
 public:
  static inline std::shared_ptr<CharacterActingParameters> Parameters = std::make_shared<CharacterActingParameters>();

  using PlainMainCharacterContext::PlainMainCharacterContext;
  void ResetParameters() override { Parameters->Reset(); }
  void Begin() override;
  void Update() override;
  void End(CharacterStates nextStateID) override;

 private:
  bool m_UpdateVelocity = false;
  Vector3 m_LastPosition;
};

}  // namespace Talvo
