#pragma once
// Grass and flowers that grow along the line of the EdgeCollider on the same object, wherever one could stand. They
// bend in the air a little, each in its own time.

#include "core/Game.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

class GrassOnLine : public Renderer {
  COMPONENT(GrassOnLine, Renderer);

 public:
  struct Plant {
    std::shared_ptr<Sprite> sprite;    // all from one picture
    Color color = Color::White;
    RECORD(Plant);
  };

  Bounds3 WorldBounds() const override;
  void Draw(Painter& painter) override;

 private:
  void Grow() const;

  std::vector<Plant> plants;           // as many of each
  float distance = 1;                  // between two, more or less
  Vector2 size{0.55f, 0.95f};          // from .. to, of the sprite's own
  int seed = 1;

  mutable Mesh m_Mesh;                 // four vertices a plant, the upper two last
  mutable std::vector<Vector3> m_Upright;
  mutable bool m_Grown = false;
  mutable Bounds3 m_Extent;
};

}  // namespace Talvo
