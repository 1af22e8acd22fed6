/*
 * Ties keys to the actions of the game and answers whether an action is held, pressed or repeating
 * in this frame. Held and pressed come straight from Input, while repeats come from timers in the
 * bindings that InputPlayer::Update moves on, once a frame after Input::BeginFrame. KeyCapture
 * rewrites a binding with the next suitable key. InputPlayer also keeps the list of connected pads
 * and tells listeners when it changes.
 */
#include "platform/input/InputMapping.h"

#include <algorithm>
#include <utility>

namespace platform {

constexpr float RepeatDelay = 0.4f;      // seconds that a key is held before it repeats
constexpr float RepeatInterval = 0.1f;
// So large that a frame's seconds vanish in float rounding, and the count of repeats no longer
// grows. That count, about 1e9, still fits an int.
constexpr float TooLong = 1e8f;          // it repeats no more

KeyBinding* KeyboardMap::Find(int action, AxisSign sign) {
  for (KeyBinding& b : bindings)
    if (b.action == action && b.sign == sign) return &b;
  return nullptr;
}

void KeyboardMap::Remove(int action) {
  std::erase_if(bindings, [&](const KeyBinding& b) { return b.action == action; });
}

// Makes sure that the binding exists, because Update uses it unchecked. Update may therefore run
// only after this returned true, and the map must outlive the capture.
bool KeyCapture::Start(KeyboardMap* map, int action, AxisSign sign) {
  m_Map = map;
  m_Action = action;
  m_Sign = sign;
  m_Waited = 0;
  m_BegunBy = Input::AnyKeyPressed();
  if (map && !map->Find(action, sign)) map->bindings.push_back({action, sign});
  return map != nullptr;
}

KeyCapture::Result KeyCapture::Update(float seconds) {
  // The key that began the capture is still new in this frame and must not bind itself. It is
  // passed over only in the first Update, so a later press of it can be bound.
  const Key key = Input::AnyKeyPressed(), begunBy = std::exchange(m_BegunBy, Key::None);
  if (key == Key::None || key == begunBy || (accepts && !accepts(key))) {
    if ((m_Waited += seconds) < timeout) return Result::Waiting;
    Stop();
    return Result::TimedOut;
  }
  KeyBinding* own = m_Map->Find(m_Action, m_Sign);
  // Within this map a key serves one binding, so any other that had it is left without a key.
  // Other maps keep theirs.
  for (KeyBinding& b : m_Map->bindings)
    if (b.key == key && &b != own) b.key = Key::None;
  own->key = key;
  Stop();
  return Result::Bound;
}

InputPlayer& InputPlayer::Get() {
  // Never destroyed, so it can still be used by destructors that run at the program's end.
  static auto& player = *new InputPlayer;
  return player;
}

// --- keys ------------------------------------------------------------------------------------------------------

KeyboardMap* InputPlayer::FindKeyboardMap(int category) {
  for (KeyboardMap& map : keyboardMaps)
    if (map.category == category) return &map;
  return nullptr;
}

void InputPlayer::EnableMaps(int category, bool enabled) {
  for (KeyboardMap& map : keyboardMaps)
    if (map.category == category) map.enabled = enabled;
}

template <class F>
bool InputPlayer::Any(F&& f) const {
  for (const KeyboardMap& map : keyboardMaps)
    if (map.enabled && std::any_of(map.bindings.begin(), map.bindings.end(), f)) return true;
  return false;
}

bool InputPlayer::IsHeld(int action, AxisSign sign) const {
  return Any([&](const KeyBinding& b) { return b.action == action && b.sign == sign && Input::KeyDown(b.key); });
}
bool InputPlayer::IsPressed(int action, AxisSign sign) const {
  return Any([&](const KeyBinding& b) { return b.action == action && b.sign == sign && Input::KeyPressed(b.key); });
}
bool InputPlayer::IsRepeated(int action, AxisSign sign) const {
  // True in the frame of the press too, not only for the repeats after it.
  return Any([&](const KeyBinding& b) { return b.action == action && b.sign == sign && b.repeats; });
}
bool InputPlayer::IsAnyHeld() const {
  return Any([](const KeyBinding& b) { return Input::KeyDown(b.key); });
}
float InputPlayer::Axis(int action) const {
  // Both directions held at once cancel out to 0.
  return static_cast<float>(IsHeld(action, AxisSign::Positive) - IsHeld(action, AxisSign::Negative));
}

void InputPlayer::Update(float seconds) {
  // Counts the repeats due after so many seconds: 0.35 gives 0, 0.45 gives 1, 0.55 gives 2. The
  // press itself is not among them.
  auto repeatsUntil = [](float held) { return held < RepeatDelay ? 0 : 1 + static_cast<int>((held - RepeatDelay) / RepeatInterval); };
  for (KeyboardMap& map : keyboardMaps) {
    for (KeyBinding& b : map.bindings) {
      if (!Input::KeyDown(b.key)) {
        // Below zero means that the key is up, so the next frame with it down counts as a press.
        b.heldFor = -1;
        b.repeats = false;
      } else if (!map.enabled) {   // meant for something else, also when the map is switched on
        b.heldFor = TooLong;
        b.repeats = false;
      } else if (b.heldFor < 0) {
        b.heldFor = 0;
        b.repeats = true;
      } else {
        // A repeat is due when the count grows within this frame; a long frame that passes several
        // still gives one.
        b.repeats = repeatsUntil(b.heldFor + seconds) > repeatsUntil(b.heldFor);
        b.heldFor += seconds;
      }
    }
  }
}

// Silences the keys that are down now until they are let go and pressed again.
void InputPlayer::StopRepeats() {
  for (KeyboardMap& map : keyboardMaps)
    for (KeyBinding& b : map.bindings)
      if (b.heldFor >= 0) b.heldFor = TooLong;
}

// --- game pads -------------------------------------------------------------------------------------------------

void InputPlayer::Connect(std::shared_ptr<Joystick> joystick) {
  joysticks.push_back(joystick);
  joystickListeners.ForEach([&](Ref<JoystickListener>& listener) {
    if (listener) listener->OnJoystickConnected(*joystick);
  });
}

void InputPlayer::Disconnect(const Joystick& joystick) {
  // Taken off the list first, so listeners that look there no longer find it.
  Remove(joystick);
  joystickListeners.ForEach([](Ref<JoystickListener>& listener) {
    if (listener) listener->OnJoystickDisconnected();
  });
}

void InputPlayer::Remove(const Joystick& joystick) {
  std::erase_if(joysticks, [&](const std::shared_ptr<Joystick>& j) { return j.get() == &joystick; });
}

}  // namespace platform
