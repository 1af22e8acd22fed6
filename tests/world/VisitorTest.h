#pragma once
// A level with the game's clock and somebody who comes to its areas and goes again. Areas lie about the origin.

#include "LoadLevel.h"
#include "Until.h"
#include "core/Utils.h"
#include "core/boot/MainManager.h"
#include "platform/physics/Collider.h"

namespace Talvo {

class VisitorTest : public testing::Test {
 protected:
  static std::string Area(const std::string& component) {
    return R"({"name": "Area", "id": "area", "components": [{"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [4, 4]}, )" +
           component + "]}";
  }
  void Start(const std::string& objects) {
    Utils::Time = 0;
    LoadLevel(R"([{"name": "Main", "components": [{"type": "MainManager"}]},
        {"name": "Camera", "tag": "MainCamera", "components": [{"type": "Camera"}, {"type": "CameraController"}]},
        {"name": "Visitor", "tag": "PlayerCollider", "layer": "Character", "position": [50, 0],
         "components": [{"type": "CircleCollider"}, {"type": "RigidBody", "m_BodyType": "Kinematic"}]}, )" + objects + "]");
    Wait(0.1f);
  }
  ~VisitorTest() override { World::Reset(); }

  void Go(float x) {
    World::FindByName("Visitor")->SetPosition({x, 0});
    Wait(0.02f);
  }
  void Enter() { Go(0); }
  void Leave() { Go(50); }
  static void Wait(float seconds) {
    for (int i = RoundToInt(seconds / 0.02f); i > 0; --i) World::Frame(0.02f);
  }
  static SceneObject* Named(std::string_view name) { return World::FindByName(name); }   // none while it is inactive
};

}  // namespace Talvo
