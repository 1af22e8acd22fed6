/*
 * Keeps lists of the water, flap and wind areas that have reported the girl, and answers from them
 * what affects her now. An active ignore area hides water or wind from these answers but leaves
 * the lists alone, so the hidden area counts again once the ignore area is gone. Each update moves
 * the tint blend on and then compares the controller's gravity with the last value seen, to act
 * once per flip. Tints wait in a list sorted by priority whose last entry is shown.
 */
#include "character/EnvironmentInteraction.h"

#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "character/effects/CharacterParticles.h"
#include "platform/drawing/Renderer.h"
#include "world/flaps/FlapArea.h"
#include "world/gravity/GravityLine.h"
#include "world/water/IgnoreWaterArea.h"
#include "world/water/WaterArea.h"
#include "world/wind/IgnoreWindArea.h"
#include "world/wind/WindArea.h"

namespace Talvo {

FIELDS(TintSettings, Priority, Tint, BlendTime);
FIELDS(EnvironmentInteraction, m_DefaultTintSettings);

void EnvironmentInteraction::OnCreate() {
  m_Sprite = Object().GetInChildren<SpriteRenderer>();
  m_ContextFSM = GetComponent<MainCharacterContextFSM>();
  m_Controller = GetComponent<CharacterController2D>();
  m_Particles = GetComponent<CharacterParticles>();
  // GetCurrentTintSettings reads the back of this list, so it must hold an entry before anyone
  // asks.
  m_TintSettings = {m_DefaultTintSettings};
}

void EnvironmentInteraction::OnUpdate() {
  if (m_TintBlender.Update()) ShowTint();
  UpdateGravityLine();
}

void EnvironmentInteraction::OnDisable() {
  m_WaterTriggered.Clear();
  ResetTint();
  m_IgnoreWaterTriggered.LeaveAll(Object());
  m_AvailableLightnessFlap.LeaveAll(Object());
  m_WindTriggered.LeaveAll(Object());
  m_IgnoreWindTriggered.LeaveAll(Object());
  // If the controller is still inversed at the next update, that counts as a new flip.
  m_CurrentIsInversed = false;
}

// --- areas -------------------------------------------------------------------------------------------------------

void EnvironmentInteraction::EnterWater(WaterArea& area) { m_WaterTriggered.Enter(area); }
void EnvironmentInteraction::LeaveWater(WaterArea& area) { m_WaterTriggered.Leave(area); }
void EnvironmentInteraction::EnterIgnoreWater(IgnoreWaterArea& area) { m_IgnoreWaterTriggered.Enter(area); }
void EnvironmentInteraction::LeaveIgnoreWater(IgnoreWaterArea& area) { m_IgnoreWaterTriggered.Leave(area); }
bool EnvironmentInteraction::IsInIgnoreWater() const { return m_IgnoreWaterTriggered.FirstActive(); }
int EnvironmentInteraction::NumTriggeredWaters() const { return IsInIgnoreWater() ? 0 : m_WaterTriggered.Count(); }
WaterArea* EnvironmentInteraction::TriggeredWater() const {
  return IsInIgnoreWater() ? nullptr : m_WaterTriggered.Last();
}

void EnvironmentInteraction::EnterLightnessFlap(FlapArea& area) { m_AvailableLightnessFlap.Enter(area); }
void EnvironmentInteraction::LeaveLightnessFlap(FlapArea& area) { m_AvailableLightnessFlap.Leave(area); }
FlapArea* EnvironmentInteraction::AvailableLightnessFlap() const { return m_AvailableLightnessFlap.First(); }

void EnvironmentInteraction::EnterWind(WindArea& area) { m_WindTriggered.Enter(area); }
void EnvironmentInteraction::LeaveWind(WindArea& area) { m_WindTriggered.Leave(area); }
void EnvironmentInteraction::EnterIgnoreWind(IgnoreWindArea& area) { m_IgnoreWindTriggered.Enter(area); }
void EnvironmentInteraction::LeaveIgnoreWind(IgnoreWindArea& area) { m_IgnoreWindTriggered.Leave(area); }
bool EnvironmentInteraction::IsInIgnoreWind() const { return m_IgnoreWindTriggered.FirstActive(); }
WindArea* EnvironmentInteraction::TriggeredWind() const {
  return IsInIgnoreWind() ? nullptr : m_WindTriggered.FirstActive();
}
// TriggeredWind may give a wind that blows but does not affect her, so a wind found there is not
// yet enough.
bool EnvironmentInteraction::IsInWind() const {
  const WindArea* wind = TriggeredWind();
  return wind && wind->IsAffectedByWind(*this);
}
// Wind turned to 30 degrees is horizontal, to 60 vertical. IsInWind is asked first because it also
// proves that there is a wind to dereference.
bool EnvironmentInteraction::IsInHorizontalWind() const {
  constexpr float Steepest = 45;   // degrees, turned upwards; what leans down counts as vertical
  return IsInWind() && TriggeredWind()->Object().Rotation().AngleZ() < Steepest;
}
bool EnvironmentInteraction::IsOnlyInIgnoreWindWithActiveTime() const {
  // Looks for an active ignore area without an active time; a single one makes the answer no.
  return IsInIgnoreWind() && !m_IgnoreWindTriggered.First([](const IgnoreWindArea& area) {
    return area.IsActive() && !area.HasActiveTime();
  });
}

// --- gravity -----------------------------------------------------------------------------------------------------

void EnvironmentInteraction::RegisterGravityLine(GravityLine& line) { m_GravityLine = &line; }
void EnvironmentInteraction::UnregisterGravityLine(GravityLine& line) {
  // Only the line registered last is kept. If she enters A, then B, and then leaves A, B stays
  // registered.
  if (m_GravityLine == &line) m_GravityLine = nullptr;
}
void EnvironmentInteraction::TriggerGravityChange() {
  if (m_GravityLine) m_GravityLine->TriggerGravityChange(Object(), m_CurrentIsInversed);
}

void EnvironmentInteraction::UpdateGravityLine() {
  if (!m_Controller || m_Controller->State().Inversed() == m_CurrentIsInversed) return;
  // Noted before the early return below, so a flip during DiveSwim is used up and not replayed
  // when she leaves that context.
  m_CurrentIsInversed = !m_CurrentIsInversed;
  if (m_ContextFSM && m_ContextFSM->IsInContext(CharacterStates::DiveSwim)) return;
  const bool fast = m_ContextFSM && (m_ContextFSM->IsInContext(CharacterStates::HeavyInAir) ||
                                     m_ContextFSM->IsInContext(CharacterStates::LightnessFlap) ||
                                     m_ContextFSM->IsInContext(CharacterStates::DiveSwimInAir));
  if (m_Particles) m_Particles->PlayChangeGravityFX(fast);
  TriggerGravityChange();
}

// --- tints -------------------------------------------------------------------------------------------------------

void EnvironmentInteraction::ActivateTint(std::shared_ptr<TintSettings> tint) {
  // The list runs from high priority numbers to low. The search goes from the back to the last
  // entry whose number is not lower, and base() is the place just after it. With 50 and 30 in the
  // list, a 40 lands between them and nothing changes on screen; another 30 goes to the end and
  // becomes current.
  auto below = std::find_if(m_TintSettings.rbegin(), m_TintSettings.rend(),
                            [&](const auto& other) { return other->Priority >= tint->Priority; });
  auto place = m_TintSettings.insert(below.base(), std::move(tint));
  if (place == m_TintSettings.end() - 1) BlendToCurrentTint();
}

void EnvironmentInteraction::DeactivateTint(const std::shared_ptr<TintSettings>& tint) {
  // Compares pointers, not contents: pass the same record that was activated. One that ResetTint
  // has already dropped is ignored.
  auto place = std::find(m_TintSettings.begin(), m_TintSettings.end(), tint);
  if (place == m_TintSettings.end()) return;
  // Must be worked out before erase, which invalidates the iterator.
  bool wasCurrent = place == m_TintSettings.end() - 1;
  m_TintSettings.erase(place);
  if (wasCurrent) BlendToCurrentTint();
}

void EnvironmentInteraction::BlendToCurrentTint() {
  const TintSettings& tint = GetCurrentTintSettings();
  // Starts from the colour on screen, so a blend that is cut short goes on without a jump.
  m_TintBlender.Start(m_Sprite ? m_Sprite->color : tint.Tint, tint.Tint, tint.BlendTime);
  if (m_TintBlender.Update()) ShowTint();   // a blend without time is done here
}

void EnvironmentInteraction::ShowTint() {
  if (m_Sprite) m_Sprite->color = m_TintBlender.CurrentColor();
}

Color EnvironmentInteraction::GetCurrentTintColor() const {
  return m_TintBlender.IsBlending() ? m_TintBlender.CurrentColor() : GetCurrentTintSettings().Tint;
}

// Drops the running blend and the activated tints at once, without fading.
void EnvironmentInteraction::ResetTint() {
  m_TintBlender.Stop();
  m_TintSettings = {m_DefaultTintSettings};
  if (m_Sprite) m_Sprite->color = Color::White;
}

}  // namespace Talvo
