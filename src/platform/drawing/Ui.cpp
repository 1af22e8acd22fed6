/*
 * Places nested rectangles and draws what lies in them, canvas by canvas. Canvases enter
 * s_Canvases when enabled and leave it when disabled; DrawAll walks that list, and DrawTree
 * descends from each canvas, handing down the parent's rectangle and the alpha gathered so far. A
 * rectangle's place depends on its parent's m_Size, so parents must be placed first: DrawTree does
 * so on its way down, while LocalRect and WorldCorners climb to the parents themselves. The menu
 * selection at the end is separate from all this.
 */
#include "platform/drawing/Ui.h"

#include <algorithm>

#include "platform/drawing/Screen.h"
#include "platform/scene/Runtime.h"

namespace platform {

FIELDS(RectTransform, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta);
FIELDS(Canvas, referenceHeight, order);
FIELDS(CanvasGroup, alpha);
FIELDS(Graphic, color);
FIELDS(Image, sprite);
FIELDS(Button, onClick);

// --- places ----------------------------------------------------------------------------------------------------

void RectTransform::Place(const RectTransform* parent) {
  // Without a parent rectangle the outer size is zero, so sizeDelta alone is the size and
  // anchoredPosition the place.
  Vector2 outer = parent ? parent->m_Size : Vector2();
  Vector2 outerPivot = parent ? parent->pivot : Vector2();
  // Anchors 0 and 1 in a parent 200 wide with a sizeDelta of -20 give 180.
  m_Size = Scale(outer, anchorMax - anchorMin) + sizeDelta;
  // The anchor point is then measured from the parent's pivot, where the parent object's origin
  // lies. For a parent 200 wide with pivot 0.5, and both anchors and the own pivot at 1, an
  // anchoredPosition of -10 gives 0.5 * 200 - 10 = 90: the right edge ends 10 inside the parent's.
  Vector2 anchor = anchorMin + Scale(anchorMax - anchorMin, pivot);
  Vector3 place(Scale(outer, anchor - outerPivot) + anchoredPosition, Object().LocalPosition().z);
  if (place != Object().LocalPosition()) Object().SetLocalPosition(place);
}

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

float Canvas::ScaleFactor() const {
  return referenceHeight > 0 ? static_cast<float>(Screen::Height()) / referenceHeight : 1;
}

void Canvas::Place(const RectTransform*) {
  Vector2 screen{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  float scale = ScaleFactor();
  // With 1080 units on a screen of 3840 x 2160 the scale is 2 and the size 1920 x 1080 units. The
  // position is in pixels, at the pivot's part of the screen, which brings the bottom left corner
  // to 0, 0.
  m_Size = screen / scale;
  SceneObject& o = Object();
  Vector3 place(Scale(screen, pivot));
  if (o.Position() != place) o.SetPosition(place);
  if (o.LocalScale().x != scale) o.SetLocalScale({scale, scale, scale});
}

// --- drawing ---------------------------------------------------------------------------------------------------

static std::vector<Canvas*> s_Canvases;   // enabled ones, in the order of drawing

// The list holds bare pointers, so a canvas must be out of it before it is gone. Erasing one that
// has already left does nothing.
Canvas::~Canvas() { Canvas::OnDisable(); }
void Canvas::OnEnable() {
  auto above = [](const Canvas* a, const Canvas* b) { return a->order < b->order; };
  // Behind those of equal order, so among them the one enabled last is drawn on top.
  s_Canvases.insert(std::upper_bound(s_Canvases.begin(), s_Canvases.end(), this, above), this);
}
void Canvas::OnDisable() { std::erase(s_Canvases, this); }

void Canvas::DrawAll(Painter& painter) {
  // Nothing drawn here may enable or disable a canvas, since that would change the list during the
  // walk.
  for (Canvas* canvas : s_Canvases) DrawTree(painter, canvas->Object(), nullptr, 1);
}

void Canvas::DrawTree(Painter& painter, SceneObject& object, const RectTransform* parent, float alpha) {
  if (!object.ActiveInHierarchy()) return;
  RectTransform* rect = nullptr;
  // A pass of its own before drawing, because a CanvasGroup may come after the graphics it fades.
  // Alphas multiply down the tree: 0.5 within 0.5 gives 0.25.
  for (const ComponentPtr& c : object.Components()) {
    if (auto* r = dynamic_cast<RectTransform*>(c.get())) rect = r;
    else if (auto* group = dynamic_cast<CanvasGroup*>(c.get()); group && group->Enabled()) alpha *= Clamp01(group->alpha);
  }
  // A fully faded branch is not placed either; LocalRect still gives current values, since it
  // places on demand.
  if (alpha <= 0) return;
  if (rect) {
    rect->Place(parent);
    Rect area{-rect->pivot.x * rect->m_Size.x, -rect->pivot.y * rect->m_Size.y, rect->m_Size.x, rect->m_Size.y};
    for (const ComponentPtr& c : object.Components())
      if (auto* graphic = dynamic_cast<Graphic*>(c.get()); graphic && graphic->Enabled() && graphic->color.a > 0)
        Guarded("Draw", *c, [&] { graphic->Draw(painter, area, graphic->color.WithAlpha(graphic->color.a * alpha)); });
  }
  // After the object's own graphics, so children lie over them. An object without a RectTransform
  // hands down none, and its children are placed as if they had no parent rectangle.
  for (SceneObject* child : object.Children()) DrawTree(painter, *child, rect, alpha);
}

void Image::Draw(Painter& painter, const Rect& r, const Color& tint) {
  static constexpr std::array Quad{0, 1, 2, 0, 2, 3};
  const Vector3 corners[] = {{r.x, r.y}, {r.xMax(), r.y}, {r.xMax(), r.yMax()}, {r.x, r.yMax()}};
  if (!sprite) return painter.Draw({.vertices = corners, .indices = Quad, .tint = tint}, &Object());
  // An atlas that is not there yet leaves the picture out of this frame; the next Draw asks again.
  if (!sprite->Ready()) sprite->RequestAtlas();
  if (!sprite->Ready()) return;
  const Rect uv = sprite->UvRect();
  const Vector2 uvs[] = {{uv.x, uv.y}, {uv.xMax(), uv.y}, {uv.xMax(), uv.yMax()}, {uv.x, uv.yMax()}};
  painter.Draw({.vertices = corners, .uvs = uvs, .indices = Quad, .tint = tint, .texture = sprite->texture.get()},
               &Object());
}

// --- selection -------------------------------------------------------------------------------------------------

static Ref<SceneObject> s_Selected;

SceneObject* EventSystem::Selected() {
  // Inactivity hides the selection without clearing it, so it counts again once the object is
  // active.
  return s_Selected && s_Selected->ActiveInHierarchy() ? s_Selected.Get() : nullptr;
}
void EventSystem::Select(SceneObject* object) { s_Selected = object; }

}  // namespace platform
