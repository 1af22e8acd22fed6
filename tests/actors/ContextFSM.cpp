// An actor of two contexts: entry, transitions, animations and frame numbers.

#include <gmock/gmock.h>

#include "Until.h"
#include "actors/FSMAnimationState.h"

using namespace Talvo;
using testing::ElementsAre;

namespace {

// Nowhere gets no context, which lets a test ask for a state that exists only as an id.
ENUM_TABLE(States, Ground = 10, Air = 20, Nowhere = 30);
ENUM_TABLE(Moves, Stand, Jump, Fall);
ENUM_TABLE(AirState, None, Rise = 10);

// The journal of callbacks in the order they ran. Frame clears it first, so afterwards it holds
// that frame alone.
std::vector<std::string> s_Calls;

class Hopper : public CharacterContextFSM<Hopper, States, Moves> {
  COMPONENT(Hopper, BaseCharacterContextFSM);

 public:
  int GetActingStateInt() const override { return 0; }
  void SetActingContextParameters(std::shared_ptr<CharacterActingParameters>) override {}
  void SetAnimator(Animator& animator) { m_Animator = &animator; }
  bool jump = false;

 private:
  void SetAnimations(AnimationTable<Moves>& table) override { table = DescribeAnimations<Moves>(*m_Animator->Controller()); }
  // Defined below, since adding the contexts needs their full types and they in turn use Hopper's
  // members.
  void SpecificAwake() override;
  void SpecificStart() override { s_Calls.push_back("start"); }
  void SpecificPreUpdateIfEngineRunning() override { s_Calls.push_back("pre"); }
  void SpecificPostUpdateIfEngineRunning() override { s_Calls.push_back("post"); }
};
FIELDS(Hopper);

struct GroundContext : FSMState<Hopper, States> {
  using FSMState::FSMState;
  States GetStateId() const override { return States::Ground; }
  void ResetParameters() override { s_Calls.push_back("ground defaults"); }
  void Begin() override { s_Calls.push_back("ground begin"); }
  void Update() override {
    s_Calls.push_back("ground update");
    // Switches in the middle of Update, after the journal entry; the first test relies on this to
    // show that Ground's own TestTransitions is then left out.
    if (Owner.jump) Owner.GoToContext(States::Air, true);
  }
  void TestTransitions() override { s_Calls.push_back("ground test"); }
  void End(States next) override {
    // The suffix appears if the machine has already left Ground when End runs, so the expected
    // text also checks that order.
    s_Calls.push_back("ground end for " + NameOf(next) + (StateMachine.IsIn(States::Ground) ? "" : " too late"));
  }
};

struct AirContext : FSMAnimationState<Hopper, States, Moves, AirState> {
  using FSMAnimationState::FSMAnimationState;
  States GetStateId() const override { return States::Air; }
  void Begin() override {
    // Tells an entry from Ground apart from Air being entered again from itself.
    s_Calls.push_back(StateMachine.CameFrom(States::Ground) ? "air begin" : "air begin again");
    m_CustomState = AirState::Rise;
    PlayAnimation(Moves::Jump);
  }
  void TestTransitions() override { s_Calls.push_back("air test"); }
  void UpdateAnimationState() override { s_Calls.push_back("air update"); }
  SynchTable Synchs() const override {
    // For Jump entered from Stand: the second row fits Stand's frames 3 to 6 and starts Jump at
    // frame 5, which AnimationsContinueAtTheFrameThatFits checks.
    static constexpr AnimationSynch<Moves> Rows[] = {{Moves::Jump, Moves::Stand, 9, 1, 2}, {Moves::Jump, Moves::Stand, 5, 3, 6}};
    return Rows;
  }
};

void Hopper::SpecificAwake() {
  m_FSM.Add<GroundContext>();
  m_FSM.Add<AirContext>();
}

class ContextFSM : public testing::Test {
 protected:
  void SetUp() override {
    World::Reset();
    static constexpr AnimatorController::Row Rows[] = {{"Stand", 10, 1, true}, {"Jump", 10, 1, false}, {"Fall", 10, 1, false}};
    SceneObject& object = World::Create("hopper");
    // Kept inactive until the animator is set, because SetAnimations reads the controller through
    // m_Animator.
    object.SetActive(false);
    Animator& animator = object.AddComponent<Animator>();
    animator.SetController(AnimatorController::FromTable(Rows));
    hopper = &object.AddComponent<Hopper>();
    hopper->SetAnimator(animator);
    object.SetActive(true);
  }
  void TearDown() override { World::Reset(); }
  void Frame(float seconds = 0.1f) {
    s_Calls.clear();
    Utils::DeltaTime = seconds;
    World::Frame(seconds);
  }
  Hopper* hopper;
};

TEST_F(ContextFSM, ATransitionTakesEffectAtOnceAndTheNewContextTestsInTheSameFrame) {
  EXPECT_TRUE(hopper->IsInContext(States::Ground));
  Frame();
  EXPECT_THAT(s_Calls, ElementsAre("start", "ground defaults", "ground begin", "pre", "ground update", "ground test", "post"));
  hopper->jump = true;
  Frame();
  // Neither "ground test" nor "air update" is expected: the rest of Ground's turn is dropped, and
  // Air only tests in this frame.
  EXPECT_THAT(s_Calls, ElementsAre("pre", "ground update", "ground end for Air", "air begin", "air test", "post"));
  EXPECT_EQ(hopper->GetCurrentCustomStateName(), "Rise");
  s_Calls.clear();
  hopper->GoToContext(States::Air, true);
  EXPECT_THAT(s_Calls, ElementsAre("air begin again"));
  EXPECT_TRUE(hopper->CameFrom(States::Air));
  // 77 is no value of States, while Nowhere is one without a context; both must leave Air in
  // place.
  hopper->GoToContextIdx(77, true);
  EXPECT_FALSE(hopper->GoToContext(States::Nowhere, true));
  EXPECT_TRUE(hopper->IsInContext(States::Air)) << "an id without a context changes nothing";
  int once = 0;
  // Removes itself while the listeners are being called; the next one must still get its turn.
  once = hopper->AddStateChangeListener([&](States, States) { hopper->RemoveStateChangeListener(once); });
  hopper->AddStateChangeListener([](States from, States to) { s_Calls.push_back(NameOf(from) + " to " + NameOf(to)); });
  s_Calls.clear();
  // 10 is Ground, and false leaves out ResetParameters, so "ground defaults" is not expected.
  hopper->GoToContextIdx(10, false);
  EXPECT_THAT(s_Calls, ElementsAre("ground begin", "Air to Ground")) << "the parameters are those that were passed";
  EXPECT_EQ(hopper->GetCurrentCustomStatePerState(States::Air), 10) << "kept since it was left";
}

TEST_F(ContextFSM, AnimationsContinueAtTheFrameThatFits) {
  Until([&] { return hopper->GetCurrentFrameNumber() >= 4; }, [&] { Frame(); });
  hopper->jump = true;
  Frame();
  EXPECT_TRUE(hopper->IsPlayingAnimation(Moves::Jump));
  EXPECT_FLOAT_EQ(hopper->GetCurrentNormalizedTime(), 0.501f);
  // Eight steps of 0.1 carry Jump from 0.501 past its end at 1.
  for (int i = 0; i < 8; ++i) Frame();
  EXPECT_TRUE(hopper->IsPlayingAndFinishedAnimation(Moves::Jump));
  EXPECT_TRUE(hopper->IsCurrentAnimationEnding());
  EXPECT_TRUE(hopper->IsAnimationFinished(Moves::Stand)) << "another one plays";
}

TEST_F(ContextFSM, AnAnimationIsNotFinishedBeforeItHasBegun) {
  hopper->PlayAnimation(Moves::Jump);
  // No frame has run since the call, so whatever the animator still shows must not count as the
  // end of Jump.
  EXPECT_FALSE(hopper->IsAnimationFinished(Moves::Jump));
  Until([&] { return hopper->IsPlayingAndFinishedAnimation(Moves::Jump); }, [&] { Frame(); });
  hopper->PlayAnimation(Moves::Jump);
  EXPECT_FALSE(hopper->IsAnimationFinished(Moves::Jump)) << "once more";
}

TEST(AnimationInfo, FramesAndTimes) {
  AnimationFrames ten{0, 10, 1};
  // Times past 1 stay on the last frame instead of wrapping, and a negative time counts like its
  // positive: -0.45 gives 5, as 0.45 does.
  struct { float time; int frame; } cases[] = {{0, 1}, {0.45f, 5}, {0.999f, 10}, {1, 10}, {2.3f, 10}, {-0.45f, 5}};
  for (auto& c : cases) EXPECT_EQ(ten.GetFrameNumber(c.time), c.frame) << c.time;
  EXPECT_FLOAT_EQ(ten.GetNormalizedTimeForFrame(5), 0.501f);
}

}  // namespace
