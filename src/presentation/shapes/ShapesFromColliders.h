#pragma once
// Make the collider beside them visible, once, as its outline or as a filled shape.

#include "core/Game.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// --- outlines, by the LineRenderer beside them --------------------------------------------------------------------

class LineFromCollider : public Component {
  COMPONENT(LineFromCollider, Component);

 public:
  void CreateLine();
  void OnStart() override { CreateLine(); }

 private:
  virtual std::vector<Vector2> Points() = 0;   // none: nothing is changed
  virtual bool IsLoop() const { return false; }

  Ref<LineRenderer> lineRenderer;
  std::string SortingLayer = "Character";
  int SortingOrder = 100;
};

class LineFromCircleCollider2D : public LineFromCollider {
  COMPONENT(LineFromCircleCollider2D, LineFromCollider);
  std::vector<Vector2> Points() override;

  int numberOfPoints = 16;
  Ref<CircleCollider> circleCollider2D;
};

class LineFromEdgeCollider2D : public LineFromCollider {
  COMPONENT(LineFromEdgeCollider2D, LineFromCollider);
  std::vector<Vector2> Points() override;

  Ref<EdgeCollider> edgeCollider2D;
};

class LineFromPolygonCollider2D : public LineFromCollider {
  COMPONENT(LineFromPolygonCollider2D, LineFromCollider);
  std::vector<Vector2> Points() override;
  bool IsLoop() const override { return true; }

  Ref<PolygonCollider> polygonCollider2D;
};

// --- filled shapes, by the MeshFilter and MeshRenderer beside them ------------------------------------------------

class MeshFromCollider : public Component {
  COMPONENT(MeshFromCollider, Component);

 public:
  NESTED_ENUM_TABLE(Interior, None = 0, Filled = 1);   // None: made, and not shown

  void DisplayMesh(bool display);
  void OnStart() override;

 protected:
  bool Initialise();                                   // false: there is nothing to show it with
  void Show(const std::vector<Vector2>& outline, std::vector<Vector2> uvs = {});
  // Texture coordinates are the points themselves, or parts of the collider's size.
  void Show(const std::vector<Vector2>& outline, const Collider& collider, bool isWorldSpaceUV);

 private:
  virtual void CreateMesh() = 0;

  Interior interior = Interior::Filled;
  Ref<MeshFilter> meshFilter;
  Ref<MeshRenderer> meshRenderer;
  std::string SortingLayer = "Character";
  int SortingOrder = 100;
};

class MeshFromBoxCollider2D : public MeshFromCollider {
  COMPONENT(MeshFromBoxCollider2D, MeshFromCollider);
  void CreateMesh() override;

  bool isWorldSpaceUV = false;
  Ref<BoxCollider> boxCollider2D;
};

class MeshFromCircleCollider2D : public MeshFromCollider {
  COMPONENT(MeshFromCircleCollider2D, MeshFromCollider);

 public:
  void DrawCircle(int points);

 private:
  void CreateMesh() override { DrawCircle(numberOfPoints); }

  int numberOfPoints = 16;
  Ref<CircleCollider> circleCollider2D;
};

class MeshFromPolygonCollider2D : public MeshFromCollider {
  COMPONENT(MeshFromPolygonCollider2D, MeshFromCollider);
  void CreateMesh() override;

  bool isWorldSpaceUV = false;
  Ref<PolygonCollider> polygonCollider2D;
};

}  // namespace Talvo
