/*
 * Finds the girl's chase controller, keeps a position on a path in range, and sets up the strip
 * that draws an eel's body.
 */
#include "creatures/eels/EelSwimming.h"

#include "character/CharacterComponent.h"
#include "character/controller/CharacterController2D.h"
#include "core/boot/MainManager.h"

namespace Talvo {

ChaseCharacterController* GirlsChase() {
  CharacterComponent* girl = MainManager::MainCharacter();
  return girl && girl->Controller() ? &girl->Controller()->ChaseCharacterController() : nullptr;
}

float WrapOnPath(const BezierCurve& path, float ratio) {
  if (!path.IsClosed()) return Clamp01(ratio);
  // Corrects by one round at most, so the ratio must lie between -1 and 2: 1.2 becomes 0.2, -0.25
  // becomes 0.75.
  return ratio < 0 ? ratio + 1 : ratio > 1 ? ratio - 1 : ratio;
}

void DressBody(StripRenderer* body, const SceneObject* rootBone, const std::string& sortingLayer, int sortingOrder) {
  if (!body) return;
  body->sortingLayer = SortingLayerNamed(sortingLayer);
  body->sortingOrder = sortingOrder;
  if (body->bones.empty() && rootBone) body->bones.assign(rootBone->Children().begin(), rootBone->Children().end());
}

}  // namespace Talvo
