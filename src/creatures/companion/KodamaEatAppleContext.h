#pragma once
// The companion takes the nearest apple into its hands, and eats it.

#include "creatures/companion/KodamaContext.h"

namespace Talvo {

ENUM_TABLE(KodamaEatAppleState, None = 0, Pickup = 1, Action = 2);

class KodamaAgilityEatAppleContext : public KodamaContext<KodamaCharacterStates::PickupApple, KodamaEatAppleState> {
 public:
  using KodamaContext::KodamaContext;
  void Begin() override;
  void UpdateAnimationState() override;
  void TestTransitions() override;
  void End(KodamaCharacterStates nextStateID) override;

 private:
  using State = KodamaEatAppleState;
  void EnterState(State state) override;
  SubStateTable SubStates() const override;

  Ref<AppleObject> m_AppleObject;                  // none: it was for nothing
  Vector3 m_AppleInitialPosition;
  Vector3 m_InHands;                               // from its own place
};

}  // namespace Talvo
