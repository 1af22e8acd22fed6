#pragma once
// A glowing constellation creature. Until it is collected its head is large and flickers; it sheds sparks.

#include "creatures/constellations/ConstellationBoid.h"

namespace Talvo {

// A spark that flies on a little, brakes and shrinks.
class LuciernagaParticle {
 public:
  explicit LuciernagaParticle(SceneObject& object);

  void Launch(const Vector3& position, const Vector3& velocity);   // units per frame
  void Update();
  void Stop();
  bool IsActive() const { return Object && Object->ActiveSelf(); }
  void SetScale(float scale);
  void SetOpacity(float alpha);

 private:
  Ref<SceneObject> Object;
  Ref<SpriteRenderer> m_SpriteRenderer;
  Vector3 m_Scl0;                                // full size
  Vector3 m_Vel, m_Acc;
  float m_T = 0;
};

class LuciernagaBoid : public ConstellationBoid {
  COMPONENT(LuciernagaBoid, ConstellationBoid);

 public:
  void SetCollected(bool collected);
  bool IsCollected() const { return m_IsCollected; }
  void Excite(float intensity);                  // its wave
  void Chill();

  void OnStart() override;
  void OnUpdate() override;

 protected:
  void OnParametersOverrided(const BoidOverridingParameters& op) override;

 private:
  bool ShedsParticle() const;

  float m_UncollectedScale = 5;
  bool m_IsCollected = false;
  Ref<Collider> m_Collider;
  Ref<SceneObject> m_Wave;                       // the child of the head
  std::vector<LuciernagaParticle> m_Particles;   // used in turn, the next one first
};

// Found by the girl, it makes the main constellation one star longer.
class Luciernaga : public Component {
  COMPONENT(Luciernaga, Component);

 public:
  void OnTriggerEnter(Collider& other) override;
};

}  // namespace Talvo
