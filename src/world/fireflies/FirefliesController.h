#pragma once
// The fireflies that the girl carries.

#include <vector>

#include "world/fireflies/FireflyBoid.h"

namespace Talvo {

class FirefliesController : public Component, public IBoidOwner {
  COMPONENT(FirefliesController, Component);

 public:
  int NumFireflies() const { return static_cast<int>(m_Fireflies.size()); }
  void SetNumFireflies(int count, bool saveGame);
  void ResetPositions();                  // all to the girl
  void Teleport(const Vector3& delta);    // moves them with her

  void AcquireBoid(Boid& boid) override;
  void ReleaseBoid(Boid& boid) override;

 private:
  std::vector<Ref<FireflyBoid>> m_Fireflies;   // in the order in which they came
};

}  // namespace Talvo
