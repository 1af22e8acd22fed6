/*
 * Spans a line between two points and fits its texture to the length.
 */
#include "core/boids/StarLine.h"

#include "core/Game.h"
#include "platform/math/Random.h"

namespace Talvo {

void SpanStarLine(LineRenderer& line, const Vector3& head, const Vector3& tail) {
  constexpr float TextureLength = 2.56f;   // in world units
  static const int MainTex = PropertyId("_MainTex");
  line.positions.resize(2);
  line.positions[0] = head;
  line.positions[1] = tail;
  Material& material = line.GetMaterial();
  // A line of 5.12 units gets a scale of 2, so the texture is not stretched with the length.
  material.SetTextureScale(MainTex, {Distance(head, tail) / TextureLength, 1});
  material.SetTextureOffset(MainTex, {0.8f * Random::Shared().Value(), 0});
}

}  // namespace Talvo
