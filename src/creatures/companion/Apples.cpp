/*
 * Lets the apples of a tree tremble when the girl comes, fall under her weight, and become food
 * for the companion. The tree plays the animations and keeps the state of each apple; a fallen
 * apple reports back through AppleReadyToPickup, and the tree passes it on to the KodamaManager.
 * The tree is enabled only between entering and leaving its trigger, or until the apples drop.
 */
#include "creatures/companion/Apples.h"

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "creatures/companion/KodamaManager.h"

namespace Talvo {

FIELDS(AppleObject, IsAchivementApple, m_AppleTreeComponent, AnimatorPosition, AnimatorSprite,
       CinematicObjectReference);
OPERATIONS(AppleObject, AppleReadyToPickup, AppleTutorialFallen);
FIELDS(AppleTreeComponent::AppleInformation, PositionAnimator, SpriteAnimator, FallAnimatorState);
FIELDS(AppleTreeComponent, m_Apples);

void AppleObject::OnStartEatingApple() {
  // The parent takes over the apple's world position before the local offset is cleared. In the
  // other order the apple would jump back to where it hung.
  if (SceneObject* parent = Object().Parent()) parent->SetPosition(Position());
  Object().SetLocalPosition({});
  if (AnimatorPosition) AnimatorPosition->Play("Kodama_Apple_Position_End");
}

void AppleObject::AppleReadyToPickup() {
  if (m_AppleTreeComponent) m_AppleTreeComponent->AppleIsReadyToPickup(*this);
}

void AppleObject::AppleTutorialFallen() {
  KodamaManager* manager = MainManager::GetGameplayManager<KodamaManager>();
  if (manager && CinematicObjectReference) manager->KodamaTutorialAppleFallen(CinematicObjectReference->Position());
}

// --- the tree ----------------------------------------------------------------------------------------------------

template <class F>
void AppleTreeComponent::ForEachHanging(F&& f) {
  for (AppleInformation& apple : m_Apples)
    if (!apple.IsFalling && apple.PositionAnimator) f(apple);
}

void AppleTreeComponent::OnTriggerEnter(Collider&) {
  m_InTrigger = m_SendHint = true;
  SetEnabled(true);
}

void AppleTreeComponent::OnTriggerExit(Collider&) {
  m_InTrigger = m_SendHint = false;
  SetEnabled(false);
  // Apples already falling are left out, so leaving the trigger does not break off their fall.
  ForEachHanging([](AppleInformation& apple) { apple.PositionAnimator->Play("Kodama_Apple_Position_Idle"); });
}

void AppleTreeComponent::OnUpdate() {
  const MainCharacterContextFSM* girl = GirlMoves();
  if (!girl || !m_InTrigger) return;
  if (girl->ShouldApplyHeavyWeight()) {
    ForEachHanging([](AppleInformation& apple) {
      apple.PositionAnimator->Play(apple.FallAnimatorState);
      apple.IsFalling = true;
      apple.IsCompleted = false;
    });
    // Nothing is left to watch for. Entering again enables the tree once more, but IsFalling keeps
    // the fall from being played twice.
    SetEnabled(false);
  } else if (m_SendHint && girl->IsGrounded()) {
    // One hint for each visit, given only once she stands on the ground.
    m_SendHint = false;
    ForEachHanging([](AppleInformation& apple) { apple.PositionAnimator->Play("Kodama_Apple_Position_Shake"); });
  }
}

void AppleTreeComponent::AppleIsReadyToPickup(AppleObject& apple) {
  for (AppleInformation& one : m_Apples) {
    // The position animator sits on the apple itself, so comparing the objects finds its entry.
    // IsCompleted makes a repeated report do nothing.
    if (one.IsCompleted || !one.PositionAnimator || &one.PositionAnimator->Object() != &apple.Object()) continue;
    one.IsCompleted = true;
    if (KodamaManager* manager = MainManager::GetGameplayManager<KodamaManager>()) manager->RegisterApple(&apple);
  }
}

}  // namespace Talvo
