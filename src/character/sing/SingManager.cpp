/*
 * Runs the waves of her song and tells the objects around her how far each wave reaches.
 * StartSinging hides the older waves and starts the one in the current slot; StopSinging lets that
 * one shrink and moves on to the next slot. OnUpdate drives each active wave, which passes its
 * centre and radius to the objects of the current cluster and its radius to the circle on screen.
 * Clusters report to the manager through their triggers, so outside of them the waves still run
 * but reveal nothing.
 */
#include "character/sing/SingManager.h"

#include "core/boot/MainManager.h"
#include "world/sing/BaseSingColorComponent.h"

namespace Talvo {

FIELDS(SingActionSettings, RadiusCurve, TimeToReachRadius, Radius, TimeToDisappear, DisappearRadiusCurve, SingLayer);
FIELDS(SingColorComponentCluster, SingableObjects);
FIELDS(SingManager);

// --- a wave ------------------------------------------------------------------------------------------------------

float SingAction::GetSingRadius() const {
  const float progress = m_Timer.GetProgressRatio();
  if (m_State == State::Growing) return m_CurrentSettings->Radius * m_CurrentSettings->RadiusCurve.Evaluate(progress);
  // The curve is read backwards, from 1 to 0: after 0.13 of 0.65 seconds progress is 0.2, and the
  // curve is read at 0.8.
  if (m_State == State::Shrinking)
    return m_DisappearStartRadius * m_CurrentSettings->DisappearRadiusCurve.Evaluate(1 - progress);
  return 0;
}

Vector2 SingAction::GetSingCenter() const {
  return m_VisualSingObject ? Vector2(m_VisualSingObject->Position()) : Vector2(Utils::MainCharacterPosition);
}

void SingAction::Start(std::shared_ptr<const SingActionSettings> settings, VisualSingObject* visual) {
  m_CurrentSettings = std::move(settings);
  m_VisualSingObject = visual;
  m_IsShown = true;
  m_Timer.Start(m_CurrentSettings->TimeToReachRadius);
  m_State = State::Growing;
  if (visual) visual->StartSinging();
}

void SingAction::Stop() {
  if (!m_CurrentSettings) return;
  // This must come before the state and the timer change, since GetSingRadius reads both.
  m_DisappearStartRadius = GetSingRadius();
  m_State = State::Shrinking;
  m_Timer.Start(m_CurrentSettings->TimeToDisappear);
  if (Circle()) Circle()->StartShrinking(m_DisappearStartRadius);
}

void SingAction::Update(SingableObjects objects) {
  UpdateSingingObjects(objects);
  if (m_State == State::Shrinking && m_Timer.IsElapsed()) StopSinging(objects);
}

void SingAction::UpdateSingingObjects(SingableObjects objects) const {
  const float radius = GetSingRadius();
  const Vector2 center = GetSingCenter();
  for (BaseSingColorComponent* object : objects)
    if (object && object->IsInsideSingRadius(center, radius)) object->UpdateCoverage(center, radius * radius);
  if (Circle()) Circle()->UpdateVisual(radius);
}

void SingAction::StopSinging(SingableObjects objects) {
  m_Timer.Stop();
  m_State = State::None;
  for (BaseSingColorComponent* object : objects)
    if (object) object->ResetCoverage();
  if (Circle()) Circle()->StopSinging();
}

// --- all of them -------------------------------------------------------------------------------------------------

void SingManager::StartSinging(std::shared_ptr<const SingActionSettings> settings, VisualSingObject* visual) {
  // Only the newest wave may drive the circle; Start marks its own wave as shown again.
  for (SingAction& older : m_Actions) older.Hide();
  m_Actions[m_CurrentAction].Start(std::move(settings), visual);
}

void SingManager::StopSinging() {
  m_Actions[m_CurrentAction].Stop();
  // The slots go 0, 1, 2, 0, so the next song leaves the wave that is still shrinking alone.
  m_CurrentAction = (m_CurrentAction + 1) % m_Actions.size();
}

SingAction::SingableObjects SingManager::GetCurrentSingableObjects() const {
  return m_CurrentCluster ? SingAction::SingableObjects(m_CurrentCluster->SingableObjects)
                          : SingAction::SingableObjects();
}

void SingManager::OnUpdate() {
  for (SingAction& action : m_Actions)
    if (action.IsActive()) action.Update(GetCurrentSingableObjects());
}

void SingColorComponentCluster::OnLoad() {
  // A list given in level data is kept; otherwise the climb to the topmost parent gathers the
  // objects of the whole level.
  if (!SingableObjects.empty()) return;
  const SceneObject* level = &Object();
  while (level->Parent()) level = level->Parent();
  level->VisitChildren<BaseSingColorComponent>(true, [&](auto& object) { SingableObjects.push_back(&object); });
}

void SingColorComponentCluster::OnEnterTrigger(SceneObject&) {
  if (SingManager* manager = MainManager::SingManager()) manager->OnEnterSingColorComponentCluster(*this);
}
void SingColorComponentCluster::OnExitTrigger(SceneObject&) {
  if (SingManager* manager = MainManager::SingManager()) manager->OnExitSingColorComponentCluster();
}

}  // namespace Talvo
