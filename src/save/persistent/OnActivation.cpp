/*
 * Passes on only the moment chosen in Callback, and does nothing without a
 * PlayerProgressionManager.
 */
#include "save/persistent/OnActivation.h"

#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(OnActivation, Callback);
FIELDS(UnlockPowerOnActivation, Power);
FIELDS(LockPowerOnActivation, Power);
FIELDS(LockColorOnActivation, Red, Green, Blue, Yellow, Lilac, Black);

void OnActivation::CallAt(UnlockCallback moment) {
  PlayerProgressionManager* progression = MainManager::PlayerProgression();   // none while the game ends
  if (moment == Callback && progression) Act(*progression);
}

void LockColorOnActivation::Act(PlayerProgressionManager& progression) {
  const bool asked[] = {Red, Green, Blue, Yellow, Lilac, Black};
  // One index serves both lists, so asked must follow the order of StoryOrder, which may hold six
  // colours at most.
  for (std::size_t i = 0; i < ColorManager::StoryOrder.size(); ++i)
    if (asked[i]) progression.SetColor(ColorManager::StoryOrder[i], false);
}

}  // namespace Talvo
