// The keyboard's side of the input manager: the player's keys in the maps of the game and of the menus.

#include <cctype>

#include "core/boot/ConfigurationManager.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/input/KeyboardFingers.h"

namespace Talvo {
namespace {

// Arrows, confirm and cancel always work in menus; the player's keys come on top.
bool IsInvalidUIKey(Key key) {
  // The range test counts on the arrows standing next to each other in Key, from UpArrow to
  // LeftArrow.
  return (key >= Key::UpArrow && key <= Key::LeftArrow) || key == Key::None || key == Key::Return ||
         key == Key::Escape || key == Key::KeypadEnter;
}

// The standard key is bound whatever the player chose. With W as the desired key for up, both
// UpArrow and W work; with UpArrow itself there is one binding and no duplicate. Refusing reserved
// keys also keeps Escape from moving and cancelling at once.
void TrySetupUIKey(KeyboardMap& map, int bindingId, AxisSign sign, Key desired, Key standard) {
  map.bindings.push_back({bindingId, sign, standard});
  if (!IsInvalidUIKey(desired)) map.bindings.push_back({bindingId, sign, desired});
}

}  // namespace

// Without settings the game's map stays as it is, but SetupUIKeys still runs and gives the menus
// their standard keys.
void CustomInputManager::UpdateKeysFromConfigurationManager() {
  if (const ConfigurationManager* settings = MainManager::ConfigurationManager()) {
    AssingKeyToAction(MoveVertical, AxisSign::Positive, settings->UpKey);
    AssingKeyToAction(MoveVertical, AxisSign::Negative, settings->DownKey);
    AssingKeyToAction(MoveHorizontal, AxisSign::Negative, settings->LeftKey);
    AssingKeyToAction(MoveHorizontal, AxisSign::Positive, settings->RightKey);
    // One key serves three bindings, 2, 3 and 17, so they have to be changed together.
    for (InputAction action : {InputAction::Jump, InputAction::Lightness, InputAction::DiveBoost})
      AssingKeyToAction(GetActionBindingId(action), AxisSign::Positive, settings->JumpKey);
    AssingKeyToAction(GetActionBindingId(InputAction::Heavy), AxisSign::Positive, settings->HeavyKey);
    AssingKeyToAction(GetActionBindingId(InputAction::Sing), AxisSign::Positive, settings->SingKey);
  }
  SetupUIKeys();
}

void CustomInputManager::AssingKeyToAction(int bindingId, AxisSign sign, Key key) {
  KeyboardMap* map = InputPlayer::Get().FindKeyboardMap(GameplayCategory);
  if (!map) return;
  if (!map->Find(bindingId, sign)) map->bindings.push_back({bindingId, sign, key});
  // Goes through the whole list and not just the first match, so that several bindings of the same
  // id and sign cannot end up with different keys.
  for (KeyBinding& binding : map->bindings)
    if (binding.action == bindingId && binding.sign == sign) binding.key = key;

  auto keyOf = [this](int id, AxisSign side = AxisSign::Positive) { return GetCurrentAssignedKey(id, side); };
  // Built anew on each call, so KeyboardFingers follows a single changed key at once. The tap key
  // is taken from Jump alone, which has the same key as Lightness and DiveBoost after
  // UpdateKeysFromConfigurationManager.
  KeyboardFingers::g_Keys = {
      .up = keyOf(MoveVertical), .down = keyOf(MoveVertical, AxisSign::Negative),
      .left = keyOf(MoveHorizontal, AxisSign::Negative), .right = keyOf(MoveHorizontal),
      .tap = keyOf(GetActionBindingId(InputAction::Jump)), .swipeDown = keyOf(GetActionBindingId(InputAction::Heavy)),
      .swipeUp = keyOf(GetActionBindingId(InputAction::Sing))};
}

// Looks in the game's map alone; a missing map or binding gives Key::None.
Key CustomInputManager::GetCurrentAssignedKey(int bindingId, AxisSign sign) const {
  KeyboardMap* map = InputPlayer::Get().FindKeyboardMap(GameplayCategory);
  const KeyBinding* binding = map ? map->Find(bindingId, sign) : nullptr;
  return binding ? binding->key : Key::None;
}

void CustomInputManager::SetupUIKeys() {
  KeyboardMap* map = InputPlayer::Get().FindKeyboardMap(MenuCategory);
  if (!map) return;
  // TrySetupUIKey only appends, so without this step each change of settings would add to the
  // bindings of the last one.
  for (int bindingId : {UIVertical, UIHorizontal, UISubmit, UICancel}) map->Remove(bindingId);
  using Settings = ::Talvo::ConfigurationManager;
  const Settings* settings = MainManager::ConfigurationManager();
  // Without settings each desired key is None, which IsInvalidUIKey refuses, so only the standard
  // keys are bound.
  auto key = [&](Key Settings::*member) { return settings ? settings->*member : Key::None; };
  TrySetupUIKey(*map, UIVertical, AxisSign::Positive, key(&Settings::UpKey), Key::UpArrow);
  TrySetupUIKey(*map, UIVertical, AxisSign::Negative, key(&Settings::DownKey), Key::DownArrow);
  TrySetupUIKey(*map, UIHorizontal, AxisSign::Positive, key(&Settings::RightKey), Key::RightArrow);
  TrySetupUIKey(*map, UIHorizontal, AxisSign::Negative, key(&Settings::LeftKey), Key::LeftArrow);
  // Return as the desired key is refused as reserved, so these two calls add one binding each:
  // Return and KeypadEnter.
  TrySetupUIKey(*map, UISubmit, AxisSign::Positive, Key::Return, Key::Return);
  TrySetupUIKey(*map, UISubmit, AxisSign::Positive, Key::Return, Key::KeypadEnter);
  TrySetupUIKey(*map, UICancel, AxisSign::Positive, Key::Escape, Key::Escape);
}

// Letters and digits are named by themselves.
std::string CustomInputManager::KeyText(Key key) {
  std::string name = NameOf(key);
  // Such a key's value is used as its character code: 97 gives "a", and "A" after the loop below.
  if (name.empty()) name = std::string(1, static_cast<char>(key));
  // Has to come before the upper case, which would hide where the words of a name begin.
  name = Utils::SplitCamelCase(name);
  // toupper is undefined for negative values, which a plain char can have, hence the step through
  // unsigned char.
  for (char& c : name) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  return name;
}

std::string CustomInputManager::GetInputTextForAction(InputAction action) const {
  if (const ConfigurationManager* settings = MainManager::ConfigurationManager()) {
    switch (action) {
      case InputAction::Lightness:
      case InputAction::DiveBoost: return KeyText(settings->JumpKey);
      case InputAction::Heavy: return KeyText(settings->HeavyKey);
      case InputAction::Sing: return KeyText(settings->SingKey);
      default: break;
    }
  }
  // Also the answer when there are no settings. For Walk it is empty, as its row names no button.
  return GetInputButtonText(action);
}

}  // namespace Talvo
