#include "core/GameLayers.h"

#include "platform/physics/Layers.h"

namespace Talvo {

void NameGameLayers() {
  for (const GameLayer& layer : GameLayers) platform::Layers::SetName(layer.number, layer.name);
  for (int layer = 0; layer < platform::Layers::Count; ++layer)
    platform::Layers::IgnoreCollision(CharacterTriggerLayer, layer, layer != CharacterLayer);
}

}  // namespace Talvo
