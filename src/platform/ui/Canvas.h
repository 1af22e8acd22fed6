#pragma once
// What lies on the glass of the screen: rectangles that hold on to their parents' edges. What is seen in them are the
// graphics of Graphic.h, drawn parents before their children.

#include <array>

#include "platform/Component.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Painter.h"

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
  void SetSize(Vector2 size);                 // the anchors stay
  // Bottom left, top left, top right, bottom right; pixels of the screen under a canvas.
  std::array<Vector3, 4> WorldCorners();
  bool Contains(Vector2 pixel);               // also when it is turned or scaled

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
  float referenceHeight = 1080;               // units from the lower bar of the screen to the upper one; 0: pixels
  int order = 0;                              // canvases with a greater one lie over the others
  Ref<Camera> camera;                         // covers this one's view and is part of its picture; none: lies over all

  float ScaleFactor() const;                  // pixels to a unit
  static float ScaleFactorOf(const Component& component);   // of the canvas that it lies on; 1 without one

  static void DrawAll(Painter& painter, const Camera* camera);   // the canvases of a camera, or those over all

  ~Canvas() override;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  void Place(const RectTransform* parent) override;

 private:
  Rect View() const;                          // pixels
  static void DrawTree(Painter& painter, SceneObject& object, const RectTransform* parent, float alpha);
};

// The part of the canvas above it that no notch, no round corner and no bar takes from the player.
class SafeArea : public RectTransform {
  COMPONENT(SafeArea, RectTransform);

 protected:
  void Place(const RectTransform* parent) override;
};

// Fades everything on its object and below.
class CanvasGroup : public Component {
  COMPONENT(CanvasGroup, Component);

 public:
  float alpha = 1;
};

}  // namespace platform
