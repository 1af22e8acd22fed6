/*
 * Runs Step each frame for walking and for jumping alike, until both are finished. Step counts the
 * frames in which the player did it and, after a request, the time in which he did not; when that
 * exceeds the patience it shows the popup, and it takes it away once the player has done it.
 */
#include "ui/tutorials/InitialTutorialsManager.h"

#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "input/CustomInputManager.h"
#include "platform/system/Clock.h"
#include "ui/tutorials/GUIButtonPopupHandler.h"

namespace Talvo {

FIELDS(InitialTutorialsManager, minMovementTime, minJumpTime);

void InitialTutorialsManager::ResetAll() {
  for (Tutorial* tutorial : {&m_Movement, &m_Jump}) *tutorial = Tutorial{tutorial->id, tutorial->enough};
}

void InitialTutorialsManager::InitMovementTutorial() {
  MorvDebugConsole::Log("Requested Movement Tutorial");
  Request(m_Movement);
}
void InitialTutorialsManager::InitJumpTutorial() {
  MorvDebugConsole::Log("Requested Jump Tutorial");
  Request(m_Jump);
}
void InitialTutorialsManager::Request(Tutorial& tutorial) { tutorial.requested |= !tutorial.done && !tutorial.finished; }

void InitialTutorialsManager::OnUpdate() {
  const CustomInputManager* input = MainManager::InputManager();
  if (!input || (m_Movement.finished && m_Jump.finished)) return;
  Step(m_Movement, input->movementDetected, minMovementTime);
  Step(m_Jump, input->jumpDetected, minJumpTime);
}

void InitialTutorialsManager::Step(Tutorial& tutorial, bool detected, float patience) {
  if (tutorial.finished) return;
  // Counts before a request too: the 301st frame of walking finishes the movement lesson, and
  // Request then does nothing.
  tutorial.done |= detected && ++tutorial.count > tutorial.enough;
  GUIButtonPopupHandler* popups = MainManager::GUIButtonPopupHandler();
  if (tutorial.done) {
    tutorial.finished = true;
    tutorial.requested = false;
    // Another tutorial may have taken the popup since, and that one must stay.
    if (std::exchange(tutorial.isOn, false) && popups && popups->CurrentTutorial() == tutorial.id) popups->EndCurrentTutorial();
  } else if (tutorial.requested) {
    // Once requested, a single frame is enough; the next Step finishes the lesson.
    if (detected) tutorial.done = true;
    else if (!tutorial.isOn && (tutorial.time += Clock::Delta()) > patience && popups) {
      tutorial.isOn = true;
      popups->ShowTutorial(PopupType::Black, tutorial.id);
    }
  }
}

}  // namespace Talvo
