/*
 * Turns button flags into one state per action each frame and settles whether the game, the menus
 * or nobody has the input. OnUpdate runs its steps in a fixed order: update the fingers' input,
 * advance m_ActionStates, note what was detected, blank what is blocked, then lay forced input on
 * top. Other code reads the outcome through StateOf and the stick queries. SetActiveInputMap keeps
 * m_CurrentInputMap, the keyboard maps of InputPlayer and the task of KeyboardFingers in step, so
 * a change of map has to go through it.
 */
#include "input/CustomInputManager.h"

#include <limits>

#include "core/boot/MainManager.h"
#include "core/device/MorvDebugConsole.h"
#include "platform/input/KeyboardFingers.h"
#include "platform/scene/Routine.h"
#include "platform/system/Clock.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

FIELDS(CustomInputManager, Rumble);

using InputAction = CustomInputManager::InputAction;
using InputMaps = CustomInputManager::InputMaps;

namespace {

struct ActionRow {
  InputAction action;
  int binding;
  const char* padButton;
};
// Searched by action and by binding id, so neither may stand here twice. UpdateActions walks it
// too, so an action without a row, such as NOTUSED1, is not advanced there.
constexpr ActionRow ActionTable[] = {
    {InputAction::Jump, 2, "A"},       {InputAction::Lightness, 3, "A"}, {InputAction::Heavy, 4, "X"},
    {InputAction::DiveBoost, 17, "A"}, {InputAction::Sing, 18, "B"},     {InputAction::Walk, 21, ""},
    {InputAction::Ghost, 5, ""}};

const ActionRow* FindRow(InputAction action) {
  for (const ActionRow& row : ActionTable)
    if (row.action == action) return &row;
  return nullptr;
}

// Without progression data the three powers count as locked. Ghost is locked in every case, so a
// held button cannot keep it pressed, while forced input, applied later, still can.
bool IsLocked(InputAction action) {
  using CharacterPower = PlayerProgressionManager::CharacterPower;
  auto lacks = [](CharacterPower power) {
    const PlayerProgressionManager* progression = MainManager::PlayerProgression();
    return !progression || !progression->IsPowerUnlocked(power);
  };
  switch (action) {
    case InputAction::Lightness: return lacks(CharacterPower::Lightness);
    case InputAction::Heavy: return lacks(CharacterPower::Heavy);
    case InputAction::DiveBoost: return lacks(CharacterPower::Dive);
    case InputAction::Ghost: return true;
    default: return false;
  }
}

}  // namespace

// --- life ------------------------------------------------------------------------------------------------------

void CustomInputManager::OnCreate() {
  KeyboardFingers::g_Task = KeyboardFingers::Task::Wait;   // until the game has the input
  InputPlayer& player = InputPlayer::Get();
  // AssingKeyToAction and SetupUIKeys give up when their map is missing, so both maps have to
  // exist before OnStart fills them.
  for (int category : {GameplayCategory, MenuCategory})
    if (!player.FindKeyboardMap(category)) player.keyboardMaps.push_back({.category = category});
  std::erase_if(player.joysticks, [](const auto& joystick) { return joystick->hardwareTypeId.empty(); });
  player.joystickListeners.Add(this);
}

void CustomInputManager::OnStart() {
  Rumble.UpdateSettings(ControllerType::None);
  UpdateKeysFromConfigurationManager();
}

// Pairs with the Add in OnCreate, which handed out a pointer to this component.
void CustomInputManager::OnDestroy() { InputPlayer::Get().joystickListeners.Remove(this); }

void CustomInputManager::OnJoystickConnected(Joystick& joystick) {
  if (joystick.hardwareTypeId.empty()) return InputPlayer::Get().Remove(joystick);
  if (allowInputMapChanges) SetActiveInputMap(m_CurrentInputMap);   // else the map to go back to would be lost
  Rumble.UpdateSettings(ControllerType::None);
}

void CustomInputManager::OnUpdate() {
  InputPlayer::Get().Update(Clock::UnscaledDelta());
  IsMobileGameplay = m_CurrentInputMap == InputMaps::InGame;
  canShowScreenShotIcon = m_CurrentInputMap != InputMaps::None;

  UpdateMobileInput();
  UpdateActions();
  // Both flags are taken before the blocking below, so they tell of input even while
  // IsGameplayInputEnabled is false. A Jump shows from its second frame on, when JustPressed has
  // become Pressed.
  movementDetected = m_StickInput != Vector2();
  jumpDetected = StateOf(InputAction::Jump) == InputState::Pressed;

  if (!IsGameplayInputEnabled) m_StickInput = {};
  LockActions();
  ApplyForcedInput();
  UpdateRumble();
}

void CustomInputManager::OnGameEnded() {
  // Otherwise a game that ended with its input disabled would leave the flag false, and
  // LockActions would go on blanking the actions.
  IsGameplayInputEnabled = true;
  m_RumbleRequestTimer.Stop();
  StopRumble();
}

// --- actions ---------------------------------------------------------------------------------------------------

void CustomInputManager::UpdateActions() {
  // True if game time stood still in the last frame; the exchange stores this frame's answer for
  // the next call. It stands first in the condition so that it also runs in menus, where the
  // second half is false. A press that begins in a frame with Delta 0 thus stays JustPressed for
  // one more frame.
  const bool timeStood = !std::exchange(m_HasTimePassed, Clock::Delta() > 0) && m_CurrentInputMap == InputMaps::InGame;
  for (const ActionRow& row : ActionTable) {
    if (row.action == InputAction::Walk) continue;   // only forced
    InputState& state = m_ActionStates[static_cast<std::size_t>(row.action)];
    if (state == InputState::JustPressed && timeStood) continue;   // nobody has acted on it yet
    bool wasHeld = state == InputState::JustPressed || state == InputState::Pressed;
    // An action held for two frames goes through JustPressed, Pressed, Released and NotPressed. If
    // LockActions blanked its first frame and the finger stays down, it comes back as Pressed,
    // since the down flag has gone by then.
    if (!IsButtonPressed(row.binding)) state = wasHeld ? InputState::Released : InputState::NotPressed;
    else state = !wasHeld && IsButtonJustPressed(row.binding) ? InputState::JustPressed : InputState::Pressed;
  }
}

// Blocked actions become NotPressed and not Released, so the block does not look as if the player
// had let go.
void CustomInputManager::LockActions() {
  for (int i = 0; i < ActionCount; ++i)
    if (!IsGameplayInputEnabled || IsLocked(static_cast<InputAction>(i))) m_ActionStates[i] = InputState::NotPressed;
}

// Has to follow LockActions, which would wipe the forced states again.
void CustomInputManager::ApplyForcedInput() {
  for (int i = 0; i < ActionCount; ++i)
    if (m_OverwrittenActions[i]) m_ActionStates[i] = InputState::JustPressed;
  // Cleared after one use, so a caller who wants an action for longer asks again each frame, and
  // then gets JustPressed each time.
  m_OverwrittenActions.fill(false);

  auto forced = [&](InputJoystick direction) { return m_OverwrittenJoystick[static_cast<std::size_t>(direction)]; };
  // Later lines win: Left and Right together give 1, Up and Down together give -1. An axis that
  // nobody forces keeps its value.
  if (forced(InputJoystick::Left)) m_StickInput.x = -1;
  if (forced(InputJoystick::Right)) m_StickInput.x = 1;
  if (forced(InputJoystick::Up)) m_StickInput.y = 1;
  if (forced(InputJoystick::Down)) m_StickInput.y = -1;
  m_OverwrittenJoystick.fill(false);
}

void CustomInputManager::OverrideInputAction(InputAction action) {
  // None is -1 and becomes a huge unsigned number, so the one comparison with size() turns it away
  // along with Count. The other setters here and StateOf rely on the same guard.
  auto i = static_cast<std::size_t>(action);
  if (i < m_OverwrittenActions.size()) m_OverwrittenActions[i] = true;
}
void CustomInputManager::OverrideJoystickInput(InputJoystick direction) {
  auto i = static_cast<std::size_t>(direction);
  if (i < m_OverwrittenJoystick.size()) m_OverwrittenJoystick[i] = true;
}

void CustomInputManager::SetMobileButtonState(bool held, InputAction action) {
  auto i = static_cast<std::size_t>(action);
  if (i < m_MobileButtonStates.size()) m_MobileButtonStates[i] = held;
}
void CustomInputManager::SetMobileButtonDownState(bool down, InputAction action) {
  auto i = static_cast<std::size_t>(action);
  if (i < m_MobileButtonDownStates.size()) m_MobileButtonDownStates[i] = down;
}

CustomInputManager::InputState CustomInputManager::StateOf(InputAction action) const {
  auto i = static_cast<std::size_t>(action);
  return i < m_ActionStates.size() ? m_ActionStates[i] : InputState::NotPressed;
}
bool CustomInputManager::IsActionPressed(InputAction action) const {
  return StateOf(action) == InputState::JustPressed || StateOf(action) == InputState::Pressed;
}
bool CustomInputManager::IsAnyButtonPressed() const {
  for (int i = 0; i < ActionCount; ++i)
    if (IsActionPressed(static_cast<InputAction>(i))) return true;
  return HasHorizontalInput() || HasVerticalInput();
}

bool CustomInputManager::HasHorizontalInput() const {
  // min() is the smallest positive normal float, about 1.2e-38, and not the most negative one, so
  // in practice any deflection other than 0 counts.
  return std::abs(m_StickInput.x) > std::numeric_limits<float>::min();
}
bool CustomInputManager::HasVerticalInput() const {
  return std::abs(m_StickInput.y) > std::numeric_limits<float>::min();
}
bool CustomInputManager::IsInputDown(float verticalTolerance, float horizontalAbsTolerance, bool inverted) const {
  // With tolerances -0.5 and 0.3 a stick at (0.1, -0.8) is down, as 0.1 < 0.3 and -0.8 < -0.5;
  // inverted, y must exceed 0.5. With a vertical tolerance of 0 a resting stick is not down,
  // because the comparison is strict.
  return std::abs(m_StickInput.x) < horizontalAbsTolerance &&
         (inverted ? m_StickInput.y > -verticalTolerance : m_StickInput.y < verticalTolerance);
}

// --- maps ------------------------------------------------------------------------------------------------------

void CustomInputManager::SetActiveInputMap(InputMaps map) {
  if (!allowInputMapChanges) {
    revertInputMap = map;
    MorvDebugConsole::Log("SetActiveInputMap - allowInputMapChanges = false - revertInputMap: " + NameOf(map));
  }
  InputPlayer& player = InputPlayer::Get();
  if (!player.isReady) return;
  // Has to look at the old map, so it stands before m_CurrentInputMap is replaced.
  if (m_CurrentInputMap == InputMaps::InGame) m_LastFrameInGame = Clock::FrameCount();
  m_CurrentInputMap = map;
  player.EnableMaps(GameplayCategory, map == InputMaps::InGame);
  player.EnableMaps(MenuCategory, map == InputMaps::Menu);
  using Task = KeyboardFingers::Task;
  KeyboardFingers::g_Task = map == InputMaps::InGame ? Task::Play : map == InputMaps::Menu ? Task::Choose : Task::Wait;
}

void CustomInputManager::SetActiveInputMapDelayed(InputMaps map, float delay) {
  // Captures nothing and takes all it needs as parameters: those are copied into the coroutine,
  // while the lambda itself is gone before the delay is over.
  auto later = [](CustomInputManager& manager, InputMaps map, float delay) -> Routine {
    co_await RealSeconds(delay);
    // Else a menu was opened meanwhile, or the game left.
    if (manager.m_CurrentInputMap != InputMaps::Menu && !MainManager::IsLeavingGame()) manager.SetActiveInputMap(map);
  };
  StartRoutine(*this, later(*this, map, delay));
}

void CustomInputManager::RestInputMaps() {
  SetActiveInputMap(InputMaps::None);
  // SetActiveInputMap has just set the task to Wait for the map None, so Choose must come after
  // it.
  KeyboardFingers::g_Task = KeyboardFingers::Task::Choose;
}

void CustomInputManager::DisableInputMapButStoreChanges() {
  if (allowInputMapChanges) revertInputMap = m_CurrentInputMap;   // a second popup keeps what the first remembers
  // While changes are off, the call in RestInputMaps would store None in revertInputMap and the
  // remembered map would be lost. Coming from InGame, the result is revertInputMap InGame and
  // m_CurrentInputMap None.
  allowInputMapChanges = true;
  RestInputMaps();
  allowInputMapChanges = false;
  MorvDebugConsole::Log("DisableInputMapButStoreChanges - revertInputMap: " + NameOf(revertInputMap) +
                        " m_CurrentInputMap: " + NameOf(m_CurrentInputMap));
}

void CustomInputManager::RevertInputMap() {
  MorvDebugConsole::Log("RevertInputMap - revertInputMap: " + NameOf(revertInputMap));
  allowInputMapChanges = true;
  SetActiveInputMap(revertInputMap);
}

// --- by binding id ---------------------------------------------------------------------------------------------

int CustomInputManager::GetActionBindingId(InputAction action) {
  const ActionRow* row = FindRow(action);
  return row ? row->binding : -1;
}
InputAction CustomInputManager::GetInputActionId(int bindingId) {
  for (const ActionRow& row : ActionTable)
    if (row.binding == bindingId) return row.action;
  // Menu ids such as 31 have no row and end here. Slot 6 lies within the nine entries of the
  // button arrays, so IsButtonPressed and IsButtonJustPressed can use the result as an index
  // without a check.
  return InputAction::NOTUSED1;
}

bool CustomInputManager::IsButtonPressed(int bindingId) const {
  return m_MobileButtonStates[static_cast<std::size_t>(GetInputActionId(bindingId))];
}
bool CustomInputManager::IsButtonJustPressed(int bindingId) const {
  return m_MobileButtonDownStates[static_cast<std::size_t>(GetInputActionId(bindingId))];
}
bool CustomInputManager::IsButtonJustReleased(int) const { return cancel_press; }
// Negative sides, repeats and axes are asked of InputPlayer, while the two positive presses above
// come from the m_MobileButton arrays.
bool CustomInputManager::IsNegativeButtonJustPressed(int bindingId) const {
  return InputPlayer::Get().IsPressed(bindingId, AxisSign::Negative);
}
bool CustomInputManager::IsButtonRepeated(int bindingId) const {
  return InputPlayer::Get().IsRepeated(bindingId, AxisSign::Positive);
}
bool CustomInputManager::IsNegativeButtonRepeated(int bindingId) const {
  return InputPlayer::Get().IsRepeated(bindingId, AxisSign::Negative);
}
bool CustomInputManager::HasInput() const { return InputPlayer::Get().IsAnyHeld(); }
float CustomInputManager::GetAxis(int bindingId) const { return InputPlayer::Get().Axis(bindingId); }

bool CustomInputManager::WantsToEnterPauseMenu() const {
  // Escape counts only while the game has the input, since in menus SetupUIKeys binds it to
  // UICancel; pause_press counts under any map.
  return (Input::KeyPressed(Key::Escape) && m_CurrentInputMap == InputMaps::InGame) || IsButtonJustPressed(UIPause) ||
         pause_press;
}

std::string CustomInputManager::GetInputButtonText(InputAction action) {
  const ActionRow* row = FindRow(action);
  return row ? row->padButton : "";
}

}  // namespace Talvo
