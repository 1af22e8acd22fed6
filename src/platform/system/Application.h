#pragma once
// The program around the game: its options, the window or the run without one, and the loop over the frames.

#include <functional>
#include <string>

#include "platform/data/Json.h"

namespace platform {

enum class Beginning { Start, Menu, Game };     // with all that players see first; without signing in; at once

struct Program {
  std::string name;                           // of the program, and of the folder with the player's files
  std::string title;                          // of the window
  std::string runsAlready;                    // said to whoever starts it twice with the same files
  std::string firstScene;
  std::function<void(const std::string& name)> beginAt;   // a new game begins at this chapter
  std::function<void(Beginning)> begin;       // the first scene is there
  std::function<void(Json& line)> trace;      // adds what the game knows to each line of --trace
};

void Quit();   // the running program ends after this frame

int RunProgram(const Program& program, int argc, char** argv);   // the exit code: 2 for wrong arguments, 1 for failure

}  // namespace platform
