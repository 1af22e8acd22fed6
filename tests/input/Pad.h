#pragma once
// A game pad that only remembers how it vibrates.

#include "platform/input/InputMapping.h"

struct Pad : platform::Joystick {
  float level = 0, seconds = -1;
  Pad() { hardwareTypeId = "pad", motors = 2; }
  void Vibrate(int, float newLevel, float newSeconds) override { level = newLevel, seconds = newSeconds; }
  void StopVibration() override { level = 0; }
  float LeftMotorLevel() const override { return level; }
  bool IsEndless() const { return level > 0 && seconds == 0; }   // until somebody stops it
  void SetLight(const platform::Color&) override {}
};
