#pragma once
// Components that show something. What lies in a later sorting layer is drawn over the earlier ones, inside a layer by
// sorting order, then from far to near.

#include <memory>
#include <optional>
#include <vector>

#include "platform/Component.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Mesh.h"
#include "platform/drawing/Painter.h"
#include "platform/drawing/Sprite.h"

namespace platform {

ENUM_TABLE(SortingLayer, Background = -1, Default = 0, Character = 1, Foreground = 2, Interface = 3);
SortingLayer SortingLayerNamed(std::string_view name);   // Default for an unknown name

class Renderer : public Component {
  COMPONENT(Renderer, Component);

 public:
  SortingLayer sortingLayer = SortingLayer::Default;
  int sortingOrder = 0;

  // Shared materials; reading one through GetMaterial gives this renderer its own copy from then on.
  std::vector<std::shared_ptr<Material>> materials;
  Material& GetMaterial(int index = 0);

  void GetBlock(MaterialPropertyBlock& block) const { block = m_Block; }
  void SetBlock(const MaterialPropertyBlock& block) { m_Block = block; }

  bool IsVisible() const { return m_Visible; }   // some camera saw it in the last frame
  virtual Bounds3 WorldBounds() const = 0;
  virtual float SeenFrom() const { return 0; }   // units outside the picture, where it already counts as seen
  virtual void Draw(Painter& painter) = 0;

  Renderer();
  ~Renderer() override;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  static Bounds3 BoundsInWorld(const Transform& pose, const Bounds3& local);
  // Applies the material's and the block's values:
  //   "_Color", "_ColorBlend"                                            tint
  //   "_Alpha", "_InstanceAlpha", "_MainTexAlpha", "_SrcBlend"           fade
  //   "_ClearsFrom"                                                      fades as the global "_WaterTransparency" goes
  //                                                                      from this to 1
  //   "_Magnitude"                                                       of a wave: 0.1 shows all of it
  //   "_MultiplyBlend"                                                   darkens
  //   "_FrozenValue"                                                     turns to ice, 0..1
  //   "_MainTex"                                                         where there is no texture yet
  //   "_DissolveValue", "_DissolveStartPos"                              eats it away in patches, 1 is whole
  //   "_MaskTex", "_MaskTex_ST"                                          shows it where the mask is opaque
  //   "_SpriteParams", "_HorizontalMask", "_VerticalMask"                show a band of it
  //   "_SpriteParams", "_SpringPosition", "_Noise"                       make it lean and tremble
  void DrawWithMaterial(Painter& painter, Triangles triangles, const Transform* pose, int material = 0) const;

 private:
  friend struct GraphicsDevice;
  static std::vector<Renderer*>& Registered();
  void SetVisible(bool visible);
  MaterialPropertyBlock m_Block;
  std::vector<std::shared_ptr<Material>> m_Own;   // those that GetMaterial made
  std::uint32_t m_Serial;                         // order of creation
  int m_Index = -1;                               // in the list of the enabled ones
  std::uint32_t m_Seen = 0;                       // the last drawing phase in which a camera saw it
  bool m_Visible = false;
};

// For a component beside a renderer.
class VisibilityListener {
 public:
  virtual ~VisibilityListener() = default;
  virtual void OnBecameVisible() {}     // a camera begins to see the renderer
  virtual void OnBecameInvisible() {}   // no camera sees it any more, or it was disabled
};

class SpriteRenderer : public Renderer, public SpriteHolder {
  COMPONENT(SpriteRenderer, Renderer);

 public:
  Color color = Color::White;
  bool flipX = false, flipY = false;

  Bounds3 WorldBounds() const override;   // without its atlas hardly more than its place
  float SeenFrom() const override;
  void Draw(Painter& painter) override;

 private:
  Rect LocalRect() const;
};

class MeshFilter : public Component {
  COMPONENT(MeshFilter, Component);

 public:
  std::shared_ptr<Mesh> mesh;            // may be shared
  Mesh& GetMesh();                       // to be changed: its own copy from now on

 private:
  std::shared_ptr<Mesh> m_Own;
};

// Draws the mesh of the MeshFilter on its object.
class MeshRenderer : public Renderer {
  COMPONENT(MeshRenderer, Renderer);

 public:
  Bounds3 WorldBounds() const override;
  void Draw(Painter& painter) override;
};

class LineRenderer : public Renderer {
  COMPONENT(LineRenderer, Renderer);

 public:
  std::vector<Vector3> positions;
  bool useWorldSpace = true;
  bool loop = false;
  float startWidth = 0.1f, endWidth = 0.1f;
  Color startColor = Color::White, endColor = Color::White;

  Bounds3 WorldBounds() const override;
  void Draw(Painter& painter) override;

 private:
  std::vector<StripPoint> m_Points;
  Mesh m_Strip;
};

// A line that its object leaves behind as it moves.
class TrailRenderer : public LineRenderer {
  COMPONENT(TrailRenderer, LineRenderer);

 public:
  float time = 1;                        // seconds until a point is gone
  float minVertexDistance = 0.1f;        // between two points
  bool emitting = true;                  // off: what is there goes as it would

  void Clear();                          // after the object was put elsewhere
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  std::vector<float> m_Ages;             // of the positions, the youngest first
};

// A soft body along a chain of bones: an eel, a tail, a ribbon.
class StripRenderer : public Renderer {
  COMPONENT(StripRenderer, Renderer);

 public:
  std::vector<Ref<SceneObject>> bones;   // from the head to the tail; it bends smoothly through them
  std::vector<float> widths{1};          // evenly spaced from the head to the tail
  std::shared_ptr<Sprite> sprite;        // its left side is the head; none: plain colour
  Color color = Color::White;
  std::optional<Color> tailColor;        // the colour runs to this one

  Bounds3 WorldBounds() const override;
  void Draw(Painter& painter) override;

 private:
  std::vector<Vector3> m_Spine;
  std::vector<StripPoint> m_Points;
  Mesh m_Strip;
};

}  // namespace platform
