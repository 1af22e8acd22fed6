/*
 * Decides each frame where the companion walks and which action its body should perform. The
 * current settings, chosen by the number of apples eaten, say whom it follows and what it copies;
 * available apples take precedence over both. Actions wait in a ring of ten slots, where one index
 * marks the current action and another the slot for the next new one. The body reads the results
 * and consumes an action, which frees its slot for the same action to be queued again.
 */
#include "creatures/companion/KodamaAIComponent.h"

#include <algorithm>

#include "audio/MusicManager.h"
#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "creatures/companion/Apples.h"
#include "creatures/companion/KodamaContextFSM.h"
#include "creatures/companion/KodamaManager.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"
#include "world/movers/ClampPosition.h"

namespace Talvo {

FIELDS(KodamaAIComponent::KodamaAISettings, FollowPlayer, FollowTargetNotMoving, TargetObject, DistanceToTarget,
       MinDelay, MaxDelay, CanJump, CanHeavy, HideOnPlayerApproach, DistanceToHide, ActionOnTargetReach,
       LoopActionForever, TargetApple, Tint, ChangeSortingLayer, SortingLayer, SortingOrder, CanDoNoticeMe,
       SizeMultiplier, ClearAvailableApples);
FIELDS(KodamaAIComponent, m_KodamaSettingsPerApplesEaten, m_KodamaContextFSM, m_Transform, m_DefaultSettings);

namespace {
constexpr float StandardSize = 0.22f;

KodamaAIComponent::KodamaAISettings FollowingHer() {
  KodamaAIComponent::KodamaAISettings settings;
  settings.FollowPlayer = settings.CanJump = settings.CanHeavy = true;
  settings.DistanceToTarget = 0.75f;
  settings.MinDelay = 0.2f, settings.MaxDelay = 0.3f;
  return settings;
}
// She remains the target that GetTargetObject names, but ShouldFollowTarget refuses to walk to
// her. Apples are checked earlier there and still make it move.
KodamaAIComponent::KodamaAISettings LookingAfterHer() {
  KodamaAIComponent::KodamaAISettings settings;
  settings.FollowPlayer = settings.FollowTargetNotMoving = true;
  return settings;
}
}  // namespace

KodamaAIComponent::KodamaAISettings KodamaAIComponent::DefaultFollowPlayerSettings = FollowingHer();
KodamaAIComponent::KodamaAISettings KodamaAIComponent::EndingSettings = LookingAfterHer();

// --- life --------------------------------------------------------------------------------------------------------

void KodamaAIComponent::OnCreate() {
  if (!m_Transform) m_Transform = &Object();
  m_KodamaContextFSM->CacheTransform();   // what was saved may put it elsewhere
  // Set before the base call, so that these defaults cannot overwrite settings restored from a
  // save.
  m_CurrentSettings = m_DefaultSettings;
  PersistentComponent::OnCreate();
}

void KodamaAIComponent::OnStart() {
  m_KodamaManager = MainManager::GetGameplayManager<KodamaManager>();
  if (m_KodamaManager) m_KodamaManager->RegisterKodama(*this);
}

void KodamaAIComponent::OnUpdate() {
  // The order matters: UpdateHorizontalInput reads the state set here, and UpdateCurrentAction
  // comes last so that an apple pickup queued without delay becomes current in the same frame.
  UpdateAI();
  UpdateHorizontalInput();
  UpdateTargetActions();
  UpdateCurrentAction();
}

void KodamaAIComponent::Reset() {
  ResetAllActions(false);
  m_KodamaContextFSM->GoToContext(KodamaContextFSM::CharacterStates::Ground, true);
}

void KodamaAIComponent::SerializeObject(Json& object) {
  const Vector3& position = m_Transform->Position();
  object.Set("Kodama_Position_X", position.x);
  object.Set("Kodama_Position_Y", position.y);
  object.Set("Kodama_ApplesEaten", m_ApplesEatenCounter);
  object.Set("Kodama_Ended", m_KodamaSequenceEnded);
  // The settings themselves are not saved. DeserializeObject chooses them again from these three
  // values.
  object.Set("Kodama_Follows", m_CurrentSettings.FollowPlayer);
}

void KodamaAIComponent::DeserializeObject(Json& object) {
  const bool hasPosition = object.Find("Kodama_Position_X") && object.Find("Kodama_Position_Y");
  Vector3 position;
  SavedFields saved(object, SavedFields::Way::Read);
  saved("Kodama_ApplesEaten", m_ApplesEatenCounter);
  saved("Kodama_Ended", m_KodamaSequenceEnded);
  bool follows = false;   // also one that has made friends otherwise than by counted apples
  saved("Kodama_Follows", follows);
  // The ended story wins over all else. Next comes a saved following that the apple count does not
  // explain: with no apples eaten and first settings that do not follow, it still gets
  // DefaultFollowPlayerSettings.
  SetCurrentSettings(m_KodamaSequenceEnded                            ? EndingSettings
                     : follows && !SettingsAfterApples().FollowPlayer ? DefaultFollowPlayerSettings
                                                                      : SettingsAfterApples());
  // Both coordinates must be there, otherwise it stays where the level put it, though with the
  // restored settings.
  if (!hasPosition) return;
  saved("Kodama_Position_X", position.x);
  saved("Kodama_Position_Y", position.y);
  if (std::isfinite(position.x) && std::isfinite(position.y)) m_Transform->SetPosition(position);
}

// --- settings ----------------------------------------------------------------------------------------------------

// The list may have become shorter since the game was saved.
const KodamaAIComponent::KodamaAISettings& KodamaAIComponent::SettingsAfterApples() const {
  const int count = static_cast<int>(m_KodamaSettingsPerApplesEaten.size());
  if (count == 0) return m_DefaultSettings;
  // With 4 entries and a saved count of 7, the last entry, index 3, is used. The empty list has to
  // be handled before, as it has no valid index.
  return m_KodamaSettingsPerApplesEaten[static_cast<std::size_t>(Clamp(m_ApplesEatenCounter, 0, count - 1))];
}

void KodamaAIComponent::SetCurrentSettings(const KodamaAISettings& settings) {
  m_CurrentSettings = settings;
  if (SpriteRenderer* sprite = m_KodamaContextFSM->Sprite()) {
    sprite->color = settings.Tint;
    // Without this flag the sprite keeps the layer and order that earlier settings gave it.
    if (settings.ChangeSortingLayer) {
      sprite->sortingLayer = SortingLayerNamed(settings.SortingLayer);
      sprite->sortingOrder = settings.SortingOrder;
    }
  }
  // A size of 0 means the standard size, and only then is the facing kept: an x scale of -0.5
  // becomes -0.22. A given size makes x positive.
  const float size = settings.SizeMultiplier;
  m_Transform->SetLocalScale(size > 0 ? Vector3(size, size, 1)
                                      : Vector3(Sign(m_Transform->LocalScale().x) * StandardSize, StandardSize, 1));
  ConsumeCurrentAction(Action::Friendship);
}

void KodamaAIComponent::SetEndSettings() {
  m_KodamaSequenceEnded = true;
  SetCurrentSettings(EndingSettings);
}

void KodamaAIComponent::EatApple(AppleObject& apple) {
  if (m_KodamaManager) m_KodamaManager->RemoveApple(apple);
  // Such an apple makes it follow at once and leaves the counter alone.
  if (apple.IsAchivementApple) return SetCurrentSettings(DefaultFollowPlayerSettings);
  const int count = static_cast<int>(m_KodamaSettingsPerApplesEaten.size());
  // At the last entry there is nothing further to reach. An empty list ends here too, since 0 >=
  // -1.
  if (m_ApplesEatenCounter >= count - 1) return;
  const bool wasShy = SettingsAfterApples().HideOnPlayerApproach;
  ++m_ApplesEatenCounter;
  const KodamaAISettings& next = SettingsAfterApples();
  // Queued before the new settings apply, so its delay comes from the old ones. It is still
  // waiting behind an empty current slot when SetCurrentSettings consumes Friendship, and
  // therefore survives that call.
  if (next.HideOnPlayerApproach != wasShy) DoOnly(Action::Friendship);
  // True when the second to last settings are reached: with 5 entries, as the counter becomes 3.
  if (MusicManager* music = MainManager::MusicManager(); music && count == m_ApplesEatenCounter + 2)
    music->SetMusicState(MusicManager::MusicState::Forest_Stem);
  SetCurrentSettings(next);
}

// --- where to ----------------------------------------------------------------------------------------------------

bool KodamaAIComponent::HasApples() const { return m_KodamaManager && m_KodamaManager->AvailableApplesToPickup(); }

AppleObject* KodamaAIComponent::GetTargetApple() const {
  return m_KodamaManager ? m_KodamaManager->GetClosestApple() : nullptr;
}

SceneObject* KodamaAIComponent::GetTargetObject() const {
  // An apple comes before the girl, and she before the object named in the settings.
  if (const AppleObject* apple = GetTargetApple()) return &apple->Object();
  if (const CharacterComponent* girl = MainManager::MainCharacter(); girl && m_CurrentSettings.FollowPlayer)
    return &girl->Object();
  return m_CurrentSettings.TargetObject;
}

float KodamaAIComponent::GetTargetPosition() const {
  const SceneObject* target = GetTargetObject();
  // 0 is also a real place, so a caller must know there is a target before it walks by this value.
  // UpdateAI asks ShouldFollowTarget first.
  return target ? target->Position().x : 0;
}

float KodamaAIComponent::GetDistanceToStartFollowing() const {
  return HasApples() ? m_KodamaContextFSM->Settings.PickupApple.DistanceToPickupApple
                     : m_CurrentSettings.DistanceToTarget;
}

bool KodamaAIComponent::ShouldFollowTarget() const {
  if (HasApples()) return true;   // also from its friend, or it would never come to eat the next one
  if (TargetAction() == Action::Friendship) return false;
  return GetTargetObject() && !m_CurrentSettings.FollowTargetNotMoving;
}

void KodamaAIComponent::UpdateAI() {
  if (!ShouldFollowTarget()) {
    m_FollowDelayTimer.Stop();
    m_AIState = AIState::None;
    return;
  }
  const Action onReach = HasApples() ? Action::PickupApple : m_CurrentSettings.ActionOnTargetReach;
  const float distance = std::fabs(GetDistanceToTarget(m_Transform->Position().x));

  // With DefaultFollowPlayerSettings it sets off once she is more than 0.75 away in x and 0.2 to
  // 0.3 seconds have passed. Height plays no part.
  if (distance > GetDistanceToStartFollowing()) {
    // Repeated each frame while it is out of reach, so an action meant for the target is not
    // carried out on the way.
    if (m_CurrentSettings.ActionOnTargetReach != Action::None) ResetAllActions(false);
    if (!m_FollowDelayTimer.IsStarted()) m_FollowDelayTimer.Start(GetDelay());
    if (m_FollowDelayTimer.IsElapsed()) m_AIState = AIState::Following;
  } else if (m_FollowDelayTimer.IsStarted()) {   // it has just come
    // A started timer marks that the target was out of reach. This branch therefore runs once per
    // arrival, even if the target came back before the delay was over and it never walked.
    m_FollowDelayTimer.Stop();
    if (onReach != Action::None) DoOnly(onReach);
    m_AIState = AIState::None;
  } else if (const Action again = m_CurrentSettings.ActionOnTargetReach;
             again != Action::None && m_CurrentSettings.LoopActionForever) {
    // Queued again only when it is neither current nor next. Calling DoOnly each frame would renew
    // the delay each time, and the action would never begin.
    if (TargetAction() != again && ActionAt(GetNextCurrentActionIdx()).Action != again) DoOnly(again);
  } else if (onReach == Action::PickupApple && TargetAction() != Action::PickupApple) {
    // For an apple that turns up while it already stands within reach, where no arrival is
    // noticed.
    DoOnly(Action::PickupApple);
  }
}

void KodamaAIComponent::UpdateHorizontalInput() {
  const float x = m_Transform->Position().x;
  m_HorizontalInput = m_AIState == AIState::Following ? Sign(GetDistanceToTarget(x)) : 0;
  const auto* limits = GetComponent<ClampPosition>();
  // Stops it at the edge of its range instead of letting it walk on the spot: if ClosestX gives 5
  // while it stands at 4.98, the 0.02 left are too little to walk.
  if (limits && std::fabs(limits->ClosestX(x + m_HorizontalInput) - x) < 0.05f) m_HorizontalInput = 0;
}

// --- her, near by ------------------------------------------------------------------------------------------------

bool KodamaAIComponent::IsInsideScaredBox() const {
  const float reach = m_CurrentSettings.DistanceToHide;
  return Utils::IsMainCharacterInsideBox(m_Transform->Position(), {reach, 2 * reach});
}
bool KodamaAIComponent::ShouldHideFromPlayer() const {
  return m_CurrentSettings.HideOnPlayerApproach && IsInsideScaredBox();
}
bool KodamaAIComponent::CanDoNoticeMe() const {
  return m_CurrentSettings.CanDoNoticeMe || TargetAction() == Action::Friendship;
}
float KodamaAIComponent::GetDelay() const {
  return Random::Shared().Range(m_CurrentSettings.MinDelay, m_CurrentSettings.MaxDelay);
}
float KodamaAIComponent::GetSqrDistanceToPlayer() const {
  return LengthSquared(GetPlayerPosition() - m_Transform->Position());
}

// --- actions -----------------------------------------------------------------------------------------------------

void KodamaAIComponent::KodamaActions::SetAction(KodamaAIComponent::Action action, float delay) {
  Action = action;
  m_ActionTime = Utils::Time + delay;
}

KodamaAIComponent::Action KodamaAIComponent::GetTargetAction() const {
  const CharacterComponent* character = MainManager::MainCharacter();
  // While it hides or has apples to fetch, it copies nothing.
  if (!character || ShouldHideFromPlayer() || HasApples()) return Action::None;
  MainCharacterContextFSM& girl = *character->ContextFSM();
  // Tested before the weight, so a frame in which both hold gives a jump.
  if (m_CurrentSettings.CanJump && girl.CharacterContextHelper().OneFrameIsJumping) return Action::Jump;
  const bool heavy = (girl.IsInHeavyGround() && !girl.IsInHeavyDetransform()) || girl.IsInHeavyInAir();
  return m_CurrentSettings.CanHeavy && heavy ? Action::Heavy : Action::None;
}

void KodamaAIComponent::UpdateTargetActions() {
  // Called on every frame she is heavy; AddNewAction drops the repeats. When she is light again,
  // Clear is queued only once Heavy has become current, so a Heavy still waiting is carried out
  // first.
  if (const Action action = GetTargetAction(); action != Action::None) AddNewAction(action);
  else if (TargetAction() == Action::Heavy) AddNewAction(Action::Clear);
}

void KodamaAIComponent::UpdateCurrentAction() {
  // Clear lasts one frame: it became current at the end of the previous update, the body has seen
  // it since, and now it goes.
  ConsumeCurrentAction(Action::Clear);
  const int next = GetNextCurrentActionIdx();
  // Only the next slot is looked at, so actions keep their order even if a later one drew a
  // shorter delay. An empty slot does not count as elapsed, and the current action stays.
  if (!ActionAt(next).IsDelayElapsed()) return;
  ActionAt(m_CurrentActionIdx).Reset();
  m_CurrentActionIdx = next;
}

void KodamaAIComponent::ConsumeCurrentAction(Action action) {
  if (TargetAction() == action) ActionAt(m_CurrentActionIdx).Reset();
}

void KodamaAIComponent::AddNewAction(Action targetAction) {
  const int count = static_cast<int>(m_Actions.size());
  // Adding count keeps the index from going negative: for slot 0 the one before is (0 + 9) % 10 =
  // 9. An action that has been consumed no longer matches, so a second jump can follow the first.
  if (ActionAt((m_NewActionIdx + count - 1) % count).Action == targetAction) return;
  KodamaActions& slot = ActionAt(m_NewActionIdx);
  slot.SetAction(targetAction, targetAction == Action::PickupApple ? 0 : GetDelay());
  // Reset leaves Position as it was, so the value means something only while the slot holds a
  // jump.
  if (targetAction == Action::Jump) slot.Position = GetTargetPosition();
  m_NewActionIdx = (m_NewActionIdx + 1) % count;
}

void KodamaAIComponent::ResetAllActions(bool keepPickupApple) {
  // Has to be asked before the loop empties the slots.
  const bool picksUp = std::ranges::any_of(m_Actions, [](auto& slot) { return slot.Action == Action::PickupApple; });
  for (KodamaActions& slot : m_Actions) slot.Reset();
  m_CurrentActionIdx = 0;
  // New actions must start right behind the current slot, because UpdateCurrentAction looks no
  // further than that.
  m_NewActionIdx = 1;
  if (picksUp && keepPickupApple) AddNewAction(Action::PickupApple);
}

void KodamaAIComponent::DoOnly(Action action) {
  // The action goes to slot 1 behind an empty current slot, so TargetAction gives None until its
  // delay is over.
  ResetAllActions(false);
  AddNewAction(action);
}

}  // namespace Talvo
