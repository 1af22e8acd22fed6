/*
 * Turns SDL's controller events into key presses and one common stick position, which go out
 * through the two callbacks given to the constructor. Read finds the pad an event belongs to and
 * hands it on to the button or stick code. Each pad remembers which keys its buttons pressed, so
 * that letting go releases those same keys. While it is plugged in, a pad is also registered with
 * InputPlayer as a Joystick, through which the rest of the program reaches its motors and light.
 */
#include "platform/input/GamePads.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <utility>

#include "platform/input/InputMapping.h"
#include "platform/input/KeyboardFingers.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

constexpr float DeadZone = 0.2f;       // of the stick's way

// The pointer to member is looked up in KeyboardFingers::g_Keys at each press, so a changed
// setting counts from the next press on.
struct ButtonRow {
  int button;
  Key key = Key::None;                 // in menus too
  Key ThumbKeys::*thumb = nullptr;          // and what the player set for this
};
constexpr ButtonRow Buttons[] = {
    {SDL_CONTROLLER_BUTTON_A, Key::Return, &ThumbKeys::tap}, {SDL_CONTROLLER_BUTTON_X, Key::None, &ThumbKeys::swipeDown},
    {SDL_CONTROLLER_BUTTON_B, Key::None, &ThumbKeys::swipeUp}, {SDL_CONTROLLER_BUTTON_START, Key::Escape},
    {SDL_CONTROLLER_BUTTON_DPAD_UP, Key::UpArrow}, {SDL_CONTROLLER_BUTTON_DPAD_DOWN, Key::DownArrow},
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, Key::LeftArrow}, {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, Key::RightArrow},
};

constexpr std::pair<Key, Vector2> Arrows[] = {
    {Key::UpArrow, {0, 1}}, {Key::DownArrow, {0, -1}}, {Key::LeftArrow, {-1, 0}}, {Key::RightArrow, {1, 0}}};
constexpr float PressesArrow = 0.7f, ReleasesArrow = 0.5f;   // or a hand that trembles would press twice

// Adding 0.5 before the cut rounds to the nearest: 0.5 gives 128, and 1 gives 255.5, which is cut
// to 255.
std::uint8_t ToByte(float part) { return static_cast<std::uint8_t>(Clamp01(part) * 255 + 0.5f); }

}  // namespace

class GamePads::Pad : public Joystick {
 public:
  // Takes over the opened controller; the destructor closes it.
  explicit Pad(SDL_GameController* controller) : m_Controller(controller) {
    hardwareTypeId = "pad";            // the system knows its buttons, or it would be no game controller
    motors = SDL_GameControllerHasRumble(controller) ? 2 : 0;
    hasLight = SDL_GameControllerHasLED(controller);
  }
  ~Pad() override { SDL_GameControllerClose(m_Controller); }

  SDL_JoystickID Id() const { return SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(m_Controller)); }

  // SDL sets both motors in one call, so the level of the other one is kept and sent again. The
  // motor must be 0 or 1, and the newest duration holds for both.
  void Vibrate(int motor, float level, float seconds) override {
    m_Levels[static_cast<std::size_t>(motor)] = Clamp01(level);
    m_End = seconds > 0 ? SDL_GetTicks64() + Milliseconds(seconds) : 0;
    auto strength = [&](std::size_t i) { return static_cast<std::uint16_t>(m_Levels[i] * 0xffff); };
    SDL_GameControllerRumble(m_Controller, strength(0), strength(1), seconds > 0 ? Milliseconds(seconds) : 0);
  }
  void StopVibration() override {
    m_Levels = {};
    SDL_GameControllerRumble(m_Controller, 0, 0, 0);
  }
  // The stored level outlasts the vibration, so the clock decides when it counts as 0.
  float LeftMotorLevel() const override { return m_End && SDL_GetTicks64() >= m_End ? 0 : m_Levels[0]; }

  void SetLight(const Color& color) override {
    const std::array light{ToByte(color.r), ToByte(color.g), ToByte(color.b)};
    // Compared as bytes, so a colour that changes too little to show costs no call.
    if (std::exchange(m_Light, light) != light) SDL_GameControllerSetLED(m_Controller, light[0], light[1], light[2]);
  }

  // SDL's vertical axis grows downwards, hence the minus. The dead zone goes by the length of the
  // push, not by each axis.
  Vector2 Stick() const {
    auto axis = [&](SDL_GameControllerAxis a) {
      return static_cast<float>(SDL_GameControllerGetAxis(m_Controller, a)) / SDL_JOYSTICK_AXIS_MAX;
    };
    const Vector2 way{axis(SDL_CONTROLLER_AXIS_LEFTX), -axis(SDL_CONTROLLER_AXIS_LEFTY)};
    return Length(way) < DeadZone ? Vector2() : ClampLength(way, 1);
  }

  std::vector<std::pair<int, Key>> held;   // by the buttons that are down: what a key is set to may change meanwhile

 private:
  // The added millisecond keeps a very short time from becoming 0: 0.0004 seconds give 1.
  static std::uint32_t Milliseconds(float seconds) { return static_cast<std::uint32_t>(seconds * 1000) + 1; }

  SDL_GameController* m_Controller;
  std::array<float, 2> m_Levels{};
  std::uint64_t m_End = 0;             // of the vibration; 0: it goes on
  std::array<std::uint8_t, 3> m_Light{};
};

GamePads::GamePads(std::function<void(Key, bool)> setKey, std::function<void(Vector2)> setStick)
    : m_SetKey(std::move(setKey)), m_SetStick(std::move(setStick)) {
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) 
    Log::Warning(std::string("Game pads do not work: ") + SDL_GetError());
}

GamePads::~GamePads() {
  // The pads leave InputPlayer first, so that clearing the list can close them while SDL's
  // subsystem still runs.
  for (const auto& pad : m_Pads) InputPlayer::Get().Disconnect(*pad);
  m_Pads.clear();
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void GamePads::Read(const SDL_Event& e) {
  // This event carries a device index, the others an instance id, so it has to be handled before
  // the search by id.
  if (e.type == SDL_CONTROLLERDEVICEADDED) return Open(e.cdevice.which);
  const bool isButton = e.type == SDL_CONTROLLERBUTTONDOWN || e.type == SDL_CONTROLLERBUTTONUP;
  const bool isAxis = e.type == SDL_CONTROLLERAXISMOTION;
  if (!isButton && !isAxis && e.type != SDL_CONTROLLERDEVICEREMOVED) return;
  const SDL_JoystickID id = isButton ? e.cbutton.which : isAxis ? e.caxis.which : e.cdevice.which;
  auto found = std::find_if(m_Pads.begin(), m_Pads.end(), [&](const auto& pad) { return pad->Id() == id; });
  if (found == m_Pads.end()) return;
  Pad& pad = **found;

  if (isAxis) {
    // The left stick's axes come first in SDL's numbering; the right stick and the triggers are
    // passed over.
    if (e.caxis.axis <= SDL_CONTROLLER_AXIS_LEFTY) MoveStick();
  } else if (isButton) {
    SetButton(pad, e.cbutton.button, e.type == SDL_CONTROLLERBUTTONDOWN);
  } else {
    // No button events follow from a pad that is gone, so its keys are released here. The erase
    // comes after the last use of `pad`, and the stick is worked out afresh without it.
    for (const ButtonRow& row : Buttons) SetButton(pad, row.button, false);
    InputPlayer::Get().Disconnect(pad);
    m_Pads.erase(found);
    MoveStick();
  }
}

void GamePads::Open(int device) {
  SDL_GameController* controller = SDL_GameControllerOpen(device);
  if (!controller) return;
  m_Pads.push_back(std::make_shared<Pad>(controller));
  InputPlayer::Get().Connect(m_Pads.back());
}

// The one that is pushed farthest counts: a second pad may lie about.
void GamePads::MoveStick() {
  Vector2 way;
  for (const auto& pad : m_Pads)
    if (const Vector2 stick = pad->Stick(); Length(stick) > Length(way)) way = stick;
  if (way != Vector2()) Input::g_PlaysWithPad = true;
  m_SetStick(way);
  for (std::size_t i = 0; i < m_Arrows.size(); ++i) {   // for menus; the game takes no notice of them
    // The product is the part of the push in the arrow's direction. A full diagonal gives 0.707
    // both ways and presses two arrows; at 0.6 a pressed arrow stays down, but no new one goes
    // down.
    const bool down = Dot(way, Arrows[i].second) > (m_Arrows[i] ? ReleasesArrow : PressesArrow);
    // Only changes are passed on, as Input keeps one state per key and a repeated release would
    // also lift a key that something else holds.
    if (std::exchange(m_Arrows[i], down) != down) Input::SetKey(Arrows[i].first, down);
  }
}

void GamePads::SetButton(Pad& pad, int button, bool down) {
  if (!down) {
    // Releases what was noted at the press, not what the table would give now.
    std::erase_if(pad.held, [&](const auto& held) {
      if (held.first == button) m_SetKey(held.second, false);
      return held.first == button;
    });
    return;
  }
  Input::g_PlaysWithPad = true;
  // While the player chooses, B does what Start does and presses Escape.
  const bool goesBack = button == SDL_CONTROLLER_BUTTON_B && KeyboardFingers::g_Task == KeyboardFingers::Task::Choose;
  const int meant = goesBack ? SDL_CONTROLLER_BUTTON_START : button;
  for (const ButtonRow& row : Buttons)
    for (Key key : {row.key, row.thumb ? KeyboardFingers::g_Keys.*row.thumb : Key::None})
      if (row.button == meant && key != Key::None) {
        // Noted under the real button, not under `meant`, or the release of B would not find its
        // Escape.
        pad.held.emplace_back(button, key);
        m_SetKey(key, true);
      }
}

}  // namespace platform
