/*
 * Joins the ColorManager while enabled, as a plain or an exclusive group. A colour may have been
 * unlocked before that, so OnEnable asks the progression and takes on the unlocked look itself.
 */
#include "save/progress/ColorGroup.h"

#include "core/boot/MainManager.h"
#include "platform/animation/Animator.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(ColorGroup, m_colorType, m_Action, IsExclusiveColor);

void ColorGroup::OnEnable() {
  ColorManager* colors = MainManager::ColorManager();
  PlayerProgressionManager* progression = MainManager::PlayerProgression();
  if (!colors || !progression) return;
  if (IsExclusiveColor) colors->AddExclusiveColorGroup(*this);
  else colors->AddColorGroup(*this);
  bool unlocked =
      IsExclusiveColor ? progression->IsLastColorUnlocked(m_colorType) : progression->IsColorUnlocked(m_colorType);
  if (!unlocked) return;
  SetLook(true);
  if (!ObjectToToggle()) return;
  ObjectToToggle()->VisitChildren<Animator>(true, [](Animator& animator) {   // what came with the colour is there
    // Time 1 is the end of the state, so the animations do not play again for a colour regained
    // earlier.
    animator.Play(animator.CurrentState().shortNameHash, 1);
  });
}

void ColorGroup::OnDisable() {
  ColorManager* colors = MainManager::ColorManager();
  if (!colors) return;
  // IsExclusiveColor must not change while enabled, or the group is removed from a list it never
  // joined.
  if (IsExclusiveColor) colors->RemoveExclusiveColorGroup(*this);
  else colors->RemoveColorGroup(*this);
}

}  // namespace Talvo
