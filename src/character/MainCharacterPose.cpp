// How the girl's sprite is turned, and what the camera follows of her.

#include <utility>

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "character/MainCharacterContextFSM.h"
#include "character/contexts/CharacterContextSettings.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/GameplayEventHandler.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

namespace {
// Both the root's vertical scale and this shift change together in UpdateGravityChanged, so that
// turning over keeps her body about where it was.
constexpr float GravityFlipShift = 1.1854025f;   // how far her feet lie from the middle of her when she turns over
constexpr float SpriteFollowSpeed = 8;           // part of its way to her, per second
constexpr float SteadySpeed = 2;                 // units per second, from which on her way says how she lies
}  // namespace

// --- how she is turned -------------------------------------------------------------------------------------------

SceneObject& MainCharacterContextFSM::SpriteObject() const { return Character().Sprite()->Object(); }
Vector3 MainCharacterContextFSM::Up() const { return SpriteObject().Up(); }
// The sprite is mirrored by a negative x scale, which leaves its rotation alone, so the sign has
// to be applied to Right here.
Vector3 MainCharacterContextFSM::Forward() const {
  return SpriteObject().Right() * Sign(SpriteObject().LocalScale().x);
}
bool MainCharacterContextFSM::IsLookingLeft() const { return SpriteObject().LocalScale().x < 0; }
bool MainCharacterContextFSM::IsFlippedVertically() const { return SpriteObject().LocalScale().y < 0; }
bool MainCharacterContextFSM::IsFlipped(float angle) const { return Angle(Vector2(0, 1), Vector2(Up())) >= angle; }

void MainCharacterContextFSM::SwitchSpriteHorizontalOrientation() {
  SpriteObject().SetLocalScale(Scale(SpriteObject().LocalScale(), {-1, 1, 1}));
}
void MainCharacterContextFSM::SwitchSpriteVerticalOrientation() {
  SpriteObject().SetLocalScale(Scale(SpriteObject().LocalScale(), {1, -1, 1}));
}

// Only the address is kept, so the settings must outlive the mode. The turning itself happens in
// UpdateSpriteRotation.
void MainCharacterContextFSM::SetSpriteRotationMode(const SpriteRotationSettings& settings) {
  m_SpriteRotationSettings = &settings;
}
void MainCharacterContextFSM::SetSpriteRotationMode(const SpriteRotationSettings& settings, Vector2 initialForward) {
  ResetSpriteOrientation(initialForward);
  m_SpriteRotationSettings = &settings;
}
// The flag is read before the pointer is dropped. Without an instant reset the tilt stays, and the
// next mode turns on from it.
void MainCharacterContextFSM::DisableSpriteRotationMode() {
  if (m_SpriteRotationSettings && m_SpriteRotationSettings->InstantResetOnDisable) InstantResetSpriteRotation();
  m_SpriteRotationSettings = nullptr;
}

// Rotation and both targets go together: an old m_SpriteRotation would bring the former tilt back
// at the next approach.
void MainCharacterContextFSM::InstantResetSpriteRotation() {
  m_SpriteRotation = {};
  m_SpriteAngleTarget = m_LastSpriteAngleTarget = 0;
  SpriteObject().SetRotation({});
}

// The angle is measured from the side she faces, positive upwards, and becomes a turn about Z only
// when multiplied by side. Facing left with forward (-1, 1), the angle is 45 and the rotation -45,
// which points her up to the left.
void MainCharacterContextFSM::ResetSpriteOrientation(Vector2 forward) {
  float side = Sign(SpriteObject().LocalScale().x);
  float angle = Angle(Vector2(side, 0), forward);
  m_SpriteAngleTarget = m_LastSpriteAngleTarget = forward.y < 0 ? -angle : angle;
  m_SpriteRotation = Quaternion::AroundZ(m_SpriteAngleTarget * side);
  SpriteObject().SetRotation(m_SpriteRotation);
}

// Turns by a limited step and sets the result at once, so it has to be called each frame of the
// turn. At 3 radians per second and a step of 0.02 s that is about 3.4 degrees.
void MainCharacterContextFSM::TurnForwardTowards(Vector2 direction, float radiansPerSecond,
                                                 const SpriteRotationSettings& settings) {
  Vector2 forward = RotateTowards(Vector2(Forward()), direction, radiansPerSecond * RadToDeg * Utils::DeltaTime);
  SetSpriteRotationMode(settings, forward);
}

// The result is also stored in m_SpriteRotation, or the next approach would start from the
// rotation before the turn.
void MainCharacterContextFSM::TurnSpriteOver() {
  m_SpriteRotation = SpriteObject().Rotation() * Quaternion::AroundZ(-180);
  SpriteObject().SetRotation(m_SpriteRotation);
}

// Call it after she has been moved, since it measures from her present position. Moved from x 3 to
// x 5, the sprite is shifted by -2 and stays where it was seen; UpdateSpritePlace then shrinks the
// shift.
void MainCharacterContextFSM::LetSpriteFollowFrom(const Vector3& place) {
  SpriteObject().Translate(Vector2(place - Position()));
}

void MainCharacterContextFSM::UpdateSpritePlace() {
  const Vector3 place = SpriteObject().LocalPosition();
  // The exponential makes the pace independent of the frame rate: after 1/8 s about 37% of the
  // shift is left, however many steps that took.
  if (place != Vector3()) SpriteObject().SetLocalPosition(place * std::exp(-SpriteFollowSpeed * Utils::DeltaTime));
}

void MainCharacterContextFSM::CenterChangeGravityCollider(bool centered) {
  if (!ChangeGravityCollider) return;
  Vector3 position = ChangeGravityCollider->Object().LocalPosition();
  // The collider's own offset is cancelled by its object's position: an offset of 0.5 gives y
  // -0.5.
  position.y = centered ? -ChangeGravityCollider->Offset().y : 0;
  ChangeGravityCollider->Object().SetLocalPosition(position);
}

// The check lets the shift happen once per flip. With an up of -1 the scale's y becomes negative
// and she moves up by GravityFlipShift; taking the absolute value first keeps her size. While
// flapping, or coming from a dive, she turns over without the shift.
void MainCharacterContextFSM::UpdateGravityChanged() {
  if (!NeedsToChangeGravity()) return;
  float up = Controller().State().Up().y;
  Vector3 scale = Object().LocalScale();
  scale.y = std::fabs(scale.y) * up;
  Object().SetLocalScale(scale);
  if (!IsInLightnessFlap() && !CameFrom(CharacterStates::DiveSwim)) Object().Translate({0, -up * GravityFlipShift});
}

void MainCharacterContextFSM::UpdateSpriteRotation() {
  // Walls throw a swimmer back a little in each second frame, so her way is that of two.
  const Vector2 velocity = Controller().Velocity();
  // This stands before the early return so that the last velocity is fresh when a mode is set
  // later.
  const Vector2 way = (velocity + std::exchange(m_LastVelocity, velocity)) / 2;
  if (!m_SpriteRotationSettings) return;
  const SpriteRotationSettings& settings = *m_SpriteRotationSettings;
  const float facing = IsLookingLeft() ? -1.0f : 1.0f;
  const float slope = Controller().State().CollisionState.SlopeAngle;
  auto target = [this](float angle) {
    m_LastSpriteAngleTarget = m_SpriteAngleTarget;
    m_SpriteAngleTarget = angle;
  };
  // Each mode that turns gradually goes through here: the step is limited by speed, and
  // m_SpriteRotation remembers how far the turn has come.
  auto approach = [this](float angle, float speed) {
    m_SpriteRotation = RotateTowards(m_SpriteRotation, Quaternion::AroundZ(angle), speed * Utils::DeltaTime);
    SpriteObject().SetRotation(m_SpriteRotation);
  };

  switch (settings.Mode) {
    case SpriteRotationMode::None:
      target(0);
      return approach(0, settings.DefaultAngularSpeed);

    case SpriteRotationMode::FullSlope:
      target(slope);
      return approach(slope, settings.DefaultAngularSpeed);

    case SpriteRotationMode::SmoothSlope: {
      float speed = settings.DefaultAngularSpeed;
      // Standing still she straightens up even on a slope, except in the heavy ground context,
      // which keeps to the slope.
      if (Controller().Velocity().x != 0 || IsInHeavyGround()) {
        // The curve sees the slope as she faces it, and facing turns the result back into a world
        // angle. Facing left on a slope of 30 with a limit of 60, it is read at -0.5; a value of
        // -0.4 there would give a tilt of 24.
        float tilt = facing * settings.m_SlopeLimit *
                     settings.SmoothSlopeCurve.Evaluate(facing * slope / settings.m_SlopeLimit);
        // The comparison is with the target, not with the present rotation, so small changes add
        // up until they count: from 20, with the default of 3, a tilt of 22 is ignored and 23 is
        // taken.
        if (std::fabs(m_SpriteAngleTarget - tilt) >= settings.SlopeMinAngleChange) target(tilt);
        // The last target changes only along with the target, so the chosen speed holds until the
        // next change. Equal sizes count as increasing.
        speed = std::fabs(m_SpriteAngleTarget) < std::fabs(m_LastSpriteAngleTarget)
                    ? settings.SlopeDecreasingAngularSpeed
                    : settings.SlopeIncreasingAngularSpeed;
      } else {
        target(0);
      }
      return approach(m_SpriteAngleTarget, speed);
    }

    case SpriteRotationMode::MovementBased: {
      if (!IsMoving()) return SpriteObject().SetRotation(m_SpriteRotation);   // the last tilt is held
      // Same convention as in ResetSpriteOrientation: relative to the side she faces, negative
      // downwards, multiplied by facing for the turn.
      float angle = Angle(Vector2(facing, 0), way);
      target(way.y < 0 ? -angle : angle);
      // A slow way has an unsteady direction, so it turns her less: at 1 unit per second a quarter
      // of the speed, from 2 on all of it.
      const float steady = Min(LengthSquared(way) / (SteadySpeed * SteadySpeed), 1.0f);
      return approach(m_SpriteAngleTarget * facing, settings.DefaultAngularSpeed * steady);
    }

    case SpriteRotationMode::KeepRotation: return;
  }
}

// --- what the camera follows -------------------------------------------------------------------------------------

void MainCharacterContextFSM::FlipCameraPivot() { std::swap(m_CameraPivot.x, m_CameraPivot.y); }
// Only the current pivot is mirrored, 0.15 to 0.85; UpdateCameraPivot then leads it back to the
// target.
void MainCharacterContextFSM::FlipCameraPivotVertically() { m_CameraPivot.y = 1 - m_CameraPivot.y; }
// Transitions wait until OnPhysics has run at the new place. The sprite's lag is dropped before
// the centre is computed, or the camera would get a point still shifted by it.
void MainCharacterContextFSM::NotifyTeleport() {
  m_KnowsHerPlace = false;
  SpriteObject().SetLocalPosition({});
  UpdateSpriteCenter();
}

// For the pivot (0.5, 0.15) and a square of 2 units the offset is (0, 0.7), from the pivot to the
// middle. The world scale carries her mirroring into it.
void MainCharacterContextFSM::UpdateSpriteCenter() {
  UpdateCameraPivot();
  Vector3 scale = SpriteObject().WorldScale() * m_SpriteTextureUnits;
  Vector3 offset((0.5f - m_CameraPivot.x) * scale.x, (0.5f - m_CameraPivot.y) * scale.y);
  SpriteCenter = SpriteObject().Position() + m_CameraPivotRotation * offset;
}

void MainCharacterContextFSM::UpdateCameraPivot() {
  if (Utils::DeltaTime <= 0) return;   // a step without time would land on the target
  const SpriteCenterSettings& settings = Settings().SpriteCenter;
  m_CameraPivot = Utils::SmoothApproach(m_CameraPivot, m_TargetCameraPivot, settings.ApproachSpeed, Utils::DeltaTime);
  // The pivot's rotation trails the sprite's at a limited speed, so a sudden turn of the sprite
  // does not make the camera's point jump.
  m_CameraPivotRotation =
      RotateTowards(m_CameraPivotRotation, SpriteObject().Rotation(), settings.AngularSpeed * Utils::DeltaTime);
}

}  // namespace Talvo
