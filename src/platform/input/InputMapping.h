#pragma once
// Which keys stand for which actions, in maps that are switched on and off as a whole, and the game pads of the player.

#include <memory>
#include <string>
#include <vector>

#include "platform/Ref.h"
#include "platform/input/Input.h"
#include "platform/scene/LiveList.h"

namespace platform {

ENUM_TABLE(AxisSign, Positive = 0, Negative = 1);   // the direction in which a key moves its action

struct KeyBinding {
  int action = -1;
  AxisSign sign = AxisSign::Positive;
  Key key = Key::None;
  float heldFor = -1;       // seconds; below 0 while the key is up
  bool repeats = false;     // in this frame
};

struct KeyboardMap {
  int category = 0;
  bool enabled = false;
  std::vector<KeyBinding> bindings;

  KeyBinding* Find(int action, AxisSign sign);   // the first one
  void Remove(int action);
};

// Waits for the key that the player presses next and binds it to an action. Whoever had that key in the same map loses
// it.
class KeyCapture {
 public:
  enum class Result { Waiting, Bound, TimedOut };
  float timeout = 5;                // seconds of real time
  bool (*accepts)(Key key) = nullptr;

  bool Start(KeyboardMap* map, int action, AxisSign sign);   // false without a map; an action that has no key may get one
  Result Update(float seconds);     // once a frame while it is listening
  void Stop() { m_Map = nullptr; }
  bool IsListening() const { return m_Map != nullptr; }

 private:
  KeyboardMap* m_Map = nullptr;
  int m_Action = -1;
  AxisSign m_Sign = AxisSign::Positive;
  float m_Waited = 0;
  Key m_BegunBy = Key::None;        // the press that chose the action is not yet its new key
};

class Joystick {
 public:
  std::string hardwareTypeId;       // "" for a kind that nobody knows
  int motors = 0;                   // 0: cannot vibrate
  bool hasLight = false;

  virtual ~Joystick() = default;
  virtual void Vibrate(int motor, float level, float seconds) = 0;   // 0 seconds: until stopped
  virtual void StopVibration() = 0;
  virtual float LeftMotorLevel() const = 0;
  virtual void SetLight(const Color& color) = 0;
};

class JoystickListener {
 public:
  virtual ~JoystickListener() = default;
  virtual void OnJoystickConnected(Joystick& joystick) = 0;
  virtual void OnJoystickDisconnected() {}
};

class InputPlayer {
 public:
  static InputPlayer& Get();

  bool isReady = true;
  std::vector<KeyboardMap> keyboardMaps;
  std::vector<std::shared_ptr<Joystick>> joysticks;
  LiveList<Ref<JoystickListener>> joystickListeners;

  KeyboardMap* FindKeyboardMap(int category);
  void EnableMaps(int category, bool enabled);

  // Of the keys in enabled maps.
  bool IsHeld(int action, AxisSign sign) const;
  bool IsPressed(int action, AxisSign sign) const;     // went down in this frame
  bool IsRepeated(int action, AxisSign sign) const;    // when pressed, then again and again while held
  bool IsAnyHeld() const;
  float Axis(int action) const;                        // -1..1

  void Connect(std::shared_ptr<Joystick> joystick);
  void Disconnect(const Joystick& joystick);
  void Remove(const Joystick& joystick);               // it stays connected, but the player does not use it

  void Update(float seconds);                          // once a frame, before the queries
  void StopRepeats();                                  // of what is held, until it is pressed anew

 private:
  template <class F>
  bool Any(F&& f) const;
};

}  // namespace platform
