/*
 * Gives the companion its contexts and the questions and moves they share. SpecificAwake adds each
 * context to the state machine; the contexts then ask here where the companion looks and moves,
 * and pass their speeds to Fall. Facing lives in the sign of the horizontal scale and speed in the
 * controller, so neither is stored a second time.
 */
#include "creatures/companion/KodamaContextFSM.h"

#include "actors/ActingContext.h"
#include "character/controller/CharacterController2D.h"
#include "creatures/companion/KodamaAgilityContexts.h"
#include "creatures/companion/KodamaEatAppleContext.h"
#include "creatures/companion/KodamaHeavyContexts.h"
#include "creatures/companion/KodamaSlideContexts.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

using KodamaActingContext = ActingContext<KodamaContextFSM, KodamaCharacterStates::Acting>;

FIELDS(KodamaGroundSettings, Gravity, Speed, JumpHeight, HorizontalAcceleration, HorizontalOppositeAcceleration,
       HorizontalSlowDownFromSlide, DistanceToGoToFlatOut, RandomToPlayStopAnimation);
FIELDS(KodamaPickupAppleSettings, DistanceToPickupApple);
FIELDS(KodamaInAirSettings, Gravity, Speed, MinVelocityToPlayUpAnimation, HorizontalAcceleration,
       HorizontalOppositeAcceleration, MinDistanceToFollow, MaxJump);
FIELDS(KodamaHeavySettings, Gravity, Speed, HorizontalAcceleration, HorizontalOppositeAcceleration, BlinkProbability,
       BlinkMinCooldown, BlinkMaxCooldown);
FIELDS(KodamaSlideSettings, Gravity, Speed);
FIELDS(KodamaSlideInAirSettings, SlowDownAcceleration, Gravity, Speed);
FIELDS(KodamaSettings, Ground, PickupApple, InAir, Heavy, Slide, SlideInAir);
FIELDS(KodamaContextFSM, m_Animator, m_KodamaAnimations, Settings, m_Controller, m_AIComponent, m_Sprite, m_Transform);

void KodamaContextFSM::SetAnimations(AnimationTable<KodamaCharacterAnimation>& animations) {
  if (m_KodamaAnimations) animations = DescribeAnimations<KodamaCharacterAnimation>(*m_KodamaAnimations);
}

void KodamaContextFSM::SpecificAwake() {
  m_FSM.Add<KodamaAgilityGroundContext>();
  m_FSM.Add<KodamaAgilityInAirContext>();
  m_FSM.Add<KodamaAgilitySlideContext>();
  m_FSM.Add<KodamaAgilitySlideInAirContext>();
  m_FSM.Add<KodamaAgilityEatAppleContext>();
  m_FSM.Add<KodamaHeavyGroundContext>();
  m_FSM.Add<KodamaHeavyInAirContext>();
  m_FSM.Add<KodamaActingContext>();
  CacheTransform();
}

// The parameters are static, so they replace those of every companion and not just of this one.
void KodamaContextFSM::SetActingContextParameters(std::shared_ptr<CharacterActingParameters> parameters) {
  KodamaActingContext::Parameters = std::move(parameters);
}

// --- where it looks and goes -------------------------------------------------------------------------------------

bool KodamaContextFSM::IsLookingAtTarget() const {
  const SceneObject* target = AIComponent().GetTargetObject();
  // Both sides of the comparison mean left: a target at 3 seen from 5 needs a negative scale. At
  // equal x only looking right counts.
  return !target || (target->Position().x < m_Transform->Position().x) == IsLookingLeft();
}

void KodamaContextFSM::SwitchSpriteHorizontalOrientation() {
  m_Transform->SetLocalScale(Scale(m_Transform->LocalScale(), {-1, 1, 1}));
}

bool KodamaContextFSM::IsMovingHorizontally() const {
  return std::fabs(Controller().Velocity().x) > BaseCharacterController::ZeroMovementThreshold;
}
bool KodamaContextFSM::IsMovingTo(float side) const { return Sign(side) == Sign(Controller().Velocity().x); }

// Gravity works on the speed handed in, and the result becomes the way for this step: 0 at a
// gravity of 20 and a step of 0.02 gives -0.4, so it moves by -0.008.
void KodamaContextFSM::Fall(float horizontalSpeed, float verticalSpeed, float gravity, bool jumping) {
  const float dt = Utils::DeltaTime;
  Controller().Move(Vector2(horizontalSpeed, verticalSpeed - gravity * dt) * dt, jumping);
}

bool KodamaContextFSM::TryTransitionToSlide() {
  const std::optional<EdgeInformation>& ground = Controller().GroundEdgeInformation();
  // The edge may be empty, so it is tested first; the transition is asked for only on a slide.
  return ground && ground->IsSlide() && GoToContext(CharacterStates::Slide, true);
}

bool KodamaContextFSM::IsInHeavyLanding() const {
  // Sub-state numbers mean something only within their own context, so the cast below needs this
  // check first.
  if (!IsInHeavyGround()) return false;
  switch (static_cast<KodamaHeavyGroundState>(GetCurrentCustomState())) {
    case KodamaHeavyGroundState::LandFromAir: return true;
    case KodamaHeavyGroundState::Transformation:
      // The time is that of whatever animation is playing, so the animation is checked before its
      // last 30 percent counts.
      return IsPlayingAnimation(KodamaCharacterAnimation::Kodama_Heavy_Ground_Transformation) &&
             GetCurrentNormalizedTime() > 0.7f;
    default: return false;
  }
}

}  // namespace Talvo
