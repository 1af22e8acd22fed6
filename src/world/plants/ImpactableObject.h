#pragma once
// Things that can be struck and pushed: by whoever touches them, by heavy landings, by screams.

#include "audio/AudioEventRef.h"
#include "platform/physics/RigidBody.h"

namespace Talvo {

class ImpactableObject : public Component {
  COMPONENT(ImpactableObject, Component);

 public:
  virtual void AddForce(Vector2 force) = 0;   // for one physics step
  virtual void Impact(Vector2 force, const Vector3& position, bool fromHeavy) = 0;

  void OnTriggerEnter(Collider& other) override;

 private:
  float m_ContactForce = 0.4f;                // part of a visitor's velocity
};

// A body that hangs or stands loosely, and may swing by itself.
class ImpactableRigidBody : public ImpactableObject {
  COMPONENT(ImpactableRigidBody, ImpactableObject);

 public:
  void AddForce(Vector2 force) override;
  void Impact(Vector2 force, const Vector3& position, bool fromHeavy) override;
  void OnPlayMovementSound();

  void OnCreate() override;
  void OnPhysics() override;

 private:
  Ref<RigidBody> m_RigidBody;
  float m_ForceMultiplier = 1;
  float m_SwingForce = 0, m_SwingFrequency = 0.25f;   // Hz
  float m_SwingOffset = 0;                            // radians
  AudioEventRef m_ImpactSound, m_HeavySound, m_OnMovementSound;
  float m_MinForceToImpactSound = 0.8f, m_MinForceToImpactHeavySound = 0.63f;
};

}  // namespace Talvo
