#pragma once
// Water that the girl swims in: its surface, and the splashes that all waters share.

#include "core/ComponentsPool.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/physics/Collider.h"
#include "world/water/WaterSplashDownComponent.h"

namespace Talvo {

class EnvironmentInteraction;

class WaterArea : public Component {
  COMPONENT(WaterArea, Component);

 public:
  NESTED_ENUM_TABLE(SplashIntensity, Small = 0, Large = 1, Huge = 2, Exit = 3, Puddle = 4);   // Puddle: hardly any
  NESTED_ENUM_TABLE(SplashType, EnterWater = 0, ExitWater = 1, HeadOut = 2);
  NESTED_ENUM_TABLE(MaterialBehaviourType, FadeInOut = 0, FadeIn = 1, FadeOut = 2, Keep = 3);

  struct WaterEffect {                    // how a kind of splash looks; kept with the girl's particles
    SplashType Type = SplashType::EnterWater;
    bool Orientate = false;               // along the splash instead of the water's normal
    float VerticalOffstet = 0;            // along the splash
    float ScaleMultiplier = 1;
    RECORD(WaterEffect);
  };

  Ref<Collider> DiveableArea;             // where she may dive; none: everywhere
  MaterialBehaviourType GetMaterialBehaviour() const { return m_MaterialBehaviour; }   // how it fades as she enters

  // Positive below the surface. Only the first one is in world units.
  virtual float GetDistanceToClosestSurface(const Vector3& worldPos) const = 0;
  virtual float GetDistanceToTopSurface(const Vector3& worldPos) const = 0;
  // Pushes the surface by `velocity`, and shows and sounds a splash of `obj`.
  virtual void Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal,
                      float velocity, SplashIntensity intensity, SceneObject& obj, SplashType splashType) = 0;

  // Makes the splashes that all water shares. An effect without a template is left out.
  static void InitPool(SceneObject* parent, const ParticleSystem* smallSplash, const Animator* largeSplash,
                       const WaterSplashDownComponent* largeSplashDown);
  static ParticleSystem* GetSmallSplash() { return ms_WaterSmallSplashes.GetElement(); }
  static Animator* GetLargeSplash() { return ms_WaterLargeSplashes.GetElement(); }
  static WaterSplashDownComponent* GetLargeSplashDown() { return ms_WaterLargeSplashesDown.GetElement(); }
  static int GetAnimationId(SplashType splashType);   // the state that its effects play; 0 for none
  static WaterEffect GetWaterEffect(SplashType splashType);   // as the girl's particles have it

  void OnDisable() override;              // she leaves it

 protected:
  void LetIn(EnvironmentInteraction& girl);
  void LetOut();
  bool IsSheInside() const { return m_Girl; }
  // Her, when `other` is one of the two colliders that water knows her by. The one that only keeps her in the water
  // does not count in a dry place.
  static EnvironmentInteraction* GirlOf(const Collider& other);

 private:
  static inline ComponentsPool<ParticleSystem> ms_WaterSmallSplashes;
  static inline ComponentsPool<Animator> ms_WaterLargeSplashes;
  static inline ComponentsPool<WaterSplashDownComponent> ms_WaterLargeSplashesDown;

  MaterialBehaviourType m_MaterialBehaviour = MaterialBehaviourType::FadeInOut;
  Ref<EnvironmentInteraction> m_Girl;     // while she is inside
};

}  // namespace Talvo
