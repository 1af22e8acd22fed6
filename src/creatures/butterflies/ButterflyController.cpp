/*
 * Moves single butterflies in two ways: along a graph of markers, or off in one direction until
 * they are destroyed. Both kinds wait for a trigger and then for a delay, after which PlayFlight
 * switches them to flying. m_Pos holds the way they travel, and the object is placed at m_Pos plus
 * Perlin noise read at the time m_T. OnStart has to come before the updates, because it draws the
 * seed and finds the animator through Dress.
 */
#include "creatures/butterflies/ButterflyController.h"

#include "core/TransformExtensions.h"
#include "core/Utils.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"

namespace Talvo {

FIELDS(BaseButterfly, m_Rescale, m_Scale, m_ScaleDeviation, m_UseTint, m_TintColors, m_NoiseFrequency, m_NoiseAmplitude,
       m_SubNoiseFrequency, m_SubNoiseAmplitude, m_AdditiveNoise, m_StartAtRest, m_FlyAwayDelay);
FIELDS(NewButterflyController, m_FlyAwayDelayDeviation);
FIELDS(ButterflyController, m_FlyAwayDirection, m_DirectionDeviation, m_SpeedDeviation, m_LifeSpan);

// --- what they share ---------------------------------------------------------------------------------------------

void BaseButterfly::Initialize(SwarmPathPoint& startingPoint) {
  BaseBoid::Initialize(startingPoint);
  // A butterfly that is given a marker is already on its way, so Dress, if it runs later, picks
  // the flying animation.
  m_StartAtRest = false;
}

void BaseButterfly::OnEnable() {
  if (m_isFlying) Object().SetPosition(m_Pos);   // its emitter has moved it: it goes on from where it was
  if (m_Initialized && m_StartingPoint) Initialize(*m_StartingPoint);
}

void BaseButterfly::Dress() {
  Random& random = Random::Shared();
  if (m_Rescale) {
    // Half of the deviation goes to each side: scale 1 with deviation 0.4 gives 0.8 to 1.2.
    const float scale = m_Scale + (random.Value() - 0.5f) * m_ScaleDeviation;
    Object().SetLocalScale({scale, scale, 1});
  }
  if (SpriteRenderer* sprite = GetComponent<SpriteRenderer>(); sprite && m_UseTint && !m_TintColors.empty())
    sprite->color = m_TintColors[static_cast<std::size_t>(random.Range(0, static_cast<int>(m_TintColors.size())))];
  // Shifts where this butterfly reads the noise, so that neighbours with equal settings do not
  // flutter in step.
  m_NoiseSeed = 100 * random.Value();
  m_Animator = GetComponent<Animator>();
  if (!m_Animator) return;
  m_Animator->SetFloat("offset", random.Value());
  m_Animator->Play(m_StartAtRest ? "butterfly_idle_triangle" : "butterfly_flying");
}

void BaseButterfly::PlayFlight() {
  if (m_Animator) m_Animator->Play("butterfly_flying");
  // The flight starts from where the object is now, flutter included, so nothing jumps. Setting
  // m_T to 0 also lets the ramp in UpdateFlyAway begin at nothing.
  m_Pos = Position();
  m_isFlying = true;
  m_T = 0;
}

float BaseButterfly::Noise(float frequency, Vector2 row) const {
  return PerlinNoise(m_T * frequency + m_NoiseSeed + row.x, m_NoiseSeed + row.y) - 0.5f;
}

Vector3 BaseButterfly::Flutter(float strength, Vector2 upRow, Vector2 bobRow) const {
  // The noise reaches about 0.5 to each side, so an amplitude of 2 strays about 1 unit at strength
  // 1. Bobbing ignores the strength.
  return {m_NoiseAmplitude * Noise(m_NoiseFrequency, {}) * strength,
          m_NoiseAmplitude * Noise(m_NoiseFrequency, upRow) * strength +
              m_SubNoiseAmplitude * Noise(m_SubNoiseFrequency, bobRow)};
}

// --- along markers -----------------------------------------------------------------------------------------------

void NewButterflyController::Initialize(SwarmPathPoint& startingPoint) {
  BaseButterfly::Initialize(startingPoint);
  m_FlyAwayTriggered = true;
}

void NewButterflyController::OnStart() {
  BaseBoid::OnStart();
  Dress();
  m_FlyAwayTriggered = !m_StartAtRest;
  m_FlyAwayDelay = Utils::GetRandomDeviation(m_FlyAwayDelay, m_FlyAwayDelayDeviation);
}

void NewButterflyController::OnUpdate() {
  if (!m_isFlying) {
    // The delay is counted down only once the trigger is set, because && skips the subtraction
    // before that.
    if (m_FlyAwayTriggered && (m_FlyAwayDelay -= Utils::DeltaTime) <= 0) FlyAway();
    return;
  }
  m_T += Utils::DeltaTime;
  UpdateTarget();
  CalculateVelocity();
  m_Pos += m_Vel * Utils::DeltaTime;
  m_Pos.z = m_Z;
  // m_Pos stays free of the flutter, so the offsets do not add up from frame to frame. With
  // m_AdditiveNoise the next line takes them over on purpose, and the butterfly drifts.
  Object().SetPosition(m_Pos + Flutter(1, {100, 100}, {300, 300}));
  if (m_AdditiveNoise) m_Pos = Position();
}

void NewButterflyController::FlyAway() { PlayFlight(); }

// --- in one direction --------------------------------------------------------------------------------------------

void ButterflyController::OnStart() {
  Random& random = Random::Shared();
  m_InitialPos = m_Pos = Position();
  m_Z = m_Pos.z;
  m_Speed += (random.Value() - 0.5f) * m_SpeedDeviation;
  m_FlyAwayDirection += Scale(Utils::RandomVector3(-0.5f, 0.5f), m_DirectionDeviation);
  // A quarter turn of the direction: (0, 1) gives (-1, 0). Only this vector is normalized; the
  // length of m_FlyAwayDirection also scales the speed.
  m_Perp = Normalize(Vector3(-m_FlyAwayDirection.y, m_FlyAwayDirection.x));
  m_FlyAwayDelay *= random.Value();
  m_FlyAwayTriggered = false;
  Dress();
  // Comes after the deviation has been added to m_Speed, since the target is built with that
  // speed.
  if (!m_StartAtRest && m_StartingPoint) m_Target = BoidMovingTarget(*m_StartingPoint, m_Speed, *this);
}

void ButterflyController::OnUpdate() {
  if (m_FlyAwayTriggered && !m_isFlying && (m_FlyAwayDelay -= Utils::DeltaTime) <= 0) FlyAway();
  m_T += Utils::DeltaTime;
  if (m_isFlying) UpdateFlyAway();
  else if (!m_StartAtRest) UpdateFlutter();
}

void ButterflyController::FlyAway() {
  PlayFlight();
  if (m_FlyAwayDirection.x < 0) SetLocalScaleX(Object(), -Object().LocalScale().x);
}

void ButterflyController::UpdateFlutter() {
  const SwarmPathPointNextTarget* next = m_Target.Update();
  if (next && next->OverParams.OverrideParams && next->OverParams.OverrideOrderInLayer)
    if (SpriteRenderer* sprite = GetComponent<SpriteRenderer>()) sprite->sortingOrder = next->OverParams.OrderInLayer;
  m_Pos = {m_Target.Position().x, m_Target.Position().y, m_Z};
  Object().SetPosition(m_Pos + Flutter(0.7f, {13.016f, 11}, {31, 39.1f}));
}

void ButterflyController::UpdateFlyAway() {
  // m_T advances twice per frame during this flight, so the ramp is full after about one second.
  const float ramp = Min(0.5f * m_T, 1.0f);   // the flutter grows as it leaves
  const float aside = m_NoiseAmplitude * Noise(m_NoiseFrequency, {});
  const float ahead = m_NoiseAmplitude * Noise(m_NoiseFrequency, {11.2f, 15.1f}) +
                      m_SubNoiseAmplitude * Noise(m_SubNoiseFrequency, {31.13f, 8.12f});
  m_Pos = (m_AdditiveNoise ? Position() : m_Pos) + m_FlyAwayDirection * m_Speed * Utils::DeltaTime;
  // The part along the direction grows with the square of the ramp: at half ramp the sideways part
  // has a factor of 0.5, the forward part only 0.4 * 0.25 = 0.1.
  Object().SetPosition(m_Pos + m_Perp * aside * ramp + m_FlyAwayDirection * ahead * 0.4f * ramp * ramp);
  m_T += Utils::DeltaTime;                    // it flutters twice as fast
  // Measured from the position at OnStart, not from where the flight began, so a way already
  // fluttered along markers counts too.
  if (Distance(m_Pos, m_InitialPos) > m_LifeSpan) World::Destroy(Object());
}

}  // namespace Talvo
