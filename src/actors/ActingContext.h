#pragma once
// An actor in a scripted scene, which moves it and lets it go.

#include "actors/ActorContext.h"

namespace Talvo {

template <class Actor, auto Id>
class ActingContext : public IdentifiedContext<Id, FSMState<Actor, decltype(Id)>> {
  using Base = IdentifiedContext<Id, FSMState<Actor, decltype(Id)>>;

 public:
  static inline std::shared_ptr<CharacterActingParameters> Parameters = std::make_shared<CharacterActingParameters>();

  using Base::Base;

  void ResetParameters() override { Parameters->Reset(); }
  void Begin() override {
    if (Parameters->ChangeAnimation) {
      if (!Parameters->AnimationName.empty()) Owner.PlayAnimation(Parameters->AnimationName, TimeScale());
    } else if (Parameters->PauseCurrentAnimation) {
      Owner.PauseCurrentAnimation();
    }
    if (Parameters->HorizontalFlipOnStart) Owner.SwitchSpriteHorizontalOrientation();
  }
  void End(decltype(Id)) override {
    Owner.ResumeCurrentAnimation();   // the parameters may be those of the next step already
    if (Parameters->HorizontalFlipOnExit) Owner.SwitchSpriteHorizontalOrientation();
  }

 protected:
  using Base::Owner;

  virtual float TimeScale() const { return 1; }
};

}  // namespace Talvo
