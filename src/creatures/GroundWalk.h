#pragma once
// Moving a creature's body along a ground line.

#include "core/lines/CustomEdgeCollider.h"

namespace Talvo {

// Puts it onto the line, its foot at the nearest point and itself `height` above, turned to the slope. The foot
// decides: a body that leans would never come over a hilltop.
void StandOnLine(SceneObject& body, const CustomEdgeCollider* line, float height);

// Walks from segment to segment. A body that comes to the end of the line, or before a segment that is too steep, stays
// there; it turns slowly to the slope that it is on.
struct GroundWalk {
  const CustomEdgeCollider* line;
  float height;                  // of the body above the line
  float maxSlope;                // degrees
  float turn;                    // radians that it may turn by in this frame

  void Move(SceneObject& body, int& segment, float distance, Vector3 from, float direction) const;
};

}  // namespace Talvo
