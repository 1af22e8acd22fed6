#pragma once
// The companion in a scripted scene, which moves it and lets it go.

#include "creatures/companion/KodamaContext.h"

namespace Talvo {

class KodamaActingContext : public PlainKodamaContext<KodamaCharacterStates::Acting> {
 public:
  static inline std::shared_ptr<CharacterActingParameters> Parameters = std::make_shared<CharacterActingParameters>();

  using PlainKodamaContext::PlainKodamaContext;

  void Begin(bool useDefaultParameters) override {
    if (useDefaultParameters) Parameters->Reset();
    if (Parameters->ChangeAnimation) {
      if (!Parameters->AnimationName.empty()) Owner.PlayAnimation(Parameters->AnimationName);
    } else if (Parameters->PauseCurrentAnimation) {
      Owner.PauseCurrentAnimation();
    }
    if (Parameters->HorizontalFlipOnStart) Owner.SwitchSpriteHorizontalOrientation();
  }
  void End(KodamaCharacterStates) override {
    Owner.ResumeCurrentAnimation();   // the parameters may be those of the next step already
    if (Parameters->HorizontalFlipOnExit) Owner.SwitchSpriteHorizontalOrientation();
  }
};

}  // namespace Talvo
