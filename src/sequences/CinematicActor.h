#pragma once

#include "core/Game.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

// Stands for somebody in a cutscene, who is away meanwhile.
class CinematicActor : public Component {
  COMPONENT(CinematicActor, Component);

 public:
  NESTED_ENUM_TABLE(Character, MainCharacter = 0, BirdBoss = 1);
  Character Actor = Character::MainCharacter;

  void StartCinematic(std::shared_ptr<Sprite> sprite, const Vector3& position);
  const Vector3& GetPosition() const { return Position(); }

 private:
  Ref<SpriteRenderer> m_SpriteRenderer;
};

namespace TimelineUtils {
SceneObject* GetMainCharacter();
}

}  // namespace Talvo
