#pragma once
// Objects that feel how the girl stands on them: not at all, lightly, with all her weight, or landing with it. Each
// kind is told when that changes.

#include "platform/physics/Collider.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

class BaseHeavyTriggeredObject : public PersistentComponent {
  COMPONENT(BaseHeavyTriggeredObject, PersistentComponent);

 public:
  NESTED_ENUM_TABLE(State, None = -1, Idle = 0, GroundAgility = 1, GroundHeavy = 2, SlowLandHeavy = 3, MidLandHeavy = 4,
                    FastLandHeavy = 5);
  NESTED_ENUM_TABLE(CheckCharacterType, OverlapPoint = 0, ParentCollider = 5);   // she is inside, or stands on it

  State CurrentState() const { return m_State; }
  virtual void GoToInitialState() { SwitchState(State::Idle); }   // as the level has it, at once

  void OnEnable() override;
  void OnUpdate() override;        // first in that of a kind
  void OnTriggerEnter(Collider&) override { m_IsInsideTrigger = true; }
  void OnTriggerExit(Collider&) override;

 protected:
  virtual void OnStateChanged(State prevState, State newState) { (void)prevState, (void)newState; }   // not taken yet
  void SwitchState(State newState);
  bool ExistsInCollidersList(const SceneObject* object) const;

  // Of what is listed by state, that of the highest one not above `state`; none when there is none.
  template <class T>
  static T* FindFitting(std::vector<T>& list, State T::*member, State state) {
    T* best = nullptr;
    for (T& entry : list)
      if (entry.*member <= state && (!best || entry.*member > best->*member)) best = &entry;
    return best;
  }

  State m_State = State::None;

 private:
  bool CanCheckState() const;      // she is on it
  State StateOfCharacter() const;

  CheckCharacterType m_CheckCharacterType = CheckCharacterType::OverlapPoint;
  std::vector<Ref<Collider>> m_Colliders;                            // its surface
  float m_MinTimeToFastHeavyLand = 1.5f, m_MinTimeToMidHeavyLand = 1;   // seconds that she fell heavily
  bool m_IsInsideTrigger = false;
};

}  // namespace Talvo
