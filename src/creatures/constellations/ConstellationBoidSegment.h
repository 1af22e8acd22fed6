#pragma once

#include <memory>

#include "core/Game.h"
#include "platform/drawing/Renderer.h"

namespace Talvo {

// A line of a constellation and the star at its end: a joint, or at the very end a tail.
class ConstellationBoidSegment {
 public:
  // A copy of the template, with its children "Join", "Tail" and "Segment" (the line).
  ConstellationBoidSegment(const SceneObject& original, SceneObject* parent, const Vector3& head, const Vector3& tail,
                           std::shared_ptr<Material> material);

  void SetPosition(const Vector3& head, const Vector3& tail);
  void SetAsTail(bool isTail);
  void SetOrderInLayer(int order);
  int GetOrderInLayer() const;           // of the joint
  void SetOpacity(float alpha);

 protected:
  void Place(const Vector3& head, const Vector3& tail);
  void TurnTail();

  Ref<SceneObject> m_SegmentObjectGroup;
  Ref<SpriteRenderer> m_Join, m_Tail;
  Ref<LineRenderer> m_SegmentLine;
  bool m_IsTail = false;
  Vector3 m_Dir;                         // towards the head
};

// A simpler one, which does not shimmer: soft light, joints all of one size.
class NewConstellationBoidSegment : public ConstellationBoidSegment {
 public:
  NewConstellationBoidSegment(const SceneObject& original, const Vector3& head, const Vector3& tail);
  void SetPosition(const Vector3& head, const Vector3& tail) { Place(head, tail); }
};

}  // namespace Talvo
