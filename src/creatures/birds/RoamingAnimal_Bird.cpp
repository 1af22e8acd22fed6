/*
 * Makes a sitting bird play random idle animations until the girl comes near, then sends it up and
 * sideways to a fixed point, where it vanishes. The base class tracks the states and calls the
 * hooks; this class fills them in. OnEnterPlayerNear chooses side and goal once, and OnPlayerNear
 * then moves the pivot there step by step. The sprite animator is advanced by hand before both, as
 * its progress sets the take-off speed.
 */
#include "audio/AudioManager.h"
#include "core/TransformExtensions.h"
#include "creatures/animals/BaseRoamingAnimal.h"
#include "platform/math/Random.h"
#include "presentation/animation/SimpleSpriteAnimator.h"

namespace Talvo {

// Sits and looks about, and flies up and away as she comes.
class RoamingAnimal_Bird : public BaseRoamingAnimal {
  COMPONENT(RoamingAnimal_Bird, BaseRoamingAnimal);

  static constexpr int IDLE_ANIMATION = 0, TR_FLYANIMATION = 1;

 public:
  NESTED_ENUM_TABLE(FleeDirection, FromPlayer = 0, Right = 1, Left = 2);

  void OnStart() override {
    BaseRoamingAnimal::OnStart();
    // Holds back OnPlayerNear until OnEnterPlayerNear has set a goal.
    m_AllowMovement = false;
    // An empty list switches the variations off, so the random index below has something to pick
    // from.
    m_HasIdleVariations &= !IdleAnimations.empty();
    if (m_HasIdleVariations) m_IdleVarationTimer.Start(Random::Shared().In(m_TimeToCheckIdleVariation));
    SimpleAnimator->PlayAnimationOnRandomFrame(IDLE_ANIMATION);
  }

  void OnUpdate() override {
    SimpleAnimator->OnUpdate();
    UpdateIdleVariation();
    BaseRoamingAnimal::OnUpdate();
  }

 protected:
  void UpdateAnimatorParameters() override {}

  void OnEnterPlayerNear() override {
    const float side = m_FleeDirection == FleeDirection::Right  ? 1
                       : m_FleeDirection == FleeDirection::Left ? -1
                                                                : Sign(Position().x - Utils::MainCharacterPosition.x);
    const float scale = Object().LocalScale().x;   // the sprites look to the left
    // Going left needs a positive scale and going right a negative one: a bird with scale 1 that
    // flees right gets -1.
    if (side < 0 ? scale <= 0 : scale > 0) SetLocalScaleX(Object(), -scale);
    // Fixed at the moment of the scare, so her later steps do not bend the flight.
    m_FleePosition = m_Pivot->Position() + Vector3(side * m_FleeOffset, m_FleeOffset);
    m_AllowMovement = true;
    AudioManager::Post(AudioEventOnScare, &Object());
    SimpleAnimator->PlayAnimation(TR_FLYANIMATION);
  }

  void OnPlayerNear() override {
    if (!m_AllowMovement) return;
    const bool takesOff = SimpleAnimator->CurrentAnimationIndex() == TR_FLYANIMATION && SimpleAnimator->IsPlaying();
    // The speed grows with the take-off animation: a quarter of the way through, it is 5 of 20.
    // When that animation is over, the full speed applies.
    const float speed = m_FleeSpeed * (takesOff ? SimpleAnimator->GetCurrentNormalizedTime() : 1);
    m_Pivot->SetPosition(MoveTowards(m_Pivot->Position(), m_FleePosition, speed * Utils::DeltaTime));
    // 0.25 is the square of half a unit, so it is hidden just before it arrives.
    if (LengthSquared(m_Pivot->Position() - m_FleePosition) < 0.25f) m_Pivot->SetActive(false);
  }

 private:
  void UpdateIdleVariation() {
    if (!m_HasIdleVariations || CurrentState() != AIState::Idle || !m_IdleVarationTimer.IsElapsed()) return;
    // Restarted before the draw, so a failed one also waits a full interval instead of trying
    // again in the next frame.
    m_IdleVarationTimer.Start(Random::Shared().In(m_TimeToCheckIdleVariation));
    if (Random::Shared().Value() < m_IdleVariationChance)
      SimpleAnimator->PlayAnimation(IdleAnimations[Random::Shared().Range(0, static_cast<int>(IdleAnimations.size()))]);
  }

  Ref<SimpleSpriteAnimator> SimpleAnimator;
  std::vector<int> IdleAnimations;
  float m_FleeSpeed = 20;                 // units per second
  float m_FleeOffset = 40;                // how far it flies, sideways and up
  FleeDirection m_FleeDirection = FleeDirection::FromPlayer;
  bool m_HasIdleVariations = true;
  float m_IdleVariationChance = 0.8f;
  Range m_TimeToCheckIdleVariation{1, 3};
  AudioEventRef AudioEventOnScare;
  Vector3 m_FleePosition;
  Timer m_IdleVarationTimer;
};
FIELDS(RoamingAnimal_Bird, SimpleAnimator, IdleAnimations, m_FleeSpeed, m_FleeOffset, m_FleeDirection,
       m_HasIdleVariations, m_IdleVariationChance, m_TimeToCheckIdleVariation, AudioEventOnScare);

}  // namespace Talvo
