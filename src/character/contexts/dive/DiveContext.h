#pragma once
// What the girl's two ways of diving share: the boost, the way back from upside down, and turning smoothly.

#include "character/CharacterComponent.h"
#include "character/contexts/CharacterContextRecords.h"
#include "character/contexts/MainCharacterContext.h"
#include "core/time/Timer.h"
#include "input/CustomInputManager.h"
#include "platform/math/Random.h"

namespace Talvo {

template <CharacterStates Id, class SubState>
class DiveContext : public MainCharacterContext<Id, SubState> {
  using Base = MainCharacterContext<Id, SubState>;

 public:
  using Base::Base;

 protected:
  using typename Base::Animation;
  using Base::Finished;
  using Base::Owner;

  // Asked for in this frame, and the last one is long enough ago. Whoever boosts starts the timer.
  bool IsBoostRequested() const {
    return Owner.Input().IsActionJustPressed(CustomInputManager::InputAction::DiveBoost) &&
           (!m_BoostCooldownTimer.IsStarted() || m_BoostCooldownTimer.IsElapsed());
  }

  // Upside down she wants to flip after a while, whose length chance decides from the range in seconds.
  void WaitToFlip(bool isUpsideDown, Vector2 range) {
    if (!isUpsideDown) m_FlipTimer.Stop();
    else if (!m_FlipTimer.IsStarted()) m_FlipTimer.Start(Random::Shared().Range(range.x, range.y));
  }
  bool WantsToFlip() const { return m_FlipTimer.IsElapsed(); }

  // The flip mirrors her as it begins. Played to its end it leaves her upright; cut short it is as if it had not been.
  void EndFlip() {
    Owner.SwitchSpriteVerticalOrientation();
    if (!Finished(Animation::Girl_Dive_Flip)) return;
    Owner.SwitchSpriteHorizontalOrientation();
    Owner.TurnSpriteOver();
  }

  // Toward the stick turned by `degrees`, or without a push toward `fallback` turned likewise.
  void TurnTowardsStick(float degrees, Vector2 fallback, const SpriteRotationSettings& settings) {
    const Vector2 stick = Owner.Input().GetInputNormalized();
    Owner.TurnForwardTowards(Rotate(stick == Vector2() ? fallback : stick, degrees), settings.DefaultAngularSpeed,
                             settings);
  }

  const SpriteRotationSettings KeepSpriteRotation{.Mode = SpriteRotationMode::KeepRotation};
  Timer m_BoostCooldownTimer, m_FlipTimer;
};

}  // namespace Talvo
