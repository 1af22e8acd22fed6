// The kinds of strolling animals: what each does when the girl comes near.

#include "core/TransformExtensions.h"
#include "creatures/animals/BaseRoamingAnimal.h"
#include "platform/math/Random.h"

namespace Talvo {

// Hides until she is gone.
class RoamingAnimal_Coward : public AnimatorRoamingAnimal {
  COMPONENT(RoamingAnimal_Coward, AnimatorRoamingAnimal);

 protected:
  void OnEnterPlayerNear() override {
    m_MoveDirection = 0;
    m_CurrentSpeed = 0;
    m_WaitTimer.Start(m_MinimumHideTime);
  }
  void OnPlayerNear() override {
    if (m_WaitTimer.IsElapsed() && !IsPlayerInsideRadius(m_UnhideRadius)) ChangeState(AIState::Moving);
  }

 private:
  float m_UnhideRadius = 5;
  float m_MinimumHideTime = 2;   // seconds
};
FIELDS(RoamingAnimal_Coward, m_UnhideRadius, m_MinimumHideTime);

// Cares for her only when it nearly runs into her, and then goes elsewhere.
class RoamingAnimal_Patroler : public AnimatorRoamingAnimal {
  COMPONENT(RoamingAnimal_Patroler, AnimatorRoamingAnimal);

 public:
  void OnStart() override {
    m_NearPlayerRadius = -1;     // is squared: works like 1
    AnimatorRoamingAnimal::OnStart();
  }

 protected:
  void OnEnterPlayerNear() override {}
  void OnPlayerNear() override { ChangeState(AIState::Moving); }
};
FIELDS(RoamingAnimal_Patroler);

// Rolls away from her, and turns back when it is stuck or she stands in its way.
class RoamingAnimal_GearBug : public AnimatorRoamingAnimal {
  COMPONENT(RoamingAnimal_GearBug, AnimatorRoamingAnimal);

  static constexpr float TimeToTurnBack = 3;   // seconds in which it does so once at most

 public:
  void OnStart() override {
    AnimatorRoamingAnimal::OnStart();
    m_InitialLocalScale = Object().LocalScale();
    m_IdleVariationTimer.Start(1);
    m_ScaredControlTimer.Start(4);
  }

  void OnUpdate() override {
    AnimatorRoamingAnimal::OnUpdate();
    if (!m_IdleVariationTimer.IsElapsed()) return;
    const bool varies = Random::Shared().Value() < m_IdleVariationChance;
    if (varies) m_Animator->SetTrigger("Idle Variation");
    m_IdleVariationTimer.Start(varies ? 3 : 1);
  }

 protected:
  void OnEnterPlayerNear() override {
    m_MoveDirection = m_ForcedDirection ? m_ForcedDirection : -GetMoveDirection(Utils::MainCharacterPosition);
    const float side = static_cast<float>(m_MoveDirection);
    SetLocalScaleX(Object(), m_InitialLocalScale.x * side);
    m_MovingSpeed = std::fabs(m_ScaredSpeed) * side;
    m_MovingAcceleration = m_ScaredAcceleration;
    m_InitialPos = Position();
  }

  void OnPlayerNear() override {
    Walk();
    if (!IsPlayerInsideRadius(m_UnhideRadius) && Distance(Position(), m_InitialPos) > m_ScaredMinimumDistance)
      return Rest(0);
    if (m_ScaredControlTimer.IsElapsed() && (IsStuck() || IsPlayerInsideRadius(m_ChangeDirectionRadius)))
      Rest(-m_MoveDirection);
  }

 private:
  void Rest(int nextDirection) {   // until she is near again
    m_ScaredControlTimer.Start(TimeToTurnBack);
    m_ForcedDirection = nextDirection;
    m_MovingSpeed = 0;
    m_MovingAcceleration = 0;
    ChangeState(AIState::Idle);
  }

  float m_UnhideRadius = 5;
  float m_ChangeDirectionRadius = 0.5f;
  float m_ScaredMinimumDistance = 10;   // that it flees
  float m_ScaredSpeed = 1;
  float m_ScaredAcceleration = 10;
  float m_IdleVariationChance = 0.1f;
  int m_ForcedDirection = 0;            // of its next flight
  Vector3 m_InitialPos, m_InitialLocalScale;
  Timer m_IdleVariationTimer, m_ScaredControlTimer;
};
FIELDS(RoamingAnimal_GearBug, m_UnhideRadius, m_ChangeDirectionRadius, m_ScaredMinimumDistance, m_ScaredSpeed,
       m_ScaredAcceleration, m_IdleVariationChance);

}  // namespace Talvo
