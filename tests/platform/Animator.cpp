/*
 * Checks how the animator plays states, fires events, follows transitions and writes curves into
 * objects. Each test builds a doll with an animator and a witness, gives it a controller from a
 * table or from JSON, and steps the world by hand. What the animator calls ends up as text in the
 * witness, so one string shows both the calls and their order. A state asked for is entered in the
 * animator's part of the next frame at the time asked for, and its time runs only from the frame
 * after; the numbers expected here rest on that.
 */
#include "platform/animation/Animator.h"

#include <gtest/gtest.h>

#include "platform/World.h"
#include "platform/drawing/Renderer.h"
#include "platform/physics/Collider.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

using namespace platform;

namespace {

// Notes what the animator calls, and what it answers while the components run.
class Witness : public Component {
  COMPONENT(Witness, Component);

 public:
  void Step(std::string what) { heard += what; }
  // Takes the controller away in the middle of an event, while the animator is still at work with
  // it.
  void Stop() { Object().GetComponent<Animator>()->SetController(nullptr); }
  void OnUpdate() override {
    // Keeps what other components see during their update, before the animator moves on in the
    // same frame.
    seen = GetComponent<Animator>()->CurrentState();
    if (onUpdate) onUpdate();
  }
  std::string heard;
  AnimatorStateInfo seen;
  std::function<void()> onUpdate;
};
FIELDS(Witness);
// Makes both methods known by name, so that the events in the JSON can call them.
OPERATIONS(Witness, Step, Stop);

class Diary : public StateBehaviour {
  VARIANT(Diary, StateBehaviour);

 public:
  void OnStateEnter(Animator& a) override { Write(a, "+"); }
  void OnStateUpdate(Animator& a) override { Write(a, "."); }
  void OnStateExit(Animator& a) override { Write(a, "-"); }

 private:
  // Writes into the witness on the animator's own object, which must have one. Entering, updating
  // and leaving state h reads "+h.h-h".
  void Write(Animator& a, const char* sign) { a.GetComponent<Witness>()->heard += sign + letter; }
  std::string letter;
};
// Lets the JSON of a behaviour set its letter, which tells the states apart in the text.
FIELDS(Diary, letter);

class AnimatorTest : public testing::Test {
 protected:
  AnimatorTest() {
    World::Reset();
    // Some tests ask for things that are logged. The destructor turns the log on again for the
    // tests that follow.
    Log::SetQuiet(true);
    object = &World::Create("Doll");
    animator = &object->AddComponent<Animator>();
    witness = &object->AddComponent<Witness>();
  }
  ~AnimatorTest() override {
    Log::SetQuiet(false);
    World::Reset();
  }
  void Use(const char* json) { animator->SetController(AnimatorController::FromJson(Json::Parse(json), "test")); }
  // The time is counted in lengths of the clip and not in seconds, so 0.1 seconds of a clip of 0.5
  // add 0.2.
  void ExpectAt(std::string_view state, float time) {
    EXPECT_TRUE(animator->CurrentState().IsName(state)) << state;
    EXPECT_NEAR(animator->CurrentState().normalizedTime, time, 1e-4f);
  }

  SceneObject* object;
  Animator* animator;
  Witness* witness;
};

// Name, number of frames, length in seconds and whether it loops.
constexpr AnimatorController::Row Table[] = {{"Idle", 10, 1, true}, {"Jump", 5, 0.5f, false}, {"Land", 4, 0.4f, false}};

TEST_F(AnimatorTest, PlayTakesEffectInTheAnimatorPhase) {
  animator->SetController(AnimatorController::FromTable(Table));
  ExpectAt("Idle", 0);
  World::Frame(0.1f);
  World::Frame(0.1f);
  // Two frames have run, but the first only entered the state at 0.
  ExpectAt("Idle", 0.1f);

  witness->onUpdate = [&] {
    animator->Play("Jump");
    // The later request replaces the one for Jump. A start of 0.251 lies just past the edge
    // between frames 0 and 1 of the four, so rounding cannot change the frame.
    animator->Play(NameHash("Land"), 0.251f);
    // Within the update nothing has changed yet: the old state and its time still stand, and the
    // request is only pending.
    ExpectAt("Idle", 0.1f);
    EXPECT_TRUE(animator->IsPlayPending());
    witness->onUpdate = nullptr;
  };
  World::Frame(0.1f);
  ExpectAt("Land", 0.251f);
  EXPECT_EQ(animator->CurrentFrame(), 1);
  EXPECT_FALSE(animator->IsPlayPending());
  World::Frame(0.1f);
  EXPECT_TRUE(witness->seen.IsName("Land"));
  // 0.1 seconds are a quarter of Land's 0.4, added to 0.251.
  ExpectAt("Land", 0.501f);

  Clock::Hold pause;
  pause.Take();
  animator->Play("Jump", 0.5f);
  World::Frame(0.1f);
  World::Frame(0.1f);
  // Under a held clock a request still takes effect, but the time stays where it was put.
  ExpectAt("Jump", 0.5f);

  pause.Release();
  witness->onUpdate = [&] {   // made in this frame, seen as asked in this frame
    witness->onUpdate = nullptr;
    animator = &World::Instantiate(*animator);
    animator->Play("Land", 0.5f);
  };
  World::Frame(0.1f);
  ExpectAt("Land", 0.5f);
}

TEST_F(AnimatorTest, TimeRunsOnPastTheEndAndBackwards) {
  animator->SetController(AnimatorController::FromTable(Table));
  animator->Play("Jump", 0.9f);
  World::Frame(0.1f);
  World::Frame(0.1f);
  // A clip that does not loop counts on past its end, 0.9 + 0.2, while its picture stays on the
  // last of the five frames, number 4.
  ExpectAt("Jump", 1.1f);
  EXPECT_EQ(animator->CurrentFrame(), 4);

  animator->Play("Idle", 0.05f);
  animator->SetFloat("TimeScale", -1);
  World::Frame(0.1f);
  World::Frame(0.1f);
  // 0.05 less 0.1 goes below zero. The time is not wrapped, but the picture of a looping clip is:
  // -0.05 shows the same as 0.95, frame 9 of 10.
  ExpectAt("Idle", -0.05f);
  EXPECT_EQ(animator->CurrentFrame(), 9);
  // Speed and TimeScale are multiplied, so two negatives run forwards: -0.05 + 2 * 0.1 = 0.15.
  animator->SetSpeed(-2);
  World::Frame(0.1f);
  ExpectAt("Idle", 0.15f);
  animator->SetFloat("TimeScale", 0);
  World::Frame(0.1f);
  ExpectAt("Idle", 0.15f);

  animator->SetFloat("TimeScale", 1);
  animator->SetEnabled(false);
  animator->Play("Land");
  World::Frame(0.1f);
  // A disabled animator neither moves on nor enters the state, but it keeps the request, which the
  // step by hand then carries out.
  ExpectAt("Idle", 0.15f);
  animator->Step(0.1f);   // by hand
  ExpectAt("Land", 0);
}

TEST_F(AnimatorTest, RequestsWaitForAControllerAndUnknownStatesChangeNothing) {
  int lines = 0;
  int listener = Log::AddListener([&](Log::Level, std::string_view) { ++lines; });
  // Without a controller the names cannot be checked yet, so the last request is kept and nothing
  // is logged.
  animator->Play("Idle");
  animator->Play("Land", 0.5f);
  World::Frame(0.1f);
  EXPECT_EQ(animator->CurrentState().shortNameHash, 0);
  EXPECT_FALSE(animator->CurrentState().loops);
  animator->SetController(AnimatorController::FromTable(Table));
  World::Frame(0.1f);
  ExpectAt("Land", 0.5f);
  EXPECT_EQ(lines, 0);

  animator->Play("Jump");
  // An unknown name does not push out the pending Jump, and asking three times logs a single line.
  for (int i = 0; i < 3; ++i) animator->Play("Fly");
  World::Frame(0.1f);
  ExpectAt("Jump", 0);
  EXPECT_EQ(lines, 1);
  Log::RemoveListener(listener);
}

// The events of Walk are listed out of order on purpose for these tests, as b at 0.5 comes before
// a at 0. Fall has its event at its very end, and Break has one that removes the controller before
// the next is due.
constexpr const char* Steps = R"({ "states": [
  { "name": "Walk", "clip": { "length": 1, "frames": 10, "loops": true, "events": [
      { "time": 0.5, "operation": "Step", "argument": "b" }, { "time": 0, "operation": "Step", "argument": "a" } ] } },
  { "name": "Fall", "clip": { "length": 0.1, "events": [ { "time": 0.1, "operation": "Step", "argument": "!" } ] } },
  { "name": "Break", "clip": { "events": [ { "time": 0, "operation": "Stop" },
                                           { "time": 0.01, "operation": "Step", "argument": "?" } ] } } ] })";

TEST_F(AnimatorTest, EventsFireWheneverTimeCrossesThem) {
  Use(Steps);
  witness->SetEnabled(false);   // hears them all the same
  struct {
    const char* state;
    float start, speed;
    int frames;
    // What is heard in the frame that enters the state, and what in the frames after it.
    const char *atOnce, *then;
  } cases[] = {
      {"Walk", 0, 1, 4, "", "a"},          {"Walk", 0.001f, 1, 4, "a", ""},      {"Walk", 0.501f, 1, 6, "b", "a"},
      {"Walk", 0.25f, 1, 13, "", "bab"},   {"Walk", 0.25f, 25, 1, "", "babab"},  {"Walk", 0.75f, -1, 9, "", "ba"},
      {"Walk", 0.25f, -25, 1, "", "ababa"}, {"Walk", 0.5f, 0, 3, "", ""},        {"Fall", 0, 1, 5, "", "!"},
  };
  for (const auto& c : cases) {
    // Enters each case at normal speed. Its own speed is set only after that frame, so it does not
    // affect what is heard at once.
    animator->SetSpeed(1);
    animator->Play(c.state, c.start);
    witness->heard.clear();
    World::Frame(0.1f);
    EXPECT_EQ(std::exchange(witness->heard, ""), c.atOnce) << c.state << " from " << c.start;
    animator->SetSpeed(c.speed);
    for (int i = 0; i < c.frames; ++i) World::Frame(0.1f);
    EXPECT_EQ(witness->heard, c.then) << c.state << " from " << c.start << " at " << c.speed;
  }

  witness->heard.clear();
  animator->SetSpeed(1);
  animator->Play("Break");
  World::Frame(0.1f);
  // Once the first event has removed the controller, the event at 0.01 must not be called any
  // more, though this frame passes it too.
  World::Frame(0.1f);   // the event takes the controller away
  EXPECT_EQ(animator->CurrentState().shortNameHash, 0);
  EXPECT_EQ(witness->heard, "");
}

TEST_F(AnimatorTest, TransitionsFollowParametersAndTheEndOfAClip) {
  Use(R"({ "parameters": [ { "name": "Show" }, { "name": "Death", "trigger": true }, { "name": "Hits", "value": 3 } ],
    "transitions": [ { "to": "Dead", "conditions": [ { "parameter": "Death" } ] } ],
    "states": [
      { "name": "Hidden", "behaviours": [ { "type": "Diary", "letter": "h" } ],
        "transitions": [ { "to": "Show", "conditions": [ { "parameter": "Show" },
                                                         { "parameter": "Hits", "test": "Below", "value": 3 } ] } ] },
      { "name": "Show", "clip": { "length": 0.1 }, "next": "Showing" },
      { "name": "Showing", "behaviours": [ { "type": "Diary", "letter": "s" } ] },
      { "name": "Dead", "clip": { "length": 0.1 }, "next": "Hidden" } ] })");
  animator->SetBool("Show", true);
  World::Frame(0.05f);
  World::Frame(0.05f);
  // Show is set, but Hits starts at 3 and is not below 3. A transition needs all its conditions.
  ExpectAt("Hidden", 0.05f);
  animator->SetInteger("Hits", 2);
  World::Frame(0.05f);
  ExpectAt("Show", 0);
  // Show lasts 0.1 seconds: the first frame brings it to half, the second to its end and on to
  // Showing, and the third updates that state.
  for (int i = 0; i < 3; ++i) World::Frame(0.05f);
  EXPECT_TRUE(animator->CurrentState().IsName("Showing"));
  // By frames this is +h, then .h, then .h-h, then nothing during Show, then +s, then .s. The
  // frame that enters a state does not update it, and the one that leaves updates it first.
  EXPECT_EQ(witness->heard, "+h.h.h-h+s.s");

  animator->SetTrigger("Death");
  World::Frame(0.05f);
  ExpectAt("Dead", 0);
  // Death leads to Dead from whatever state is playing, and the transition uses the trigger up, so
  // it does not fire again.
  EXPECT_FALSE(animator->GetBool("Death"));

  object->SetActive(false);   // begins anew, with the parameters of old
  object->SetActive(true);
  // The first state is back at once, without a frame, and Hits has its starting value again and
  // not the 2 set above.
  ExpectAt("Hidden", 0);
  EXPECT_EQ(animator->GetInteger("Hits"), 3);
}

TEST_F(AnimatorTest, TracksDriveTheObjectAndItsComponents) {
  SceneObject& lid = World::Create("Lid", object);
  auto& renderer = lid.AddComponent<SpriteRenderer>();
  auto& box = lid.AddComponent<BoxCollider>();
  // Asks for the bounds before the clip plays, so that the box already has a shape which the track
  // must then change.
  EXPECT_EQ(box.WorldBounds().Size(), Vector2(1, 1));
  // Both keys have slope 2, so x runs straight from 2 to 4 and is 3 halfway. A curve with a single
  // key has the same value throughout. A track without an object drives the animator's own, the
  // others find the child by its name.
  Use(R"({ "states": [ { "name": "Open", "clip": { "length": 1, "tracks": [
    { "property": "position.x", "curve": { "m_Keys": [ { "time": 0, "value": 2, "outTangent": 2 },
                                                       { "time": 1, "value": 4, "inTangent": 2 } ] } },
    { "object": "Lid", "property": "BoxCollider.m_Size.y", "curve": { "m_Keys": [ { "value": 3 } ] } },
    { "object": "Lid", "property": "rotation", "curve": { "m_Keys": [ { "value": 90 } ] } },
    { "object": "Lid", "property": "SpriteRenderer.color.a", "curve": { "m_Keys": [ { "value": 0.25 } ] } },
    { "object": "Lid", "property": "SpriteRenderer.enabled", "curve": { "m_Keys": [ { "value": 0 } ] } } ] } } ] })");
  object->SetLocalPosition({0, 7});
  animator->Play("Open", 0.5f);
  World::Frame(0.1f);
  EXPECT_NEAR(object->LocalPosition().x, 3, 1e-4f);
  // Only x has a track, so the y set before stays. In the same way the colour changes in its alpha
  // alone.
  EXPECT_EQ(object->LocalPosition().y, 7);
  EXPECT_NEAR(lid.LocalRotation().AngleZ(), 90, 1e-3f);
  EXPECT_EQ(renderer.color, Color(1, 1, 1, 0.25f));
  EXPECT_FALSE(renderer.Enabled());
  // The height of 3 lies along x because the lid is turned by 90 degrees.
  EXPECT_NEAR(box.WorldBounds().Size().x, 3, 1e-4f) << "its built shape follows";
}

}  // namespace
