/*
 * Keeps track of the girl entering and leaving still water and, at a waterfall, makes her splash.
 * Both trigger events go through Notices, which decides whether the collider counts, and then
 * change the inside state before any splash. The splash turns her speed and side into local points
 * and directions for the effects of the base class.
 */
#include "world/water/SimpleWaterArea.h"

#include <limits>

#include "character/EnvironmentInteraction.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(SimpleWaterArea, m_IsWaterfall, m_Collider);

void SimpleWaterArea::OnCreate() {
  if (!m_Collider) m_Collider = GetComponent<Collider>();
}

EnvironmentInteraction* SimpleWaterArea::Notices(const Collider& other) const {
  const PlayerProgressionManager* progression = MainManager::PlayerProgression();
  // A waterfall ignores her until Dive is unlocked, and also while there is no progression to ask.
  // Other water skips this test.
  if (m_IsWaterfall && !(progression && progression->IsPowerUnlocked(CharacterPower::Dive))) return nullptr;
  return GirlOf(other);
}

void SimpleWaterArea::OnTriggerEnter(Collider& other) {
  EnvironmentInteraction* girl = IsSheInside() ? nullptr : Notices(other);
  if (!girl) return;
  // Read before LetIn, which may change the answer. Passing from one water straight into another
  // then makes no entry splash.
  const bool wasInWater = girl->IsInWater();
  LetIn(*girl);
  if (!wasInWater) SplashAtWaterfall(*girl, other, SplashType::EnterWater);
}

void SimpleWaterArea::OnTriggerExit(Collider& other) {
  EnvironmentInteraction* girl = IsSheInside() ? Notices(other) : nullptr;
  if (!girl) return;
  LetOut();
  // Asked after LetOut, so that this area no longer counts: if she is still in water, another area
  // holds her and there is no exit splash.
  if (!girl->IsInWater()) SplashAtWaterfall(*girl, other, SplashType::ExitWater);
}

void SimpleWaterArea::SplashAtWaterfall(const EnvironmentInteraction& girl, Collider& other, SplashType splashType) {
  const auto* controller = girl.GetComponent<CharacterController2D>();
  if (!m_IsWaterfall || !controller) return;
  const Vector3 right = Object().Right();
  // The normal points out of the side she is on: left of the centre it is -right, otherwise right.
  const bool fromLeft = other.Position().x < WaterBounds().Center().x;
  const float velocity = SplashVelocity(ImpactOf(*controller));
  // The strength comes clamped and positive, and its sign then tells the way: negative going in,
  // positive coming out. With the default limits an impact of -0.05 becomes 0.05, and so -0.05 on
  // entry.
  Splash(other.Position(), Vector3(Normalize(controller->Velocity())), fromLeft ? -right : right,
         splashType == SplashType::EnterWater ? -velocity : velocity, SplashIntensity::Large, other.Object(), splashType);
}

void SimpleWaterArea::Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal,
                             float velocity, SplashIntensity intensity, SceneObject& obj, SplashType splashType) {
  const Vector2 point(Object().InverseTransformPoint(position));
  const Vector2 direction(Object().InverseTransformDirection(splashDirection));
  PlaySmallSplash(point, SprayOfHer(splashType), velocity);
  // The large splash is shifted along her direction by the effect's offset, while the small one
  // stays at the point of contact.
  PlayLargeSplash(point + direction * GetWaterEffect(splashType).VerticalOffstet, direction,
                  Vector2(Object().InverseTransformDirection(waterNormal)), intensity, obj, splashType);
}

float SimpleWaterArea::GetDistanceToClosestSurface(const Vector3& worldPos) const {
  constexpr float Far = std::numeric_limits<float>::max();
  return worldPos.y >= WaterBounds().Center().y ? Far : -Far;
}

float SimpleWaterArea::GetDistanceToTopSurface(const Vector3&) const { return std::numeric_limits<float>::max(); }

}  // namespace Talvo
