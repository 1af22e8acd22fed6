#include "creatures/birdboss/BirdBossContextFSM.h"

#include "creatures/birdboss/BirdBossContexts.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

FIELDS(BirdBossContextFSM, m_Animator, m_BirdBossAnimations, m_Sprite);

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

void BirdBossContextFSM::SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) {
  BirdBossActingContext::Parameters = std::move(parameters);
}

}  // namespace Talvo
