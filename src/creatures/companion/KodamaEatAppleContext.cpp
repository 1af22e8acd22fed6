/*
 * Brings the target apple into the companion's hands while the pickup animation runs, then plays
 * the eating one and returns to the ground. Begin takes the apple from the mind and fixes where
 * its way starts, UpdateAnimationState moves it along, and End settles it even when the meal was
 * cut short.
 */
#include "creatures/companion/KodamaEatAppleContext.h"

#include "core/boot/MainManager.h"
#include "creatures/companion/Apples.h"
#include "save/progress/AchievementManager.h"

namespace Talvo {

namespace {
constexpr Vector3 kAppleEndPickupOffset{0.326f, 0.007f, 0};   // as it looks to the right

SceneObject& Holder(const AppleObject& apple) {
  SceneObject* parent = apple.Object().Parent();
  return parent ? *parent : apple.Object();
}
}  // namespace

void KodamaAgilityEatAppleContext::Begin() {
  m_AppleObject = Mind().GetTargetApple();
  // Without an apple nothing is set up, and TestTransitions goes back to Ground.
  if (!m_AppleObject) return;
  m_AppleObject->OnStartEatingApple();
  const float side = Owner.Position().x > m_AppleObject->Position().x ? -1 : 1;
  // For an apple at 3 seen from 5 the side is -1 and the hands are at -0.326.
  m_InHands = Scale(kAppleEndPickupOffset, {side, 1, 1});
  SceneObject& holder = Holder(*m_AppleObject);
  const Vector3& scale = holder.LocalScale();
  holder.SetLocalScale({side, scale.y, scale.z});
  // Mirroring the holder can move an apple that sits off its centre, so the position is read only
  // afterwards.
  m_AppleInitialPosition = m_AppleObject->Position();

  Mind().ConsumeCurrentAction(KodamaContext::Action::PickupApple);
  BeginOnFoot();
  UpdateAnimationState();
  Mind().EatApple(*m_AppleObject);
}

void KodamaAgilityEatAppleContext::UpdateAnimationState() {
  if (!m_AppleObject) return;
  if (m_CustomState == State::None) return SwitchToState(State::Pickup);
  if (m_CustomState != State::Pickup) return;
  Holder(*m_AppleObject).SetPosition(Lerp(m_AppleInitialPosition, Owner.Position() + m_InHands, Progress()));
  if (Finished()) SwitchToState(State::Action);
}

void KodamaAgilityEatAppleContext::TestTransitions() {
  if (!m_AppleObject || (m_CustomState == State::Action && Finished())) GoTo(Contexts::Ground);
}

void KodamaAgilityEatAppleContext::End(KodamaCharacterStates) {
  if (!m_AppleObject) return;
  // The exchange clears the mark as it reads it, so one apple counts once.
  if (AchievementManager* achievements = MainManager::AchievementManager();
      achievements && std::exchange(m_AppleObject->IsAchivementApple, false))
    achievements->IncreaseAchivement(AchievementManager::AchivementType::Z3_KODAMA_APPLES);
  // Left during Pickup, the apple would stay hanging on its way, so it is switched off.
  if (m_CustomState == State::Pickup) m_AppleObject->Object().SetActive(false);
}

void KodamaAgilityEatAppleContext::EnterState(State state) {
  if (Animator* apple = m_AppleObject->GetSpriteAnimator())
    apple->Play(state == State::Pickup ? "Kodama_Apple_Sprite_Pickup" : "Kodama_Apple_Sprite_Action");
  PlaySubState();
}

KodamaAgilityEatAppleContext::SubStateTable KodamaAgilityEatAppleContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{State::Pickup, Animation::Kodama_Agility_EatApple_Pickup},
                                           {State::Action, Animation::Kodama_Agility_EatApple_Action}};
  return Rows;
}

}  // namespace Talvo
