#pragma once
// The picture that is being made, and the camera that draws it: what renderers, painter and window share.

#include <vector>

#include "platform/drawing/Rasterizer.h"

namespace platform {

class GraphicsCard;
class Renderer;

struct GraphicsDevice {
  Picture picture;

  // --- the camera that is being drawn ---
  Vector3 eye;
  Vector2 center;                       // of its view, pixels
  Rect area;                            // its part of the picture, pixels from the top left
  float nearPlane = 0;
  float pixelsAtOne = 0;                // pixels to a world unit at distance 1, or everywhere without perspective
  bool perspective = false;

  static GraphicsDevice& Get();

  // Draws all that the cameras see. With a card the picture stays there, else it goes into `pixels`; with the marks of
  // what they hold, false when nothing is new.
  bool DrawAll(GraphicsCard* card, bool soft, std::vector<std::uint32_t>& pixels, BandMarks* marks = nullptr);
  void FindVisible();

  // A round wave pushes what was drawn so far outward, by up to `strength` parts of its radius.
  void Bend(const Vector3& middle, float radius, float strength);

  Vector2 ToPixels(const Vector3& seen) const { return center + Vector2(seen.x, -seen.y) * ScaleAt(seen.z); }
  void ToPixels(Cutout& cutout, float distance) const {   // its places
    cutout.origin = ToPixels(Vector3(Vector2(cutout.origin - eye), distance));
    cutout.reach = Max(cutout.reach, 1e-3f) * ScaleAt(distance);
  }
  float ScaleAt(float distance) const { return perspective ? pixelsAtOne / Max(distance, 1e-6f) : pixelsAtOne; }

 private:
  struct Item {
    int layer, order;
    float z;
    std::uint32_t serial;
    Renderer* renderer;
  };
  void Collect(const Camera& camera, std::uint32_t markSeen);
  void LookThrough(const Camera& camera);
  void DrawCamera(Camera& camera);
  void DrawInterface(const Camera* camera);

  std::vector<Item> m_Items;
  std::vector<std::shared_ptr<Texture>> m_Targets;
  std::uint32_t m_Phase = 0;            // counts the drawing phases
};

}  // namespace platform
