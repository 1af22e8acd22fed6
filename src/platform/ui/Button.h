#pragma once
// What a player can choose on the glass, and the one object that is chosen.

#include "platform/data/Callback.h"
#include "platform/ui/Graphic.h"

namespace platform {

// They multiply the button's graphic.
struct ButtonColors {
  Color normal = Color::White, highlighted = Color::White, pressed{0.78f, 0.78f, 0.78f, 1}, disabled{0.78f, 0.78f, 0.78f, 0.5f};
  float multiplier = 1;
  float fadeDuration = 0.1f;                  // seconds, also while the game stands still
  RECORD(ButtonColors);
};

class Button : public Component {
  COMPONENT(Button, Component);

 public:
  NESTED_ENUM_TABLE(State, Normal = 0, Highlighted = 1, Pressed = 2, Disabled = 3);
  NESTED_ENUM_TABLE(Transition, None, ColorTint);

  CallbackList onClick;
  ButtonColors colors;
  Transition transition = Transition::ColorTint;

  bool IsInteractable() const { return interactable; }
  void Select();                              // makes its object the chosen one
  void Click();                               // what a player does: nothing while it is not interactable

  State CurrentState() const;
  virtual void DoStateTransition(State state, bool instant);

  void OnEnable() override;

 protected:
  Color ColorOf(State state) const;

 private:
  friend class EventSystem;
  void SetPressed(bool pressed);
  bool interactable = true;
  bool m_Pressed = false;
};

// Hears what happens to its object and below.
class EventTrigger : public Component {
  COMPONENT(EventTrigger, Component);

 public:
  CallbackList onSelect, onCancel;
};

// There is one chosen object. The component lets the keys of the player move the choice, submit and cancel.
class EventSystem : public Component {
  COMPONENT(EventSystem, Component);

 public:
  static constexpr int StepOrder = -800;      // when the keys of this frame are known

  static SceneObject* Selected();             // none once it is gone or inactive
  static SceneObject* LastSelected();         // the same, though it may be inactive by now
  static void Select(SceneObject* object);
  static Button* ButtonAt(Vector2 pixel);     // the uppermost one
  static void SendCancel(SceneObject& object);   // to the nearest trigger that waits for it

  // Actions of the keyboard maps; they count while their map is enabled.
  int horizontalAction = -1, verticalAction = -1, submitAction = -1, cancelAction = -1;

  void OnUpdate() override;

 private:
  void Move(Vector2 direction);
  void ShowTouches();

  Ref<SceneObject> m_Before;                  // chosen in the last frame
  Ref<Button> m_Touched;
  int m_Finger = 0;
};

}  // namespace platform
