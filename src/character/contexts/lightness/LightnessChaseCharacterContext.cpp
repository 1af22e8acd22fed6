/*
 * Carries the girl along a path while she flaps, and gives her back at its end. Trigger passes the
 * path and its settings to the context through GoWith; Begin hands them to the chase controller,
 * which then leads her while Update keeps the animation going. OnUpdate of the trigger watches the
 * position on the path and moves her to m_FinishState when the path is done.
 */
#include "character/contexts/lightness/LightnessChaseCharacterContext.h"

#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "input/CustomInputManager.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(LightnessChaseMainCharacter, m_FinishState, m_Speed, m_Path, m_PathWidth, m_InterpolationTime,
       m_TeleportAtStart);

namespace {
constexpr float LoopTime = 2.5f;              // seconds
constexpr float ProbabilityOfLoopVariation = 0.35f;   // each time
}  // namespace

void LightnessChaseCharacterContext::Begin() {
  // Done before SetPath, so that the chase begins with her already at the start of the path.
  if (Parameters.TeleportAtStart && Parameters.Path) Owner.Object().SetPosition(Parameters.Path->GetPointAt(0));
  Owner.ResetExternalVelocity();
  Owner.Controller().ActivateController(CharacterController2D::ControllerType::Chase, false);
  Owner.Controller().ChaseCharacterController().SetPath(Parameters.Path, Parameters.InterpolationTime, Parameters.Speed,
                                                        Parameters.Speed, Parameters.PathWidth);
  Owner.SetSpriteRotationMode(Owner.Settings().Lightness.Flap.FlapSpriteRotation);
  m_CustomState = State::None;
  UpdateAnimationState();
}

void LightnessChaseCharacterContext::End(CharacterStates) { Owner.DisableSpriteRotationMode(); }

void LightnessChaseCharacterContext::Update() {
  Owner.Controller().Move({}, false);         // the path leads her
  Owner.SetCameraPivot(Owner.CAMERAPIVOT_05);
  UpdateAnimationState();
}

void LightnessChaseCharacterContext::UpdateAnimationState() {
  switch (m_CustomState) {
    case State::None: return SwitchToState(State::Loop);
    case State::Loop:
      if (!m_LoopVariationTimer.IsElapsed()) return;
      // Restarted before the draw, so a failed draw waits another 2.5 seconds. At 0.35 a draw, a
      // variation comes after about 2.9 draws on average, or some 7 seconds of Loop.
      m_LoopVariationTimer.Start(LoopTime);
      if (Random::Shared().Value() < ProbabilityOfLoopVariation) SwitchToState(State::LoopVariation);
      return;
    case State::LoopVariation:
      if (Finished()) SwitchToState(State::Loop);
      return;
    case State::LoopRoll:
      if (Finished()) SwitchToState(State::LoopVariation);
      return;
  }
}

void LightnessChaseCharacterContext::EnterState(State state) {
  if (state == State::Loop) m_LoopVariationTimer.Start(LoopTime);
  // If the loop is already playing it runs on, without a jump back to its start.
  if (state != State::Loop || !Owner.IsPlayingAnimation(Animation::Girl_Lightness_Flap_Loop)) PlaySubState();
}

LightnessChaseCharacterContext::SubStateTable LightnessChaseCharacterContext::SubStates() const {
  static constexpr SubStateEntry Rows[] = {
      {State::Loop, Animation::Girl_Lightness_Flap_Loop},
      {State::LoopVariation, Animation::Girl_Lightness_Flap_Loop_Variation},
      {State::LoopRoll, Animation::Girl_Lightness_Flap_LoopRoll},
  };
  return Rows;
}

// --- the trigger -------------------------------------------------------------------------------------------------

bool LightnessChaseMainCharacter::Trigger(MainCharacterContextFSM& girl) {
  // A path without length has no way to lead her along, so it is refused like a missing one.
  if (!m_Path || m_Path->Length() <= 0) return false;
  if (!girl.GoWith<LightnessChaseCharacterContext>({.Path = m_Path,
                                                    .PathWidth = m_PathWidth,
                                                    .InterpolationTime = m_InterpolationTime,
                                                    .Speed = m_Speed,
                                                    .TeleportAtStart = m_TeleportAtStart}))
    return false;
  // Set only after the transition has succeeded; until then OnUpdate has nobody to watch.
  m_Chased = &girl;
  m_LastPositionOnCurve = 0;
  return true;
}

void LightnessChaseMainCharacter::OnUpdate() {
  if (!m_Chased) return;
  const ChaseCharacterController& chase = m_Chased->Controller().ChaseCharacterController();
  // The path is compared as well, since another trigger may have started a chase of its own in the
  // same context. Input and context are then left as they are.
  if (!m_Chased->IsInContext(CharacterStates::LightnessChase) || chase.Path() != m_Path) {
    m_Chased = nullptr;                       // something else took her off
    return;
  }
  const float last = std::exchange(m_LastPositionOnCurve, chase.PositionOnCurve());
  // She is still on her way while the position is below 1 and has not dropped. On a closed path it
  // may go from 0.98 to 0.01 without showing 1, and the drop counts as the end.
  if (m_LastPositionOnCurve < 1 && m_LastPositionOnCurve >= last) return;   // a closed path begins anew at its end
  m_Chased->Input().IsGameplayInputEnabled = true;
  // m_Chased is cleared before the context changes, so the finish happens once.
  std::exchange(m_Chased, nullptr)->GoToContext(m_FinishState, true);
}

}  // namespace Talvo
