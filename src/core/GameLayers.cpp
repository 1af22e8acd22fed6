/*
 * Names the layers and switches off the contacts that their masks leave out.
 */
#include "core/GameLayers.h"

#include "platform/physics/Layers.h"

namespace Talvo {

void NameGameLayers() {
  for (const GameLayer& layer : GameLayers) {
    platform::Layers::SetName(layer.number, layer.name);
    // Contacts are only switched off here, so either side can refuse.
    for (int other = 0; other < platform::Layers::Count; ++other)
      if (!(layer.meets & platform::Layers::MaskOf(other))) platform::Layers::IgnoreCollision(layer.number, other);
  }
}

}  // namespace Talvo
