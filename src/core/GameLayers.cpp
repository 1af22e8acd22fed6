#include "core/GameLayers.h"

#include "platform/Layers.h"

namespace Talvo {

void NameGameLayers() {
  for (const GameLayer& layer : GameLayers) platform::Layers::SetName(layer.number, layer.name);
}

}  // namespace Talvo
