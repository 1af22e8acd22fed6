// The companion's kin in their village: they idle, greet the girl, and turn their heads after her.

#include "character/Girl.h"
#include "core/Utils.h"
#include "core/time/Timer.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"

namespace Talvo {

// Villagers have one update method, which the handler of their village calls every frame while it
// is enabled, so they do no work of their own between visits. The player's entry wakes the
// animators and enables the handler, and her exit stops both. One kind of villager plays a
// greeting when she is near and its cooldown is over; the other turns its head to her side after a
// short random delay.
class KodamaVillagersBase : public Component {
  COMPONENT(KodamaVillagersBase, Component);

 public:
  virtual void UpdateKodamaVillager() {}
};
FIELDS(KodamaVillagersBase);

class KodamaVillager : public KodamaVillagersBase {
  COMPONENT(KodamaVillager, KodamaVillagersBase);

 public:
  // Starting with a cooldown means that even the first greeting has to wait.
  void OnStart() override { StartCooldownTimer(); }
  void UpdateKodamaVillager() override {
    // A cooldown that runs out while she is far away is not restarted, so the villager greets her
    // as soon as she comes near.
    if (!m_CooldownTimer.IsElapsed() || !IsGirlWithin(m_DistanceToPlaySaluteAnimation, m_SelfTransform->Position()))
      return;
    m_SelfAnimator->Play(m_SaluteAnimationToPlay);
    StartCooldownTimer();
  }

 private:
  void StartCooldownTimer() { m_CooldownTimer.Start(Random::Shared().In(m_Cooldown)); }

  std::string m_SaluteAnimationToPlay;
  float m_DistanceToPlaySaluteAnimation = 2;
  Range m_Cooldown{3, 7};                        // seconds between greetings
  Ref<SceneObject> m_SelfTransform;
  Ref<Animator> m_SelfAnimator;
  Timer m_CooldownTimer;
};
FIELDS(KodamaVillager, m_SaluteAnimationToPlay, m_DistanceToPlaySaluteAnimation, m_Cooldown, m_SelfTransform,
       m_SelfAnimator);

class KodamaVillagerHead : public KodamaVillagersBase {
  COMPONENT(KodamaVillagerHead, KodamaVillagersBase);

 public:
  void OnStart() override {
    if (m_TrackPlayer) SetDirectionParameter(0);
  }
  // A change of side must outlast a random delay before the head follows. The side is read anew
  // each frame, so the head takes the one that holds when the delay ends, not the one that started
  // it.
  void UpdateKodamaVillager() override {
    if (!m_TrackPlayer) return;
    if (const int direction = GetDirectionToPlayer(); direction != m_LastDirection) {
      if (!m_TrackTimerDelay.IsStarted()) return m_TrackTimerDelay.Start(Random::Shared().In(m_TrackRandomRangeDelay));
      if (!m_TrackTimerDelay.IsElapsed()) return;
      SetDirectionParameter(direction);
    }
    // Reached after a turn and also when she is back on the side already shown. Stopping the timer
    // forgets a short crossing, and the next change gets a full delay of its own.
    m_TrackTimerDelay.Stop();
  }

 private:
  // Keeps the remembered side and the animator's parameter equal, as the comparison in the update
  // relies on it.
  void SetDirectionParameter(int direction) {
    m_LastDirection = direction;
    m_Animator->SetInteger("Direction", direction);
  }
  int GetDirectionToPlayer() const {             // as the head sees it, which may be mirrored
    const float way = Utils::MainCharacterPosition.x - Position().x;
    if (std::fabs(way) <= m_DistanceToTrackFromCenter) return 0;
    // With the player 2 to the left of a head whose x scale is -1, this gives -1 * -1 = 1.
    return static_cast<int>(Sign(way) * Sign(Object().WorldScale().x));
  }

  bool m_TrackPlayer = true;
  Ref<Animator> m_Animator;
  float m_DistanceToTrackFromCenter = 0.3f;      // to each side she is in front
  Range m_TrackRandomRangeDelay{0.15f, 0.5f};    // seconds
  Timer m_TrackTimerDelay;
  int m_LastDirection = 0;
};
FIELDS(KodamaVillagerHead, m_TrackPlayer, m_Animator, m_DistanceToTrackFromCenter, m_TrackRandomRangeDelay);

// The area around a village. Its people live only while she is inside.
class KodamaVillagersHandler : public Component {
  COMPONENT(KodamaVillagersHandler, Component);

 public:
  void OnTriggerEnter(Collider& other) override {
    if (!Utils::IsPlayer(other.Object())) return;
    for (Animator* animator : Animators) {
      if (!animator) continue;
      animator->Object().SetActive(true);
      animator->SetEnabled(true);
      animator->Play("Idle", Random::Shared().Value());   // out of step with each other
    }
    SetEnabled(true);
  }
  void OnTriggerExit(Collider& other) override {
    if (!Utils::IsPlayer(other.Object())) return;
    // The objects stay active, so the villagers remain in the scene with their animation halted.
    for (Animator* animator : Animators)
      if (animator) animator->SetEnabled(false);
    SetEnabled(false);
  }
  void OnUpdate() override {
    for (KodamaVillagersBase* villager : Kodamas)
      if (villager) villager->UpdateKodamaVillager();
  }

  void GetAll() {                                // for whoever makes a village
    // Emptied first, so that running it again does not list a villager twice.
    Kodamas.clear();
    for (KodamaVillagersBase* villager : Object().GetAllInChildren<KodamaVillagersBase>(true))
      Kodamas.push_back(villager);
  }

 private:
  std::vector<Ref<Animator>> Animators;
  std::vector<Ref<KodamaVillagersBase>> Kodamas;
};
FIELDS(KodamaVillagersHandler, Animators, Kodamas);
OPERATIONS(KodamaVillagersHandler, GetAll);

}  // namespace Talvo
