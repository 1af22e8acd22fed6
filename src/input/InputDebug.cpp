// What the developers' switches do to the input. Nothing calls it in the game that players get.

#include "core/boot/MainManager.h"
#include "debug/DebugOptions.h"
#include "input/CustomInputManager.h"

namespace Talvo {

// Replaces both components of the stick, so whatever the fingers gave it before this call is lost.
void CustomInputManager::UpdateJoystickInput() { m_StickInput = {GetAxis(MoveHorizontal), GetAxis(MoveVertical)}; }

void CustomInputManager::OverrideDebugJoystick() {
  const DebugOptions* options = MainManager::DebugOptions();
  if (!options) return;
  const InputDebugOptions& input = options->Engine.Input;
  // If both switches of an axis are on, right and up win. An axis with neither keeps its value.
  if (input.AutoLeft || input.AutoRight) m_StickInput.x = input.AutoRight ? 1 : -1;
  if (input.AutoDown || input.AutoUp) m_StickInput.y = input.AutoUp ? 1 : -1;
}

void CustomInputManager::OverrideDebugInput(InputAction action) {
  const DebugOptions* options = MainManager::DebugOptions();
  if (!options) return;
  const InputDebugOptions& input = options->Engine.Input;
  // The first switch that is on wins: with AutoJump and AutoHeavy both set, only a call for Jump
  // gets past the test below.
  const InputAction forced = input.AutoJump    ? InputAction::Jump
                             : input.AutoSing  ? InputAction::Sing
                             : input.AutoHeavy ? InputAction::Heavy
                             : input.AutoLight ? InputAction::Lightness
                             : input.AutoWalk  ? InputAction::Walk
                                               : InputAction::None;
  // With no switch on, forced is None and would match a call for None; the second test keeps -1
  // from becoming an index.
  if (action != forced || forced == InputAction::None) return;
  // Flips the action with each call and never sets Pressed: a held action becomes Released, any
  // other JustPressed.
  m_ActionStates[static_cast<std::size_t>(action)] =
      IsActionPressed(action) ? InputState::Released : InputState::JustPressed;
}

std::string CustomInputManager::DebugDisplay() const {
  std::string text = "Stick Input: = (" + std::to_string(m_StickInput.x) + ", " + std::to_string(m_StickInput.y) + ")";
  for (const KeyboardMap& map : InputPlayer::Get().keyboardMaps)
    text += "\n" + std::to_string(map.category) + "( Keyboard ) : " + (map.enabled ? "True" : "False");
  return text + "\nGameplay Input Enabled: " + (IsGameplayInputEnabled ? "True" : "False");
}

}  // namespace Talvo
