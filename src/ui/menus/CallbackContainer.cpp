/*
 * Fires callbacks from menu input. The direction or key set in data picks a row in a table, and
 * the row says which binding to ask and with which question. The just-pressed kind goes through a
 * waiting state after it is enabled, while the repeating kind only needs its object selected.
 */
#include "ui/menus/CallbackContainer.h"

#include "core/Needed.h"
#include "core/boot/MainManager.h"
#include "platform/ui/Button.h"

namespace Talvo {

FIELDS(CallbackContainer, m_Callback);
OPERATIONS(CallbackContainer, InvokeEvent);
FIELDS(CallbackOnJustPressed, m_Callback, m_InputType, m_WaitForSelected);
FIELDS(ConsoleCallbackOnJustPressed, m_ConsoleCallback);
FIELDS(CallbackOnRepeating, m_Callback, m_Direction);

namespace {

using Input = CustomInputManager;
struct Query {
  int binding;
  bool (Input::*asks)(int binding) const;
};

// In the order of the directions, then cancel and submit.
constexpr Query JustPressed[] = {{Input::UIVertical, &Input::IsButtonJustPressed},
                                 {Input::UIVertical, &Input::IsNegativeButtonJustPressed},
                                 {Input::UIHorizontal, &Input::IsNegativeButtonJustPressed},
                                 {Input::UIHorizontal, &Input::IsButtonJustPressed},
                                 {Input::UICancel, &Input::IsButtonJustReleased},
                                 {Input::UISubmit, &Input::IsButtonJustPressed}};
constexpr Query Repeated[] = {{Input::UIVertical, &Input::IsButtonRepeated},
                              {Input::UIVertical, &Input::IsNegativeButtonRepeated},
                              {Input::UIHorizontal, &Input::IsNegativeButtonRepeated},
                              {Input::UIHorizontal, &Input::IsButtonRepeated}};

// The enum value is the index, so rows and enum must keep the same order: Cancel, 4, finds the
// fifth row, which asks for a release. A value outside the table counts as no input.
template <class E, std::size_t N>
bool Ask(const Query (&table)[N], E which) {
  const auto i = static_cast<std::size_t>(which);
  return i < N && (Needed(MainManager::InputManager()).*table[i].asks)(table[i].binding);
}

}  // namespace

bool CallbackOnJustPressed::IsInputJustPressed() const { return Ask(JustPressed, m_InputType); }
bool CallbackOnRepeating::IsInputRepeated() const { return Ask(Repeated, m_Direction); }

void CallbackOnJustPressed::OnUpdate() {
  if (m_Callback.calls.empty()) return;
  if (m_WaitForSelected && EventSystem::Selected() != &Object()) {
    // Set again while another object is selected, so the press that moves the selection here does
    // not fire as well.
    m_WaitForNoInput = true;
  } else if (!m_WaitForNoInput) {
    if (IsInputJustPressed()) InvokeEvent();
  } else if (!IsInputJustPressed() &&
             (m_InputType != InputType::Cancel || !Needed(MainManager::InputManager()).IsButtonPressed(Input::UICancel))) {
    // Clears without firing, so a callback comes an update later at the earliest. Cancel must also
    // be up, since it fires on release and letting go of an old press would count as new.
    m_WaitForNoInput = false;
  }
}

void CallbackOnRepeating::OnUpdate() {
  if (!m_Callback.calls.empty() && EventSystem::Selected() == &Object() && IsInputRepeated()) m_Callback.Invoke();
}

}  // namespace Talvo
