// Callbacks that do anything at any time: every life still goes through its callbacks in order, and nothing is touched
// after its end (the sanitizers tell).

#include <gtest/gtest.h>

#include "platform/World.h"
#include "platform/animation/Animator.h"
#include "platform/math/Random.h"
#include "platform/physics/Collider.h"
#include "platform/physics/RigidBody.h"
#include "platform/scene/Routine.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

using namespace platform;

namespace {

// Rioters that were created and not yet destructed. It limits how far they multiply and must be
// back at 0 after a reset.
int s_Alive;

// Keeps its own record of its life in four flags, checks it on each callback and then riots. The
// flags change before Riot is called, since Riot can set off further callbacks on this same
// object, and these check the flags again.
class Rioter : public Component {
  COMPONENT(Rioter, Component);

 public:
  ~Rioter() override {
    // One that goes before its OnCreate was never counted.
    if (m_Created) --s_Alive;
  }
  void OnCreate() override {
    EXPECT_FALSE(m_Created);
    m_Created = true;
    ++s_Alive;
    Riot();
  }
  void OnEnable() override {
    EXPECT_TRUE(m_Created && !m_On && !m_Ended);
    m_On = true;
    Riot();
  }
  void OnStart() override {
    EXPECT_TRUE(m_On && !m_Started && IsActiveAndEnabled() && !IsDoomed());
    m_Started = true;
    Riot();
  }
  void OnPhysics() override { Step(); }
  void OnUpdate() override { Step(); }
  void OnLateUpdate() override { Step(); }
  void OnDisable() override {
    EXPECT_TRUE(m_On && !m_Ended);
    m_On = false;
    Riot();
  }
  void OnDestroy() override {
    // An enabled Rioter must get its OnDisable first.
    EXPECT_TRUE(m_Created && !m_On && !m_Ended);
    m_Ended = true;
    Riot();
  }
  bool IsWhole() const { return m_Created && m_On == Enabled() && !m_Ended; }
  void OnTriggerEnter(Collider& other) override { Meet(other); }
  void OnTriggerStay(Collider& other) override { Meet(other); }
  void OnTriggerExit(Collider& other) override { Meet(other); }

 private:
  void Step() {
    EXPECT_TRUE(m_Started && m_On && IsActiveAndEnabled() && !IsDoomed());
    Riot();
  }
  void Meet(Collider& other) {
    // Trigger callbacks are held to less than the steps: disabled or not yet started is accepted,
    // ended is not. Reading the other's name touches its memory, which exposes a dead collider.
    EXPECT_FALSE(m_Ended);
    EXPECT_FALSE(other.Object().name.empty());
    Riot();
  }
  void Riot();
  Routine Wander() {
    // A copy from before the first wait, so that each resumption has to read the living object to
    // compare.
    std::string name = Object().name;
    for (int i = 0; i < 4; ++i) {
      co_await (i % 2 ? EndOfFrame() : NextFrame());
      EXPECT_FALSE(m_Ended || IsDoomed());
      EXPECT_EQ(name, Object().name);
      Riot();
    }
  }

  bool m_Created = false, m_On = false, m_Started = false, m_Ended = false;
  RoutineHandle m_Wandering;
  Ref<Rioter> m_Friend;
};
FIELDS(Rioter, m_Friend);

Rioter* Any() {
  // The index comes straight from Range, whose upper bound must therefore be exclusive.
  std::vector<Rioter*> all = World::FindAll<Rioter>();
  return all.empty() ? nullptr : all[static_cast<std::size_t>(Random::Shared().Range(0, static_cast<int>(all.size())))];
}

void Rioter::Riot() {
  Random& random = Random::Shared();
  // Three calls in four do nothing, which keeps the chains of callbacks short.
  if (random.Value() > 0.25f) return;
  if (!m_Friend || random.Value() < 0.3f) m_Friend = Any();
  // The friend is the target in half of the cases, so a Rioter also changes others in the middle
  // of their callbacks.
  Rioter& target = m_Friend && random.Value() < 0.5f ? *m_Friend : *this;
  SceneObject& object = target.Object();
  // Yields 0 to 17, one for each case.
  switch (random.Range(0, 18)) {
    case 0: return target.SetEnabled(!target.Enabled());
    case 1: return object.SetActive(!object.ActiveSelf());
    case 2: return World::Destroy(target);
    case 3: return World::Destroy(object);
    case 4: return object.SetParent(nullptr);
    // With itself as target, the object is asked to become its own parent.
    case 5: return object.SetParent(&Object());
    case 6:
      // Copies copy themselves in turn; without the limit their number could run away.
      if (s_Alive < 200) World::Instantiate(object, random.Value() < 0.5f ? nullptr : &Object());
      return;
    case 7:
      if (s_Alive < 200) object.AddComponent<Rioter>();
      return;
    case 8: m_Wandering = StartRoutine(*this, Wander()); return;
    case 9: return m_Wandering.Stop();
    // The lambda holds a bare reference, so the delayed call has to be dropped when its target
    // goes.
    case 10: return World::Delay(target, random.Value() / 10, [&target] { target.Riot(); });
    case 11: return World::CancelDelayed(target);
    case 12: return object.SetPosition({random.Range(-2.0f, 2.0f), random.Range(-2.0f, 2.0f)});
    case 13:
      if (auto* collider = object.GetComponent<Collider>()) collider->SetEnabled(!collider->Enabled());
      return;
    case 14:
      if (auto* body = object.GetComponent<RigidBody>()) World::Destroy(*body);
      else object.AddComponent<RigidBody>().SetBodyType(random.Value() < 0.5f ? BodyType::Dynamic : BodyType::Kinematic);
      return;
    case 15:
      if (auto* collider = object.GetComponent<Collider>()) World::Destroy(*collider);
      return;
    case 16: object.AddComponent<BoxCollider>().SetTrigger(random.Value() < 0.5f); return;
    // Leaves the callback halfway; the world has to carry on with the others.
    case 17: throw std::runtime_error("enough");
  }
}

TEST(Turmoil, EveryLifeKeepsItsOrder) {
  Log::SetQuiet(true);
  for (std::uint64_t seed = 1; seed <= 4; ++seed) {
    SCOPED_TRACE(seed);
    World::Reset();
    // Seeded after the reset, because callbacks during a reset draw random numbers too. The same
    // seed then repeats the same start.
    Random::Shared().Seed(seed);
    Clock::Hold pause;
    for (int frame = 0; frame < 200 && !HasFailure(); ++frame) {
      // Of each 50 frames the first 40 run and the last 10 are paused. Both calls are repeated
      // frame after frame and must bear it.
      if (frame % 50 < 40) pause.Release();
      else pause.Take();
      // Refills what the riots destroyed. It counts anew each time, as a new Rioter may already
      // act while it is being added.
      while (World::Count<Rioter>() < 12) {
        SceneObject& object = World::Create("rioter " + std::to_string(frame));
        object.AddComponent<BoxCollider>().SetTrigger(frame % 2 == 0);
        object.AddComponent<Rioter>();
      }
      World::Frame(0.03f);
      for (const Rioter* rioter : World::FindAll<Rioter>()) EXPECT_TRUE(rioter->IsWhole());
    }
    World::Reset();
    EXPECT_EQ(s_Alive, 0);
  }
  Log::SetQuiet(false);
}

}  // namespace
