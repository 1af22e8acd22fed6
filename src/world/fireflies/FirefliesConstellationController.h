#pragma once

#include "platform/animation/Animator.h"
#include "world/fireflies/FirefliesRunwayTarget.h"
#include "world/fireflies/FireflyBoid.h"
#include "world/triggers/ActivateDeactivateComponents.h"

namespace Talvo {

// The constellation that all fireflies of the game fill, star by star. Those on their way count as arrived in a save.
class FirefliesConstellationController : public Component, public IBoidOwner, public Boid::IBoidReachTargetListener {
  COMPONENT(FirefliesConstellationController, Component);

 public:
  void SendAllFireflies() { Send(true); }        // all that she carries, and saves when they are there
  void SendAllFirefliesNoSaving() { Send(false); }
  void ShowConstellation(bool playSound);        // as far as it is filled
  int GetLastFirefliesSent() const { return static_cast<int>(m_LastTargets.size()); }
  void LastTargetsPlaySuccess(int index);        // the star of one of these

  void AcquireBoid(Boid& boid) override;
  void ReleaseBoid(Boid& boid) override;
  void OnBoidReachTarget() override;

  void OnCreate() override;
  void OnDestroy() override { FreeFireflies(); }

 private:
  void Send(bool saveOnArrival);
  void FreeFireflies();

  std::vector<Ref<FirefliesRunwayTarget>> m_Targets;   // in the order in which they are filled
  int m_FirstTarget = 6;                         // where that begins
  ActivateDeactivateComponents m_OnActivation;   // when all are filled
  Ref<Animator> m_ConstelationAnimator;

  std::vector<Ref<Boid>> m_Fireflies;            // on their way
  std::vector<Ref<FirefliesRunwayTarget>> m_LastTargets;
  int m_FirefliesReachCount = 0, m_FirefliesSentCount = 0;   // of the whole game
  bool m_SaveOnFirefliesReachTarget = true;
};

}  // namespace Talvo
