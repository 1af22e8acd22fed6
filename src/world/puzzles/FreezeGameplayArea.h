#pragma once
// A place that an ice storm sweeps again and again. If the girl is there when the last warning begins, the storm leaves
// a frozen copy of her behind, on which she can climb. One that she left in the air breaks, and so does the last copy
// with each new storm.

#include "audio/AudioEventRef.h"
#include "core/time/Timer.h"
#include "platform/drawing/ParticleSystem.h"
#include "save/persistent/PersistentComponent.h"

namespace Talvo {

class FreezeGameplayArea : public PersistentComponent {
  COMPONENT(FreezeGameplayArea, PersistentComponent);

 public:
  NESTED_ENUM_TABLE(CurrentState, None = 0, Warnings = 1, Cooldown = 2);

  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;
  void OnTriggerEnter(Collider&) override { m_InsideTrigger = true; }
  void OnTriggerExit(Collider&) override;

 protected:
  struct FrozenCopy {
    Vector3 position;
    bool isValid = false, isHeavy = false;
  };

  virtual bool IsValidFreeze() const;         // this copy may stay
  static bool IsHeavyFreeze();                // she is stone, or nearly
  void SetAsNonValidFrozen(float delay);      // it breaks after so many seconds
  FrozenCopy LastCopy() const;
  const FrozenCopy& PreviousCopy() const { return m_PreviousCopy; }

 private:
  void UpdateWarnings();
  void UpdateCooldown();
  void UpdateNonValidFrozenSprite();
  void TriggerWarning();
  void TriggerFreeze();
  void LeaveCopy();
  void ActivateCollider(SceneObject* collider, float scaleX);
  void DisableColliders();
  void BreakCopy(const Quaternion& rotation);
  void ShowFrost(float value, bool onHer);
  void StopIceSound();

  Ref<SpriteRenderer> m_FrozenSprite;         // the copy
  Ref<SceneObject> m_RegularColliderObject, m_HeavyColliderObject;
  Ref<SpriteRenderer> m_ForegroundSprite;     // frost before everything; its material has "_InstanceAlpha"
  Curve m_ForegroundFreezeValue{{0, 0, 1, 1}, {1, 1, 1, 1}}, m_ForegroundUnfreezeValue{{0, 1, -1, -1}, {1, 0, -1, -1}};
  Ref<ParticleSystem> m_BreakFrozenParticles, m_FrozenParticles;
  Ref<ParticleSystem> m_FrozenAirParticles;   // slow down until it freezes
  Ref<ParticleSystem> m_FreezeProgressiveParticles;
  Vector3 m_BreakFrozenParticlesOffset{0, 0.572f}, m_FrozenParticlesOffset{0, 0.572f};   // from the copy
  float m_NonValidFreezeFadeTime = 1;         // seconds until a copy that may not stay breaks
  float m_TimeBetweenWarnings = 1;
  int m_NumWarnings = 2;
  float m_CooldownAfterFreeze = 2;
  AudioEventRef m_FirstWarningAudioEvent, m_ExitCopyAudioEvent, m_FailedCopyAudioEvent;

  CurrentState m_CurrentState = CurrentState::None;
  Timer m_Timer, m_NonValidTimer;
  int m_CurrentWarning = 0;
  bool m_InsideTrigger = false;
  bool m_StormStarted = false;
  bool m_FreezePlayer = false;                // she was there when the storm started
  bool m_LastFreezeWasValid = false, m_LastFreezeIsHeavy = false;
  FrozenCopy m_PreviousCopy;
  float m_NonValidFreezeParticlesAngle = 0;   // degrees
  float m_RegularScaleX = 1, m_HeavyScaleX = 1;   // of the colliders, as the level has them
};

}  // namespace Talvo
