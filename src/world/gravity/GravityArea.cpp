#include "world/gravity/GravityArea.h"

#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"

namespace Talvo {

FIELDS(GravityArea, Inverse, OtherGravityArea);

void GravityArea::OnEnterTrigger(SceneObject& object) {
  m_IsInsideTrigger = true;
  // A loaded game may begin within both: then she stays as she was under the rock.
  if (Inverse || !OtherGravityArea || !OtherGravityArea->IsInsideTrigger()) TrySetGravity(object);
}

void GravityArea::OnExitTrigger(SceneObject& object) {
  m_IsInsideTrigger = false;
  if (OtherGravityArea && OtherGravityArea->IsInsideTrigger()) OtherGravityArea->TrySetGravity(object);
}

// She turns over once a flight at most; that is used up even when gravity points that way already. The way back is
// always open.
void GravityArea::TrySetGravity(SceneObject& object) const {
  MainCharacterContextFSM* girl = object.GetInParents<MainCharacterContextFSM>();
  if (!girl || (Inverse && !girl->CharacterContextHelper().CanChangeGravity())) return;
  girl->CharacterContextHelper().TriggerGravityChange();
  girl->Controller().State().SetInversed(Inverse);
}

}  // namespace Talvo
