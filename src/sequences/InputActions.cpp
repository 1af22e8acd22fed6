// What level graphs do with the player's input.

#include "core/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"

namespace Talvo {

class SetActiveInputMapAction : public GraphAction {
  VARIANT(SetActiveInputMapAction, GraphAction);

 public:
  void OnEnter() override {
    MainManager::InputManager()->SetActiveInputMap(ActiveMap);
    Finish();
  }

 private:
  CustomInputManager::InputMaps ActiveMap = CustomInputManager::InputMaps::None;
};
FIELDS(SetActiveInputMapAction, ActiveMap);

}  // namespace Talvo
