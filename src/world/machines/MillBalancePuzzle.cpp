#include "world/heavy/BaseHeavyTriggeredObject.h"

namespace Talvo {

// Remembers which way a mill's balance hangs: one of two situations of the level is shown.
class MillBalancePuzzle : public PersistentComponent {
  COMPONENT(MillBalancePuzzle, PersistentComponent);

 protected:
  void ListSaved(SavedFields& saved) override {
    if (!LeftSituation || !RightSituation) return;
    bool left = LeftSituation->ActiveSelf(), right = RightSituation->Object().ActiveSelf();
    saved("LeftActive", left);
    saved("RightActive", right);
    if (!saved.IsReading()) return;
    LeftSituation->SetActive(left);
    RightSituation->Object().SetActive(right);
    if (right) RightSituation->GoToInitialState();
  }

 private:
  Ref<SceneObject> LeftSituation;
  Ref<BaseHeavyTriggeredObject> RightSituation;
};
FIELDS(MillBalancePuzzle, LeftSituation, RightSituation);

}  // namespace Talvo
