#pragma once
// Water that the girl swims in: its surface, its splashes, and the settings of those.

#include "core/ComponentsPool.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/physics/Collider.h"
#include "world/water/WaterSplashDownComponent.h"

namespace Talvo {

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
  virtual void Splash(const Vector3& position, const Vector3& splashDirection, const Vector3& waterNormal,
                      float velocity, SplashIntensity intensity, SceneObject& obj, SplashType splashType) = 0;

  // Makes the splashes that all water shares. An effect without a template is left out.
  static void InitPool(SceneObject* parent, const ParticleSystem* smallSplash, const Animator* largeSplash,
                       const WaterSplashDownComponent* largeSplashDown);
  static ParticleSystem* GetSmallSplash() { return ms_WaterSmallSplashes.GetElement(); }
  static Animator* GetLargeSplash() { return ms_WaterLargeSplashes.GetElement(); }
  static WaterSplashDownComponent* GetLargeSplashDown() { return ms_WaterLargeSplashesDown.GetElement(); }
  static int GetAnimationId(SplashType splashType);               // the state that its effects play; 0 for none
  static const WaterEffect* GetWaterEffect(SplashType splashType);   // the girl's; none: as it is

 private:
  static inline ComponentsPool<ParticleSystem> ms_WaterSmallSplashes;
  static inline ComponentsPool<Animator> ms_WaterLargeSplashes;
  static inline ComponentsPool<WaterSplashDownComponent> ms_WaterLargeSplashesDown;
  MaterialBehaviourType m_MaterialBehaviour = MaterialBehaviourType::FadeInOut;
};

}  // namespace Talvo
