#pragma once
// Callbacks of menus that wait for something: the planet's turn, a key, a key that is held.

#include "input/CustomInputManager.h"
#include "platform/data/Callback.h"

namespace Talvo {

// What happens when the menu's planet has turned to this entry.
class CallbackContainer : public Component {
  COMPONENT(CallbackContainer, Component);

 public:
  virtual void InvokeEvent() { m_Callback.Invoke(); }

 protected:
  CallbackList m_Callback;
};

// Reacts to a new press, never to one that was there before its page.
class CallbackOnJustPressed : public Component {
  COMPONENT(CallbackOnJustPressed, Component);

 public:
  static constexpr int StepOrder = 1;   // the menu answers first, while the page is still open
  NESTED_ENUM_TABLE(InputType, Up = 0, Down = 1, Left = 2, Right = 3, Cancel = 4, Submit = 5);

  virtual void InvokeEvent() { m_Callback.Invoke(); }
  bool IsInputJustPressed() const;

  void OnEnable() override { m_WaitForNoInput = true; }
  void OnUpdate() override;

 private:
  CallbackList m_Callback;
  InputType m_InputType = InputType::Up;
  bool m_WaitForSelected = true;   // only while its object is the chosen one
  bool m_WaitForNoInput = true;
};

class ConsoleCallbackOnJustPressed : public CallbackOnJustPressed {
  COMPONENT(ConsoleCallbackOnJustPressed, CallbackOnJustPressed);

 private:
  // Nothing reads these.
  CallbackList m_ConsoleCallback;
};

// While its object is the chosen one: at the press, then again and again.
class CallbackOnRepeating : public Component {
  COMPONENT(CallbackOnRepeating, Component);

 public:
  NESTED_ENUM_TABLE(InputDirection, Up = 0, Down = 1, Left = 2, Right = 3);

  bool IsInputRepeated() const;
  void OnUpdate() override;

 private:
  CallbackList m_Callback;
  InputDirection m_Direction = InputDirection::Up;
};

}  // namespace Talvo
