/*
 * Small components that tint several graphics together, match pad pictures to the connected
 * controller, and keep track of the selection. Controller changes reach the pictures through the
 * listener list, from OnStart until OnDestroy. PageSelection stores its last choice when it is
 * disabled and uses it when it is enabled again, while the sound handler compares the selection
 * every frame.
 */
#include "ui/menus/MenuWidgets.h"

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "save/SaveGameManager.h"

namespace Talvo {

FIELDS(MultiGraphicsButton);
FIELDS(ButtonPrompt, PS4Image, KeyboardImage, XboxImage, SwitchImage);
FIELDS(BackButton);
FIELDS(AchievementButton);
FIELDS(DefaultButton);
FIELDS(PageSelection, First);
FIELDS(GameQuestion, No);
FIELDS(UIController);
OPERATION(UIController, PlayAnimation, std::string);
FIELDS(UISoundEventHandler);

const std::vector<Ref<Graphic>>& MultiGraphicsButton::Graphics() {
  // The search starts at the parent, so siblings are tinted too. Graphics added after the first
  // successful search are not noticed; an empty result is searched for again on the next call.
  if (m_graphics.empty()) {
    const SceneObject& top = Object().Parent() ? *Object().Parent() : Object();
    top.VisitChildren<Graphic>(false, [&](Graphic& graphic) { m_graphics.push_back(&graphic); });
  }
  return m_graphics;
}

void MultiGraphicsButton::DoStateTransition(State state, bool instant) {
  if (Object().ActiveInHierarchy() && transition == Transition::ColorTint) ColorTween(ColorOf(state), instant);
}

void MultiGraphicsButton::ColorTween(const Color& targetColor, bool instant) {
  for (const Ref<Graphic>& graphic : Graphics())
    if (graphic) graphic->CrossFadeColor(targetColor, instant ? 0 : colors.fadeDuration);
}

// --- pads ------------------------------------------------------------------------------------------------------------

void ButtonPrompt::OnStart() { InputPlayer::Get().joystickListeners.Add(this); }
void ButtonPrompt::OnDestroy() { InputPlayer::Get().joystickListeners.Remove(this); }

void ButtonPrompt::PrepareVisibleEntries() {
  for (Image* image : {PS4Image.Get(), KeyboardImage.Get(), XboxImage.Get(), SwitchImage.Get()})
    SetActive(image, false);
}

void AchievementButton::OnStart() {
  // The base only registers the listener, so the pictures must be set here for a pad that is
  // connected already. Later changes reach the override below through the virtual call in
  // OnControllerChange.
  ButtonPrompt::OnStart();
  PrepareVisibleEntries();
}
void AchievementButton::PrepareVisibleEntries() {
  ButtonPrompt::PrepareVisibleEntries();
  // The base has just hidden all four; this one then stands for a controller of whatever kind.
  if (XboxImage) XboxImage->Object().SetActive(Needed(MainManager::InputManager()).HasControllerConnected());
}

// --- the rest --------------------------------------------------------------------------------------------------------

void PageSelection::OnEnable() {
  const SceneObject* last = EventSystem::LastSelected();   // still that of the page before
  PageSelection* before = last ? last->GetInParents<PageSelection>() : nullptr;
  // If page A opens B, B stores A as its opener. When A is enabled again, the last selection lies
  // in B, so A counts as returned to and keeps its own opener instead of storing B.
  const bool comesBack = before && before != this && before->m_OpenedBy == this;
  if (!comesBack) m_OpenedBy = before;
  // An entry that is no longer active cannot be returned to, so First is taken instead; if that is
  // null too, the selection stays as it is.
  const bool goesBack = (comesBack || !First) && m_Last && m_Last->ActiveInHierarchy();
  if (SceneObject* chosen = goesBack ? m_Last : First) EventSystem::Select(chosen);
}

void PageSelection::OnDisable() {
  SceneObject* selected = EventSystem::LastSelected();
  // The selection may already lie on another page, and storing that would make this page reopen
  // with a foreign entry.
  if (selected && selected->IsChildOf(Object())) m_Last = selected;
}

void GameQuestion::OnEnable() {
  m_Games = Needed(MainManager::SaveGameManager()).GamesToChooseFrom();
  InputPlayer::Get().StopRepeats();   // the arrow that led here must not go on to "yes"
}
void GameQuestion::OnUpdate() {
  // Compared with the value taken on opening, so a change either way answers no, through the
  // button's own click.
  if (No && m_Games != Needed(MainManager::SaveGameManager()).GamesToChooseFrom()) No->Click();
}

void UIController::PlayAnimation(const std::string& animation_name) {
  if (m_Animator) m_Animator->Play(animation_name);
}

void UISoundEventHandler::OnUpdate() {
  SceneObject* selected = EventSystem::Selected();
  // An empty selection does not replace the remembered one, so losing it and returning to the same
  // entry is silent.
  if (!selected || m_CurrentSelectedObject == selected) return;
  // OnEnable clears the remembered object, so the first selection after opening makes no sound.
  if (m_CurrentSelectedObject) AudioManager::Post(SoundIds::EVENTS::PLAY_HUD_MOVEMENT_BUTTON);
  m_CurrentSelectedObject = selected;
}

}  // namespace Talvo
