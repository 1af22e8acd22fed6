#pragma once
// The girl of the game on ground lines made by the test, played by touches at any frame rate.

#include <functional>
#include <map>
#include <sstream>

#include "LoadLevel.h"
#include "Until.h"
#include "character/CharacterComponent.h"
#include "character/MainCharacterContextFSM.h"
#include "character/controller/CharacterController2D.h"
#include "core/GameLayers.h"
#include "core/boot/MainManager.h"
#include "input/CustomInputManager.h"
#include "platform/input/Input.h"
#include "platform/input/TouchScript.h"
#include "save/progress/PlayerProgressionManager.h"

namespace Talvo {

class GirlTest : public testing::Test {
 public:
  // A ground line; `edge` holds fields of every vertex.
  static std::string Line(const std::vector<Vector2>& points, const std::string& edge = "") {
    std::string vertices;
    for (Vector2 p : points)
      vertices += (vertices.empty() ? "" : ",") + ("{\"Position\":[" + std::to_string(p.x)) + "," +
                  std::to_string(p.y) + "]" + (edge.empty() ? "" : "," + edge) + "}";
    return R"({"name": "Line", "layer": "Ground", "components": [{"type": "CustomEdgeCollider", "m_Points": [)" +
           vertices + "]}]}";
  }

 protected:
  void TearDown() override {
    World::Reset();
    Input::Reset();
  }

  // She stands at `position`, with the power of agility.
  void Start(const std::string& world, Vector2 position = {}, int fps = 60) {
    Input::Reset();
    NameGameLayers();
    // Kept from one start to the next, with the pictures.
    static const auto controller = AnimatorController::Load("animations/Girl_Controller.json");
    LoadLevel("[" + world + "]");
    framesPerSecond = fps;
    SceneObject& object = World::Instantiate(World::LoadTemplate("templates/Girl.json"), Vector3(position));
    World::Create("Main").AddComponent<MainManager>();
    girl = object.GetComponent<CharacterComponent>();
    girl->Animator()->SetController(controller);
    fsm = girl->ContextFSM();
    body = girl->Controller();
    MainManager::PlayerProgression()->UnlockPower(CharacterPower::Agility, false);
    MainManager::InputManager()->SetActiveInputMap(CustomInputManager::InputMaps::InGame);
    Wait(0.2f);
  }

  void Frame() { World::Frame(1.0f / static_cast<float>(framesPerSecond)); }
  void Wait(float seconds) {
    for (int i = RoundToInt(seconds * static_cast<float>(framesPerSecond)); i > 0; --i) Frame();
  }

  void WaitFor(CharacterStates context) {
    Until([&] { return fsm->IsInContext(context); }, [&] { Frame(); });
  }

  // Touch scripts of several fingers as one: their lines in the order of time.
  static std::string Together(const std::string& touches) {
    std::multimap<int, std::string> lines;
    std::istringstream in(touches);
    for (std::string line; std::getline(in, line);) lines.emplace(std::stoi(line), line);
    std::string script;
    for (const auto& [frame, line] : lines) script += line + "\n";
    return script;
  }

  // Plays a touch script whose frames are sixtieths of a second, and calls `watch` after each frame.
  void Play(const std::string& touches, float seconds, const std::function<void()>& watch = {}) {
    TouchScript script = TouchScript::Parse(Together(touches), "touches");
    for (int i = 0; i < RoundToInt(seconds * static_cast<float>(framesPerSecond)); ++i) {
      script.Play(static_cast<std::uint64_t>(i * 60 / framesPerSecond));
      Frame();
      if (watch) watch();
    }
  }

  // The contexts that she passes while that is played. On the way she never leaps.
  std::string Pass(const std::string& touches, float seconds) {
    std::string contexts;
    CharacterStates current = fsm->GetCurrentState();
    Vector2 position(girl->Position());
    Play(touches, seconds, [&] {
      const Vector2 last = std::exchange(position, Vector2(girl->Position()));
      EXPECT_LT(Distance(position, last), 0.1f + 21.0f / static_cast<float>(framesPerSecond))
          << NameOf(fsm->GetCurrentState()) << " " << State() << " at " << last.x << " " << last.y;
      if (std::exchange(current, fsm->GetCurrentState()) == current) return;
      contexts += (contexts.empty() ? "" : " ") + NameOf(current);
    });
    return contexts;
  }

  std::string State() const { return fsm->GetCurrentCustomStateName(); }

  int framesPerSecond = 60;
  CharacterComponent* girl = nullptr;
  MainCharacterContextFSM* fsm = nullptr;
  CharacterController2D* body = nullptr;
};

}  // namespace Talvo
