/*
 * Carries the companion down a slide at a constant speed and on through the air beyond it. The
 * first context picks its direction once, in Begin, and keeps it until the ground is lost. The
 * second returns to the ground controller and lets the sideways speed fade until a landing leads
 * to Ground.
 */
#include "creatures/companion/KodamaSlideContexts.h"

namespace Talvo {

void KodamaAgilitySlideContext::Begin() {
  CharacterController2D& controller = Owner.Controller();
  controller.ActivateController(CharacterController2D::ControllerType::Slide, false);
  const CustomEdgeCollider* line = controller.State().LastValidCustomGroundObject;
  const SlideDirection direction = line ? line->SlideDir() : SlideDirection::None;
  // A direction given by the slide wins. Otherwise the slope decides: a normal with an x of 0.5
  // leans right, so the way down is right; an x of 0 counts as right too.
  m_SlideRight = direction == SlideDirection::None ? controller.LastValidGroundEdgeInformartion().Normal.x >= 0
                                                   : direction == SlideDirection::Right;
  if (Owner.IsLookingLeft() != m_SlideRight) Owner.SwitchSpriteHorizontalOrientation();   // it looks back up
  m_CustomState = State::None;
  // Needs both lines above: None makes Tr_Loop start over, and EnterState takes the playing
  // direction from m_SlideRight.
  UpdateAnimationState();
}

void KodamaAgilitySlideContext::Update() {
  const KodamaSlideSettings& settings = Owner.Settings.Slide;
  Owner.Fall(m_SlideRight ? settings.Speed : -settings.Speed, Owner.Controller().Velocity().y, settings.Gravity);
  UpdateAnimationState();
}

void KodamaAgilitySlideContext::UpdateAnimationState() {
  if (m_CustomState == State::None) return SwitchToState(State::Tr_Loop);
  // Backwards it is at its end as soon as it shows.
  const bool curled = m_SlideRight ? Owner.IsPlayingAnimation(m_Animation) : Finished();
  if (m_CustomState == State::Tr_Loop && curled) SwitchToState(State::Loop);
}

void KodamaAgilitySlideContext::TestTransitions() {
  if (!Owner.Controller().IsGrounded()) GoTo(Contexts::SlideInAir);
}

KodamaAgilitySlideContext::SubStateTable KodamaAgilitySlideContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {{State::Tr_Loop, Animation::Kodama_Heavy_Tr_Slide},
                                           {State::Loop, Animation::Kodama_Heavy_Slide_Loop}};
  return Rows;
}

// --- off its end -------------------------------------------------------------------------------------------------

void KodamaAgilitySlideInAirContext::Begin() {
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Ground, false);
  // Starts with the full part whatever the speed was; a sideways speed of exactly 0 counts as
  // left.
  m_CurrentHorizontalSpeed = Owner.Controller().Velocity().x > 0 ? 1 : -1;
}

void KodamaAgilitySlideInAirContext::Update() {
  const KodamaSlideInAirSettings& settings = Owner.Settings.SlideInAir;
  // At the default of 0 the part stays 1 or -1, which keeps 8 units per second; at 0.5 it would be
  // halved after one second.
  m_CurrentHorizontalSpeed = MoveTowards(m_CurrentHorizontalSpeed, 0, settings.SlowDownAcceleration * Utils::DeltaTime);
  Owner.Fall(m_CurrentHorizontalSpeed * settings.Speed, Owner.Controller().Velocity().y, settings.Gravity, true);
}

void KodamaAgilitySlideInAirContext::TestTransitions() {
  if (Owner.Controller().IsGrounded()) GoTo(KodamaCharacterStates::Ground);
}

}  // namespace Talvo
