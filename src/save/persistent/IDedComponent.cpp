/*
 * Finds the scene name on the first call; a later change of IsCommonObject no longer alters it.
 */
#include "save/persistent/IDedComponent.h"

#include "platform/scene/Scene.h"

namespace Talvo {

FIELDS(IDedComponent, ComponentID, IsCommonObject);

const std::string& IDedComponent::SceneName() {
  if (m_SceneName.empty()) m_SceneName = IsCommonObject ? "CommonObjects" : Object().GetScene()->Name();
  return m_SceneName;
}

}  // namespace Talvo
