/*
 * Exchanges the branches of a marker for a single one when the player enters a volume, and can
 * give the old ones back when she leaves. Both triggers hand this to a MarkerDetour, which is
 * prepared once at the start, then taken and restored. The loop controller also moves its loop to
 * the player every frame while she is inside.
 */
#include "creatures/swarms/SwitchPathTrigger.h"

#include "character/CharacterComponent.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

FIELDS(SwitchPathTrigger, m_PathPoint, m_SwtichPoint, m_RestoreOnExit);
FIELDS(SwarmLoopController, m_LoopPath, m_ExternalPoint, m_InputPoint, m_DoTraking, m_Player);

void MarkerDetour::Prepare(SwarmPathPoint& marker, SceneObject& destination) {
  m_Marker = &marker;
  m_OverridingTargets = {{&destination, marker.Position()}};
}

void MarkerDetour::Take() {
  if (!m_Marker) return;
  // The branches are saved on the first Take alone; a second one before Restore would save the
  // detour itself and lose the originals.
  if (!std::exchange(m_Taken, true)) m_BackupTargets = m_Marker->Targets();
  m_Marker->SetTargets(m_OverridingTargets);   // also again: another one may have led elsewhere
}

void MarkerDetour::Restore() {
  // Without an earlier Take there is no backup, and the marker keeps what it has.
  if (m_Taken && m_Marker) m_Marker->SetTargets(m_BackupTargets);
  m_Taken = false;
}

void SwitchPathTrigger::OnStart() {
  // If either end is unset the detour has no marker, and Take and Restore leave everything as it
  // is.
  if (m_PathPoint && m_SwtichPoint) m_Detour.Prepare(*m_PathPoint, m_SwtichPoint->Object());
}
void SwitchPathTrigger::OnTriggerEnter(Collider& other) {
  if (Utils::IsPlayer(other.Object())) m_Detour.Take();
}
void SwitchPathTrigger::OnTriggerExit(Collider& other) {
  if (m_RestoreOnExit && Utils::IsPlayer(other.Object())) m_Detour.Restore();
}

void SwarmLoopController::OnStart() {
  if (m_ExternalPoint && m_InputPoint) m_Detour.Prepare(*m_ExternalPoint, *m_InputPoint);
}
void SwarmLoopController::OnUpdate() {
  if (m_Tracking && m_DoTraking && m_LoopPath && m_Player) m_LoopPath->SetPosition(m_Player->Position());
}
void SwarmLoopController::OnTriggerEnter(Collider& other) {
  if (!Utils::IsPlayer(other.Object())) return;
  m_Detour.Take();
  // A player object set beforehand wins; otherwise the character is looked up at the first entry
  // and kept.
  if (CharacterComponent* girl = MainManager::MainCharacter(); girl && !m_Player) m_Player = &girl->Object();
  m_Tracking = true;
}
void SwarmLoopController::OnTriggerExit(Collider& other) {
  if (!Utils::IsPlayer(other.Object())) return;
  m_Detour.Restore();
  m_Tracking = false;
}

}  // namespace Talvo
