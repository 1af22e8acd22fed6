// What level graphs do with the girl.

#include "character/CharacterComponent.h"
#include "core/MainManager.h"
#include "core/Utils.h"
#include "platform/animation/Graph.h"

namespace Talvo {

class MainCharacterEnableAction : public GraphAction {
  VARIANT(MainCharacterEnableAction, GraphAction);

 public:
  void OnEnter() override {
    Finish();
    CharacterComponent* girl = MainManager::MainCharacter();
    if (!girl) return;
    girl->Enable(m_Enable);
    if (m_ForceExitTrigger) girl->Teleport(Utils::OutOfWorldPosition);
  }

 private:
  bool m_Enable = true;
  bool m_ForceExitTrigger = false;   // she leaves every area that she is in
};
FIELDS(MainCharacterEnableAction, m_Enable, m_ForceExitTrigger);

}  // namespace Talvo
