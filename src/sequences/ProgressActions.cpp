// What the story gives to the player: powers, colours, achievements.

#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "save/progress/PlayerProgressionManager.h"
#include "sequences/ActionTrigger.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"

namespace Talvo {

struct UnlockPowerActionWrapper : BaseActionWrapper {
  void DoAction() override { MainManager::PlayerProgression()->UnlockPower(m_PowerToUnlcok, false); }
  CharacterPower m_PowerToUnlcok = CharacterPower::Agility;
  RECORD(UnlockPowerActionWrapper);
};
FIELDS(UnlockPowerActionWrapper, m_PowerToUnlcok);
ACTION_GRAPH(UnlockPowerActionGraph, UnlockPowerActionWrapper);
ACTION_TRIGGER(UnlockPowerActionTrigger, UnlockPowerActionWrapper, OnceForPlayer);

// --- colours -----------------------------------------------------------------------------------------------------

using Achievement = AchievementManager::AchivementType;

// Where the colour spreads from and whether it comes at once are not among the FIELDS, so whoever
// owns the wrapper must call SetDiscoverInformation before DoAction. The graph and the trigger
// below both do so; without it the location and the flag keep their initial values, and the colour
// takes the DiscoverColor path.
struct DiscoverColorActionWrapper : BaseActionWrapper {
  using ColorType = ColorManager::ColorType;

  void SetDiscoverInformation(const Vector3& location, bool immediate) {
    m_DiscoverLocation = location;
    m_Immediate = immediate;
  }
  void DoAction() override {
    ColorManager& colors = Needed(MainManager::ColorManager());
    // The immediate way takes no location, so m_DiscoverLocation matters only for the other
    // branch.
    if (m_Immediate) colors.QuickUnlockColor(m_ColorToDiscover);
    else colors.DiscoverColor(m_ColorToDiscover, m_DiscoverLocation);
    // Both conditions must hold for the achievement to go up. With UnlockAchivement set, Red gives
    // Z1_DISCOVER_RED and is counted, while None falls to the default case, gives NONE and counts
    // nothing.
    Achievement achievement = AchievementOf(m_ColorToDiscover);
    if (UnlockAchivement && achievement != Achievement::NONE)
      Needed(MainManager::AchievementManager()).IncreaseAchivement(achievement);
  }

  ColorType m_ColorToDiscover = ColorType::None;
  bool UnlockAchivement = false;
  RECORD(DiscoverColorActionWrapper);

 private:
  static Achievement AchievementOf(ColorType color) {
    switch (color) {
      case ColorType::Red: return Achievement::Z1_DISCOVER_RED;
      case ColorType::Green: return Achievement::Z2_DISCOVER_GREEN;
      case ColorType::Blue: return Achievement::Z3_DISCOVER_BLUE;
      case ColorType::Yellow: return Achievement::Z4_DISCOVER_YELLOW;
      // A colour added to ColorType lands here until it gets its own case: it is still discovered,
      // but brings no achievement.
      default: return Achievement::NONE;
    }
  }
  Vector3 m_DiscoverLocation;              // from where it spreads
  bool m_Immediate = false;
};
FIELDS(DiscoverColorActionWrapper, m_ColorToDiscover, UnlockAchivement);

class DiscoverColorActionGraph : public BaseActionGraph<DiscoverColorActionWrapper> {
  VARIANT(DiscoverColorActionGraph, BaseActionGraph<DiscoverColorActionWrapper>);
  // Position and Immediate are read afresh on entering the state, so an object that has moved
  // since the last visit gives its new place.
  void OnEnterState() override { Action.SetDiscoverInformation(Needed(ObjectOrOwn(m_Object)).Position(), Immediate); }
  GraphValue<Ref<SceneObject>> m_Object;
  bool Immediate = false;
};
FIELDS(DiscoverColorActionGraph, m_Object, Immediate);

class DiscoverColorActionTrigger : public ActionTrigger<DiscoverColorActionWrapper, OnceForPlayer> {
  COMPONENT(DiscoverColorActionTrigger, ActionTrigger);
  // Here the trigger's own position is the place from which the colour spreads, not that of the
  // girl who walks in.
  void OnVisit() override { Action.SetDiscoverInformation(Position(), Immediate); }
  bool Immediate = false;
};
FIELDS(DiscoverColorActionTrigger, Immediate);

// --- achievements ------------------------------------------------------------------------------------------------

struct AchievementActionWrapper : BaseActionWrapper {
  // It is final so that the check for NONE holds for every derived wrapper; they differ only in
  // Change.
  void DoAction() final {
    if (Achivement != Achievement::NONE) Change(Needed(MainManager::AchievementManager()));
  }
  Achievement Achivement = Achievement::NONE;
  RECORD(AchievementActionWrapper);

 protected:
  // DoAction calls this after its check, so an override may use Achivement without testing for
  // NONE again.
  virtual void Change(AchievementManager& achievements) = 0;
};
FIELDS(AchievementActionWrapper, Achivement);

struct IncreaseAchievementWrapper : AchievementActionWrapper {
  void Change(AchievementManager& achievements) override { achievements.IncreaseAchivement(Achivement); }
  RECORD(IncreaseAchievementWrapper, AchievementActionWrapper);
};
FIELDS(IncreaseAchievementWrapper);
ACTION_GRAPH(IncreaseAchievementGraph, IncreaseAchievementWrapper);
PERSISTENT_ACTION_TRIGGER(IncreaseAchievementTrigger, IncreaseAchievementWrapper, OnceForAll);

struct ResetAchievementWrapper : AchievementActionWrapper {
  void Change(AchievementManager& achievements) override { achievements.ResetAchievementCount(Achivement); }
  RECORD(ResetAchievementWrapper, AchievementActionWrapper);
};
FIELDS(ResetAchievementWrapper);
ACTION_GRAPH(ResetAchievementGraph, ResetAchievementWrapper);
PERSISTENT_ACTION_TRIGGER(ResetAchievementTrigger, ResetAchievementWrapper, OnceForAll);

// Count goes to the manager as it stands, with no check of its range here. Left alone, it asks for
// a count of 1.
struct SetAchievementCountWrapper : AchievementActionWrapper {
  void Change(AchievementManager& achievements) override { achievements.SetAchivementCount(Achivement, Count); }
  int Count = 1;
  RECORD(SetAchievementCountWrapper, AchievementActionWrapper);
};
FIELDS(SetAchievementCountWrapper, Count);
ACTION_GRAPH(SetAchievementCountGraph, SetAchievementCountWrapper);
PERSISTENT_ACTION_TRIGGER(SetAchievementCountTrigger, SetAchievementCountWrapper, OnceForAll);

class GameCompleteAction : public InstantAction {
  VARIANT(GameCompleteAction, InstantAction);
  void Act() override {
    // The flag is set before the save is asked for, so the save starts with the new value in
    // place. With Save off, the flag changes but no save is requested here; with GameCompleted
    // off, the same action takes the completion back.
    Needed(MainManager::PlayerProgression()).SetHasCompletedMainGame(GameCompleted);
    if (Save) Needed(MainManager::SaveGameManager()).SavePersistentInfo();
  }
  bool GameCompleted = true, Save = true;
};
FIELDS(GameCompleteAction, GameCompleted, Save);

// --- questions ---------------------------------------------------------------------------------------------------

class IsColorUnlockedAction : public InstantAction {
  VARIANT(IsColorUnlockedAction, InstantAction);
  // Asks once and answers at once, whichever way it turns out. IsPowerUnlockedAction below can
  // wait instead.
  void Act() override { Send(Needed(MainManager::PlayerProgression()).IsColorUnlocked(m_Color) ? m_TrueEvent : m_FalseEvent); }
  ColorManager::ColorType m_Color{};
  std::string m_TrueEvent, m_FalseEvent;
};
FIELDS(IsColorUnlockedAction, m_Color, m_TrueEvent, m_FalseEvent);

// With one event alone it waits for that answer.
class IsPowerUnlockedAction : public GraphAction {
  VARIANT(IsPowerUnlockedAction, GraphAction);
  void OnUpdate() override {
    // The question is put again on each update. With only m_TrueEvent set and the power still
    // locked, the choice falls on the empty m_FalseEvent and the action goes on; on the first
    // update after the unlock it finishes with m_TrueEvent. With both events empty it never
    // finishes by itself. The reference binds to one of the two members, so nothing is copied.
    const std::string& event = Needed(MainManager::PlayerProgression()).IsPowerUnlocked(m_Power) ? m_TrueEvent : m_FalseEvent;
    if (event.empty()) return;
    Finish(event);
  }
  CharacterPower m_Power = CharacterPower::None;
  std::string m_TrueEvent, m_FalseEvent;
};
FIELDS(IsPowerUnlockedAction, m_Power, m_TrueEvent, m_FalseEvent);

QUESTION(AreAllCollectiblesUnlockedGraph, Needed(MainManager::PlayerProgression()).HasAllCollectibles());

}  // namespace Talvo
