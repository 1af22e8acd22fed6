/*
 * Keeps the player's progress in memory and carries it to and from two sections of the save game.
 * ListProgress and ListCharacter serve both ways: they take the present state into locals, pass
 * these through SavedFields, and apply them only when reading. Powers and colours are applied
 * through SetPower and SetColor, so that the world changes together with what is remembered. A
 * collectible first waits in a list and counts as taken when Persistent is written. Listening to
 * the save game starts in OnCreate and ends in OnDestroy.
 */
#include "save/progress/PlayerProgressionManager.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/Renderer.h"
#include "presentation/PostFX.h"
#include "save/SaveGameManager.h"
#include "save/progress/AchievementManager.h"
#include "save/progress/PowerGroup.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"
#include "world/fireflies/FirefliesController.h"
#include "world/navigation/OpenPlace.h"

namespace Talvo {

FIELDS(PlayerProgressionManager);

namespace {

using AchivementType = AchievementManager::AchivementType;

// ResetProgress puts this into NextNeededFireflies, which is 0 until a reset or a load.
constexpr int FirefliesForTheFirstStep = 3;

constexpr PopupId NeverCompleted[] = {PopupId::SingPlanets, PopupId::SingRebuildHand, PopupId::SingColossus};

// Only these tutorials are written to the section, and ResetProgress clears just the same ones;
// Movement and Jump, for example, keep their mark through a reset. The keys belong to the save
// format, so a renamed one no longer matches older saves.
constexpr struct {
  const char* Key;
  PopupId Id;
} SavedTutorials[] = {
    {"HeavyTutorial", PopupId::Heavy}, {"HeavyTotemTutorial", PopupId::HeavyTotem}, {"GlideTutorial", PopupId::Glide},
    {"FlapTutorial", PopupId::Flap},   {"FlapAgainTutorial", PopupId::FlapAgain},   {"DiveTutorial", PopupId::Dive},
    {"SingTutorial", PopupId::Sing}};

constexpr struct {
  const char* Key;   // the first is misspelled in every saved game
  AchivementType Type;
} SavedAchievements[] = {{"AvoidSandStormAchievemnt", AchivementType::Z2_AVOID_SANDSTORM},
                         {"KodamaApplesAchievement", AchivementType::Z3_KODAMA_APPLES},
                         {"AvoidEelAchievement", AchivementType::Z4_AVOID_EEL},
                         {"SingSpecialAchievement", AchivementType::Z5_SING_SPECIAL},
                         {"InukSuitAchievement", AchivementType::Z2_INUKSUIT}};

// The contexts that a save can hold; the others need more than a place to stand.
constexpr CharacterStates SavedContexts[] = {CharacterStates::SadGround, CharacterStates::AgilityGround,
                                             CharacterStates::AgilitySwim, CharacterStates::DiveSwim};

// The girl, when she has all that is saved of her: a stage of a menu may show no more than her picture.
CharacterComponent* SavedGirl() {
  CharacterComponent* girl = MainManager::MainCharacter();
  // Callers use these four parts without a check of their own, so a part that they come to need
  // has to be added here. The fireflies are not among them.
  bool isWhole = girl && girl->ContextFSM() && girl->Controller() && girl->Environment() && girl->Sprite();
  return isWhole ? girl : nullptr;
}

std::size_t Index(PopupId id) { return static_cast<std::size_t>(id); }

}  // namespace

// --- life ----------------------------------------------------------------------------------------------------------

void PlayerProgressionManager::OnCreate() {
  HideAllLuminescentObjects();
  // Agility is there from the start. The false keeps the mere creation of the component from
  // saving the game.
  UnlockPower(CharacterPower::Agility, false);
  Register();
}

void PlayerProgressionManager::OnDestroy() { Unregister(); }

void PlayerProgressionManager::Register() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (!saves) return;
  // Unregister has to name the same sections, or this component would still be registered for one
  // after OnDestroy.
  saves->RegisterSaveGameListener(SectionType::Persistent, *this, false);
  saves->RegisterSaveGameListener(SectionType::Progress, *this, false);
}

void PlayerProgressionManager::Unregister() {
  SaveGameManager* saves = MainManager::SaveGameManager();
  if (!saves) return;
  saves->UnregisterSaveGameListener(SectionType::Persistent, *this, false);
  saves->UnregisterSaveGameListener(SectionType::Progress, *this, false);
}

void PlayerProgressionManager::RefreshSaveGame() {
  Unregister();
  Register();
}

void PlayerProgressionManager::HideAllLuminescentObjects() {
  for (int id : Utils::LightSourceIDs) ShaderGlobals().SetVector(id, Utils::FreeLightSource);
}

// --- powers and colours --------------------------------------------------------------------------------------------

void PlayerProgressionManager::UnlockPower(CharacterPower power, bool saveGame) {
  // A set, so a second unlocking adds nothing here, though the groups are switched again.
  m_Powers.insert(power);
  SetPowerLook(power, true);
  // Comes last, so that the save already finds the new power in m_Powers.
  if (saveGame) MainManager::SaveGameManager()->SaveGameProgression();
}

void PlayerProgressionManager::LockPower(CharacterPower power) {
  m_Powers.erase(power);
  SetPowerLook(power, false);
}

void PlayerProgressionManager::SetPower(CharacterPower power, bool enable) {
  if (enable) UnlockPower(power, false);
  else LockPower(power);
}

void PlayerProgressionManager::SetPowerLook(CharacterPower power, bool unlocked) {
  m_PowerGroups[GetPowerGroupIndex(power)].ForEach([&](PowerGroup* group) { group->SetLook(unlocked); });
}

void PlayerProgressionManager::AddPowerGroup(PowerGroup& group) {
  m_PowerGroups[GetPowerGroupIndex(group.Power())].Add(&group);
}
void PlayerProgressionManager::RemovePowerGroup(PowerGroup& group) {
  m_PowerGroups[GetPowerGroupIndex(group.Power())].Remove(&group);
}

std::size_t PlayerProgressionManager::GetPowerGroupIndex(CharacterPower power) {
  auto found = std::find(Powers.begin(), Powers.end(), power);
  // A power that is not in Powers, such as None, gets index 0, which keeps the array access in
  // range. Agility has that slot too, so such a group is switched together with those of Agility.
  return found == Powers.end() ? 0 : static_cast<std::size_t>(found - Powers.begin());
}

void PlayerProgressionManager::SetColor(ColorManager::ColorType color, bool enable) {
  if (enable) MainManager::ColorManager()->QuickUnlockColor(color);
  else MainManager::ColorManager()->QuickLockColor(color);
}

bool PlayerProgressionManager::IsLastColorUnlocked(ColorManager::ColorType color) const {
  // Goes backwards through the story, so the first unlocked colour that it meets is the newest.
  // With Red, Green and Blue unlocked it passes Black, Lilac and Yellow and is true for Blue
  // alone. The order in which the player really got them plays no part.
  for (auto last = ColorManager::StoryOrder.rbegin(); last != ColorManager::StoryOrder.rend(); ++last)
    if (IsColorUnlocked(*last)) return color == *last;
  return false;
}

// --- tutorials and collectibles ------------------------------------------------------------------------------------

void PlayerProgressionManager::MarkTutorialAsComplete(PopupId id) {
  // A tutorial that is not in NeverCompleted gives the end of the list, and so true. One that is
  // in it gets false, even if it was true before. An id outside the array makes at() throw.
  m_TutorialsCompleted.at(Index(id)) = std::ranges::find(NeverCompleted, id) == std::end(NeverCompleted);
}

bool PlayerProgressionManager::IsTutorialCompleted(PopupId id) const { return m_TutorialsCompleted.at(Index(id)); }

void PlayerProgressionManager::TakeCollectible(CollectibleID id, bool saveGame) {
  // Only queued here; MarkTakenCollectibles moves it on when Persistent is written, and until then
  // HasCollectible does not know of it. Persistent is asked for in each case, Progression only
  // with saveGame. Without a whole girl no save is asked for, and the id waits for a later one.
  m_TakenCollectiblesBeforeSave.push_back(id);
  if (CharacterComponent* girl = SavedGirl())
    girl->ContextFSM()->CharacterContextHelper().SafeSaveGame(
        CharacterContextHelper::Persistent | (saveGame ? CharacterContextHelper::Progression : 0));
}

bool PlayerProgressionManager::HasAllCollectibles() const {
  // Comparing sizes is enough because both places that insert ids leave out Invalid. There are 28
  // real collectibles, so the set has to hold 28.
  return m_Collectibles.size() == EnumRows<CollectibleID>().size() - 1;   // without Invalid
}

void PlayerProgressionManager::MarkTakenCollectibles() {
  // Numbers without a row in the enum are dropped as well, since one of them in the set would
  // upset the comparison of sizes in HasAllCollectibles.
  for (CollectibleID id : m_TakenCollectiblesBeforeSave)
    if (id != CollectibleID::Invalid && HasValue<CollectibleID>(static_cast<int>(id))) m_Collectibles.insert(id);
  m_TakenCollectiblesBeforeSave.clear();
  AchievementManager* achievements = MainManager::AchievementManager();
  if (achievements && HasAllCollectibles()) achievements->IncreaseAchivement(AchivementType::Z6_ALLCOLLECTIBLES);
}

// --- the section Progress ------------------------------------------------------------------------------------------

void PlayerProgressionManager::ListProgress(SavedFields& saved) {
  // Powers come before the character, because ListCharacter asks for Dive when it works out her
  // context.
  for (CharacterPower power : Powers) {
    bool unlocked = IsPowerUnlocked(power);
    // The key is made from the enumerator's name, so renaming a power changes the save format. The
    // same holds for the colours.
    saved("Unlock" + NameOf(power), unlocked);
    // SetPower passes false for saving, so that reading a save does not start to write one.
    if (saved.IsReading()) SetPower(power, unlocked);
  }
  for (ColorManager::ColorType color : ColorManager::StoryOrder) {
    bool unlocked = IsColorUnlocked(color);
    saved("Unlock" + NameOf(color), unlocked);
    if (saved.IsReading()) SetColor(color, unlocked);
  }
  saved("LastSaveGameTriggered", LastSaveGameTriggeredID);
  // Without a whole girl, the fields of the character are neither read nor written, while the rest
  // of the section still is.
  if (CharacterComponent* girl = SavedGirl()) ListCharacter(saved, *girl);
  saved("NumConstellationFireflies", NumConstellationFireflies);
  saved("NextNeededFireflies", NextNeededFireflies);
  for (const auto& [key, id] : SavedTutorials) saved(key, m_TutorialsCompleted[Index(id)]);
  if (AchievementManager* achievements = MainManager::AchievementManager()) {
    for (const auto& [key, type] : SavedAchievements) {
      // The counts live in the AchievementManager, so each is copied out, passed through the
      // section and, when reading, put back.
      int count = achievements->GetAchivementCount(type);
      saved(key, count);
      if (saved.IsReading()) achievements->SetAchivementCount(type, count);
    }
  }
  // Comes last, so that her state machine finds powers, colours, place and achievements already
  // restored.
  if (CharacterComponent* girl = SavedGirl(); girl && saved.IsReading())
    girl->ContextFSM()->OnDeserializeGame();
}

void PlayerProgressionManager::ListCharacter(SavedFields& saved, CharacterComponent& girl) {
  SpriteRenderer& sprite = *girl.Sprite();
  Vector3 scale = sprite.Object().LocalScale();

  bool inversed = girl.Controller()->State().Inversed();
  Vector3 position = girl.Position();
  // Worked out from where she is, not copied from her state machine: in water with Dive it is
  // DiveSwim, in water without it AgilitySwim, elsewhere AgilityGround. SadGround is not written
  // this way, but SavedContexts accepts it when reading.
  CharacterStates context = !girl.Environment()->IsInWater()       ? CharacterStates::AgilityGround
                            : IsPowerUnlocked(CharacterPower::Dive) ? CharacterStates::DiveSwim
                                                                    : CharacterStates::AgilitySwim;
  Color tint = sprite.color;
  bool looksRight = scale.x > 0;
  std::string beginning = MainManager::ChapterManager()->GetBeginning();

  saved("Inversed", inversed);
  saved("PlayerPosition", position);
  saved("CharacterContext", context);
  saved("PlayerTintR", tint.r);
  saved("PlayerTintG", tint.g);
  saved("PlayerTintB", tint.b);
  saved("PlayerLookRight", looksRight);
  saved("AtBeginningOf", beginning);
  // From here on the world is changed; writing needs only the locals above.
  if (!saved.IsReading()) return;

  MainManager::ChapterManager()->SetBeginning(beginning, position);
  girl.Controller()->State().SetInversed(inversed);
  // One NaN or infinity makes the whole sum non-finite, so a single test covers the three parts.
  // Alpha is not saved and becomes 1.
  if (std::isfinite(tint.r + tint.g + tint.b)) sprite.color = {tint.r, tint.g, tint.b, 1};
  // A place that is not finite is passed over, and she stays where she is.
  if (IsFinite(position)) girl.Teleport(position);
  // SavedGirl does not ask for fireflies, hence the check here.
  if (girl.Fireflies()) girl.Fireflies()->ResetPositions();
  // Only the sign carries the direction, so the size is kept: a scale of -1.5 becomes 1.5 when she
  // looks right.
  scale.x = looksRight ? std::abs(scale.x) : -std::abs(scale.x);
  sprite.Object().SetLocalScale(scale);
  // With a context outside the list she keeps the one that she has.
  if (std::ranges::find(SavedContexts, context) != std::end(SavedContexts)) girl.ContextFSM()->GoToContext(context, true);
}

void PlayerProgressionManager::ResetProgress() {
  // Agility goes as well, although OnCreate had given it.
  for (CharacterPower power : Powers) LockPower(power);
  // Goes through the ColorManager, so that groups, notifiers and green materials lose the colour
  // too.
  for (ColorManager::ColorType color : ColorManager::StoryOrder) SetColor(color, false);
  LastSaveGameTriggeredID.clear();
  for (const auto& tutorial : SavedTutorials) m_TutorialsCompleted[Index(tutorial.Id)] = false;
  if (GUIButtonPopupHandler* popups = MainManager::GUIButtonPopupHandler()) popups->EndCurrentTutorial();
  HideAllLuminescentObjects();
  NumConstellationFireflies = 0;
  NextNeededFireflies = FirefliesForTheFirstStep;
  if (AchievementManager* achievements = MainManager::AchievementManager()) achievements->ResetAllAchivementsCount();
  // An action such as GoToPointAction may have taken the control away, and a new game must not
  // start without it.
  if (CustomInputManager* input = MainManager::InputManager()) input->IsGameplayInputEnabled = true;
  CharacterComponent* girl = SavedGirl();
  if (girl) girl->ContextFSM()->OnResetGame();
  if (AudioManager* audio = MainManager::AudioManager()) audio->OnResetGame();
  if (PostFX* postFX = MainManager::PostFX()) postFX->ResetCinematicMode();
  if (girl) girl->Controller()->State().SetInversed(false);
  // What was taken but not yet written is forgotten. m_Collectibles stays, since it belongs to
  // Persistent and is cleared by ResetPersistent.
  m_TakenCollectiblesBeforeSave.clear();
}

// --- the section Persistent ----------------------------------------------------------------------------------------

void PlayerProgressionManager::ListPersistent(SavedFields& saved, Json& sectionJSON) {
  saved("MainGameCompleted", m_MainGameCompleted);
  // Has to come before the loop below, which writes what m_Collectibles holds; otherwise the newly
  // taken ones would miss this save.
  if (!saved.IsReading()) MarkTakenCollectibles();

  // The line after this dereferences the child object, so one is made where the section has none.
  if (!sectionJSON.AsObject("Collectibles")) sectionJSON.Set("Collectibles", Json::Object());
  SavedFields collectibles(*sectionJSON.AsObject("Collectibles"), saved.GetWay());
  for (const auto& row : EnumRows<CollectibleID>()) {
    auto id = static_cast<CollectibleID>(row.value);
    if (id == CollectibleID::Invalid) continue;
    bool taken = HasCollectible(id);
    collectibles(row.name, taken);
    // When reading, this makes the set follow the save: an id that was held before and is read as
    // false is removed. When writing, taken came from the set itself.
    if (taken) m_Collectibles.insert(id);
    else m_Collectibles.erase(id);
  }
}

void PlayerProgressionManager::ResetPersistent() {
  m_MainGameCompleted = false;
  ResetCollectibles();
  MainManager::ChapterManager()->SetLastSelectedChapter("");
}

// --- dispatch ------------------------------------------------------------------------------------------------------

// Not one in which she is nowhere.
bool PlayerProgressionManager::AcceptsSection(SectionType section, const Json& sectionJSON) {
  // A missing key is accepted, so a section without a place still loads. Otherwise the value must
  // be nearer to zero than the x of OutOfWorldPosition, on either side of it; that one limit
  // serves for x and y.
  auto isInWorld = [&](const char* key) {
    const Json* saved = sectionJSON.Find(key);
    return !saved || std::abs(saved->ToDouble()) < std::abs(Utils::OutOfWorldPosition.x);   // false for no number
  };
  return section != SectionType::Progress || (isInWorld("PlayerPositionX") && isInWorld("PlayerPositionY"));
}

void PlayerProgressionManager::DeserializeSection(SectionType section, Json& sectionJSON) {
  SavedFields saved(sectionJSON, SavedFields::Way::Read);
  // Whatever is not Persistent is treated as Progress. Those are the two sections that Register
  // asks for, so a third one would need a branch of its own here, in SerializeSection and in
  // ResetSection.
  if (section != SectionType::Persistent) return ListProgress(saved);
  ListPersistent(saved, sectionJSON);
  const Json* chapter = sectionJSON.Find("LastChapterSelected");
  MainManager::ChapterManager()->SetLastSelectedChapter(chapter ? chapter->ToString() : "");
}

void PlayerProgressionManager::SerializeSection(SectionType section, Json& sectionJSON) {
  SavedFields saved(sectionJSON, SavedFields::Way::Write);
  if (section != SectionType::Persistent) return ListProgress(saved);
  ListPersistent(saved, sectionJSON);
  sectionJSON.Set("LastChapterSelected", MainManager::ChapterManager()->GetLastSelectedChapter());
}

// Now her level is there.
void PlayerProgressionManager::OnSectionActive(SectionType section) {
  if (section != SectionType::Progress || MainManager::ChapterManager()->IsLoadingChapter()) return;
  if (CharacterComponent* girl = SavedGirl()) LeadToOpenPlace(*girl);
}

void PlayerProgressionManager::ResetSection(SectionType section) {
  if (section == SectionType::Persistent) ResetPersistent();
  else ResetProgress();
}

void PlayerProgressionManager::OnFullSectionReset(SectionType section) {
  if (section == SectionType::Progress) HideAllLuminescentObjects();
}

}  // namespace Talvo
