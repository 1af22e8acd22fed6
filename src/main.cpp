// The program: the game on its platform.

#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "core/scenes/ChapterManager.h"
#include "platform/World.h"
#include "platform/animation/Graph.h"
#include "platform/system/Application.h"
#include "presentation/camera/CameraController.h"
#include "publisher/sdk/LocalAccount.h"
#include "publisher/services/LocalGameService.h"

namespace {

// The chapter check runs for each kind of beginning, provided that there is a chapter manager.
void Begin(platform::Beginning beginning) {
  if (const Talvo::ChapterManager* chapters = Talvo::MainManager::ChapterManager()) chapters->CheckFirstChapter();
  namespace World = platform::World;
  // For Beginning::Game the boot object is not even looked up, so its graph keeps the start state
  // that it has.
  platform::SceneObject* boot = beginning == platform::Beginning::Game ? nullptr : World::FindByName("BootFSM");
  if (boot) boot->GetComponent<platform::Graph>()->SetStartState("Logos");
  if (beginning == platform::Beginning::Start) World::Instantiate(World::LoadTemplate("templates/account/Session.json"));
}

// Adds to the line what exists at the moment. Without a camera, a character or a context machine
// the matching fields are missing, so a reader of the trace must not count on them.
void Trace(platform::Json& line) {
  if (Talvo::CameraController* camera = Talvo::MainManager::MainCamera()) {
    line.Set("cameraX", camera->Position().x);
    line.Set("cameraY", camera->Position().y);
    line.Set("cameraZ", camera->Position().z);
  }
  Talvo::CharacterComponent* girl = Talvo::MainManager::MainCharacter();
  if (!girl) return;
  line.Set("x", girl->Position().x);
  line.Set("y", girl->Position().y);
  // A character without a context machine still leaves its position in the line.
  if (!girl->ContextFSM()) return;
  line.Set("context", platform::NameOf(girl->ContextFSM()->GetCurrentState()));
  line.Set("state", girl->ContextFSM()->GetCurrentCustomStateName());
}

}  // namespace

int main(int argc, char** argv) {
  // These three calls come before RunProgram, so that what they set up is in place when the first
  // scene starts.
  Talvo::NameGameLayers();
  Talvo::LocalAccount::StandIn();
  Talvo::LocalGameService::StandIn();
  // The beginAt callback only stores the chapter; it is Begin that later calls CheckFirstChapter.
  return platform::RunProgram({.name = "talvo", .title = "Talvo",
                               .runsAlready = "游戏已经在运行了。\nThe game is running already.", .firstScene = "Boot",
                               .beginAt = [](auto& chapter) { Talvo::ChapterManager::g_FirstChapter = chapter; },
                               .begin = Begin, .trace = Trace}, argc, argv);
}
