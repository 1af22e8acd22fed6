#include "world/fireflies/FirefliesController.h"

#include <algorithm>

#include "core/MainManager.h"
#include "core/Utils.h"

namespace Talvo {

FIELDS(FirefliesController);

void FirefliesController::SetNumFireflies(int count, bool) {
  while (NumFireflies() > Max(count, 0)) {
    if (m_Fireflies.front()) MainManager::FreeFirefly(*m_Fireflies.front());
    else m_Fireflies.erase(m_Fireflies.begin());
  }
  while (NumFireflies() < count) MainManager::NewFirefly(*this);
  ResetPositions();
}

void FirefliesController::ResetPositions() {
  for (FireflyBoid* firefly : m_Fireflies)
    if (firefly) firefly->ResetFirefly(Utils::MainCharacterPosition);
}

void FirefliesController::Teleport(const Vector3& delta) {
  for (FireflyBoid* firefly : m_Fireflies)
    if (firefly) firefly->Teleport(delta);
}

void FirefliesController::AcquireBoid(Boid& boid) { m_Fireflies.push_back(static_cast<FireflyBoid*>(&boid)); }
void FirefliesController::ReleaseBoid(Boid& boid) {
  auto it = std::find(m_Fireflies.begin(), m_Fireflies.end(), static_cast<FireflyBoid*>(&boid));
  if (it != m_Fireflies.end()) m_Fireflies.erase(it);
}

}  // namespace Talvo
