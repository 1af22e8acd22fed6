/*
 * Puts the renderers of a splash on one sorting layer with consecutive orders.
 */
#include "world/water/WaterSplashDownComponent.h"

namespace Talvo {

FIELDS(WaterSplashDownComponent, m_Animator, m_Front, m_Back, m_ParticlesRenderer);

void WaterSplashDownComponent::SetRenderSorting(SortingLayer layer, int order) {
  for (Renderer* renderer : {static_cast<Renderer*>(m_Back), static_cast<Renderer*>(m_Front),
                             static_cast<Renderer*>(m_ParticlesRenderer)}) {
    // Counted before the null check: with order 5, the front gets 7 even when the back is missing.
    ++order;
    if (!renderer) continue;
    renderer->sortingLayer = layer;
    renderer->sortingOrder = order;
  }
}

}  // namespace Talvo
