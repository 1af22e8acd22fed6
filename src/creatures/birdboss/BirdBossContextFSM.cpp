/*
 * Sets up the bird's contexts and keeps its picture. Turning and scaling act on the sprite's
 * parent where there is one, else on the bird's own object. When a stance ends in disappearance,
 * LeavePicture copies the sprite to a second renderer and clears the sprite's own alpha; the
 * post-update step then fades the copy out and the next stance's sprite in.
 */
#include "creatures/birdboss/BirdBossContextFSM.h"

#include "creatures/birdboss/BirdBossContexts.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

FIELDS(BirdBossContextFSM, m_Animator, m_BirdBossAnimations, m_Sprite, m_LeftPicture);

void BirdBossContextFSM::SetAnimations(AnimationTable<BirdBossCharacterAnimation>& animations) {
  if (m_BirdBossAnimations) animations = DescribeAnimations<BirdBossCharacterAnimation>(*m_BirdBossAnimations);
}

void BirdBossContextFSM::SpecificAwake() {
  m_FSM.Add<BirdBossInvisibleContext>();
  m_FSM.Add<BirdBossFlyContext>();
  m_FSM.Add<BirdBossFlyUpContext>();
  m_FSM.Add<BirdBossLandedContext>();
  m_FSM.Add<BirdBossLandedLowContext>();
  m_FSM.Add<BirdBossActingContext>();
}

void BirdBossContextFSM::OnDestroy() {
  if (m_Animator) m_Animator->SetController(nullptr);
}

SceneObject& BirdBossContextFSM::Pivot() const {
  SceneObject* parent = m_Sprite ? m_Sprite->Object().Parent() : nullptr;
  return parent ? *parent : Object();
}

void BirdBossContextFSM::SwitchSpriteHorizontalOrientation() {
  Pivot().SetLocalScale(Scale(Pivot().LocalScale(), {-1, 1, 1}));
}

// Whoever stands somewhere is there or gone at once; only its picture takes a moment.
void BirdBossContextFSM::LeavePicture() {
  if (!m_Sprite || !m_LeftPicture) return;
  SceneObject& place = m_LeftPicture->Object();
  place.SetPosition(m_Sprite->Position());
  // Either scale may be mirrored, so both count: object x -1 and pivot x 1 give -1. The stances
  // call this before GoTo, while their own scale still holds.
  place.SetLocalScale(Scale(Object().LocalScale(), Pivot().LocalScale()));
  m_LeftPicture->sprite = m_Sprite->sprite;
  m_LeftPicture->color = m_Sprite->color;
  m_Sprite->color.a = 0;
}

void BirdBossContextFSM::SpecificPostUpdateIfEngineRunning() {
  constexpr float Seconds = 0.4f;
  // With frames of 0.1 s the step is 0.25, so a full fade takes four. While the invisible
  // animation plays, the sprite stays at the 0 LeavePicture gave it.
  const float step = Clock::Delta() / Seconds;
  const bool isSeen = !IsPlayingAnimation(BirdBossCharacterAnimation::BirdBoss_Invisible);
  if (m_Sprite && isSeen) m_Sprite->color.a = Min(1.0f, m_Sprite->color.a + step);
  if (m_LeftPicture) m_LeftPicture->color.a = Max(0.0f, m_LeftPicture->color.a - step);
}

void BirdBossContextFSM::SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) {
  BirdBossActingContext::Parameters = std::move(parameters);
}

}  // namespace Talvo
