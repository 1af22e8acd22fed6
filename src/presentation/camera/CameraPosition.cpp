// Where a settings record puts the camera, and the step of every frame.

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "creatures/birdboss/BirdBossComponent.h"
#include "creatures/companion/KodamaManager.h"
#include "creatures/eels/EelBossComponent.h"
#include "presentation/camera/CameraController.h"

namespace Talvo {

namespace {
// Half of 1 / TanHalfVerticalFOV. From the midpoint, a target 10 units above the girl needs a view
// 5 units high to each side: 10 * 0.866 = 8.66 back, and 8.66 * 0.57735 = 5.
constexpr float InvTanFov = 0.8660254f;   // how far it backs away for each unit between target and girl
constexpr Vector3 ShakeSeed{0.8352079f, 0.02315653f, 0.06609894f};

// Moves from the past value towards the target at a rate of its own for each axis. It needs the
// past target as well, because the target moves during the frame. A z that already equals the
// target's is passed through exactly.
Vector3 ApproachWithin(const CameraSettings& settings, const Vector3& past, const Vector3& pastTarget,
                       const Vector3& target) {
  if (!settings.SpeedLimit) return target;
  const float dt = Utils::DeltaTime;
  return {Utils::SmoothApproach(past.x, pastTarget.x, target.x, settings.Speed.x, dt),
          Utils::SmoothApproach(past.y, pastTarget.y, target.y, settings.Speed.y, dt),
          past.z == target.z ? target.z : Utils::SmoothApproach(past.z, pastTarget.z, target.z, settings.Speed.z, dt)};
}
}  // namespace

// Evaluates the record on top, and during a blend the one before it too, each with its own
// transient data, so that the old view goes on following while it fades. The result is smoothed
// once more before the object is moved.
void CameraController::OnLateUpdate() {
  AdaptAspectRatio();
  if (!Utils::IsGameRunning()) return;
  const CameraSettings& current = *GetCurrentSettings();
  Vector3 position = CalculateCameraPosition(current, m_CurrentCameraTransientData, true);

  if (m_InterpolationTimeLeft > 0) {
    Vector3 previous = CalculateCameraPosition(*m_PreviousCameraSettings, m_PreviousCameraTransientData, true);
    // Counts this frame already, as the time left is only reduced afterwards. With 2 seconds in
    // all, 0.01 left and a step of 0.02, the sum of 2.01 is cut to 2, so the blend ends exactly on
    // the new position.
    float elapsed =
        Min(current.InterpolationTime - m_InterpolationTimeLeft + Utils::DeltaTime, current.InterpolationTime);
    // A record with no blend time would divide by zero here; its own position stands as it is.
    if (current.InterpolationTime > 0)
      position = Utils::SmoothStepVector3(previous, position, elapsed / current.InterpolationTime);
    m_InterpolationTimeLeft = Max(0.0f, m_InterpolationTimeLeft - Utils::DeltaTime);
  }

  Vector3 smoothed = position;
  if (m_CameraShakeTimer.IsStarted()) m_CameraShakeTimer.StopIfElapsed();   // smoothing would swallow the shake
  else if (m_Smooth)
    smoothed =
        Utils::SmoothApproach(Position(), m_LastTargetPosition, position, m_CameraMovementMaxSpeed, Utils::DeltaTime);
  // Keeps the unsmoothed position, also during a shake, so that smoothing finds a recent past
  // target when it resumes.
  m_LastTargetPosition = position;
  Object().SetPosition(smoothed);
}

// Works in two stages: the bare target is followed first, then the offset and the limits are
// applied and the result is approached again. Without speed limits both approaches and the
// vertical lock are skipped, but the data is still written, so the next limited call goes on from
// the new place.
Vector3 CameraController::CalculateCameraPosition(const CameraSettings& settings, CameraTransientData& data,
                                                  bool speedLimits) const {
  // Comes first, since both the target on a curve and the spatial offset read these weights.
  if (settings.NeedsSpatialWeights()) UpdateSpatialWeights(settings, data, !settings.SmoothSpatialParameters);
  const Vector3 target = GetTargetPosition(settings, data);
  Vector3 followed = target;
  if (speedLimits)
    followed = ApproachWithin(settings, data.PreviousPositionNoOffset, data.PreviousTargetPositionNoOffset, target);
  data.PreviousPositionNoOffset = followed;
  data.PreviousTargetPositionNoOffset = target;

  Vector3 aim = CheckCameraLimits(settings, followed + CalculateLocalOffset(settings, data));
  Vector3 position = aim;
  if (speedLimits) {
    // Must run before the past target is overwritten below, because the damping starts from its
    // height.
    aim = UpdateVerticalLockedMovement(settings, data, aim);
    position = ApproachWithin(settings, data.PreviousPosition, data.PreviousTargetPosition, aim);
  }
  if (m_CameraShakeTimer.IsStarted() && !m_CameraShakeTimer.IsElapsed()) position = ApplyCameraShake(position);
  // Checked a second time because the approach may lag behind the limited aim and the shake may
  // push past it.
  position = CheckCameraLimits(settings, position);
  data.PreviousPosition = position;
  data.PreviousTargetPosition = aim;
  return position;
}

// --- the target --------------------------------------------------------------------------------------------------

Vector3 CameraController::GetMainCharacterPosition() {
  const MainCharacterContextFSM* girl = GirlMoves();
  return girl ? girl->SpriteCenter : Utils::MainCharacterPosition;
}

// A target set in the record goes before the dynamic one. When the bird or the eel is asked for
// but not there, the choice falls through to the girl.
Vector3 CameraController::GetTrackedTargetPosition(const CameraSettings& settings) {
  using Target = CameraSettings::DynamicTargetType;
  if (settings.Target) return settings.Target->Position();
  if (settings.DynamicTarget == Target::Kodama) return KodamaManager::GetKodamaPosition();
  if (settings.DynamicTarget == Target::Bird && BirdBossComponent::Instance())
    return BirdBossComponent::Instance()->Position();
  if (EelBossComponent* eel = EelBossComponent::PlayerPursuer; settings.DynamicTarget == Target::Eel && eel && eel->Head())
    return eel->Head()->Position();
  return GetMainCharacterPosition();
}

Vector3 CameraController::GetTargetPosition(const CameraSettings& settings, const CameraTransientData& data) {
  if (settings.Bezier) {
    const Utils::SpatialParameters& w = data.Weights;
    // The weights mix the four corner values into one place on the curve. With the default values
    // of 0 on the left and 1 on the right, right-hand weights of 0.5 and 0.25 give 0.75. A curve
    // takes precedence over the tracked target and the smash mode.
    return settings.Bezier->GetPointAt(Clamp01(
        settings.TopLeftBezierValue * w.topLeftWeight + settings.BottomLeftBezierValue * w.bottomLeftWeight +
        settings.BottomRightBezierValue * w.bottomRightWeight + settings.TopRightBezierValue * w.topRightWeight));
  }
  Vector3 tracked = GetTrackedTargetPosition(settings);
  return settings.SmashModeTarget ? (tracked + GetMainCharacterPosition()) * 0.5f : tracked;
}

// Without a collider the weights stay as they were. Setting them at once also sets the past
// target, so that later smoothing does not start from an outdated one.
void CameraController::UpdateSpatialWeights(const CameraSettings& settings, CameraTransientData& data, bool atOnce) {
  if (!settings.Collider) return;
  const Utils::SpatialParameters target =
      Utils::CalculateSpatialParameters(settings.Collider->WorldBounds(), Vector2(GetMainCharacterPosition()));
  if (atOnce) {
    data.Weights = data.PastTargetWeights = target;
    return;
  }
  for (float Utils::SpatialParameters::*weight :
       {&Utils::SpatialParameters::bottomLeftWeight, &Utils::SpatialParameters::topLeftWeight,
        &Utils::SpatialParameters::topRightWeight, &Utils::SpatialParameters::bottomRightWeight})
    data.Weights.*weight = Utils::SmoothApproach(data.Weights.*weight, data.PastTargetWeights.*weight, target.*weight,
                                                 settings.SpatialParametersSharpness * 10, Utils::DeltaTime);
  data.PastTargetWeights = target;
}

// --- the offset from it ------------------------------------------------------------------------------------------

Vector3 CameraController::CalculateLocalOffset(const CameraSettings& settings, const CameraTransientData& data) const {
  Vector3 offset = settings.LocalOffset;
  if (settings.UseSpatialOffset())
    offset = settings.BottomLeftOffset * data.Weights.bottomLeftWeight +
             settings.BottomRightOffset * data.Weights.bottomRightWeight +
             settings.TopLeftOffset * data.Weights.topLeftWeight +
             settings.TopRightOffset * data.Weights.topRightWeight;
  // Percentages become units by the size of the view at the offset's own distance. At z -4.5 the
  // view is 2 * 0.57735 * 4.5 = 5.2 high, so a y of 10 becomes 0.52.
  if (settings.UseScreenOffset) {
    Vector2 view = m_Projection.HalfView(-offset.z) * 2;
    offset.x *= view.x / 100;
    offset.y *= view.y / 100;
  }
  if (settings.SmashModeTarget) {
    Vector3 apart = GetTrackedTargetPosition(settings) - GetMainCharacterPosition();
    // The larger need of the two directions decides, and more negative means farther away. For 10
    // units up and 16 across at 16:9 these are -8.66 and -7.79, so -8.66 is added to z. The x and
    // y offsets keep the size they got from the distance before this.
    float back = Min(-std::fabs(apart.y) * InvTanFov, -InvTanFov * std::fabs(apart.x) / m_Projection.AspectRatio);
    offset.z = Min(offset.z + back, settings.SmashModeMinZ);
  }
  return offset;
}

// --- limits ------------------------------------------------------------------------------------------------------

Vector3 CameraController::CheckCameraLimits(const CameraSettings& settings, const Vector3& candidate) const {
  Vector3 position = candidate;
  // Half of what is seen on the plane z = 0, which is why the camera has to stand at a negative z.
  // The limits change x and y only.
  const Vector2 half = m_Projection.HalfView(-candidate.z);

  if (settings.CheckPlayerArea) {   // just far enough for her to stand on the area's edge
    const Vector3 girl = GetMainCharacterPosition();
    position.x =
        Clamp(position.x, girl.x - (2 * PlayerArea.xMax() - 1) * half.x, girl.x + (1 - 2 * PlayerArea.x) * half.x);
    // With an area from 0.07 to 0.93 the camera may be 0.86 of half the view above or below her.
    // At z -4.5 that is 0.86 * 2.6, about 2.23 units.
    position.y =
        Clamp(position.y, girl.y - (2 * PlayerArea.yMax() - 1) * half.y, girl.y + (1 - 2 * PlayerArea.y) * half.y);
  }
  // Applied after the player area, so the boundaries win where the two disagree.
  if (settings.LeftBoundary || settings.RightBoundary || settings.TopBoundary || settings.BottomBoundary) {
    const Rect bounds = settings.BoundariesInWS();
    // When the bounds are narrower than the view, the later line wins: right over left, and bottom
    // over top. Bounds from -2.5 to 2.5 with a half view of 4.62 first raise x to 2.12, then lower
    // it to -2.12.
    if (settings.LeftBoundary) position.x = Max(position.x, bounds.x + half.x);
    if (settings.RightBoundary) position.x = Min(position.x, bounds.xMax() - half.x);
    if (settings.TopBoundary) position.y = Min(position.y, bounds.yMax() - half.y);
    if (settings.BottomBoundary) position.y = Max(position.y, bounds.y + half.y);
  }
  return position;
}

Vector3 CameraController::UpdateVerticalLockedMovement(const CameraSettings& settings, CameraTransientData& data,
                                                       Vector3 position) const {
  if (!settings.LockVerticalMovement) {
    // Keeps the held height up to date while the lock is off, so that it starts from the present
    // one if the lock comes on.
    data.VerticalTargetPosition = position.y;
    return position;
  }
  const CharacterComponent* girl = MainManager::MainCharacter();
  const bool inversed = girl && girl->Controller() && girl->Controller()->State().Inversed();
  const float up = inversed ? settings.LeavingLockAreaDownSpeed : settings.LeavingLockAreaUpSpeed;
  const float down = inversed ? settings.LeavingLockAreaUpSpeed : settings.LeavingLockAreaDownSpeed;
  // Measured with the camera where it still stands, before this frame moves it.
  const float seen = Camera().WorldToViewport(GetMainCharacterPosition()).y;
  const Rect& area = settings.CameraLockArea;

  float maxSpeed = settings.VerticalMovementUnlockSpeed;
  // The speed grows from zero at the area's edge to the full value at the edge of the view. With
  // an area from 0.25 to 0.75 and a down speed of 50, a height of 0.125 gives 50 * 0.125 / 0.25 =
  // 25.
  if (seen < area.y) maxSpeed = down * (area.y - seen) / area.y;
  else if (seen > area.yMax()) maxSpeed = up * (seen - area.yMax()) / (1 - area.yMax());

  bool hold = false;   // while she jumps, falls or glides inside the area
  if (seen >= area.y && seen <= area.yMax() && girl && girl->ContextFSM())
    for (CharacterStates air : {CharacterStates::AgilityInAir, CharacterStates::AgilitySlideInAir,
                                CharacterStates::AgilitySwimInAir, CharacterStates::LightnessGlide})
      hold |= girl->ContextFSM()->IsInContext(air);
  // While held, the target keeps the height of the last frame that was not. The damping still runs
  // towards it, and its speed is carried from frame to frame in the data.
  if (!hold) data.VerticalTargetPosition = position.y;
  position.y = SmoothDamp(data.PreviousTargetPosition.y, data.VerticalTargetPosition, data.VerticalTargetSpeed,
                          settings.VerticalLockSmoothTime, maxSpeed, Utils::DeltaTime);
  return position;
}

Vector3 CameraController::ApplyCameraShake(Vector3 position) const {
  // Uses the camera's own distance and not the record's, so both records of a blend get the same
  // shift and blending does not weaken it.
  const Vector2 view = m_Projection.HalfView(-Position().z) * 2;
  const float path = m_CameraShakeSpeed * m_CameraShakeTimer.GetElapsedTime();
  // Noise of 0.5 gives no shift, and 0.25 gives half of the full one. The two axes start from
  // different seeds, so they do not swing in step.
  position.x += m_CameraShakeCurrentIntensity.x * view.x * m_CameraShakeScale.x *
                (1 - 2 * PerlinNoise(ShakeSeed.x + path, ShakeSeed.z));
  position.y += m_CameraShakeCurrentIntensity.y * view.y * m_CameraShakeScale.y *
                (1 - 2 * PerlinNoise(ShakeSeed.y + path, ShakeSeed.z));
  return position;
}

}  // namespace Talvo
