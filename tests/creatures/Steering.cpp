/*
 * Tests how a swarm creature steers after a target that walks from marker to marker, pausing at
 * them and choosing among their branches. Gnat is the smallest creature that can do this: it runs
 * the steering of BaseBoid, moves by the resulting velocity and opens a few inner values to the
 * tests. Each test with a Gnat runs one frame after loading before it reaches into it. Some then
 * step whole frames, while others call Steer or UpdateParams directly and look at the numbers that
 * come out.
 */
#include "LoadLevel.h"
#include "core/Utils.h"
#include "creatures/swarms/BaseBoid.h"
#include "creatures/swarms/SwarmSystem.h"

namespace Talvo {
namespace {

class Gnat : public BaseBoid {
  COMPONENT(Gnat, BaseBoid);

 public:
  void OnUpdate() override {
    // The target moves first, so that the velocity is worked out towards where it is in this
    // frame; the position then follows from that velocity.
    UpdateTarget();
    CalculateVelocity();
    m_Pos += m_Vel * Utils::DeltaTime;
    // m_Pos is the gnat's own copy, and the scene object would stay where it is without this.
    Object().SetPosition(m_Pos);
  }
  // The speed across its way that steering takes from it.
  Vector3 Steer(const Vector3& toTarget, const Vector3& velocity, float separation, float cohesion) {
    // Places the gnat so that its target lies at toTarget from it: for {0, 3} it goes three units
    // below the target. The multipliers set here stay set after the call.
    m_Pos = m_Target.Position() - toTarget;
    m_Vel = velocity;
    m_SeparationMultiplier = separation;
    m_CohesionMultiplier = cohesion;
    m_AlignmentMultiplier = 0;
    m_MaxSteerF = 1;
    CalculateVelocity();
    return m_Acc;
  }
  float Speed() const { return m_Speed; }
  float Multiplier() const { return m_SpeedMultiplier; }
  using BaseBoid::m_Target;
  using BaseBoid::m_Vel;
};
FIELDS(Gnat);

class Steering : public testing::Test {
 protected:
  void Frame(float seconds) {
    Utils::DeltaTime = seconds;
    Utils::Time += seconds;
    World::Frame(seconds);
  }
  static SwarmPathPoint& Marker(const char* name) { return *World::FindByName(name)->GetComponent<SwarmPathPoint>(); }
};

// A level with one marker and three branches. Each % and the # after the last Probability are
// filled in by the test; the # in "#a" and the like begins a reference and has to stay.
constexpr const char* Fork = R"([
  {"name": "Start", "components": [{"type": "SwarmPathPoint", "m_Targets": [
    {"Obj": "#a", "Probability": %}, {"Obj": "#b", "Probability": %}, {"Obj": "#c", "Probability": #}]}]},
  {"id": "a", "name": "A", "position": [3, 0], "components": [{"type": "SwarmPathPoint"}]},
  {"id": "b", "name": "B", "position": [0, 3], "components": [{"type": "SwarmPathPoint"}]},
  {"id": "c", "name": "C", "position": [0, 3], "components": [{"type": "SwarmPathPoint"}]}])";

TEST_F(Steering, ChoosesBranchesByTheirWeight) {
  auto load = [](char other, char last) {
    std::string level = Fork;
    // A # counts as a placeholder only when no letter follows it. Looking one character ahead is
    // fine even at the end, where a string has its terminator.
    for (char& c : level) c = c == '%' ? other : c == '#' && !std::isalpha((&c)[1]) ? last : c;
    LoadLevel(level);
  };
  load('1', '2');
  int last = 0;
  for (int i = 0; i < 1000; ++i) last += Marker("Start").GetNextTarget()->Obj->name == "C";
  // With weights 1, 1 and 2 the last branch gets 2 of 4, so 500 of 1000. The draw is random, hence
  // the wide margin.
  EXPECT_NEAR(last, 500, 60);
  // With no weight at all there is nothing to draw by, and the choice has to fall on the last
  // branch each time.
  load('0', '0');
  for (int i = 0; i < 10; ++i) EXPECT_EQ(Marker("Start").GetNextTarget()->Obj->name, "C");
}

TEST_F(Steering, ItsTargetWalksAndPauses) {
  LoadLevel(R"([
    {"name": "Start", "id": "start", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#end"}],
       "m_MinPauseTime": 100, "m_MaxPauseTime": 100}]},
    {"name": "End", "id": "end", "position": [3, 0], "components": [{"type": "SwarmPathPoint",
       "m_MinPauseTime": 0.5, "m_MaxPauseTime": 1, "m_Targets": [{"Obj": "#start"}]}]},
    {"name": "Bird", "id": "bird", "position": [3, 2], "components": [{"type": "SwarmPathPoint",
       "m_MovingObject": true, "m_MinPauseTime": 100, "m_MaxPauseTime": 100, "m_Targets": [{"Obj": "#start"}]}]},
    {"name": "Gnat", "components": [{"type": "Gnat", "m_Speed": 2, "m_StartingPoint": "#start"}]}])");
  Frame(0.05f);
  BoidMovingTarget& target = World::Find<Gnat>()->m_Target;
  // Steps until the condition holds and returns the simulated seconds. The limit of 10 turns a
  // target that is stuck into a failed check, not an endless loop.
  auto until = [&](auto&& done) {
    float seconds = 0;
    for (; !done() && seconds < 10; seconds += 0.05f) Frame(0.05f);
    return seconds;
  };
  // 3 units at speed 2 take 1.5 seconds. The pause of 100 at the marker it starts from is not
  // taken, or this would run into the limit.
  EXPECT_NEAR(until([&] { return target.Position() == Vector3(3, 0); }), 1.5f, 0.11f);
  const float pause = until([&] { return target.PathPoint().Obj->name == "Start"; });
  EXPECT_GE(pause, 0.49f);
  EXPECT_LE(pause, 1.1f);
  target.SetSpeed(1);
  EXPECT_EQ(target.Speed(), 2);   // as it began

  target.GotToTarget(Marker("Bird"));
  Frame(0.05f);
  Marker("Bird").Object().SetPosition({5, 0});   // it is chased where it is, also while the target pauses
  for (int i = 0; i < 60; ++i) Frame(0.05f);
  EXPECT_NEAR(Distance(target.Position(), {5, 0}), 0, 0.2f);
  // The target has arrived by now and has 100 seconds to pause, so it can only get here by keeping
  // up with the marker itself.
  Marker("Bird").Object().SetPosition({6, 0});
  for (int i = 0; i < 60; ++i) Frame(0.05f);
  EXPECT_NEAR(Distance(target.Position(), {6, 0}), 0, 0.2f);

}

TEST_F(Steering, TurnsAtItsSpeed) {
  LoadLevel(R"([
    {"name": "Start", "id": "start", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#start"}]}]},
    {"name": "Gnat", "components": [{"type": "Gnat", "m_Speed": 2, "m_StartingPoint": "#start"}]}])");
  Frame(0.01f);
  Gnat& gnat = *World::Find<Gnat>();
  struct Case {
    Vector3 toTarget, velocity;
    float separation, cohesion;
    Vector3 steering;
  };
  // In the first case only the 0.4 across the line to the target counts, giving 0.4 * 2 = 0.8; the
  // 0.3 along it adds nothing. From one unit on, separation has no effect. In the last case there
  // is no direction to steer in, and the result must be zero and not NaN.
  const Case cases[] = {
      {{0.5f, 0}, {0.3f, 0.4f}, 1, 0, {0, 0.8f}},   // twice what it does across, at half a unit
      {{1, 0}, {0.3f, 0.4f}, 1, 0, {}},
      {{0, 3}, {}, 0, 1, {0, 1}},                   // cut to the most that it can steer
      {{}, {1, 0}, 1, 1, {}},                       // on its target
  };
  for (const Case& c : cases) {
    const Vector3 steering = gnat.Steer(c.toTarget, c.velocity, c.separation, c.cohesion);
    EXPECT_NEAR(steering.x, c.steering.x, 1e-5f);
    EXPECT_NEAR(steering.y, c.steering.y, 1e-5f);
  }
}

TEST_F(Steering, TurnsAsFastAtAnyFrameRate) {
  LoadLevel(R"([
    {"name": "Start", "id": "start", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#start"}]}]},
    {"name": "Gnat", "components": [{"type": "Gnat", "m_Speed": 2, "m_StartingPoint": "#start"}]}])");
  Frame(0.01f);
  Gnat& gnat = *World::Find<Gnat>();
  auto turned = [&](int fps) {   // in a fifth of a second, towards what lies beside it
    Utils::DeltaTime = 1 / static_cast<float>(fps);
    gnat.m_Vel = {2, 0};
    // A fifth of a second is 6 steps at 30 frames and 24 at 120. The gnat's own velocity is handed
    // back each time, so the turn adds up while the target stays three units beside it.
    for (int i = 0; i < fps / 5; ++i) gnat.Steer({0, 3}, gnat.m_Vel, 0, 0.05f);
    return Angle(Vector2(1, 0), Vector2(gnat.m_Vel));
  };
  // Without this, a gnat that did not turn at all would pass the comparison below.
  EXPECT_GT(turned(30), 15);
  EXPECT_NEAR(turned(30), turned(120), 2);
}

TEST_F(Steering, MarkersChangeItsNumbers) {
  LoadLevel(R"([
    {"name": "Start", "id": "start", "components": [{"type": "SwarmPathPoint", "m_Targets": [{"Obj": "#start"}]}]},
    {"name": "Gnat", "components": [{"type": "Gnat", "m_Speed": 2, "m_SpeedMultiplier": 3, "m_StartingPoint": "#start"}]}])");
  Frame(0.01f);
  Gnat& gnat = *World::Find<Gnat>();
  BoidOverridingParameters op;
  op.OverrideTargetSpeed = op.OverrideBoidSpeed = true;
  op.MovingTargetSpeed = 5;
  op.BoidSpeedScale = 7;
  gnat.UpdateParams(op);         // says that nothing changes
  EXPECT_EQ(gnat.Speed(), 2);
  op.UseCurrentSettings = false;
  op.OverrideParams = true;
  gnat.UpdateParams(op);
  EXPECT_EQ(gnat.Speed(), 5);
  // The scale replaces the multiplier of 3 and is not applied on top of it, which would give 21.
  EXPECT_EQ(gnat.Multiplier(), 7);
  // The override flags are still set, so this also shows that restoring wins over them.
  op.RestoreDefaults = true;
  gnat.UpdateParams(op);
  EXPECT_EQ(gnat.Speed(), 2);
  EXPECT_EQ(gnat.Multiplier(), 3);
}

}  // namespace
}  // namespace Talvo
