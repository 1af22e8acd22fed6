#pragma once
// A girl at x = -50, and a volume from x = 0 to 10 that is 4 high and carries the components of the test.

#include "LoadLevel.h"
#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class VolumeTest : public testing::Test {
 protected:
  void Load(const std::string& components, const std::string& more = "") {
    LoadLevel(R"([{"components": [{"type": "MainManager"}]},
      {"tag": "MainCamera", "components": [{"type": "Camera", "backgroundColor": [0, 0, 0]}, {"type": "CameraController"},
                                           {"type": "PostFX"}]},
      {"name": "Girl", "tag": "Player", "position": [-50, 0], "components": [{"type": "CharacterComponent"},
                                                                                {"type": "RigidBody", "m_BodyType": "Kinematic"}],
       "children": [{"tag": "PlayerCollider", "components": [{"type": "CircleCollider", "m_Radius": 0.1},
                                                             {"type": "SpriteRenderer"}]}]},
      {"name": "Volume", "id": "volume", "position": [5, 0], "components": [
        {"type": "BoxCollider", "m_IsTrigger": true, "m_Size": [10, 4]}, )" +
              components + "]}" + more + "]");
    GoTo({-50, 0});
  }
  template <class T>
  static T& Get(const std::string& object = "Volume") { return *World::FindByName(object)->GetComponent<T>(); }
  static void GoTo(Vector2 position) {
    MainManager::MainCharacter()->Object().SetPosition(position);
    Frames(2);   // contacts come in the physics steps, her position with the frame
  }
  static void Frames(int count) {
    while (count-- > 0) World::Frame(0.02f);
  }
  ~VolumeTest() override { World::Reset(); }
};

}  // namespace Talvo
