// What follows the gusts and the storm of the desert.

#include "character/CharacterComponent.h"
#include "character/Girl.h"
#include "character/MainCharacterContextFSM.h"
#include "core/boot/MainManager.h"
#include "core/time/ReversibleFade.h"
#include "core/triggers/CharacterTrigger.h"
#include "world/desert/DesertStormComponent.h"
#include "world/desert/DesertWindManager.h"
#include "world/movers/IntParameterAnimatorHandler.h"

namespace Talvo {

// A place where she sees through the storm.
class DesertStormOverrideMaterialArea : public MainCharacterTrigger {
  COMPONENT(DesertStormOverrideMaterialArea, MainCharacterTrigger);

 public:
  // A fade value of 0 stands for a texture alpha of 1, and a value of 1 for m_AlphaTarget: with a
  // target of 0.8, halfway gives 1 + (0.8 - 1) * 0.5 = 0.9.
  void OnUpdate() override {
    static const int MainTexAlphaId = PropertyId("_MainTexAlpha");
    if (!m_Fade.Update()) return;
    const auto* manager = MainManager::GetGameplayManager<DesertWindManager>();
    // Manager, storm and renderer may each be absent. The fade has moved on by then, so a storm
    // that turns up during it gets the value of that moment.
    Renderer* storm = manager && manager->Storm() ? manager->Storm()->StormRenderer() : nullptr;
    if (storm) storm->GetMaterial().SetFloat(MainTexAlphaId, Lerp(1, m_AlphaTarget, m_Fade.Value()));
  }

 protected:
  void OnEnterTrigger(SceneObject&) override { m_Fade.StartByTime(true, m_AlphaInterpolationTime); }
  void OnExitTrigger(SceneObject&) override { m_Fade.StartByTime(false, m_AlphaInterpolationTime); }

 private:
  float m_AlphaTarget = 0.8f;
  float m_AlphaInterpolationTime = 2;   // seconds
  ReversibleFade m_Fade;
};
FIELDS(DesertStormOverrideMaterialArea, m_AlphaTarget, m_AlphaInterpolationTime);

// Tells each change of the wind.
class DesertWindFollower : public Component {
  COMPONENT(DesertWindFollower, Component);

 public:
  using State = DesertWindManager::State;

  // The present state is taken without telling anyone, so a follower that starts in the middle of
  // a gust first hears of the wind when the gust ends.
  void OnStart() override { m_CurrentWindState = CurrentState(); }
  void OnUpdate() override {
    // The manager is polled, so two changes between two updates arrive as one and the state in
    // between is skipped.
    if (m_CurrentWindState == CurrentState()) return;
    m_CurrentWindState = CurrentState();
    OnWindChanged(m_CurrentWindState);
  }

 protected:
  virtual void OnWindChanged(State state) = 0;

 private:
  State CurrentState() const {
    const auto* manager = MainManager::GetGameplayManager<DesertWindManager>();
    // Without a manager the last known state is returned, which reads as no change.
    return manager ? manager->GetState() : m_CurrentWindState;
  }
  State m_CurrentWindState = State::Disabled;
};
FIELDS(DesertWindFollower);

// Flags and scarves, which show a gust before it comes, one after the other.
class DesertWindAnticipationHandler : public DesertWindFollower {
  COMPONENT(DesertWindAnticipationHandler, DesertWindFollower);

 protected:
  void OnWindChanged(State state) override {
    for (std::size_t i = 0; i < m_WindAnticipations.size(); ++i) {
      // An empty slot is skipped but keeps its index, so the delays still belong to the right
      // handlers.
      if (!m_WindAnticipations[i]) continue;
      // The animators receive the number of the state, from 0 for Disabled to 4 for Wind, so
      // renumbering the enum would change what their parameter means.
      m_WindAnticipations[i]->Parameter = static_cast<int>(state);
      // The list holds shares: 0.5 with an m_MaxDelay of 2 waits 1 second. A handler without an
      // entry gets no delay.
      m_WindAnticipations[i]->Delay = i < m_Delays.size() ? m_Delays[i] * m_MaxDelay : 0;
    }
  }

 private:
  std::vector<Ref<IntParameterAnimatorHandler>> m_WindAnticipations;
  std::vector<float> m_Delays;          // of each, in parts of the longest
  float m_MaxDelay = 1;                 // seconds
};
FIELDS(DesertWindAnticipationHandler, m_WindAnticipations, m_Delays, m_MaxDelay);

// Sand that flies while the gust blows.
class DesertWindParticles : public DesertWindFollower {
  COMPONENT(DesertWindParticles, DesertWindFollower);

 protected:
  void OnWindChanged(State state) override {
    for (ParticleSystem* particles : m_WindParticles) {
      if (!particles) continue;
      if (state == State::Wind) particles->Play();
      else particles->Stop();
    }
  }

 private:
  std::vector<Ref<ParticleSystem>> m_WindParticles;
};
FIELDS(DesertWindParticles, m_WindParticles);

// Stairs that answer each heavy landing on them.
class DesertTotemStairsHeavyTrigger : public Component {
  COMPONENT(DesertTotemStairsHeavyTrigger, Component);

 public:
  void OnTriggerEnter(Collider&) override { SetInside(true); }
  void OnTriggerExit(Collider&) override { SetInside(false); }
  void OnUpdate() override {
    const MainCharacterContextFSM* girl = GirlMoves();
    const bool lands = m_IsInsideTrigger && girl && (girl->IsHeavyLanding() || girl->IsInHeavyGroundTransformationLand());
    // The first frame of a landing reaches the animator and m_HintSent holds off the rest. A frame
    // without a landing clears it, so a second heavy landing counts without leaving the stairs.
    if (lands && !m_HintSent && m_StairsAnimator) m_StairsAnimator->SetBool("Trigger", true);
    m_HintSent = lands;
  }

 private:
  // The component enables itself on entry and disables itself on exit, so landings are watched
  // just in between. The exit also clears m_HintSent, because OnUpdate is not there to do it.
  void SetInside(bool inside) {
    m_IsInsideTrigger = inside;
    if (!inside) m_HintSent = false;
    SetEnabled(inside);
  }

  Ref<Animator> m_StairsAnimator;
  bool m_IsInsideTrigger = false;
  bool m_HintSent = false;              // for this landing
};
FIELDS(DesertTotemStairsHeavyTrigger, m_StairsAnimator);

}  // namespace Talvo
