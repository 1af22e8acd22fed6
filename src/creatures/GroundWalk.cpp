/*
 * Places a body on a ground line or walks it along one. Move spends the distance from vertex to
 * vertex and leaves the segment it reached in the caller's variable for the next call.
 */
#include "creatures/GroundWalk.h"

namespace Talvo {

void StandOnLine(SceneObject& body, const CustomEdgeCollider* line, float height) {
  if (!line) return;
  const Vector2 foot(body.Position() - body.Up() * height);
  const CustomEdgeCollider::PointAndNormal ground = line->GetClosestPointAndNormalAtPosition(foot);
  body.SetUp(ground.normal);
  // Uses the up direction that was just set, so the height is measured along the slope's normal.
  body.SetPosition(ground.point + body.Up() * height);
}

void GroundWalk::Move(SceneObject& body, int& segment, float distance, Vector3 from, float direction) const {
  if (!line || line->GetPointsCount() < 2) return;
  const bool forward = direction >= 0;
  const Vector3 aboveGround = body.Up() * height;
  for (;;) {
    const Vector3 vertex = Vector3(line->GetWorldPositionAtIndex(forward ? segment + 1 : segment)) + aboveGround;
    const float way = Distance(from, vertex);
    if (way >= distance) {
      body.SetPosition(MoveTowards(from, vertex, distance));
      return body.SetUp(RotateTowards(body.Up(), line->GetNormalAtIndex(segment), turn, 1));
    }
    const int next = segment + (forward ? 1 : -1);
    // Segment i joins points i and i + 1, so 4 points make segments 0 to 2.
    const bool ends = next < 0 || next >= line->GetPointsCount() - 1;
    if (ends || Angle(line->GetNormalAtIndex(next), {0, 1}) > maxSlope) return body.SetPosition(vertex);
    segment = next;
    // With 3 to go and the vertex 2 away, 1 is left for the next segment.
    distance -= way;
    from = vertex;
  }
}

}  // namespace Talvo
