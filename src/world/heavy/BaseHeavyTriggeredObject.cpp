/*
 * Reduces the way the girl stands on an object to one ordered State and tells subclasses when it
 * changes. While the trigger is occupied, OnUpdate asks CanCheckState whether she is on the
 * surface, then StateOfCharacter for the state, and passes the result through SwitchState. The
 * order of the State values matters, because the code compares them with less and greater.
 */
#include "world/heavy/BaseHeavyTriggeredObject.h"

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(BaseHeavyTriggeredObject, m_CheckCharacterType, m_Colliders, m_MinTimeToFastHeavyLand, m_MinTimeToMidHeavyLand);

void BaseHeavyTriggeredObject::OnEnable() {
  // Written directly, so enabling does not call OnStateChanged.
  m_State = State::Idle;
  m_IsInsideTrigger = false;
}

void BaseHeavyTriggeredObject::OnTriggerExit(Collider&) {
  m_IsInsideTrigger = false;
  SwitchState(State::Idle);
}

void BaseHeavyTriggeredObject::OnUpdate() {
  if (m_IsInsideTrigger && MainManager::MainCharacter())
    SwitchState(CanCheckState() ? StateOfCharacter() : State::Idle);
}

void BaseHeavyTriggeredObject::SwitchState(State newState) {
  if (newState == m_State) return;
  // The hook runs before the assignment, so an override that reads m_State still sees the old
  // state.
  OnStateChanged(m_State, newState);
  m_State = newState;
}

BaseHeavyTriggeredObject::State BaseHeavyTriggeredObject::StateOfCharacter() const {
  MainCharacterContextFSM& girl = *MainManager::MainCharacter()->ContextFSM();
  // As long as she stays heavy on it, the way she landed counts.
  if (m_State > State::GroundAgility && girl.IsInHeavyGround() && !girl.IsInHeavyDetransform()) return m_State;
  if (girl.IsHeavyLanding()) {
    // With the defaults of 1.5 and 1, a fall of 1.2 seconds gives MidLandHeavy; exactly 1 second
    // still gives SlowLandHeavy.
    const float fall = girl.CharacterContextHelper().GetHeavyInAirTime();
    return fall > m_MinTimeToFastHeavyLand  ? State::FastLandHeavy
           : fall > m_MinTimeToMidHeavyLand ? State::MidLandHeavy
                                            : State::SlowLandHeavy;
  }
  if (girl.ShouldApplyHeavyWeight()) return State::GroundHeavy;
  return girl.IsGrounded() ? State::GroundAgility : State::Idle;
}

bool BaseHeavyTriggeredObject::CanCheckState() const {
  switch (m_CheckCharacterType) {
    case CheckCharacterType::OverlapPoint:
      return std::any_of(m_Colliders.begin(), m_Colliders.end(),
                         [](Collider* c) { return c && c->Contains(Vector2(Utils::MainCharacterPosition)); });
    case CheckCharacterType::ParentCollider: {
      const CharacterControllerState& state = MainManager::MainCharacter()->Controller()->State();
      const auto& hits = state.RaycastHitsThisFrame;
      // Otherwise every hit must be listed, so standing half on another surface does not count. No
      // hits must fail explicitly, because all_of is true for an empty range.
      if (hits.size() == 1 || state.CollisionState.HasHorizontalCollision())
        return ExistsInCollidersList(state.GroundObject);
      return !hits.empty() &&
             std::all_of(hits.begin(), hits.end(), [&](const CharacterHit& hit) { return ExistsInCollidersList(hit.Object()); });
    }
  }
  return false;
}

bool BaseHeavyTriggeredObject::ExistsInCollidersList(const SceneObject* object) const {
  return object && std::any_of(m_Colliders.begin(), m_Colliders.end(),
                               [&](Collider* c) { return c && &c->Object() == object; });
}

}  // namespace Talvo
