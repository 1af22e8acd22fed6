/*
 * Opens and closes the chapter selection for both menus and hands the rotation of the planet's
 * animated part over each time, so that its turning carries on instead of jumping. Opening passes
 * this menu along as well as its pages; closing goes through HideChapterSelectionMenu with the
 * rotation to take over. The input tests shared by both menus are here too.
 */
#include "ui/menus/MenuWithChapters.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/animation/Graph.h"

namespace Talvo {

FIELDS(MenuWithChapters, MenuSelectionPlanet, m_ParentChapterSelection, m_FSMToSendEvent, m_ChapterSelectionPrefab,
       m_MenuToHideOnChapterSelection, m_ChapterSelectionButton);
OPERATIONS(MenuWithChapters, OpenChapterSelection, PlaySubmitInputSound);

void MenuWithChapters::OpenChapterSelection() {
  const Quaternion rotation = MenuSelectionPlanet ? MenuSelectionPlanet->GetAnimatedRotation() : Quaternion();
  ChapterSelectionMenu::ShowChapterSelectionMenu(m_ChapterSelectionComponent, m_ChapterSelectionPrefab, *this,
                                                 m_MenuToHideOnChapterSelection, m_ParentChapterSelection, rotation,
                                                 GetMenuType() == MenuType::Pause);
}

void MenuWithChapters::HideChapterSelectionMenu(const Quaternion& planetRotation) {
  // PauseMenu::OnEnable calls this on every opening, even if chapters were never shown, so the
  // component may be empty.
  if (m_ChapterSelectionComponent)
    m_ChapterSelectionComponent->HideChapterSelectionMenu(m_MenuToHideOnChapterSelection, m_ChapterSelectionButton);
  if (MenuSelectionPlanet) MenuSelectionPlanet->SetAnimatedRotation(planetRotation);
}

void MenuWithChapters::SendEventToFSM() {
  if (m_FSMToSendEvent) ChapterSelectionMenu::SendEventToFSM(*m_FSMToSendEvent);
}

bool MenuWithChapters::IsSubmitInputJustPressed() {
  return Needed(MainManager::InputManager()).IsButtonJustPressed(CustomInputManager::UISubmit);
}
bool MenuWithChapters::IsCancelInputJustPressed() {
  // Cancel counts on release, submit on press. A cancel button held while a menu opens would thus
  // count when let go, which PauseMenu prevents with m_CancelInputWasReleased.
  return Needed(MainManager::InputManager()).IsButtonJustReleased(CustomInputManager::UICancel);
}
void MenuWithChapters::PlaySubmitInputSound() { AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_POSITIVE); }

}  // namespace Talvo
