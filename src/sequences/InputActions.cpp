// What level graphs do with the player's input, and with the rumble of pads.

#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "sequences/Actions.h"

namespace Talvo {

using InputAction = CustomInputManager::InputAction;
using InputJoystick = CustomInputManager::InputJoystick;

// Connects level graphs with the input manager: conditions ask it about buttons, and actions
// switch the input map, the girl's control and the rumble. All state that others see lives in that
// one manager, so a change stays after the action unless the action puts it back in OnExit, which
// two of them do if they are told to.
static CustomInputManager& Input() { return Needed(MainManager::InputManager()); }

CONDITION(IsAnyInputPressed, Input().IsAnyButtonPressed());

class IsInputActionPressed : public ConditionAction {
  VARIANT(IsInputActionPressed, ConditionAction);
  // The manager is asked by binding id, so the action is turned into one first.
  bool Holds() override { return Input().IsButtonJustPressed(CustomInputManager::GetActionBindingId(Action)); }
  InputAction Action = InputAction::None;

  // Nothing reads these.
  NESTED_ENUM_TABLE(Press, JustPressed = 0, Count = 1);
  Press PressedType = Press::JustPressed;
};
FIELDS(IsInputActionPressed, Action, PressedType);

class SetActiveInputMapAction : public InstantAction {
  VARIANT(SetActiveInputMapAction, InstantAction);
  void Act() override { Input().SetActiveInputMap(ActiveMap); }
  CustomInputManager::InputMaps ActiveMap = CustomInputManager::InputMaps::None;
};
FIELDS(SetActiveInputMapAction, ActiveMap);

// Switches her control on or off, and presses and pushes in the player's place.
class EnableGameplayInputAction : public GraphAction {
  VARIANT(EnableGameplayInputAction, GraphAction);

 public:
  void OnEnter() override {
    // The old value is kept in any case, but used only with RevertOnExit.
    m_PreviousEnabled = std::exchange(Input().IsGameplayInputEnabled, IsEnabled);
    // The first press goes out in the frame of entering. With EndInOneFrame the action is then
    // finished on entry.
    OnUpdate();
  }
  void OnUpdate() override {
    // None and Count name no input that could be pressed, so they mean that nothing is overridden.
    // The same goes for the joystick below.
    if (OverwriteAction != InputAction::None && OverwriteAction != InputAction::Count)
      Input().OverrideInputAction(OverwriteAction);
    if (OverwriteJoystick != InputJoystick::None && OverwriteJoystick != InputJoystick::Count)
      Input().OverrideJoystickInput(OverwriteJoystick);
    if (EndInOneFrame) Finish();
  }
  void OnExit() override {
    // Puts back what was found on entry, even if something else has set the flag since.
    if (RevertOnExit) Input().IsGameplayInputEnabled = m_PreviousEnabled;
  }

 private:
  bool IsEnabled = true;
  bool RevertOnExit = false;
  bool EndInOneFrame = true;               // else it presses on in each frame of the state
  InputAction OverwriteAction = InputAction::None;
  InputJoystick OverwriteJoystick = InputJoystick::None;
  bool m_PreviousEnabled = true;
};
FIELDS(EnableGameplayInputAction, IsEnabled, RevertOnExit, EndInOneFrame, OverwriteAction, OverwriteJoystick);

class ControllerRumbleAction : public GraphAction {
  VARIANT(ControllerRumbleAction, GraphAction);

 public:
  void OnEnter() override {
    // Both timers may still run from an earlier visit to the state.
    m_DurationTimer.Stop();
    m_DelayTimer.Stop();
    if (HasDelay) m_DelayTimer.Start(DelayTime);
    else StartRumble();
  }
  void OnUpdate() override {
    if (m_DelayTimer.IsElapsed()) {
      m_DelayTimer.Stop();
      StartRumble();
    }
    // Waits first for the delay, then for the duration. With a delay of 0.5 and a duration of 1
    // the rumble begins after about 0.5 seconds and the action finishes after about 1.5.
    if (m_DelayTimer.IsStarted() || (m_DurationTimer.IsStarted() && !m_DurationTimer.IsElapsed())) return;
    // Stops the rumble now, since the state may stay current for its other actions long after this
    // one is finished. When the state is left OnExit runs once more.
    OnExit();
    Finish();
  }
  void OnExit() override {
    if (StopOnExit) Input().StopRumble();
  }

 private:
  void StartRumble() {
    Input().StartRumble(IntensityLevel, 0, RumblePriority::Medium);
    if (SpecifyDuration) m_DurationTimer.Start(Duration);
  }
  int IntensityLevel = 5;
  bool SpecifyDuration = true;             // else it ends at once, and the rumble only if it is not to be stopped
  float Duration = 1;
  bool StopOnExit = true;
  bool HasDelay = false;
  float DelayTime = 0;
  Timer m_DurationTimer, m_DelayTimer;
};
FIELDS(ControllerRumbleAction, IntensityLevel, SpecifyDuration, Duration, StopOnExit, HasDelay, DelayTime);

}  // namespace Talvo
