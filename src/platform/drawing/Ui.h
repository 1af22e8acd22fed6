#pragma once
// What lies on the glass of the screen: rectangles that hold on to their parents' edges, and pictures and buttons on
// them. Drawn over everything that cameras see, parents before their children.

#include <array>
#include <memory>
#include <vector>

#include "platform/Component.h"
#include "platform/data/Callback.h"
#include "platform/drawing/Painter.h"
#include "platform/drawing/Sprite.h"

namespace platform {

// Places its object under the parent's rectangle. Rotation and scale are those of the object, about the pivot.
class RectTransform : public Component {
  COMPONENT(RectTransform, Component);

 public:
  // Where the edges hang on, in parts of the parent's rectangle: equal anchors are a point, others stretch with it.
  Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vector2 pivot{0.5f, 0.5f};                  // in parts of the own rectangle
  Vector2 anchoredPosition;                   // of the pivot, from the anchors
  Vector2 sizeDelta{100, 100};                // how much larger than the anchors' rectangle

  Rect LocalRect();                           // around the pivot
  // Bottom left, top left, top right, bottom right; pixels of the screen under a canvas.
  std::array<Vector3, 4> WorldCorners();

 protected:
  friend class Canvas;
  virtual void Place(const RectTransform* parent);   // after the parent
  void PlaceWithParents();
  Vector2 m_Size;
};

// The whole screen, measured in units that are the same on every display. Its object has no parent rectangle.
class Canvas : public RectTransform {
  COMPONENT(Canvas, RectTransform);

 public:
  float referenceHeight = 1080;               // units from the bottom to the top; 0: pixels
  int order = 0;                              // canvases with a greater one lie over the others

  float ScaleFactor() const;                  // pixels to a unit

  static void DrawAll(Painter& painter);

  ~Canvas() override;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  void Place(const RectTransform* parent) override;

 private:
  static void DrawTree(Painter& painter, SceneObject& object, const RectTransform* parent, float alpha);
};

// Fades everything on its object and below.
class CanvasGroup : public Component {
  COMPONENT(CanvasGroup, Component);

 public:
  float alpha = 1;
};

// Something to be seen in the rectangle of its object.
class Graphic : public Component {
  COMPONENT(Graphic, Component);

 public:
  Color color = Color::White;
  virtual void Draw(Painter& painter, const Rect& rect, const Color& tint) = 0;
};

class Image : public Graphic {
  COMPONENT(Image, Graphic);

 public:
  std::shared_ptr<Sprite> sprite;             // none: a plain rectangle
  void Draw(Painter& painter, const Rect& rect, const Color& tint) override;
};

class Button : public Component {
  COMPONENT(Button, Component);

 public:
  CallbackList onClick;
};

// The one object that menus have chosen.
namespace EventSystem {
SceneObject* Selected();                      // none once it is gone or inactive
void Select(SceneObject* object);
}

}  // namespace platform
