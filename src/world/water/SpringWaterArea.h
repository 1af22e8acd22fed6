#pragma once
// Water whose edges are springs. Contacts, waves, rain, what floats, and forces push them, while somebody sees it.
//
// The area is a rectangle around its object. It makes its trigger volume, springs and meshes itself.

#include "platform/drawing/Renderer.h"
#include "world/water/SplashingWaterArea.h"
#include "world/water/SpringRow.h"

namespace Talvo {

class SpringWaterArea : public SplashingWaterArea {
  COMPONENT(SpringWaterArea, SplashingWaterArea);

 public:
  float GetDistanceToTopSurface(const Vector3& worldPos) const override;
  void AddExternalForce(const Vector3& pos, float force, float duration);   // holds the surface there at that speed
  void AddExternalForce(const SceneObject& place, float force, float duration) {
    AddExternalForce(place.Position(), force, duration);
  }

  void OnCreate() override;
  void OnPhysics() override;

 protected:
  virtual bool IsSeen() const { return m_FrontRenderer && m_FrontRenderer->IsVisible(); }
  virtual bool IsRainedOn() const;
  virtual void PushMore() {}                       // what else disturbs the top
  virtual void ShowSurface() = 0;                  // moves the meshes after the springs

  float Top() const { return m_WaterSize.y / 2; }
  float XOf(const SpringRow& springs, int index) const { return (springs.RatioOf(index) - 0.5f) * m_WaterSize.x; }
  int FindClosesSpring(const SpringRow& springs, float localX) const;
  int FindClosesSpring(const SpringRow& springs, const Vector3& worldPos) const;
  SplashIntensity IntensityOf(float impact) const;

  // Whoever swims near the surface presses it.
  void AddToSurface(SceneObject& object) { m_WaterLineObjects.push_back(&object); }
  void RemoveFromSurface(SceneObject& object);     // one entry of it

  static int SpringsFor(float length, float unitsPerSpring) { return Max(1, RoundToInt(length / unitsPerSpring)) + 1; }
  void ShowFront(Mesh mesh);
  // From the "_TopColor" of its material down to the "_BottomColor".
  void PaintSheet(Mesh& sheet, const Material* material) const;

  // Edges from left to right and from top to bottom; one without springs rests.
  SpringRow m_TopWaterSprings, m_BottomWaterSprings, m_LeftWaterSprings, m_RightWaterSprings;
  std::shared_ptr<Mesh> m_FrontMesh;
  Ref<BoxCollider> m_Collider;

  Vector2 m_WaterSize{1, 1};
  SortingLayer m_FrontSortingLayer = SortingLayer::Foreground;
  int m_FrontSortingOrder = 0;
  std::shared_ptr<Material> m_FrontMaterial;
  int m_NumPropagationSteps = 4;

 private:
  struct ExternalForce {
    Vector3 position;
    float force, duration;
  };
  void FallAsRain();
  void MakeWaves();
  void PressSurface();
  void HoldByForces(SpringRow& springs, std::vector<ExternalForce>& forces);

  float kSpringConstant = 0.02f, kDamping = 0.04f, kSpread = 0.05f;
  float m_FloatingDepth = 0.5f, m_FloatingForce = 0.01f;
  bool m_SimulateRain = false;
  float m_MaxRainForce = -0.03f;
  int m_NumRainCollisionsPerFrame = 4;
  int m_NumWaves = 0;
  float m_WavesSpeed = 1;                          // widths of the water a second
  float m_WaveMaxForce = 0.01f;
  float m_WaterLargeSplashMinVelocity = 0.15f, m_WaterHugeSplashMinVelocity = 0.4f;

  Ref<MeshRenderer> m_FrontRenderer;
  float m_WavePosition = 0;                        // of the first wave, 0..1
  std::vector<Ref<SceneObject>> m_WaterLineObjects;
  std::vector<ExternalForce> m_ExternalForces, m_BottomExternalForces;
};

}  // namespace Talvo
