// The program: the game on its platform.

#include "core/Game.h"
#include "platform/Application.h"

namespace {

void Trace(platform::Json& line) {
  if (platform::SceneObject* girl = platform::World::FindByTag("Player")) {
    line.Set("x", girl->Position().x);
    line.Set("y", girl->Position().y);
  }
}

}  // namespace

int main(int argc, char** argv) {
  return platform::RunProgram({.name = "talvo", .title = "Talvo", .firstScene = "Boot", .trace = Trace}, argc, argv);
}
