/*
 * Turns the planet to the selected entry and tints that entry once the pointer has arrived. Each
 * frame FollowSelection compares the event system's selection with the entry last pointed at and
 * may start the timer, then Turn moves the rotation along it. Submit runs an entry's callbacks
 * only while the planet rests on it. The transition flag is static, so one planet's turn is seen
 * by whoever asks IsInTransition.
 */
#include "ui/menus/MenuSelectionPlanet.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "core/time/Easing.h"
#include "input/CustomInputManager.h"
#include "ui/menus/CallbackContainer.h"

namespace Talvo {

FIELDS(MenuSelectionPlanet, LeftButton, TopButton, RightButton, BottomButton, m_SelectionPlanetAnimatedObject,
       m_Pointer, m_SelectionPlanetMaxtime, ActivatedColor, DeactivatedColor);
FIELDS(MenuSelectionPlanetEnabledHandler, MenuSelectionPlanet);

void MenuSelectionPlanet::OnUpdate() {
  // Coming first, this lets a new turn take its first step in the same frame. The end of a turn is
  // noticed here one frame after Turn has stopped the timer.
  FollowSelection();
  Turn();
}

void MenuSelectionPlanet::OnDisable() {
  SetButtonState(m_InitiallySelectedObject, false);   // something else may be chosen when the page comes back
  // With no entry remembered, the next selection is pointed at directly, without a turn or a
  // sound.
  m_InitiallySelectedObject = nullptr;
  m_PlanetRotationTimer.Stop();
  m_IsInTransition = false;   // or every other menu would wait for this one
}

bool MenuSelectionPlanet::IsSelected(const Button* button) {
  return button && EventSystem::Selected() == &button->Object();
}

void MenuSelectionPlanet::SetButtonState(Button* button, bool isActive) {
  if (Graphic* graphic = button ? button->Object().GetInChildren<Graphic>(true) : nullptr) SetEntryColor(*graphic, isActive);
}

void MenuSelectionPlanet::FollowSelection() {
  if (!EventSystem::Selected()) return;
  if (!IsSelected(m_InitiallySelectedObject)) {
    const struct {
      Button* button;
      float angle;
    } entries[] = {{LeftButton, 180}, {TopButton, 90}, {RightButton, 0}, {BottomButton, 270}};
    for (const auto& selected : entries) {
      if (!IsSelected(selected.button)) continue;
      for (const auto& entry : entries) SetButtonState(entry.button, false);
      // Nothing was pointed at yet, so there is no arrival to wait for and the entry gets its
      // colour at once.
      if (!m_InitiallySelectedObject) {
        SetButtonState(selected.button, true);
        SetSelectionPlanetRotationImmediate(selected.angle);
      } else {
        m_IsInTransition = true;
        SetSelectionPlanetTargetRotation(selected.angle);
        AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_MOVEMENT_BALL);
      }
      m_InitiallySelectedObject = selected.button;
      SetActive(m_Pointer, true);
      return;
    }
    SetButtonState(m_InitiallySelectedObject, false);   // something beside the planet is chosen
    // This branch runs every frame while the selection stays beside the planet, so a turn under
    // way can finish and clear the flag. The entry stays remembered, and coming back to it needs
    // no new turn.
    m_IsInTransition = IsPlanetMoving();
    m_IsBeside = true;
    SetActive(m_Pointer, false);
  } else if (std::exchange(m_IsBeside, false)) {
    // If the planet is still turning, the entry stays dark here and the arrival branch below tints
    // it later.
    SetButtonState(m_InitiallySelectedObject, !m_IsInTransition);
    SetActive(m_Pointer, true);
  } else if (m_IsInTransition) {
    if (IsPlanetMoving()) return;
    m_IsInTransition = false;
    SetButtonState(m_InitiallySelectedObject, true);
  } else if (Needed(MainManager::InputManager()).IsButtonJustPressed(CustomInputManager::UISubmit)) {
    if (auto* container = m_InitiallySelectedObject->GetComponent<CallbackContainer>()) container->InvokeEvent();
  }
}

// --- turning ---------------------------------------------------------------------------------------------------------

void MenuSelectionPlanet::SetSelectionPlanetRotationImmediate(float rotation) {
  Object().SetLocalRotation(Quaternion::AroundZ(rotation));
  // The way is now zero, so this call also stops a turn that was running.
  SetSelectionPlanetTargetRotation(rotation);
}

void MenuSelectionPlanet::SetSelectionPlanetTargetRotation(float rotation) {
  constexpr float Least = 0.01f;   // degrees; less is how a rotation is rounded
  m_InitialRotation = Object().LocalRotation().AngleZ();
  m_TargetRotation = rotation;
  // Takes the short way round: from 0 to 270 the difference is 270, so the target becomes -90 and
  // the planet makes a quarter turn back. A difference of exactly 180 is left as it is.
  if (std::abs(m_TargetRotation - m_InitialRotation) > 180) m_TargetRotation -= 360 * Sign(m_TargetRotation - m_InitialRotation);
  const float way = std::abs(m_TargetRotation - m_InitialRotation);
  if (way < Least) return m_PlanetRotationTimer.Stop();
  // IsPlanetMoving is read before Start, so it tells of the turn being interrupted. A turn from
  // rest takes the full time whatever its way; one that interrupts another takes less below 90
  // degrees, so 45 degrees at 0.5 seconds take 0.25.
  m_PlanetRotationTimer.Start(m_SelectionPlanetMaxtime * (IsPlanetMoving() ? Min(1.0f, way / 90) : 1));
}

void MenuSelectionPlanet::Turn() {
  if (!IsPlanetMoving()) return;
  const float progress = Utils::Easing::DoEase(Utils::Easing::Type::EaseInOutQuad, m_PlanetRotationTimer.GetProgressRatio());
  Object().SetLocalRotation(Quaternion::AroundZ(LerpUnclamped(m_InitialRotation, m_TargetRotation, progress)));
  // Stopping comes after the rotation is set, or the last step onto the target would be lost.
  m_PlanetRotationTimer.StopIfElapsed();
}

Quaternion MenuSelectionPlanet::GetAnimatedRotation() const {
  return m_SelectionPlanetAnimatedObject ? m_SelectionPlanetAnimatedObject->Rotation() : Quaternion();
}
void MenuSelectionPlanet::SetAnimatedRotation(const Quaternion& rotation) {
  if (m_SelectionPlanetAnimatedObject) m_SelectionPlanetAnimatedObject->SetRotation(rotation);
}

}  // namespace Talvo
