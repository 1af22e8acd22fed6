/*
 * Carries what the program was started with as plain values, whose defaults hold for everything
 * the command line leaves out, and declares the function that fills them and the error it throws.
 */
#pragma once
// What the program was started with.

#include <optional>
#include <stdexcept>
#include <string>

#include "platform/drawing/Graphics.h"
#include "platform/system/Application.h"

namespace platform {

class UsageError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

struct Options {
  bool help = false, headless = false, log = false;
  // Empty unless --menu or --start was given.
  std::optional<Beginning> beginning;
  // 0 stands for not given.
  int frames = 0;
  int framesPerSecond = 30;
  int width = 1280, height = 720;
  int seed = 1;
  int screenshotEvery = 0;
  Graphics::Filler filler = Graphics::Filler::Best;
  std::string touches, screenshot, sound, trace, data, save, scene, chapter;
};

Options ReadOptions(int argc, char** argv);   // throws UsageError
void PrintHelp(const std::string& program);

}  // namespace platform
