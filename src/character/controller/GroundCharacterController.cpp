#include "character/controller/GroundCharacterController.h"

#include "core/Utils.h"

namespace Talvo {

FIELDS(GroundCharacterController, m_BoxCollider, m_SkinWidth, m_TotalHorizontalRays, m_TotalVerticalRays, m_SlopeLimit,
       m_SlopeSpeedMultiplier, m_TwoWayRayDistance, m_SlopeCheckRayDistance);

namespace {

constexpr float kSkinWidthFloatFudgeFactor = 0.001f;   // nearer than the skin and this: nothing can be nearer
constexpr float SteepestClimb = 89;                    // degrees; a steeper slide is a wall from its side
constexpr float CrossingLength = 1;                    // so far the ground beneath a line goes on, or they only meet
constexpr int CrossingSteps = 4;
constexpr float LooksAhead = 0.03f;                    // up a slope, or who was stopped would set out again and again
constexpr Vector2 Left{-1, 0}, Right{1, 0};

}  // namespace

::platform::Collider* GroundCharacterController::Shape() const { return m_BoxCollider; }

void GroundCharacterController::Activate(bool checkIntegrity) {
  BaseCharacterController::Activate(checkIntegrity);
  m_CharacterState->IgnoredObjectsThisFrame.clear();
  PrimeRaycastOrigins();
  if (checkIntegrity) CheckColliderIntegrityOnActivation();
}

void GroundCharacterController::PrepareMoveUpdate() {
  m_IsGoingUpSlope = false;
  m_CollisionCorrection = {};
}

void GroundCharacterController::PrimeRaycastOrigins() {
  Bounds box = m_BoxCollider->WorldBounds();
  box = {box.min + m_SkinWidth, box.max - m_SkinWidth};
  if (m_CharacterState->Inversed()) std::swap(box.min.y, box.max.y);
  m_RaycastOrigins = {{box.min.x, box.max.y}, box.max, {box.max.x, box.min.y}, box.min};
  auto spacing = [](float length, int rays) { return rays > 1 ? std::abs(length) / (rays - 1) : 0; };
  m_VerticalDistanceBetweenRays = spacing(box.Size().y, m_TotalHorizontalRays);
  m_HorizontalDistanceBetweenRays = spacing(box.Size().x, m_TotalVerticalRays);
}

Vector2 GroundCharacterController::Move(Vector2 displacement, bool jumping, float deltaTime) {
  PrimeRaycastOrigins();
  if (!jumping) HandleVerticalSlope(displacement);
  MoveHorizontally(displacement, jumping);
  MoveVertically(displacement);
  FilterDeltaMovement(displacement);
  UpdateCharacterState(displacement, deltaTime);
  ApplyMovement(displacement);
  return displacement;
}

void GroundCharacterController::UpdateCharacterState(Vector2 displacement, float deltaTime) const {
  CharacterCollisionState& collision = m_CharacterState->CollisionState;
  Vector2 previousVelocity = m_CharacterState->Velocity;
  if (deltaTime > 0) m_CharacterState->Velocity = (displacement - m_CollisionCorrection) / deltaTime;
  if (collision.Below && !collision.WasGroundedLastFrame) {
    m_CharacterState->LandingVelocity = previousVelocity;
    collision.BecameGroundedThisFrame = true;
  }
  if (m_IsGoingUpSlope || collision.Below) m_CharacterState->Velocity.y = 0;
}

// --- the slope underfoot ----------------------------------------------------------------------------------------

float GroundCharacterController::SlopeOf(const Surface& surface) const {
  return Utils::CalculateSlopeFromNormal(surface.normal, m_CharacterState->Up());
}

bool GroundCharacterController::IsWalkable(const Surface& surface) const {
  return surface.IsSlide() || (!surface.IsNotGroundable() && std::abs(SlopeOf(surface)) < m_SlopeLimit);
}

void GroundCharacterController::HandleVerticalSlope(Vector2 displacement) const {
  float& slope = m_CharacterState->CollisionState.SlopeAngle;
  if (auto middle = ThrowVerticalSlopeRay(m_RaycastOrigins.BottomCenter(), displacement)) {
    slope = *middle;
    return;
  }
  auto left = ThrowVerticalSlopeRay(m_RaycastOrigins.BottomLeft, displacement);
  auto right = ThrowVerticalSlopeRay(m_RaycastOrigins.BottomRight, displacement);
  slope = left && right ? (*left + *right) / 2 : left.value_or(right.value_or(0));
}

std::optional<float> GroundCharacterController::ThrowVerticalSlopeRay(Vector2 origin, Vector2 displacement) const {
  CharacterControllerState& state = *m_CharacterState;
  Surface ground = Raycast2D(origin, state.Down(), m_SlopeCheckRayDistance + m_SkinWidth.y);
  if (!ground || ground.IsNotGroundable() || !IsWalkable(ground)) return {};   // not even on a slide
  if (state.CollisionState.WasGroundedLastFrame) {
    state.SetGroundCollision(ground.object, ground.point);
    state.CollisionState.MovingDownSlope = Sign(ground.normal.x) == Sign(displacement.x);
  }
  return SlopeOf(ground);
}

// --- sideways ---------------------------------------------------------------------------------------------------

void GroundCharacterController::MoveHorizontally(Vector2& displacement, bool jumping) {
  CharacterCollisionState& collision = m_CharacterState->CollisionState;
  if (std::abs(displacement.x) < ZeroMovementThreshold) return CheckHorizontalSides(displacement);
  CheckHorizontalColliderIntegrity(displacement);
  bool goesRight = displacement.x > 0;
  float side = goesRight ? 1 : -1;
  if (collision.WasGroundedLastFrame) displacement.x *= m_SlopeSpeedMultiplier.Evaluate(side * collision.SlopeAngle);

  Vector2 feet = goesRight ? m_RaycastOrigins.BottomRight : m_RaycastOrigins.BottomLeft;
  auto reach = [&] { return side * displacement.x + m_SkinWidth.x; };
  Surface ahead;
  if (m_TotalHorizontalRays > 0) ahead = Raycast2D(feet, {side, 0}, reach());
  if (ahead && HandleHorizontalSlope(ahead, displacement, jumping)) {
    m_CharacterState->AddHit(ahead);
    if (side * displacement.x < 0) displacement.x = 0;
  }

  // Above the feet everything is a wall. Whom it stops does not climb on.
  const float unhindered = displacement.x;
  Vector2 step = m_CharacterState->Up() * m_VerticalDistanceBetweenRays;
  RayRow column{feet + step, step, m_TotalHorizontalRays - 1, {side, 0}, reach()};
  CastRow(column, {.ignoreOneWay = true}, [&](const Surface& wall, RayRow& row) {
    displacement.x = side * (wall.distance - m_SkinWidth.x);
    (goesRight ? collision.Right : collision.Left) = true;
    m_CharacterState->AddHit(wall);
    row.reach = wall.distance;
    if (row.reach < m_SkinWidth.x + kSkinWidthFloatFudgeFactor) row.count = 0;
  });
  if (m_IsGoingUpSlope && displacement.x != unhindered && m_CharacterState->IsUpwardMovement(displacement))
    displacement.y *= Max(displacement.x / unhindered, 0.0f);
}

// The feet met something. False when it does not count as touched.
bool GroundCharacterController::HandleHorizontalSlope(const Surface& surface, Vector2& displacement, bool jumping) {
  CharacterControllerState& state = *m_CharacterState;
  if (HandleOneWaySlopes(surface)) return false;

  bool goesRight = displacement.x > 0;
  Vector2 feet = goesRight ? m_RaycastOrigins.BottomRight : m_RaycastOrigins.BottomLeft;
  float skin = goesRight ? m_SkinWidth.x : -m_SkinWidth.x;
  float toSurface = surface.point.x - (feet.x + skin);
  float angle = Angle(surface.normal, state.Up());
  if (surface.IsSlide() ? angle > SteepestClimb : angle >= m_SlopeLimit || surface.IsNotGroundable()) {
    displacement.x = toSurface;
    (goesRight ? state.CollisionState.Right : state.CollisionState.Left) = true;
    return true;
  }

  auto castAhead = [&] {
    return Raycast2D(feet, displacement, Length(displacement) + m_SkinWidth.x,
                     {.ignoreOneWay = state.IgnoreOneWaySlopes});
  };
  if (jumping) {
    if (castAhead()) {
      m_CollisionCorrection.x += toSurface - displacement.x;
      displacement.x = toSurface;
    }
    return false;
  }

  if (StopBeforeWallOnSlope(surface, displacement)) {
    (goesRight ? state.CollisionState.Right : state.CollisionState.Left) = true;
    if (displacement.x == 0) return true;
  }
  if (state.CollisionState.WasGroundedLastFrame || !state.IsUpwardMovement(displacement)) {
    m_IsGoingUpSlope = true;
    state.SetGroundCollision(surface.object, surface.point);
  }
  // No higher than she stands there: on a steep slope the corner of the box lies in the ground.
  float up = state.Up().y, steepness = std::tan(angle * DegToRad);
  float inside = Max(steepness * m_SkinWidth.x - m_SkinWidth.y, 0.0f);
  float climb = Max(steepness * std::abs(displacement.x - toSurface) - inside, 0.0f);
  if (up * displacement.y < climb) {
    m_CollisionCorrection.y += climb * up - displacement.y;
    displacement.y = climb * up;
  }
  if (Surface next = castAhead(); next && next.normal != surface.normal) {   // her own slope stops nobody, however slow
    displacement = next.point - feet;
    displacement -= Normalize(displacement) * m_SkinWidth.x;
  }
  return true;
}

// A wall at the end of a slope stops who climbs where it would stop who stands, or she would be pushed back again.
bool GroundCharacterController::StopBeforeWallOnSlope(const Surface& slope, Vector2& displacement) const {
  const float side = Sign(displacement.x), step = Max(std::abs(displacement.x), LooksAhead);
  const Vector2 up = m_CharacterState->Up(), feet = side > 0 ? m_RaycastOrigins.BottomRight : m_RaycastOrigins.BottomLeft;
  const Vector2 uphill{side, up.y * std::tan(Angle(slope.normal, up) * DegToRad)};
  const Vector2 standing = slope.point + uphill * (side * (feet.x - slope.point.x) + step) + up * m_SkinWidth.y;
  const Surface wall = Raycast2D(standing, {side, 0}, m_SkinWidth.x);
  const float facing = -Dot(wall.normal, uphill);
  if (!wall || IsWalkable(wall) || facing <= 0) return false;
  const float back = (m_SkinWidth.x - wall.distance) * std::abs(wall.normal.x) / facing;
  const float left = Min(step - back, std::abs(displacement.x));
  displacement.x = left < ZeroMovementThreshold ? 0 : side * left;
  return true;
}

// A one-way slope that the actor was asked to ignore, with other ground close beneath to walk on.
bool GroundCharacterController::HandleOneWaySlopes(const Surface& surface) const {
  if (!m_CharacterState->IgnoreOneWaySlopes || !surface.edge || !surface.edge->IsOneWay()) return false;
  Vector2 down = m_CharacterState->Down();
  return !CastThroughAll(surface.point + down * 0.01f, down, m_TwoWayRayDistance).empty();
}

// --- up and down ------------------------------------------------------------------------------------------------

void GroundCharacterController::MoveVertically(Vector2& displacement) {
  CharacterControllerState& state = *m_CharacterState;
  if (std::abs(displacement.y) < ZeroMovementThreshold) return CheckFullVerticalIntegrity(displacement);
  HandleTwoWayCross(displacement);
  CheckVerticalColliderIntegrity(displacement);

  // Who stood on the ground looks a little further down for it, so as not to hop off its edges, and as far as a slope
  // falls away in one step.
  bool rises = state.IsUpwardMovement(displacement);
  Vector2 direction = rises ? state.Up() : state.Down();
  float travel = std::abs(displacement.y);
  float snap = m_SlopeCheckRayDistance;
  if (state.CollisionState.MovingDownSlope)
    snap += std::abs(displacement.x * std::tan(state.CollisionState.SlopeAngle * DegToRad));
  bool snaps = !rises && state.CollisionState.WasGroundedLastFrame && travel < snap;
  if (snaps) travel = snap;

  Vector2 push;   // out of what is too steep to stand on
  bool grounded = false;
  RayRow row{rises ? m_RaycastOrigins.TopLeft : m_RaycastOrigins.BottomLeft, {m_HorizontalDistanceBetweenRays, 0},
             m_TotalVerticalRays, direction, travel + m_SkinWidth.y};
  if (std::abs(displacement.x) >= ZeroMovementThreshold) row.origin.x += displacement.x;
  CastRow(row, {.canBreakEdges = true}, [&](const Surface& surface, RayRow& ray) {
    if (!IsWalkable(surface)) {
      Vector2 end = ray.origin + direction * ray.reach;
      Vector2 out = surface.normal * -Dot(surface.normal, end - surface.point);
      if (LengthSquared(out) <= LengthSquared(push)) return;
      push = out;
      travel += out.y * direction.y;
      return;
    }
    state.AddHit(surface);
    travel = surface.distance - m_SkinWidth.y;
    ray.reach = surface.distance;
    if (rises) {
      state.CollisionState.Above = true;
    } else {
      state.SetGroundCollision(surface.object, surface.point);
      grounded = true;
      if (travel < -0.00001f) m_IsGoingUpSlope = true;
    }
  });

  if (grounded && travel < 0 && state.IsCarried) travel = -RoomAbove(displacement.x, -travel);
  if (!grounded) {
    displacement += push;
    m_CollisionCorrection.x += push.x;
    if (snaps && std::abs(displacement.y) <= std::abs(travel)) return;   // nothing close below: the fall stays small
  }
  displacement.y = travel * direction.y;
}

// How far ground that moves may lift her: not into what is above, but past her.
float GroundCharacterController::RoomAbove(float aside, float height) const {
  const Vector2 up = m_CharacterState->Up();
  const RayRow row{m_RaycastOrigins.TopLeft + Vector2(aside, 0), {m_HorizontalDistanceBetweenRays, 0},
                   m_TotalVerticalRays, up, height + m_SkinWidth.y};
  CastRow(row, {.ignoreOneWay = true, .ignoreParent = true, .keepIgnored = false}, [&](const Surface& roof, RayRow&) {
    height = Clamp(roof.distance - m_SkinWidth.y, 0.0f, height);
  });
  return height;
}

// Where a line that can be passed crosses another one, who comes from its upper side goes on along the other.
void GroundCharacterController::HandleTwoWayCross(Vector2 displacement) const {
  CharacterControllerState& state = *m_CharacterState;
  for (Vector2 origin : {m_RaycastOrigins.BottomRight, m_RaycastOrigins.BottomLeft}) {
    auto hits = CastThroughAll(origin + Vector2(displacement.x, 0), state.Down(), m_TwoWayRayDistance);
    if (hits.size() < 2) continue;
    const RaycastHit nearest = hits[0], beneath = hits[1];   // the next rays overwrite them
    auto* line = nearest.object->GetComponent<CustomEdgeCollider>();
    if (!line || !line->VertexAtPosition(nearest.point).IsIgnorableOneWay()) continue;
    bool comesFromAbove = displacement.x * nearest.normal.x >= 0 && state.PreviousGroundObject != nearest.object;
    if (!state.IgnoreOneWaySlopes && !(comesFromAbove && LeadsBeneath(nearest, beneath, Sign(displacement.x)))) continue;
    state.Add(state.IgnoredObjectsThisFrame, nearest.object);
    state.Add(state.IgnoredObjects, nearest.object);
  }
}

// Whether the ground beneath a line takes her on below it. At a seam it ends, drops away or stays level with the line.
bool GroundCharacterController::LeadsBeneath(const RaycastHit& line, const RaycastHit& ground, float side) const {
  const Vector2 up = m_CharacterState->Up();
  const float length = CrossingLength / CrossingSteps, steepest = length * std::tan(m_SlopeLimit * DegToRad);
  const float gapHere = Distance(line.point, ground.point);
  float lineHeight = line.point.y, gap = gapHere;
  for (int i = 1; i <= CrossingSteps; ++i) {
    const Vector2 above{line.point.x + side * length * static_cast<float>(i), lineHeight + up.y * steepest};
    std::optional<float> beneath;
    for (const RaycastHit& hit : CastThroughAll(above, -up, 3 * steepest + gap)) {
      if (hit.object == line.object) lineHeight = hit.point.y;
      else if (!beneath) beneath = (lineHeight - hit.point.y) * up.y;
    }
    if (!beneath || *beneath > gap + steepest) return false;
    gap = *beneath;
  }
  return gap > gapHere + ZeroMovementThreshold;
}

// --- out of what the box has sunk into --------------------------------------------------------------------------

// The displacement that leaves what the probes find within their reach, each one starting from the result before.
Vector2 GroundCharacterController::CheckPenetration(std::initializer_list<Probe> probes, float reach,
                                                    Vector2 displacement) const {
  for (const Probe& probe : probes) {
    Surface surface = Raycast2D(probe.origin, probe.direction, reach);
    if (!surface) continue;
    if (probe.checkGround && !surface.IsNotGroundable() && IsWalkable(surface))
      m_CharacterState->SetGroundCollision(surface.object, surface.point);
    float depth = surface.distance - reach;   // negative
    float along = Dot(probe.direction, displacement);
    displacement = probe.direction * (along > 0 ? depth : Min(depth, along));
  }
  return displacement;
}

void GroundCharacterController::CheckHorizontalSides(Vector2& displacement) {
  const CharacterRaycastOrigins& o = m_RaycastOrigins;
  bool falls = m_CharacterState->IsDownwardMovement(displacement);
  for (Vector2 direction : {Right, Left}) {
    Vector2 origin = direction.x > 0 ? (falls ? o.BottomRight : o.TopRight) : (falls ? o.BottomLeft : o.TopLeft);
    Surface wall = Raycast2D(origin, direction, m_SkinWidth.x);
    if (!wall || std::abs(SlopeOf(wall)) <= m_SlopeLimit) continue;
    float depth = Max(m_SkinWidth.x - wall.distance, ZeroMovementThreshold);
    displacement.x -= depth * direction.x;
    m_CollisionCorrection.x -= depth * direction.x;
  }
}

void GroundCharacterController::CheckHorizontalColliderIntegrity(Vector2& displacement) {
  const CharacterRaycastOrigins& o = m_RaycastOrigins;
  float x = displacement.x > 0
                ? CheckPenetration({{o.BottomLeft, Left}, {o.TopLeft, Left}}, m_SkinWidth.x, displacement).x
                : CheckPenetration({{o.BottomRight, Right}, {o.TopRight, Right}}, m_SkinWidth.x, displacement).x;
  m_CollisionCorrection.x += x - displacement.x;
  displacement.x = x;
}

void GroundCharacterController::CheckVerticalColliderIntegrity(Vector2& displacement) {
  const CharacterRaycastOrigins& o = m_RaycastOrigins;
  Vector2 up = m_CharacterState->Up(), down = -up;
  float y = m_CharacterState->IsUpwardMovement(displacement)
                ? CheckPenetration({{o.BottomLeft, down}, {o.BottomRight, down}}, m_SkinWidth.y, displacement).y
                : CheckPenetration({{o.TopLeft, up}, {o.TopRight, up}}, m_SkinWidth.y, displacement).y;
  m_CollisionCorrection.y += y - displacement.y;
  displacement.y = y;
}

// Who stands still stays on the ground.
void GroundCharacterController::CheckFullVerticalIntegrity(Vector2& displacement) const {
  const CharacterRaycastOrigins& o = m_RaycastOrigins;
  Vector2 up = m_CharacterState->Up(), down = -up;
  displacement.y = CheckPenetration({{o.BottomLeft, down, true}, {o.BottomRight, down, true}, {o.TopLeft, up},
                                     {o.TopRight, up}}, m_SkinWidth.y, displacement).y;
}

// The shape before may have been lower: the box moves down from under a ceiling.
void GroundCharacterController::CheckColliderIntegrityOnActivation() const {
  Bounds box = m_BoxCollider->WorldBounds();
  Vector2 up = m_CharacterState->Up();
  float height = box.Size().y;
  float feet = up.y > 0 ? box.min.y : box.max.y;
  if (up.y < 0 && m_BoxCollider->Object().WorldScale().y > 0) feet -= height;   // about to be turned over

  float correction = 0;
  // From inside the skin, as the floor that it touches is no ceiling.
  RayRow row{{m_RaycastOrigins.BottomLeft.x, feet + up.y * m_SkinWidth.y},
             m_RaycastOrigins.BottomRight - m_RaycastOrigins.BottomLeft, 2, up, height - m_SkinWidth.y};
  CastRow(row, {.ignoreOneWay = true, .keepIgnored = false}, [&](const Surface& ceiling, RayRow&) {
    m_CharacterState->AddHit(ceiling);
    float depth = ceiling.point.y - (feet + up.y * height);
    if (std::abs(depth) > std::abs(correction)) correction = depth;
  });
  ApplyMovement({0, correction});
}

// --- carried by the ground --------------------------------------------------------------------------------------

Vector2 GroundCharacterController::CheckParentMovement(Vector2 displacement) {
  PrimeRaycastOrigins();
  const CharacterRaycastOrigins& o = m_RaycastOrigins;
  Vector2 up = m_CharacterState->Up();
  if (std::abs(displacement.x) > ZeroMovementThreshold) {
    bool goesRight = displacement.x > 0;
    CheckSimpleCollision({goesRight ? o.BottomRight : o.BottomLeft, up * m_VerticalDistanceBetweenRays,
                          m_TotalHorizontalRays, goesRight ? Right : Left, std::abs(displacement.x) + m_SkinWidth.x},
                         m_SkinWidth.x, displacement);
  } else {
    displacement.x = 0;
  }
  Vector2 vertical{0, displacement.y};
  if (std::abs(vertical.y) <= ZeroMovementThreshold) return {displacement.x, 0};
  bool rises = m_CharacterState->IsUpwardMovement(vertical);
  CheckSimpleCollision({rises ? o.TopLeft : o.BottomLeft + Vector2(displacement.x, 0),
                        {m_HorizontalDistanceBetweenRays, 0}, m_TotalVerticalRays, rises ? up : -up,
                        std::abs(vertical.y) + m_SkinWidth.y},
                       m_SkinWidth.y, vertical);
  return {displacement.x, vertical.y};
}

void GroundCharacterController::CheckSimpleCollision(const RayRow& row, float skin, Vector2& movement) const {
  RayFilter filter{.ignoreOneWay = true, .ignoreParent = true, .keepIgnored = false};
  CastRow(row, filter, [&](const Surface& surface, RayRow& ray) {
    movement = ray.direction * (surface.distance - skin);
    m_CharacterState->AddHit(surface);
    ray.reach = surface.distance;
    if (ray.reach < skin + kSkinWidthFloatFudgeFactor) ray.count = 0;
  });
}

}  // namespace Talvo
