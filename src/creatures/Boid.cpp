#include "creatures/Boid.h"

namespace Talvo {

FIELDS(Boid);

void Boid::RequestOwnership(IBoidOwner* newOwner) {
  // During this call Owner() still returns the old owner.
  if (m_Owner) m_Owner->ReleaseBoid(*this);
  m_Owner = newOwner;
  if (m_Owner) m_Owner->AcquireBoid(*this);
}

}  // namespace Talvo
