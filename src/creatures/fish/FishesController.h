#pragma once
// The school of fish that follows the girl, at most one.

#include "core/Game.h"

namespace Talvo {

class BoidPath;
class FishPickUpTrigger;

class FishesController : public Component {
  COMPONENT(FishesController, Component);

 public:
  bool HasFishes() const;
  void PickUpFishes(FishPickUpTrigger& school);   // unless she has one
  void TransformToButterflies();                  // as she leaves the water
  void ResetFishes();                             // home

  void OnUpdate() override;

 private:
  Ref<BoidPath> m_DefaultPath, m_SwimmingPath, m_ButterflyPath;   // around her
  float m_SwimSpeed = 1;                          // faster than this, each fish has a place of its own behind her
  float m_Height = 1.4f;                          // of the school above her; near the surface it swims lower
  Ref<FishPickUpTrigger> m_Fishes;
};

}  // namespace Talvo
