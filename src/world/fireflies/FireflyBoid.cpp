#include "world/fireflies/FireflyBoid.h"

namespace Talvo {

FIELDS(FireflyBoid, m_Speed);

void FireflyBoid::UpdateMovement() {
  SetPosition(MoveTowards(m_Position, CurrentTarget()->Position(), m_Speed * Utils::DeltaTime));
}

}  // namespace Talvo
