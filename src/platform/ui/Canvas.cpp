/*
 * Works out where rectangles lie and draws the canvases with all that is below them. A size
 * depends on the parent's size, so parents are always placed first: a single question climbs up
 * through PlaceWithParents, while DrawTree places each rectangle on its way down. Enabled canvases
 * stand in one static list sorted by order, and DrawAll draws those that belong to the given
 * camera.
 */
#include "platform/ui/Canvas.h"

#include <algorithm>

#include "platform/drawing/Screen.h"
#include "platform/scene/Runtime.h"
#include "platform/ui/Graphic.h"

namespace platform {

FIELDS(RectTransform, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta);
FIELDS(Canvas, referenceHeight, order, camera);
FIELDS(SafeArea);
FIELDS(CanvasGroup, alpha);

// --- places ----------------------------------------------------------------------------------------------------

void RectTransform::Place(const RectTransform* parent) {
  Vector2 outer = parent ? parent->m_Size : Vector2();
  Vector2 outerPivot = parent ? parent->pivot : Vector2();
  // Under a parent 1000 wide, anchors 0 and 1 with a sizeDelta of -20 give 980; equal anchors give
  // sizeDelta itself.
  m_Size = Scale(outer, anchorMax - anchorMin) + sizeDelta;
  Vector2 anchor = anchorMin + Scale(anchorMax - anchorMin, pivot);
  // Measured from the parent's pivot. With a parent 1000 wide, its pivot at 0.5, both anchors at 1
  // and an anchoredPosition of -30, x is 1000 * 0.5 - 30 = 470.
  Vector3 place(Scale(outer, anchor - outerPivot) + anchoredPosition, Object().LocalPosition().z);
  if (place != Object().LocalPosition()) Object().SetLocalPosition(place);
}

// Goes up as long as parents have a rectangle and places them from the top down, since Place reads
// the parent's m_Size.
void RectTransform::PlaceWithParents() {
  RectTransform* parent = Object().Parent() ? Object().Parent()->GetComponent<RectTransform>() : nullptr;
  if (parent) parent->PlaceWithParents();
  Place(parent);
}

Rect RectTransform::LocalRect() {
  PlaceWithParents();
  return {-pivot.x * m_Size.x, -pivot.y * m_Size.y, m_Size.x, m_Size.y};
}

std::array<Vector3, 4> RectTransform::WorldCorners() {
  Rect r = LocalRect();
  const SceneObject& o = Object();
  return {o.TransformPoint({r.x, r.y}), o.TransformPoint({r.x, r.yMax()}), o.TransformPoint({r.xMax(), r.yMax()}),
          o.TransformPoint({r.xMax(), r.y})};
}

void RectTransform::SetSize(Vector2 size) {
  const RectTransform* parent = Object().Parent() ? Object().Parent()->GetComponent<RectTransform>() : nullptr;
  // Called for its effect: it brings the parent's m_Size up to date for the next line. For a width
  // of 900 under a stretched parent of 1000, sizeDelta becomes -100.
  LocalRect();
  sizeDelta = size - Scale(parent ? parent->m_Size : Vector2(), anchorMax - anchorMin);
}

bool RectTransform::Contains(Vector2 pixel) {
  const Rect area = LocalRect();
  // The pixel is brought into the object's own space, which accounts for rotation and scale.
  // LocalRect must come before, as it also moves the object to its place.
  return area.Contains(Vector2(Object().InverseTransformPoint(Vector3(pixel))));
}

float Canvas::ScaleFactor() const { return referenceHeight > 0 ? View().height * (1 - 2 * Screen::g_Bars) / referenceHeight : 1; }

float Canvas::ScaleFactorOf(const Component& component) {
  const Canvas* canvas = component.Object().GetInParents<Canvas>();
  return canvas ? canvas->ScaleFactor() : 1;
}

Rect Canvas::View() const {
  const Rect part = camera ? camera->viewport : Rect{0, 0, 1, 1};
  const Vector2 size = camera ? camera->PictureSize() : Screen::Size();
  return {part.x * size.x, part.y * size.y, part.width * size.x, part.height * size.y};
}

void Canvas::Place(const RectTransform*) {
  const Rect view = View();
  float scale = ScaleFactor();
  // In units, not pixels: 3840 x 2160 at a scale of 2 is 1920 x 1080. The object's scale turns the
  // units of its children back into pixels.
  m_Size = Vector2(view.width, view.height) / scale;
  SceneObject& o = Object();
  Vector3 place(view.x + view.width * pivot.x, view.y + view.height * pivot.y);
  if (o.Position() != place) o.SetPosition(place);
  if (o.LocalScale().x != scale) o.SetLocalScale({scale, scale, scale});
}

void SafeArea::Place(const RectTransform* parent) {
  const Rect& safe = Screen::g_SafeArea;
  // Bars and unsafe edges overlap instead of adding up, so the larger counts: 0.05 and 0.1 leave
  // out 0.1. The anchors are parts of the parent, which therefore has to cover the whole canvas.
  anchorMin = {safe.x, Max(safe.y, Screen::g_Bars)};
  anchorMax = {safe.xMax(), Min(safe.yMax(), 1 - Screen::g_Bars)};
  anchoredPosition = sizeDelta = {};
  RectTransform::Place(parent);
}

// --- drawing ---------------------------------------------------------------------------------------------------

static std::vector<Canvas*> s_Canvases;   // enabled ones, in the order of drawing

// Takes the pointer out of the static list before the object is gone; without an entry this does
// nothing.
Canvas::~Canvas() { Canvas::OnDisable(); }
void Canvas::OnEnable() {
  auto above = [](const Canvas* a, const Canvas* b) { return a->order < b->order; };
  // A canvas of equal order goes behind those already there, so the one enabled later is drawn
  // over them.
  s_Canvases.insert(std::upper_bound(s_Canvases.begin(), s_Canvases.end(), this, above), this);
}
void Canvas::OnDisable() { std::erase(s_Canvases, this); }

void Canvas::DrawAll(Painter& painter, const Camera* camera) {
  for (Canvas* canvas : s_Canvases)
    if (canvas->camera == camera) DrawTree(painter, canvas->Object(), nullptr, 1);
}

void Canvas::DrawTree(Painter& painter, SceneObject& object, const RectTransform* parent, float alpha) {
  if (!object.ActiveInHierarchy()) return;
  RectTransform* rect = nullptr;
  // A pass of its own before drawing, because a group may stand after the graphic in the list and
  // must still fade it. Groups multiply on the way down: 0.5 inside 0.5 shows 0.25.
  for (const ComponentPtr& c : object.Components()) {
    if (auto* r = dynamic_cast<RectTransform*>(c.get())) rect = r;
    else if (auto* group = dynamic_cast<CanvasGroup*>(c.get()); group && group->Enabled()) alpha *= Clamp01(group->alpha);
  }
  // Leaves out everything below too, which is not placed then either.
  if (alpha <= 0) return;
  if (rect) {
    rect->Place(parent);
    Rect area{-rect->pivot.x * rect->m_Size.x, -rect->pivot.y * rect->m_Size.y, rect->m_Size.x, rect->m_Size.y};
    for (const ComponentPtr& c : object.Components())
      if (auto* graphic = dynamic_cast<Graphic*>(c.get()); graphic && graphic->Enabled() && graphic->color.a > 0)
        Guarded("Draw", *c, [&] {
          const Color shown = graphic->ShownColor();
          graphic->Draw(painter, area, shown.WithAlpha(shown.a * alpha));
        });
  }
  // Without a rectangle here the children get none as parent, just as PlaceWithParents stops at
  // such an object.
  for (SceneObject* child : object.Children()) DrawTree(painter, *child, rect, alpha);
}

}  // namespace platform
