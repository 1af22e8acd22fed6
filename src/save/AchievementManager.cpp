/*
 * Counts the steps towards achievements and tells a platform handler when one is reached. The
 * entries hold the goal and the state together, and the methods for a single achievement look it
 * up by type. Only IncreaseAchivement compares the count with CountToUnlock and unlocks.
 */
#include "save/AchievementManager.h"

namespace Talvo {

using AchievementEntry = AchievementManager::AchievementEntry;
FIELDS(AchievementEntry, Type, CountToUnlock, IsUnlocked, SteamAchievementID, PS4TrophyID, LocID, LocDescription, Icon,
       m_CurrentCount);
FIELDS(AchievementManager, Achievements);

AchievementManager::AchievementManager() : m_Handler(std::make_unique<AndroidAchievementHandler>()) {}
AchievementManager::~AchievementManager() = default;

// Does not call Init on the new handler, so it is to be set before Init. Null is not allowed,
// since the handler is used unchecked.
void AchievementManager::SetHandler(std::unique_ptr<IAchievementHandler> handler) { m_Handler = std::move(handler); }
void AchievementManager::Init() { m_Handler->Init(Achievements); }

AchievementEntry* AchievementManager::FindAchievementEntry(AchivementType type) {
  for (AchievementEntry& entry : Achievements)
    if (entry.Type == type) return &entry;
  return nullptr;
}

void AchievementManager::IncreaseAchivement(AchivementType type) {
  AchievementEntry* entry = FindAchievementEntry(type);
  // Stops at an unlocked entry, so the handler is not told again.
  if (!entry || entry->IsUnlocked) return;
  if (entry->m_CurrentCount < std::numeric_limits<int>::max()) ++entry->m_CurrentCount;   // saved counts may be anything
  // With CountToUnlock 3 and a count from 0, the third call unlocks.
  entry->IsUnlocked = entry->m_CurrentCount >= entry->CountToUnlock;
  if (entry->IsUnlocked) m_Handler->UnlockAchievement(*entry);
}

void AchievementManager::SetAchivementCount(AchivementType type, int count) {
  if (AchievementEntry* entry = FindAchievementEntry(type)) entry->m_CurrentCount = count;
}

int AchievementManager::GetAchivementCount(AchivementType type) {
  AchievementEntry* entry = FindAchievementEntry(type);
  return entry ? entry->m_CurrentCount : 0;
}

bool AchievementManager::IsAchievementUnlocked(AchivementType type) {
  AchievementEntry* entry = FindAchievementEntry(type);
  return entry && entry->IsUnlocked;
}

// Entries that are unlocked stay so.
void AchievementManager::ResetAllAchivementsCount() {
  for (AchievementEntry& entry : Achievements) entry.m_CurrentCount = 0;
}

void AchievementManager::ResetAllAchievements() {
  ResetAllAchivementsCount();
  for (AchievementEntry& entry : Achievements) entry.IsUnlocked = false;
}

}  // namespace Talvo
