// Particles that levels place around the girl.

#include "presentation/VolumeTest.h"
#include "presentation/particles/Leaves.h"
#include "presentation/particles/ParticlesArea.h"
#include "presentation/particles/PlayParticles.h"

using namespace Talvo;

namespace {

class ParticlesTest : public VolumeTest {
 protected:
  // The system does not start by itself, and each play emits a single particle that lives for 99
  // s. The number of live particles therefore tells how often it was played.
  static std::string System(const std::string& id) {
    return R"(, {"name": ")" + id + R"(", "id": ")" + id +
           R"(", "components": [{"type": "ParticleSystem", "playOnStart": false, "rate": 0, "loop": false,
               "bursts": [{"count": 1}], "lifetime": 99}]})";
  }
  static std::size_t Live(const char* system) { return Get<ParticleSystem>(system).Particles().size(); }
};

}  // namespace

TEST_F(ParticlesTest, LeavesAreLetGoAtAnEvenFlow) {
  // A flow of 2 means a leaf every half second. The 92 frames of 0.04 s make 3.68 s, enough for
  // seven leaves. The first case stops at its limit of 3, and the last one at the two leaves that
  // lie in the pool.
  struct { const char* fields; int leaves; } cases[] = {
      {R"("m_BoidObject": "#leaf", "m_LimitBoids": true, "m_MaxBoids": 3)", 3},
      {R"("m_BoidObject": "#leaf")", 7},
      {R"("m_UsePoolOnly": true)", 2}};
  for (auto& c : cases) {
    Load(std::string(R"({"type": "LeafEmitter", "m_StartPointA": "#volume", "m_Flow": 2, )") + c.fields + "}",
         R"(, {"name": "Leaf", "id": "leaf", "active": false})");
    SceneObject& emitter = *World::FindByName("Volume");
    SceneObject& pool = World::Create("Pool", &emitter);
    for (int i = 0; i < 2; ++i) World::Create("Leaf", &pool).SetActive(false);
    // Inactive leaves are the free ones, so only active children count as flying.
    auto flying = [&] {
      int count = 0;
      for (SceneObject* leaf : pool.Children()) count += leaf->ActiveSelf();
      return count;
    };
    emitter.GetComponent<LeafEmitter>()->OnStart();   // there was no pool at its first one
    for (int i = 0; i < 13 * 7 + 1; ++i) World::Frame(0.04f);
    EXPECT_EQ(flying(), c.leaves) << c.fields;
    World::Destroy(*pool.Children()[0]);
    pool.Children()[1]->SetActive(false);
    for (int i = 0; i < 13; ++i) World::Frame(0.04f);   // one is gone, one is free
    // Two leaves have gone and there was time for one more. Without a limit this gives 7 - 2 + 1 =
    // 6. The pool alone gives 2 - 2 + 1 = 1, as the freed leaf flies again. The limited emitter
    // stays at 3 - 2 = 1: leaves that go do not make room for new ones.
    EXPECT_EQ(flying(), c.leaves - (c.leaves == 7 ? 1 : c.leaves == 3 ? 2 : 1)) << c.fields;
  }
}

TEST_F(ParticlesTest, LeavesThatRestLieDownAndFade) {
  Load(R"({"type": "ParticleSystem", "playOnStart": false, "lifetime": 99, "speed": 0}, {"type": "LeafParticleSystem"})");
  auto& system = Get<ParticleSystem>();
  system.Emit(2);
  // The two angles lie on either side of 180, and each leaf settles 30 degrees from it on its own
  // side: 200 goes to 210, and 170 to 150.
  system.Particles()[0].rotation.x = 200;
  system.Particles()[1].rotation.x = 170;
  Frames(100);
  EXPECT_NEAR(system.Particles()[0].rotation.x, 210, 0.5f);
  EXPECT_NEAR(system.Particles()[1].rotation.x, 150, 0.5f);
  // The alpha loses 1/255 per frame, so after 100 frames about 0.61 is left.
  EXPECT_NEAR(system.Particles()[0].color.a, 1 - 100 / 255.0f, 0.02f);
}

TEST_F(ParticlesTest, AnAreaPlacesSystemsThatStandReady) {
  // The third entry asks for type 7 although there is a single pool. It must be passed over
  // without disturbing the two before it.
  Load(R"({"type": "ParticlesArea", "Manager": "#manager", "Particles": [
            {"TypeIdx": 0, "Position": [1, 2], "StartSize": [3, 3], "GravityModifier": 0.5},
            {"TypeIdx": 0, "Position": [4, 5]}, {"TypeIdx": 7}]})",
       R"(, {"name": "Manager", "id": "manager", "components": [
              {"type": "ParticlesAreaManager", "m_PrefabPools": [{"m_Elements": ["#a", "#b", "#c"]}]}]})" +
           System("a") + System("b") + System("c"));
  GoTo({5, 0});
  EXPECT_EQ(World::FindByName("b")->Position(), Vector3(1, 2)) << "the first one that is handed out";
  EXPECT_EQ(World::FindByName("c")->Position(), Vector3(4, 5));
  // The modifier scales the usual gravity: 0.5 * -9.81 = -4.905.
  EXPECT_NEAR(Get<ParticleSystem>("b").gravity.y, -4.905f, 1e-4f);
  EXPECT_EQ(Get<ParticleSystem>("b").Particles()[0].size, 3);
  GoTo({-50, 0});
  GoTo({5, 0});
  // System a is the one not yet handed out. Had the second visit placed the particles again, it
  // would have been played.
  EXPECT_EQ(Live("a"), 0u) << "it is still the active area";
}

TEST_F(ParticlesTest, PointsBurstEachTimeSheComesNear) {
  std::string points;
  // The points stand 10 apart and react within 2, the root of 4, so she can be near one of them at
  // most. The emission x equals the index, which shows afterwards which point has burst.
  for (int i = 0; i < 60; ++i)
    points += std::string(i ? "," : "") + R"({"Type": "RedPetal", "SqrDistance": 4, "ColliderPosition": [)" +
              std::to_string(10 * i) + R"(, 0.18], "EmissionPosition": [)" + std::to_string(i) + ", 0]}";
  Load(R"({"type": "PlayParticlesOnEnterManager", "Settings": [{"Type": "RedPetal", "ParticleSystem": "#petals"}],
           "Particles": [)" + points + "]}", System("petals"));
  GoTo({492, 0});   // just near enough; a third of them is looked at in each frame
  Frames(2);
  // At x 492 she is 2 away from point 49, which lies at 490. Up to three frames may pass before
  // its third has its turn.
  EXPECT_EQ(Live("petals"), 1u);
  EXPECT_EQ(World::FindByName("petals")->Position().x, 49);
  // Nine frames look at each point three times. Staying near must not make it burst again.
  Frames(9);
  EXPECT_EQ(Live("petals"), 1u);
  // x 495 is 5 away from the points on both sides. The three frames here are needed so that point
  // 49 is looked at while she is gone, otherwise it would not be ready for another burst.
  GoTo({495, 0});
  Frames(3);
  GoTo({491, 0});
  Frames(3);
  EXPECT_EQ(Live("petals"), 2u);
}

TEST_F(ParticlesTest, PlacesLieWithinTheirLevel) {
  Load(R"({"type": "Lifetime"})", R"(, {"position": [100, 20], "children": [
         {"position": [2, 0], "scale": [4, 4, 1], "components": [
           {"type": "BoxCollider", "m_IsTrigger": true},
           {"type": "ParticlesArea", "Manager": "#manager", "Particles": [{"TypeIdx": 0, "Position": [1, 2]}]}]},
         {"id": "manager", "components": [{"type": "ParticlesAreaManager", "m_PrefabPools": [{"m_Elements": ["#a"]}]}]},
         {"position": [7, 0], "components": [
           {"type": "PlayParticlesOnEnterManager", "Settings": [{"Type": "RedPetal", "ParticleSystem": "#b"}],
            "Particles": [{"Type": "RedPetal", "SqrDistance": 4, "ColliderPosition": [2, 0], "EmissionPosition": [3, 4]}]}]}]})" +
       System("a") + System("b"));
  // She stands in the area's box and on the collider position, both at 100 + 2. The places are
  // measured from the parent at (100, 20), so neither the area's offset and scale nor the other
  // manager's offset of 7 may show: (1, 2) becomes (101, 22), and (3, 4) becomes (103, 24).
  GoTo({102, 20});
  EXPECT_EQ(World::FindByName("a")->Position(), Vector3(101, 22));
  EXPECT_EQ(World::FindByName("b")->Position(), Vector3(103, 24));
}

TEST_F(ParticlesTest, ATriggerPlaysNowAndThen) {
  struct { const char* fields; std::size_t bursts; } cases[] = {
      {R"("OnlyOnEnter": true)", 1},
      {R"("IsOneShot": false, "CoolDown": 0.5)", 4},   // at 0, 0.5, 1 and 1.5 seconds
      {R"("IsOneShot": false, "OnlyOnEnter": true)", 2},
      {R"("PlayRandomPercentage": 0)", 0}};
  for (auto& c : cases) {
    Load(std::string(R"({"type": "PlayParticlesTrigger", "Particles": "#dust", )") + c.fields + "}", System("dust"));
    GoTo({5, 0});
    Frames(88);
    GoTo({-50, 0});
    // The second entry shows that a one-shot stays at one burst while the repeating trigger
    // reaches two. The case with the cool-down is left out, because a further burst would blur its
    // count of four.
    if (c.bursts < 3) GoTo({5, 0});
    EXPECT_EQ(Live("dust"), c.bursts) << c.fields;
  }
}
