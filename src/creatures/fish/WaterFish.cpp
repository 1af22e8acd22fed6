// Fish that show themselves and vanish as the girl comes through their areas.

#include "character/CharacterComponent.h"
#include "core/boot/MainManager.h"
#include "core/lines/BezierCurve.h"
#include "core/time/Timer.h"
#include "core/triggers/ListenableTrigger.h"
#include "platform/animation/Animator.h"
#include "platform/drawing/Renderer.h"
#include "platform/math/Random.h"
#include "world/fireflies/FirefliesController.h"
#include "world/fireflies/FireflyPickUpTrigger.h"

namespace Talvo {

// Fades fish in and out as the girl crosses two listened areas, one that hides and one that shows.
// The base class keeps the wanted visibility and a fade timer, and its subclasses call UpdateFade
// from their own updates. One subclass holds a firefly and retires, once it is taken, as soon as
// the fish is out of sight. The other leaps along a curve at random intervals and retires when she
// has enough fireflies.
class WaterFishBase : public Component, public ITriggerListener {
  COMPONENT(WaterFishBase, Component);

 public:
  void OnCreate() override {
    if (ToHiddenArea) ToHiddenArea->RegisterListener(*this);
    if (ToVisibleArea) ToVisibleArea->RegisterListener(*this);
  }
  // The areas may outlive the fish, and would otherwise go on calling a listener that is gone.
  void OnDestroy() override {
    if (ToHiddenArea) ToHiddenArea->UnregisterListener(*this);
    if (ToVisibleArea) ToVisibleArea->UnregisterListener(*this);
  }

  void OnListenedTriggerEnter(ListenableTrigger& trigger, Collider*) override {
    m_IsVisible = ToHiddenArea != &trigger;
    // A fish already at alpha 0 needs no fade to hide; starting one would set it to full alpha
    // first and make it flash up.
    if (m_IsVisible || SelfRenderer->color.a > 0) m_FadeTimer.Start(FadeTime);
  }
  void OnListenedTriggerExit(ListenableTrigger&, Collider*) override {}

 protected:
  // A fish that is still fading out does not count as hidden, so it is not switched off halfway.
  bool IsHidden() const { return !m_IsVisible && !m_FadeTimer.IsStarted(); }
  const Vector3& GetFishPosition() const { return SelfRenderer->Position(); }
  void UpdateFade() {
    if (!m_FadeTimer.IsStarted()) return;
    const float progress = m_FadeTimer.GetProgressRatio();
    SelfRenderer->color.a = m_IsVisible ? progress : 1 - progress;
    // Stops after the alpha is set, so the last frame of a fade still writes its end value.
    m_FadeTimer.StopIfElapsed();
  }

 private:
  float FadeTime = 0.5f;                   // seconds
  Ref<SpriteRenderer> SelfRenderer;
  Ref<ListenableTrigger> ToHiddenArea, ToVisibleArea;
  Timer m_FadeTimer;
  bool m_IsVisible = false;
};
FIELDS(WaterFishBase, FadeTime, SelfRenderer, ToHiddenArea, ToVisibleArea);

// Carries a firefly until she takes it.
class WaterFishFirefly : public WaterFishBase {
  COMPONENT(WaterFishFirefly, WaterFishBase);

 public:
  void OnUpdate() override {
    if (!FireflyToCheck->IsCollected()) {
      // Repeated every frame until she has it, so a firefly switched off elsewhere comes back.
      FireflyToCheck->Object().SetActive(true);
      if (ManualAttachToFish) FireflyToCheck->Object().SetPosition(GetFishPosition());
    } else if (IsHidden()) {
      Object().SetActive(false);
    }
    UpdateFade();
  }

 private:
  Ref<FireflyPickUpTrigger> FireflyToCheck;
  bool ManualAttachToFish = false;         // the firefly is no part of the fish
};
FIELDS(WaterFishFirefly, FireflyToCheck, ManualAttachToFish);

// Leaps out of the water now and then, until she has the fireflies that it shows her.
class WaterFishTotem : public WaterFishBase {
  COMPONENT(WaterFishTotem, WaterFishBase);

  static constexpr int FirefliesNeeded = 2;

 public:
  NESTED_ENUM_TABLE(State, Arc = 0, Waiting = 1);

  void OnStart() override { BeginArc(); }
  void OnUpdate() override {
    CharacterComponent* girl = MainManager::MainCharacter();
    if (girl && girl->Fireflies() && girl->Fireflies()->GetNumFireflies() >= FirefliesNeeded) Object().SetActive(false);
    // After each wait a chance of 0.6 decides between a leap and another wait. With waits of 4 to
    // 12 seconds, 8 on average, leaps come about 13 seconds apart.
    if (m_State == State::Arc) UpdateArc();
    else if (m_WaitTimer.IsElapsed()) Random::Shared().Value() <= ProbabilityToArc ? BeginArc() : Wait();
    UpdateFade();
  }

 private:
  void BeginArc() {
    FishObject->SetPosition(Bezier->GetPointAt(0));
    m_State = State::Arc;
    m_Animator->Play("Arc");
    m_WaitTimer.Stop();
  }
  void UpdateArc() {
    const AnimatorStateInfo state = m_Animator->CurrentState();
    // Just after Play the animator may still report the state before, whose time would put the
    // fish at a wrong point of the curve.
    if (!state.IsName("Arc")) return;
    // The progress of the animation is also the place on the curve, so at 0.5 the fish is at the
    // curve's middle parameter and the two cannot drift apart.
    FishObject->SetPosition(Bezier->GetPointAt(state.normalizedTime));
    if (state.normalizedTime < 1) return;
    m_State = State::Waiting;
    Wait();
    m_Animator->Play("Idle");
  }
  void Wait() { m_WaitTimer.Start(Random::Shared().Range(MinWaitTime, MaxWaitTime)); }

  Ref<SceneObject> FishObject;
  float MinWaitTime = 4, MaxWaitTime = 12;   // seconds between leaps, or chances of one
  float ProbabilityToArc = 0.6f;
  Ref<Animator> m_Animator;
  Ref<BezierCurve> Bezier;
  Timer m_WaitTimer;
  State m_State = State::Waiting;
};
FIELDS(WaterFishTotem, FishObject, MinWaitTime, MaxWaitTime, ProbabilityToArc, m_Animator, Bezier);

}  // namespace Talvo
