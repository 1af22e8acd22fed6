#pragma once

#include <vector>

#include "platform/drawing/Renderer.h"

namespace Talvo {

// Shows sprites at a part of their full alphas; one that has none in the list is opaque.
inline void SetAlphas(const std::vector<platform::Ref<platform::SpriteRenderer>>& sprites,
                      const std::vector<float>& alphas, float part) {
  for (std::size_t i = 0; i < sprites.size(); ++i)
    if (sprites[i]) sprites[i]->color.a = part * (i < alphas.size() ? alphas[i] : 1);
}

}  // namespace Talvo
