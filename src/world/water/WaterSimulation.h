#pragma once
// The water of lakes and seas. Everything that falls in splashes, things ride on its surface, a waterfall may pour into
// it, and it can be open below, as water that hangs in the air is. Its picture ends where the ground begins.

#include "world/water/SpringWaterArea.h"

namespace Talvo {

class WaterSimulation : public SpringWaterArea {
  COMPONENT(WaterSimulation, SpringWaterArea);

 public:
  struct FloatingObjectAttributes {
    float Speed = 0;                      // of its approach to the surface
    Ref<SceneObject> Object;              // a child of the water
    int SpringIdx = 0;                    // that it rides on
    bool Bottom = false;                  // of the lower surface
    Vector3 LocalOffset;                  // from the spring
    RECORD(FloatingObjectAttributes);
  };

  WaterSimulation() {
    m_NumPropagationSteps = 8;
    m_FrontSortingOrder = 45;
  }

  float GetDistanceToClosestSurface(const Vector3& worldPos) const override;
  void Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal, float velocity,
              SplashIntensity intensity, SceneObject& obj, SplashType splashType) override;

  void OnCreate() override;
  void OnStart() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  // A level sheet behind the edge, seen from above or below. The girl is between the near and the far one.
  struct DepthPlane {
    Ref<MeshRenderer> renderer;
    std::shared_ptr<Mesh> mesh;
    float farMovement = 1;                // how much of the edge's movement reaches its far side
  };
  struct Line {                           // along the edge, as far as no rock breaks it
    Ref<LineRenderer> renderer;
    int firstSpring = 0;
  };
  struct Surface {
    std::vector<Line> lines;
    std::vector<DepthPlane> planes;
  };

  MeshRenderer& AddSheet(const char* name, std::shared_ptr<Mesh> mesh, SortingLayer layer, int order,
                         const std::shared_ptr<Material>& material);
  std::vector<DepthPlane> MakeDepthPlanes(const SpringRow& springs);
  void AddLine(Surface& surface, int firstSpring, int lastSpring);
  void FitToGround();
  void FindWaterfall();

  bool IsSeen() const override;
  bool IsRainedOn() const override { return m_forceRain || SpringWaterArea::IsRainedOn(); }
  void PushMore() override;
  void ShowSurface() override;
  void Move(Surface& surface, const SpringRow& springs);
  void CarryFloatingObjects();

  void SplashOfThing(Collider& other, SplashType splashType);
  void SplashAt(Collider& other, Vector2 direction, float impact, SplashIntensity intensity, SplashType splashType);

  std::vector<FloatingObjectAttributes> m_FloatingObjects;
  bool m_twoSides = false;                // open below
  bool m_forceRain = false;
  bool m_UseWaterLargeSplashDown = true;

  Ref<SceneObject> m_Waterfall;
  float m_WaterfallWidth = 1, m_WaterfallForce = -0.02f;
  float m_WaterfallForceProbability = 0.6f;                       // that a step passes without a push
  int m_WaterfallFromSpringIdx = -1, m_WaterfallToSpringIdx = -1;

  float m_unitsPerSpring = 0.6f;
  bool m_modifyFrontUV = false;           // the texture stands still while the surface moves
  std::shared_ptr<Material> m_lineMaterial;
  Color m_lineColor = Color::White;
  float m_lineWidth = 0.02f;              // on a display 3240 lines high; wider on coarser ones
  Vector3 m_lineZOffset, m_bottomLineZOffset;
  SortingLayer m_lineSortingLayer = SortingLayer::Foreground;
  int m_lineSortingOrder = 50;

  bool m_hasDepthPlanes = false, m_hasBackgroundPlane = false;
  float m_depth = 1;
  float m_PlanesOverlapOffset = -0.05f;   // of the far plane
  float m_backVerticesMulitiplier = 0.5f;
  std::shared_ptr<Material> m_topUpMaterial, m_topDownMaterial;   // of the planes from above, and from below
  std::shared_ptr<Material> m_backgroundMaterial;
  SortingLayer m_sortingLayer = SortingLayer::Foreground, m_backgroundSortingLayer = SortingLayer::Background;
  int m_sortingOrder = 40, m_backgroundSortingOrder = 0;

  Surface m_Top, m_Bottom;
  std::vector<float> m_Roofs;             // how high the water can rise at each spring of the top
};

}  // namespace Talvo
