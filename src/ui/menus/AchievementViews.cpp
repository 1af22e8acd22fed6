/*
 * Drives the note of an unlocked achievement and the page that lists achievements. ShowAchievement
 * fills the note, switches component and animator on and starts a timer; OnUpdate then plays the
 * way out and, once that has come to rest, switches both off until the next call. The page has its
 * entries ask the achievement manager what is unlocked, and leaves on cancel.
 */
#include "ui/menus/AchievementViews.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "ui/menus/PauseMenu.h"

namespace Talvo {

FIELDS(AchievementPopup, m_Animator, m_AchievementIcon, m_AchievementName, m_AchievementDescription, m_PopupShowTime);
FIELDS(AchievementsMenuEntry, Unlocked, Locked, AchievementID);
FIELDS(AchievementsMenu, MainPauseMenu, AchievementsMenuEntries);
OPERATIONS(AchievementsMenu, PrepareVisibleMenuEntries);

void AchievementPopup::ShowAchievement(const std::string& name, const std::string& description,
                                       const std::shared_ptr<Sprite>& icon) {
  if (m_AchievementName) m_AchievementName->text = name;
  if (m_AchievementDescription) m_AchievementDescription->text = description;
  if (m_AchievementIcon) m_AchievementIcon->sprite = icon;
  SetEnabled(true);
  m_Animator->SetEnabled(true);
  m_Animator->Play("Show");
  m_Timer.Start(m_PopupShowTime);
  m_IsShowing = true;
}

void AchievementPopup::OnUpdate() {
  // At normal speed the difference is 0; with time stopped it is the whole frame.
  m_Animator->Step(Utils::UnscaledDeltaTime - Utils::DeltaTime);   // it moves in real time
  if (m_IsShowing) {
    if (!m_Timer.IsElapsed()) return;
    m_Animator->Play("Hide");
    m_IsShowing = false;
  } else if (!m_Animator->IsPlayPending() && m_Animator->CurrentState().IsName("Hidden")) {
    // While a Play is pending the state is still the old one, so the note is put to rest only
    // after "Hide" has been taken up and has ended in "Hidden".
    m_Animator->SetEnabled(false);
    SetEnabled(false);
  }
}

void AchievementsMenuEntry::PrepareVisibleEntries() {
  const bool isUnlocked = Needed(MainManager::AchievementManager()).IsAchievementUnlocked(AchievementID);
  SetActive(Unlocked, isUnlocked);
  SetActive(Locked, !isUnlocked);
}

void AchievementsMenu::PrepareVisibleMenuEntries() {
  if (MainPauseMenu && MainPauseMenu->MenuSelectionPlanet) MainPauseMenu->MenuSelectionPlanet->HideSelectionPlanet();
  for (const Ref<AchievementsMenuEntry>& entry : AchievementsMenuEntries)
    if (entry) entry->PrepareVisibleEntries();
}

void AchievementsMenu::OnUpdate() {
  if (!PauseMenu::IsCancelInputJustPressed()) return;
  if (MainPauseMenu) MainPauseMenu->BackToMainMenu();
  Object().SetActive(false);
}

}  // namespace Talvo
