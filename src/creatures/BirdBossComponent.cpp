/*
 * Keeps the bird that was created last within reach through Instance(), and reports a scream time
 * of 0.
 */
#include "creatures/BirdBossComponent.h"

namespace Talvo {

FIELDS(BirdBossComponent, animationController);

namespace {
Ref<BirdBossComponent> s_Instance;
}

BirdBossComponent* BirdBossComponent::Instance() { return s_Instance; }
void BirdBossComponent::OnCreate() { s_Instance = this; }

float BirdBossComponent::GetCurrentSituationScreamTime() { return 0; }   // it does not attack yet

}  // namespace Talvo
