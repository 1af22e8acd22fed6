#pragma once
// An actor as scripted sequences see it, whichever actor it is: contexts and animations by number and name.

#include <memory>
#include <string>
#include <string_view>

#include "core/Game.h"

namespace Talvo {

// How an actor plays a part in a scripted scene. The acting contexts read it when they begin and end.
struct CharacterActingParameters {
  bool ChangeAnimation = true;
  std::string AnimationName;            // played from its start when the animation changes; "" plays nothing
  bool PauseCurrentAnimation = false;   // instead of changing it
  bool HorizontalFlipOnStart = false;
  bool HorizontalFlipOnExit = false;
  float ScaleMultiplier = 1;            // of the bird's sprite alone
  float TimeScale = 1;                  // of the girl's animation alone
  bool UpdateVelocity = false;          // the girl's velocity follows where she is carried

  void Reset();                         // ScaleMultiplier and TimeScale stay

  RECORD(CharacterActingParameters);
};

class BaseCharacterContextFSM : public Component {
  COMPONENT(BaseCharacterContextFSM, Component);

 public:
  virtual bool IsPlayingAnimation(std::string_view animation) const = 0;
  virtual bool CurrentAnimationLoops() const = 0;
  virtual float GetCurrentNonClampedNormalizedTime() const = 0;
  virtual bool IsCurrentAnimationEnding() const = 0;

  virtual int GetCurrentStateInt() const = 0;
  virtual int GetActingStateInt() const = 0;
  virtual void GoToContextIdx(int stateIdx, bool useDefaultParameters) = 0;
  virtual bool IsInContextIdx(int stateIdx) const = 0;
  virtual void SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) = 0;

  virtual const EnumTable& ContextNames() const = 0;
  virtual std::string GetCurrentCustomStateName() const = 0;
};

}  // namespace Talvo
