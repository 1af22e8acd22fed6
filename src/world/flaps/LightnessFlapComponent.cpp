#include "world/flaps/LightnessFlapComponent.h"

#include "character/CharacterComponent.h"
#include "character/EnvironmentInteraction.h"
#include "core/MainManager.h"

namespace Talvo {

FIELDS(LightnessFlapComponent, FlapSpeed, FlapMaxAngle);

void LightnessFlapComponent::Prepare() {
  m_Used = true;
  if (CharacterComponent* girl = MainManager::MainCharacter()) girl->Environment()->LeaveLightnessFlap(*this);
}

void LightnessFlapComponent::OnExitTrigger(SceneObject& object) {
  FlapArea::OnExitTrigger(object);
  m_Used = false;
}

}  // namespace Talvo
