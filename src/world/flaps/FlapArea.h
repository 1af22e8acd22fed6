#pragma once
// A place in the air from which the girl flaps upwards once she has the power of lightness.

#include "core/ComponentsPool.h"
#include "core/triggers/CharacterTrigger.h"
#include "platform/drawing/ParticleSystem.h"

namespace Talvo {

class FlapArea : public MainCharacterTrigger {
  COMPONENT(FlapArea, MainCharacterTrigger);

 public:
  // Makes the bursts that all flap areas share. An effect without a template is left out.
  static void InitPool(SceneObject* parent, const ParticleSystem* redBurst, const ParticleSystem* yellowBurst);
  static ParticleSystem* GetBurst(bool isRed);

  virtual float Speed() const = 0;                                // of a flap
  virtual Vector2 GetDirection(const Vector3& position) const = 0;
  virtual float GetMaxAngle(const Vector3& position) const = 0;   // degrees to each side that the stick may turn it by
  virtual void Prepare() {}                                       // she is about to flap
  virtual void Flap(const Vector3& velocity) = 0;
  virtual bool IsRed() const { return true; }                     // or yellow

 protected:
  void OnEnterTrigger(SceneObject& object) override;
  void OnExitTrigger(SceneObject& object) override;
  static bool IsPowerUnlocked();         // without it she is ignored
  void PlayBurst(const Vector3& position) const;
  void PlayTrace() const;                // behind her

 private:
  static inline ComponentsPool<ParticleSystem> ms_RedBursts, ms_YellowBursts;
};

}  // namespace Talvo
