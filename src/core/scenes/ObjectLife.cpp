/*
 * Ends an object after its time, or switches on its children at creation.
 */
#include "core/scenes/ObjectLife.h"

namespace Talvo {

FIELDS(Lifetime, lifeTime);
FIELDS(EnableChildrenOnAwake);
FIELDS(iOS_Exclusive);

void Lifetime::OnStart() {
  if (lifeTime != 0) World::Delay(*this, lifeTime, [this] { Destroy(); });
}

void EnableChildrenOnAwake::OnCreate() {
  // A copy, since a child that is switched on may change the list.
  const std::vector<SceneObject*> children = Object().Children();
  for (SceneObject* child : children) child->SetActive(true);
}

}  // namespace Talvo
