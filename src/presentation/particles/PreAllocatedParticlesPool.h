#pragma once
// Particle systems that stand ready with the level and are handed out in turn.

#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

struct PreAllocatedParticlesPool {
  std::vector<Ref<ParticleSystem>> m_Elements;
  int m_LastElement = 0;                       // the index handed out last
  RECORD(PreAllocatedParticlesPool);

  int NumElements() const { return static_cast<int>(m_Elements.size()); }
  ParticleSystem* GetParticleSystem() {        // none when there are none, or when this one is gone
    if (m_Elements.empty()) return nullptr;
    m_LastElement = (m_LastElement + 1) % NumElements();
    return m_Elements[static_cast<std::size_t>(m_LastElement)];
  }
};

}  // namespace Talvo
