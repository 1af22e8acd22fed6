/*
 * Unloads a list of scenes one by one as the girl lands heavily inside a volume. Entering enables
 * the component, OnUpdate waits for the landing, and leaving disables it again. The position in
 * the list survives leaving, so a later visit goes on with the next scene.
 */
#include "world/heavy/UnloadScenesOnHeavyArea.h"

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(UnloadScenesOnHeavyArea, m_Scenes);

void UnloadScenesOnHeavyArea::OnTriggerEnter(Collider& other) {
  const SceneObject& who = other.Object();
  if (m_AlreadyTriggered || m_Scenes.empty() || !(Utils::IsPlayer(who) || Utils::IsTagFromAnimal(who))) return;
  m_IsInsideTrigger = true;
  SetEnabled(true);
}

void UnloadScenesOnHeavyArea::OnTriggerExit(Collider& other) {
  if (!Utils::IsPlayer(other.Object())) return;
  m_IsInsideTrigger = false;
  SetEnabled(false);
}

void UnloadScenesOnHeavyArea::OnUpdate() {
  const MainCharacterContextFSM* girl = GirlMoves();
  if (!m_IsInsideTrigger || !girl) return;

  constexpr float Impact = 0.1f;   // part of the landing after which the ground gives way
  // The flag limits a landing to one scene, although this condition can hold for many frames. It
  // is cleared only once she is no longer in the heavy ground state.
  if (!m_Unloading && girl->IsInHeavyLanding(Impact)) {
    m_Unloading = true;
    if (WorldManager* world = MainManager::WorldManager()) world->UnloadSceneAsync(m_Scenes[m_NextSceneIdx]);
    if (++m_NextSceneIdx == m_Scenes.size()) {
      m_AlreadyTriggered = true;
      SetEnabled(false);
    }
  } else if (!girl->IsInHeavyGround()) {
    m_Unloading = false;
  }
}

}  // namespace Talvo
