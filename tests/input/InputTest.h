/*
 * Loads a level that holds the main manager, switches its input to play and steps the world frame
 * by frame at a rate the test may change. Tests put touches or keys into the shared input and then
 * step a frame, since they are read only there. The world, the touches and the player's input
 * outlive a test, so they are cleared after each one.
 */
#pragma once
// The game's input with a finger on it: steps whole frames at a chosen rate.

#include "LoadLevel.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/drawing/Screen.h"
#include "platform/system/Clock.h"

using namespace Talvo;
using InputAction = CustomInputManager::InputAction;
using InputState = CustomInputManager::InputState;
using InputMaps = CustomInputManager::InputMaps;
using MoveType = TouchInfo::MoveType;

struct InputTest : testing::Test {
  int framesPerSecond = 30;
  // Belongs to the loaded level, so each Load fetches it anew.
  CustomInputManager* input = nullptr;

  void SetUp() override { Load("[]"); }
  void TearDown() override {
    World::Reset();
    Input::Reset();
    InputPlayer::Get() = {};
  }

  // Objects beside the manager, as level data.
  void Load(std::string objects) {
    // Puts the manager first in the array. The comma is left out for an empty one, where it would
    // break the JSON.
    LoadLevel(objects.insert(1, std::string(R"({"components": [{"type": "MainManager"}]})") + (objects == "[]" ? "" : ",")));
    Begin();
  }
  void Begin() {
    input = MainManager::InputManager();
    input->SetActiveInputMap(InputMaps::InGame);
    Frame();
  }

  void Frame(int count = 1) {
    while (count-- > 0) World::Frame(1.0f / static_cast<float>(framesPerSecond));
  }
  void Wait(float seconds) { Frame(RoundToInt(seconds * static_cast<float>(framesPerSecond))); }

  void Tap(Vector2 position) {   // its last frame is the current one
    Input::TouchDown(1, position);
    Frame();
    Input::TouchUp(1, position);
    Frame();
  }

  InputState State(InputAction action) const {
    // The first answer that holds wins, so a new press is not reported as merely held.
    return input->IsActionJustPressed(action)    ? InputState::JustPressed
           : input->IsActionPressed(action)      ? InputState::Pressed
           : input->IsActionJustReleased(action) ? InputState::Released
                                                 : InputState::NotPressed;
  }
};
