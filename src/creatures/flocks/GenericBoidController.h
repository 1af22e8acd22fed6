#pragma once
// Keeps boids of any kind that the level has prepared: shows them, and sends them to other paths.

#include "core/boids/Boid.h"

namespace Talvo {

class GenericBoidController : public Component {
  COMPONENT(GenericBoidController, Component);

 public:
  struct WeightedPath {
    Ref<BoidPath> Path;
    float Weight = 1;
    RECORD(WeightedPath);
  };

  void StartBoids(int numBoids);         // shows that many of those still hidden
  void ShowBoids(int numBoids) { StartBoids(numBoids); }
  void SendBoidsToPath(BoidPathCollection& newPaths, float duration);   // one after the other, within that time
  void SendBoids(int count, const BoidPathCollection& newPaths);        // the next ones
  void ActivateBoids();                  // as when something enters the volume

  void OnCreate() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  int Count() const { return Min(NumBoids, static_cast<int>(m_Boids.size())); }
  template <class F>
  void ForBoids(int begin, int end, F&& f);

  bool m_ShowOnAwake = true;
  float StartDuration = 0;
  int NumBoids = 100;
  float SpreadDistance = 1;              // around their first target
  std::vector<Ref<Boid>> m_Boids;
  bool m_UpdateBoids = false;            // else they step themselves, and nothing here takes time

  Timer m_StartTimer, m_SendToPathTimer;
  int m_ShownBoids = 0, m_BoidsSentToPath = 0;
  bool m_Triggered = false;
  Ref<BoidPathCollection> m_NewPath;

  // Nothing reads these.
  Ref<SceneObject> BoidPrefab;
  std::string BoidsSortingLayer = "Character";
  int BoidsStartSortingOrder = 0;
  std::vector<WeightedPath> m_Paths;
  float m_TotalWeight = 0;
};

}  // namespace Talvo
