/*
 * Names the fields of an actor's scripted part and restores their defaults.
 */
#include "actors/BaseCharacterContextFSM.h"

namespace Talvo {

FIELDS(CharacterActingParameters, ChangeAnimation, AnimationName, PauseCurrentAnimation, HorizontalFlipOnStart,
       HorizontalFlipOnExit, ScaleMultiplier, TimeScale, UpdateVelocity);
FIELDS(BaseCharacterContextFSM);

void CharacterActingParameters::Reset() {
  // The defaults come from the member initialisers, so a new field is reset too.
  CharacterActingParameters fresh;
  fresh.ScaleMultiplier = ScaleMultiplier;
  fresh.TimeScale = TimeScale;
  *this = fresh;
}

}  // namespace Talvo
