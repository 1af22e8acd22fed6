/*
 * Colors buttons by their state and lets the player choose and use them with keys, or press them
 * by touch. One static reference holds the chosen object; Select changes it, recolors the old and
 * the new button and invokes a trigger's onSelect. Each frame OnUpdate shows touches first, then
 * moves the choice, then looks at cancel and submit. A button's state is not stored but worked out
 * from its flags and the choice.
 */
#include "platform/ui/Button.h"

#include <limits>

#include "platform/World.h"
#include "platform/input/InputMapping.h"

namespace platform {

FIELDS(ButtonColors, normal, highlighted, pressed, disabled, multiplier, fadeDuration);
FIELDS(Button, onClick, colors, transition, interactable);
OPERATIONS(Button, Select, Click);
FIELDS(EventTrigger, onSelect, onCancel);
FIELDS(EventSystem, horizontalAction, verticalAction, submitAction, cancelAction);

// --- buttons ---------------------------------------------------------------------------------------------------------

void Button::OnEnable() {
  // A press from before the button was disabled does not come back, and the first color appears
  // without a fade.
  m_Pressed = false;
  DoStateTransition(CurrentState(), true);
}

void Button::SetPressed(bool pressed) {
  // The exchange yields the old value, so setting the same one again starts no new fade. The flag
  // changes even while the button is inactive.
  if (std::exchange(m_Pressed, pressed) != pressed && IsActiveAndEnabled()) DoStateTransition(CurrentState(), false);
}

void Button::Select() { EventSystem::Select(&Object()); }

void Button::Click() {
  if (IsActiveAndEnabled() && interactable) onClick.Invoke();
}

Button::State Button::CurrentState() const {
  // The first match wins: a disabled button never looks pressed, and a pressed one does not look
  // highlighted.
  return !interactable ? State::Disabled
         : m_Pressed   ? State::Pressed
         : EventSystem::Selected() == &Object() ? State::Highlighted
                                                : State::Normal;
}

Color Button::ColorOf(State state) const {
  // Must stay in the order of the numbers of State, which index it.
  const Color* shown[] = {&colors.normal, &colors.highlighted, &colors.pressed, &colors.disabled};
  return *shown[static_cast<int>(state)] * colors.multiplier;
}

void Button::DoStateTransition(State state, bool instant) {
  auto* graphic = GetComponent<Graphic>();
  if (graphic && transition == Transition::ColorTint) graphic->CrossFadeColor(ColorOf(state), instant ? 0 : colors.fadeDuration);
}

// --- the choice ------------------------------------------------------------------------------------------------------

static Ref<SceneObject> s_Selected;

SceneObject* EventSystem::Selected() {
  // An inactive object is only hidden from the caller, not forgotten: it counts as chosen again
  // once it is active.
  return s_Selected && s_Selected->ActiveInHierarchy() ? s_Selected.Get() : nullptr;
}

SceneObject* EventSystem::LastSelected() { return s_Selected; }

void EventSystem::Select(SceneObject* object) {
  // The choice changes before the buttons are recolored, because CurrentState asks for it; the old
  // button then already finds itself unchosen.
  const Ref<SceneObject> before = std::exchange(s_Selected, object);
  if (before == object) return;
  for (SceneObject* changed : {before.Get(), object})
    if (auto* button = changed ? changed->GetComponent<Button>() : nullptr; button && button->IsActiveAndEnabled())
      button->DoStateTransition(button->CurrentState(), false);
  if (auto* trigger = object ? object->GetInParents<EventTrigger>() : nullptr) trigger->onSelect.Invoke();
}

void EventSystem::SendCancel(SceneObject& object) {
  // Triggers without onCancel calls are passed over on the way up, and the first one that has some
  // ends the search.
  for (SceneObject* o = &object; o; o = o->Parent())
    if (auto* trigger = o->GetComponent<EventTrigger>(); trigger && !trigger->onCancel.calls.empty())
      return trigger->onCancel.Invoke();
}

Button* EventSystem::ButtonAt(Vector2 pixel) {
  Button* found = nullptr;
  int highest = 0;
  for (Button* button : World::FindAll<Button>()) {
    auto* rect = button->GetComponent<RectTransform>();
    auto* canvas = button->Object().GetInParents<Canvas>();
    // A button on a canvas of equal order replaces the one found before: with orders 0, 5 and 5
    // under the pixel the third wins. Contains comes last because it places the whole chain of
    // parents.
    if (!button->Enabled() || !rect || !canvas || (found && canvas->order < highest) || !rect->Contains(pixel)) continue;
    found = button;
    highest = canvas->order;
  }
  return found;
}

void EventSystem::OnUpdate() {
  ShowTouches();
  const InputPlayer& player = InputPlayer::Get();
  auto way = [&](int action) {
    return static_cast<float>(player.IsRepeated(action, AxisSign::Positive) - player.IsRepeated(action, AxisSign::Negative));
  };
  if (const Vector2 direction{way(horizontalAction), way(verticalAction)}; direction != Vector2()) Move(direction);
  SceneObject* selected = Selected();
  // Read after Move, so a frame in which the choice changed takes neither cancel nor submit.
  if (std::exchange(m_Before, selected) != selected || !selected) return;   // the key that opened a page is not meant for it
  if (player.IsPressed(cancelAction, AxisSign::Positive)) SendCancel(*selected);
  else if (player.IsPressed(submitAction, AxisSign::Positive))
    if (auto* button = selected->GetComponent<Button>()) button->Click();
}

// To the nearest button that lies that way; what lies to the side counts as much farther.
void EventSystem::Move(Vector2 direction) {
  auto middle = [](SceneObject& object) {
    // Corners 0 and 2 lie opposite each other, so their mean is the middle even of a turned
    // rectangle.
    auto* rect = object.GetComponent<RectTransform>();
    auto corners = rect ? rect->WorldCorners() : std::array<Vector3, 4>{};
    return Vector2(corners[0] + corners[2]) / 2;
  };
  SceneObject* from = Selected();
  SceneObject* nearest = nullptr;
  float shortest = std::numeric_limits<float>::max();
  for (Button* button : World::FindAll<Button>()) {
    if (!button->Enabled() || !button->IsInteractable() || &button->Object() == from) continue;
    // With nothing chosen, any direction takes the first usable button in the world's list.
    if (!from) return button->Select();
    const Vector2 way = middle(button->Object()) - middle(*from);
    // Going right, (1, 0), a button 100 straight ahead has length 100. One at (60, 30) has 60
    // along and 30 across, so 60 + 2 * 30 = 120, and loses though it is nearer.
    const float along = Dot(way, direction), across = std::abs(Dot(way, {direction.y, -direction.x}));
    const float length = along + 2 * across;   // what lies aside is farther
    // What lies behind or exactly beside is out of the question.
    if (along <= 0 || length >= shortest) continue;
    shortest = length;
    nearest = &button->Object();
  }
  if (nearest) Select(nearest);
}

// A button under a finger looks pressed. What it does then is up to those who read the touches.
void EventSystem::ShowTouches() {
  for (const Touch& touch : Input::Touches()) {
    // While a button is held, other fingers are ignored. A touch that hits no button leaves the
    // place free for the next one.
    if (touch.phase == TouchPhase::Began && !m_Touched) {
      m_Touched = ButtonAt(touch.position);
      m_Finger = touch.fingerId;
      if (m_Touched) m_Touched->SetPressed(true);
    } else if (m_Touched && touch.fingerId == m_Finger && touch.phase != TouchPhase::Began) {
      auto* rect = m_Touched->GetComponent<RectTransform>();
      const bool ends = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
      // Sliding off the button takes the pressed look away and sliding back restores it; lifting
      // the finger ends it in any case.
      m_Touched->SetPressed(!ends && rect && rect->Contains(touch.position));
      if (ends) m_Touched = nullptr;
    }
  }
}

}  // namespace platform
