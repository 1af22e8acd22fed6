/*
 * Turns the chosen Action into one call on the save manager or, for SafeSaveProgress, on the
 * girl's context helper. DoAction only passes the request on. CanFinishAction then asks the
 * manager whether it is processing any request, so one made elsewhere can delay the finish too.
 */
#include "sequences/SaveGameActionWrapper.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(SaveGameActionWrapper, Action);

void SaveGameActionWrapper::DoAction() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  switch (Action) {
    case SaveAction::LoadProgress: return saves->LoadGameProgress();
    case SaveAction::SaveProgress: return saves->SaveGameProgression();
    case SaveAction::DeleteProgress: return saves->DeleteGameProgress();
    case SaveAction::LoadPersistent: return saves->LoadPersistentInfo();
    case SaveAction::SavePersistent: return saves->SavePersistentInfo();
    case SaveAction::NewGame: return saves->NewGame();
    case SaveAction::ResetProgress: return saves->ResetGameProgress();
    case SaveAction::SafeSaveProgress:
      // Without a girl this choice does nothing.
      if (CharacterComponent* girl = MainManager::MainCharacter())
        girl->ContextFSM()->CharacterContextHelper().SafeSaveGame(CharacterContextHelper::Progression);
  }
}

bool SaveGameActionWrapper::CanFinishAction() { return !MainManager::SaveGameManager()->IsProcessingRequest(); }

}  // namespace Talvo
