/*
 * Drives the achievement manager through exchangeable handlers: a counting one shows when an entry
 * is unlocked, and the in-game one shows that an unlock leads to a save. The entries are set
 * before a type is counted towards its unlock, and Init follows once handler and entries are
 * there.
 */
#include "save/progress/AchievementManager.h"

#include "core/Utils.h"
#include "save/SaveGameFixture.h"

namespace Talvo {
namespace {

using AchivementType = AchievementManager::AchivementType;

TEST(AchievementCounts, UnlockOnceWhenTheirCountIsReached) {
  struct Platform : IAchievementHandler {
    // The handler is given away as a unique_ptr, so the count stays in the test and is reached by
    // reference.
    int& unlocked;
    explicit Platform(int& count) : unlocked(count) {}
    void UnlockAchievement(AchievementManager::AchievementEntry&) override { ++unlocked; }
    void Init(std::vector<AchievementManager::AchievementEntry>&) override {}
  };
  World::Reset();
  AchievementManager& manager = World::Create("Achievements").AddComponent<AchievementManager>();
  int unlocked = 0;
  manager.SetHandler(std::make_unique<Platform>(unlocked));
  AchievementManager::AchievementEntry apples;
  apples.Type = AchivementType::Z3_KODAMA_APPLES;
  apples.CountToUnlock = 3;
  manager.SetAchievements({apples});

  manager.IncreaseAchivement(AchivementType::Z4_AVOID_EEL);   // not in the list
  for (int i = 1; i <= 4; ++i) {
    manager.IncreaseAchivement(apples.Type);
    // With 3 needed, the count is 0 at i = 1 and 2, becomes 1 at i = 3 and must still be 1 at i =
    // 4.
    EXPECT_EQ(unlocked, i >= 3) << i;
  }
  manager.ResetAchievementCount(apples.Type);
  EXPECT_TRUE(manager.IsAchievementUnlocked(apples.Type));
  manager.ResetAllAchievements();
  // 10 is beyond the 3 that are needed, but it takes the next increase to compare them and bring
  // the second unlock.
  manager.SetAchivementCount(apples.Type, 10);
  EXPECT_FALSE(manager.IsAchievementUnlocked(apples.Type)) << "a loaded count unlocks nothing by itself";
  manager.IncreaseAchivement(apples.Type);
  EXPECT_EQ(unlocked, 2);
  World::Reset();
}

class Achievements : public SaveGameFixture {};

TEST_F(Achievements, OfAnEditionThatShowsThemAreNamedAndSaved) {
  Utils::InitLocalization();
  AchievementManager& manager = *MainManager::AchievementManager();
  manager.SetHandler(std::make_unique<InGameAchievementHandler>());
  AchievementManager::AchievementEntry home;
  home.Type = AchivementType::Z6_ENDGAME;
  home.LocID = "Achievements/Z6_ENDGAME";
  manager.SetAchievements({home});
  manager.Init();
  EXPECT_EQ(manager.FindAchievementEntry(home.Type)->LocalizedName, "回家");
  EXPECT_FALSE(Saves().IsSaving());
  manager.IncreaseAchivement(home.Type);
  EXPECT_TRUE(Saves().IsSaving());
}

}  // namespace
}  // namespace Talvo
