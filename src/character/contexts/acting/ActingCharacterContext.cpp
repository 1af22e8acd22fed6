#include "character/contexts/acting/ActingCharacterContext.h"

#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"

namespace Talvo {

FIELDS(ActingContextSetting, SpriteRotation);

void ActingCharacterContext::Begin() {
  Owner.SetSpriteRotationMode(Owner.Settings().Acting.SpriteRotation);
  Owner.ResetExternalVelocity();

  if (Parameters->ChangeAnimation) {
    if (!Parameters->AnimationName.empty()) Owner.PlayAnimation(Parameters->AnimationName, Parameters->TimeScale);
  } else if (Parameters->PauseCurrentAnimation) {
    Owner.PauseCurrentAnimation();
  }
  if (Parameters->HorizontalFlipOnStart) Owner.SwitchSpriteHorizontalOrientation();
  m_UpdateVelocity = Parameters->UpdateVelocity;
  m_LastPosition = Owner.Position();
  Owner.Controller().Move({}, false);
}

void ActingCharacterContext::Update() {
  Owner.Controller().Move({}, false);
  if (!m_UpdateVelocity || Utils::DeltaTime <= 0) return;
  Owner.Controller().SetVelocity(Vector2(Owner.Position() - m_LastPosition) / Utils::DeltaTime);
  m_LastPosition = Owner.Position();
}

void ActingCharacterContext::End(CharacterStates) {
  Owner.DisableSpriteRotationMode();
  Owner.ResumeCurrentAnimation();   // the parameters may be those of the next step already
  if (Parameters->HorizontalFlipOnExit) Owner.SwitchSpriteHorizontalOrientation();
}

}  // namespace Talvo
