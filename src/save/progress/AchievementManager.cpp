/*
 * Counts progress towards achievements and marks an entry as unlocked when its count reaches
 * CountToUnlock. IncreaseAchivement finds the entry, raises the count and calls the handler on the
 * step that unlocks it. The handler decides what the player sees: the default one does nothing,
 * while InGameAchievementHandler shows the achievement and saves.
 */
#include "save/progress/AchievementManager.h"

#include <cctype>

#include "core/boot/MainManager.h"
#include "platform/data/Localization.h"
#include "save/SaveGameManager.h"
#include "ui/GUICamera.h"

namespace Talvo {

using AchievementEntry = AchievementManager::AchievementEntry;
FIELDS(AchievementEntry, Type, CountToUnlock, IsUnlocked, SteamAchievementID, PS4TrophyID, LocID, LocDescription, Icon,
       CurrentCount);
FIELDS(AchievementManager, Achievements);

AchievementManager::AchievementManager() : m_Handler(std::make_unique<AndroidAchievementHandler>()) {}
// Defined here because unique_ptr can only delete a handler whose type is complete, and the class
// itself sees no more than a forward declaration.
AchievementManager::~AchievementManager() = default;

// The new handler must not be null and is not initialised here. Call Init afterwards, or
// InGameAchievementHandler shows empty names.
void AchievementManager::SetHandler(std::unique_ptr<IAchievementHandler> handler) { m_Handler = std::move(handler); }
void AchievementManager::Init() { m_Handler->Init(Achievements); }

// The pointer leads into the vector, so it must not be kept across SetAchievements.
AchievementEntry* AchievementManager::FindAchievementEntry(AchivementType type) {
  for (AchievementEntry& entry : Achievements)
    if (entry.Type == type) return &entry;
  return nullptr;
}

void AchievementManager::IncreaseAchivement(AchivementType type) {
  AchievementEntry* entry = FindAchievementEntry(type);
  // Tells the handler once per unlocking: with CountToUnlock 3, the third call unlocks and
  // reports, and the fourth returns here.
  if (!entry || entry->IsUnlocked) return;
  entry->IncreaseCount();
  if (entry->IsUnlocked) m_Handler->UnlockAchievement(*entry);
}

void AchievementManager::SetAchivementCount(AchivementType type, int count) {
  // Setting 3 of 3 leaves the entry locked; the next increase makes it 4, which is enough to
  // unlock it.
  if (AchievementEntry* entry = FindAchievementEntry(type)) entry->CurrentCount = count;
}

int AchievementManager::GetAchivementCount(AchivementType type) {
  AchievementEntry* entry = FindAchievementEntry(type);
  return entry ? entry->CurrentCount : 0;
}

bool AchievementManager::IsAchievementUnlocked(AchivementType type) {
  AchievementEntry* entry = FindAchievementEntry(type);
  return entry && entry->IsUnlocked;
}

void AchievementManager::ResetAllAchivementsCount() {
  for (AchievementEntry& entry : Achievements) entry.CurrentCount = 0;
}

void AchievementManager::ResetAllAchievements() {
  ResetAllAchivementsCount();
  // From here on each entry can be unlocked, and reported to the handler, once more.
  for (AchievementEntry& entry : Achievements) entry.IsUnlocked = false;
}

// --- one achievement ---------------------------------------------------------------------------------------------

static std::string InCapitals(std::string text) {
  // The cast to unsigned char is needed because toupper is undefined for negative values other
  // than EOF.
  for (char& c : text) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  return text;
}

void AchievementEntry::Init() {
  // The texts are fixed at this moment; after a change of language they stay as they are until
  // Init runs again.
  LocalizedName = InCapitals(Localization::Text(LocID));
  LocalizedDescription = InCapitals(Localization::Text(LocDescription));
}

void AchievementEntry::IncreaseCount() {
  if (CurrentCount < std::numeric_limits<int>::max()) ++CurrentCount;   // saved counts may be anything
  // Worked out anew from the count: an unlocked entry reset to 0 of 3 would be locked again at 1.
  // IncreaseAchivement returns before that can happen.
  IsUnlocked = CurrentCount >= CountToUnlock;
}

// --- shown in the game -------------------------------------------------------------------------------------------

void InGameAchievementHandler::Init(std::vector<AchievementEntry>& achievements) {
  for (AchievementEntry& achievement : achievements) achievement.Init();
}

void InGameAchievementHandler::UnlockAchievement(AchievementEntry& achievement) {
  if (GUICamera* gui = MainManager::GUICamera())
    gui->ShowAchievement(achievement.LocalizedName, achievement.LocalizedDescription, achievement.Icon);
  // Saves even when there is no GUI to show it; IsUnlocked is already true by now.
  if (SaveGameManager* saves = MainManager::SaveGameManager()) saves->SavePersistentInfo();
}

}  // namespace Talvo
