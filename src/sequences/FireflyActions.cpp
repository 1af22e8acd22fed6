// What level graphs and volumes do with her fireflies, and with the constellations that they fill.

#include "audio/AudioManager.h"
#include "audio/SoundIds.h"
#include "sequences/ActionTrigger.h"
#include "sequences/Actions.h"
#include "sequences/BaseActionGraph.h"
#include "world/fireflies/FirefliesConstellationController.h"
#include "world/fireflies/FirefliesController.h"
#include "world/fireflies/FireflyPickUpTrigger.h"

namespace Talvo {

static FirefliesController& Fireflies() { return *Girl().Fireflies(); }

struct RecollectFirefliesWrapper : BaseActionWrapper {
  void DoAction() override { Fireflies().RecollectFireflies(); }
  RECORD(RecollectFirefliesWrapper);
};
FIELDS(RecollectFirefliesWrapper);
ACTION_GRAPH(RecollectFirefliesGraph, RecollectFirefliesWrapper);
ACTION_TRIGGER(RecollectFirefliesTrigger, RecollectFirefliesWrapper, ForPlayer);

// Sends as many of them as the path may take; finished when those have come to its end.
class SendFirefliesToPathWrapper : public BaseActionWrapper {
  RECORD(SendFirefliesToPathWrapper);

 public:
  void DoAction() override {
    // Fireflies of an earlier run are let go first, without ending their path. Otherwise they
    // would stay in m_Fireflies and their arrivals would still be counted.
    Release(false);
    m_Arrivals.count = 0;
    Send();
    // Listening starts after Send has filled the list, so it covers the three ways of sending
    // alike.
    for (const Ref<Boid>& firefly : m_Fireflies)
      if (firefly) firefly->ListenFinishPath(m_Arrivals);
  }
  bool CanFinishAction() override {
    // Compares the arrivals with the number sent. When none could be sent, 0 equals 0 and the
    // action can finish at once.
    return !m_WaitForCompletion || m_Arrivals.count == static_cast<int>(m_Fireflies.size());
  }
  void OnFinishAction() override { Release(m_FinishPathOnExit); }

 private:
  struct Arrivals : Entity, Boid::IBoidFinishPathListener {
    void OnBoidFinishPath(Boid& boid, IBoidPath*) override {
      ++count;
      // A firefly is no longer listened to once it has arrived, so it is counted once even if it
      // finishes another path later.
      boid.ReleaseFinishPath(*this);
    }
    int count = 0;
  };

  void Send() {
    // m_SendAllFireflies goes before m_SendFireflyByIndex, and m_FirefliesToSend counts only when
    // both are off.
    if (m_SendAllFireflies) return Fireflies().SendAllAvailableFirefliesToPath(*m_Path, m_Fireflies);
    if (m_SendFireflyByIndex) {
      Add(Fireflies().SendFireflyToPathWithIndex(*m_Path, m_FireflyIndex));
      return;
    }
    // Sends first and compares afterwards. With 3 to send and 2 to be had, the list grows to 1 and
    // 2, the third call gets none, and Add ends the loop with 2.
    while (Add(Fireflies().SendAvailableFireflyToPath(*m_Path)) &&
           static_cast<int>(m_Fireflies.size()) < m_FirefliesToSend) {}
  }
  // False when there was none, or one that is on its way already: there are no more.
  bool Add(Boid* firefly) {
    // A firefly that came twice would stand in the list twice but arrive once, and CanFinishAction
    // would wait for ever.
    if (!firefly || std::find(m_Fireflies.begin(), m_Fireflies.end(), firefly) != m_Fireflies.end()) return false;
    m_Fireflies.push_back(firefly);
    return true;
  }
  void Release(bool finishPath) {
    for (const Ref<Boid>& firefly : m_Fireflies) {
      if (!firefly) continue;
      // Goes before FinishPath, so that a path ended here isn't counted as an arrival.
      firefly->ReleaseFinishPath(m_Arrivals);
      // A firefly that has been sent to another path meanwhile keeps that one.
      if (finishPath && firefly->TargetPath() == m_Path.Get()) firefly->FinishPath();
    }
    m_Fireflies.clear();
  }

  Ref<BoidPath> m_Path;
  bool m_SendAllFireflies = true;
  int m_FirefliesToSend = 1;
  bool m_WaitForCompletion = true;
  bool m_FinishPathOnExit = false;
  bool m_SendFireflyByIndex = false;
  int m_FireflyIndex = 0;
  std::vector<Ref<Boid>> m_Fireflies;
  Arrivals m_Arrivals;
};
FIELDS(SendFirefliesToPathWrapper, m_Path, m_SendAllFireflies, m_FirefliesToSend, m_WaitForCompletion,
       m_FinishPathOnExit, m_SendFireflyByIndex, m_FireflyIndex);
ACTION_GRAPH(SendFirefliesToPathGraph, SendFirefliesToPathWrapper);
ACTION_TRIGGER(SendFirefliesToPathTrigger, SendFirefliesToPathWrapper, WhilePlayerIsInside);

// She has none any more. Ends with its state.
class ReleaseFirefliesAction : public GraphAction {
  VARIANT(ReleaseFirefliesAction, GraphAction);

 public:
  void OnEnter() override { Fireflies().SetNumFireflies(0, true); }
};
FIELDS(ReleaseFirefliesAction);

// --- how many ----------------------------------------------------------------------------------------------------

class GetNumFirefliesAction : public InstantAction {
  VARIANT(GetNumFirefliesAction, InstantAction);
  void Act() override { Store(StoreValue, Fireflies().GetNumFireflies()); }
  GraphValue<int> StoreValue;
};
FIELDS(GetNumFirefliesAction, StoreValue);

// Waits until she has that many.
class CompareFireflyCountAction : public GraphAction {
  VARIANT(CompareFireflyCountAction, GraphAction);

 public:
  NESTED_ENUM_TABLE(ComparisionType, Equals = 0, Different = 1, Bigger = 2, BiggerEqual = 3, Less = 4, LessEqual = 5);

  void OnUpdate() override {
    // Both numbers are read again at each update, so Count may change while the state waits. No
    // event is sent until the comparison holds.
    if (!Holds(Fireflies().GetNumFireflies(), Get(Count))) return;
    Finish(EndEvent);
  }

 private:
  bool Holds(int has, int count) const {
    switch (Comparison) {
      case ComparisionType::Equals: return has == count;
      case ComparisionType::Different: return has != count;
      case ComparisionType::Bigger: return has > count;
      case ComparisionType::BiggerEqual: return has >= count;
      case ComparisionType::Less: return has < count;
      case ComparisionType::LessEqual: return has <= count;
    }
    // Reached only when Comparison holds a number outside the enum; the action then goes on
    // waiting.
    return false;
  }
  GraphValue<int> Count;
  ComparisionType Comparison = ComparisionType::Equals;
  std::string EndEvent;
};
FIELDS(CompareFireflyCountAction, Count, Comparison, EndEvent);

class IsFireflyPickedupAction : public ConditionAction {
  VARIANT(IsFireflyPickedupAction, ConditionAction);
  // An unset reference counts as not picked up.
  bool Holds() override { return Firefly && Firefly->IsCollected(); }
  Ref<FireflyPickUpTrigger> Firefly;
};
FIELDS(IsFireflyPickedupAction, Firefly);

// --- constellations ----------------------------------------------------------------------------------------------

class ConstellationSendFirefliesGraph : public InstantAction {
  VARIANT(ConstellationSendFirefliesGraph, InstantAction);
  void Act() override {
    if (Save) Constellation->SendAllFireflies();
    else Constellation->SendAllFirefliesNoSaving();
  }
  Ref<FirefliesConstellationController> Constellation;
  bool Save = false;
};
FIELDS(ConstellationSendFirefliesGraph, Constellation, Save);

class ConstellationPlayAnimationGraph : public InstantAction {
  VARIANT(ConstellationPlayAnimationGraph, InstantAction);
  void Act() override { Constellation->ShowConstellation(true); }
  Ref<FirefliesConstellationController> Constellation;
};
FIELDS(ConstellationPlayAnimationGraph, Constellation);

// One after the other, the stars that were filled last sound and shine.
class ConstellationPlayFirefliesArrivalSoundGraph : public GraphAction {
  VARIANT(ConstellationPlayFirefliesArrivalSoundGraph, GraphAction);

 public:
  void OnEnter() override {
    SoundsToPlay = CurrentSoundToPlay = Constellation->GetLastFirefliesSent();
    // Counts up to 6 are passed on as they are; 7 or more become 1.
    SetFireflyCountSwitch(SoundsToPlay > 6 ? 1 : SoundsToPlay);
    m_Timer.Start(m_TimeBetweenSounds);
  }
  void OnUpdate() override {
    if (!m_Timer.IsElapsed()) return;
    // CurrentSoundToPlay counts down the sounds still to come. It falls below zero one interval
    // after the last sound, and the action finishes then; with no fireflies sent it finishes after
    // one interval without a sound.
    if (--CurrentSoundToPlay < 0) return Finish();
    AudioManager::Post(SoundIds::EVENTS::PLAY_SFX_FIREFLY_CONSTELLATION_RIGHT_POSITION);
    // Turns the countdown into a rising index. With 3 sent, CurrentSoundToPlay is 2, 1, 0 here and
    // the index is 3 - 2 - 1 = 0, then 1, then 2.
    Constellation->LastTargetsPlaySuccess(SoundsToPlay - CurrentSoundToPlay - 1);
    m_Timer.Start(m_TimeBetweenSounds);
  }

 private:
  Ref<FirefliesConstellationController> Constellation;
  float m_TimeBetweenSounds = 0.3f;
  int SoundsToPlay = 0, CurrentSoundToPlay = 0;
  Timer m_Timer;
};
FIELDS(ConstellationPlayFirefliesArrivalSoundGraph, Constellation, m_TimeBetweenSounds);

}  // namespace Talvo
