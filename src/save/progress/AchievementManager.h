#pragma once
// Counts what achievements ask for, and tells the platform when one is reached.

#include <memory>
#include <string>
#include <vector>

#include "core/Game.h"
#include "platform/drawing/Sprite.h"

namespace Talvo {

class IAchievementHandler;

class AchievementManager : public Component {
  COMPONENT(AchievementManager, Component);

 public:
  NESTED_ENUM_TABLE(AchivementType, NONE = 0, Z1_DISCOVER_RED = 100, Z1_DENIAL = 150, Z2_DISCOVER_GREEN = 200,
                    Z2_ANGER = 250, Z2_AVOID_SANDSTORM = 275, Z2_INUKSUIT = 280, Z3_DISCOVER_BLUE = 300,
                    Z3_BARGAINING = 350, Z3_KODAMA_APPLES = 375, Z4_DISCOVER_YELLOW = 400, Z4_DEPRESSION = 450,
                    Z4_AVOID_EEL = 475, Z5_ACCEPTANCE = 550, Z5_SING_SPECIAL = 575, Z6_ENDGAME = 600,
                    Z6_ALLCOLLECTIBLES = 610, Z6_EXTRAENDING = 620);

  struct AchievementEntry {
    AchivementType Type = AchivementType::NONE;
    int CountToUnlock = 1;
    bool IsUnlocked = false;
    std::string LocID, LocDescription;   // localisation terms
    std::shared_ptr<Sprite> Icon;
    int CurrentCount = 0;
    // Nothing reads these.
    std::string SteamAchievementID, PS4TrophyID;
    RECORD(AchievementEntry);

    std::string LocalizedName, LocalizedDescription;   // in capitals, from Init on
    void Init();
    void IncreaseCount();
  };

  void Init();   // hands the list to the platform
  AchievementEntry* FindAchievementEntry(AchivementType type);   // the first one; what has none is never counted

  void IncreaseAchivement(AchivementType type);
  void SetAchivementCount(AchivementType type, int count);       // unlocks nothing
  void ResetAchievementCount(AchivementType type) { SetAchivementCount(type, 0); }
  int GetAchivementCount(AchivementType type);
  bool IsAchievementUnlocked(AchivementType type);
  void ResetAllAchivementsCount();                               // what is unlocked stays
  void ResetAllAchievements();

  static bool UseIngameAchievements() { return false; }
  std::vector<AchievementEntry>& GetAchivements() { return Achievements; }
  void SetAchievements(std::vector<AchievementEntry> achievements) { Achievements = std::move(achievements); }
  void SetHandler(std::unique_ptr<IAchievementHandler> handler);

  AchievementManager();
  ~AchievementManager() override;

 private:
  std::vector<AchievementEntry> Achievements;
  std::unique_ptr<IAchievementHandler> m_Handler;
};

// The achievements of the platform that the game runs on.
class IAchievementHandler {
 public:
  virtual ~IAchievementHandler() = default;
  virtual void UnlockAchievement(AchievementManager::AchievementEntry& achievement) = 0;
  virtual void Init(std::vector<AchievementManager::AchievementEntry>& achievements) = 0;
};

class NoAchievementHandler : public IAchievementHandler {
 public:
  void UnlockAchievement(AchievementManager::AchievementEntry&) override {}
  void Init(std::vector<AchievementManager::AchievementEntry>&) override {}
};

// This platform has none.
class AndroidAchievementHandler : public NoAchievementHandler {};

// For an edition that shows them itself.
class InGameAchievementHandler : public IAchievementHandler {
 public:
  void UnlockAchievement(AchievementManager::AchievementEntry& achievement) override;
  void Init(std::vector<AchievementManager::AchievementEntry>& achievements) override;
};

}  // namespace Talvo
