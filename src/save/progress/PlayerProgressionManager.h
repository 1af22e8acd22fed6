#pragma once
// What the player has reached: powers, colours, tutorials, collectibles, the girl's place in the world. It outlasts the
// program in the sections Progress and Persistent.

#include <array>
#include <set>
#include <string>
#include <vector>

#include "save/ComponentSaveGameListener.h"
#include "save/progress/CharacterPower.h"
#include "save/progress/ColorManager.h"
#include "save/progress/PopupId.h"

namespace Talvo {

class CharacterComponent;
class PowerGroup;

class PlayerProgressionManager : public ComponentSaveGameListener {
  COMPONENT(PlayerProgressionManager, ComponentSaveGameListener);

 public:
  using CharacterPower = ::Talvo::CharacterPower;
  static constexpr int kNumPowers = 5;
  static constexpr std::array<CharacterPower, kNumPowers> Powers{CharacterPower::Agility, CharacterPower::Heavy,
                                                                 CharacterPower::Lightness, CharacterPower::Dive,
                                                                 CharacterPower::Sing};
  // The names are the keys in the save game.
  NESTED_ENUM_TABLE(CollectibleID, Invalid = -1, Lighthouse_1 = 50, Lighthouse_2 = 55, Desert_1 = 100, Desert_2 = 105,
                    Desert_3 = 110, Desert_4 = 115, DesertMill_1 = 120, DesertMill_2 = 125, DesertMill_3 = 130,
                    Forest_1 = 150, Forest_2 = 155, Forest_3 = 160, Tower_1 = 170, Tower_2 = 175, Tower_3 = 180,
                    Tower_4 = 185, Cave_1 = 200, Cave_2 = 205, Cave_3 = 210, Cave_4 = 215, Cave_5 = 220, Sky_1 = 250,
                    Sky_2 = 255, Sky_3 = 260, Sky_4 = 265, Sky_5 = 270, Sky_6 = 275, Sky_7 = 280);

  // --- powers -----------------------------------------------------------------------------------------------------

  void UnlockPower(CharacterPower power, bool saveGame);
  void LockPower(CharacterPower power);
  void SetPower(CharacterPower power, bool enable);
  bool IsPowerUnlocked(CharacterPower power) const { return m_Powers.contains(power); }

  void AddPowerGroup(PowerGroup& group);
  void RemovePowerGroup(PowerGroup& group);
  static std::size_t GetPowerGroupIndex(CharacterPower power);

  // --- colours: what is remembered of them; the ColorManager changes the world --------------------------------------

  void UnlockColor(ColorManager::ColorType color) { m_Colors.insert(color); }
  void LockColor(ColorManager::ColorType color) { m_Colors.erase(color); }
  void SetColor(ColorManager::ColorType color, bool enable);   // in the world too
  bool IsColorUnlocked(ColorManager::ColorType color) const { return m_Colors.contains(color); }
  bool IsLastColorUnlocked(ColorManager::ColorType color) const;   // the newest of the story

  // --- tutorials and collectibles -----------------------------------------------------------------------------------

  void MarkTutorialAsComplete(PopupId id);   // a few are shown each time
  bool IsTutorialCompleted(PopupId id) const;

  void TakeCollectible(CollectibleID id, bool saveGame);   // counts from the next save on
  bool HasCollectible(CollectibleID id) const { return m_Collectibles.contains(id); }
  bool HasAllCollectibles() const;
  void ResetCollectibles() { m_Collectibles.clear(); }

  bool HasCompletedMainGame() const { return m_MainGameCompleted; }
  void SetHasCompletedMainGame(bool completed) { m_MainGameCompleted = completed; }

  std::string LastSaveGameTriggeredID;   // of the save point that was used last
  int NumConstellationFireflies = 0;
  int NextNeededFireflies = 0;

  static void HideAllLuminescentObjects();
  void RefreshSaveGame();                // registers anew, behind all other listeners

  void OnCreate() override;
  void OnDestroy() override;
  bool AcceptsSection(SectionType section, const Json& sectionJSON) override;
  void DeserializeSection(SectionType section, Json& sectionJSON) override;
  void SerializeSection(SectionType section, Json& sectionJSON) override;
  void OnSectionActive(SectionType section) override;
  void ResetSection(SectionType section) override;
  void OnFullSectionReset(SectionType section) override;

 private:
  void Register();
  void Unregister();
  void SetPowerLook(CharacterPower power, bool unlocked);
  void ListProgress(SavedFields& saved);
  void ListCharacter(SavedFields& saved, CharacterComponent& girl);
  void ListPersistent(SavedFields& saved, Json& sectionJSON);
  void MarkTakenCollectibles();
  void ResetProgress();
  void ResetPersistent();

  std::set<CharacterPower> m_Powers;                                 // those the player has
  std::set<ColorManager::ColorType> m_Colors;
  std::array<bool, static_cast<std::size_t>(PopupId::Count)> m_TutorialsCompleted{};
  std::set<CollectibleID> m_Collectibles;
  std::vector<CollectibleID> m_TakenCollectiblesBeforeSave;
  bool m_MainGameCompleted = false;
  std::array<LiveList<Ref<PowerGroup>>, kNumPowers> m_PowerGroups;   // by GetPowerGroupIndex
};

}  // namespace Talvo
