/*
 * Counts Delay seconds, then asks the popup handler for the lesson; once the girl sings, the popup
 * goes and the next countdown begins. Update does nothing until Start has been called.
 */
#include "ui/tutorials/DelayedSingTutorialHanlder.h"

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"

namespace Talvo {

FIELDS(DelayedSingTutorialHanlder, Id, Type, Delay);

void DelayedSingTutorialHanlder::Start() {
  m_IsCompleted = false;
  m_IsStarted = true;
  m_Timer.Start(Delay);
}

void DelayedSingTutorialHanlder::Update() {
  GUIButtonPopupHandler* popups = MainManager::GUIButtonPopupHandler();
  MainCharacterContextFSM* girl = GirlMoves();
  if (!m_IsStarted || m_IsCompleted || !popups || !girl) return;
  if (m_Timer.IsElapsed()) {
    popups->ShowTutorial(Type, Id);
    m_Timer.Stop();
  }
  if (girl->IsInSing() && popups->IsShowingTutorial()) {
    popups->EndCurrentTutorial();
    m_Timer.Stop();
  } else if (!m_Timer.IsStarted() && !popups->IsShowingTutorial()) {
    // Also reached when ShowTutorial has just shown nothing: with a Delay of 5 it asks again 5
    // seconds later.
    m_Timer.Start(Delay);
  }
}

void DelayedSingTutorialHanlder::End() {
  m_IsCompleted = true;
  m_IsStarted = false;
}

void DelayedSingTutorialHanlder::Stop() {
  m_IsStarted = false;
  m_Timer.Stop();
}

}  // namespace Talvo
