/*
 * Keeps the parts of one stretch in step: a line from head to tail and, at the tail end, either a
 * join or a tail sprite. The constructor copies the template, finds the children and places them;
 * later moves pass through Place, which renews m_Dir for TurnTail. A child may be absent, so each
 * is checked before use.
 */
#include "creatures/constellations/ConstellationBoidSegment.h"

#include "core/boids/StarLine.h"
#include "platform/math/Random.h"

namespace Talvo {

ConstellationBoidSegment::ConstellationBoidSegment(const SceneObject& original, SceneObject* parent, const Vector3& head,
                                                   const Vector3& tail, std::shared_ptr<Material> material)
    : m_SegmentObjectGroup(&World::Instantiate(original, tail, {}, parent)) {
  SceneObject& group = *m_SegmentObjectGroup;
  if (parent) group.SetLocalScale({1, 1, 1});
  if (SceneObject* join = group.Child("Join")) m_Join = join->GetComponent<SpriteRenderer>();
  if (SceneObject* end = group.Child("Tail")) m_Tail = end->GetComponent<SpriteRenderer>();
  if (SceneObject* line = group.Child("Segment")) m_SegmentLine = line->GetComponent<LineRenderer>();
  if (m_SegmentLine) {
    if (material) m_SegmentLine->materials = {std::move(material)};
    m_SegmentLine->sortingLayer = SortingLayer::Character;
  }
  // Only a segment with a parent varies the size of its join, by up to a quarter either way; the
  // simpler kind passes no parent and keeps the template's size.
  if (m_Join && parent) m_Join->Object().SetLocalScale(m_Join->Object().LocalScale() * Random::Shared().Range(0.75f, 1.25f));
  Place(head, tail);
  SetAsTail(false);
}

NewConstellationBoidSegment::NewConstellationBoidSegment(const SceneObject& original, const Vector3& head,
                                                         const Vector3& tail)
    : ConstellationBoidSegment(original, nullptr, head, tail, std::make_shared<Material>("Particles/Additive (Soft)")) {}

void ConstellationBoidSegment::SetPosition(const Vector3& head, const Vector3& tail) {
  Place(head, tail);
  // SetPosition is not virtual, so the simpler kind skips this span only when it is called by its
  // own type.
  if (m_SegmentLine) SpanStarLine(*m_SegmentLine, head, tail);
}

void ConstellationBoidSegment::Place(const Vector3& head, const Vector3& tail) {
  m_Dir = Normalize(head - tail);
  if (m_SegmentLine) m_SegmentLine->positions = {head, tail};
  if (m_Join) m_Join->Object().SetPosition(tail);
  if (m_Tail) m_Tail->Object().SetPosition(tail);
  if (m_IsTail) TurnTail();
}

void ConstellationBoidSegment::TurnTail() {
  // With the head straight above the tail, m_Dir is (0, 1) and the angle is 90 degrees.
  if (m_Tail) m_Tail->Object().SetRotation(Quaternion::AroundZ(std::atan2(m_Dir.y, m_Dir.x) * RadToDeg));
}

void ConstellationBoidSegment::SetAsTail(bool isTail) {
  m_IsTail = isTail;
  if (m_Tail) m_Tail->Object().SetActive(isTail);
  if (m_Join) m_Join->Object().SetActive(!isTail);
  // Place does not turn a hidden tail, so its angle may be stale until now.
  if (isTail) TurnTail();
}

void ConstellationBoidSegment::SetOrderInLayer(int order) {
  for (Renderer* part : {static_cast<Renderer*>(m_Join), static_cast<Renderer*>(m_Tail), static_cast<Renderer*>(m_SegmentLine)})
    if (part) part->sortingOrder = order;
}

int ConstellationBoidSegment::GetOrderInLayer() const { return m_Join ? m_Join->sortingOrder : 0; }

void ConstellationBoidSegment::SetOpacity(float alpha) {
  if (m_Tail) m_Tail->color.a = alpha;
  if (m_Join) m_Join->color.a = alpha;
  // The line takes the join's whole colour, so the join's alpha has to be set before it.
  if (m_SegmentLine) m_SegmentLine->startColor = m_SegmentLine->endColor = m_Join ? m_Join->color : Color::White.WithAlpha(alpha);
}

}  // namespace Talvo
