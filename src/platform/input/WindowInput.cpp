/*
 * Empties SDL's event queue once per call and passes on what it finds. Mouse and real fingers
 * become touches directly, while keys go both to the input and to m_Keyboard, which makes touches
 * of its own from them. Other events go to the pads, whose callbacks lead back into the same
 * SetKey and SetStick. Only when the queue is empty is the keyboard updated, so it sees the
 * frame's final state.
 */
#include "platform/input/WindowInput.h"

#include <SDL.h>

#include <string_view>

#include "platform/World.h"
#include "platform/drawing/Screen.h"
#include "platform/input/Input.h"
#include "platform/system/Memory.h"

namespace platform {
namespace {

// What an American keyboard has from SDL_SCANCODE_A on. Keys are known by these signs, whatever the player's layout.
constexpr std::string_view Places = "abcdefghijklmnopqrstuvwxyz1234567890\r\x1b\b\t -=[]\\#;'`,./";

Key ToKey(const SDL_Keysym& key) {
  const SDL_Keycode code = key.sym;
  // The sum needs Keypad1 to Keypad9 to be consecutive in Key. SDL numbers the keypad's 0 after
  // its 9, so it has a case of its own below.
  if (code >= SDLK_KP_1 && code <= SDLK_KP_9)
    return static_cast<Key>(static_cast<int>(Key::Keypad1) + static_cast<int>(code - SDLK_KP_1));
  switch (code) {
    case SDLK_KP_ENTER: return Key::KeypadEnter;
    case SDLK_KP_0: return Key::Keypad0;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_UP: return Key::UpArrow;
    case SDLK_DOWN: return Key::DownArrow;
    case SDLK_LEFT: return Key::LeftArrow;
    case SDLK_RIGHT: return Key::RightArrow;
    case SDLK_LSHIFT: return Key::LeftShift;
    case SDLK_RSHIFT: return Key::RightShift;
    case SDLK_LCTRL: return Key::LeftControl;
    case SDLK_RCTRL: return Key::RightControl;
    default: break;
  }
  if (code > 0 && code < 128) return static_cast<Key>(code);
  // Codes outside ASCII go by the key's place: on a French layout é has code 233, lies at place 27
  // and becomes '2'. A scancode below A wraps to a huge number and fails the same range check.
  const std::size_t place = static_cast<std::size_t>(key.scancode) - SDL_SCANCODE_A;
  return place < Places.size() ? static_cast<Key>(Places[place]) : Key::None;
}

// Events count in the window's size, which may differ from the picture's; the picture's size
// serves when SDL does not know the window.
SDL_Point SizeOf(Uint32 windowId) {
  SDL_Point size{Screen::Width(), Screen::Height()};
  if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &size.x, &size.y);
  return size;
}

Vector2 PlaceOf(const auto& mouse) {
  const auto [width, height] = SizeOf(mouse.windowID);
  return Screen::FromWindow({static_cast<float>(mouse.x), static_cast<float>(mouse.y)}, width, height);
}
// With a width of 800, x = 1 becomes pixel 799 and not 800, which would lie outside.
Vector2 PlaceOf(const SDL_TouchFingerEvent& finger) {   // which counts from 0 to 1, the last pixel
  const auto [width, height] = SizeOf(finger.windowID);
  return Screen::FromWindow({finger.x * (width - 1), finger.y * (height - 1)}, width, height);
}

}  // namespace

// A touch device that SDL does not count yet is noticed at its first touch, in Read.
WindowInput::WindowInput() { Input::g_HasTouchScreen = SDL_GetNumTouchDevices() > 0; }

bool WindowInput::Read() {
  SDL_Event e;
  while (SDL_PollEvent(&e)) {
    switch (e.type) {
      // Leaves at once: later events stay in the queue and the keyboard is not updated.
      case SDL_QUIT: return false;
      case SDL_APP_LOWMEMORY: Memory::RaiseLow(); break;
      case SDL_KEYDOWN: Input::g_PlaysWithPad = false; [[fallthrough]];
      case SDL_KEYUP:
        // The system's own key repeats are dropped, so SetKey gets real changes only.
        if (!e.key.repeat) SetKey(ToKey(e.key.keysym), e.type == SDL_KEYDOWN);
        break;
      case SDL_MOUSEBUTTONDOWN:
        if (e.button.button == SDL_BUTTON_LEFT) Input::TouchDown(MouseFinger, PlaceOf(e.button));
        break;
      case SDL_MOUSEMOTION:
        Screen::g_ShowsCursor = true;
        if (e.motion.state & SDL_BUTTON_LMASK) Input::TouchMove(MouseFinger, PlaceOf(e.motion));
        break;
      case SDL_MOUSEBUTTONUP:
        if (e.button.button == SDL_BUTTON_LEFT) Input::TouchUp(MouseFinger, PlaceOf(e.button));
        break;
      case SDL_FINGERDOWN:
        Input::g_HasTouchScreen = true;
        Input::g_PlaysWithPad = false;
        Input::TouchDown(Slot(e.tfinger.fingerId), PlaceOf(e.tfinger));
        break;
      case SDL_FINGERMOTION: Input::TouchMove(Slot(e.tfinger.fingerId), PlaceOf(e.tfinger)); break;
      case SDL_FINGERUP:
        Input::TouchUp(Slot(e.tfinger.fingerId), PlaceOf(e.tfinger));
        // The slot is freed only after TouchUp, which still needs its number.
        m_Fingers[static_cast<std::size_t>(Slot(e.tfinger.fingerId))].reset();
        break;
      case SDL_WINDOWEVENT: WindowChanged(e.window); break;
      default: m_Pads.Read(e); break;
    }
  }
  m_Keyboard.Update();
  return true;
}

void WindowInput::SetKey(Key key, bool down) {
  if (down) Screen::g_ShowsCursor = false;   // until the mouse moves
  Input::SetKey(key, down);
  m_Keyboard.SetKey(key, down);
}

void WindowInput::SetStick(Vector2 way) {
  if (way != Vector2()) Screen::g_ShowsCursor = false;
  m_Keyboard.SetStick(way);
}

void WindowInput::WindowChanged(const SDL_WindowEvent& e) {
  switch (e.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      if (Screen::g_IsFullScreen) break;   // there the player chooses the picture's size
      // The lower bound keeps the size positive even if the window shrinks to nothing.
      Screen::g_Width = Max(e.data1, 16);
      Screen::g_Height = Max(e.data2, 16);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: World::SetFocus(true); break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // Ends the stick and thumb touches in the ordinary way before the remaining ones are
      // cancelled. The keys are forgotten as well and have to go down anew.
      m_Keyboard.Release();
      Input::CancelTouches();
      World::SetFocus(false);
      break;
    default: break;
  }
}

// A finger keeps its number until it lifts, and the lowest free one is reused: if finger 0 of two
// lifts, the other stays 1 and the next to come is 0. The numbers stay clear of the mouse's 99 and
// the keyboard's 100 and 101 as long as fewer than 100 slots are in use.
int WindowInput::Slot(std::int64_t id) {
  std::size_t free = m_Fingers.size();
  for (std::size_t i = 0; i < m_Fingers.size(); ++i) {
    if (m_Fingers[i] == id) return static_cast<int>(i);
    // The search goes on after a free slot, since the id may still stand in a later one.
    if (!m_Fingers[i] && free == m_Fingers.size()) free = i;
  }
  if (free == m_Fingers.size()) m_Fingers.emplace_back();
  m_Fingers[free] = id;
  return static_cast<int>(free);
}

}  // namespace platform
